/*
 * Decides which guide, if any, an event starts. FindGuide walks the configured guides in order and
 * passes each candidate's condition groups to EvaluateGroups, which goes through EvaluateCondition
 * to Holds, where each condition type is answered from the current game state. Nothing is changed
 * here; the caller supplies the set of completed guides and acts on the result.
 */
#include "town/GuideConditions.h"

#include <algorithm>

#include "battle/BattleScene.h"
#include "battle_ui/PnlFormation.h"
#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/SoulGem.h"
#include "shell/UIManager.h"
#include "town/GuideMilestones.h"

namespace sixfold {
namespace {

// With a battle running, only its living enemies count, so a defeated one no longer matches.
// Without one, the enemies pending in the explore data are searched, and no pending list means no
// match.
bool BattleHasEnemy(const std::string& characterId) {
  if (const BattleScene* battle = BattleScene::Current())
    return std::ranges::any_of(battle->GetAliveEnemies(), [&](const Ref<Character>& enemy) {
      return enemy->Data()->CharacterId() == characterId;
    });
  const std::vector<EnemySpawn>* pending = DataManager::GetExploreData().GetPendingEnemies();
  return pending && std::ranges::count(*pending, characterId, &EnemySpawn::enemyId) > 0;
}

// A guide also counts as completed when its milestone is reached, even if it is not in the
// player's set.
bool IsCompleted(const std::string& guideId, const OrderedSet<std::string>& completed) {
  return completed.Contains(guideId) || GuideMilestones::IsReached(guideId);
}

int CountUnequippedSoulGems() {
  return int(std::ranges::count(DataManager::GetPlayerData().GetAllSoulGems(), false, &SoulGem::IsEquipped));
}

bool IsSlimeAdventureBattle() {
  const BattleScene* battle = BattleScene::Current();
  // The battle kind is read only after initialization is over; until then the condition does not
  // hold.
  return battle && battle->IsInitOver() && battle->IsSlimeAdventureBattle();
}

// Reports the plain state, before negation. None and any type without a case fall through to true,
// so they do not block a guide.
bool Holds(GuideConditionType type, const std::string& param, const std::string& eventParam,
           const OrderedSet<std::string>& completed) {
  switch (type) {
    case GuideConditionType::None:
      break;
    case GuideConditionType::CurrentScene:
      return World::Get().ActiveScene() == param;
    case GuideConditionType::CurrentLevel:
      return DataManager::GetExploreData().CurrentLevelId() == param;
    case GuideConditionType::PanelIsOpen:
      return UIManager::FetchPanel<UIBase>(param) != nullptr;
    case GuideConditionType::GuideCompleted:
      return IsCompleted(param, completed);
    case GuideConditionType::EventParamEquals:
      return eventParam == param;
    case GuideConditionType::BattleHasEnemy:
      return BattleHasEnemy(param);
    case GuideConditionType::IsBossBattle:
      return DataManager::GetExploreData().IsPendingBossBattle();
    case GuideConditionType::HasSoulGem:
      // The parameter is a minimum count. Text that is not a number gives 1, and so do zero and
      // negative values, while "3" asks for three unequipped gems.
      return CountUnequippedSoulGems() >= std::max(1, ParseInt(param).value_or(1));
    case GuideConditionType::SlimeAdventureFormationInactive:
      return !PnlFormation::IsSlimeAdventureContextOpen();
    case GuideConditionType::IsSlimeAdventureBattle:
      return IsSlimeAdventureBattle();
  }
  return true;
}

}  // namespace

const GuideConfig* GuideConditions::FindGuide(GuideEventType evt, const std::string& param,
                                              const OrderedSet<std::string>& completed) {
  // The order of the configs is the priority, since the first match wins. The guide's own
  // completion is looked up only in the set, while its prerequisite may also be met by a
  // milestone.
  for (const GuideConfig* guide : ConfigManager::GetAllGuideConfigs())
    if (!guide->guideId.empty() && std::ranges::count(guide->listenEvents, evt) > 0 &&
        !completed.Contains(guide->guideId) &&
        (guide->prerequisiteGuideId.empty() || IsCompleted(guide->prerequisiteGuideId, completed)) &&
        EvaluateGroups(guide->conditionGroups, param, completed))
      return guide;
  return nullptr;
}

bool GuideConditions::EvaluateCondition(const GuideCondition& condition, const std::string& eventParam,
                                        const OrderedSet<std::string>& completed) {
  // Comparing with negate flips the result when negate is set: true against true gives false,
  // false against true gives true.
  return Holds(condition.type, condition.param, eventParam, completed) != condition.negate;
}

bool GuideConditions::EvaluateGroups(const std::vector<GuideConditionGroup>& groups, const std::string& eventParam,
                                     const OrderedSet<std::string>& completed) {
  const auto holds = [&](const GuideCondition& one) { return EvaluateCondition(one, eventParam, completed); };
  // A group with no conditions passes, because all_of is true for an empty range.
  const auto passes = [&](const GuideConditionGroup& group) { return std::ranges::all_of(group.conditions, holds); };
  return groups.empty() || std::ranges::any_of(groups, passes);
}

}  // namespace sixfold
