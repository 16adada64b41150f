#include "battle/BattleScene.h"
#include "battle/EnemyStage.h"

#include <algorithm>

#include "battle/BattleEvents.h"
#include "battle/BattleSettings.h"
#include "battle/buffs/Buff.h"
#include "battle_ui/PnlBattle.h"
#include "challenges/ArenaSystem.h"
#include "challenges/BountySystem.h"
#include "challenges/DemonTrialSystem.h"
#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/LevelUtil.h"
#include "data/SaveManager.h"
#include "data/configs/CharacterConfig.h"
#include "data/configs/LevelConfig.h"
#include "data/configs/MonsterTrialConfig.h"
#include "data/configs/RegionConfig.h"
#include "engine/media/AudioClip.h"
#include "engine/platform/Guid.h"
#include "explore/screens/ExploreScene.h"
#include "roster/RankSystem.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"
#include "slime/SlimeAdventureSystem.h"
#include "slime/SlimeShowdownSystem.h"
#include "slime/SlimeTrialSystem.h"
#include "town/StorySystem.h"

namespace sixfold {
namespace {

constexpr char kTrialBackground[] = "Assets/Sprites/Background/Bg_Trial.png";
constexpr char kArenaBackground[] = "Assets/Sprites/Background/Bg_ArenaBlurred.png";
constexpr char kFallbackEnemyId[] = "Mouse";
constexpr char kNightEmpowerParam[] = "10%";
constexpr int kArenaEmpoweredSp = 100;

void Empower(Character* character, BuffId buff, std::string_view param) {
  character->GetBuffController().AddBuff(buff, character, nullptr, Buff::kPermanent, param);
}

void FillSp(Character* character) {
  CharacterAttributes& battle = character->BattleAttributes();
  battle.SetSp(battle.MaxSp());
}

bool IsRegionFinalLevel(std::string_view levelId) {
  const auto number = LevelUtil::TryGetLevelNumber(levelId);
  const LevelConfig* level = LevelUtil::ResolveLevelConfig(levelId);
  if (!number || !level) return false;
  const LevelConfig* next = ConfigManager::GetLevelConfig(ToText(*number + 1));
  return !next || next->regionId != level->regionId;
}

}  // namespace

void BattleScene::Describe(Fields& fields) {
  SceneBase::Describe(fields);
  fields("center", center)("spots", spots, "Spots/*")("background", background, "?Background");
  fields("allyActor", allyActor)("enemyActor", enemyActor)("turnIntroDuration", turnIntroDuration);
}

// --- The kind of battle, and what follows from it at once

void BattleScene::DecideKind() {
  const ExploreData& explore = Explore();
  const std::string& levelId = explore.CurrentLevelId();
  kind = {};
  kind.isChallenge = BountySystem::GetPendingChallengeSlot() != nullptr;
  kind.isArena = !kind.IsAnyChallenge() && ArenaSystem::GetPendingType();
  kind.isLord = !kind.IsAnyChallenge() && ArenaSystem::IsPendingLordBattle();
  kind.isTrial = !kind.IsAnyChallenge() && DemonTrialSystem::HasPendingChallenge();
  kind.isPrologue = explore.IsPrologueActive();
  kind.isStory = StorySystem::GetPendingBattle().has_value();
  kind.isTutorial = levelId == "0";

  const bool isOnMap = !kind.IsAnyChallenge();
  kind.isBoss = isOnMap && explore.IsPendingBossBattle();
  kind.isNight = isOnMap && LevelUtil::IsNightId(levelId);
  regionConfig = ExploreScene::GetCurrentRegion();
  kind.isRegionBonus = isOnMap && regionConfig && regionConfig->HasEnemyBonus();

  kind.isSlimeAdventure = explore.IsSlimeAdventureActive();
  kind.isSlimeAdventureFinalBoss = kind.isSlimeAdventure && explore.IsPendingFinalBossBattle();
  const bool isSingleBoss = explore.IsSlimeSingleBossSession();
  kind.isSlimeTrial = isSingleBoss && SlimeTrialSystem::HasPendingChallenge();
  kind.isSlimeShowdown = isSingleBoss && SlimeShowdownSystem::HasPendingChallenge();
}

bool BattleScene::CanRetreat() const {
  if (kind.isBoss && !IsSlimeAdventureNonFinalBossBattle()) return false;
  return !kind.isStory && !kind.isTutorial;
}

// An idle run fights by itself; what decides something is fought by hand.
void BattleScene::ApplyAutoBattleRule() {
  const bool before = BattleSettings::IsAutoBattle();
  const bool isIdle = Explore().IsIdleActive();
  if (isIdle || kind.isBoss || kind.IsStaged()) BattleSettings::SetAutoBattle(isIdle);
  if (PnlBattle* panel = Panel(); panel && BattleSettings::IsAutoBattle() != before) panel->RefreshAutoMark();
  BattleSettings::ApplyTimeScale(true);
}

const RegionConfig* BattleScene::StageRegion() const {
  if (regionConfig || !kind.isSlimeAdventure) return regionConfig;
  return ConfigManager::GetRegionConfig(ExploreData::SlimeAdventureRegionId);
}

const AudioClip* BattleScene::ResolveBgm() {
  const auto bgm = AudioManager::GetBgm;
  if (kind.isSlimeTrial || kind.isSlimeShowdown || kind.isChallenge || kind.isArena) return bgm(BgmType::BattleArena);
  if (kind.isTrial) return bgm(BgmType::Trial);
  if (kind.isLord || kind.isStory) return bgm(BgmType::BattleRegionBoss);
  if (kind.isBoss && kind.isPrologue) return bgm(BgmType::BattlePrologueBoss);
  if (kind.isBoss)
    return bgm(IsRegionFinalLevel(Explore().CurrentLevelId()) ? BgmType::BattleRegionBoss : BgmType::BattleLevelBoss);
  const RegionConfig* region = StageRegion();
  return region ? region->bgm.Get() : nullptr;
}

// Without a picture of its own the battle keeps the scene's.
void BattleScene::ApplyBackground() {
  if (!background) return;
  const Sprite* sprite = nullptr;
  if (kind.isTrial)
    sprite = Assets::Load<Sprite>(kTrialBackground);
  else if (kind.isArena || kind.isLord)
    sprite = Assets::Load<Sprite>(kArenaBackground);
  else if (const RegionConfig* region = StageRegion())
    sprite = region->GetBattleBackground(LevelUtil::IsNightId(Explore().CurrentLevelId())).Get();
  if (sprite) background->SetSprite(sprite);
}

// --- Setting up

ExploreData& BattleScene::Explore() { return DataManager::GetExploreData(); }
PnlBattle* BattleScene::Panel() const { return static_cast<PnlBattle*>(sceneUI.Get()); }

Task<> BattleScene::CreateSceneUI() {
  DecideKind();
  sceneUI = co_await UIManager::OpenPanel<PnlBattle>();
}

void BattleScene::OnInitOver() {
  SceneBase::OnInitOver();
  ApplyAutoBattleRule();
  ApplyBackground();
  Explore().ApplyBattleSuppression(kind.IsStaged() && !kind.isTrial);
  CreateAllies();
  for (const Data& member : Explore().GetMembers()) member->RefreshTrinketCache();
  CreateEnemies();
  if (kind.isSlimeShowdown)
    for (const Ref<Character>& ally : GetAllies()) FillSp(ally.Get());
  StartBattle();
  SaveManager::MarkDirty();  // a restart fights this battle again
}

void BattleScene::CreateAllies() {
  allyGroup.Clear();
  frontSlotAllies = {};
  KeepBattleResult();
  if (kind.IsStaged())
    for (const Data& member : Explore().GetMembers()) {
      member->battleAttributes.SetHp(member->battleAttributes.MaxHp());
      member->battleAttributes.SetSp(0);
    }
  for (size_t i = 0; i < frontSlotAllies.size(); ++i)
    if (const Data& member = Explore().GetSlots()[i]) frontSlotAllies[i] = AddAlly(member);
}

std::vector<EnemySpawn> BattleScene::GetPendingValidEnemies() const {
  if (kind.isArena) return ArenaSystem::BuildPendingEnemies();
  if (kind.isLord) return ArenaSystem::BuildPendingLordEnemy();
  if (kind.isTrial) return DemonTrialSystem::BuildPendingEnemy();
  const BountySlotSave* bounty = BountySystem::GetPendingChallengeSlot();
  if (kind.isStory && !bounty) return StorySystem::BuildPendingEnemies();

  std::vector<EnemySpawn> enemies;
  const auto add = [&](const std::string& id, int level, int rank) {
    if (level > 0 && ConfigManager::HasCharacterConfig(id)) enemies.emplace_back(id, level, rank);
  };
  if (bounty) {
    const size_t count = std::min(bounty->challengeEnemyIds.size(), bounty->challengeLevels.size());
    for (size_t i = 0; i < count; ++i) {
      const int level = bounty->challengeLevels[i];
      add(bounty->challengeEnemyIds[i], level, RankSystem::GetRankForLevel(level));
    }
  } else if (const std::vector<EnemySpawn>* pending = Explore().GetPendingEnemies()) {
    for (const EnemySpawn& enemy : *pending) add(enemy.enemyId, enemy.level, enemy.rank);
  }
  return enemies;
}

void BattleScene::CreateEnemies() {
  enemyGroup.Clear();
  if (spots.empty()) return;
  std::vector<EnemySpawn> enemies = GetPendingValidEnemies();
  if (enemies.empty()) {
    Log::Warning("[BattleScene] 敌人格未配置有效敌人，兜底生成1级Mouse。");
    enemies.emplace_back(kFallbackEnemyId, 1, 0);
  }
  const int lastSpot = int(spots.size()) - 1, count = std::min(int(spots.size()), int(enemies.size()));
  for (int i = 0; i < count; ++i) {
    const EnemySpawn& spawn = enemies[size_t(i)];
    PromoteBoss(AddEnemy(spawn.enemyId, spawn.level, count == 1 ? lastSpot : i, false, spawn.rank), i);
  }
  if (const auto* stage = GetNode().Get<EnemyStage>()) stage->Arrange(spots, GetEnemies());
  for (const Ref<Character>& enemy : GetEnemies()) enemy->AsEnemy()->PrepareEntrance();
}

// --- Bosses of the challenges

void BattleScene::PromoteBoss(Enemy* enemy, int index) {
  if (kind.isArena && index == ArenaSystem::GetPendingBossIndex()) enemy->Data()->PromoteToArenaBoss();
  const bool hasLeader = kind.isBoss || kind.isLord || kind.isTrial || kind.isSlimeTrial || kind.isSlimeShowdown;
  if (hasLeader ? index == 0 : enemy->Data()->IsBoss()) {
    enemy->ShowAsBoss();
    enemyExpSnapshot.back().HasBossLook = true;
  }
  if (index != 0) return;
  if (kind.isLord) enemy->Data()->PromoteToArenaBoss();
  if (kind.isSlimeAdventureFinalBoss) SlimeAdventureSystem::PromoteFinalBoss(enemy);
  if (kind.isTrial) PromoteTrialBoss(enemy);
  if (kind.isSlimeTrial) SlimeTrialSystem::PromoteBoss(enemy);
  if (kind.isSlimeShowdown) SlimeShowdownSystem::PromoteBoss(enemy);
}

// It stands in the middle, and all spots are free for those it calls.
void BattleScene::PromoteTrialBoss(Enemy* enemy) {
  if (const MonsterTrialConfig* config = ConfigManager::GetMonsterTrialConfig()) {
    CharacterData& boss = *enemy->Data();
    boss.SetElement(DemonTrialSystem::GetTodayElement().value_or(ElementType::None));
    boss.immuneToElementless = boss.GetElement() == ElementType::None;
    boss.PromoteToTrialBoss(config->phaseHp, config->attackGrowthPercent, config->defenseGrowthPercent);
  }
  if (!center) return;
  enemy->GetNode().SetParent(center.Get());
  enemy->GetNode().SetLocalPosition({});
}

ElementType BattleScene::GetTrialBossElement() const {
  for (const Ref<Character>& enemy : GetEnemies())
    if (enemy->Data()->IsTrialRevivingBoss()) return enemy->Data()->GetElement();
  return DemonTrialSystem::GetTodayElement().value_or(ElementType::None);
}

// --- Fighters

Vec2 BattleScene::CenterPosition() const { return center ? center->WorldPosition() : Vec2(); }

Character* BattleScene::AddCharacter(Data data, const Ref<Node>& actor, Node* parent, CharacterGroup& group) {
  Node* node = Instantiate(*actor, parent);
  node->SetActive(true);
  node->SetLocalPosition({});
  Character* character = node->Get<Character>();
  character->SetData(std::move(data));
  group.Add(character);
  if (!battleController) return character;
  // A latecomer's buffs tick before the assists and trinkets act, like everybody else's.
  for (const auto handler : {&BattleScene::OnAssistRoundStart, &BattleScene::OnTrinketRoundStart})
    EventManager::MoveToLast(BattleEvents::RoundStart, {this, handler});
  character->ActivatePassiveSkills();
  return character;
}

Ally* BattleScene::AddAlly(Data data, bool addToBattleController, bool addBattleCell) {
  Ally* ally = AddCharacter(data, allyActor, center.Get(), allyGroup)->AsAlly();
  if (battleController) {
    ApplyRallyEmpower(ally);
    if (addToBattleController) battleController->AddAllyData(data);
  }
  if (PnlBattle* panel = Panel(); panel && addBattleCell) panel->AddBattleCell(data);
  return ally;
}

Enemy* BattleScene::AddEnemy(Data data, int index, bool addToBattleController, bool showHpBar) {
  Enemy* enemy = AddCharacter(data, enemyActor, spots[size_t(index)].Get(), enemyGroup)->AsEnemy();
  enemy->SetRow(index < kFrontRowCount ? BattleRow::Front : BattleRow::Back);
  if (battleController) {
    if (kind.isNight) ApplyNightEmpower(enemy, false);
    if (kind.isArena) ApplyArenaEmpower(enemy, false);
    if (kind.isRegionBonus) ApplyRegionEmpower(enemy);
  }
  const CharacterConfig* config = ConfigManager::FindCharacterConfig(data->CharacterId());
  enemyExpSnapshot.push_back({data->CharacterId(), data->Level(), config ? config->dropExp : 0,
                              config ? config->dropGold : 0, data->GetElement(), data->IsBoss()});
  if (battleController && addToBattleController) battleController->AddEnemyData(data);
  if (showHpBar) UIManager::ShowEnemyHpBar(enemy);
  return enemy;
}

Enemy* BattleScene::AddEnemy(const std::string& enemyId, int level, int index, bool showHpBar, int rank) {
  return AddEnemy(CharacterData::Create(enemyId, level, Guid::New(), rank), index, false, showHpBar);
}

// --- What the kind of battle gives them

void BattleScene::ApplyNightEmpower(Character* enemy, bool fillSp) {
  Empower(enemy, BuffId::NightEmpowered, kNightEmpowerParam);
  if (fillSp) FillSp(enemy);
}

void BattleScene::ApplyArenaEmpower(Character* enemy, bool fillSp) {
  const int stage = ArenaSystem::GetPendingStage();
  if (stage > 0) Empower(enemy, BuffId::ArenaEmpowered, ArenaSystem::GetEmpowerParam(stage));
  if (fillSp) enemy->BattleAttributes().SetSp(kArenaEmpoweredSp);
}

void BattleScene::ApplyRegionEmpower(Character* enemy) {
  const std::string param = regionConfig ? regionConfig->BuildEnemyBonusBuffParam() : "";
  if (!param.empty()) Empower(enemy, BuffId::RegionEmpowered, param);
}

int BattleScene::GetRallyEmpowerPercent() const {
  if (!kind.isBoss || Explore().CurrentLevelId() != *sRallyLevelId) return 0;
  return MultiplySaturated(*sRallyLossCount, kRallyPercentPerLoss);
}

void BattleScene::ApplyRallyEmpower(Character* ally) {
  const int percent = GetRallyEmpowerPercent();
  if (percent > 0) Empower(ally, BuffId::RallyEmpowered, ToText(percent));
}

}  // namespace sixfold
