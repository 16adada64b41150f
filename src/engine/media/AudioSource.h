// Audio components: sources play clips, and the listener pauses them with the game.
#pragma once
#include "engine/assets/Assets.h"
#include "engine/core/Node.h"

namespace sixfold {

// Plays one clip at a time. Without a sound device a clip takes just as long, in silence.
class AudioSource : public Component {
 public:
  const AudioClip* Clip() const;
  void SetClip(const AudioClip* other);  // stops the one that plays
  void Play();                           // from its beginning
  void Continue();                       // music that loops: from where it was stopped
  void Stop();
  bool IsPlaying() const;
  float Volume() const { return volume; }
  void SetVolume(float value);  // 0 to 1
  bool Loop() const { return loop; }
  void SetLoop(bool loops) { loop = loops; }  // takes effect at the next Play

  void Describe(Fields& fields) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void Begin(bool anew);

  AudioClipRef clip;
  float volume = 1;
  bool loop = false, playOnWake = false;
  int voice = 0;      // 0 until the clip has played
  double endsAt = 0;  // real time
};

// Pauses all sound while the game is paused, and resumes it afterwards.
class AudioListener : public Component {
 protected:
  void OnPause(bool paused) override;
};

}  // namespace sixfold
