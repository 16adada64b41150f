// A trial of the slimes. SlimeTrialSystem settles it.
#include "battle/BattleScene.h"
#include "engine/media/AudioClip.h"
#include "shell/AudioManager.h"
#include "slime/SlimeTrialSystem.h"
#include "slime/battles/SlimeBattle.h"

namespace sixfold {

class SlimeTrialBattle final : public SlimeBattle {
 public:
  // The showdown tests for the same kind of session, so the pending mark alone tells the two
  // apart.
  static bool IsPending() { return Explore().IsSlimeSingleBossSession() && SlimeTrialSystem::HasPendingChallenge(); }

  const AudioClip* ResolveBgm() const override { return AudioManager::GetBgm(BgmType::BattleArena); }

  void PromoteBoss(Enemy* enemy, int index) override {
    SlimeBattle::PromoteBoss(enemy, index);
    // Reads the pending trial, so it has to run before SettleChallenge clears it.
    if (index == 0) SlimeTrialSystem::PromoteBoss(enemy);
  }

  // Unlike in the showdown, the outcome decides: a loss pays no points and records no tier.
  void Win() override {
    Scene().ClearAllBattleBuffs();
    SlimeTrialSystem::SettleChallenge(true);
  }
  void Lose() override { SlimeTrialSystem::SettleChallenge(false); }
};

template BattleKind* AddIfPending<SlimeTrialBattle>(Node&);

}  // namespace sixfold
