// The battle of a wanted bounty.
#include "battle/BattleScene.h"
#include "challenges/BountySystem.h"
#include "challenges/battles/ChallengeBattle.h"
#include "data/SaveManager.h"
#include "engine/media/AudioClip.h"
#include "roster/RankSystem.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"

namespace sixfold {

class BountyBattle final : public ChallengeBattle {
 public:
  static bool IsPending() { return BountySystem::GetPendingChallengeSlot(); }

  const AudioClip* ResolveBgm() const override { return AudioManager::GetBgm(BgmType::BattleArena); }

  std::vector<EnemySpawn> GetPendingValidEnemies() const override {
    // Dereferenced unchecked, so this may only be asked while IsPending holds.
    const BountySlotSave& bounty = *BountySystem::GetPendingChallengeSlot();
    std::vector<EnemySpawn> enemies;
    // Ids and levels are parallel lists, read up to the shorter one: 3 ids with 2 levels give at
    // most 2 enemies, and fewer if a level is 0 or less.
    for (size_t i = 0; i < std::min(bounty.challengeEnemyIds.size(), bounty.challengeLevels.size()); ++i) {
      const int level = bounty.challengeLevels[i];
      if (level > 0) enemies.emplace_back(bounty.challengeEnemyIds[i], level, RankSystem::GetRankForLevel(level));
    }
    return OnlyValid(std::move(enemies));
  }

  void Win() override { WinChallenge(); }

  void Lose() override {
    // Marked first, because the base class then leaves for the town.
    BountySystem::MarkReopenPanel();
    ChallengeBattle::Lose();
  }

 protected:
  void SettleLostChallenge() override { BountySystem::SettleChallenge(false); }
  const char* LostText() const override { return "挑战失败，委托保留，随时可再次出战"; }

 private:
  // Unlike an arena win this shows no rewards: the settled bounty is collected in the town, where
  // the panel is marked to open again.
  void WinChallenge() {
    FinishChallengeBattle();
    BountySystem::ReportKills(Scene().GetEnemyExpSnapshot());
    BountySystem::SettleChallenge(true);
    BountySystem::MarkReopenPanel();
    SaveManager::MarkDirty("Town");
    UIManager::TellMe("挑战成功！回到酒馆领取赏金吧");
    Scene().LeaveTo("Town");
  }
};

// Instantiated here because the class has no header.
template BattleKind* AddIfPending<BountyBattle>(Node&);

}  // namespace sixfold
