// A video on a canvas: it is prepared within a time limit, fades in over all of its parent, and gives everything back.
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

  // Not shown yet. Over at the latest after that time, in game time; what is not prepared then is for the caller to
  // release.
  Routine Prepare(const VideoClip* clip, float seconds);
  bool IsPrepared() const;
  Tween Play(float fadeSeconds);  // from now on its sound follows the sound volume
  // A backdrop: prepares the clip, then fades it in and loops it. If it is not ready in time, the surface is released
  // and the warning is logged, followed by the address; the still picture behind it stays. Run it as a routine.
  Routine PlayLoop(std::string address, float fadeSeconds, std::string timeoutWarning, float prepareSeconds = 5);
  Tween FadeOut(float seconds);
  void Release();  // without clip and picture; may be prepared again
  VideoPlayer& Player() const { return *player; }

 protected:
  void Awake() override;
  void OnDestroy() override { Release(); }

 private:
  Ref<RawImage> image;
  Ref<VideoPlayer> player;
};

}  // namespace sixfold
