// What floats over the fighters: buff icons, health bars, numbers.
#include <gtest/gtest.h>

#include <map>

#include "battle_ui/BattleScreen.h"
#include "engine/ui/Graphic.h"
#include "support/Allocations.h"

namespace sixfold {
namespace {

class OverlaysTest : public testing::Test {
 protected:
  // Gives the active children in child order. Being active is not the same as being visible: a
  // floating text that waits for its turn is active with an alpha of 0, so tests of those look at
  // the alpha as well.
  std::vector<Node*> Shown(const char* overlay) {
    std::vector<Node*> shown;
    for (Node* child : game.Find(overlay)->Children())
      if (child->Active()) shown.push_back(child);
    return shown;
  }
  BattleScreen screen;
  // Declared after the screen, because it refers to the game inside it.
  TestGame& game = screen.game;
};

TEST_F(OverlaysTest, BuffIconsStandInARowBelowTheFighter) {
  Enemy* wolf = screen.AddEnemy("Wolf");
  game.Frame();
  const Rect body = wolf->GetSpriteRenderer()->Bounds();
  for (const BuffId id : {BuffId::AddAttack, BuffId::AddDefense, BuffId::AddSpeed})
    wolf->GetBuffController().AddBuff(id, wolf, wolf, 2, "30%");
  // No frame has run since the buffs were added, so the icons must already be in place.
  const std::vector<Node*> icons = Shown("BuffIcons");
  ASSERT_EQ(icons.size(), 3u);
  const Vec2 middle = Screen::FromWorld({body.Center().x, body.y}) + Vec2{0, -60};
  for (size_t i = 0; i < 3; ++i) {  // the newest is drawn first
    // Three icons, 72 apart, stand at +72, 0 and -72 from the middle, so the first child is the
    // rightmost.
    EXPECT_NEAR(icons[i]->AnchoredPosition().x, middle.x + 72 * (1 - float(i)), 0.1f);
    EXPECT_NEAR(icons[i]->AnchoredPosition().y, middle.y, 0.1f);
  }
  EXPECT_EQ(icons[0]->GetBelow<Text>(Node::Search::Active), nullptr) << "these don't stack";

  wolf->Character::TakeDamage(100000);
  game.Frame();
  EXPECT_TRUE(Shown("BuffIcons").empty());
}

TEST_F(OverlaysTest, ALongRowOfBuffIconsStaysWithinItsCard) {
  Ally* mage = screen.AddAlly("InternMage");
  screen.ShowParty();
  // At a step of 72, as in the row of three, the outer centres of eight icons would be 7 * 72 =
  // 504 apart. Here the outer edges are held to the card's edges instead.
  for (const BuffId id : {BuffId::AddAttack, BuffId::AddDefense, BuffId::AddSpeed, BuffId::AddCrit,
                          BuffId::AddCritDamage, BuffId::AddDamageBonus, BuffId::ReduceAttack, BuffId::ReduceSpeed})
    mage->GetBuffController().AddBuff(id, mage, mage, 2, "30");
  game.Frame();
  const std::vector<Node*> icons = Shown("BuffIcons");
  ASSERT_EQ(icons.size(), 8u);
  const Rect card = Screen::Bounds(mage->FindCell()->GetNode());
  EXPECT_NEAR(Screen::Bounds(*icons.back()).x, card.x, 5);
  EXPECT_NEAR(Screen::Bounds(*icons.front()).Right(), card.Right(), 5);
}

TEST_F(OverlaysTest, HealthBarsFollowAndStayOnTheScreen) {
  Enemy* wolf = screen.AddEnemy("Wolf");
  wolf->Data()->SetElement(ElementType::Wood);
  UIManager::ShowEnemyHpBar(wolf);
  // A second request for the same enemy must reuse its bar, not add one.
  UIManager::ShowEnemyHpBar(wolf);
  ASSERT_EQ(Shown("EnemyHpBars").size(), 1u);
  const Node* bar = Shown("EnemyHpBars")[0];
  EXPECT_EQ(game.TextOf("CelEnemyHp/Info"), "Lv.5 灰狼 <color=#97FF95>木</color>");
  const float top = Screen::FromWorld({0, wolf->GetSpriteRenderer()->Bounds().Top()}).y;
  EXPECT_NEAR(bar->AnchoredPosition().y, top + 24, 0.1f);

  // The bar is not requested again: it has to pick up the new element by the next frame.
  wolf->Data()->SetElement(ElementType::Fire);
  game.Frame();
  EXPECT_EQ(game.TextOf("CelEnemyHp/Info"), "Lv.5 灰狼 <color=#FF8943>火</color>");

  // Far above the visible field. The bar must stop at 1266 and not follow the wolf out of sight.
  wolf->GetNode().SetWorldPosition({0, 13});
  game.Frame();
  EXPECT_NEAR(bar->AnchoredPosition().y, 1400 - 30 - 32 - 72, 0.1f);

  wolf->Character::TakeDamage(100000);
  game.Frame();
  EXPECT_TRUE(Shown("EnemyHpBars").empty());
}

TEST_F(OverlaysTest, AnEnemysNameStaysOnTheScreen) {
  Enemy* treant = screen.AddEnemy("AncientTreant", 100);
  UIManager::ShowEnemyHpBar(treant);
  for (const float side : {-1.f, 1.f}) {
    treant->GetNode().SetWorldPosition({side * 5.5f, 0});
    game.Frame();
    const Node* info = game.Find("CelEnemyHp/Info");
    const float middle = Screen::Bounds(*info).Center().x;
    // Multiplying by the side mirrors the left case onto the right, so one formula measures the
    // outer edge. A name 200 wide centred at -520 gives 520 + 100 = 620. The lower bound below
    // shows that the name was really pushed against the limit.
    const float edge = middle * side + info->Get<Text>()->PreferredWidth() / 2;
    EXPECT_LE(edge, 630);
    EXPECT_GT(edge, 600);
  }
}

TEST_F(OverlaysTest, TextsForOneSpotFollowEachOther) {
  const auto seen = [&](double after) {
    game.Run(after);
    int count = 0;
    for (const Node* text : Shown("FloatingTexts")) count += text->Get<Text>()->Alpha() > 0;
    return count;
  };
  for (const char* text : {"1", "2", "3"}) UIManager::ShowFloatingText({0, 0}, text);
  UIManager::ShowFloatingText({2, 0}, "elsewhere");
  // "1" and "elsewhere" show at once since their spots differ. "2" has joined by 0.3 seconds and
  // "3" by 0.5, while the earlier ones are still visible.
  EXPECT_EQ(seen(0.1), 2);
  EXPECT_EQ(seen(0.2), 3);
  EXPECT_EQ(seen(0.2), 4);
  for (int i = 0; i < 4; ++i) UIManager::ShowFloatingText({float(i), 3}, "more than the pool holds");
  // The four earlier texts and the four new ones are all active, whether or not they are visible
  // yet.
  EXPECT_EQ(Shown("FloatingTexts").size(), 8u);
  EXPECT_EQ(seen(2), 0);
  EXPECT_TRUE(Shown("FloatingTexts").empty());
  for (const char* text : {"over", "with the fight"}) UIManager::ShowFloatingText({0, 0}, text);
  // No time passes before this, so it has to remove the text still waiting as well as the one
  // ahead of it.
  UIManager::ClearFloatingTexts();
  EXPECT_TRUE(Shown("FloatingTexts").empty());
}

TEST_F(OverlaysTest, AListOfWordsLeavesTimeToReadAndLetsWhatHappensGoAhead) {
  const auto seen = [&](double after) {
    game.Run(after);
    std::vector<std::string> texts;
    for (const Node* node : Shown("FloatingTexts"))
      if (node->Get<Text>()->Alpha() > 0) texts.push_back(node->Get<Text>()->GetText());
    return Join(texts, " ");
  };
  for (const char* assist : {"A", "B", "C"}) UIManager::ShowFloatingText({0, 0}, assist);
  // Letters hold their spot longer than the digits in the test above: there the second text was
  // visible after 0.3 seconds, here B is still waiting after 0.35.
  EXPECT_EQ(seen(0.35), "A");
  UIManager::ShowFloatingText({0, 0}, "skill");
  // "skill" was requested after C and yet is visible before it. The words are joined in child
  // order, not in the order of their appearance.
  EXPECT_EQ(seen(0.4), "A B skill");
  EXPECT_EQ(seen(0.4), "B C skill");
}

TEST_F(OverlaysTest, NoTextCoversAnother) {
  UIManager::ShowDamageFloatingText({0, 0}, 128, ElementType::Fire, true, {0, 80});
  UIManager::ShowFloatingText({0, 0}, "灼烧", Vec2{0, 80});
  UIManager::ShowSpFloatingText({0, 0}, "SP +20", {0, 30});  // another spot: it does not wait
  UIManager::ShowHealFloatingText({0.5f, 0}, "+88", {0, 130});
  for (int frame = 0; frame < 70; ++frame) {
    game.Frame();
    // Sorted by height, so the loop below goes from the lowest text up. Two texts at the same
    // height would share one entry, which the comparison with the count catches. The horizontal
    // place is ignored, so texts side by side must keep apart in height too.
    std::map<float, float> sizeAtHeight;
    size_t seen = 0;
    for (const Node* node : Shown("FloatingTexts")) {
      const Text* text = node->Get<Text>();
      if (text->Alpha() <= 0) continue;
      // The wobble shifts a text away from its anchored position, so both are added to get the
      // height it has in this frame.
      sizeAtHeight[node->AnchoredPosition().y + node->wobble.position.y] = text->Style().size;
      ++seen;
    }
    ASSERT_EQ(sizeAtHeight.size(), seen);
    float top = -1000;
    for (const auto& [y, size] : sizeAtHeight) {
      // A text reaches half its size up and down. One of size 40 at 100 ends at 120, so a next one
      // of size 30 must be at 135 or higher.
      ASSERT_GE(y - size / 2, top) << "in frame " << frame;
      top = y + size / 2;
    }
  }
}

TEST_F(OverlaysTest, WaitingForThePlayerAllocatesNothing) {
  Ally* mage = screen.AddAlly("InternMage");
  Enemy* wolf = screen.AddEnemy("Wolf");
  screen.ShowParty();
  UIManager::ShowEnemyHpBar(wolf);
  // The casts give both entries one type, without which the braced list could not be deduced.
  for (Character* fighter : {static_cast<Character*>(mage), static_cast<Character*>(wolf)})
    fighter->GetBuffController().AddBuff(BuffId::AddAttack, fighter, fighter, 2, "30%");
  mage->TakeTurn();
  // Lets whatever the start of the turn sets off settle first. The second after it must leave the
  // allocation count unchanged, with the cards, a health bar and buff icons on the screen.
  game.Run(2);
  const int64_t before = Allocations();
  game.Run(1);
  EXPECT_EQ(Allocations(), before);
}

}  // namespace
}  // namespace sixfold
