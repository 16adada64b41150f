/*
 * Opens tips through UIManager next to buttons made for the test and checks their text, their
 * place and what closes them. The skills and the item come from configs replaced for the test, so
 * the wording is known. Positions are worked out from the buttons' size of 100 × 100 and the
 * bubble's measured size.
 */
#include <gmock/gmock.h>

#include "data/CharacterAttributes.h"
#include "data/LootEntry.h"
#include "data/configs/CharacterConfig.h"
#include "data/configs/ConfigTables.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Controls.h"
#include "shell/UIManager.h"
#include "shell/screens/TipAttribute.h"
#include "shell/screens/TipSkill.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

class TipTest : public testing::Test {
 protected:
  // A button of 100 × 100 that shows a tip, or only counts.
  Node* Target(Vec2 at, std::function<void()> action = nullptr) {
    Node* node = Node::Create("Target", UIManager::CanvasOf(CanvasEnum::Normal));
    node->SetSize({100, 100});
    node->SetAnchoredPosition(at);
    node->Add<Image>();
    node->Add<Button>()->AddClick(node->Get<Image>(), [this, action] {
      ++clicks;
      if (action) action();
    });
    return node;
  }
  Node* Bubble(const std::string& tip) { return game.Find(tip + "/Bubble"); }  // none while it is hidden
  static Vec2 Middle(const Node& node) { return Screen::Bounds(node).Center(); }

  // Declared before game, so the replaced configs are in place when the game is built and are
  // taken away only after it has ended.
  ConfigOverride configs{{
      {"Assets/Configs/SkillConfigs/Test.json",
       R"([{"skillId": "Bite", "skillName": "撕咬", "description": "狠狠地咬一口。"}, {"skillId": "Tale", "description": ")" +
           Long() + R"("}])"},
      {"Assets/Configs/ItemConfigs/Test.json",
       R"({"itemId": "Potion", "description": "一口喝下，恢复一名同伴30%的生命。"})"},
  }};
  // 300 times seven characters make a text of 2100, enough for a bubble taller than the screen.
  static std::string Long() {
    std::string text;
    for (int i = 0; i < 300; ++i) text += "很久很久以前，";
    return text;
  }
  TestGame game{TestGame::Start::Empty};
  int clicks = 0;
};

TEST_F(TipTest, TheNextTapClosesItAndPressesWhatLiesBelow) {
  // Declared before it is assigned, because the click needs the node that Target has yet to
  // return; hence the capture by reference.
  Node* icon = nullptr;
  icon = Target({0, 0}, [&] { UIManager::ShowItemTip("Potion", icon); });
  game.Press(icon);
  game.Run(0.1);
  ASSERT_TRUE(Bubble("TipItem"));
  EXPECT_EQ(game.TextOf("TipItem/Bubble"), "一口喝下，恢复一名同伴30%的生命。");
  // The second button lies right under the bubble. The same tap has to close the tip and reach the
  // button, which makes two clicks with the one on the icon.
  Node* below = Target(Middle(*Bubble("TipItem")));
  game.Press(below);
  EXPECT_EQ(clicks, 2);
  EXPECT_FALSE(Bubble("TipItem"));

  UIManager::ShowItemTip("Potion", icon);
  // An item without a config closes the open tip; otherwise the text of the item before would
  // stay.
  UIManager::ShowItemTip("Nothing", icon);
  EXPECT_FALSE(Bubble("TipItem"));
  UIManager::ShowTextTip("三颗星", icon);
  UIManager::HideLootTip();
  EXPECT_FALSE(Bubble("TipLoot"));
}

TEST_F(TipTest, StandsWhereTheCallerWantsAndInsideTheScreen) {
  Node* icon = Target({0, 0});
  UIManager::ShowSkillTip("Bite", icon, TipAlign::Below, Vec2(0, 10));
  Node* bubble = Bubble("TipSkill");
  ASSERT_TRUE(bubble);
  const Vec2 size = bubble->Size();
  const auto at = [&] { return Middle(*bubble); };
  // Half the icon is 50 and the given distance 10, so the bubble's upper edge is at -60 and its
  // middle half its height lower.
  EXPECT_EQ(at(), Vec2(0, -60 - size.y / 2));
  UIManager::ShowSkillTip("Bite", icon);
  // 80 is half the icon and 30 from the template. The side and distance passed in the call before
  // must not stick to the bubble, which is used again.
  EXPECT_EQ(at(), Vec2(0, 80 + size.y / 2)) << "the template's own side and distance again";
  UIManager::ShowSkillTip("Bite", icon, TipAlign::AboveLeft);
  EXPECT_EQ(at(), Vec2(-50 - size.x / 2, 80 + size.y / 2));

  icon->SetAnchoredPosition({580, 0});
  UIManager::ShowSkillTip("Bite", icon, TipAlign::Right);
  // On the right the bubble would begin at the icon's edge, 580 + 50 = 630. It is pushed back
  // until its own right edge is at 622.
  EXPECT_FLOAT_EQ(at().x, 630 - 8 - size.x / 2);
  UIManager::ShowSkillTip("Tale", icon, TipAlign::Below, Vec2(0, 10));
  ASSERT_GT(bubble->Size().y, 2800);
  EXPECT_FLOAT_EQ(at().y, -60 - bubble->Size().y / 2) << "larger than the screen: not held inside";
}

TEST_F(TipTest, ShowsAttributesAndTheirSigns) {
  CharacterAttributes attributes;
  attributes.InitFromAptitude(1, {.Luck = 30, .MaxSp = 120, .DamageReduction = -5, .InitialSp = 30});
  attributes.AddModifier(AttributeKey::DamageBonus, ModifierSource::Buff, 12.5f, 0);
  attributes.AddElementBonusPercent(ElementType::Ice, ModifierSource::Buff, 7.25f);
  // A value above zero gets a plus, one below keeps its minus and 0 has no sign. 7.25 can be held
  // exactly by a float and becomes 7.3, so a half is rounded up and not to the even digit, which
  // would give 7.2.
  EXPECT_EQ(TipAttribute::BuildText(attributes),
            "能量  30/120\n暴击伤害  150%\n增伤率  +12.5%\n减伤率  -5%\n"
            "<color=#FFFFFF>无元素伤害</color>  0%\n<color=#FF8943>火元素伤害</color>  0%\n"
            "<color=#83DFFF>冰元素伤害</color>  +7.3%\n<color=#97FF95>木元素伤害</color>  0%\n"
            "<color=#FA73FF>雷元素伤害</color>  0%\n<color=#FEFFC3>光元素伤害</color>  0%\n"
            "<color=#673DFF>暗元素伤害</color>  0%");

  Node* icon = Target({-300, 200});
  UIManager::ShowAttributeTip(&attributes, icon);
  UIManager::ShowLootTip(LootEntry::Crystal(5), Target({300, -300}));
  UIManager::ShowSkillTip("Bite", Target({0, -900}));
  game.Frame();
  game.Picture("Tips");
  // Without attributes there is nothing to show, so the tip that is open is hidden.
  UIManager::ShowAttributeTip(nullptr, icon);
  EXPECT_FALSE(Bubble("TipAttribute"));
}

}  // namespace
}  // namespace sixfold
