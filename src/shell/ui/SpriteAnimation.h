// Plays a sequence of sprites, and reports when the hit frame and the end are reached.
#pragma once
#include <functional>
#include <vector>

#include "engine/ui/SpriteRenderer.h"

namespace sixfold {

class SpriteAnimation : public Component {
 public:
  std::function<void()> onHit, onEnd;  // besides the handlers that the template names

  void Play();   // goes on from the present frame
  void Stop();   // its sprite stays
  void Reset();  // to the first frame, not playing
  void SetPlaySpeed(float speed) { playSpeed = speed; }
  float GetDuration() const;       // of one pass, in seconds; 0 without sprites
  const Sprite* GetStill() const;  // the one that stands for all where nothing moves; null without sprites
  void UpdateFrameTime();

  void Describe(Fields& fields) override;

 protected:
  void Awake() override;
  void Update() override;

  bool playOnAwake = true, isLoop = false;
  std::vector<SpriteRef> sprites;
  float playSpeed = 0.5f;  // sprites per game frame
  int hitFrame = -1;
  int still = -1;       // the index of GetStill(); by default it is a third of the way through
  bool hasEnd = false;  // whether the end is reported

 private:
  void ShowFrame();
  Ref<SpriteRenderer> spriteRenderer;
  int currentFrame = 0;
  float timer = 0, frameTime = 0;
  bool isPlaying = false;
  HandlerRef hitHandler, endHandler;
};

}  // namespace sixfold
