// Plays a video into a texture, in game time.
//
//   player->SetClip(clip);
//   rawVideo->SetTexture(player->GetTexture());
//   player->Prepare();
//   co_await Until([player] { return !player || player->IsPrepared() || player->Failed(); });
//   player->Play();
//
// Late pictures are dropped. A clip that can't be played fails and fires `ended`. Time stands still for a player that
// is disabled or on an inactive node, and for all of them while the window is hidden.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Node.h"
#include "engine/core/PerRun.h"
#include "engine/core/Signal.h"

namespace sixfold {

class Texture;
class VideoSound;
class VideoStream;
struct VideoClip;

class VideoPlayer : public Component {
 public:
  VideoPlayer();
  ~VideoPlayer() override;

  Signal<> prepared;
  Signal<> ended;  // at the end of each pass, and after a failure
  Signal<const std::string&> failed;

  const VideoClip* Clip() const { return clip; }
  void SetClip(const VideoClip* other);  // stops the one before
  // Of the clip's size, transparent until there is a picture. Null without a clip.
  const std::shared_ptr<Texture>& GetTexture() const { return texture; }

  void Prepare();  // the first picture shows when it is done
  bool IsPrepared() const { return state == State::Prepared; }
  bool Failed() const { return state == State::Failed; }
  const std::string& Error() const { return error; }

  void Play();   // prepares it if necessary; restarts it if it has ended
  void Pause();  // the picture stays
  void Stop();   // clears the picture; it must be prepared again
  bool IsPlaying() const { return playing; }
  double Position() const;  // seconds from the clip's beginning

  bool Loop() const { return loop; }
  void SetLoop(bool loops) { loop = loops; }
  float Speed() const { return speed; }
  void SetSpeed(float factor) { speed = factor; }
  void SetVolume(float volume);  // of all tracks, 0 to 1
  void SetVolume(int track, float volume);
  float Volume(int track = 0) const;
  void SetMuted(bool mute) { muted = mute; }  // whatever the volumes are

  // On a manual clock every clip gets ready within a frame, or as late as this says, in seconds of real time.
  static inline PerRun<double> openingTime;

 protected:
  void OnDestroy() override;

 private:
  friend class MediaSystem;
  enum class State { Idle, Preparing, Prepared, Failed };
  void Step(double seconds);
  void FinishPreparing();
  void Fail(const std::string& reason);
  void PlaySound(float rate);
  void ShowPicture();
  double PassEnd() const;

  const VideoClip* clip = nullptr;
  std::shared_ptr<Texture> texture;
  std::unique_ptr<VideoStream> stream;
  std::shared_ptr<VideoSound> sound;
  State state = State::Idle;
  std::string error;
  int pass = 0;         // the number of the current loop
  double moment = 0;    // seconds since the first loop began
  double openedAt = 0;  // real time
  float speed = 1;
  bool playing = false, loop = false, muted = false;
  std::vector<float> volumes{1};  // the last entry also applies to all further tracks
};

}  // namespace sixfold
