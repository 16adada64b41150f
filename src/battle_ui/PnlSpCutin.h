// The full-screen picture or video of an SP skill, and of a summoned character. It is kept and hidden between its
// presentations. These run on UIManager, in game time: automatic battle shortens them.
#pragma once
#include <functional>
#include <string>

#include "engine/tween/Tween.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

class Character;
class Image;
class Text;
class VideoSurface;
struct Sprite;
struct VideoClip;

class PnlSpCutin : public UIBase {
 public:
  // The first of skin, skill and character whose picture or video is there.
  Routine Play(Ref<Character> owner, std::string skillName, std::string spSpritePath, std::string spVideoPath);
  // A video, then the portrait. With a callback there is a button that skips all further ones too.
  Routine PlayReveal(std::string displayName, std::string spritePath, std::string videoPath,
                     std::function<void()> onSkipAll);
  void SkipCurrent() { externalSkipRequested = true; }
  void Describe(Fields& fields) override;

 protected:
  void Awake() override;
  void BeforeDestroy() override;

 private:
  struct Look {
    bool useSpeedline = true, allowClickSkip = false, fullscreen = false;
  };
  Routine PlayCutinSequence(const Sprite* sprite, std::string title, Look look);
  Routine PlayVideoCutin(const VideoClip* clip);  // `videoPlayed` tells whether it was shown
  int Begin();                                    // shows the empty panel on top; answers the presentation's number
  void End(int presentation);
  Tween BuildSequence(float width, float speedline);
  bool ConsumeExternalSkip() { return std::exchange(externalSkipRequested, false); }
  void SetSkipAllVisible(bool visible);
  void EnsureSkipAllButton();

  Ref<Image> imgMask, imgSpeedline, imgCutin, imgFlash;
  Ref<Text> txtSkillName;
  Ref<VideoSurface> rawVideo;
  float flashDuration = 0.12f, inDuration = 0.2f, holdDuration = 0.55f, outDuration = 0.16f;
  float maskAlpha = 0.7f, speedlineAlpha = 0.52f;
  float impactStartScale = 0.35f, maxCutinScale = 1.2f;
  float videoPrepareTimeout = 5, videoFadeDuration = 0.15f, videoBlackInDuration = 0.1f;
  bool enableVideoClickSkip = true;
  Tween sequence;
  int presentations = 0;
  bool videoPlayed = false;
  bool externalSkipRequested = false;
  Ref<Node> skipAllRoot;
  std::function<void()> onSkipAllRequested;
};

}  // namespace sixfold
