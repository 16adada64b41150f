// Battles without panel and pace, for tests and balancing.
#include "battle/BattleScene.h"
#include "battle/BattleEvents.h"
#include "collection/TrinketBattleSystem.h"

namespace sixfold {

// Runs fights without panel or pauses and reports each result through a callback. StartTestBattle
// clears the previous fight, places both sides, gives the controller its delegates and starts it;
// OnTestBattleEnd passes on the outcome, the round reached and whether the cap ended it. Forced
// skills and heals are kept in the test state by uid. They survive the reset at the start, so they
// can be set beforehand, and stay until EndTestBattle clears them.
void BattleScene::ConfigureForTest(Node* ally, Node* enemy, Node* centerNode) {
  allyActor = ally;
  enemyActor = enemy;
  center = centerNode;
}

void BattleScene::StartWithoutPanel() {
  DecideKind();
  OnInitOver();
}

void BattleScene::SetForcedSkill(const std::string& uid, std::string skillId, TargetResolver targets) {
  // Replaces an earlier choice for the same uid. The resolver is kept, not its result, so targets
  // are picked anew on each forced turn.
  test.forcedSkills[uid] = {std::move(skillId), std::move(targets)};
}
void BattleScene::SetPerRoundHeal(const std::string& uid, float fractionOfMaxHp) {
  test.perRoundHeals[uid] = fractionOfMaxHp;
}

BattleController* BattleScene::StartTestBattle(const std::vector<Data>& allies, const std::vector<Data>& enemies,
                                               TestBattleEnd onBattleEnd, int roundCap, TestSetUp setUp) {
  ResetBattleObjects();
  const auto controller = Shared<BattleController>::Make();
  if (setUp == TestSetUp::OnMap) DecideKind();
  // Plain only adds the characters to their groups. The other set-ups use the real places, passive
  // skills and trinket rounds, and OnMap adds the kind, the empowerment and the rear assists.
  if (setUp != TestSetUp::Plain) {
    PlaceAsInGame(allies, enemies);
    battleController = controller;
    ActivateAllPassiveSkills();
    if (setUp == TestSetUp::OnMap) {
      EmpowerAll();
      RefreshRearAssist();
      EventManager::AddListener(BattleEvents::RoundStart, {this, &BattleScene::OnAssistRoundStart});
    }
    // Added after the assist listener, the same order as in ForEachBattleEvent.
    EventManager::AddListener(BattleEvents::RoundStart, {this, &BattleScene::OnTrinketRoundStart});
  } else {
    battleController = controller;
    for (const Data& data : allies) AddCharacter(data, allyActor, center.Get(), allyGroup);
    for (const Data& data : enemies) AddCharacter(data, enemyActor, center.Get(), enemyGroup);
  }
  // Both sides must be in place by now, as the controller gets its data from the groups.
  controller->SetData(allyGroup.GetAllData(), enemyGroup.GetAllData());
  controller->SetTurnActionsResolver([this](const ICharacterData& actor) { return ResolveTurnActions(actor); });
  controller->SetTurnStartDelegate([this](const std::string& actorUid) { TestCharacterTakeTurn(actorUid); });

  // The callback, counters and listeners are set before Start, which may already fire events that
  // need them.
  test.onEnd = std::move(onBattleEnd);
  test.roundCap = roundCap;
  test.completedRounds = test.currentRound = 0;
  test.wasCapped = false;
  EventManager::AddListener(BattleEvents::BattleEnd, {this, &BattleScene::OnTestBattleEnd});
  EventManager::AddListener(BattleEvents::RoundStart, {this, &BattleScene::OnTestRoundStart});
  // A cap of zero or less lets the fight run to its natural end.
  if (roundCap > 0) EventManager::AddListener(BattleEvents::RoundEnd, {this, &BattleScene::OnTestRoundEnd});
  controller->Start();
  // Null when the fight was already over within Start, because OnTestBattleEnd clears the member.
  return battleController.Get();
}

void BattleScene::PlaceAsInGame(const std::vector<Data>& allies, const std::vector<Data>& enemies) {
  // More allies than front places make at() throw.
  for (size_t i = 0; i < allies.size(); ++i) frontSlotAllies.at(i) = AddAlly(allies[i]);
  // Enemies beyond the number of spots are left out. A single enemy takes the last spot: index 5
  // if there are six.
  for (size_t i = 0; i < std::min(enemies.size(), spots.size()); ++i)
    AddEnemy(enemies[i], int(enemies.size() == 1 ? spots.size() - 1 : i), false, false);
}

void BattleScene::TestCharacterTakeTurn(const std::string& uid) {
  Character* actor = FindCharacterByUid(uid);
  if (!actor) return;
  const auto forced = test.forcedSkills.find(uid);
  if (forced == test.forcedSkills.end()) return actor->TakeTurn();
  // Copied out of the map, since using the skill can end the fight and the callback may clear the
  // entries.
  const auto [skillId, targets] = forced->second;
  actor->GetSkillController().EnsureSkill(actor, skillId);
  actor->TestForceUseSkill(skillId, targets(actor));
}

void BattleScene::OnTestRoundStart(const EventParam&) {
  ++test.currentRound;
  for (const auto& [uid, fraction] : test.perRoundHeals) {
    Character* character = FindCharacterByUid(uid);
    // The dead are passed over, so the heal never revives anyone.
    if (!character || !character->IsAlive()) continue;
    CharacterAttributes& battle = character->BattleAttributes();
    // A fraction of 0.1 with a maximum of 500 HP adds 50.
    battle.SetHp(AddSaturated(battle.hp, RoundToInt(fraction * float(battle.MaxHp()))));
  }
}

void BattleScene::OnTestRoundEnd(const EventParam&) {
  // With a cap of 3 the first two rounds pass and the end of the third stops the fight. It then
  // counts as lost, and wasCapped tells it from a real defeat.
  if (++test.completedRounds < test.roundCap) return;
  test.wasCapped = true;
  ForceBattleEnd(false);
}

void BattleScene::OnTestBattleEnd(const EventParam& win) {
  // Taken out first and called last, so the callback can start another fight without its own onEnd
  // being overwritten.
  const TestBattleEnd tell = std::exchange(test.onEnd, nullptr);
  StopListeningToTest();
  battleController = {};
  if (tell) tell(std::any_cast<bool>(win), test.currentRound, test.wasCapped);
}

void BattleScene::StopListeningToTest() {
  ClearAssistRecords();
  // Every listener is removed whatever the set-up was, including those that it did not add.
  EventManager::RemoveListener(BattleEvents::RoundStart, {this, &BattleScene::OnAssistRoundStart});
  EventManager::RemoveListener(BattleEvents::RoundStart, {this, &BattleScene::OnTrinketRoundStart});
  EventManager::RemoveListener(BattleEvents::BattleEnd, {this, &BattleScene::OnTestBattleEnd});
  EventManager::RemoveListener(BattleEvents::RoundStart, {this, &BattleScene::OnTestRoundStart});
  EventManager::RemoveListener(BattleEvents::RoundEnd, {this, &BattleScene::OnTestRoundEnd});
}

void BattleScene::ResetBattleObjects() {
  StopListeningToTest();
  // Dropped before the running fight is stopped, so an abandoned fight reports nothing.
  test.onEnd = nullptr;
  // Has to come before the groups are cleared, because it walks through their characters.
  ClearAllBattleBuffs();
  if (const Shared<BattleController> running = std::exchange(battleController, {})) running->Stop();
  allyGroup.Clear();
  enemyGroup.Clear();
  frontSlotAllies = {};
}

void BattleScene::EndTestBattle() {
  ResetBattleObjects();
  TrinketBattleSystem::SetCurrentRound(0);
  test.forcedSkills.clear();
  test.perRoundHeals.clear();
}

}  // namespace sixfold
