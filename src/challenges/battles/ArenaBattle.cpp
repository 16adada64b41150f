// A stage of an arena or of the tower.
#include "battle/BattleScene.h"
#include "battle/buffs/Buff.h"
#include "challenges/ArenaSystem.h"
#include "challenges/BountySystem.h"
#include "challenges/battles/ChallengeBattle.h"
#include "data/SaveManager.h"
#include "engine/media/AudioClip.h"
#include "shell/AudioManager.h"
#include "shell/screens/PnlItemGain.h"
#include "shell/screens/RecCommon.h"

namespace sixfold {

class ArenaBattle final : public ChallengeBattle {
 public:
  static bool IsPending() { return ArenaSystem::GetPendingType().has_value(); }

  const AudioClip* ResolveBgm() const override { return AudioManager::GetBgm(BgmType::BattleArena); }
  const Sprite* Background() const override { return ArenaBackground(); }
  std::vector<EnemySpawn> GetPendingValidEnemies() const override { return ArenaSystem::BuildPendingEnemies(); }

  void PromoteBoss(Enemy* enemy, int index) override {
    if (index == ArenaSystem::GetPendingBossIndex()) enemy->Data()->PromoteToArenaBoss();
  }

  void Empower(Character* enemy, bool fillSp) override { ApplyArenaEmpower(enemy, fillSp); }
  void Win() override { WinArena(); }

 protected:
  void SettleLostChallenge() override { ArenaSystem::SettleChallenge(false); }

 private:
  static constexpr int kEmpoweredSp = 100;

  void ApplyArenaEmpower(Character* enemy, bool fillSp) {
    const int stage = ArenaSystem::GetPendingStage();
    // The buff takes its parameter from the stage, and a stage of 0 or less gets no buff; filling
    // the SP below does not depend on it.
    if (stage > 0)
      enemy->GetBuffController().AddBuff(BuffId::ArenaEmpowered, enemy, nullptr, Buff::kPermanent,
                                         ArenaSystem::GetEmpowerParam(stage));
    if (fillSp) enemy->BattleAttributes().SetSp(kEmpoweredSp);
  }

  // The result is settled and marked for saving before the first wait, so it does not depend on
  // the player closing the reward panel.
  Task<> WinArena() {
    FinishChallengeBattle();
    BountySystem::ReportKills(Scene().GetEnemyExpSnapshot());
    // Read before the settlement, which ends the pending challenge it comes from.
    const std::optional<ArenaType> type = ArenaSystem::GetPendingType();
    std::vector<LootEntry> rewards = ArenaSystem::SettleChallenge(true);
    SaveManager::MarkDirty("Town");
    co_await PnlItemGain::ShowAndWait(std::move(rewards));
    // The battle can be gone after a wait, and then nothing of it may be touched.
    if (Destroyed()) co_return;
    const int nextStage = type ? ArenaSystem::GetCurrentStage(*type) : -1;
    // A missing type gives -1 and so ends here too, which is why *type below needs no check.
    if (nextStage <= 0) {
      // A checked reference, because the confirmation can outlive the battle.
      const auto leave = [self = Ref<ArenaBattle>(this)] {
        if (self) self->ReturnToTownAfterArena();
      };
      co_return RecCommon::ConfirmSingle("挑战成功！\n你已完成全部挑战！", leave, "返回城镇");
    }
    const bool again =
        co_await RecCommon::Ask(Format("挑战成功！\n是否继续挑战等级 {0}？", nextStage), "继续挑战", "返回城镇");
    if (Destroyed()) co_return;
    again ? ContinueArenaChallenge(*type) : ReturnToTownAfterArena();
  }

  void ContinueArenaChallenge(ArenaType type) { FightNextChallenge(ArenaSystem::TryStartChallenge(type)); }
  void ReturnToTownAfterArena() { Scene().LeaveTo("Town"); }
};

// The class is known only in this file, so the template has to be instantiated here for use
// elsewhere.
template BattleKind* AddIfPending<ArenaBattle>(Node&);

}  // namespace sixfold
