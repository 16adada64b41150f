// Pictures that the player tells things apart by. A copied record or drawing still has the picture of its original.
#include <gtest/gtest.h>

#include "data/ConfigManager.h"
#include "data/configs/ConfigTables.h"
#include "engine/assets/Sprite.h"
#include "shell/ui/LootDisplayUtil.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

using Pictures = std::vector<std::pair<std::string, const Sprite*>>;  // by what they show

// Compares file contents, not addresses, so a copy under another name is caught. A missing picture
// ends the check at once, because ASSERT returns from this function.
void ExpectDistinct(const Pictures& pictures) {
  std::map<std::string, std::string> shown;  // by the content of the file
  for (const auto& [name, picture] : pictures) {
    ASSERT_TRUE(picture) << name;
    // The first name stays in the map when the content is already there, so the message can name
    // both of the pair.
    const auto [first, isNew] = shown.emplace(Assets::ReadText(picture->address).value(), name);
    EXPECT_TRUE(isNew) << name << " looks like " << first->second;
  }
}

TEST(DistinctPictures, Buffs) {
  Pictures icons;
  for (const BuffConfig* buff : ConfigManager::Tables().buffs.list)
    icons.emplace_back(ToName(buff->BuffId), buff->Icon.Get());
  ExpectDistinct(icons);
}

TEST(DistinctPictures, Rewards) {
  const TestGame game(TestGame::Start::Empty);
  std::vector<LootEntry> rewards;
  // Counts up until a number has no LootType. Types without an icon path are left out; items,
  // trinkets and cores are added one by one below.
  for (int i = 0; const auto type = EnumFromNumber<LootType>(i); ++i)
    if (!LootDisplayUtil::GetIconPath(*type).empty()) rewards.push_back({*type, "", 1, ""});
  for (const ItemConfig* item : ConfigManager::GetAllItemConfigs()) rewards.push_back(LootEntry::Item(item->itemId, 1));
  for (const TrinketConfig* trinket : ConfigManager::GetAllTrinketConfigs())
    rewards.push_back(LootEntry::Trinket(trinket->trinketId));
  for (const CoreType core : {CoreType::CrimsonEye, CoreType::HardShell, CoreType::LightFeather})
    rewards.push_back(LootEntry::BossCore(core, 1));
  Pictures icons;
  // The title serves as the name in a failure message, and the icon is read without running a
  // frame.
  for (const LootEntry& reward : rewards)
    icons.emplace_back(LootDisplayUtil::GetTitle(reward), LootDisplayUtil::LoadIcon(reward).Result());
  ExpectDistinct(icons);
}

}  // namespace
}  // namespace sixfold
