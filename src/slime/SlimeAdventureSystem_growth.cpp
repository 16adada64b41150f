// A slime's aptitude, its battle data, its experience and the cards of its level-ups.
#include <algorithm>
#include <numeric>

#include "data/CharacterData.h"
#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/configs/CharacterConfig.h"
#include "data/configs/SkillConfig.h"
#include "roster/RankSystem.h"
#include "shell/UIManager.h"
#include "slime/SlimeAdventureSystem.h"
#include "slime/SlimePrompts.h"
#include "slime/SlimeRunRules.h"

namespace sixfold {
namespace {

using Slimes = SlimeAdventureSystem;

constexpr int kCardsPerLevel = 3;
constexpr int kOrangeFromLevel = 5, kRedFromLevel = 10;  // of the enhancement RareAptitude
constexpr float kRarityWeightStart[] = {40, 30, 18, 7, 1, 2, 1};
constexpr float kRarityWeightMax[] = {25, 24, 20, 15, 10, 5, 1};

// The largest int stands for a level that has no next one.
bool IsMaxLevel(int level) { return ConfigManager::GetExpToNext(level) == std::numeric_limits<int>::max(); }

// Fills one level after the other and rolls the cards for each.
void SpendExp(SlimeState& state, SlimeExpGainResult& result) {
  // With 30 of 100 Exp and a gain of 150, the first pass uses 70 and raises the level, and the
  // remaining 80 go into the next one. An exact fill also raises the level and leaves Exp at 0.
  // What is left over at the highest level is dropped.
  int remaining = result.GainedExp;
  while (remaining > 0 && !IsMaxLevel(state.Level)) {
    const int need = ConfigManager::GetExpToNext(state.Level);
    const int missing = need - state.Exp;
    if (remaining < missing) {
      result.Steps.push_back({state.Level, need, state.Exp, state.Exp + remaining, false});
      state.Exp += remaining;
      break;
    }
    result.Steps.push_back({state.Level, need, state.Exp, need, true});
    // This list and the next grow together: the cards at an index belong to the level at the same
    // index.
    result.PendingChoices.push_back(RollLevelUpChoices(GetLevelUpRng()));
    result.PendingChoiceLevels.push_back(++state.Level);
    // After a lost level, Exp can exceed the need and missing is negative. The surplus then flows
    // back: with 90 of 80 Exp and 5 to spend, 15 remain for the next level.
    remaining = AddSaturated(remaining, -missing);
    state.Exp = 0;
  }
  result.IsMaxLevel = IsMaxLevel(state.Level);
}

}  // namespace

// --- Aptitude

int SlimeAdventureSystem::GetBaseAptitude(std::string_view characterId, AttributeKey key) {
  const CharacterConfig* config = ConfigManager::FindCharacterConfig(characterId);
  return config && config->Aptitude() ? config->Aptitude()->Get(key) : 0;
}

int SlimeAdventureSystem::GetTotalAptitude(const SlimeState& state, AttributeKey key) {
  // The configured value plus what the cards have added to this slime. An unknown character counts
  // as 0.
  return AddSaturated(GetBaseAptitude(state.CharacterId, key), state.GetAptitudeBonus(key));
}

int SlimeAdventureSystem::GetAptitudeBaselineSum(std::string_view characterId) {
  int sum = 0;
  for (const AttributeKey key : SlimeState::AptitudeKeys) sum = AddSaturated(sum, GetBaseAptitude(characterId, key));
  return sum;
}

int SlimeAdventureSystem::GetAptitudeSum(const SlimeState& state) {
  int sum = 0;
  for (const AttributeKey key : SlimeState::AptitudeKeys) sum = AddSaturated(sum, GetTotalAptitude(state, key));
  return sum;
}

int SlimeAdventureSystem::GetCertifiedRank(const SlimeState& state) {
  // The slime is measured against its own kind's baseline, so only its bonuses set the two sums
  // apart.
  return RankSystem::GetMonsterEligibleRank(GetAptitudeSum(state), GetAptitudeBaselineSum(state.CharacterId));
}

std::string SlimeAdventureSystem::AttributeName(AttributeKey key) {
  constexpr const char* kNames[] = {"力量", "智力", "体质", "韧性", "敏捷", "幸运"};
  // The names must stay in the order of AptitudeKeys, as they are matched by index. A key outside
  // it falls back to its enum name.
  for (size_t i = 0; i < std::size(kNames); ++i)
    if (SlimeState::AptitudeKeys[i] == key) return kNames[i];
  return std::string(ToName(key));
}

// --- Battle data

SlimeAdventureSystem::Ids SlimeAdventureSystem::BuildBattleSkillIds(const SlimeState& state) {
  if (state.CharacterId.empty()) return {};
  // A set, so that a skill found both in the configuration and in a slot is listed once. Of the
  // configured skills only the SP ones are taken; the others count only if the slime has them in a
  // slot.
  OrderedSet<std::string> skills;
  if (const CharacterConfig* config = ConfigManager::FindCharacterConfig(state.CharacterId))
    for (const std::string& id : config->SkillIds())
      if (const SkillConfig* skill = ConfigManager::FindSkillConfig(id); skill && skill->isSpSkill) skills.Add(id);
  for (const std::string& id : state.SkillIds)
    if (!id.empty()) skills.Add(id);
  return {skills.begin(), skills.end()};
}

std::shared_ptr<CharacterData> SlimeAdventureSystem::BuildCharacterData(const SlimeState& state,
                                                                        std::string_view uidOverride) {
  if (!ConfigManager::HasCharacterConfig(state.CharacterId)) return nullptr;
  const std::string uid = uidOverride.empty() ? state.CharacterId : std::string(uidOverride);
  const std::shared_ptr<CharacterData> data = CharacterData::Create(state.CharacterId, std::max(1, state.Level), uid);
  data->ApplySkinVisual();
  data->SetBaseSkills(BuildBattleSkillIds(state));
  CharacterAttributes& attributes = data->attributes;
  for (const AttributeKey key : SlimeState::AptitudeKeys)
    attributes.SetAttributeValue(key, GetTotalAptitude(state, key));
  // The order matters: the aptitudes go in first, the battle attributes are then calculated, and
  // HP and SP come last, into both sets.
  data->CalcBattleAttributes();
  for (CharacterAttributes* set : {&attributes, &data->battleAttributes}) {
    // A negative HP stands for full and is resolved here against the current maximum; 0 stays 0,
    // so a fallen slime remains fallen.
    set->SetHp(state.Hp < 0 ? attributes.MaxHp() : state.Hp);
    set->SetSp(state.Sp);
  }
  data->SetDisplayRank(GetCertifiedRank(state));
  return data;
}

std::optional<SlimeAdventureSystem::Party> SlimeAdventureSystem::BuildFormationTeamSnapshot() {
  Ids ids = Data().FormationFront();
  ids.insert(ids.end(), Data().FormationBack().begin(), Data().FormationBack().end());
  if (ids.empty()) return {};
  Party party;
  // An empty id leaves its slot null instead of moving the later members up. Ids beyond the size
  // of the party are ignored.
  for (size_t i = 0; i < std::min(ids.size(), party.size()); ++i)
    if (!ids[i].empty()) party[i] = BuildCharacterData(Data().GetCommittedSlime(ids[i]));
  return party;
}

// --- Experience

float SlimeAdventureSystem::ExpMultiplierAt(int enhanceLevel) {
  // Twice the normal gain at level 0, 2.6 times at level 3 and four times from level 10 on.
  return 2 * (1 + float(std::clamp(enhanceLevel, 0, kMaxEnhanceLevel)) * 10 / 100);
}

std::vector<SlimeExpGainResult> SlimeAdventureSystem::ApplyExpToTeam(SlimeRunState& run,
                                                                     const std::vector<EnemyExpDrop>& drops) {
  const float multiplier = ExpMultiplierAt(Data().GetEnhanceLevel(SlimeEnhanceType::ExpRate));
  std::vector<SlimeExpGainResult> results;
  for (const std::string& id : run.AllMemberIds()) {
    SlimeState* state = run.TeamStates.Find(id);
    if (!state) continue;
    SlimeExpGainResult result{.CharacterId = id, .StartLevel = state->Level, .StartExp = state->Exp};
    // Each member's gain depends on its own level, taken before any of this gain is spent. A base
    // gain of 45 at a multiplier of 2.6 gives 117. A member that gains nothing still gets a
    // result.
    result.GainedExp = RoundToInt(float(ExpSystem::CalcGain(state->Level, drops)) * multiplier);
    if (result.GainedExp > 0) SpendExp(*state, result);
    result.EndLevel = state->Level;
    results.push_back(std::move(result));
  }
  return results;
}

// --- Level-up cards

namespace {

int HighestUnlockedRarityIndex(int rareLevel) {
  // Gold is the highest up to level 4, Orange from 5 to 9, and Red from 10.
  if (rareLevel >= kRedFromLevel) return int(SoulGemRarity::Red);
  return int(rareLevel >= kOrangeFromLevel ? SoulGemRarity::Orange : SoulGemRarity::Gold);
}

// Each weight moves geometrically towards its final value as the enhancement rises.
float RarityWeightAt(int index, int rareLevel) {
  if (rareLevel < 0 || index < 0 || index > HighestUnlockedRarityIndex(rareLevel)) return 0;
  const float start = kRarityWeightStart[index], max = kRarityWeightMax[index];
  if (SoulGemRarity(index) == SoulGemRarity::Red) return max;
  // The exponent runs from 0 at level 5 to 1 at level 10, so Orange enters with a weight of 1 and
  // climbs to its final one.
  if (SoulGemRarity(index) == SoulGemRarity::Orange)
    return std::pow(
        max, std::min(float(rareLevel - kOrangeFromLevel) / (Slimes::kMaxEnhanceLevel - kOrangeFromLevel), 1.0f));
  // At level 5 index 0 weighs 40 * (25 / 40) ^ 0.5, about 31.62, halfway between 40 and 25 by
  // ratio.
  return start * std::pow(max / start, float(rareLevel) / Slimes::kMaxEnhanceLevel);
}

SoulGemRarity RollLevelUpRarity(CommittedRng rng, int rareLevel) {
  return RollRarityCore(rng, HighestUnlockedRarityIndex(rareLevel), GetLevelUpRarityWeights(rareLevel));
}

int GetLevelUpChoiceValue(SoulGemRarity rarity) {
  // The multiplier is a percentage of 3 points: 100 gives 3 and 200 gives 6. No card is worth less
  // than 1.
  return std::max(1, RoundToInt(float(kRarityMultiplier.at(size_t(rarity))) / 100 * 3));
}

void ApplyLevelUpChoice(SlimeState& state, const LevelUpChoice& choice) {
  state.AddAptitudeBonus(choice.Key, choice.Value);
}

std::array<float, kRarityCount> GetRarityChances(int rareLevel) {
  const RarityWeights& weights = GetLevelUpRarityWeights(rareLevel);  // 0 for the rarities that are still locked
  // Can't be 0, as index 0 is unlocked at every level.
  const int total = std::accumulate(weights.begin(), weights.end(), 0);
  std::array<float, kRarityCount> chances;
  for (size_t i = 0; i < kRarityCount; ++i) chances[i] = float(weights[i]) / float(total);
  return chances;
}

}  // namespace

CommittedRng GetLevelUpRng() { return DataManager::GetPlayerData().GetRng("SlimeAdventure:LevelUp"); }

std::vector<LevelUpChoice> RollLevelUpChoices(CommittedRng rng) {
  const int rareLevel = DataManager::GetSlimeAdventureData().GetEnhanceLevel(SlimeEnhanceType::RareAptitude);
  std::vector<AttributeKey> keys(std::begin(SlimeState::AptitudeKeys), std::end(SlimeState::AptitudeKeys));
  std::vector<LevelUpChoice> choices;
  for (int i = 0; i < kCardsPerLevel; ++i) {
    const auto key = keys.begin() + rng.Range(0, int(keys.size()));
    const SoulGemRarity rarity = RollLevelUpRarity(rng, rareLevel);
    choices.push_back({*key, rarity, GetLevelUpChoiceValue(rarity)});
    // A drawn attribute leaves the pool, so the three cards of a level differ in attribute, though
    // they may share a rarity.
    keys.erase(key);
  }
  return choices;
}

SoulGemRarity RollRarityCore(CommittedRng rng, int maxIndex, const RarityWeights& weights) {
  maxIndex = std::clamp(maxIndex, 0, kRarityCount - 1);
  const int total = std::accumulate(weights.begin(), weights.begin() + maxIndex + 1, 0);
  if (total <= 0) return SoulGemRarity(maxIndex);
  // With weights 40, 30 and 18 the roll is below 88. A roll of 65 leaves 25 after the first and -5
  // after the second, so index 1 is chosen. The loop stops short of maxIndex, which takes whatever
  // remains.
  int roll = rng.Range(0, total);
  for (int i = 0; i < maxIndex; ++i) {
    roll -= weights[size_t(i)];
    if (roll < 0) return SoulGemRarity(i);
  }
  return SoulGemRarity(maxIndex);
}

const RarityWeights& GetLevelUpRarityWeights(int rareLevel) {
  // Built once, on the first call, with a row for each level from 0 to 10. The factor of 1000
  // keeps three decimals in whole numbers, so 31.62 becomes about 31620, and RollRarityCore can
  // draw with an integer roll.
  static const auto levelUpRarityWeights = [] {
    std::array<RarityWeights, Slimes::kMaxEnhanceLevel + 1> table;
    for (size_t level = 0; level < table.size(); ++level)
      for (size_t i = 0; i < kRarityCount; ++i) table[level][i] = RoundToInt(RarityWeightAt(int(i), int(level)) * 1000);
    return table;
  }();
  return levelUpRarityWeights[size_t(std::clamp(rareLevel, 0, Slimes::kMaxEnhanceLevel))];
}

float SlimeAdventureSystem::GetRarityChanceAtLeast(SoulGemRarity from, int rareLevel) {
  const auto chances = GetRarityChances(rareLevel);
  // A rarity out of range counts from the first, which gives a chance of about 1.
  const size_t first = size_t(from) < chances.size() ? size_t(from) : 0;
  return std::accumulate(chances.begin() + first, chances.end(), 0.0f);
}

void SlimeAdventureSystem::RefreshStateAfterLevelUp(SlimeState& state) {
  // BuildCharacterData reads -1 as full HP, so the slime gets the maximum that applies when it is
  // next built, new aptitude included. One at 0 HP is not revived.
  if (state.Hp > 0) state.Hp = -1;
}

Task<> SlimeAdventureSystem::ShowLevelUpChoiceAndApply(std::string characterId, int displayLevel,
                                                       std::vector<LevelUpChoice> choices) {
  if (!FindRunState(characterId) || choices.empty()) co_return;
  const int picked = co_await SlimePrompts::Current().PickCard(characterId, displayLevel, choices);

  // Looked up again because the run may have changed or ended while the player was choosing; the
  // pick is then dropped.
  SlimeState* state = FindRunState(characterId);
  if (!state) co_return;
  const int rankBefore = GetCertifiedRank(*state);
  // Only the stored state changes here. HP and the live party are left to the caller, as the
  // events do with RebuildLiveParty.
  ApplyLevelUpChoice(*state, choices.at(size_t(picked)));
  if (const int rank = GetCertifiedRank(*state); rank > rankBefore)
    UIManager::TellMe(Format("{0} 资质提升，阶级认证至 +{1}！", NameOf(characterId), rank));
}

}  // namespace sixfold
