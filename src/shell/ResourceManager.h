// Assets for the game: pictures, sounds and copies of templates, by address.
#pragma once
#include <functional>
#include <string>

#include "engine/assets/Template.h"
#include "engine/core/ManagerSingleton.h"

namespace sixfold {

class ResourceManager : public ManagerSingleton<ResourceManager> {
 public:
  // None when it is missing; the loader has logged it.
  template <class T>
  static Task<const T*> LoadResource(std::string path) {
    co_return Assets::Load<T>(path);
  }
  // A new copy at the top of the scene. The task fails when the template is missing.
  static Task<Ref<Node>> SpawnObject(std::string path) { co_return Spawn(path); }
  static Node* Spawn(const std::string& path) { return Instantiate(Assets::Load<Template>(path)); }
  static void PreloadResources();
  // Loads the next few of all templates, so that no panel has to when it opens. Call it in frames with time to spare.
  static void PreloadSomeTemplates();
};

// Loads everything that carries a label ahead of its first use.
class AddressableLoader {
 public:
  static void LoadAll(const std::string& label, std::function<void()> onComplete = nullptr);
};

}  // namespace sixfold
