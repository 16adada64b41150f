/*
 * Writes small prefab files into a temporary asset folder, loads them as templates and checks the
 * nodes that Instantiate makes of them. The test components list their fields in Describe, which
 * is how JSON members, node references and handlers find their way into them. Problems met while
 * loading are gathered in the template, which stays usable, so a test looks at that list first and
 * then at the finished nodes.
 */
#include "engine/assets/Template.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>

#include "engine/core/World.h"

namespace sixfold {
namespace {

struct TestLabel : Component {
  std::string text = "empty";
  Vec2 shift;
  void Describe(Fields& fields) override { fields("text", text)("shift", shift); }
};
struct TestButton : Component {
  HandlerRef click;
  void Describe(Fields& fields) override { fields("click", click); }
};
// Shows the ways to bind a field. Without a path, btnOk looks for a node named BtnOk; a path such
// as Window/Head leads there directly. The question mark lets nodeMissing stay empty without a
// problem, and the star gathers the fitting children of Rows.
struct TestPanel : Component {
  Ref<TestButton> btnOk;
  Ref<TestLabel> txtHead, txtFoot;
  Ref<Node> nodeMissing;
  std::vector<Ref<TestLabel>> rows;
  int pressed = 0;
  void Describe(Fields& fields) override {
    fields("btnOk", btnOk)("txtHead", txtHead, "Window/Head")("txtFoot", txtFoot)("nodeMissing", nodeMissing,
                                                                                  "?Nowhere")("rows", rows, "Rows/*");
    // Makes OnOk known by its name, so that "click": "OnOk" in a file can reach it.
    fields.On<&TestPanel::OnOk>();
  }
  void OnOk() { ++pressed; }
};

class TemplateTest : public testing::Test {
 protected:
  // The classes must be registered before a template that names them is loaded. Clearing the log
  // keeps messages of earlier tests out of Log::Has.
  TemplateTest() {
    Log::SetQuiet(true);
    Log::Clear();
    RegisterClasses<TestLabel, TestButton, TestPanel>();
  }
  static std::string Write(const std::string& name, const std::string& text) {
    // The process id keeps test programs that run at the same time out of each other's folder.
    struct Folder {
      std::filesystem::path path =
          std::filesystem::temp_directory_path() / ("sixfold-templates-" + std::to_string(getpid()));
      Folder() {
        std::filesystem::create_directories(path / "Assets");
        Assets::AddRoot(path);
      }
      ~Folder() { std::filesystem::remove_all(path); }
    };
    // Made at the first Write and removed when the program ends. Files of one test therefore
    // outlast it, and each test uses file names of its own.
    static const Folder folder;
    // The stream is a temporary and closes at the end of this statement, so the file is complete
    // before anyone loads it.
    std::ofstream(folder.path / "Assets" / name) << text;
    return "Assets/" + name;
  }
  World world;
};

TEST_F(TemplateTest, BindsFieldsHandlersAndNestedTemplates) {
  const std::string button = Write("Button.prefab", R"({"name": "Button", "size": [200, 96], "TestButton": {},
      "children": [{"name": "Label", "anchor": "stretch", "margins": 10, "TestLabel": {"text": "确 定"}}, {"name": "TxtFoot", "TestLabel": {}}]})");
  const std::string panel = Write("Panel.prefab",
                                  R"({"name": "Panel", "TestPanel": {"txtFoot": "/Window/Foot"}, "children": [
      {"name": "Window", "anchor": "top", "at": [0, -50], "children": [
        {"name": "Head", "TestLabel": {"text": "头", "shift": [1, 2]}}, {"name": "Foot", "TestLabel": {}},
        {"template": ")" + button + R"(", "name": "BtnOk", "size": [300, 96], "TestButton": {"click": "OnOk"},
         "override": {"Label": {"TestLabel": {"text": "好"}}}}]},
      {"name": "Rows", "children": [{"name": "a", "TestLabel": {}}, {"name": "b", "TestLabel": {}}, {"name": "c"}]}]})");
  const Template* loaded = Assets::Load<Template>(panel);
  // Stops the test here on null, because the lines below follow the pointer.
  ASSERT_TRUE(loaded);
  EXPECT_EQ(loaded->problems, std::vector<std::string>());
  TestPanel* made = Instantiate(loaded)->Get<TestPanel>();
  EXPECT_EQ(made->txtHead->text, "头");
  EXPECT_EQ(made->txtHead->shift, Vec2(1, 2));
  EXPECT_EQ(made->txtFoot->Name(), "Foot") << "an explicit reference wins over the node named like the field";
  // Rows has three children, but c carries no TestLabel and is passed over.
  EXPECT_EQ(made->rows.size(), 2u);
  EXPECT_EQ(made->btnOk->GetNode().Size(), Vec2(300, 96));
  EXPECT_EQ(made->btnOk->GetNode().Find("Label")->Get<TestLabel>()->text, "好");
  // The label keeps 10 from each edge of the button, whose width the panel raised from 200 to 300:
  // 300 - 20 = 280 and 96 - 20 = 76.
  EXPECT_EQ(made->btnOk->GetNode().Find("Label")->Size(), Vec2(280, 76));
  // The button comes from another file, yet its handler is found in the panel that contains it.
  made->btnOk->click.Invoke();
  EXPECT_EQ(made->pressed, 1);
}

