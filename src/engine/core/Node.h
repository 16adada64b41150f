// The scene graph: nodes with a placement, and the components attached to them.
#pragma once
#include <array>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Class.h"
#include "engine/core/Flow.h"
#include "engine/core/Geometry.h"
#include "engine/core/Object.h"

namespace sixfold {

// A tag by which the engine's tree traversals recognise components without dynamic casts.
enum class Role : uint8_t { None, Graphic, Sprite, Canvas, CanvasGroup, Mask, LayoutGroup, SizeFitter, LayoutElement };

// Behaviour on a node. The engine calls the hooks; an exception that leaves one is logged and the frame goes on.
class Component : public Object {
 public:
  Node& GetNode() const { return *node_; }
  bool Enabled() const { return enabled_; }
  void SetEnabled(bool enabled);
  bool Live() const;       // awake, enabled, active in the tree and not destroyed
  bool Destroyed() const;  // true from the call of Destroy on, while refs still work
  void WakeNow();          // runs Awake early, for those that need each other while waking

  // Starts a routine owned by this component: it ends when the component is destroyed or its node deactivated.
  RoutineRun Run(Routine routine);
  void StopRoutines();

  // Shortcuts to the node's operations.
  const std::string& Name() const;
  void SetActive(bool active);
  bool ActiveInTree() const;
  template <class T>
  T* Get() const;

  virtual void Describe(Fields&) {}
  const ClassInfo& Class() const { return *class_; }
  Role GetRole() const { return role_; }

 protected:
  explicit Component(Role role = Role::None) : role_(role) {}
  ~Component() override;
  virtual void Awake() {}  // once, when the whole copy exists; on first activation for an inactive node
  virtual void OnEnable() {}
  virtual void Start() {}  // once, before the first Update; never inside the creating call
  virtual void Update() { idle_ |= kNoUpdate; }
  virtual void LateUpdate() { idle_ |= kNoLateUpdate; }
  virtual void OnDisable() {}
  virtual void OnDestroy() {}  // once, if it has woken; release textures, sounds and lists here
  virtual void OnPause(bool paused) { (void)paused; }
  virtual void OnQuit() {}  // before anything is torn down

 private:
  friend class Node;
  friend class World;
  friend class TreeMaker;
  friend void Destroy(Object*);
  template <class T>
  friend const ClassInfo& ClassOf();
  // Set by the default hooks, so that the frame stops calling hooks that aren't overridden.
  enum Idle : uint8_t { kNoUpdate = 1, kNoLateUpdate = 2 };
  void Refresh();
  void WakeOnce();
  Node* node_ = nullptr;  // kept in memory, even after both are destroyed
  const ClassInfo* class_ = nullptr;
  bool enabled_ = true, awake_ = false, on_ = false, started_ = false, gone_ = false;
  uint8_t idle_ = 0;
  const Role role_;
  Link routines_;
};

// A node's placement in its parent. Sizes and positions are in the parent's units.
struct Placement {
  Vec2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f};
  Vec2 pivot{0.5f, 0.5f};
  Vec2 position;   // the pivot's offset from its anchor point
  Vec2 sizeDelta;  // the size, added to the distance of the anchors
  Vec2 scale{1, 1};
  float rotation = 0;  // degrees, counter-clockwise, also past 360
  bool operator==(const Placement&) const = default;
};

// A temporary offset on top of the placement, for punches, shakes and pressed buttons. Each effect adds its part and
// removes it again.
struct Wobble {
  Vec2 position, scale;
  float rotation = 0;
};

class Node final : public Object {
 public:
  // Creates a node. Without a parent it is placed at the top of the active scene.
  static Node* Create(std::string name, Node* parent = nullptr);

  std::string name;

  // --- The tree
  Node* Parent() const;  // null for those at the top of a scene
  const std::vector<Node*>& Children() const { return children_; }
  Node* Child(int index) const { return index >= 0 && index < int(children_.size()) ? children_[index] : nullptr; }
  int ChildCount() const { return int(children_.size()); }
  enum class Keep { Local, World };
  void SetParent(Node* parent, Keep keep = Keep::Local);  // null: the top of the active scene
  bool Below(const Node& ancestor) const;                 // true for the ancestor itself too
  std::string Path() const;
  void SurviveScenes();  // keeps it across scene switches; top-level nodes only

  bool Active() const { return active_; }  // its own flag
  bool ActiveInTree() const { return shown_; }
  void SetActive(bool active);
  bool Destroyed() const { return gone_; }  // true from the call of Destroy on, while refs still work

