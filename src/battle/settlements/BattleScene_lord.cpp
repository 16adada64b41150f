// Settlement of a lord challenge.
#include "battle/BattleScene.h"
#include "battle/Skill.h"
#include "challenges/ArenaSystem.h"
#include "challenges/BountySystem.h"
#include "data/ConfigManager.h"
#include "data/SaveManager.h"
#include "data/configs/CharacterConfig.h"
#include "shell/screens/PnlItemGain.h"
#include "shell/screens/RecCommon.h"

namespace sixfold {

Task<> BattleScene::WinLord() {
  FinishChallengeBattle();
  BountySystem::ReportKills(enemyExpSnapshot);
  // Kept as a copy before the settlement, since recruiting, the question and a rematch all need
  // the id after it.
  const std::string lordId = ArenaSystem::GetPendingLordCharacterId();
  std::vector<LootEntry> rewards = ArenaSystem::SettleLordChallenge(true);
  const CharacterConfig* lord = ConfigManager::FindCharacterConfig(lordId);
  // An id without a character config is not recruited.
  if (lord) ArenaSystem::RecruitLord(lordId);
  SaveManager::MarkDirty("Town");
  // Synchronous tests stop here, with rewards settled, the lord recruited and the save marked, but
  // without panels or a change of scene.
  if (Skill::TestModeSynchronous) co_return;

  co_await PnlItemGain::ShowAndWait(std::move(rewards));
  if (Destroyed()) co_return;
  const std::string question = Format("挑战成功！{0} 已加入队伍！\n是否花费 {1} 水晶再次挑战？",
                                      lord ? lord->characterName : "", ArenaSystem::GetLordTicketCost());
  const bool again = co_await RecCommon::Ask(question, "再次挑战", "返回城镇");
  // Checked again after the second wait, because both ways on use the scene.
  if (Destroyed()) co_return;
  again ? ContinueLordChallenge(lordId) : ReturnToTownAfterLord();
}

void BattleScene::ContinueLordChallenge(const std::string& characterId) {
  FightNextChallenge(ArenaSystem::TryStartLordChallenge(characterId));
}

}  // namespace sixfold
