/*
 * Turns JSON text into a node tree with filled-in components, kept as a prototype for copies.
 * Nested templates are first merged into one JSON tree, then the nodes and components are made
 * from it, and only then are values, references and handlers applied, in three passes. The depth
 * of the file that a node came from is carried along from the merge to the binding, where it
 * limits which nodes a name can reach. Problems are collected and logged while the build goes on,
 * but an exception makes the load fail.
 */
#include "engine/assets/Template.h"

#include <array>
#include <nlohmann/json.hpp>
#include <unordered_map>

#include "engine/core/Log.h"
#include "engine/core/TreeMaker.h"
#include "engine/core/World.h"

namespace sixfold {
namespace {

using Json = nlohmann::ordered_json;

// Objects are merged member by member, everything else is replaced.
void Merge(Json& into, const Json& change) {
  // A member that is new to the target starts as null, which is no object, so the value is copied
  // in whole. An array is replaced as well: a size of [10, 20] changed by 5 becomes 5.
  if (!into.is_object() || !change.is_object()) {
    into = change;
    return;
  }
  for (const auto& [key, value] : change.items()) {
    if (key == "children" && into.contains(key)) {  // more children, beside those of the template
      for (const Json& child : value) into[key].push_back(child);
    } else {
      Merge(into[key], value);
    }
  }
}

// Walks a path such as "A/B" down the children. Siblings can share a name, so if the rest of the
// path fails below one of them, the next one is tried. The result points into the tree and holds
// only until a children array on its way grows.
Json* FindNode(Json& node, std::string_view path) {
  if (path.empty() || path == ".") return &node;
  const size_t slash = path.find('/');
  const std::string_view first = path.substr(0, slash);
  if (!node.contains("children")) return nullptr;
  for (Json& child : node["children"]) {
    if (child.value("name", "") != first) continue;
    Json* found = FindNode(child, slash == path.npos ? std::string_view() : path.substr(slash + 1));
    if (found) return found;
  }
  return nullptr;
}

// The same few kit pieces are nested in every panel, so each file is parsed once. Null if it is missing.
const Json* ReadNested(const std::string& address) {
  // Inserting into an unordered_map doesn't move its elements. Resolve relies on this: it still
  // uses one file's JSON after reading the files nested in it. A missing file isn't noted and is
  // looked for again at the next use.
  static auto* parsed = new std::unordered_map<std::string, Json>;
  if (const auto known = parsed->find(address); known != parsed->end()) return &known->second;
  const auto text = Assets::ReadText(address);  // no asset: it may be a template, too
  return text ? &parsed->emplace(address, Json::parse(*text, nullptr, true, true)).first->second : nullptr;
}

// ReadAnchors takes the four numbers as min x, min y, max x, max y. So "wideTop" spans x from 0 to
// 1 and keeps both y at 1.
struct Anchors {
  std::string_view name;
  std::array<float, 4> at;
};
constexpr Anchors kAnchors[] = {
    {"center", {0.5f, 0.5f, 0.5f, 0.5f}}, {"top", {0.5f, 1, 0.5f, 1}},
    {"bottom", {0.5f, 0, 0.5f, 0}},       {"left", {0, 0.5f, 0, 0.5f}},
    {"right", {1, 0.5f, 1, 0.5f}},        {"topLeft", {0, 1, 0, 1}},
    {"topRight", {1, 1, 1, 1}},           {"bottomLeft", {0, 0, 0, 0}},
    {"bottomRight", {1, 0, 1, 0}},        {"stretch", {0, 0, 1, 1}},
    {"wide", {0, 0.5f, 1, 0.5f}},         {"wideTop", {0, 1, 1, 1}},
    {"wideBottom", {0, 0, 1, 0}},         {"tall", {0.5f, 0, 0.5f, 1}},
    {"tallLeft", {0, 0, 0, 1}},           {"tallRight", {1, 0, 1, 1}},
};

// Good for one tree only, as levels and components pile up in its members. The list of problems is
// borrowed and must outlive it.
class Builder {
 public:
  Builder(std::string address, std::vector<std::string>& problems)
      : address_(std::move(address)), problems_(problems) {}

