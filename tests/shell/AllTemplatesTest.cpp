// Every template and every scene of the game: whether all that they name is there.
#include <gtest/gtest.h>

#include <map>

#include "data/ConfigManager.h"
#include "data/configs/UIConfig.h"
#include "engine/assets/Template.h"
#include "engine/draw/Font.h"
#include "engine/ui/Graphic.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

constexpr float kSmallestText = 34;

// What the file names and nobody has; a piece of the kit gets its handlers from the panel around it.
std::vector<std::string> ProblemsOf(const Template& file) {
  std::vector<std::string> problems = file.problems;
  if (file.address.starts_with("Assets/Prefabs/Kit/"))
    std::erase_if(problems, [](const std::string& problem) { return problem.find("has the handler") != problem.npos; });
  for (const Text* text : file.prototype->GetAllBelow<Text>()) {
    const std::string at = text->GetNode().Path();
    if (const std::string missing = MissingGlyphs(text->GetText()); !missing.empty())
      problems.push_back(Format("{0}: no font has {1}", at, missing));
    if (text->Style().size < kSmallestText) problems.push_back(Format("{0}: the text is too small to read", at));
  }
  return problems;
}

class AllTemplatesTest : public testing::TestWithParam<const char*> {};

TEST_P(AllTemplatesTest, HasAllThatItNames) {
  TestGame game(TestGame::Start::Empty);
  const std::vector<std::string> addresses = Assets::List("Assets", GetParam());
  ASSERT_FALSE(addresses.empty());
  for (const std::string& address : addresses) {
    if (address.starts_with("Assets/Test_")) continue;  // written by another test that runs at the same time
    const Template* file = Assets::Load<Template>(address);
    if (!file) {
      ADD_FAILURE() << address << " cannot be read";
      continue;
    }
    for (const std::string& problem : ProblemsOf(*file)) ADD_FAILURE() << address << ": " << problem;
    Destroy(Instantiate(file));
    game.Frame();
  }
}
INSTANTIATE_TEST_SUITE_P(, AllTemplatesTest, testing::Values(".prefab", ".scene"),
                         [](const auto& kind) { return std::string(kind.param + 1); });

TEST(AllPanelsTest, OpenUnderTheirNames) {
  TestGame game(TestGame::Start::Empty);
  for (const std::string& address : Assets::List("Assets/Prefabs/UI", ".prefab")) {
    const Template* file = Assets::Load<Template>(address);
    const std::string name(file->Name());
    if (!FindClass(name)) continue;  // a base of others
    const UIConfig* config = ConfigManager::FindUIConfig(name);
    EXPECT_TRUE(config && config->PrefabPath == address)
        << "no record under Assets/Configs/UIConfigs names " << address;
    const auto& parts = file->prototype->Components();
    EXPECT_TRUE(
        std::any_of(parts.begin(), parts.end(), [&](const Component* part) { return part->Class().name == name; }))
        << address << ": its top node has no " << name;
  }
}

// Two names for one member leave the other member empty.
TEST(AllPanelsTest, EachDescribedFieldSetsAMemberOfItsOwn) {
  TestGame game(TestGame::Start::Empty);
  for (const ClassInfo* info : AllClasses()) {
    std::map<size_t, std::string_view> names;  // by the member's place in the object
    const auto expectOwn = [&](const auto& fields) {
      for (const auto& field : fields)
        EXPECT_EQ(names.emplace(field.offset, field.name).first->second, std::string_view(field.name)) << info->name;
    };
    expectOwn(info->values);
    expectOwn(info->references);
    expectOwn(info->handlerFields);
  }
}

}  // namespace
}  // namespace sixfold