  // Later siblings are drawn on top and touched first.
  int SiblingIndex() const;
  void SetSiblingIndex(int index);
  void MoveToFirst() { SetSiblingIndex(0); }
  void MoveToLast() { SetSiblingIndex(1 << 30); }
  void MoveBefore(const Node& sibling);
  void MoveAfter(const Node& sibling);

  // --- Finding nodes, including inactive ones
  Node* Find(std::string_view path) const;            // "BtnQuit/TxtQuit"; "." is itself
  Node* FindDescendant(std::string_view name) const;  // the first of that name

  // --- Components. Lookups match derived classes too.
  const std::vector<Component*>& Components() const { return components_; }
  template <class T>
  T* Get() const {
    for (Component* c : components_)
      if (T* found = As<T>(c)) return found;
    return nullptr;
  }
  template <class T>
  std::vector<T*> GetAll() const {
    std::vector<T*> all;
    for (Component* c : components_)
      if (T* found = As<T>(c)) all.push_back(found);
    return all;
  }
  template <class T>
  T* Add() {
    T* made = static_cast<T*>(ClassOf<T>().make());
    Attach(made, ClassOf<T>());
    WakeAdded(made);
    return made;
  }
  template <class T>
  T* GetOrAdd() {
    T* found = Get<T>();
    return found ? found : Add<T>();
  }
  template <class T>
  T* GetAbove() const {  // itself included
    for (const Node* n = this; n; n = n->parent_)
      if (T* found = n->Get<T>()) return found;
    return nullptr;
  }
  enum class Search { Active, All };
  template <class T>
  T* GetBelow(Search search = Search::All) const {  // itself included, parents first
    if (search == Search::Active && !shown_) return nullptr;
    if (T* found = Get<T>()) return found;
    for (const Node* child : children_)
      if (T* found = child->GetBelow<T>(search)) return found;
    return nullptr;
  }
  template <class T>
  void CollectBelow(std::vector<T*>& into, Search search = Search::All) const {
    if (search == Search::Active && !shown_) return;
    for (Component* c : components_)
      if (T* found = As<T>(c)) into.push_back(found);
    for (const Node* child : children_) child->CollectBelow<T>(into, search);
  }
  template <class T>
  std::vector<T*> GetAllBelow(Search search = Search::All) const {
    std::vector<T*> all;
    CollectBelow(all, search);
    return all;
  }

  // --- Placement. The local space of a node has its origin at the pivot.
  const Placement& GetPlacement() const { return place_; }
  void SetPlacement(const Placement& placement);
  Vec2 AnchoredPosition() const { return place_.position; }
  void SetAnchoredPosition(Vec2 position) { place_.position = position; }
  void SetAnchors(Vec2 min, Vec2 max);  // position and size delta stay as they are
  void SetPivot(Vec2 pivot);
  Vec2 Pivot() const { return place_.pivot; }
  Vec2 SizeDelta() const { return place_.sizeDelta; }
  void SetSizeDelta(Vec2 delta);
  Vec2 Size() const;
  void SetSize(Vec2 size);  // the actual size, regardless of the anchors
  void Stretch(float left = 0, float bottom = 0, float right = 0,
               float top = 0);          // fills the parent, minus the margins
  void SetOffsets(Vec2 min, Vec2 max);  // the lower left and the upper right corner, each from its anchor
  Vec2 Scale() const { return place_.scale; }
  void SetScale(Vec2 scale) { place_.scale = scale; }
  void SetScale(float scale) { place_.scale = {scale, scale}; }
  float Rotation() const { return place_.rotation; }
  void SetRotation(float degrees) { place_.rotation = degrees; }
  Vec2 LocalPosition() const;  // of the pivot, from the parent's pivot
  void SetLocalPosition(Vec2 position);
  Vec2 WorldPosition() const;  // without the wobble
  void SetWorldPosition(Vec2 position);
  Wobble wobble;

  Rect LocalRect() const;                    // around the pivot
  Transform2D LocalTransform() const;        // local space → the parent's local space
  Transform2D WorldTransform() const;        // local space → world
  std::array<Vec2, 4> WorldCorners() const;  // lower left, upper left, upper right, lower right
  Vec2 ToLocal(Vec2 world) const { return WorldTransform().Inverse().Apply(world); }
  // Faster variants for top-down traversals, which already know the parent's size.
  Vec2 Size(Vec2 parentSize) const { return parentSize * (place_.anchorMax - place_.anchorMin) + place_.sizeDelta; }
  Transform2D LocalTransform(Vec2 parentSize) const;