  // Each pass needs the finished tree: a reference may mean a node that is built later, and a
  // handler may be in a component attached later to the same node. Paths with a leading slash also
  // need top_, which is set only when all nodes exist.
  Node* Build(const Json& root) {
    top_ = BuildNode(Resolve(root, 0), nullptr);
    for (const Loaded& loaded : loaded_) ApplyValues(loaded);
    for (const Loaded& loaded : loaded_) ApplyReferences(loaded);
    for (const Loaded& loaded : loaded_) ApplyHandlers(loaded);
    return top_;
  }

 private:
  // The values are copied because the merged tree is a temporary, gone before the passes start.
  struct Loaded {
    Component* component;
    Json values;
  };
  void Problem(const std::string& what) { problems_.push_back(what); }
  void Problem(const Component& at, const std::string& what) {
    problems_.push_back(Format("{0} {1}: {2}", at.GetNode().Path(), at.Class().name, what));
  }

  // Puts nested templates in place, with their overrides. Each node gets the level of its file: 0 is this one, then
  // come its nested templates, and so on. An overridden node is known to the file that overrides it, too.
  Json Resolve(const Json& node, int depth) {
    if (!node.is_object()) return Problem("a node is no object"), Json{{"level", depth}};
    Json result = Json::object();
    if (node.contains("template")) {
      const std::string address = node["template"].get<std::string>();
      // A file that nests itself would recurse without end, so from depth 21 on nothing is read
      // and the template counts as missing.
      const Json* nested = depth > 20 ? nullptr : ReadNested(address);
      if (!nested) {
        Problem("the nested template " + address + " is missing");
      } else {
        result = Resolve(*nested, depth + 1);
        result["nested"] = true;
      }
      Json own = node;
      own.erase("template");
      Json overrides = own.contains("override") ? own["override"] : Json::object();
      own.erase("override");
      // Merge doesn't expand templates, so the node's own children are resolved before they are
      // added.
      ResolveChildren(own, depth);
      // The node's own members win over those of the template. If that is missing, they are merged
      // into an empty object and the node is built from them alone.
      Merge(result, own);
      for (auto& [path, change] : overrides.items()) {
        ResolveChildren(change, depth);
        // Looked up after the merge, so a path can also reach children that this node adds. An
        // overridden node keeps its level but becomes known here: one from depth 2 changed at
        // depth 0 has level 2 and known 0. Outer files apply their overrides later, so the
        // outermost one counts.
        Json* at = FindNode(result, path);
        if (!at)
          Problem(Format("{0} has no node {1} to override", address, path));
        else
          Merge(*at, change), (*at)["known"] = depth;
      }
    } else {
      result = node;
      ResolveChildren(result, depth);
    }
    // Set last, so the top of a nested template gets the level of the file that places it, not the
    // deeper one of its own file.
    result["level"] = depth;
    return result;
  }

  void ResolveChildren(Json& node, int depth) {
    if (node.contains("children"))
      for (Json& child : node["children"]) child = Resolve(child, depth);
  }

  // A single number becomes a list of one, so 5 and [5] mean the same.
  static std::vector<float> Numbers(const Json& value) {
    return value.is_array() ? value.get<std::vector<float>>() : std::vector<float>{value.get<float>()};
  }

