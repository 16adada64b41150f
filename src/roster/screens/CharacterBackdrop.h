// What lies behind the character panel's interface: the element's landscape, a looping video, and the portrait.
#pragma once
#include <optional>
#include <string>

#include "data/Enums.h"
#include "engine/core/Signal.h"
#include "engine/ui/Graphic.h"
#include "shell/MusicPause.h"

namespace sixfold {

class CharacterData;
class SkinPortrait;
class VideoSurface;

class CharacterBackdrop : public Component {
 public:
  Signal<> backgroundShown;  // the first landscape has risen out of black, or one is missing
  Signal<> videoChanged;     // a video has started or stopped

  void Show(const CharacterData& character);
  void ShowStill(const CharacterData& character);  // for a panel that plays no videos
  void Clear();                                    // the landscape stays
  bool IsVideoInteractable() const { return bgVideoInteractable; }
  void SetFastForward(bool fast);
  static std::string ElementBackgroundPath(ElementType element);
  void Describe(Fields& fields) override;

 protected:
  void Update() override { RefreshMusic(); }
  void OnDestroy() override { musicPause.reset(); }

 private:
  void LoadPortrait(std::string_view characterId);
  void HidePortrait();
  void RefreshBackground(ElementType element);
  void CrossfadeBackground(const Sprite* next);
  void RefreshBackgroundVideo(std::string path, bool withAudio, bool interactable);
  Routine PlayBackgroundVideo(std::string path, bool withAudio, bool interactable);
  void StopBackgroundVideo();
  void SetSkinVideoAudio(bool on);
  void RefreshMusic();

  Ref<Image> imgBg, imgBgFader, imgShadow;
  Ref<VideoSurface> bgVideo;
  Ref<SkinPortrait> imgPortrait;
  float fadeDuration = 0.35f, shadowAlpha = 0.4f;
  RoutineRun videoStart;
  bool skinVideoAudio = false, bgVideoInteractable = false;
  std::optional<MusicPause> musicPause;  // while the skin's video is heard
};

}  // namespace sixfold