  // Something that layout depends on has changed here. Called by everything that changes sizes, children or contents.
  void MarkLayout();
  void MarkResized() { resized_ = true, MarkLayout(); }  // also affects children that are stretched over it
  bool LayoutMarked() const { return layoutMarked_; }
  bool Resized() const { return resized_; }
  void ClearLayoutMark() { layoutMarked_ = resized_ = false; }  // called by the layout pass after the children

 private:
  friend class World;
  friend class Component;
  friend class TreeMaker;
  friend void Destroy(Object*);
  explicit Node(std::string name) : name(std::move(name)) {}
  ~Node() override = default;
  template <class T>
  static T* As(Component* c) {
    if (c->gone_) return nullptr;
    if constexpr (std::derived_from<T, Component>)
      if (c->class_->type == &typeid(T)) return static_cast<T*>(c);
    return dynamic_cast<T*>(c);
  }
  void Attach(Component* component, const ClassInfo& info);  // without waking
  void WakeAdded(Component* component);
  void Wake();    // Awake for all that is active below, then OnEnable
  void Spread();  // propagates a change of the active flag or the parent
  void Show(bool above);
  void Adopt(Node* child);
  void CollectAll(std::vector<Component*>& into) const;
  void MarkGone();
  void Scrap();
  Vec2 AnchorPoint() const;  // the pivot's place between the anchors, from the parent's pivot

  Node* parent_ = nullptr;
  std::vector<Node*> children_;
  std::vector<Component*> components_;
  Placement place_;
  bool active_ = true, shown_ = false, gone_ = false, sceneRoot_ = false, templateTop_ = false, layoutMarked_ = false,
       resized_ = true;
};

// Removes a node with its subtree, or one component, from lookups, layout, drawing and input at once. Refs stay valid
// until the end of the frame, when OnDisable and OnDestroy run. Destroying twice, or destroying null, does nothing.
void Destroy(Object* object);
void Destroy(Object* object, float seconds);  // of game time

// Copies a node with its subtree: the members listed in Describe, with internal references remapped. The copy wakes at
// the top of the active scene and is then moved under the parent, keeping its local placement.
Node* Instantiate(const Node& original, Node* parent = nullptr);

// Calls game code from the engine. An exception is caught and logged with the component's path.
template <class F>
void Guard(const Component* at, const char* what, F&& call);
void LogGuarded(const Component* at, const char* what, std::exception_ptr error);

// --- Template definitions

template <class F>
void Guard(const Component* at, const char* what, F&& call) {
  try {
    call();
  } catch (...) {
    LogGuarded(at, what, std::current_exception());
  }
}

template <class T>
T* Component::Get() const {
  return node_->Get<T>();
}

template <class T>
const ClassInfo& ClassOf() {
  static const ClassInfo* info = [] {
    auto* made =
        new ClassInfo{ClassName<T>(), &typeid(T), [] { return static_cast<Component*>(new T); }, {}, {}, {}, {}};
    T* sample = new T;
    Fields fields(*made, *sample);
    static_cast<Component*>(sample)->Describe(fields);
    sample->Release();
    return made;
  }();
  return *info;
}

template <class T>
Fields& Fields::Refer(const char* name, const void* member, const char* path, bool list) {
  static_assert(sizeof(Ref<T>) == sizeof(AnyRef));
  const bool optional = path && *path == '?';
  if (optional) ++path;
  if (path && !*path) path = nullptr;
  ClassInfo::Reference reference{name, Offset(member), path, optional, list, nullptr, nullptr, nullptr};
  reference.pick = [](Node& at) -> Object* {
    if constexpr (std::same_as<T, Node>)
      return &at;
    else
      return at.Get<T>();
  };
  if (list) {
    reference.items = [](void* field) {
      auto& refs = *static_cast<std::vector<Ref<T>>*>(field);
      return std::span<AnyRef>(static_cast<AnyRef*>(refs.data()), refs.size());
    };
    reference.resize = [](void* field, size_t count) { static_cast<std::vector<Ref<T>>*>(field)->resize(count); };
  } else {
    reference.items = [](void* field) {
      return std::span<AnyRef>(static_cast<AnyRef*>(static_cast<Ref<T>*>(field)), 1);
    };
    reference.resize = [](void*, size_t) {};
  }
  info_.references.push_back(reference);
  return *this;
}

}  // namespace sixfold