  // Attaches the components in the order of the file, which ordered_json keeps, and builds the
  // children after them. The placement is gathered first and set once, because the margins depend
  // on a pivot that may come later in the file.
  Node* BuildNode(const Json& json, Node* parent) {
    Node* node = TreeMaker::NewNode(json.value("name", ""), parent);
    Placement place;
    std::vector<float> margins;
    for (const auto& [key, value] : json.items()) {
      if (key == "name" || key == "children") continue;
      if (key == "nested") {
        TreeMaker::SetTemplateTop(*node);
      } else if (key == "level") {
        // Without an override a node is known from its own level on.
        levels_[node] = {value.get<int>(), json.value("known", value.get<int>())};
      } else if (key == "known") {
        continue;
      } else if (key == "active") {
        TreeMaker::SetActive(*node, value.get<bool>());
      } else if (key == "anchor") {
        ReadAnchors(value, place, *node);
      } else if (key == "margins") {  // left, bottom, right, top, from the anchors inwards
        margins = Numbers(value);
        // Missing margins repeat the first one: 10 gives 10 on all sides, [10, 20] gives 10, 20,
        // 10, 10.
        margins.resize(4, margins[0]);
      } else if (key == "rotation") {
        place.rotation = value.get<float>();
      } else if (key == "at" || key == "size" || key == "pivot" || key == "scale") {
        const std::vector<float> numbers = Numbers(value);
        // One number serves both axes. An empty list throws, which fails the whole template.
        const Vec2 pair{numbers.at(0), numbers.size() > 1 ? numbers[1] : numbers[0]};
        (key == "at"      ? place.position
         : key == "size"  ? place.sizeDelta
         : key == "pivot" ? place.pivot
                          : place.scale) = pair;
      } else if (!key.empty() && key[0] >= 'A' && key[0] <= 'Z') {
        if (value.is_array())
          for (const Json& one : value) AddComponent(*node, key, one);
        else
          AddComponent(*node, key, value);
      } else {
        Problem(Format("{0}: unknown member {1}", node->Path(), key));
      }
    }
    // Margins replace a size and position given beside them. With 10, 20, 30, 40 and a pivot of
    // 0.5, min is 10, 20 and max is -30, -40, so sizeDelta becomes -40, -60 and the position -10,
    // -10.
    if (!margins.empty()) {
      const Vec2 min{margins[0], margins[1]}, max{-margins[2], -margins[3]};
      place.sizeDelta = max - min;
      place.position = min + (max - min) * place.pivot;
    }
    node->SetPlacement(place);
    if (json.contains("children"))
      for (const Json& child : json["children"]) BuildNode(child, node);
    return node;
  }

  void ReadAnchors(const Json& value, Placement& place, const Node& node) {
    if (value.is_array()) {
      const std::vector<float> numbers = Numbers(value);
      place.anchorMin = {numbers.at(0), numbers.at(1)};
      // Two numbers give a single point, four give separate corners.
      place.anchorMax = numbers.size() > 3 ? Vec2{numbers[2], numbers[3]} : place.anchorMin;
      return;
    }
    const std::string name = value.get<std::string>();
    for (const Anchors& anchors : kAnchors) {
      if (anchors.name != name) continue;
      place.anchorMin = {anchors.at[0], anchors.at[1]};
      place.anchorMax = {anchors.at[2], anchors.at[3]};
      return;
    }
    Problem(Format("{0}: unknown anchor {1}", node.Path(), name));
  }

  void AddComponent(Node& node, const std::string& name, const Json& values) {
    const ClassInfo* info = FindClass(name);
    if (!info) return Problem(Format("{0}: unknown class {1}", node.Path(), name));
    loaded_.push_back({TreeMaker::Attach(node, *info), values});
  }

  void ApplyValues(const Loaded& loaded) {
    Component& at = *loaded.component;
    const ClassInfo& info = at.Class();
    // A component given as something else, such as true, is attached but keeps its defaults.
    if (!loaded.values.is_object()) return;
    for (const auto& [key, value] : loaded.values.items()) {
      if (key == "enabled") {
        TreeMaker::SetEnabled(at, value.get<bool>());
        continue;
      }
      const auto named = [&key = key](const auto& member) { return key == member.name; };
      const auto member = std::find_if(info.values.begin(), info.values.end(), named);
      if (member != info.values.end()) {
        // The class reads its values through a JsonReader, so the parsed value is turned back into
        // text. The result is written straight into the component at the offset noted by its
        // class.
        const std::string text = value.dump();
        JsonReader reader(text);
        member->read(reader, reinterpret_cast<char*>(&at) + member->offset);
        for (const std::string& problem : reader.Problems()) Problem(at, key + problem);
        // Checked for whatever field holds the string, so a misspelt address shows up when the
        // template loads. The value is kept all the same.
        if (value.is_string() && value.get<std::string>().starts_with("Assets/") && !Assets::Exists(value))
          Problem(at, key + ": there is no " + value.get<std::string>());
      } else if (std::none_of(info.references.begin(), info.references.end(), named) &&
                 std::none_of(info.handlerFields.begin(), info.handlerFields.end(), named)) {
        // References and handler fields are left to the later passes. Only a name that is in none
        // of the three lists is a problem.
        Problem(at, "unknown member " + key);
      }
    }
  }

