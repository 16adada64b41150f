// Won, lost, retreated: the scene ends the fight, and its kind settles it.
#include <algorithm>

#include "battle/BattleScene.h"
#include "battle/BattleSettings.h"
#include "battle/ElementUtil.h"
#include "battle/Skill.h"
#include "data/ConfigManager.h"
#include "data/CurrentPlayer.h"
#include "data/SaveManager.h"
#include "data/Servant.h"
#include "data/SoulGem.h"
#include "data/Tips.h"
#include "data/configs/CharacterConfig.h"
#include "shell/AudioManager.h"

namespace sixfold {
namespace {

// Takes a finished or abandoned fight apart and passes the rest to its kind. EndBattle answers the
// BattleEnd event and reads the outcome from its parameter, while Retreat tears the fight down
// through StopBattle and never reports a win or a loss. Both release the controller and hold the
// resume scene before they call the kind. The other methods serve what follows: they carry the
// party's state over, switch scenes, count the losses that feed the rally bonus and choose the tip
// after a lost boss fight.
constexpr float kCloseCallHpRatio = 0.2f;
constexpr float kLevelGap = 5;

bool OwnsElement(ElementType element) {
  // Searches everything the player owns, not just the party; a servant without a config counts as
  // no match.
  return std::ranges::any_of(Player().servants, [&](const std::shared_ptr<Servant>& servant) {
    const CharacterConfig* config = ConfigManager::FindCharacterConfig(servant->CharacterId());
    return config && config->element == element;
  });
}

// Whether a gem that nobody wears fits into one of its empty places.
bool CanWearMoreGems(const CharacterData& ally) {
  const std::shared_ptr<Servant> servant = Player().GetServantByUID(ally.UID());
  // An ally whose UID belongs to no servant, and a servant of the Monster race, never qualify.
  return servant && servant->GetRace() != Race::Monster &&
         std::ranges::any_of(Player().soulGems, [&](const std::shared_ptr<SoulGem>& gem) {
           return !gem->IsEquipped() && !Player().GetSoulGemInSlot(ally.UID(), gem->Slot);
         });
}

}  // namespace

// --- The end of the fight

void BattleScene::EndBattle(const EventParam& win) {
  BattleSettings::ApplyTimeScale(false);
  // Taken off before the kind settles, so no further round or turn event reaches this scene.
  RemoveBattleEventsListener();
  // From here on ForceBattleEnd finds no controller and returns false, so a late surrender has no
  // effect.
  battleController = {};
  if (kind->IsStaged() || isBossBattle) AudioManager::StopMusic();
  SaveManager::HoldResumeScene(kind->ResumeScene());
  // The event has to carry a bool, as any_cast throws on any other type. A win leaves the captured
  // units alone; only a loss clears them.
  if (std::any_cast<bool>(win)) return kind->Win();
  Explore().ClearCapturedUnits();
  kind->Lose();
}

void BattleScene::Retreat() {
  Explore().ClearCapturedUnits();
  // The buffs come off here, before the state is restored, so their removal cannot alter the
  // restored values.
  StopBattle();
  SaveManager::HoldResumeScene(kind->ResumeScene());
  Explore().RestoreBattleState();
  kind->Retreat();
}

void BattleScene::Surrender() { ForceBattleEnd(false); }

bool BattleScene::ForceBattleEnd(bool win) {
  if (!battleController) return false;
  battleController->ForceEnd(win);
  return true;
}

// --- For its kind

// Buffs and assists have changed the party's battle attributes, which are built anew for the way on.
void BattleScene::KeepBattleResult() {
  for (const Data& member : Explore().GetMembers()) {
    member->SyncBattleState();
    member->CalcBattleAttributes();
  }
}

void BattleScene::LeaveTo(const char* scene) {
  // Synchronous test runs stay in their scene and keep its UI.
  if (Skill::TestModeSynchronous) return;
  CloseSceneUI();
  GameManager::SwitchScene(scene);
}

void BattleScene::LeaveWithoutLoading(const char* scene) {
  CloseSceneUI();
  GameManager::SwitchScene(scene, SceneMode::Single, nullptr, false);
}

// --- What to tell who has lost to a boss: only what the player can follow now

int BattleScene::AddRallyLoss(const std::string& levelId) {
  // The exchange stores the new level and returns the former one. Two losses in a row on one level
  // count 1 and 2; a loss on another level starts again at 1.
  if (std::exchange(*sRallyLevelId, levelId) != levelId) *sRallyLossCount = 0;
  return MultiplySaturated(++*sRallyLossCount, kRallyPercentPerLoss);
}

void BattleScene::ResetRally() {
  sRallyLevelId->clear();
  *sRallyLossCount = 0;
}

std::span<const char* const> BattleScene::BuildBossLoseTipLines() const {
  const CharacterList &allies = GetAllies(), &enemies = GetEnemies();
  // Guards the averages below against a division by zero, and front() against an empty list.
  if (allies.empty() || enemies.empty()) return Tips::BossLoseGeneral;
  const auto found = std::ranges::find_if(enemies, [](const auto& enemy) { return enemy->Data()->IsBoss(); });
  // Without a boss among them, the first enemy stands in for it.
  const CharacterData& boss = *(found == enemies.end() ? enemies.front() : *found)->Data();
  const CharacterAttributes& battle = boss.BattleAttributes();

  int64_t levels = 0, speeds = 0;
  for (const Ref<Character>& ally : allies) {
    levels += ally->Data()->Level();
    speeds += ally->BattleAttributes().Speed();
  }
  const auto anyAlly = [&](auto which) {
    return std::ranges::any_of(allies, [&](const Ref<Character>& ally) { return which(*ally->Data()); });
  };

  // A maximum of zero or less gives 0, which rules out the close-call tip below. The checks run in
  // order of precedence and the first that fits decides.
  const float hpRatio = battle.MaxHp() > 0 ? float(battle.Hp()) / float(battle.MaxHp()) : 0;
  if (hpRatio > 0 && hpRatio <= kCloseCallHpRatio) return Tips::BossLoseCloseCall;
  const int reachable = std::min(boss.Level(), Player().PlayerLevel());  // nobody levels beyond the player
  // For a boss of level 30 and a player of level 20, 20 is reachable; allies of 14, 15 and 16
  // average 15, and the gap of 5 is just enough for this tip.
  if (float(reachable) - float(levels) / float(allies.size()) >= kLevelGap) return Tips::BossLoseLevelGap;
  // Shown only when a servant of the boss's element is owned but no ally in the fight has that
  // element.
  if (ElementUtil::IsRestrainable(boss.GetElement()) && OwnsElement(boss.GetElement()) &&
      !anyAlly([&](const CharacterData& ally) { return ally.GetElement() == boss.GetElement(); }))
    return Tips::BossLoseElement;
  if (float(speeds) / float(allies.size()) < float(battle.Speed())) return Tips::BossLoseSpeed;
  if (anyAlly(CanWearMoreGems)) return Tips::BossLoseSoulGem;
  return Tips::BossLoseGeneral;
}

}  // namespace sixfold
