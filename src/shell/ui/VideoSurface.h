// A video that fills its parent on a canvas. It is prepared within a time limit, fades in, and releases its resources.
//
//   co_await video->Prepare(clip, 5);
//   if (video->IsPrepared()) video->Play(0.6f);
#pragma once
#include "engine/core/Flow.h"
#include "engine/core/Node.h"
#include "engine/media/VideoPlayer.h"
#include "engine/tween/Tween.h"

namespace sixfold {

class RawImage;
struct VideoClip;

class VideoSurface : public Component {
 public:
  static VideoSurface* Create(std::string name, Node* parent);  // behind everything else in the parent

  // Prepares the clip without showing it, waiting at most `seconds` of game time. If it isn't prepared by then, the
  // caller must call Release.
  Routine Prepare(const VideoClip* clip, float seconds);
  bool IsPrepared() const;
  Tween Play(float fadeSeconds);  // from now on its sound follows the sound volume
  // Plays what was prepared until its end or until `skip`, asked once a frame, says so. It waits for a hidden window.
  Routine PlayToEnd(float fadeSeconds, std::function<bool()> skip = nullptr);
  Routine PlayOnce(float fadeSeconds, std::function<bool()> skip = nullptr);  // the same with the music stopped
  // A backdrop: prepares the clip, then fades it in and loops it. If it is not ready in time, the surface is released
  // and the warning is logged, followed by the address; the still picture behind it stays. Run it as a routine.
  Routine PlayLoop(std::string address, float fadeSeconds, std::string timeoutWarning, float prepareSeconds = 5);
  Tween FadeOut(float seconds);
  void Release();          // drops clip and picture; it can be prepared again
  bool IsCovered() const;  // whether a panel in front has a ground of its own, which hides it
  VideoPlayer& Player() const { return *player; }

 protected:
  void Awake() override;
  void OnDestroy() override { Release(); }

 private:
  Ref<RawImage> image;
  Ref<VideoPlayer> player;
};

}  // namespace sixfold
