// The full-screen picture or video for an SP skill or a summoned character. The panel is hidden, not closed, between
// presentations. Its routines run on UIManager in game time, so automatic battle speeds them up.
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
  // Uses the first picture or video that exists: the skin's, the skill's, then the character's.
  Routine Play(Ref<Character> owner, std::string skillName, std::string spSpritePath, std::string spVideoPath);
  // Plays a video, then shows the portrait. With a callback, a button offers to skip all remaining reveals.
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
  // `videoPlayed` tells whether it was shown. Behind a hidden window, a reveal waits and a skill's video is skipped.
  Routine PlayVideoCutin(const VideoClip* clip, bool isReveal);
  int Begin();  // shows the empty panel on top; returns the presentation's number
  void End(int presentation);
  Tween BuildSequence(float width, bool useSpeedline);
  bool ConsumeExternalSkip() { return std::exchange(externalSkipRequested, false); }
  void SetSkipAllVisible(bool visible);
  void EnsureSkipAllButton();

  Ref<Image> imgMask, imgSpeedline, imgRays, imgCutin, imgFlash;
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
