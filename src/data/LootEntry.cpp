/*
 * Builds the rewards whose id needs encoding, and decodes those ids again. Numbers are stored as
 * text and lists as comma-separated text, so each factory and its getter must agree on the format.
 */
#include "data/LootEntry.h"

#include "engine/core/Text.h"

namespace sixfold {

LootEntry LootEntry::Crystal(int amount, bool firstClear) {
  return {LootType::Crystal, firstClear ? kFirstClearMark : "", amount, {}};
}
LootEntry LootEntry::BossCore(CoreType coreType, int count) {
  return {LootType::BossCore, ToText(int(coreType)), count, {}};
}
LootEntry LootEntry::SoulGemKind(ElementType element) { return {LootType::SoulGemKind, ToText(int(element)), 0, {}}; }
LootEntry LootEntry::SoulGemGroup(const std::vector<std::string>& uids) {
  // The comma must stay equal to kSkinIdSeparator, by which GetGroupUids splits.
  return {LootType::SoulGemGroup, Join(uids, ","), int(uids.size()), {}};
}
LootEntry LootEntry::Skin(const std::string& characterId, const std::string& skinId) {
  return {LootType::Skin, characterId + kSkinIdSeparator + skinId, 0, {}};
}

LootEntry LootEntry::Goods(ChaosGoodsType type, std::string itemId, CoreType coreType, int count) {
  if (type == ChaosGoodsType::Item) return Item(std::move(itemId), count);
  if (type == ChaosGoodsType::BossCore) return BossCore(coreType, count);
  if (type == ChaosGoodsType::Crystal) return Crystal(count);
  // Whatever is not one of the four types tested becomes idle tickets.
  return type == ChaosGoodsType::SweepTicket ? SweepTicket(count) : IdleTicket(count);
}

std::vector<std::string> LootEntry::GetGroupUids() const {
  // An empty id means no uids, not a list with one empty uid.
  return Id.empty() ? std::vector<std::string>() : Split(Id, kSkinIdSeparator);
}

void LootEntry::GetSkinIds(std::string& characterId, std::string& skinId) const {
  // A skin's id is a list of two: "a,b" gives character "a" and skin "b". Missing parts become
  // empty.
  const std::vector<std::string> ids = GetGroupUids();
  characterId = !ids.empty() ? ids[0] : "";
  skinId = ids.size() > 1 ? ids[1] : "";
}

int LootEntry::GetIdNumber() const { return ParseInt(Id).value_or(0); }

}  // namespace sixfold
