// A reward: type, id and count. PlayerData::Grant pays it, LootDisplayUtil turns it into texts and icons.
#pragma once
#include <string>
#include <vector>

#include "data/Enums.h"

namespace sixfold {

struct LootEntry {
  static constexpr const char* kFirstClearMark = "first";  // the id of a reward for the first clear
  static constexpr char kSkinIdSeparator = ',';

  LootType Type = LootType::Gold;
  std::string Id;
  int Count = 0;
  std::string Note;
  bool operator==(const LootEntry&) const = default;

  static LootEntry Gold(int amount) { return {LootType::Gold, {}, amount, {}}; }
  static LootEntry Crystal(int amount, bool firstClear = false);
  static LootEntry ChaosCrystal(int amount) { return {LootType::ChaosCrystal, {}, amount, {}}; }
  static LootEntry SweepTicket(int amount) { return {LootType::SweepTicket, {}, amount, {}}; }
  static LootEntry IdleTicket(int amount) { return {LootType::IdleTicket, {}, amount, {}}; }
  static LootEntry Item(std::string itemId, int count) { return {LootType::Item, std::move(itemId), count, {}}; }
  static LootEntry SoulGem(std::string uid) { return {LootType::SoulGem, std::move(uid), 1, {}}; }  // an owned one
  static LootEntry BossCore(CoreType coreType, int count);
  static LootEntry SoulGemKind(ElementType element);  // gems that may drop
  static LootEntry SoulGemGroup(const std::vector<std::string>& uids);
  static LootEntry Character(std::string characterId) { return {LootType::Character, std::move(characterId), 0, {}}; }
  static LootEntry ChaosShadow(std::string characterId) {
    return {LootType::ChaosShadow, std::move(characterId), 1, {}};
  }
  static LootEntry DemonBlood(int amount) { return {LootType::DemonBlood, {}, amount, {}}; }
  static LootEntry ChaosEssence(int amount) { return {LootType::ChaosEssence, {}, amount, {}}; }
  static LootEntry EssenceRefundStone(int amount) { return {LootType::EssenceRefundStone, {}, amount, {}}; }
  static LootEntry SlimePoints(int amount) { return {LootType::SlimePoints, {}, amount, {}}; }
  static LootEntry Skill(std::string skillId, std::string note) {
    return {LootType::Skill, std::move(skillId), 0, std::move(note)};
  }
  static LootEntry Skin(const std::string& characterId, const std::string& skinId);
  static LootEntry Trinket(std::string trinketId) { return {LootType::Trinket, std::move(trinketId), 0, {}}; }
  // Goods of a shop or a bounty. The item and the core matter only to those two types.
  static LootEntry Goods(ChaosGoodsType type, std::string itemId, CoreType coreType, int count);

  // Decode the id, for the types that encode something in it.
  std::vector<std::string> GetGroupUids() const;
  void GetSkinIds(std::string& characterId, std::string& skinId) const;
  int GetIdNumber() const;                                                   // 0 if the id is not a number
  CoreType GetCoreType() const { return CoreType(GetIdNumber()); }           // not range-checked
  ElementType GetElementType() const { return ElementType(GetIdNumber()); }  // not range-checked
};

}  // namespace sixfold
