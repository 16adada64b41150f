// Soul gems in the real battle scene: each six-gem set acts and says so, and a boss leaves a gem.
#include <gtest/gtest.h>

#include "battle/BattleScene.h"
#include "battle/BattleSettings.h"
#include "battle_ui/PnlWin.h"
#include "engine/ui/Graphic.h"
#include "shell/UIManager.h"
#include "soulgem/SoulGemSetSystem.h"
#include "support/Encounter.h"
#include "support/Gems.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

using enum ElementType;

// The constructor starts a game at the title, clears level 5 and adds one hero. A test may dress
// the hero, then Fight puts that hero alone against one enemy and enters battle with auto battle
// on, so nothing has to be pressed. The outcome is found by polling the screen for words or a
// panel.
class SoulGemBattleJourney : public testing::TestWithParam<ElementType> {
 protected:
  SoulGemBattleJourney() {
    EXPECT_TRUE(game.WaitForScene("Title"));
    Player().MarkLevelCleared("5");
    hero = Player().AddServant("InternMage", 30);
  }
  void Fight(const EnemySpawn& enemy) {
    DataManager::GetExploreData().InitTeam({hero->uid});
    ASSERT_TRUE(StepOntoEnemies({enemy}));
    BattleSettings::SetAutoBattle(true);
    GameManager::SwitchScene("Battle");
    // Both the scene and its enemies are awaited, because TheSetActs takes GetEnemies()[0] right
    // afterwards.
    ASSERT_TRUE(game.WaitFor([] { return BattleScene::Current() && !BattleScene::Current()->GetEnemies().empty(); }));
  }
  static bool IsFloating(const std::string& words) {
    const auto texts = UIManager::CanvasOf(CanvasEnum::Top)->GetAllBelow<Text>(Node::Search::Active);
    // The whole text must match, so a set name inside a longer line does not count.
    return std::ranges::any_of(texts, [&](const Text* text) { return text->GetText() == words; });
  }
  TestGame game;
  std::shared_ptr<Servant> hero;
};

TEST_P(SoulGemBattleJourney, TheSetActs) {
  const ElementType set = GetParam();
  for (int slot = 0; slot < kSoulGemSlots; ++slot) WearGem(*hero, {.slot = slot, .element = set});
  Fight({"Mouse", set == Light ? 100 : 15, set == Light ? 6 : 0});
  const Ref<Character> foe = BattleScene::Current()->GetEnemies()[0];
  if (set == None) foe->BattleAttributes().SetHp(foe->BattleAttributes().MaxHp() / 4);
  if (set == Wood) {  // it must outlast the hero's turn
    foe->BattleAttributes().SetMaxHp(100000);
    foe->BattleAttributes().SetHp(100000);
  }
  const auto acted = [&] {
    // Runs at each poll and puts the status back once it is missing. The foe may be gone or dead
    // by then, hence the checks before its buffs are touched.
    if (set == Electric && foe && foe->IsAlive() && !foe->GetBuffController().HasBuff(BuffId::ElectricStatus))
      foe->GetBuffController().AddBuff(BuffId::ElectricStatus, foe.Get(), nullptr, 1);  // it wears off every round
    return IsFloating(SoulGemSetSystem::GetSixSetName(set));
  };
  EXPECT_TRUE(game.WaitFor(acted, 120));
  game.Run(0.15);
  game.Picture(Format("GemsSet{0}", ToName(set)));
}

INSTANTIATE_TEST_SUITE_P(Elements, SoulGemBattleJourney, testing::Values(None, Fire, Ice, Wood, Electric, Light, Dark),
                         [](const auto& info) { return std::string(ToName(info.param)); });

// TEST_F on a parameterized fixture runs once and without a parameter, so it must not call
// GetParam.
TEST_F(SoulGemBattleJourney, ABossLeavesAGemOfItsTier) {
  hero->SetLevelAndExp(100, 0);
  Fight({"BossPrologueMonster", 10, 0});
  ASSERT_TRUE(game.WaitFor([] { return UIManager::FetchPanel<PnlWin>(); }, 120));
  // No gem was given in this test, so a count of one means that the boss left it.
  ASSERT_EQ(Player().soulGems.size(), 1u);
  EXPECT_EQ(Player().soulGems[0]->StarCap, 2);
  EXPECT_EQ(Player().soulGems[0]->Level, 0);
}

}  // namespace
}  // namespace sixfold
