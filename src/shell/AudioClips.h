// The music and the interface's sounds, one field for each: "Assets/Audio/clips.json" gives them their addresses.
#pragma once
#include "engine/assets/Assets.h"
#include "engine/core/Record.h"

// clang-format off
#define SIXFOLD_AUDIO_CLIPS                                                                                            \
  critHitSound, hitSoundDefault, hitSoundFire, hitSoundIce, hitSoundDark, hitSoundElectric, hitSoundLight,             \
  hitSoundWood, hitSoundHeavy, allyHurtSoundFemale, allyHurtSoundMale, allyDieSoundFemale, allyDieSoundMale,           \
  enemyDeathSound, poisonApplySound, fireApplySound, iceApplySound, stunApplySound, sleepApplySound,                   \
  paralysisApplySound, electricApplySound, bindApplySound, tauntApplySound, stealthApplySound, regenApplySound,        \
  shieldApplySound, shatterApplySound, itemHealSound, itemReviveSound, itemRestoreSpSound, itemTorchSound,             \
  itemRevealMapSound, bgmTitle, bgmTown, bgmShop, bgmWarehouse, bgmLibrary, bgmBar, bgmArena, bgmBattleArena,          \
  bgmBattleLevelBoss, bgmBattleRegionBoss, bgmBattlePrologueBoss, bgmMao, bgmChurch, bgmLucky666, bgmBlacksmith,       \
  bgmTemple, bgmAltar, bgmRank, bgmTrial, clickSound, buySound, sellSound, rewardSound, levelUpSound, upgradeSound,    \
  craftFailSound, unlockSound, pageSound, openChestSound, battleStartSound, coinSound, progressSound,                  \
  guideBubbleSound, footstepSound, bagSound, healingSound, soulGemSound, blacksmithSound, blessingSound, graveSound,   \
  spSkillSound, summonSound, battleSummonSound, starHumanSound, starChaosSound, crystalShinningSound,                  \
  crystalGrowSound, crystalImpactSound, buffSound, debuffSound, pickSound, victorySound, levelStarSound, springSound,  \
  catchLoopSound, catchSucceedSound, catchFailedSound, rankAttributeUpSound, chargingSound, chainSound, teleportSound, \
  lucky666JackpotSound, lucky666ReelSound, lucky666SmallWinSound, lucky666ScrollingSound, lucky666HandleSound,         \
  lucky666StateMinus3Sound, lucky666StateMinus2Sound, lucky666StateMinus1Sound, lucky666State0Sound,                   \
  lucky666State1Sound, lucky666State2Sound, lucky666State3Sound, lucky666StateStopSound
// clang-format on

namespace sixfold {

// One list of names builds both the fields and the record that ReadJson fills. Code elsewhere
// picks a clip by member pointer, such as &AudioClips::bgmTown, so a table can name a clip before
// the record has been read.
struct AudioClips {
  // Expands to a single declaration with many names, so all of them are AudioClipRef and one
  // member pointer type fits each field. SIXFOLD_PLAIN_SOUNDS relies on the names too: its `click`
  // becomes `clickSound`, and a pair without such a field here doesn't compile.
  AudioClipRef SIXFOLD_AUDIO_CLIPS;
  // Uses the same list as the fields, so a clip can't be declared and then left out of the record.
  // A new clip needs its name in the list and its address in the JSON.
  SIXFOLD_RECORD(SIXFOLD_AUDIO_CLIPS)
};

}  // namespace sixfold
