/*
 * Checks the texts and colours that describe a reward, including rewards whose id is no longer
 * known. Soul gems are looked up in the player data by UID, so the fixture sets that data up first
 * and adds gems to it.
 */
#include "shell/ui/LootDisplayUtil.h"

#include <gtest/gtest.h>

#include "data/DataManager.h"
#include "data/GameColors.h"
#include "data/PlayerData.h"
#include "data/SoulGem.h"
#include "engine/core/Text.h"

namespace sixfold {
namespace {

struct LootDisplay : testing::Test {
  LootDisplay() { DataManager::InitData(); }
  // Returns the UID of the gem just added, since loot entries refer to gems by it.
  std::string AddGem(ElementType element) {
    DataManager::GetPlayerData().AddSoulGem(SoulGem::Create(2, 3, SoulGemAffixType::Tenacity, element));
    return DataManager::GetPlayerData().soulGems.back()->UID;
  }
};

TEST_F(LootDisplay, NamesEveryKindOfReward) {
  const std::string gem = AddGem(ElementType::Fire);
  struct Case {
    LootEntry entry;
    std::string title, corner, label;
  };
  // A count of zero is not written. An unknown id stands in for the name, while a sold gem gets a
  // text of its own. A group still counts the sold one, hence ×2, but takes its description from
  // the gem that is found. A type outside the enum gives empty texts.
  for (const auto& [entry, title, corner, label] : {
           Case{LootEntry::Gold(0), "金币", "", ""},
           {LootEntry::Gold(120), "金币 ×120", "", ""},
           {LootEntry::Crystal(5, true), "水晶 ×5", "首通", ""},
           {LootEntry::Crystal(5), "水晶 ×5", "", ""},
           {LootEntry::Item("HpPotionS", 2), "小瓶治疗药水 ×2", "", ""},
           {LootEntry::Item("Gone", 2), "Gone ×2", "", ""},
           {LootEntry::SoulGem(gem), "火·3号位 3★ 韧性", "3★", "3号位"},
           {LootEntry::SoulGem("sold"), "无效的魂晶", "", ""},
           {LootEntry::SoulGemGroup({"sold", gem}), "火·3号位 3★ ×2", "3★", "3号位"},
           {LootEntry::SoulGemKind(ElementType::Electric), "雷元素魂晶", "", ""},
           {LootEntry::BossCore(CoreType::HardShell, 4), "坚硬甲壳 ×4", "", ""},
           {LootEntry::Character("Wolf"), "灰狼", "可捕获", ""},
           {LootEntry::ChaosShadow("Wolf"), "混沌之影 ×1", "", ""},
           {LootEntry::Skin("Wolf", "W9"), "Wolf,W9", "", ""},
           {LootEntry::Skill("Gone", ""), "Gone", "", ""},
           {{LootType(77), "x", 1, ""}, "", "", ""},
       }) {
    EXPECT_EQ(LootDisplayUtil::GetTitle(entry), title);
    EXPECT_EQ(LootDisplayUtil::GetCornerText(entry), corner) << title;
    EXPECT_EQ(LootDisplayUtil::GetLabelText(entry), label) << title;
  }
}

TEST_F(LootDisplay, ColoursAndExplains) {
  EXPECT_EQ(LootDisplayUtil::GetAccent(LootEntry::BossCore(CoreType::HardShell, 1)), LootDisplayUtil::kCoreAccents[1]);
  // No core, or a number outside the table such as -7 below, must fall back to white instead of
  // indexing kCoreAccents.
  EXPECT_EQ(LootDisplayUtil::GetAccent(LootEntry::BossCore(CoreType::None, 1)), kWhite);
  EXPECT_EQ(LootDisplayUtil::GetAccent({LootType::BossCore, "-7", 1, ""}), kWhite);
  EXPECT_EQ(LootDisplayUtil::GetAccent(LootEntry::SoulGem("sold")), kWhite);
  // The title comes in its accent colour with the explanation on the next line. Without an
  // explanation there is no line break either.
  EXPECT_EQ(LootDisplayUtil::GetDetail(LootEntry::Gold(3)),
            "<color=#FFE564>金币 ×3</color>\n通用货币，可用于商店购买、复活等。");
  EXPECT_EQ(LootDisplayUtil::GetDetail(LootEntry::Skill("Gone", "")), "<color=#FFFFFF>Gone</color>");
  EXPECT_TRUE(LootDisplayUtil::GetGainSubtitle(LootEntry::Skill("Fireball", "")).ends_with("技能 · 火元素"));
  // A note given with the skill goes on a line of its own after the element.
  EXPECT_TRUE(LootDisplayUtil::GetGainSubtitle(LootEntry::Skill("Fireball", "存入祭坛")).ends_with("火元素\n存入祭坛"));

  std::vector<std::string> uids;
  // Twelve gems are more than the detail lists. Eight are written out between the title and the
  // closing line, which makes ten lines, and the last one counts the other four.
  for (int i = 0; i < 12; ++i) uids.push_back(AddGem(ElementType::Ice));
  const std::string detail = LootDisplayUtil::GetDetail(LootEntry::SoulGemGroup(uids));
  EXPECT_EQ(Split(detail, '\n').size(), 10u);
  EXPECT_TRUE(detail.ends_with("……等4颗"));
}

}  // namespace
}  // namespace sixfold