TEST_F(TemplateTest, FieldsFindWhatTheirOwnFileWrote) {
  // Three files lie within each other: the nest holds the window, and the window holds this
  // button. TxtFoot and BtnOk occur in here to tempt the search for the panel's fields.
  const std::string button = Write("Inner.prefab", R"({"name": "Inner", "children": [
      {"name": "TxtFoot", "TestLabel": {"text": "the button's"}}, {"name": "Deep", "children": [{"name": "BtnOk", "TestButton": {}}]}]})");
  const std::string window = Write("Window.prefab", R"({"name": "Window", "children": [
      {"name": "Head", "TestLabel": {"text": "the window's"}}, {"template": ")" +
                                                        button + R"("}]})");
  // The override names Inner/Deep/BtnOk with nothing to change. That alone makes the button count
  // as written in this file, so btnOk finds it. The second override hangs another copy of the
  // button template under Deep.
  const Template* loaded = Assets::Load<Template>(Write("Nest.prefab", R"({"name": "Nest", "children": [
      {"name": "Inside", "TestPanel": {"rows": [], "txtHead": "Window/Head"}, "children": [{"template": ")" +
                                                                           window + R"(",
       "override": {"Inner/Deep/BtnOk": {}, "Inner/Deep": {"children": [{"template": ")" +
                                                                           button + R"(", "name": "Added"}]}},
       "children": [{"name": "TxtFoot", "TestLabel": {"text": "the panel's"}}]}]}]})"));
  ASSERT_TRUE(loaded);
  EXPECT_EQ(loaded->problems, std::vector<std::string>());
  Node* inside = Instantiate(loaded)->Find("Inside");
  TestPanel* panel = inside->Get<TestPanel>();
  EXPECT_EQ(panel->txtFoot->text, "the panel's") << "not those of the buttons";
  EXPECT_EQ(&panel->btnOk->GetNode(), inside->Find("Window/Inner/Deep/BtnOk")) << "overridden";
  EXPECT_TRUE(inside->Find("Window/Inner/Deep/Added/TxtFoot"));
  EXPECT_TRUE(Assets::Load<Template>(button)) << "a nested template is one by itself, too";
}

TEST_F(TemplateTest, ReportsWhatDoesNotFit) {
  const std::string broken =
      Write("Broken.prefab", R"({"name": "Broken", "TestPanel": {}, "colour": 1, "Unheard": {}, "children": [
      {"name": "BtnOk", "TestButton": {"click": "OnNothing", "speed": 3}}, {"name": "Rows"},
      {"name": "TxtFoot", "TestLabel": {"text": "Assets/Nothing.png", "shift": "wide"}}]})");
  const Template* loaded = Assets::Load<Template>(broken);
  // Problems do not keep a template from loading.
  ASSERT_TRUE(loaded);
  std::string all;
  for (const std::string& problem : loaded->problems) all += problem + "\n";
  for (const char* part :
       {"unknown member colour", "unknown class Unheard", "unknown member speed", "handler OnNothing",
        "txtHead: nothing fits at Window/Head", "there is no Assets/Nothing.png", "shift"})
    EXPECT_NE(all.find(part), std::string::npos) << part << " not in\n" << all;
  // Exactly the seven above: the optional nodeMissing and the Rows node without children must not
  // be reported.
  EXPECT_EQ(loaded->problems.size(), 7u) << all;
  // An address that climbs out of Assets gives null and an entry in the log.
  EXPECT_EQ(Assets::Load<Template>("Assets/../etc/passwd"), nullptr);
  EXPECT_TRUE(Log::Has("加载资源失败：Assets/../etc/passwd"));
  // The cast gives the null a type, as Instantiate takes nodes as well as templates.
  EXPECT_THROW(Instantiate(static_cast<const Template*>(nullptr)), std::runtime_error);
}

}  // namespace
}  // namespace sixfold
