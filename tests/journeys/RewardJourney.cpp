/*
 * Drives the reward popup and the reward tiles in a running test game and checks what the player
 * sees and hears and when the caller is called back. Most popup tests go through one helper that
 * writes the completion callback and the Closed event into a shared string, so their order can be
 * compared as text. A test then lets game time pass, taps or advances, and reads names, colours
 * and sprites from the live nodes. The tile tests leave the popup out and fill a CelLoot directly.
 */
#include <gmock/gmock.h>

#include "data/DataManager.h"
#include "data/GameColors.h"
#include "data/PlayerData.h"
#include "data/SoulGem.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "shell/UIManager.h"
#include "shell/screens/CelLoot.h"
#include "shell/screens/PnlItemGain.h"
#include "shell/ui/LootDisplayUtil.h"
#include "support/HeardSounds.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

class RewardJourney : public testing::Test {
 protected:
  // The Closed handler is added before Show, so that an early end would be logged too. The
  // callback looks at the popup while it runs: "complete closed" therefore means that it came
  // first and that the popup still existed then.
  void Open(std::vector<LootEntry> rewards, bool autoAdvance = false) {
    popup = static_cast<PnlItemGain*>(UIManager::OpenNow("PnlItemGain"));
    popup->Closed.Add([this] { order += "closed"; });
    popup->Show(std::move(rewards), [this] { order += popup->Destroyed() ? "too late " : "complete "; }, autoAdvance);
  }
  std::string Name() { return game.TextOf("PnlItemGain/TxtName"); }
  HeardSounds heard;
  // Members are built from top to bottom and destroyed in reverse, so heard must stand above the
  // device that takes it, and both above the game.
  StandIn<SoundOutput> device{heard};
  TestGame game{TestGame::Start::Empty};
  Ref<PnlItemGain> popup;
  std::string order;
};

TEST_F(RewardJourney, ATapShowsTheNextOne) {
  Open({LootEntry::Gold(500), LootEntry::Crystal(20)});
  EXPECT_EQ(heard.Take(), "Reward");
  game.Run(0.15);
  game.Picture("RewardArriving");
  EXPECT_EQ(Name(), LootDisplayUtil::GetTitle(LootEntry::Gold(500)));
  game.Run(0.5);
  game.Picture("Reward");
  // After 0.65 s in total the name must stand at its exact resting place.
  EXPECT_EQ(game.Find("TxtName")->AnchoredPosition().y, -230);
  game.Tap({0, -900});
  EXPECT_EQ(Name(), LootDisplayUtil::GetTitle(LootEntry::Crystal(20)));
  game.Run(0.4);
  game.Tap({300, 900});
  // A second tap right behind the first must not call back twice: nothing is logged yet, and 0.3 s
  // later there is a single "complete closed".
  game.Tap({300, 900});
  EXPECT_EQ(order, "");
  game.Run(0.3);
  EXPECT_EQ(order, "complete closed");
  EXPECT_FALSE(popup);
}

TEST_F(RewardJourney, GoesOnByItself) {
  Open({LootEntry::Gold(1), LootEntry::Gold(2), LootEntry::Gold(3)}, true);
  for (const int gold : {1, 2, 3}) {
    EXPECT_EQ(Name(), LootDisplayUtil::GetTitle(LootEntry::Gold(gold)));
    // The extra 1/60 s carries the clock past the 0.6 s mark, so the next name is already up when
    // the loop reads it.
    game.Run(0.6 + 1.0 / 60);
  }
  EXPECT_EQ(order, "");
  game.Run(0.3);
  EXPECT_EQ(order, "complete closed");
}

TEST_F(RewardJourney, NothingToShowStillCallsBack) {
  Open({});
  EXPECT_EQ(heard.Take(), "");
  game.Run(0.3);
  EXPECT_EQ(order, "complete closed");
}

TEST_F(RewardJourney, ShowsHeadsInAFrame) {
  Open({LootEntry::ChaosShadow("Slime"), LootEntry::ChaosShadow("Nobody"), LootEntry::Character("BloodyWolf"),
        LootEntry::Skin("Seravine", "Seravine_Skin1"), LootEntry::Gold(1), LootEntry::Skill("Bite", "")});
  // Both look their node up anew on each call, because the frame comes and goes from reward to
  // reward.
  const auto frame = [&] { return game.Find("ImgShadowFrame"); };
  const auto icon = [&] { return game.Find("PnlItemGain/ImgIcon")->Get<Image>()->Enabled(); };
  game.Run(0.5);
  game.Picture("RewardShadow");
  ASSERT_TRUE(frame());
  EXPECT_FALSE(icon());
  popup->Advance();
  // For "Nobody" the frame stays, in the colour of no element, and the head image is switched off.
  EXPECT_EQ(frame()->Get<Image>()->GetColor(), GameColors::ElementNone);
  EXPECT_FALSE(game.Find("ImgShadowHead")->Get<Image>()->Enabled());
  for (const char* head : {"Head_BloodyWolf", "Head_Seravine_Skin1"}) {
    popup->Advance();
    game.Run(0.5);
    game.Picture(Format("Reward{0}", head));
    EXPECT_TRUE(frame() && !icon());
    EXPECT_THAT(game.SpriteOf("ImgShadowHead"), testing::HasSubstr(head));
  }
  popup->Advance();
  // Gold follows a framed reward, so this shows that the frame is taken away and the icon switched
  // on again.
  EXPECT_FALSE(frame());
  EXPECT_TRUE(icon());
}

