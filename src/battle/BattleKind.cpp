/*
 * Supplies the default answers for a battle on the map: its music and background, its enemies,
 * whether a monster can be caught, and where each end leads. The answers come from the scene,
 * which knows about bosses and the tutorial, and from the explore data, which holds the level and
 * the pending enemies. Several defaults ask other virtual methods, so overriding IsStaged or
 * LeadsBackToMap also changes catching, retreating or the scene to resume.
 */
#include "battle/BattleKind.h"

#include "battle/BattleScene.h"
#include "battle/CatchRate.h"
#include "battle/Skill.h"
#include "data/ConfigManager.h"
#include "data/CurrentPlayer.h"
#include "data/DataManager.h"
#include "data/LevelUtil.h"
#include "data/SaveManager.h"
#include "data/configs/LevelConfig.h"
#include "data/configs/RegionConfig.h"
#include "engine/media/AudioClip.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"

namespace sixfold {
namespace {

bool IsRegionFinalLevel(std::string_view levelId) {
  const auto number = LevelUtil::TryGetLevelNumber(levelId);
  const LevelConfig* level = LevelUtil::ResolveLevelConfig(levelId);
  if (!number || !level) return false;
  // The last level of a region is one whose next number has no config or belongs to another
  // region. An id without a number or a config was already answered with false.
  const LevelConfig* next = ConfigManager::GetLevelConfig(ToText(*number + 1));
  return !next || next->regionId != level->regionId;
}

}  // namespace

// The kind must share its node with a BattleScene, as the result is dereferenced at once.
BattleScene& BattleKind::Scene() const { return *Get<BattleScene>(); }
ExploreData& BattleKind::Explore() { return DataManager::GetExploreData(); }

// --- The stage

const RegionConfig* BattleKind::StageRegion() const { return Scene().GetRegionConfig(); }

const AudioClip* BattleKind::ResolveBgm() const {
  // Boss music takes precedence over the region's own, with a separate track for the boss that
  // closes a region.
  if (Scene().IsBossBattle())
    return AudioManager::GetBgm(IsRegionFinalLevel(Explore().CurrentLevelId()) ? BgmType::BattleRegionBoss
                                                                               : BgmType::BattleLevelBoss);
  const RegionConfig* region = StageRegion();
  return region ? region->bgm.Get() : nullptr;
}

const Sprite* BattleKind::Background() const {
  const RegionConfig* region = StageRegion();
  return region ? region->GetBattleBackground(LevelUtil::IsNightId(Explore().CurrentLevelId())).Get() : nullptr;
}

// --- The fighters

std::vector<EnemySpawn> BattleKind::GetPendingValidEnemies() const {
  const std::vector<EnemySpawn>* pending = Explore().GetPendingEnemies();
  return pending ? OnlyValid(*pending) : std::vector<EnemySpawn>();
}

std::vector<EnemySpawn> BattleKind::OnlyValid(std::vector<EnemySpawn> enemies) {
  // Drops entries with a level of 0 or less or an unknown character, so the rest can be looked up
  // in the config.
  std::erase_if(enemies, [](const EnemySpawn& enemy) {
    return enemy.level <= 0 || !ConfigManager::HasCharacterConfig(enemy.enemyId);
  });
  return enemies;
}

bool BattleKind::HasLeader() const { return Scene().IsBossBattle(); }

// --- Catching

bool BattleKind::CanCatch() const { return !Scene().IsBossBattle() && !Scene().IsTutorialBattle() && !IsStaged(); }

int BattleKind::CatchRate(const CharacterData& target, const CharacterData* catcher) const {
  return CatchRate::Percent(Player().PlayerLevel(), target, catcher);
}

// It counts only once the battle is won and the monster joins.
bool BattleKind::IsFirstCatch() const { return !Player().FirstCatchDone() && !Explore().HasCapturedUnits(); }

Task<> BattleKind::SettleCatch(Data target) {
  // Noted in the explore data by id and level only. IsFirstCatch asks for such units, so the
  // guaranteed catch is used up from here on.
  Explore().AddCapturedUnit(target->CharacterId(), target->Level());
  UIManager::TellMe("捕获成功！");
  co_return;
}

// --- The end

bool BattleKind::LeadsBackToMap() const { return !Scene().IsBossBattle(); }
bool BattleKind::CanRetreat() const { return LeadsBackToMap() && !Scene().IsTutorialBattle(); }
const char* BattleKind::ResumeScene() const { return IsStaged() || Scene().IsBossBattle() ? "Town" : "Explore"; }

void BattleKind::Retreat() {
  // The step that led into the fight is dropped before the party goes anywhere.
  Explore().CancelPendingStep();
  if (Explore().IsIdleActive()) Explore().SetIdlePaused(true);  // or it would walk into the same fight at once
  SaveManager::MarkDirty();
  if (LeadsBackToMap()) return Scene().LeaveTo("Explore");
  // Reached only on the way to town; a retreat to the map leaves the members as they are.
  Explore().ResetMembers();
  Scene().LeaveTo("Town");
}

void BattleKind::ReturnToMap() { GameManager::SwitchScene("Explore"); }
// Goes through the scene, not straight to the method above, so the scene's share of a retreat is
// done as well.
void BattleKind::AcceptDefeat() { Scene().Retreat(); }

void BattleKind::ReturnToTown() {
  Explore().ResetMembers();
  GameManager::SwitchScene("Town");
}

UIBase* BattleKind::OpenNext(std::string_view panel) {
  if (Skill::TestModeSynchronous) return nullptr;
  UIManager::ClearFloatingTexts();  // they would lie over it
  // An exception from the panel ends here as a log entry and a null result, on which the caller
  // takes its other way out.
  try {
    return UIManager::OpenNow(std::string(panel));
  } catch (...) {
    LogGuarded(this, panel.data(), std::current_exception());
    return nullptr;
  }
}

bool BattleKind::OpenLose() {
  const bool isOpen = OpenNext("PnlLose");
  // Without a panel, which includes every synchronous battle, the party retreats at once.
  isOpen ? SaveManager::MarkDirty() : Scene().Retreat();  // the player may quit there
  return isOpen;
}

}  // namespace sixfold
