// What the source files of SlimeAdventureSystem share. Only they and their tests include this.
#pragma once
#include "slime/SlimeAdventureSystem.h"

namespace sixfold {

SlimeState* FindRunState(std::string_view characterId);  // in the current run
void SetMemberHp(SlimeRunState* run, CharacterData& member, int hp);
int FindSkillSlot(const SlimeRunState* run, std::string_view skillId);  // -1: no member has it loaded

// --- The map
SlimeAdventureSystem::Ids BuildEnemyPool();
void SortPoolByExploreOrder(SlimeAdventureSystem::Ids& pool);
ExploreMapData BuildConeMap(int width, int height, RandomSource& random, const SlimeAdventureSystem::Ids& enemyPool,
                            int chestLevel);
ExploreTileData BuildRandomTile(int row, RandomSource& random, const SlimeAdventureSystem::Ids& enemyPool,
                                int chestLevel);
ExploreTileData BuildBossTile();

// --- Rarities, of chests and of level-up cards. Every table is in the order of SoulGemRarity.
constexpr int kRarityCount = 7;
using RarityWeights = std::array<int, kRarityCount>;
constexpr RarityWeights kRarityMultiplier = {100, 120, 140, 160, 180, 200, 220};  // percent
SoulGemRarity RollRarityCore(CommittedRng rng, int maxIndex, const RarityWeights& weights);
const RarityWeights& GetLevelUpRarityWeights(int rareLevel);
CommittedRng GetLevelUpRng();
std::vector<LevelUpChoice> RollLevelUpChoices(CommittedRng rng);

// --- Map events. Their effects return the text to show.
std::string ApplyRandomTeleport(SlimeRunState& run, CommittedRng rng);
std::string ApplyMemberLevelDown(SlimeRunState& run, CommittedRng rng);
std::string ApplyPartyDamage(SlimeRunState& run, const ExploreData::Party& slots);
std::string ApplyPoisonedSpring(SlimeRunState& run);
SkillLearnResult ApplyFreeSkillLearn(SlimeRunState& run, CommittedRng rng);
int MerchantCost();
bool CanDoubleGamble(int stake);
bool RollGamble(CommittedRng rng);

}  // namespace sixfold
