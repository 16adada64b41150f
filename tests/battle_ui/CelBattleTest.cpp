/*
 * Checks the card of a party member in the battle panel: its SP, shield, element and health, how a
 * hidden member looks, and the look of the rear row. The fixture puts one mage into the first slot
 * and leaves five empty. Tests then change the fighter or the panel's slots and read the card's
 * nodes by name. Some changes are expected at once, while others need a refresh, an event or some
 * game time first.
 */
#include <gtest/gtest.h>

#include "battle_ui/BattleScreen.h"
#include "engine/ui/Controls.h"

namespace sixfold {
namespace {

class CelBattleTest : public testing::Test {
 protected:
  // The order matters: the mage must be in the party before the panel is filled, and the card can
  // be looked up after that.
  CelBattleTest() {
    mage = screen.AddAlly("InternMage");
    screen.ShowParty();
    cell = mage->FindCell();
  }
  // The name must exist below the card, as the result is dereferenced unchecked. Inactive parts
  // are found too, which the checks for a hidden part rely on.
  const Node& Part(const char* name) { return *cell->GetNode().FindDescendant(name); }
  std::string TextOf(const char* name) { return Part(name).Get<Text>()->GetText(); }

  BattleScreen screen;
  Ally* mage;
  CelBattle* cell;
};

TEST_F(CelBattleTest, ShowsSpAndItsPulseOnlyForTheLiving) {
  CharacterAttributes& now = mage->BattleAttributes();
  Node& txtSp = *cell->GetNode().FindDescendant("TxtSp");
  const auto isPulsing = [&] {
    // The setters used below are followed by no event, so the card is refreshed before each look.
    cell->RefreshStatus();
    return Tweens::Moving(&txtSp);
  };
  EXPECT_FALSE(isPulsing());
  now.SetSp(now.MaxSp());
  EXPECT_TRUE(isPulsing());
  now.SetHp(0);
  EXPECT_FALSE(isPulsing());
  EXPECT_TRUE(Part("ImgDead").Active());
  now.SetHp(1);
  EXPECT_TRUE(isPulsing());
  // With 0 of 0 the SP equals its maximum, yet that must not count as full.
  now.SetAttributeValue(AttributeKey::MaxSp, 0);
  now.SetSp(0);
  EXPECT_FALSE(isPulsing());
  EXPECT_EQ(TextOf("TxtSp"), "0 / 0");
}

TEST_F(CelBattleTest, FollowsItsOwnCharacterOnly) {
  mage->BattleAttributes().SetShield(35);
  // The shield is already 35 here, so a card that ignored the uid in the event would show the bar.
  EventManager::FireEvent(BattleEvents::AllyShieldChange, std::string("somebody else"));
  EXPECT_FALSE(Part("ShieldBar").Active());
  EventManager::FireEvent(BattleEvents::AllyShieldChange, mage->Uid());
  EXPECT_TRUE(Part("ShieldBar").Active());
  EXPECT_EQ(TextOf("TxtShield"), "35");
  mage->BattleAttributes().SetShield(0);
  EventManager::FireEvent(BattleEvents::AllyShieldChange, mage->Uid());
  EXPECT_FALSE(Part("ShieldBar").Active());

  EXPECT_FALSE(Part("ElementBadge").Active());
  mage->Data()->SetElement(ElementType::Reality);
  EXPECT_TRUE(Part("ElementBadge").Active());
  EXPECT_EQ(TextOf("TxtElement"), "真实");

  // The qualified call runs Character's own version, even where Ally overrides it.
  mage->Character::TakeDamage(10);
  EXPECT_EQ(TextOf("TxtHp"), Format("{0} / {1}", mage->BattleAttributes().Hp(), mage->BattleAttributes().MaxHp()));
}

TEST_F(CelBattleTest, HidingGoesWithTheMemberNotWithTheCard) {
  const auto headAlpha = [&](int slot) {
    return screen.panel->GetSlotCell(slot)->GetNode().FindDescendant("ImgHead")->Get<Image>()->Alpha();
  };
  mage->GetBuffController().AddBuff(BuffId::Stealth, mage, mage, 2, "");
  EXPECT_EQ(headAlpha(0), Character::kHiddenVisualAlpha);
  // The mage's card gets another character and the mage moves one slot on, still under the buff.
  // The first card must turn opaque again and the second must take over the fading.
  screen.panel->SetSlotCharacter(0, TestBattle::Make({.characterId = "Wolf", .uid = "Other"}));
  screen.panel->SetSlotCharacter(1, mage->Data());
  EXPECT_EQ(headAlpha(0), 1);
  EXPECT_EQ(headAlpha(1), Character::kHiddenVisualAlpha);
}

// The rear row is smaller and darker, an empty place there only smaller.
TEST_F(CelBattleTest, BenchedMembersLookIt) {
  CelBattle* rear = screen.panel->GetSlotCell(4);
  EXPECT_EQ(rear->GetNode().Scale(), (Vec2{0.85f, 0.85f}));
  EXPECT_FALSE(rear->GetNode().Find("ImgBenchDim"));
  screen.panel->SetSlotCharacter(4, TestBattle::Make({.characterId = "Wolf", .uid = "Rear"}));
  // An assertion that stops the test, because the node is dereferenced below.
  ASSERT_TRUE(rear->GetNode().Find("ImgBenchDim"));
  rear->SetBenchSuppressed(true);
  EXPECT_FALSE(rear->GetNode().Find("ImgBenchDim")->Active());
  EXPECT_EQ(rear->GetNode().Scale(), (Vec2{1, 1}));

  // A pick enlarges it; what is left of that must not outlast the mode
  rear->SetSwapHighlight(true);
  rear->SetSwapHighlight(false);
  rear->SetSwapSelectable(false);
  rear->SetBenchSuppressed(false);
  // Gives a scale animation started by the highlight time to end, so that the final size is what
  // gets compared.
  screen.game.Run(0.5);
  EXPECT_EQ(rear->GetNode().Scale(), (Vec2{0.85f, 0.85f}));
}

}  // namespace
}  // namespace sixfold
