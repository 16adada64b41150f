#include "shell/ResourceManager.h"

#include "engine/assets/Sprite.h"
#include "engine/core/Log.h"
#include "engine/media/AudioClip.h"
#include "engine/media/VideoClip.h"

namespace sixfold {
namespace {

bool LoadByKind(const std::string& address) {
  if (address.ends_with(".prefab")) return Assets::Load<Template>(address);
  if (address.ends_with(".png")) return Assets::Load<Sprite>(address);
  if (address.ends_with(".ogg")) return Assets::Load<AudioClip>(address);
  if (address.ends_with(".mp4")) return Assets::Load<VideoClip>(address);
  return Assets::Load<TextAsset>(address);
}

}  // namespace

void ResourceManager::PreloadResources() { AddressableLoader::LoadAll("Preload"); }

void ResourceManager::PreloadSomeTemplates() {
  constexpr int kAtOnce = 5;  // about 4 ms; the first loading screen has time for nearly all
  static std::vector<std::string> left = Assets::List("Assets/Prefabs", ".prefab");
  for (int i = 0; i < kAtOnce && !left.empty(); ++i) {
    // Kit pieces are only parts of other templates: on their own, their buttons have no handlers.
    if (!left.back().starts_with("Assets/Prefabs/Kit/")) Assets::Load<Template>(left.back());
    left.pop_back();
  }
}

void AddressableLoader::LoadAll(const std::string& label, std::function<void()> onComplete) {
  bool complete = true;
  for (const std::string& address : Assets::Labelled(label)) complete &= LoadByKind(address);
  if (complete)
    Log::Info(label + "资源加载成功");
  else
    Log::Error(label + "资源加载失败");
  if (onComplete) onComplete();
}

}  // namespace sixfold
