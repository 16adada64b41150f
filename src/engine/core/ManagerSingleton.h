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
  // The manager, created and woken if necessary. Null only while the game quits or without a running world.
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

  // The manager if it exists; never creates one.
  static T* Existing() { return instance_.Get(); }

 protected:
  virtual void OnAwake() {}
  virtual void BeforeDestroy() {}  // also called on quit; never on a duplicate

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
