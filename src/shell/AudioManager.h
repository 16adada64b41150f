// The one place where the game plays sound.
#pragma once
#include <string>

#include "data/Enums.h"
#include "shell/ManagerSingleton.h"

namespace sixfold {

struct AudioClip;

SIXFOLD_ENUM(BgmType, None, Title, Town, Shop, Warehouse, Library, Bar, Arena, BattleArena, BattleLevelBoss,
             BattleRegionBoss, BattlePrologueBoss, Mao, Trial)

class AudioManager : public ManagerSingleton<AudioManager> {
 public:
  static void PlayMusic(const AudioClip* clip);  // the one that plays goes on; none stops the music
  static const AudioClip* GetUIBgm(const std::string& uiName);  // a panel's own music, or none
  using BgmPush = int;
  static BgmPush PushUIBgm(const AudioClip* clip);
  static void PopUIBgm(BgmPush push);
  static void ForgetMusicBeforeVideo();
  static void PlayClickSound();

  // --- Battles
  static const AudioClip* GetBgm(BgmType type);
  static void StopMusic();
  static void PlaySound(const AudioClip* clip);  // once in a frame at most
  static void PlayHitSound(ElementType element, bool isCrit, std::string_view skillId);
  static void PlayStatusSound(BuffId buffId);
  static void PlayAllyHurtSound(Gender gender);
  static void PlayAllyDeathSound(Gender gender);
  static void PlayEnemyDeathSound();
  static void PlayHealingSound();
  static void PlayGraveSound();
  static void PlayBuffSound();
  static void PlayDebuffSound();
  static void PlayChainSound();
  static void PlaySpSkillSound();
  static void PlayBattleStartSound();
  static void PlayBattleSummonSound();
  static void PlayCatchLoopSound();
  static void StopCatchLoopSound();
  static void PlayCatchSucceedSound();
  static void PlayCatchFailedSound();
};

}  // namespace sixfold
