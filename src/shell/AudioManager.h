// The one place where the game plays sound: one piece of music at a time, any number of sounds, and the videos' volume.
#pragma once
#include <string>
#include <unordered_map>
#include <vector>

#include "data/Enums.h"
#include "engine/core/ManagerSingleton.h"
#include "engine/media/AudioSource.h"

namespace sixfold {

class VideoPlayer;
struct AudioClips;

SIXFOLD_ENUM(BgmType, None, Title, Town, Shop, Warehouse, Library, Bar, Arena, BattleArena, BattleLevelBoss,
             BattleRegionBoss, BattlePrologueBoss, Mao, Trial)

// Each (Name, name) is an operation PlayNameSound that plays the clip nameSound.
// clang-format off
#define SIXFOLD_PLAIN_SOUNDS(sound)                                                                                  \
  sound(Click, click) sound(Buy, buy) sound(Sell, sell) sound(Reward, reward) sound(LevelUp, levelUp)                \
  sound(Upgrade, upgrade) sound(CraftFail, craftFail) sound(Unlock, unlock) sound(Page, page)                        \
  sound(OpenChest, openChest) sound(BattleStart, battleStart) sound(Coin, coin) sound(GuideBubble, guideBubble)      \
  sound(Footstep, footstep) sound(Bag, bag) sound(Healing, healing) sound(SoulGem, soulGem)                          \
  sound(Blacksmith, blacksmith) sound(Blessing, blessing) sound(Grave, grave) sound(SpSkill, spSkill)                \
  sound(Summon, summon) sound(BattleSummon, battleSummon) sound(EnemyDeath, enemyDeath) sound(Buff, buff)            \
  sound(Debuff, debuff) sound(CrystalShinning, crystalShinning) sound(CrystalGrow, crystalGrow)                      \
  sound(CrystalImpact, crystalImpact) sound(Pick, pick) sound(Victory, victory) sound(LevelStar, levelStar)          \
  sound(Spring, spring) sound(Chain, chain) sound(Teleport, teleport) sound(Lucky666Handle, lucky666Handle)          \
  sound(Lucky666Reel, lucky666Reel) sound(Lucky666SmallWin, lucky666SmallWin)                                        \
  sound(Lucky666Jackpot, lucky666Jackpot) sound(CatchSucceed, catchSucceed) sound(CatchFailed, catchFailed)          \
  sound(RankAttributeUp, rankAttributeUp)
// clang-format on

class AudioManager : public ManagerSingleton<AudioManager> {
 public:
  // --- The player's volumes. They are stored in the preferences and saved with them.
  static float MusicVolume();
  static void SetMusicVolume(float volume);
  static float SoundVolume();  // of sounds and videos
  static void SetSoundVolume(float volume);
  static bool MusicMuted();
  static void SetMusicMuted(bool muted);
  static bool SoundMuted();
  static void SetSoundMuted(bool muted);
  static float EffectiveMusicVolume();  // 0 while muted
  static float EffectiveSoundVolume();
  static void ApplyMusicVolume();
  static void ApplySoundVolume();

  static AudioClips& GetClips();  // "Assets/Audio/clips.json", read on first use

  // --- Music. GetBgm returns null for a type that has no clip.
  static const AudioClip* GetBgm(BgmType type);
  static const AudioClip* GetUIBgm(const std::string& uiName);
  static const AudioClip* GetNpcBgm(const std::string& dialogueId);
  static void PlayMusic(const AudioClip* clip);  // the same clip keeps playing; null stops the music
  static void StopMusic();
  static const AudioClip* GetCurrentMusic();

  // Plays music while something is open, then restores the previous music. Popping an older entry doesn't interrupt a
  // newer one; the newer one later restores what played before both.
  using BgmPush = int;
  static BgmPush PushUIBgm(const AudioClip* clip);
  static void PopUIBgm(BgmPush push);
  static void PopUIBgm();                      // the newest panel's
  static void SuppressNextPop(int count = 1);  // that many pops restore nothing, because a new scene's music follows

  // Silence on the same stack, for a video with sound of its own. `MusicPause` ends it on every way out.
  static BgmPush StopMusicForVideo();
  static void RestoreMusicAfterVideo(BgmPush push);
  static void RestoreMusicAfterVideo();  // the newest video's

  static void PlaySceneMusic(const AudioClip* clip);     // whatever still closes from now on restores this music
  static void RegisterVideoPlayer(VideoPlayer* player);  // its sound follows the sound volume from now on

  // --- Sounds. A clip starts at most once a frame, however often it is requested.
  static void PlaySound(const AudioClip* clip);
#define SIXFOLD_SOUND(Name, name) static void Play##Name##Sound();
  SIXFOLD_PLAIN_SOUNDS(SIXFOLD_SOUND)
#undef SIXFOLD_SOUND
  static void PlayProgressSound();  // every 0.08 s at most
  static void PlayStarSound(bool isChaos);
  static void PlayHitSound(ElementType element, bool isCrit, const std::string& skillId);
  static void PlayAllyHurtSound(Gender gender);
  static void PlayAllyDeathSound(Gender gender);
  static void PlayStatusSound(BuffId buffId);
  static void PlayItemUseSound(ItemEffectType type);
  static void PlayLucky666StateSound(int state);  // −3 to 3, 4 for the stop

  // These play until they end or are stopped.
  static void PlayCatchLoopSound();
  static void StopCatchLoopSound();
  static void PlayChargingSound();
  static void StopChargingSound();
  static void PlayLucky666ScrollingSound();  // one at a time
  static void StopLucky666ScrollingSound();

 protected:
  void OnAwake() override;
  void BeforeDestroy() override;

 private:
  struct Pushed {
    BgmPush push;
    const AudioClip* before;
    bool forVideo;
  };
  using ClipField = AudioClipRef AudioClips::*;
  using SourceField = Ref<AudioSource> AudioManager::*;
  static BgmPush Push(const AudioClip* clip, bool forVideo);
  static BgmPush Newest(bool forVideo);  // 0 if there is none
  static void Pop(BgmPush push);
  static void ContinueMusic(const AudioClip* clip);  // where it was stopped, if nothing has played since
  static void PlayClip(ClipField clip);
  static void PlayKept(ClipField clip, SourceField source);
  static void StopKept(ClipField clip, SourceField source);
  AudioSource* TakeSource();

  Ref<Node> soundPlayer;  // carries the sources of the sounds
  std::vector<Ref<AudioSource>> soundSources;
  Ref<AudioSource> musicSource;
  Ref<AudioSource> catchLoopSource, chargingSource, lucky666ScrollingSource;
  std::unordered_map<const AudioClip*, int64_t> lastPlayFrame;
  double nextProgressSoundTime = 0;  // real time
  std::vector<Pushed> uiBgmStack;
  int suppressPopCount = 0;
  std::vector<Ref<VideoPlayer>> videoPlayers;
};

}  // namespace sixfold
