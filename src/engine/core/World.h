// The frame, the clocks and the scenes.
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Node.h"
#include "engine/core/Signal.h"

namespace sixfold {

// A scene being loaded. Progress stops at 0.9 until activation is allowed.
class SceneLoad {
 public:
  const std::string name;
  float Progress() const { return progress_; }
  bool Done() const { return done_; }
  bool Failed() const { return failed_; }  // no such scene: the old one stays, and Done is true too
  void AllowActivation() { allowed_ = true; }
  explicit SceneLoad(std::string sceneName) : name(std::move(sceneName)) {}

 private:
  friend class World;
  float progress_ = 0;
  bool allowed_ = false, additive_ = false, done_ = false, failed_ = false;
};

enum class SceneMode { Single, Additive };

// The steps of a frame that the engine's subsystems hook into. With the components' hooks, the order is: input →
// (scenes, Start, Update, waits) → tweens → (Start, LateUpdate, destroyed objects) → frame end → layout → draw.
enum class FrameStep { Input, Tweens, FrameEnd, Layout, Draw, Count };

class World {
 public:
  World();
  ~World();
  World(const World&) = delete;
  static World& Get() { return *current_; }
  static bool Exists() { return current_ != nullptr; }

  // Runs one frame; `seconds` is the real time since the last one.
  void Step(double seconds = 1.0 / 60);
  void AddStep(FrameStep step, std::function<void()> work);

  // --- Clocks, sampled once a frame. Game code reads them through Time.
  double time = 0, delta = 0;          // game time: scaled
  double realTime = 0, realDelta = 0;  // since the start
  float timeScale = 1;
  int targetFrameRate = 60;  // frames a second that the program aims at
  int64_t frame = 0;

  // --- Scenes
  std::shared_ptr<SceneLoad> LoadScene(const std::string& name, SceneMode mode = SceneMode::Single);
  const std::string& ActiveScene() const { return activeScene_; }  // the old one's name until the new one is active
  // Builds a scene; set by the assets layer. Returns false if there is no such scene.
  std::function<bool(const std::string& name, Node& top)> buildScene;
  Signal<const std::string&> sceneLoaded;  // after the new nodes woke, before their Start

  // --- Searching all loaded scenes and the nodes that survive them
  template <class T>
  T* FindFirst() const {  // active ones only
    for (const Node* top : Tops())
      if (T* found = top->GetBelow<T>(Node::Search::Active)) return found;
    return nullptr;
  }
  template <class T>
  std::vector<T*> FindAll(Node::Search search = Node::Search::Active) const {
    std::vector<T*> all;
    for (const Node* top : Tops()) top->CollectBelow(all, search);
    return all;
  }
  const std::vector<Node*>& Tops() const { return tops_; }  // survivors, then scenes: the order of drawing

  void NotifyPause(bool paused);
  bool Paused() const { return paused_; }  // the window is hidden: sounds and videos wait, all else runs on
  void NotifyQuit();
  void RunReady();  // resumes the coroutines whose waits have finished

 private:
  friend class Component;
  friend class Node;
  friend struct TimeWait;
  friend struct FrameEntry;
  friend class SynchronousScope;
  friend void WakeAll(Link&);
  friend void Destroy(Object*);
  friend void Destroy(Object*, float);
  Node* AddTop(const std::string& name);
  void Enlist(Component* component);
  void Run(FrameStep step);
  void ActivateScenes();
  void StartNew();
  void RunWaits();
  void Reap();
  void TidyLists();
  template <class Hook>
  void NotifyAll(const char* what, Hook hook);

  std::vector<Node*> tops_;  // [0] holds the survivors, [1] is the active scene
  std::string activeScene_;
  bool paused_ = false;
  std::vector<std::shared_ptr<SceneLoad>> loads_;
  std::vector<std::function<void()>> steps_[int(FrameStep::Count)];
  std::vector<Ref<Component>> fresh_, starting_;
  std::vector<Component*> updating_, lateUpdating_;
  std::vector<Object*> doomed_;
  struct Later {
    AnyRef target;
    double due;
  };
  std::vector<Later> doomedLater_;
  Link timed_, ready_, tasks_;
  static inline World* current_ = nullptr;
};

// The clocks as game code reads them.
class Time {
 public:
  static float Delta() { return float(World::Get().delta); }  // seconds since the last frame, scaled
  static double Now() { return World::Get().time; }
  static float RealDelta() { return float(World::Get().realDelta); }
  static double RealNow() { return World::Get().realTime; }  // since the start; keeps counting through suspend
  static int64_t Frame() { return World::Get().frame; }
  static float Scale() { return World::Get().timeScale; }
  static void SetScale(float scale) { World::Get().timeScale = scale; }
};

}  // namespace sixfold
