/*
 * Runs the life of the scene tree: moving and finding nodes, waking, destroying and copying them.
 * A change of parent or active flag goes through Spread, which first updates shown_ for the whole
 * subtree and then calls hooks from a collected list. Destruction takes two steps: Destroy unlinks
 * or marks the object and queues it in the World, while Scrap drops ids and references. Copying
 * builds a sleeping tree, then fills in its fields, and only then wakes it.
 */
#include "engine/core/Node.h"

#include <algorithm>
#include <map>

#include "engine/core/TreeMaker.h"
#include "engine/core/World.h"

namespace sixfold {

// --- Classes by name

namespace {
// Made on first use and never freed, so classes can register during static initialisation and be
// looked up until exit.
std::map<std::string_view, const ClassInfo*>& Classes() {
  static auto* classes = new std::map<std::string_view, const ClassInfo*>;
  return *classes;
}
}  // namespace

void RegisterClass(const ClassInfo& info) { Classes()[info.name] = &info; }
const ClassInfo* FindClass(std::string_view name) {
  const auto found = Classes().find(name);
  return found == Classes().end() ? nullptr : found->second;
}
std::vector<const ClassInfo*> AllClasses() {
  std::vector<const ClassInfo*> all;
  for (const auto& [name, info] : Classes()) all.push_back(info);
  return all;
}

void LogGuarded(const Component* at, const char* what, std::exception_ptr error) {
  Log::Error(Format("{0} {1}: {2}", at ? at->GetNode().Path() : std::string("?"), what, DescribeError(error)));
}

// --- Components

Component::~Component() {
  if (node_) node_->Release();
}

bool Component::Live() const { return on_ && !gone_ && !node_->gone_; }
bool Component::Destroyed() const { return gone_ || node_->gone_; }
const std::string& Component::Name() const { return node_->name; }
void Component::SetActive(bool active) { node_->SetActive(active); }
bool Component::ActiveInTree() const { return node_->ActiveInTree(); }

void Component::SetEnabled(bool enabled) {
  if (enabled_ == enabled) return;
  enabled_ = enabled;
  node_->MarkLayout();
  Refresh();
}

void Component::WakeOnce() {
  if (awake_ || gone_) return;
  // Set before the hook, so an Awake that gets back here through WakeNow doesn't run twice. One
  // that throws isn't repeated.
  awake_ = true;
  World::Get().Enlist(this);
  Guard(this, "Awake", [&] { Awake(); });
}

void Component::WakeNow() { WakeOnce(); }

void Component::Refresh() {
  const bool on = awake_ && enabled_ && !gone_ && !node_->gone_ && node_->shown_;
  if (on == on_) return;
  on_ = on;
  if (on && !started_) World::Get().fresh_.push_back(this);
  Guard(this, on ? "OnEnable" : "OnDisable", [&] { on ? OnEnable() : OnDisable(); });
}

void Component::StopRoutines() {
  // The list is emptied into a local one first: a routine started while others end goes to
  // routines_ and isn't ended by this loop.
  Link all;
  all.TakeAll(routines_);
  while (!all.Empty()) {
    auto* run = static_cast<RunState*>(all.next);
    run->Unlink();
    run->End();
  }
}

RoutineRun Component::Run(Routine routine) {
  // enabled_ isn't checked: a disabled component on an active node can still start routines.
  if (gone_ || node_->gone_ || !node_->shown_) {
    Log::Warning(node_->Path() + ": a routine on an inactive object does not start");
    return {};
  }
  auto* state = new RunState;
  RoutineRun run(state);
  state->owner = this;
  state->root = routine.handle_;
  routine.handle_.promise().run = state;
  state->Hold();  // until it is closed
  routines_.PushBack(*state);
  routine.handle_ = {};
  state->Drive(state->root);
  return run;
}

// --- The tree

Node* Node::Create(std::string name, Node* parent) {
  Node* node = new Node(std::move(name));
  node->SetParent(parent);
  return node;
}

// Nodes at the top of a scene do have a parent_, the scene's root. It is hidden here, so internal
// code uses parent_ instead.
Node* Node::Parent() const { return parent_ && !parent_->sceneRoot_ ? parent_ : nullptr; }

// Only links: the caller takes the child out of its former parent and calls Spread if it should
// wake.
void Node::Adopt(Node* child) {
  child->parent_ = this;
  children_.push_back(child);
  MarkLayout();
}

void Node::SetParent(Node* parent, Keep keep) {
  if (!parent) parent = World::Get().tops_[1];
  if (gone_ || parent == parent_) return;
  if (parent->Below(*this)) return Log::Error(Path() + ": a node can't stand below itself");
  // Both are read before the unlinking, as they depend on the old parent. A node without one has
  // no world placement to keep.
  const Vec2 at = keep == Keep::World && parent_ ? WorldPosition() : Vec2();
  const Transform2D before = keep == Keep::World && parent_ ? parent_->WorldTransform() : Transform2D();
  const bool moved = parent_ != nullptr;
  if (parent_) {
    parent_->MarkLayout();
    std::erase(parent_->children_, this);
  }
  parent->Adopt(this);
  if (keep == Keep::World && moved) {
    // Maps the old parent's space to the new one's. Leaving a parent scaled by 2 for an unscaled
    // one gives a = 2 and b = 0, so scale.x doubles and the rotation stays.
    const Transform2D change = parent->WorldTransform().Inverse() * before;
    place_.scale = {place_.scale.x * std::hypot(change.a, change.b), place_.scale.y * std::hypot(change.c, change.d)};
    place_.rotation += std::atan2(change.b, change.a) * 57.29577951f;
    SetWorldPosition(at);
  }
  MarkLayout();
  Spread();
}

void Node::SurviveScenes() {
  if (Parent()) return Log::Warning(Path() + ": only a node at the top survives a change of scene");
  SetParent(World::Get().tops_[0]);
}

bool Node::Below(const Node& ancestor) const {
  for (const Node* n = this; n; n = n->parent_)
    if (n == &ancestor) return true;
  return false;
}

std::string Node::Path() const {
  const Node* above = Parent();
  return above ? above->Path() + "/" + name : name;
}

int Node::SiblingIndex() const {
  if (!parent_) return 0;
  const auto& all = parent_->children_;
  const auto at = std::find(all.begin(), all.end(), this);
  return at == all.end() ? 0 : int(at - all.begin());
}

void Node::SetSiblingIndex(int index) {
  if (!parent_ || gone_) return;
  auto& all = parent_->children_;
  const int from = SiblingIndex(), to = std::clamp(index, 0, int(all.size()) - 1);
  if (from == to) return;
  // The index is the final position. With A B C D, moving A to 2 gives B C A D, and moving D to 1
  // gives A D B C.
  if (from < to)
    std::rotate(all.begin() + from, all.begin() + from + 1, all.begin() + to + 1);
  else
    std::rotate(all.begin() + to, all.begin() + from, all.begin() + from + 1);
  parent_->MarkLayout();
}

// Both nodes need the same parent. Taking this node out from before the sibling shifts that down
// by one: in A B C, A moves before C with index 1, giving B A C.
void Node::MoveBefore(const Node& sibling) {
  const int to = sibling.SiblingIndex();
  SetSiblingIndex(SiblingIndex() < to ? to - 1 : to);
}
void Node::MoveAfter(const Node& sibling) {
  const int to = sibling.SiblingIndex();
  SetSiblingIndex(SiblingIndex() < to ? to : to + 1);
}

Node* Node::Find(std::string_view path) const {
  if (path == ".") return const_cast<Node*>(this);
  const size_t slash = path.find('/');
  const std::string_view first = path.substr(0, slash);
  for (Node* child : children_) {
    if (child->name != first) continue;
    if (slash == path.npos) return child;
    // Without a match below, the search goes on to the next sibling with the same name.
    if (Node* found = child->Find(path.substr(slash + 1))) return found;
  }
  return nullptr;
}

Node* Node::FindDescendant(std::string_view wanted) const {
  for (Node* child : children_) {
    if (child->name == wanted) return child;
    if (Node* found = child->FindDescendant(wanted)) return found;
  }
  return nullptr;
}

// --- Waking and sleeping

void Node::Attach(Component* component, const ClassInfo& info) {
  component->node_ = this;
  component->class_ = &info;
  // Keeps the node's memory until the component's destructor releases it, so node_ stays usable.
  Hold();
  components_.push_back(component);
  MarkLayout();
}

void Node::WakeAdded(Component* component) {
  if (!shown_ || gone_) return;
  component->WakeOnce();
  component->Refresh();
}

void Node::SetActive(bool active) {
  if (active_ == active) return;
  active_ = active;
  MarkLayout();
  // Marked separately, because MarkLayout stops at once if this node is marked already.
  if (parent_) parent_->MarkLayout();
  Spread();
}

void Node::Show(bool above) {
  shown_ = above && active_;
  for (Node* child : children_) child->Show(shown_);
}

void Node::Spread() {
  // Without a parent only a scene root counts as shown, so a detached copy stays asleep.
  const bool above = parent_ ? parent_->shown_ : sceneRoot_;
  if (gone_ || shown_ == (active_ && above)) return;
  Show(above);
  if (shown_) return Wake();
  std::vector<Component*> all;
  CollectAll(all);
  for (Component* c : all) c->StopRoutines();
  for (Component* c : all) c->Refresh();
}

// Two passes, so that the components collected here have woken before Refresh enables them. The
// flags are checked again for each one, as an earlier Awake may have hidden or destroyed its node.
void Node::Wake() {
  std::vector<Component*> all;
  CollectAll(all);
  for (Component* c : all)
    if (c->node_->shown_ && !c->node_->gone_) c->WakeOnce();
  for (Component* c : all) c->Refresh();
}

void Node::CollectAll(std::vector<Component*>& into) const {
  into.insert(into.end(), components_.begin(), components_.end());
  for (const Node* child : children_) child->CollectAll(into);
}

// --- The end

void Node::MarkGone() {
  gone_ = true;
  // gone_ is already set, so Run refuses new routines. Indexes rather than iterators, because code
  // run as routines end may add components and reallocate the vector.
  for (size_t i = 0; i < components_.size(); ++i) components_[i]->StopRoutines();
  for (size_t i = 0; i < children_.size(); ++i) children_[i]->MarkGone();
}

// Runs no hooks and doesn't leave the parent's list; the caller sees to that. Forget makes refs
// find nothing, while the memory lasts as long as someone still holds it.
void Node::Scrap() {
  for (Node* child : children_) child->Scrap();
  for (Component* c : components_) {
    c->gone_ = true;
    c->Forget();
    c->Release();
  }
  children_.clear();
  components_.clear();
  parent_ = nullptr;
  shown_ = false;
  Forget();
  Release();
}

void Destroy(Object* object) {
  if (!object) return;
  if (auto* node = dynamic_cast<Node*>(object)) {
    if (node->gone_ || node->sceneRoot_) return;
    if (node->parent_) {  // the hooks of its components may still ask for the parent
      node->parent_->MarkLayout();
      std::erase(node->parent_->children_, node);
    }
    node->MarkGone();
    World::Get().doomed_.push_back(node);
  } else if (auto* c = dynamic_cast<Component*>(object); c && !c->gone_ && !c->node_->gone_) {
    c->gone_ = true;
    c->node_->MarkLayout();
    c->StopRoutines();
    World::Get().doomed_.push_back(c);
  }
}

void Destroy(Object* object, float seconds) {
  if (!object) return;
  AnyRef target;
  target.id = object->Id();
  World::Get().doomedLater_.push_back({target, World::Get().time + seconds});
}

// --- Copies

Node* TreeMaker::NewNode(std::string name, Node* parent) {
  Node* node = new Node(std::move(name));
  if (parent) parent->Adopt(node);
  return node;
}

Component* TreeMaker::Attach(Node& node, const ClassInfo& info) {
  Component* made = info.make();
  node.Attach(made, info);
  return made;
}

// Going through the top of the scene first lets an active copy run Awake and OnEnable even if the
// parent is inactive; the move then disables it.
Node* TreeMaker::Wake(Node* top, Node* parent) {
  top->SetParent(nullptr);
  if (parent) top->SetParent(parent);
  return top;
}

void TreeMaker::Discard(Node* top) { top->Scrap(); }

Node* TreeMaker::Copy(const Node& from, Node* parent) {
  Node* node = NewNode(from.name, parent);
  node->place_ = from.place_;
  node->active_ = from.active_;
  node->templateTop_ = from.templateTop_;
  twins_[from.Id()] = node->Id();
  for (const Component* c : from.components_) {
    if (c->gone_) continue;
    Component* copy = Attach(*node, *c->class_);
    copy->enabled_ = c->enabled_;
    twins_[c->Id()] = copy->Id();
    pairs_.emplace_back(c, copy);
  }
  for (const Node* child : from.children_) Copy(*child, node);
  return node;
}

void TreeMaker::Remap(AnyRef& ref) const {
  const auto twin = twins_.find(ref.id);
  // A reference to something outside the copied tree has no twin and keeps its target.
  if (twin != twins_.end()) ref.id = twin->second;
}

void TreeMaker::CopyFields(const Component& from, Component& to) const {
  char* source = reinterpret_cast<char*>(const_cast<Component*>(&from));
  char* target = reinterpret_cast<char*>(&to);
  for (const ClassInfo::Value& value : from.Class().values) value.copy(target + value.offset, source + value.offset);
  for (const ClassInfo::Reference& reference : from.Class().references) {
    const auto items = reference.items(source + reference.offset);
    // Resized before the target's items are taken, as growing a list can move its storage.
    reference.resize(target + reference.offset, items.size());
    const auto copies = reference.items(target + reference.offset);
    for (size_t i = 0; i < items.size(); ++i) copies[i].id = items[i].id, Remap(copies[i]);
  }
  for (const ClassInfo::HandlerField& field : from.Class().handlerFields) {
    auto& handler = *reinterpret_cast<HandlerRef*>(target + field.offset);
    handler = *reinterpret_cast<HandlerRef*>(source + field.offset);
    Remap(handler.target);
  }
}

Node* TreeMaker::CopyAll(const Node& original) {
  TreeMaker maker;
  Node* top = maker.Copy(original, nullptr);
  // Fields come after the whole tree, because a reference may point to a node or component copied
  // later.
  for (const auto& [from, to] : maker.pairs_) maker.CopyFields(*from, *to);
  return top;
}

void TreeMaker::CopyChildren(const Node& original, Node& top) {
  Node* copy = CopyAll(original);
  // The exchange empties the copy's list, so Discard scraps only the copied top. Adopt doesn't
  // wake the children.
  for (Node* child : std::exchange(copy->children_, {})) top.Adopt(child);
  Discard(copy);
}

Node* Instantiate(const Node& original, Node* parent) { return TreeMaker::Wake(TreeMaker::CopyAll(original), parent); }

}  // namespace sixfold
