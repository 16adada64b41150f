/*
 * Builds a fighter's stats in two layers and rebuilds them when their sources change. Create fills
 * `attributes` from configuration and enemy rank; for an owned character BindServant then puts the
 * Servant's values and soul gems over them. CalcBattleAttributes comes last in each chain, because
 * it copies `attributes` into `battleAttributes` and clears the battle's flags. Rebuild repeats
 * the chain from the level's aptitude, and its callers put HP and SP back afterwards.
 */
#include "data/CharacterData.h"

#include "battle/BattleEvents.h"
#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/GameColors.h"
#include "data/PlayerData.h"
#include "data/Servant.h"
#include "data/configs/CharacterConfig.h"
#include "data/configs/CharacterSkinConfig.h"
#include "engine/core/Log.h"
#include "roster/RankSystem.h"
#include "roster/SkinSystem.h"
#include "soulgem/SoulGemDevourSystem.h"
#include "soulgem/SoulGemSetSystem.h"
#include "soulgem/SoulGemSystem.h"

namespace sixfold {
namespace {

constexpr int kMaxEnemyRank = 6;
constexpr float kGrowthPerEnemyRank = 0.2f;

std::string WithRank(std::string_view name, int rank) { return Format("{0}+{1}", name, rank); }

}  // namespace

std::shared_ptr<CharacterData> CharacterData::Create(std::string_view characterId, int level, std::string uid,
                                                     int rank) {
  const CharacterConfig& config = ConfigManager::GetCharacterConfig(characterId);
  auto data = std::make_shared<CharacterData>();
  data->characterId = characterId;
  data->level = level;
  data->uid = std::move(uid);
  data->name = config.characterName;
  data->baseSpritePath = config.spritePath;
  data->baseHeadPath = config.headPath;
  data->baseSkillIds = config.SkillIds();
  // The uid must be set by now: an element other than None fires an event that carries it.
  data->SetElement(config.element);
  data->isBoss = config.isBoss;
  data->actionCount = config.ActionCount();
  data->CalcAttributes(level, config.Aptitude());
  data->ApplyEnemyRank(rank);
  data->CalcBattleAttributes();
  return data;
}

// Starts from empty attributes, so earlier scaling and gem bonuses are gone. Without an aptitude
// they stay empty and a warning is logged.
void CharacterData::CalcAttributes(int newLevel, const CharacterAttributesConfig* aptitude) {
  attributes = {};
  if (aptitude)
    attributes.InitFromAptitude(newLevel, *aptitude);
  else
    Log::Warning(Format("角色 {0} 缺少资质配置", characterId));
}

// Rank 3 multiplies the main stats by 3 * 0.2 + 1 = 1.6; rank 9 counts as 6 and gives 2.2. It
// multiplies and appends to what is there, so it expects unranked stats and a plain name.
void CharacterData::ApplyEnemyRank(int rank) {
  if (rank <= 0) return;
  enemyRank = std::min(rank, kMaxEnemyRank);
  ScaleMainAttributes(float(enemyRank) * kGrowthPerEnemyRank + 1);
  attributes.SetHp(attributes.MaxHp());
  name = WithRank(name, enemyRank);
}

void CharacterData::CalcBattleAttributes() {
  battleAttributes.CopyFrom(attributes);
  battleAttributes.shield = 0;
  ClearSkillOverride();
  ClearVisualOverride();
  bonusActionCount = 0;
  soulGemUndyingUsed = deathWardUsed = debuffWardUsed = reviveWardUsed = false;
  lifeBloomUsed = feignDeathUsed = earringReleased = startEffectsTaken = false;
}

void CharacterData::SetElement(ElementType value) {
  if (value == element) return;
  element = value;
  EventManager::FireEvent(BattleEvents::ElementChange, uid);
}

// Takes the name from configuration again, so repeated calls do not pile up suffixes. Without a
// Servant, Rank() returns the new value too, and the cap of 6 does not apply here.
void CharacterData::SetDisplayRank(int rank) {
  enemyRank = std::max(0, rank);
  name = ConfigManager::GetCharacterConfig(characterId).characterName;
  if (enemyRank > 0) name = WithRank(name, enemyRank);
}

void CharacterData::OverrideVisual(std::string spritePath, std::string headPath) {
  overrideSpritePath = std::move(spritePath);
  overrideHeadPath = std::move(headPath);
}

int CharacterData::Rank() const { return boundServant ? boundServant->Rank() : enemyRank; }
Race CharacterData::GetRace() const { return ConfigManager::GetCharacterConfig(characterId).race; }
Gender CharacterData::GetGender() const { return ConfigManager::GetCharacterConfig(characterId).gender; }

int CharacterData::RaceSortOrder() const {
  switch (GetRace()) {
    case Race::Chaos:
      return 0;
    case Race::Human:
      return 1;
    case Race::Monster:
      return 2;
  }
  return 3;
}

std::string CharacterData::GetBattleDisplayName() const {
  if (!boundServant || !suppressMonsterRank || boundServant->GetRace() != Race::Monster) return name;
  const int cap = RankSystem::GetMonsterRankSuppressionCap(DataManager::GetPlayerData().HighestClearedLevel());
  // Rank 5 under a cap of 3 goes on and shows "+3" with the 3 coloured; rank 3 keeps its usual
  // name.
  if (boundServant->Rank() <= cap) return name;
  const CharacterConfig* config = ConfigManager::FindCharacterConfig(characterId);
  return Format("{0}+<color=#{1}>{2}</color>", config ? config->characterName : characterId,
                GameColors::ToHex(GameColors::Lack), cap);
}

// --- Owned characters

void CharacterData::BindServant(std::shared_ptr<Servant> servant, bool suppress) {
  boundServant = std::move(servant);
  suppressMonsterRank = suppress;
  ApplyServantData();
  CalcBattleAttributes();
}

void CharacterData::ApplyServantData() {
  if (!boundServant) return;
  const Servant& servant = *boundServant;
  for (const AttributeKey key : kMainStatKeys)
    attributes.SetAttributeValue(key, servant.GetEffectiveAptitude(key, suppressMonsterRank));
  baseSkillIds = servant.SkillIds();

  // The gems come after the Servant's main stats, which would otherwise overwrite what they change
  // there.
  SoulGemSystem::ApplyToAttributes(&attributes, servant.UID());
  if (servant.GetRace() == Race::Monster) SoulGemDevourSystem::ApplyToAttributes(&attributes, servant.UID());
  hasSoulGemSixSet = SoulGemSetSystem::TryGetSixSet(servant.UID(), soulGemSixSetElement);
  RefreshTrinketCache();

  name = servant.DisplayName();
  ApplySkinVisual();
}

void CharacterData::ApplySkinVisual() {
  const CharacterConfig& config = ConfigManager::GetCharacterConfig(characterId);
  const CharacterSkinConfig* skin = SkinSystem::GetSelected(characterId);
  appliedSkinId = skin ? skin->skinId : "";
  baseSpritePath = config.spritePath;
  // A skin without a head icon of its own still counts as applied, but shows the configured icon.
  baseHeadPath = skin && !skin->headPath.empty() ? skin->headPath : config.headPath;
}

void CharacterData::RefreshTrinketCache() {
  const PlayerData& player = DataManager::GetPlayerData();
  trinketId = boundServant ? player.GetEquippedTrinket(boundServant->UID()) : "";
  trinketRank = trinketId.empty() ? -1 : player.GetTrinketRank(trinketId);
}

// CalcAttributes has to run first: it empties `attributes`, so the gems are not applied on top of
// their earlier effect.
void CharacterData::Rebuild() {
  CalcAttributes(level, ConfigManager::GetCharacterConfig(characterId).Aptitude());
  ApplyServantData();
  CalcBattleAttributes();
}

void CharacterData::RefreshServantData() {
  if (!boundServant) return;
  // Read before Rebuild replaces both sets. With a maximum rising from 100 to 120, 80 HP stay 80,
  // while a full 100 become 120.
  const bool wasFull = battleAttributes.hp >= battleAttributes.MaxHp();
  const int hp = battleAttributes.hp, sp = battleAttributes.sp;
  Rebuild();
  SetHpAndSp(wasFull ? battleAttributes.MaxHp() : hp, sp);
}

// A living character is healed to its new maximum, a dead one stays at 0 HP, and SP is kept.
void CharacterData::LevelUpTo(int newLevel) {
  level = newLevel;
  const bool wasAlive = battleAttributes.hp > 0;
  const int sp = battleAttributes.sp;
  Rebuild();
  SetHpAndSp(wasAlive ? battleAttributes.MaxHp() : 0, sp);
}

void CharacterData::SetHpAndSp(int hp, int sp) {
  for (CharacterAttributes* set : {&attributes, &battleAttributes}) {
    set->SetHp(hp);
    set->SetSp(sp);
  }
}

// Without this, the next CalcBattleAttributes would bring back the HP and SP from before the
// fight.
void CharacterData::SyncBattleState() {
  attributes.SetHp(battleAttributes.hp);
  attributes.SetSp(battleAttributes.sp);
}

}  // namespace sixfold
