// Gold, soul gems and cores of a won battle.
#include <algorithm>

#include "battle/BattleScene.h"
#include "battle/buffs/Passives.h"
#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/LevelUtil.h"
#include "data/PlayerData.h"
#include "data/configs/CharacterConfig.h"
#include "engine/platform/Random.h"
#include "explore/LevelSettlement.h"
#include "soulgem/SoulGemSystem.h"

namespace sixfold {
namespace {

// Who digs up a boss's core now and then.
constexpr char kScavengerId[] = "Hamster_PorkSteak";
constexpr float kScavengeChance = 0.3f;
constexpr CoreType kScavengedCores[] = {CoreType::CrimsonEye, CoreType::HardShell, CoreType::LightFeather};

// Adds the percentage on top: 200 with 15 percent becomes 230.
int WithPercent(int amount, float percent) { return RoundToInt((percent / 100 + 1) * float(amount)); }

}  // namespace

// Earned when it strikes, paid with the loot.
void BattleScene::RegisterKillGoldBonus(Character* killer, Character* victim) {
  // Counts only enemies struck down by an ally.
  if (!killer || !killer->IsAlly() || !victim || victim->IsAlly()) return;
  const float percent = buff::KillGoldBonus::GetBonusPercent(killer);
  if (percent <= 0) return;
  const CharacterConfig* config = ConfigManager::FindCharacterConfig(victim->Data()->CharacterId());
  if (!config) return;
  const int base = LevelSettlement::ScaledDropGold(victim->Data()->Level(), config->dropGold);
  // Each kill is rounded by itself: a base of 50 at 30 percent adds 15. The sum saturates rather
  // than overflowing.
  killGoldBonusAccum = AddSaturated(killGoldBonusAccum, RoundToInt(percent * float(base) / 100));
}

// Rolls the drops and credits them to the player and to the run's rewards in the same pass, so it
// must run once per victory: a second call would roll and pay again. The returned entries are a
// record of what has already been given.
std::vector<LootEntry> BattleScene::SettleBattleLoot() {
  ExploreData& explore = Explore();
  PlayerData& player = DataManager::GetPlayerData();
  const bool isNight = LevelUtil::IsNightId(explore.CurrentLevelId());

  std::vector<LootEntry> loot;
  // Starts from the bonuses gathered during the fight, so the battle-wide percentage below raises
  // them too.
  int gold = killGoldBonusAccum;
  for (const EnemyExpDrop& enemy : enemyExpSnapshot) {
    gold = AddSaturated(gold, LevelSettlement::ScaledDropGold(enemy.Level, enemy.DropGold));
    const auto gem = SoulGemSystem::RollBattleDrop(enemy.Level, enemy.Element, enemy.IsBoss, isNight, kind.isTutorial);
    // No gem is an ordinary result of the roll; the enemy's gold is already counted by then.
    if (!gem) continue;
    player.AddSoulGem(gem);
    explore.AddRunRewardSoulGem(gem->UID);
    loot.push_back(LootEntry::SoulGem(gem->UID));
  }

  const bool hasScavenger = std::ranges::any_of(
      explore.GetMembers(), [](const Data& member) { return member->CharacterId() == kScavengerId; });
  // The member is checked first, so parties without it draw no random number here.
  if (hasScavenger && Random::Value() < kScavengeChance) {
    // The upper bound is exclusive, which keeps the index between 0 and 2.
    const CoreType core = kScavengedCores[Random::Range(0, int(std::size(kScavengedCores)))];
    player.AddBossCore(core, 1);
    loot.push_back(LootEntry::BossCore(core, 1));
  }

  // Without gold there is no gold entry, but gems and cores are still returned.
  if (gold <= 0) return loot;
  if (battleGoldBonusPercent > 0) gold = WithPercent(gold, battleGoldBonusPercent);
  player.AddGold(gold);
  explore.AddRunRewardGold(gold);
  // Put in front of the gems and cores gathered before it, so gold leads the list.
  loot.insert(loot.begin(), LootEntry::Gold(gold));
  return loot;
}

}  // namespace sixfold
