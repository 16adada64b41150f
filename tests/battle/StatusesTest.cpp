/*
 * Walks the elemental statuses through their layers: applying an element again adds a layer, and a
 * high layer brings an explosion, a burst or lost actions. The tests apply layers, let rounds pass
 * with NextRound, and compare HP, attributes, tip texts and the fighter's element. Bosses go
 * through the same steps with weaker effects. The last tests make sure that a status takes back
 * exactly what it changed, whatever happened in between.
 */
#include "battle/buffs/Statuses.h"

#include "battle/BuffTest.h"

namespace sixfold {
namespace {

using enum ElementType;

class StatusesTest : public BuffTest {
 protected:
  static StatusBuff* Status(ElementType element, const Character* fighter) {
    return fighter->GetBuffController().FindStatus(element);
  }
  // Empty without the status, so a missing one fails the comparison instead of dereferencing null.
  static std::string Tip(ElementType element, const Character* fighter) {
    return Status(element, fighter) ? std::string(Status(element, fighter)->TipText()) : "";
  }
  static int LosesARound(const Character* fighter) {
    const int before = Hp(fighter);
    NextRound();
    return before - Hp(fighter);
  }
};

TEST_F(StatusesTest, OnlyWhoIsOpenToAnElementGetsItsStatus) {
  const struct {
    // The table is not symmetric: Fire does not take on an Ice owner, but Ice does on a Fire one.
    // None and Reality bring no status at all.
    ElementType element, owner;
    bool applies;
  } cases[] = {{Fire, None, true},     {Fire, Fire, false}, {Fire, Ice, false},
               {Fire, Wood, true},     {Ice, Fire, true},   {Light, Dark, false},
               {Reality, None, false}, {None, None, false}, {Electric, Ice, true}};
  for (const auto& c : cases) {
    foe->Data()->SetElement(c.owner);
    Apply(c.element, foe);
    EXPECT_EQ(!foe->GetBuffController().GetAll().empty(), c.applies) << ToName(c.element) << " on " << ToName(c.owner);
    foe->GetBuffController().RemoveAllBuffs();
  }
}

TEST_F(StatusesTest, FireBurnsThenExplodes) {
  for (const bool isBoss : {false, true}) {
    foe->Data()->isBoss = isBoss;
    foe->BattleAttributes().SetHp(1000);
    Apply(Fire, foe, hero);
    EXPECT_EQ(Tip(Fire, foe), "点燃");
    // The loss does not shrink with the HP left: the second layer takes 50 although only 970
    // remain. The third layer explodes at once and uses up the status.
    EXPECT_EQ(LosesARound(foe), isBoss ? 10 : 30);
    Apply(Fire, foe);
    EXPECT_EQ(Tip(Fire, foe), "燃烧");
    EXPECT_EQ(LosesARound(foe), isBoss ? 20 : 50);
    const int before = Hp(foe);
    Apply(Fire, foe);
    EXPECT_EQ(before - Hp(foe), isBoss ? 100 : 300);
    EXPECT_EQ(Status(Fire, foe), nullptr);
  }
  Apply(Fire, foe);
  // A single layer that is not renewed is gone after three rounds.
  NextRound(), NextRound(), NextRound();
  EXPECT_EQ(Status(Fire, foe), nullptr);
}

TEST_F(StatusesTest, IceSlowsWeakensAndFreezes) {
  const int speed = Get(foe, AttributeKey::Speed), attack = Get(foe, AttributeKey::PhysicalAttack);
  BuffController& buffs = foe->GetBuffController();
  Apply(Ice, foe);
  EXPECT_EQ(Get(foe, AttributeKey::Speed), RoundToInt(float(speed) * 0.7f));
  EXPECT_EQ(Get(foe, AttributeKey::PhysicalAttack), attack);
  Apply(Ice, foe);
  EXPECT_LT(Get(foe, AttributeKey::PhysicalAttack), attack);
  // Two layers slow and weaken but block nothing; the third freezes.
  EXPECT_FALSE(buffs.ConsumeBlockingAction());
  Apply(Ice, foe);
  EXPECT_EQ(Tip(Ice, foe), "冻结");
  EXPECT_TRUE(buffs.ConsumeBlockingAction());
  // Freezing costs one action. Consuming it drops the status back to its first layer, which gives
  // the attack back but keeps the fighter slow.
  EXPECT_FALSE(buffs.ConsumeBlockingAction());
  EXPECT_EQ(Tip(Ice, foe), "寒冷");
  EXPECT_EQ(Get(foe, AttributeKey::PhysicalAttack), attack);
  NextRound(), NextRound();
  EXPECT_LT(Get(foe, AttributeKey::Speed), speed);
  NextRound();
  EXPECT_EQ(Get(foe, AttributeKey::Speed), speed);

  foe->Data()->isBoss = true;
  // A boss stiffens instead of freezing, so even a fourth layer costs it no action.
  for (int i = 0; i < 4; ++i) Apply(Ice, foe);
  EXPECT_EQ(Tip(Ice, foe), "僵硬");
  EXPECT_EQ(buffs.ConsumeAllBlockingActions(), 0);
}

TEST_F(StatusesTest, ElectricityBuildsUpAndBurstsOverTheSide) {
  std::string losses;
  for (int i = 0; i < 5; ++i) {
    const int before = Hp(foe);
    Apply(Electric, foe, hero);
    losses += ToText(before - Hp(foe)) + " ";
  }
  // The losses as each of the five layers is added; the first one does no harm.
  EXPECT_EQ(losses, "0 20 20 80 100 ");
  Apply(Electric, friendOfFoe), Apply(Electric, friendOfFoe);
  // The HP are filled up again so that only the burst of the sixth layer is measured: 400 for the
  // foe, 120 for its friend, who is a boss with two layers.
  foe->BattleAttributes().SetHp(1000);
  friendOfFoe->BattleAttributes().SetHp(1000);
  friendOfFoe->Data()->isBoss = true;
  Apply(Electric, hero);
  Apply(Electric, foe);
  EXPECT_EQ(Hp(foe), 600);
  EXPECT_EQ(Hp(friendOfFoe), 880);
  EXPECT_EQ(Status(Electric, foe), nullptr);
  EXPECT_EQ(Status(Electric, friendOfFoe), nullptr);
  EXPECT_NE(Status(Electric, hero), nullptr) << "the other side's stays";
  NextRound();
  EXPECT_EQ(Status(Electric, hero), nullptr) << "a layer goes each round";
}

TEST_F(StatusesTest, ABurstThatKillsGoesOn) {
  for (int i = 0; i < 5; ++i) Apply(Electric, foe, hero);
  // With 1 HP the foe dies of its own burst, and its friend must still be hit.
  foe->BattleAttributes().SetHp(1);
  Apply(Electric, foe);
  EXPECT_FALSE(foe->IsAlive());
  EXPECT_EQ(Hp(friendOfFoe), 820);
}

TEST_F(StatusesTest, WoodEntanglesUntilAnActionIsLost) {
  Set(foe, AttributeKey::Luck, 100);
  const auto luck = [&] { return Get(foe, AttributeKey::Luck); };
  // Each layer costs 5 luck, so six leave 70, and from the fourth on the fighter's element is
  // Wood.
  for (int layer = 1; layer <= 6; ++layer) {
    Apply(Wood, foe);
    EXPECT_EQ(luck(), 100 - 5 * layer);
    EXPECT_EQ(foe->Data()->GetElement(), layer >= 4 ? Wood : None);
  }
  EXPECT_EQ(Tip(Wood, foe), "繁茂");
  // The seventh layer turns the status over: the luck comes back, the tenacity goes, and an action
  // is lost each round until the status is no longer renewed.
  Apply(Wood, foe);
  EXPECT_EQ(Tip(Wood, foe), "森罗");
  EXPECT_EQ(luck(), 100);
  EXPECT_EQ(Get(foe, AttributeKey::Tenacity), 0);
  NextRound();
  EXPECT_TRUE(foe->TryConsumeBlockingAction());
  Apply(Wood, foe);
  NextRound();
  EXPECT_TRUE(foe->TryConsumeBlockingAction()) << "sustained for another turn";
  NextRound();
  EXPECT_EQ(Status(Wood, foe), nullptr);
  EXPECT_EQ(foe->Data()->GetElement(), None);
  EXPECT_EQ(Get(foe, AttributeKey::Tenacity), 100);

  foe->Data()->isBoss = true;
  // A boss stays at six layers, as its luck of 70 shows, and loses a single action.
  for (int i = 0; i < 9; ++i) Apply(Wood, foe);
  EXPECT_EQ(luck(), 70);
  EXPECT_EQ(foe->GetBuffController().ConsumeAllBlockingActions(), 1);
  NextRound();
  EXPECT_EQ(Status(Wood, foe), nullptr);
}

// A lower maximum only hides HP, whether it sinks onto them or not.
TEST_F(StatusesTest, WoodTakesNoHpAndGivesNone) {
  const struct {
    // Six layers lower the maximum from 1000 to 906. With 950 HP, 44 are hidden: damage of 100
    // leaves 806, and afterwards the 44 return to make 850. With 500 nothing is hidden, so HP
    // raised to 906 stay there. Who dies gets nothing back.
    int hp, change;  // before the status; while it is at its height
    int lowest, after;
  } cases[] = {{1000, 0, 906, 1000},   {950, 0, 906, 950},   {500, 0, 500, 500}, {950, -100, 806, 850},
               {1000, -100, 806, 900}, {500, 600, 906, 906}, {950, -1000, 0, 0}};
  for (const auto& c : cases)
    for (const bool isSylvan : {false, true}) {  // the last layer gives the maximum back before the status ends
      const std::string which = Format("{0} HP, {1}, {2}", c.hp, c.change, isSylvan);
      foe->BattleAttributes().SetHp(c.hp);
      for (int layer = 1; layer <= 6; ++layer) {
        Apply(Wood, foe);
        EXPECT_EQ(Hp(foe), std::min(c.hp, Get(foe, AttributeKey::MaxHp))) << which;
      }
      // The rise is set directly and is cut off at the lowered maximum: 500 + 600 becomes 906.
      c.change < 0 ? foe->TakeDamage(-c.change) : foe->BattleAttributes().SetHp(Hp(foe) + c.change);
      EXPECT_EQ(Hp(foe), c.lowest) << which;
      // The seventh layer must already bring the hidden HP back, and removing the status
      // afterwards must not add them twice.
      if (isSylvan && foe->IsAlive()) {
        Apply(Wood, foe);
        EXPECT_EQ(Hp(foe), c.after) << which;
      }
      foe->GetBuffController().RemoveAllBuffs();
      EXPECT_EQ(Hp(foe), c.after) << which;
    }
}

// The first change ends before the second: still, the element of the beginning comes back.
TEST_F(StatusesTest, ElementsComeBackInWhateverOrderTheirChangesEnd) {
  for (const bool firstEndsFirst : {true, false}) {
    foe->Data()->SetElement(Light);
    // One round or five: the transformation ends either before Wood does or after it.
    Give(foe, BuffId::ElementTransform, firstEndsFirst ? 1 : 5, "Electric");
    // Four layers are the fewest that change the element.
    for (int i = 0; i < 4; ++i) Apply(Wood, foe);
    EXPECT_EQ(foe->Data()->GetElement(), Wood);
    NextRound();
    if (firstEndsFirst) EXPECT_EQ(foe->Data()->GetElement(), Wood);
    NextRound(), NextRound();
    // Once Wood ends, the element is that of the change still running, or else the one from the
    // beginning.
    EXPECT_EQ(foe->Data()->GetElement(), firstEndsFirst ? Light : Electric);
    foe->GetBuffController().RemoveAllBuffs();
    EXPECT_EQ(foe->Data()->GetElement(), Light);
  }
}

}  // namespace
}  // namespace sixfold
