/*
 * Runs the game one frame at a time, in the fixed order of Step. Hooks never tear objects down in
 * the middle of a loop here: what is doomed waits in doomed_ until Reap, and what is new waits in
 * fresh_ until StartNew. Waits move from timed_ or ready_ back into their coroutines, and
 * requested scenes stay queued until ActivateScenes builds them. Reap, RunReady and StartNew can
 * each make work for the others, so Step repeats them at its end.
 */
#include "engine/core/World.h"

#include <algorithm>
#include <utility>

#include "engine/core/PerRun.h"
#include "engine/core/TreeMaker.h"

namespace sixfold {

static int runNumber = 0;
int RunNumber() { return runNumber; }

World::World() {
  ++runNumber;
  current_ = this;
  // The order matters: ActivateScenes keeps index 0 and clears everything from index 1 on.
  AddTop("survivors");
  AddTop("");
}

World::~World() {
  for (Node* top : tops_)
    for (Node* child : std::vector(top->children_)) Destroy(child);
  // Objects get OnDisable and OnDestroy first, while coroutines, steps and clocks still exist.
  Reap();
  while (!tasks_.Empty()) static_cast<FrameEntry*>(tasks_.next)->frame.destroy();  // never resumed
  for (auto& steps : steps_) steps.clear();  // with what they hold, while the clocks still stand
  Reap();
  for (Node* top : tops_) top->Scrap();
  current_ = nullptr;
}

Node* World::AddTop(const std::string& name) {
  Node* top = TreeMaker::NewNode(name, nullptr);
  top->sceneRoot_ = top->shown_ = true;
  tops_.push_back(top);
  return top;
}

void World::Enlist(Component* component) {
  updating_.push_back(component);
  lateUpdating_.push_back(component);
}

void World::AddStep(FrameStep step, std::function<void()> work) { steps_[int(step)].push_back(std::move(work)); }

void World::Run(FrameStep step) {
  auto& all = steps_[int(step)];
  for (size_t i = 0; i < all.size(); ++i) Guard(nullptr, "frame", all[i]);
}

void World::Step(double seconds) {
  constexpr double kLongestStep = 1.0 / 3;  // game time does not jump after a stall
  ++frame;
  realDelta = seconds, realTime += seconds;
  // The cap comes before the scale: after a stall of 2 seconds at a timeScale of 0.5, time moves
  // by 1/6 and realTime by 2.
  delta = std::min(seconds, kLongestStep) * timeScale, time += delta;

  Run(FrameStep::Input);
  ActivateScenes();
  StartNew();
  // The count is taken once, so what is enlisted during the loop gets its first Update in the next
  // frame. An index stays valid when the vector grows.
  for (size_t i = 0, n = updating_.size(); i < n; ++i)
    if (Component* c = updating_[i]; !(c->idle_ & Component::kNoUpdate) && c->started_ && c->Live())
      Guard(c, "Update", [&] { c->Update(); });
  RunWaits();
  Run(FrameStep::Tweens);
  // Tweens may finish waits, and the resumed coroutines may make components; starting those here
  // lets them take part in this frame's LateUpdate.
  RunReady();
  StartNew();
  for (size_t i = 0, n = lateUpdating_.size(); i < n; ++i)
    if (Component* c = lateUpdating_[i]; !(c->idle_ & Component::kNoLateUpdate) && c->started_ && c->Live())
      Guard(c, "LateUpdate", [&] { c->LateUpdate(); });
  for (const Later& later : std::vector(doomedLater_))
    if (later.due <= time) Destroy(Object::Find(later.target.id));
  std::erase_if(doomedLater_, [&](const Later& later) { return later.due <= time; });
  constexpr int kMostRounds = 8;  // what closes and opens panels in a circle goes on in the next frame
  for (int i = 0; i < kMostRounds; ++i) {
    Reap();
    RunReady();
    StartNew();
    if (doomed_.empty() && ready_.Empty()) break;
  }
  if (frame % 64 == 0) TidyLists();
  Run(FrameStep::FrameEnd);
  Run(FrameStep::Layout);
  Run(FrameStep::Draw);
}

void World::StartNew() {
  if (fresh_.empty()) return;
  // Components made during a Start land in fresh_ and wait for the next call.
  starting_.swap(fresh_);
  for (size_t i = 0; i < starting_.size(); ++i) {
    Component* c = starting_[i].Get();
    if (!c || c->started_ || !c->Live()) continue;
    c->started_ = true;
    Guard(c, "Start", [&] { c->Start(); });
  }
  starting_.clear();
}

void World::RunReady() {
  while (!ready_.Empty()) static_cast<Wait*>(ready_.next)->Resume();
}

void World::RunWaits() {
  RunReady();
  Link now;
  // Taking the whole list asks each condition once per call; without that, a wait put back on
  // timed_ would keep the loop going forever.
  now.TakeAll(timed_);
  while (!now.Empty()) {
    auto* wait = static_cast<Wait*>(now.next);
    // If a condition fails before the assignment, the coroutine is resumed rather than left
    // waiting.
    bool due = true;
    Guard(nullptr, "a condition", [&] { due = wait->Due(); });
    if (due)
      wait->Resume();
    else
      timed_.PushBack(*wait);
    RunReady();
  }
}

void World::TidyLists() {
  const auto gone = [](Component* c) { return c->gone_ || c->node_->gone_; };
  std::erase_if(updating_, [&](Component* c) { return (c->idle_ & Component::kNoUpdate) || gone(c); });
  std::erase_if(lateUpdating_, [&](Component* c) { return (c->idle_ & Component::kNoLateUpdate) || gone(c); });
}

void World::Reap() {
  while (!doomed_.empty()) {
    const auto batch = std::exchange(doomed_, {});
    std::vector<Component*> all;
    for (Object* o : batch) {
      if (auto* node = dynamic_cast<Node*>(o))
        node->CollectAll(all);
      else
        all.push_back(static_cast<Component*>(o));
    }
    // Every OnDisable of the batch comes before its first OnDestroy. Clearing the flag first gives
    // a component that was collected twice each hook only once.
    for (Component* c : all)
      if (std::exchange(c->on_, false)) Guard(c, "OnDisable", [&] { c->OnDisable(); });
    for (Component* c : all)
      if (std::exchange(c->awake_, false)) Guard(c, "OnDestroy", [&] { c->OnDestroy(); });
    // The update lists hold bare pointers, so they must drop the batch before it is released.
    TidyLists();
    for (Object* o : batch) {
      if (auto* node = dynamic_cast<Node*>(o)) {
        node->Scrap();
        continue;
      }
      auto* c = static_cast<Component*>(o);
      std::erase(c->node_->components_, c);
      c->Forget();
      c->Release();
    }
  }
}

// --- Scenes

std::shared_ptr<SceneLoad> World::LoadScene(const std::string& name, SceneMode mode) {
  auto load = std::make_shared<SceneLoad>(name);
  load->additive_ = mode == SceneMode::Additive;
  loads_.push_back(load);
  return load;
}

void World::ActivateScenes() {
  for (const auto& load : loads_) load->progress_ = 0.9f;
  // A request at the front that is not allowed yet holds back all those behind it.
  while (!loads_.empty() && loads_.front()->allowed_) {  // in the order of the requests
    const auto load = loads_.front();
    loads_.erase(loads_.begin());
    Node* top = TreeMaker::NewNode(load->name, nullptr);
    bool built = false;
    // Built before the old scene is touched, so that a failure leaves that one running.
    Guard(nullptr, "scene", [&] { built = buildScene && buildScene(load->name, *top); });
    if (!built) {
      Log::Error("no such scene: " + load->name);
      TreeMaker::Discard(top);
      load->failed_ = load->done_ = true;
      continue;
    }
    top->sceneRoot_ = true;
    if (load->additive_) {
      tops_.push_back(top);
    } else {
      for (size_t i = 1; i < tops_.size(); ++i)
        for (Node* child : std::vector(tops_[i]->children_)) Destroy(child);
      Reap();
      for (size_t i = 1; i < tops_.size(); ++i) tops_[i]->Scrap();
      tops_.resize(1);
      tops_.push_back(top);
      activeScene_ = load->name;
    }
    top->Spread();
    load->progress_ = 1;
    load->done_ = true;
    Guard(nullptr, "scene loaded", [&] { sceneLoaded.Fire(load->name); });
  }
}

// --- Notices

template <class Hook>
void World::NotifyAll(const char* what, Hook hook) {
  // A hook may destroy components further down the list, so each is looked up again just before
  // its call.
  std::vector<Ref<Component>> all;
  for (const Node* top : tops_) {
    std::vector<Component*> below;
    top->CollectAll(below);
    all.insert(all.end(), below.begin(), below.end());
  }
  for (const Ref<Component>& ref : all)
    if (Component* c = ref.Get(); c && c->awake_) Guard(c, what, [&] { hook(*c); });
}
void World::NotifyPause(bool paused) {
  paused_ = paused;
  NotifyAll("OnPause", [&](Component& c) { c.OnPause(paused); });
}
void World::NotifyQuit() {
  NotifyAll("OnQuit", [](Component& c) { c.OnQuit(); });
}

}  // namespace sixfold
