// Feeding gems to a gem: experience, levels and sub-affixes.
#include <algorithm>

#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/SaveManager.h"
#include "engine/core/Numbers.h"
#include "soulgem/Affixes.h"
#include "soulgem/SoulGemSystem.h"

namespace sixfold {
namespace {

// Indexed by star cap minus 1, so there must be a value for each cap up to kMaxStarCap.
constexpr int kFodderBaseExp[] = {150, 300, 500, 800, 1200, 1700, 2400};  // by star cap
constexpr int kSteepAboveLevel = 30;

// The value of a main affix at level 0.
int MainInitial(Affix type) {
  // Depends on the order of the Affix enumeration, like SubRange.
  if (IsBetween(type, Affix::ElementNone, Affix::Luck)) return 5;  // elements and flat aptitudes
  switch (type) {
    case Affix::CritRate:
      return 5;
    case Affix::CritDamage:
      return 8;
    case Affix::DamageBonus:
    case Affix::DamageReduction:
      return 3;
    default:
      return 0;
  }
}

// Works out the growth without touching the target. Feed and SimulateFeed both use it, so the
// preview follows the same rules as the real thing.
SoulGemFeedPreview Grow(const SoulGem& target, int gain) {
  SoulGemFeedPreview grown{.NewLevel = target.Level, .NewExp = AddSaturated(target.Exp, gain), .TotalGain = gain};
  const int cap = SoulGemSystem::GetLevelCap(&target);
  // From level 4 with no experience, a gain of 500 pays 278 for level 5, which unlocks a
  // sub-affix. The remaining 222 fall short of the 325 for level 6 and stay as progress.
  while (grown.NewLevel < cap) {
    const int needed = SoulGemSystem::GetExpToLevel(grown.NewLevel + 1);
    if (grown.NewExp < needed) return grown;
    grown.NewExp -= needed;
    if (++grown.NewLevel % SoulGemSystem::kLevelsPerStar == 0) ++grown.UnlockCount;
  }
  // Reached only at the level cap, where no progress is kept: the rest counts as waste.
  grown.WastedExp = std::exchange(grown.NewExp, 0);
  return grown;
}

}  // namespace

int SoulGemSystem::GetExpToLevel(int level) {
  const auto at = float(level);
  const float steep = std::max(0.f, at - kSteepAboveLevel);
  // Level 2 costs 23 + 150 = 173. Above level 30 the squared term joins in: level 32 costs 3653 +
  // 464.32, rounded down to 4117.
  return FloorToInt((at - 1) * (3 * at + 17) + 150 + 116.08f * (steep * steep));
}

int SoulGemSystem::GetFeedExp(const SoulGem* fodder) {
  if (!fodder) return 0;
  // Half of what was fed into the fodder is passed on: a star cap of 3 with 1001 invested gives
  // 500 + 500.
  return kFodderBaseExp[std::clamp(fodder->StarCap, 1, kMaxStarCap) - 1] + fodder->InvestedExp / 2;
}

std::string SoulGemSystem::GetFeedError(const SoulGem* target, const SoulGem* fodder) {
  if (!target || !fodder) return "无效的魂晶";
  if (target->UID == fodder->UID) return "不能选择自己作为素材";
  if (fodder->IsEquipped()) return "先卸下要作为素材的魂晶";
  if (fodder->Locked) return "已锁定，无法作为素材";
  if (IsAtLevelCap(*target)) return "魂晶已满级";
  return {};
}

SoulGemFeedResult SoulGemSystem::Feed(SoulGem* target, const SoulGem* fodder) {
  if (std::string error = GetFeedError(target, fodder); !error.empty()) return {.FailReason = std::move(error)};
  PlayerData& player = DataManager::GetPlayerData();
  // Must come before the removal, which may destroy the fodder. After that only the copied numbers
  // are used.
  const SoulGemFeedPreview grown = Grow(*target, GetFeedExp(fodder));
  player.RemoveSoulGemByUID(fodder->UID);

  SoulGemFeedResult result{.Success = true,
                           .GainedExp = grown.TotalGain,
                           .WastedExp = grown.WastedExp,
                           .OldLevel = target->Level,
                           .NewLevel = grown.NewLevel};
  CommittedRng rng = player.GetRng("SoulGem:Sub");
  for (int i = 0; i < grown.UnlockCount; ++i) {
    result.UnlockedSubs.push_back(RollSubAffix(*target, rng));
    target->AddSub(result.UnlockedSubs.back());
  }
  // Wasted experience is left out, so it doesn't raise what this gem is worth as fodder later. Any
  // amount above 0 also makes the gem count as upgraded, which keeps it out of the cleanup.
  const int invested = AddSaturated(target->InvestedExp, grown.TotalGain - grown.WastedExp);
  target->SetLevelState(grown.NewLevel, grown.NewExp, invested);
  RefreshOwner(target->EquippedServantUid);
  SaveManager::MarkDirty();
  return result;
}

SoulGemFeedPreview SoulGemSystem::SimulateFeed(const SoulGem* target, const SoulGemList& fodders) {
  if (!target) return {};
  int gain = 0;
  // Sums up without asking GetFeedError, so locked or worn gems count as well; null ones add 0.
  for (const SoulGemPtr& fodder : fodders) gain = AddSaturated(gain, GetFeedExp(fodder.get()));
  return Grow(*target, gain);
}

float SoulGemSystem::GetMainAffixValue(const SoulGem* gem) {
  // Each level adds a fifth of the initial value: CritRate starts at 5 and reaches 5 * (1 + 0.2 *
  // 10) = 15 at level 10.
  return gem ? float(MainInitial(gem->MainAffix)) * (1 + kMainGrowthPerLevel * float(gem->Level)) : 0;
}

}  // namespace sixfold
