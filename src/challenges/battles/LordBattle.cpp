// A fight with a monster lord, who joins the player when beaten.
#include "battle/BattleScene.h"
#include "challenges/ArenaSystem.h"
#include "challenges/BountySystem.h"
#include "challenges/battles/ChallengeBattle.h"
#include "data/ConfigManager.h"
#include "data/SaveManager.h"
#include "data/configs/CharacterConfig.h"
#include "engine/media/AudioClip.h"
#include "shell/AudioManager.h"
#include "shell/screens/PnlItemGain.h"
#include "shell/screens/RecCommon.h"

namespace sixfold {

class LordBattle final : public ChallengeBattle {
 public:
  static bool IsPending() { return ArenaSystem::IsPendingLordBattle(); }

  const AudioClip* ResolveBgm() const override { return AudioManager::GetBgm(BgmType::BattleRegionBoss); }
  const Sprite* Background() const override { return ArenaBackground(); }
  std::vector<EnemySpawn> GetPendingValidEnemies() const override { return ArenaSystem::BuildPendingLordEnemy(); }
  bool HasLeader() const override { return true; }

  void PromoteBoss(Enemy* enemy, int index) override {
    if (index == 0) enemy->Data()->PromoteToArenaBoss();
  }

  void Win() override { WinLord(); }

 protected:
  void SettleLostChallenge() override { ArenaSystem::SettleLordChallenge(false); }

 private:
  // Settles, recruits and marks the save before the first wait, so the lord and the rewards are
  // the player's whatever happens to the panels after it.
  Task<> WinLord() {
    FinishChallengeBattle();
    BountySystem::ReportKills(Scene().GetEnemyExpSnapshot());
    // Kept as a copy from before the settlement, since recruiting, the question's name and the
    // next challenge all depend on it afterwards.
    const std::string lordId = ArenaSystem::GetPendingLordCharacterId();
    std::vector<LootEntry> rewards = ArenaSystem::SettleLordChallenge(true);
    // Without a config the lord is not recruited and the question shows an empty name, but the
    // rewards are still paid.
    const CharacterConfig* lord = ConfigManager::FindCharacterConfig(lordId);
    if (lord) ArenaSystem::RecruitLord(lordId);
    SaveManager::MarkDirty("Town");
    co_await PnlItemGain::ShowAndWait(std::move(rewards));
    // The battle may have been destroyed while the panel was open.
    if (Destroyed()) co_return;
    const std::string question = Format("挑战成功！{0} 已加入队伍！\n是否花费 {1} 水晶再次挑战？",
                                        lord ? lord->characterName : "", ArenaSystem::GetLordTicketCost());
    const bool again = co_await RecCommon::Ask(question, "再次挑战", "返回城镇");
    if (Destroyed()) co_return;
    again ? ContinueLordChallenge(lordId) : ReturnToTownAfterLord();
  }

  // A refusal of the new start is told by FightNextChallenge, which then goes to the town instead
  // of the battle.
  void ContinueLordChallenge(const std::string& characterId) {
    FightNextChallenge(ArenaSystem::TryStartLordChallenge(characterId));
  }
  void ReturnToTownAfterLord() { Scene().LeaveTo("Town"); }
};

// Makes the template's code for this class, which other files cannot see.
template BattleKind* AddIfPending<LordBattle>(Node&);

}  // namespace sixfold