  // An explicit path starts at the component's node, with a leading slash at the template's top.
  Node* Explicit(const Component& at, const std::string& path) {
    Node* found = path.starts_with("/") ? top_->Find(std::string_view(path).substr(1)) : at.GetNode().Find(path);
    if (!found) Problem(at, "there is no node " + path);
    return found;
  }

  // Paths written in the template are applied first, then BindByName fills the references that the
  // template doesn't mention.
  void ApplyReferences(const Loaded& loaded) {
    Component& at = *loaded.component;
    for (const ClassInfo::Reference& reference : at.Class().references) {
      const auto given = loaded.values.is_object() ? loaded.values.find(reference.name) : loaded.values.end();
      if (!loaded.values.is_object() || given == loaded.values.end()) continue;
      void* field = reinterpret_cast<char*>(&at) + reference.offset;
      const std::vector<Json> paths = given->is_array() ? given->get<std::vector<Json>>() : std::vector<Json>{*given};
      reference.resize(field, paths.size());
      const auto items = reference.items(field);
      // A single reference has one item, so further paths given for it are ignored.
      for (size_t i = 0; i < items.size() && i < paths.size(); ++i) {
        // A null keeps the reference empty: its name counts as given, so BindByName passes it
        // over, too.
        if (paths[i].is_null()) continue;
        const std::string path = paths[i].get<std::string>();
        Node* node = Explicit(at, path);
        Object* target = node ? reference.pick(*node) : nullptr;
        if (target)
          items[i].id = target->Id();
        else if (node)
          Problem(at, Format("{0}: {1} has no such component", reference.name, path));
      }
    }
    BindByName(
        at, &levels_, [&](const char* name) { return loaded.values.is_object() && loaded.values.contains(name); },
        [&](const std::string& what) { Problem(at, what); });
  }

  void ApplyHandlers(const Loaded& loaded) {
    Component& at = *loaded.component;
    for (const ClassInfo::HandlerField& field : at.Class().handlerFields) {
      if (!loaded.values.is_object() || !loaded.values.contains(field.name)) continue;
      auto& handler = *reinterpret_cast<HandlerRef*>(reinterpret_cast<char*>(&at) + field.offset);
      handler.name = loaded.values[field.name].get<std::string>();
      // An empty name means no handler and is no problem.
      if (!handler.name.empty() && !FindHandler(at.GetNode(), handler))
        Problem(at, "nobody above has the handler " + handler.name);
    }
  }

  // Starts at the component's own node and climbs. The first match wins, so a handler hides those
  // of the same name further up.
  static bool FindHandler(Node& from, HandlerRef& handler) {
    for (Node* node = &from; node; node = node->Parent())
      for (Component* c : node->Components())
        for (const ClassInfo::Handler& known : c->Class().handlers)
          if (known.name == handler.name) return handler.target = c, handler.call = known.call, true;
    return false;
  }

 public:
  // The depth of the file that placed the node, and that of the outermost file that overrides it,
  // or the same depth if none does.
  struct Level {
    int own, known;
  };
  using Levels = std::unordered_map<const Node*, Level>;

  // Inside nested templates only what the file of the component itself has put there or changed.
  static Node* FindOwn(const Node& below, std::string_view name, const Levels* levels, int level) {
    for (Node* child : below.Children()) {
      const bool nested = TreeMaker::IsTemplateTop(*child);
      const Level its = levels ? levels->at(child) : Level();
      if (its.known <= level && child->name == name) return child;
      // Without levels nothing tells what an outer file has changed in there, so only the top
      // itself can match.
      if (nested && !levels) continue;
      // Below a nested top the level can only fall: a search that comes in with 1000 goes on with
      // 1 if the top was placed by a file at depth 1.
      if (Node* found = FindOwn(*child, name, levels, nested ? std::min(its.own, level) : level)) return found;
    }
    return nullptr;
  }

