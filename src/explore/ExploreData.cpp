// The level: its map, steps, torch and what has been seen. The party: ExploreData_party.cpp; rewards and idle runs:
// ExploreData_run.cpp; prologue and slime sessions: ExploreData_sessions.cpp; the save: ExploreData_snapshot.cpp.
#include "explore/ExploreData.h"

#include <algorithm>

#include "battle/BattleSettings.h"
#include "data/DataManager.h"
#include "data/LevelUtil.h"
#include "data/PlayerData.h"
#include "data/configs/LevelConfig.h"

namespace sixfold {
namespace {

bool IsBattle(ExploreTileType type) { return type == ExploreTileType::Enemy || type == ExploreTileType::Boss; }

// What holds the party up until it is settled.
bool IsTrigger(ExploreTileType type) {
  switch (type) {
    case ExploreTileType::Enemy:
    case ExploreTileType::Boss:
    case ExploreTileType::Reward:
    case ExploreTileType::Effect:
    case ExploreTileType::Altar:
    case ExploreTileType::Event:
      return true;
    default:
      return false;
  }
}

// An altar or event stays open during a slime session.
bool IsUsedUp(ExploreTileType type, bool slimeSession) {
  const bool staysOpen = type == ExploreTileType::Altar || type == ExploreTileType::Event;
  return IsTrigger(type) && !(slimeSession && staysOpen);
}

}  // namespace

ExploreData::ExploreData() = default;
ExploreData::~ExploreData() = default;

// --- Level and map

void ExploreData::LoadLevel(std::string_view levelId) {
  if (!levelId.empty()) currentLevelId = levelId;
  ClearPendingStep();
  torchSteps = 0;
  pendingTorchExpiredTip = false;
  BattleSettings::SetAutoBattle(false);
  currentStepHistory.clear();
  idleRouteCursor = idleDefeats = 0;
  ResetRunRewards();
  PlayerData& player = DataManager::GetPlayerData();
  // Read before the next line marks the guide, so the flag holds for this run alone: the next
  // LoadLevel finds the guide completed.
  isFirstLevel1Run = currentLevelId == "1" && !player.IsGuideCompleted("Level1Visited");
  if (isFirstLevel1Run) player.MarkGuideCompleted("Level1Visited");
  // Called directly because EnsureMap keeps an existing map, and a fresh run must not inherit the
  // triggered tiles of the last one.
  BuildMapForCurrentLevel();
  EnsureMap();
}

void ExploreData::BuildMapForCurrentLevel() {
  const LevelConfig* config = LevelUtil::ResolveLevelConfig(currentLevelId);
  mapData = config ? config->CloneMap() : std::nullopt;
  // A level without a config, or with a map that isn't whole, gets a random map, so that callers
  // can use mapData without a check after EnsureMap.
  if (!mapData || !mapData->IsWhole()) mapData = ExploreMapData::CreateRandomTestMap(11, 30);
  playerPos = {mapData->startX, mapData->startY};
}

void ExploreData::EnsureMap() {
  if (!mapData) BuildMapForCurrentLevel();
  // Runs even when the map was there already, since GetExploreRatio reads the level's record
  // without testing for null.
  progress.EnsureLevel(currentLevelId, mapData->width, mapData->height);
}

ExploreMapData& ExploreData::GetMap() {
  EnsureMap();
  return *mapData;
}

GridPos ExploreData::GetPlayerPos() {
  EnsureMap();
  return playerPos;
}

const ExploreTileData* ExploreData::GetTileData(int x, int y) { return GetMap().GetTileData(x, y); }

// Leaves playerPos alone. The next access through EnsureMap builds a new map and puts the party on
// its start.
void ExploreData::ResetMap() {
  mapData.reset();
  torchSteps = 0;
  pendingTorchExpiredTip = false;
  ClearPendingStep();
}

// --- Steps

bool ExploreData::CanStep(int xOffset) {
  const GridPos from = GetPlayerPos();
  // GetPlayerPos has created the map if there was none, which is why mapData can be used directly
  // here and in TryStep.
  return mapData->GetTile(from.x + xOffset, from.y + 1) != ExploreTileType::Empty;
}

bool ExploreData::ShouldTriggerTile(const ExploreTileData* tileData) {
  return tileData && !tileData->isTriggered && IsTrigger(tileData->type);
}

// Settles a step onto a plain tile at once: the party moves, the torch burns down and the step is
// recorded. A tile that triggers only becomes the pending step, and torch and record wait for
// CommitPendingStep. The result is filled in before any refusal, with a copy of the tile that
// later changes to the map don't reach.
bool ExploreData::TryStep(int xOffset, ExploreStepResult& stepResult) {
  const GridPos from = GetPlayerPos(), target{from.x + xOffset, from.y + 1};
  const ExploreTileData* tile = mapData->GetTileData(target.x, target.y);
  stepResult = {target, tile ? std::optional(*tile) : std::nullopt, false};
  if (!tile || tile->type == ExploreTileType::Empty || tile->type == ExploreTileType::Obstacle) return false;

  stepResult.ShouldTrigger = ShouldTriggerTile(tile);
  if (stepResult.ShouldTrigger) {
    pendingStepFrom = from;
    pendingStep = target;
    // Before an enemy the party stays on its old tile until the commit, but it walks onto a chest
    // or altar right away. CancelPendingStep returns it to pendingStepFrom in both cases.
    if (!IsBattle(tile->type)) playerPos = target;
  } else {
    playerPos = target;
    ConsumeTorchStep();
    RecordStep(xOffset);
  }
  return true;
}

void ExploreData::RecordStep(int xOffset) {
  if (isSlimeAdventureActive) return;  // history and route belong to the level that is set aside
  if (isIdleActive)
    AdvanceIdleCursor();
  else
    RecordStepHistory(xOffset);
}

const ExploreTileData* ExploreData::GetPendingTileData() const {
  return mapData && pendingStep ? mapData->GetTileData(pendingStep->x, pendingStep->y) : nullptr;
}

bool ExploreData::IsPendingBossBattle() const {
  const ExploreTileData* tile = GetPendingTileData();
  return tile && tile->type == ExploreTileType::Boss;
}

bool ExploreData::IsPendingFinalBossBattle() const {
  // A pending boss tile implies both a map and a pending step, so neither needs another check
  // here.
  return IsPendingBossBattle() && pendingStep->y == mapData->height - 1;
}

const std::vector<EnemySpawn>* ExploreData::GetPendingEnemies() const {
  const ExploreTileData* tile = GetPendingTileData();
  return tile ? &tile->enemies : nullptr;
}

// Pays out but doesn't mark the tile. CommitPendingStep does that, so a caller must commit after a
// successful claim and before claiming again.
bool ExploreData::TryClaimPendingReward(std::string& failureMessage, bool& overflowedToWarehouse) {
  failureMessage.clear();
  overflowedToWarehouse = false;
  const ExploreTileData* tile = GetPendingTileData();
  if (!ShouldTriggerTile(tile) || tile->type != ExploreTileType::Reward) {
    failureMessage = "没有可领取的奖励";
    return false;
  }
  PlayerData& player = DataManager::GetPlayerData();
  overflowedToWarehouse = player.AddAllToBackpackOverflowWarehouse(tile->reward.GetItemCounts());
  player.AddGold(tile->reward.gold);
  AccumulateRunReward(tile->reward);
  return true;
}

bool ExploreData::TryApplyPendingEffect(std::string& message) {
  const ExploreTileData* tile = GetPendingTileData();
  const bool open = ShouldTriggerTile(tile) && tile->type == ExploreTileType::Effect;
  // A tile that is missing, used up or of another type is treated as None and ends in the default
  // branch.
  switch (open ? tile->effectType : ExploreEffectType::None) {
    case ExploreEffectType::FullPartySp:
      FillPartySp();
      message = "全员SP已充满";
      return true;
    case ExploreEffectType::FullPartyHp:
      FillPartyHp();
      message = "全员生命已恢复";
      return true;
    case ExploreEffectType::FullPartyHpSp:
      FillPartyHp();
      FillPartySp();
      message = "全员生命与SP已恢复";
      return true;
    default:
      message = "没有可触发的效果";
      return false;
  }
}

void ExploreData::CommitPendingStep() {
  if (!pendingStep) return;
  playerPos = *pendingStep;
  ExploreTileData* tile = mapData ? mapData->GetTileData(playerPos.x, playerPos.y) : nullptr;
  // Marks the map's own tile, so that ShouldTriggerTile refuses it from now on and a later step
  // onto it passes as a plain one.
  if (tile && IsUsedUp(tile->type, isSlimeAdventureActive)) tile->MarkTriggered();
  ConsumeTorchStep();
  // The pending step keeps positions and not the offset, so it is worked out again: from column 5
  // to column 4 records -1. ClearPendingStep has to come after this.
  if (pendingStepFrom) RecordStep(playerPos.x - pendingStepFrom->x);
  ClearPendingStep();
}

// Neither burns the torch nor records a step, and the tile stays open to be tried again.
void ExploreData::CancelPendingStep() {
  if (pendingStepFrom) playerPos = *pendingStepFrom;
  ClearPendingStep();
}

// --- Night

bool ExploreData::IsNightLevel() const { return LevelUtil::IsNightId(currentLevelId); }

void ExploreData::LightTorch(int steps) {
  torchSteps = std::max(0, steps);
  pendingTorchExpiredTip = false;
}

void ExploreData::ConsumeTorchStep() {
  // The tip belongs to the step that uses up the light: a torch of 2 goes to 1, then to 0 and sets
  // it. Without a torch the count stays at 0 and no tip appears.
  if (torchSteps > 0 && --torchSteps == 0) pendingTorchExpiredTip = true;
}

// --- What has been seen

void ExploreData::TryMarkExplored(int x, int y) {
  // Empty tiles are skipped here as they are in GetExploreRatio, so both deal with the same set of
  // tiles.
  if (mapData->GetTile(x, y) != ExploreTileType::Empty) progress.SetExplored(currentLevelId, x, y);
}

void ExploreData::MarkExploredFront(int columns, int rows) {
  const GridPos at = GetPlayerPos();
  // The view is symmetric, so an even number of columns loses one: 5 columns reach 2 to each side,
  // 4 only 1.
  const int aside = (columns - 1) / 2;
  for (int row = 1; row <= rows; ++row)
    for (int column = -aside; column <= aside; ++column) TryMarkExplored(at.x + column, at.y + row);
  TryMarkExplored(at.x, at.y);
}

void ExploreData::MarkAllExplored() {
  EnsureMap();
  for (int y = 0; y < mapData->height; ++y)
    for (int x = 0; x < mapData->width; ++x) TryMarkExplored(x, y);
}

float ExploreData::GetExploreRatio() {
  EnsureMap();
  const LevelProgress* seen = progress.Find(currentLevelId);
  int explored = 0, all = 0;
  for (int y = 0; y < mapData->height; ++y)
    for (int x = 0; x < mapData->width; ++x) {
      if (mapData->GetTile(x, y) == ExploreTileType::Empty) continue;
      ++all;
      explored += seen->IsExplored(x, y);
    }
  // A map with nothing but empty tiles counts as unexplored instead of dividing by zero.
  return all == 0 ? 0 : float(explored) / float(all);
}

float ExploreData::GetMinimapExploreRatio() {
  // The single boss session has another level id and so takes the ordinary ratio.
  if (!isSlimeAdventureActive || currentLevelId != SlimeAdventureLevelId) return GetExploreRatio();
  const GridPos at = GetPlayerPos();
  const int span = mapData->height - mapData->startY;
  // The starting row counts as reached: with 30 rows and a start on row 0, row 14 gives 15 / 30 =
  // 0.5 and the last row gives 1. The clamp covers a position outside that span.
  return span <= 0 ? 0 : float(std::clamp(at.y - mapData->startY + 1, 0, span)) / float(span);
}

}  // namespace sixfold
