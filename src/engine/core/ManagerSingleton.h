// Managers: one of each class, found in the scene or made on demand, kept across scenes.
#pragma once
#include "engine/core/World.h"

namespace sixfold {

// True from the moment the program starts to quit. No manager is created after that.
bool IsGameQuitting();
void SetGameQuitting(bool quitting);

template <class T>
class ManagerSingleton : public Component {
 public:
  // The live manager, woken. None only while the game quits or outside of a running world.
  static T* Instance() {
    if (T* known = instance_.Get()) return known;
    if (!World::Exists()) return nullptr;
    T* found = World::Get().FindFirst<T>();
    if (!found) {
      if (IsGameQuitting()) return nullptr;
      found = Node::Create("[" + std::string(ClassName<T>()) + "]")->template Add<T>();
    }
    found->WakeNow();
    return instance_.Get();
  }

  // The same without making one: for questions that change nothing.
  static T* Existing() { return instance_.Get(); }

 protected:
  virtual void OnAwake() {}
  virtual void BeforeDestroy() {}  // also while quitting; only the recorded one is asked

  void Awake() final {
    if (instance_.Get()) {  // a second copy in a later scene removes itself
      Destroy(&GetNode());
      return;
    }
    instance_ = static_cast<T*>(this);
    if (!GetNode().Parent()) GetNode().SurviveScenes();
    OnAwake();
  }
  void OnDestroy() final {
    if (instance_.Get() != this) return;
    BeforeDestroy();
    instance_ = {};
  }

 private:
  static inline Ref<T> instance_;
};

}  // namespace sixfold
