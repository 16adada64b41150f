/*
 * Sets up a battle: settles its kind and the flags that follow from it, creates both sides and
 * starts the fight. CreateSceneUI decides the kind before the panel opens; OnInitOver relies on
 * that when it applies the auto-battle rule and the background and then creates allies before
 * enemies. AddAlly and AddEnemy serve this set-up as well as later arrivals. They tell the two
 * apart by battleController, which exists only during the fight: a latecomer gets its passive
 * skills and empowerments on arrival.
 */
#include "battle/BattleScene.h"
#include "battle/EnemyStage.h"

#include <algorithm>

#include "battle/BattleEvents.h"
#include "battle/BattleSettings.h"
#include "battle/buffs/Buff.h"
#include "battle_ui/PnlBattle.h"
#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/LevelUtil.h"
#include "data/SaveManager.h"
#include "data/configs/CharacterConfig.h"
#include "data/configs/LevelConfig.h"
#include "data/configs/RegionConfig.h"
#include "engine/media/AudioClip.h"
#include "engine/platform/Guid.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"

namespace sixfold {
namespace {

constexpr char kFallbackEnemyId[] = "Mouse";
constexpr char kNightEmpowerParam[] = "10%";

void Empower(Character* character, BuffId buff, std::string_view param) {
  character->GetBuffController().AddBuff(buff, character, nullptr, Buff::kPermanent, param);
}

}  // namespace

void BattleScene::Describe(Fields& fields) {
  SceneBase::Describe(fields);
  fields("center", center)("spots", spots, "Spots/*")("background", background, "?Background");
  fields("allyActor", allyActor)("enemyActor", enemyActor)("turnIntroDuration", turnIntroDuration);
}

// --- The kind of battle, and what follows from it at once

void BattleScene::Awake() {
  SceneBase::Awake();
  // Stands in until DecideKind, because accessors such as CanRetreat() dereference the kind
  // without a check.
  kind = GetNode().Add<BattleKind>();
}

void BattleScene::DecideKind() {
  Destroy(kind.Get());
  kind = BattleKindFactory::AddPending(GetNode());

  const ExploreData& explore = Explore();
  const std::string& levelId = explore.CurrentLevelId();
  const LevelConfig* level = LevelUtil::ResolveLevelConfig(levelId);
  // Stays null for a level without a config, which also rules out the region bonus below.
  regionConfig = level ? ConfigManager::GetRegionConfig(level->regionId) : nullptr;
  isTutorialBattle = levelId == "0";
  // Boss, night and region bonus count only on the map. Otherwise the level on which the party
  // happens to stand would affect battles that take place elsewhere.
  const bool isOnMap = kind->IsOnMap();
  isBossBattle = isOnMap && explore.IsPendingBossBattle();
  isNightBattle = isOnMap && LevelUtil::IsNightId(levelId);
  isRegionBonusBattle = isOnMap && regionConfig && regionConfig->HasEnemyBonus();
}

// An idle run fights by itself until the player pauses it; what decides something is fought by hand.
void BattleScene::ApplyAutoBattleRule() {
  // Read before the setters below, so that turnedAutoOff and the panel's mark tell what this call
  // has changed.
  const bool before = BattleSettings::IsAutoBattle();
  const bool isIdle = Explore().IsIdleWalking();
  BattleSettings::SetIdleFight(isIdle);
  // An idle run keeps auto battle even against a boss.
  if (!isIdle && (isBossBattle || kind->IsStaged())) BattleSettings::SetAutoBattle(false);
  turnedAutoOff = before && !BattleSettings::IsAutoBattle();
  if (PnlBattle* panel = Panel(); panel && BattleSettings::IsAutoBattle() != before) panel->RefreshAutoMark();
  BattleSettings::ApplyTimeScale(true);
}

const AudioClip* BattleScene::ResolveBgm() { return kind->ResolveBgm(); }

void BattleScene::ApplyBackground() {
  // A kind without a picture of its own leaves the one from the scene file.
  const Sprite* sprite = background ? kind->Background() : nullptr;
  if (sprite) background->SetSprite(sprite);
}

// --- Setting up

ExploreData& BattleScene::Explore() { return DataManager::GetExploreData(); }
// The cast is unchecked and relies on CreateSceneUI, which opens a PnlBattle.
PnlBattle* BattleScene::Panel() const { return static_cast<PnlBattle*>(sceneUI.Get()); }

Task<> BattleScene::CreateSceneUI() {
  // Comes before the await, so that the kind is settled while the panel opens.
  DecideKind();
  sceneUI = co_await UIManager::OpenPanel<PnlBattle>();
}

void BattleScene::OnInitOver() {
  SceneBase::OnInitOver();
  ApplyAutoBattleRule();
  ApplyBackground();
  Explore().EnterBattle(kind->CapsMonsterRanks());
  CreateAllies();
  for (const Data& member : Explore().GetMembers()) member->RefreshTrinketCache();
  CreateEnemies();
  // Needs both sides in place, and the fight must not have begun.
  kind->OnFightersReady();
  StartBattle();
  SaveManager::MarkDirty();  // a restart fights this battle again
}

void BattleScene::CreateAllies() {
  allyGroup.Clear();
  frontSlotAllies = {};
  KeepBattleResult();
  // A staged battle begins with full HP and no SP, for the rear row as well as the front.
  if (kind->IsStaged())
    for (const Data& member : Explore().GetMembers()) {
      member->battleAttributes.SetHp(member->battleAttributes.MaxHp());
      member->battleAttributes.SetSp(0);
    }
  // Only the front slots get an actor. Rear members remain data in the party, where the assists
  // look them up.
  for (size_t i = 0; i < frontSlotAllies.size(); ++i)
    if (const Data& member = Explore().GetSlots()[i]) frontSlotAllies[i] = AddAlly(member);
}

void BattleScene::CreateEnemies() {
  enemyGroup.Clear();
  // Also keeps lastSpot from becoming -1.
  if (spots.empty()) return;
  std::vector<EnemySpawn> enemies = kind->GetPendingValidEnemies();
  if (enemies.empty()) {
    Log::Warning("[BattleScene] 敌人格未配置有效敌人，兜底生成1级Mouse。");
    enemies.emplace_back(kFallbackEnemyId, 1, 0);
  }
  // Enemies beyond the number of spots are left out: with 4 spots and 6 enemies, the first 4
  // enter. A lone enemy takes the last spot, others the spot of their own index.
  const int lastSpot = int(spots.size()) - 1, count = std::min(int(spots.size()), int(enemies.size()));
  for (int i = 0; i < count; ++i) {
    const EnemySpawn& spawn = enemies[size_t(i)];
    PromoteBoss(AddEnemy(spawn.enemyId, spawn.level, count == 1 ? lastSpot : i, false, spawn.rank), i);
  }
  // Waits for the loop to end, because Arrange takes the whole line-up. Entrances are prepared
  // after it, from the final places.
  if (const auto* stage = GetNode().Get<EnemyStage>()) stage->Arrange(spots, GetEnemies());
  for (const Ref<Character>& enemy : GetEnemies()) enemy->AsEnemy()->PrepareEntrance();
}

void BattleScene::PromoteBoss(Enemy* enemy, int index) {
  kind->PromoteBoss(enemy, index);
  // If the kind has a leader, that is enemy 0, whatever its data says. Otherwise each enemy whose
  // data marks it as a boss gets the look.
  if (kind->HasLeader() ? index != 0 : !enemy->Data()->IsBoss()) return;
  enemy->ShowAsBoss();
  // The last entry is this enemy's, since AddEnemy has just appended it. Nothing may add another
  // enemy in between.
  enemyExpSnapshot.back().HasBossLook = true;
}

void BattleScene::PlaceInMiddle(Enemy* enemy) {
  if (!center) return;
  enemy->GetNode().SetParent(center.Get());
  enemy->GetNode().SetLocalPosition({});
}

// --- Fighters

Vec2 BattleScene::CenterPosition() const { return center ? center->WorldPosition() : Vec2(); }

Character* BattleScene::AddCharacter(Data data, const Ref<Node>& actor, Node* parent, CharacterGroup& group) {
  Node* node = Instantiate(*actor, parent);
  // The prototype is inactive, and so is its copy until now.
  node->SetActive(true);
  node->SetLocalPosition({});
  Character* character = node->Get<Character>();
  character->SetData(std::move(data));
  group.Add(character);
  // Before the fight, passive skills wait until everybody stands.
  if (!battleController) return character;
  // A latecomer's buffs tick before the assists and trinkets act, like everybody else's.
  for (const auto handler : {&BattleScene::OnAssistRoundStart, &BattleScene::OnTrinketRoundStart})
    EventManager::MoveToLast(BattleEvents::RoundStart, {this, handler});
  character->ActivatePassiveSkills();
  return character;
}

Ally* BattleScene::AddAlly(Data data, bool addToBattleController, bool addBattleCell) {
  // The data is passed as a copy of the pointer, not moved, because the controller and the panel
  // still need it below.
  Ally* ally = AddCharacter(data, allyActor, center.Get(), allyGroup)->AsAlly();
  if (battleController) {
    EmpowerLatecomer(ally);
    if (addToBattleController) battleController->AddAllyData(data);
  }
  if (PnlBattle* panel = Panel(); panel && addBattleCell) panel->AddBattleCell(data);
  return ally;
}

// The index must be that of an existing spot, as it is not checked. Spots 0 and 1 are the front
// row, the rest the back row.
Enemy* BattleScene::AddEnemy(Data data, int index, bool addToBattleController, bool showHpBar) {
  Enemy* enemy = AddCharacter(data, enemyActor, spots[size_t(index)].Get(), enemyGroup)->AsEnemy();
  enemy->SetRow(index < kFrontRowCount ? BattleRow::Front : BattleRow::Back);
  if (battleController) EmpowerLatecomer(enemy);
  const CharacterConfig* config = ConfigManager::FindCharacterConfig(data->CharacterId());
  // A copy of what the settlement needs, so that the entry outlasts the enemy itself. Without a
  // config it yields no experience and no gold.
  enemyExpSnapshot.push_back({data->CharacterId(), data->Level(), config ? config->dropExp : 0,
                              config ? config->dropGold : 0, data->GetElement(), data->IsBoss()});
  if (battleController && addToBattleController) battleController->AddEnemyData(data);
  if (showHpBar) UIManager::ShowEnemyHpBar(enemy);
  return enemy;
}

Enemy* BattleScene::AddEnemy(const std::string& enemyId, int level, int index, bool showHpBar, int rank) {
  // A new uid for each enemy keeps two of the same enemyId apart.
  return AddEnemy(CharacterData::Create(enemyId, level, Guid::New(), rank), index, false, showHpBar);
}

// --- What the battle gives them

void BattleScene::EmpowerLatecomer(Character* character) {
  // A latecomer gets the buffs but no filled SP, so a revived enemy does not return with full SP
  // through this.
  if (Enemy* enemy = character->AsEnemy()) return EmpowerEnemy(enemy, false);
  ApplyRallyEmpower(character);
}

void BattleScene::EmpowerEnemy(Enemy* enemy, bool fillSp) {
  if (isNightBattle) ApplyNightEmpower(enemy, fillSp);
  kind->Empower(enemy, fillSp);
  if (isRegionBonusBattle) ApplyRegionEmpower(enemy);
}

void BattleScene::ApplyNightEmpower(Character* enemy, bool fillSp) {
  Empower(enemy, BuffId::NightEmpowered, kNightEmpowerParam);
  if (fillSp) enemy->BattleAttributes().SetSp(enemy->BattleAttributes().MaxSp());
}

void BattleScene::ApplyRegionEmpower(Character* enemy) {
  const std::string param = regionConfig ? regionConfig->BuildEnemyBonusBuffParam() : "";
  // An empty parameter means that the region has no bonus to give.
  if (!param.empty()) Empower(enemy, BuffId::RegionEmpowered, param);
}

int BattleScene::GetRallyEmpowerPercent() const {
  // The bonus holds only for the boss of the level where the party last lost, not for other
  // bosses.
  if (!isBossBattle || Explore().CurrentLevelId() != *sRallyLevelId) return 0;
  // Two losses give 2 * 25 = 50 percent. The product saturates, so that a long series of losses
  // cannot overflow.
  return MultiplySaturated(*sRallyLossCount, kRallyPercentPerLoss);
}

void BattleScene::ApplyRallyEmpower(Character* ally) {
  const int percent = GetRallyEmpowerPercent();
  if (percent > 0) Empower(ally, BuffId::RallyEmpowered, ToText(percent));
}

}  // namespace sixfold
