/*
 * Trades activity points for currencies, skins, clones and a trinket. A purchase checks its
 * refusals first, takes the points, and then hands over the goods, so a refused one costs nothing.
 * Most pay through one shared step that also marks the save; the clone pays last, because its
 * acquisition can still fail. Points and purchase counts live in the adventure data, the goods
 * mostly in the player's data.
 */
#include "slime/SlimeShopSystem.h"

#include "collection/CodexSystem.h"
#include "data/ConfigManager.h"
#include "data/CurrentPlayer.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/SaveManager.h"
#include "data/Servant.h"
#include "data/configs/CharacterSkinConfig.h"
#include "roster/RankSystem.h"
#include "slime/SlimeAdventureSystem.h"
#include "slime/SlimeRules.h"

namespace sixfold {
namespace {

constexpr const char* kLaurelRedDotKey = "SlimeLaurelUnlocked";
constexpr const char* kSoldOut = "本次活动兑换已达上限";
constexpr const char* kTooFewPoints = "活动积分不足";

// One row of the table: the price in points, the amount handed over per purchase, the limit on
// purchases, and the PlayerData method that adds it. The first row sells 100 crystals for 500
// points, up to 20 times.
struct LimitedItem {
  int cost, amount, maxCount;
  void (PlayerData::*grant)(int amount);
};
// In the order of SlimeShopLimitedItem.
constexpr std::array<LimitedItem, 3> kLimitedItems = {{{500, 100, 20, &PlayerData::AddCrystal},
                                                       {1500, 50, 20, &PlayerData::AddChaosCrystal},
                                                       {500, 5, 20, &PlayerData::AddSweepTicket}}};

// The enum value is the index, so a new item needs its row at the same place. A value beyond the
// table throws instead of reading past it.
const LimitedItem& RowOf(SlimeShopLimitedItem item) { return kLimitedItems.at(size_t(item)); }
SlimeAdventureData& Data() { return DataManager::GetSlimeAdventureData(); }

// Checks and takes the points in one go; on false nothing has changed. It has to be the last test
// of a purchase, since a refusal after it would keep the points. It marks the save too, so callers
// don't.
bool TryPay(int cost) {
  if (Data().Points() < cost) return false;
  Data().AddPoints(-cost);
  SaveManager::MarkDirty();
  return true;
}

}  // namespace

// --- Currencies

int SlimeShopSystem::GetLimitedItemCost(SlimeShopLimitedItem item) { return RowOf(item).cost; }
int SlimeShopSystem::GetLimitedItemAmount(SlimeShopLimitedItem item) { return RowOf(item).amount; }
int SlimeShopSystem::GetLimitedItemMaxCount(SlimeShopLimitedItem item) { return RowOf(item).maxCount; }

int SlimeShopSystem::GetLimitedItemRemaining(SlimeShopLimitedItem item) {
  // A stored count above the limit, say 23 of 20, reads as 0 left rather than as a negative
  // number.
  return std::max(0, RowOf(item).maxCount - Data().GetShopPurchaseCount(item));
}

std::string SlimeShopSystem::TryPurchaseLimitedItem(SlimeShopLimitedItem item) {
  const LimitedItem& row = RowOf(item);
  // Tested before paying, so a sold-out item takes no points.
  if (GetLimitedItemRemaining(item) <= 0) return kSoldOut;
  if (!TryPay(row.cost)) return kTooFewPoints;
  Data().AddShopPurchaseCount(item, 1);
  (Player().*row.grant)(row.amount);
  return {};
}

std::string SlimeShopSystem::TryPurchaseGold() {
  if (!TryPay(GoldCost)) return kTooFewPoints;
  Player().AddGold(GoldAmount);
  return {};
}

// --- Skins

std::string SlimeShopSystem::GetSkinId(std::string_view characterId) { return Format("Skin_{0}_Girl", characterId); }

bool SlimeShopSystem::IsSkinUnlocked(std::string_view characterId) {
  return Player().IsSkinUnlocked(characterId, GetSkinId(characterId));
}

// Only the rainbow slime has a condition; any other id passes, whether or not it names a slime.
bool SlimeShopSystem::IsSkinAvailable(std::string_view characterId) {
  return characterId != kRainbowSlimeId || Player().IsCodexUnlocked(kRainbowSlimeId);
}

// The rainbow slime isn't taken from the general list, but added at the end once its skin can be
// bought.
std::vector<std::string> SlimeShopSystem::GetSkinCharacterIds() {
  std::vector<std::string> ids = SlimeAdventureSystem::AllSlimeIds();
  if (IsSkinAvailable(kRainbowSlimeId)) ids.push_back(kRainbowSlimeId);
  return ids;
}

std::string SlimeShopSystem::GetSkinDisplayName(std::string_view characterId) {
  const CharacterSkinConfig* skin = ConfigManager::GetCharacterSkinConfig(characterId, GetSkinId(characterId));
  return skin ? skin->skinName : std::string(characterId);
}

std::string SlimeShopSystem::TryPurchaseSkin(std::string_view characterId) {
  // Ownership comes first, so that a skin can't be paid for twice.
  if (IsSkinUnlocked(characterId)) return "该皮肤已拥有";
  if (!IsSkinAvailable(characterId)) return "获得彩虹史莱姆后才可兑换该皮肤";
  if (!TryPay(SkinCost)) return kTooFewPoints;
  Player().UnlockSkin(characterId, GetSkinId(characterId));
  return {};
}

// --- Clones

std::string SlimeShopSystem::TryPurchaseSlimeClone(std::string_view characterId) {
  if (!SlimeAdventureSystem::IsSlime(characterId)) return "请选择一只史莱姆";
  // Only a look at the balance. TryPay would take the points here, before it is known whether the
  // clone can be acquired.
  if (Data().Points() < CloneCost) return kTooFewPoints;
  // Taken from the committed slime, so what a current run has changed but not yet committed
  // doesn't count.
  const SlimeState state = Data().GetCommittedSlime(characterId);
  const AcquireResult acquired = RankSystem::TryAcquire(characterId, 1);
  if (acquired.Outcome != AcquireOutcome::Acquired || !acquired.Servant) return "分身失败，请稍后重试";

  Servant& clone = *acquired.Servant;
  // The slime's total aptitude becomes the clone's own.
  for (const AttributeKey key : SlimeState::AptitudeKeys)
    clone.SetAptitude(key, SlimeAdventureSystem::GetTotalAptitude(state, key));
  clone.SetSkills(SlimeAdventureSystem::BuildBattleSkillIds(state));
  // Asked only after aptitude and skills are set, so that the rank is judged on the finished
  // clone. The codex entry below reads the new rank and must follow.
  clone.SetRank(RankSystem::GetMonsterEligibleRank(&clone));
  CodexSystem::RecordMaxRank(clone.characterId, clone.rank);
  // Reached only with a clone in hand: a failed acquisition has returned above without a charge.
  Data().AddPoints(-CloneCost);
  SaveManager::MarkDirty();
  return {};
}

// --- The laurel

bool SlimeShopSystem::IsSlimeLaurelAvailable() { return Data().ShowdownBestGradeEverIndex() >= 0; }
bool SlimeShopSystem::IsSlimeLaurelOwned() { return Player().IsTrinketUnlocked(kLaurelId); }

// The dot goes out in one of two ways: the player has seen the offer, or has bought the laurel.
bool SlimeShopSystem::HasLaurelUnlockRedDot() {
  return IsSlimeLaurelAvailable() && !IsSlimeLaurelOwned() && SlimeRules::IsUnseen(kLaurelRedDotKey);
}

void SlimeShopSystem::MarkLaurelUnlockSeen() {
  // Without this test, a visit before the first showdown would use up the dot, and it would never
  // light when the laurel comes on offer.
  if (IsSlimeLaurelAvailable()) SlimeRules::MarkSeen(kLaurelRedDotKey);
}

std::string SlimeShopSystem::TryPurchaseSlimeLaurel() {
  if (!IsSlimeLaurelAvailable()) return "首次完成决战后才可兑换史莱姆桂冠";
  if (IsSlimeLaurelOwned()) return kSoldOut;
  // Looked up before paying, so that a missing trinket config costs the player nothing.
  if (!ConfigManager::GetTrinketConfig(kLaurelId)) return "无效的饰品";
  if (!TryPay(SlimeLaurelCost)) return kTooFewPoints;
  Player().UnlockTrinket(kLaurelId);
  return {};
}

}  // namespace sixfold
