// Each mode of the soul gem panel, by real presses from the town on.
#include "data/CharacterData.h"
#include "data/SaveManager.h"
#include "support/GemPanelTest.h"
#include "support/Newcomer.h"
#include "town/GuideManager.h"

namespace sixfold {
namespace {

using testing::HasSubstr;
using testing::IsEmpty;
using enum ElementType;

// The constructor brings a launched game to the town and takes the first two servants as mage and
// guard. Tests set up gems directly in the player's data, then reach the panel through OpenGemsOf
// and work it by presses. They check the toasts and labels, the attributes of the party member,
// and in most cases what is left after Reload.
class SoulGemJourney : public GemPanelTest {
 protected:
  SoulGemJourney() : GemPanelTest(TestGame::Start::Launched) {
    game.Arrive("Title");
    Player().MarkDailyLoginTicketClaimed(1'000'000);  // or its toast comes at any moment
    game.Press("BtnStart");
    game.Arrive("Town");
    mage = Player().servants[0];
    guard = Player().servants[1];
  }

  // The wheel begins with the first of the party, and the others are to the right.
  void OpenGemsOf(const Servant& servant, int slot) {
    // The character panel stays open when the gem panel closes, so a second call in the same test
    // goes on from there.
    if (!game.Find("PnlCharacter")) game.Press("BtnCharacter");
    game.Run(0.7);
    // Allows five presses at most. The name is read after the wheel has had time to turn,
    // otherwise the loop could judge the previous servant.
    for (int turns = 0; game.TextOf("ImgNamePlate/TxtName") != servant.DisplayName(); ++turns) {
      ASSERT_LT(turns, 5);
      game.Press("BtnRight");
      game.Run(0.7);
    }
    game.Press(Format("SoulGemRoot/Slot{0}/BtnSlot", slot));
    game.Run(0.35);
  }
  void CloseGems() { game.Press("PnlSoulGem/BtnClose"); }
  // Gems of every kind, so that the pictures show a full list.
  static void GiveAssortment(int count, int slot, int bestStar) {
    // Stars run from 1 to bestStar and start over, and so do the seven elements. With bestStar 4,
    // the gem at i = 11 has 1 + 11 % 4 = 4 stars and the element at index 4.
    for (int i = 0; i < count; ++i)
      GiveGem({.slot = slot, .star = 1 + i % bestStar, .element = kFilterElements[i % 7]});
  }
  static void FeedUp(const SoulGemPtr& gem) {
    while (!SoulGemSystem::IsAtLevelCap(*gem)) SoulGemSystem::Feed(gem.get(), GiveGem({.star = 7}).get());
  }
  // The attributes in battle and on screen come from the explore slot and not from the Servant.
  // The servant must be in the party, since the index is used as it comes.
  static const CharacterData& InParty(const Servant& servant) {
    ExploreData& explore = DataManager::GetExploreData();
    return *explore.GetSlots()[size_t(explore.SlotIndexOf(servant.uid))];
  }
  void Reload() {
    // The frame lets a pending save be written before the data in memory is dropped. Afterwards
    // the tests look servants and gems up again by uid, and use the pointers from before as the
    // expected values.
    game.Frame();
    DataManager::InitData();
    ASSERT_TRUE(SaveManager::Load());
  }
};

TEST_F(SoulGemJourney, WearsASetAndHandsItOnAsAPreset) {
  GiveAssortment(12, 4, 6);
  SoulGemList set;
  for (int slot = 0; slot < 6; ++slot) set.push_back(GiveGem({.slot = slot, .star = 7}));
  FeedUp(set[4]);
  // This gem sits where set[4] will go, so applying the preset to the guard later has to replace
  // it.
  WearGem(*guard, {.slot = 4, .star = 4, .element = Wood});
  Player().soulGems[11]->SetLocked(true);
  const int bare = InParty(*mage).attributes.CritDamage();
  OpenGemsOf(*mage, 0);
  // Slot 4 goes last because the toast checked below is the one of the last gem. Slots count from
  // 0 here and from 1 in the words, so it reads 5号位.
  for (const int slot : {0, 1, 2, 3, 5, 4}) {
    PressSlot(slot);
    PressGem(set[size_t(slot)]);
  }
  EXPECT_EQ(Toast(), "已镶嵌：火·5号位 7★ 火元素伤害");
  EXPECT_EQ(game.TextOf("TxtSets"), "套装：<color=#FF8943>火×6（暴击伤害+20% 火元素伤害+20% 侵略如火）</color>");
  EXPECT_EQ(InParty(*mage).attributes.CritDamage(), bare + 20);
  EXPECT_TRUE(InParty(*mage).HasSoulGemSixSet());

  game.Press("BtnPreset1");
  EXPECT_EQ(Answer(), "方案2 为空，是否保存当前配置？");
  game.Press("BtnPresetRename");
  game.Find("RecInput")->GetBelow<InputField>()->SetText("");
  game.Find("RecInput")->GetBelow<InputField>()->Type("侵略如火全套装备");
  game.Press("BtnConfirm");
  // Eight characters were typed and six are kept.
  EXPECT_EQ(game.TextOf("BtnPreset1"), "侵略如火全套");
  game.Press("BtnPresetCopy");
  EXPECT_EQ(Toast(), Format("已复制「{0}·侵略如火全套」", mage->DisplayName()));
  game.Run(1.5);
  game.Picture("GemsEquip");
  CloseGems();
  game.Picture("GemsOnCharacter");
  EXPECT_EQ(game.TextOf("SoulGemRoot/Slot4/TxtLevel"), "+35");
  EXPECT_EQ(game.TextOf("TxtHp"), Format("生命 {0}", InParty(*mage).attributes.MaxHp()));

  OpenGemsOf(*guard, 0);
  PressGem(set[0]);
  EXPECT_THAT(Answer(false), HasSubstr(Format("该魂晶已镶嵌在 {0} 身上", mage->DisplayName())));
  game.Press("BtnPresetPaste0");
  EXPECT_EQ(Toast(), "已粘贴到「侵略如火全套」，点击方案穿戴");
  // The first paste filled an empty preset without a question; the second finds it filled and has
  // to ask.
  game.Press("BtnPresetPaste0");
  EXPECT_THAT(Answer(), HasSubstr("原内容将被覆盖"));
  game.Press("BtnPreset0");
  EXPECT_THAT(Answer(), HasSubstr(Format("该方案含 {0} 佩戴中的魂晶", mage->DisplayName())));
  EXPECT_EQ(Toast(), "已应用 侵略如火全套：镶嵌 6 处");
  // The six gems moved to the guard, so the mage is back at the value from before the set.
  EXPECT_EQ(InParty(*mage).attributes.CritDamage(), bare);
  // Pressing a gem that the servant already wears takes it off. That leaves five of six on the
  // guard.
  PressGem(set[0]);
  EXPECT_EQ(Toast(), "已卸下：火·1号位 7★ 体质");
  CloseGems();
  game.Press("PnlCharacter/BtnClose");
  EXPECT_FALSE(PnlSoulGem::HasPresetClipboard());

  Reload();
  EXPECT_EQ(Player().GetEquippedSoulGems(guard->uid).size(), 5u);
  // The preset still names the gem that was taken off: wearing and presets are stored apart.
  EXPECT_EQ(Player().GetServantByUID(guard->uid)->GetPresetSlotUid(0, 0), set[0]->UID);
}

TEST_F(SoulGemJourney, TheGuideHasTheFirstGemPutOn) {
  const SoulGemPtr gem = GiveGem({.slot = 3});
  Player().completedGuides.Remove("TownSoulGem");
  // The game is already in the town, so the event that starts the guide is sent by hand.
  GuideManager::TryTrigger(GuideEventType::EnterScene, "Town");
  Newcomer newcomer(game);
  newcomer.PlayUntil([] { return Player().IsGuideCompleted("TownSoulGem"); }, 100);
  EXPECT_EQ(gem->EquippedServantUid, mage->uid);
}

TEST_F(SoulGemJourney, FeedsAGemToNewLevelsAndASubAffix) {
  const SoulGemPtr target = WearGem(*mage, {.star = 3, .element = Ice});
  for (const int star : {7, 4}) SoulGemSystem::Feed(target.get(), GiveGem({.star = star}).get());
  GiveAssortment(14, 2, 4);
  // Index 0 is the target, and the assortment follows from index 1. So 12, 14 and 11 are i = 11,
  // 13 and 10, with 4, 2 and 3 stars.
  const SoulGemList fodders = {Player().soulGems[12], Player().soulGems[14], Player().soulGems[11]};
  const int before = InParty(*mage).attributes.Constitution();
  OpenGemsOf(*mage, 0);
  game.Press("BtnTabUpgrade");
  for (const SoulGemPtr& fodder : fodders) PressGem(fodder);
  game.Picture("GemsUpgrade");
  EXPECT_EQ(game.TextOf("TxtTargetLevel"), "Lv.9 → <color=#7DFF6E>Lv.12</color>");
  EXPECT_THAT(game.TextOf("TxtTargetInfo"), testing::EndsWith("\n主：体质+14 → <color=#7DFF6E>+17</color>"));
  // Line1 stands for Subs()[1], the affix that this feeding will light. A gem of 3 stars shows
  // three lines, so there is no Line3.
  EXPECT_EQ(game.TextOf("Line1"), "即将点亮！");
  EXPECT_EQ(game.TextOf("Line2"), "未点亮");
  EXPECT_FALSE(game.Find("Line3"));

  game.Press("BtnFeed");
  game.Run(0.35);
  game.Picture("GemsFodderFlies");
  game.Run(1);
  game.Picture("GemsReveal");
  WaitUntilIdle();
  ASSERT_EQ(target->Subs().size(), 2u);
  EXPECT_EQ(game.TextOf("Line1"), SoulGemSystem::FormatAffix(target->Subs()[1].Type, float(target->Subs()[1].Value)));
  EXPECT_TRUE(std::ranges::none_of(fodders, Owned));
  // The main affix alone gives 17 - 14 = 3 more. The new affix is random and may add to the same
  // attribute, so more is accepted.
  EXPECT_GE(InParty(*mage).attributes.Constitution(), before + 3);

  game.Press("BtnTarget");
  PressGem(Listed()[1]);
  EXPECT_THAT(game.TextOf("TxtTargetLevel"), testing::StartsWith("Lv.0/"));
  Reload();
  EXPECT_EQ(Player().GetSoulGemByUID(target->UID)->Subs(), target->Subs());
}

TEST_F(SoulGemJourney, AMonsterDevoursAGem) {
  const auto wolf = Player().AddServant("Wolf", 10);
  wolf->SetRank(4);
  wolf->SetDevoured(0, {0, SoulGemAffixType::HpFlat, 270, SoulGemRarity::Gold, Wood, 5});
  wolf->SetDevoured(4, {4, SoulGemAffixType::ElementFire, 28, SoulGemRarity::Blue, Fire, 4});
  GiveAssortment(10, 5, 7);
  const SoulGemPtr gem = GiveGem({.slot = 2, .star = 5, .element = Dark});
  OpenGemsOf(*wolf, 0);
  game.Picture("GemsDevourSlot");
  EXPECT_THAT(Listed(), IsEmpty());
  // The gems given fit slots 5 and 2, so the list is empty while slot 0 is chosen. Pressing slot 0
  // again has to bring the gem for slot 2 within reach.
  PressSlot(0);
  game.Picture("GemsDevour");
  EXPECT_THAT(game.TextOf("TxtSlotInfoLeft"),
              testing::StartsWith("已固化 2/6\n1号位：<color=#FFD700>生命+270</color>\n"));
  EXPECT_EQ(game.TextOf("TxtSlotInfoRight"), "最高稀有度：<color=#FFD700>传说</color>");

  PressGem(gem);
  EXPECT_EQ(Answer(),
            "吞噬 暗·3号位 5★ 韧性 将永久销毁该魂晶，随机产出3条词条供你选择，固化后将替换3号位当前词条。确定吗？");
  game.Run(1.7);
  // The offered affixes are random, so the card is read before it is pressed, to be compared with
  // the toast.
  const std::string chosen = game.TextOf("BtnCard1/TxtAffixName") + game.TextOf("BtnCard1/TxtValue");
  game.Press("BtnCard1");
  game.Press("BtnConfirm");
  game.Run(0.25);
  game.Picture("GemsDevourLands");
  WaitUntilIdle();
  EXPECT_EQ(Toast(), "3号位已固化：" + chosen);
  EXPECT_EQ(game.TextOf("HexRoot/Slot2/TxtLevel"), "5★");
  EXPECT_TRUE(game.Find("HexRoot/Slot2/ImgOutline"));
  Reload();
  EXPECT_FALSE(Owned(gem));
  EXPECT_EQ(Player().GetServantByUID(wolf->uid)->GetAllDevoured(), wolf->GetAllDevoured());
}

TEST_F(SoulGemJourney, FusesSinglyAndInABatchAndCleansUp) {
  Player().highestClearedLevel = 2;
  GiveGems(8, {.element = Light});
  GiveAssortment(21, 1, 1);
  const SoulGemPtr keeper = GiveGem({.element = Dark});
  OpenGemsOf(*mage, 0);
  game.Press("BtnTabFuse");
  PressLock(keeper);
  game.Picture("GemsFusionEmpty");
  game.Press("BtnFuseFill");
  game.Picture("GemsFusion");
  EXPECT_EQ(game.TextOf("TxtFuseInfo"), "已选 6/6 颗材料\n预计产出：1★ 80%　2★ 20%\n元素：光100%");
  game.Press("BtnFuseStart");
  // There were 8 + 21 + 1 = 30 gems; six were used and one came out, which makes 25.
  EXPECT_EQ(Player().soulGems.size(), 25u);
  EXPECT_EQ(Player().soulGems.back()->Element, Light);
  // Locked like the keeper, the product stays out of the batch and the cleanup, whatever its star.
  Player().soulGems.back()->SetLocked(true);
  game.Run(0.7);
  ASSERT_TRUE(game.Find("PnlItemGain"));
  game.Run(0.5);
  game.Picture("GemsFused");
  game.Tap({0, -900});
  game.Run(0.4);

  game.Press("BtnFuseBatch");
  // 25 gems less the two locked ones leave 23, which is three groups of six, or 18, with 5 left
  // over. Light had 8 + 3 gems and lost six to the single fusion, hence 光×5.
  EXPECT_THAT(Answer(), testing::StartsWith("将消耗 18 颗魂晶（光×5 火×3 "));
  game.Run(0.8);
  game.Picture("GemsBatchFlies");
  WaitUntilIdle();
  game.Picture("GemsBatch");
  EXPECT_THAT(game.TextOf("TxtStats"), testing::StartsWith("消耗 18 颗 → 产出 3 颗"));
  game.Press("BtnConfirm");

  for (const char* button : {"BtnFuseCleanup", "BtnCleanup", "BtnYes"}) game.Press(button);
  // The 5 left over and the 3 from the batch make 8; the two locked gems remain.
  EXPECT_EQ(Toast(), "已清理 8 颗魂晶");
  game.Press("PnlGemCleanup/Sheet/BtnClose");
  EXPECT_EQ(Listed().size(), 2u);
  Reload();
  EXPECT_EQ(Player().soulGems.size(), 2u);
  EXPECT_TRUE(Player().GetSoulGemByUID(keeper->UID)->Locked);
}

}  // namespace
}  // namespace sixfold