  template <class Given, class Report>
  static void BindByName(Component& at, const Levels* levels, Given&& given, Report&& report) {
    // A nested template's top is known to both files: its component may mean any node below.
    const int level = levels && !TreeMaker::IsTemplateTop(at.GetNode()) ? levels->at(&at.GetNode()).own : kEveryLevel;
    for (const ClassInfo::Reference& reference : at.Class().references) {
      if (given(reference.name)) continue;
      void* field = reinterpret_cast<char*>(&at) + reference.offset;
      std::string path = reference.path ? reference.path : reference.name;
      // The field btnClose looks for the node BtnClose.
      if (!reference.path) path[0] = char(std::toupper(path[0]));
      if (reference.list) {
        // A list can't be found by its name, so without a path only the template can fill it.
        if (!reference.path) continue;
        const bool all = path.ends_with("/*");
        const Node* holder = all ? at.GetNode().Find(std::string_view(path).substr(0, path.size() - 2)) : nullptr;
        if (!holder) {
          if (!reference.optional) report(Format("{0}: there is no {1}", reference.name, path));
          continue;
        }
        std::vector<Object*> found;
        for (Node* child : holder->Children())
          if (Object* target = reference.pick(*child)) found.push_back(target);
        reference.resize(field, found.size());
        const auto items = reference.items(field);
        for (size_t i = 0; i < found.size(); ++i) items[i].id = found[i]->Id();
        continue;
      }
      AnyRef& ref = reference.items(field)[0];
      // A single reference that is already set is kept, while lists are filled anew.
      if (ref) continue;
      // Levels limit only the search by name. A path from the class can lead into nested
      // templates.
      Node* node = reference.path ? at.GetNode().Find(path) : FindOwn(at.GetNode(), path, levels, level);
      Object* target = node ? reference.pick(*node) : nullptr;
      if (target)
        ref.id = target->Id();
      else if (!reference.optional)
        report(Format("{0}: nothing fits at {1}", reference.name, path));
    }
  }

 private:
  // Higher than the deepest level that Resolve gives, 21, so it hides no node.
  static constexpr int kEveryLevel = 1000;
  std::string address_;
  std::vector<std::string>& problems_;
  Levels levels_;
  std::vector<Loaded> loaded_;
  Node* top_ = nullptr;
};

}  // namespace

// The prototype belongs to the template. It is still null if the build threw.
Template::~Template() {
  if (prototype) TreeMaker::Discard(prototype);
}

template <>
std::unique_ptr<Template> Assets::Make<Template>(const std::string& address, const std::string&) {
  auto made = std::make_unique<Template>();
  try {
    const auto text = ReadText(address);
    made->prototype = Builder(address, made->problems).Build(Json::parse(*text, nullptr, true, true));
  } catch (const std::exception& error) {
    // Bad syntax or a value of the wrong type ends up here and gives no template at all, unlike
    // the collected problems, which leave it usable.
    Log::Error(address + ": " + error.what());
    return nullptr;
  }
  for (const std::string& problem : made->problems) Log::Warning(address + ": " + problem);
  return made;
}

Node* Instantiate(const Template* from, Node* parent) {
  if (!from) throw std::runtime_error("the template is missing");
  return Instantiate(*from->prototype, parent);
}

bool BuildScene(const std::string& name, Node& top) {
  const std::string address = "Assets/Scenes/" + name + ".scene";
  const Template* scene = Assets::Exists(address) ? Assets::Load<Template>(address) : nullptr;
  if (scene) TreeMaker::CopyChildren(*scene->prototype, top);
  return scene != nullptr;
}

// Without levels the search stays out of nested templates, and what isn't found is passed over
// silently.
void BindReferences(Component& component) {
  Builder::BindByName(component, nullptr, [](const char*) { return false; }, [](const std::string&) {});
}

}  // namespace sixfold