TEST_F(RewardJourney, ALongToastCoversNothingOfTheReward) {
  Open({LootEntry::Skill("LightSlimeGlow", "吸收「圣光史莱姆」学会 · 火焰史莱姆已载入 技能槽3")});
  game.Run(1);
  UIManager::TellMe("星星祝福已激活，剩余30天，每天进入游戏可领取奖励。今天的奖励已经放进了你的背包。");
  game.Run(0.1);
  game.Picture("RewardToast");
  // The toast's upper edge is compared with the hint's lower edge, so the whole toast has to lie
  // below the hint.
  EXPECT_LT(Screen::Bounds(*game.Find("Toast")).Top(), Screen::Bounds(*game.Find("PnlItemGain/TxtTapHint")).y);
}

TEST_F(RewardJourney, ARewardAsATile) {
  Node* row = Node::Create("Row", UIManager::CanvasOf(CanvasEnum::Normal));
  const auto add = [&](LootEntry entry, float x) {
    auto* cell = static_cast<CelLoot*>(UIManager::AddNow("CelLoot", row));
    cell->SetUIPos({x, 0});
    cell->SetData(std::move(entry), UIManager::ShowLootTip);
    return &cell->GetNode();
  };
  const auto count = [](Node* cell) { return cell->Find("TxtCount")->Get<Text>()->GetText(); };
  Node* crystal = add(LootEntry::Crystal(12, true), -220);
  EXPECT_EQ(count(crystal), "×12");
  // A single piece shows no number at all.
  EXPECT_EQ(count(add(LootEntry::Gold(1), 0)), "");
  add(LootEntry::ChaosEssence(3), 220);
  const Color accent = LootDisplayUtil::kCrystalAccent, shown = crystal->Get<Image>()->GetColor();
  // The tile is the accent colour at 32 % brightness: a channel of 0.5 becomes 0.16.
  EXPECT_EQ(shown, Color(accent.r * 0.32f, accent.g * 0.32f, accent.b * 0.32f, 0.9f));
  // Drops what was heard so far, so that the press alone accounts for the "Click".
  heard.Take();
  game.Press(crystal);
  EXPECT_EQ(heard.Take(), "Click");
  EXPECT_TRUE(game.Find("TipLoot"));
  game.Frame();
  game.Picture("Tiles");
}

TEST_F(RewardJourney, ShowAndWaitEndsWithThePopup) {
  EXPECT_TRUE(PnlItemGain::ShowAndWait({}).Done()) << "nothing to show";
  EXPECT_FALSE(game.Find("PnlItemGain"));

  const Task<> tappedThrough = PnlItemGain::ShowAndWait({LootEntry::Gold(500), LootEntry::Crystal(20)});
  // Two rewards take two taps, and the task must still be open before each of them.
  for (int taps = 0; taps < 2; ++taps) {
    game.Run(1);
    EXPECT_FALSE(tappedThrough.Done());
    game.Tap({0, -900});
  }
  game.Run(1);
  EXPECT_TRUE(tappedThrough.Done());

  const Task<> closedFromOutside = PnlItemGain::ShowAndWait({LootEntry::Gold(500)});
  // Closed by other code and without a tap, the popup must still end the task, or whoever waits
  // for it would never go on.
  UIManager::FetchPanel<PnlItemGain>()->Close();
  game.Frame();
  EXPECT_TRUE(closedFromOutside.Done());
}

TEST_F(RewardJourney, ACellsCountAvoidsTheLabelAndRegainsItsSize) {
  auto* cell = static_cast<CelLoot*>(UIManager::AddNow("CelLoot", UIManager::CanvasOf(CanvasEnum::Normal)));
  const Text* count = game.Find("TxtCount")->Get<Text>();
  const float size = count->Style().size;
  // Two billion still fits a 32-bit int and is too wide for the tile, so the text has to shrink.
  // The same cell is filled again below to see the old size return.
  cell->SetData(LootEntry::Gold(2'000'000'000));
  EXPECT_LT(count->Style().size, size);

  std::vector<std::string> uids;
  for (int i = 0; i < 12; ++i) {
    const auto gem = SoulGem::Create(2, 3, SoulGemAffixType::Tenacity, ElementType::Fire);
    // The group entry is given UIDs alone, so the gems themselves are put into the player data
    // first.
    DataManager::GetPlayerData().AddSoulGem(gem);
    uids.push_back(gem->UID);
  }
  cell->SetData(LootEntry::SoulGemGroup(uids));
  game.Frame();
  game.Picture("LootGemGroup");
  EXPECT_EQ(count->Style().size, size);
  // The 1 lets the count reach one unit into the label.
  EXPECT_GE(Screen::Bounds(count->GetNode()).y + 1, Screen::Bounds(*game.Find("TxtLabel")).Top());
}

}  // namespace
}  // namespace sixfold
