/*
 * Opens the level-up panel with given choices and checks how the cards come in, which taps count
 * and what a pick changes. The tests run the clock to chosen moments of the entrance and tap
 * there. Picks arrive in picks as indices from 0, while the cards are named from 1.
 */
#include "engine/ui/Graphic.h"
#include "shell/UIManager.h"
#include "slime/SlimeTest.h"
#include "slime/screens/PnlSlimeLevelUp.h"

namespace sixfold {
namespace {

class SlimeLevelUpPanel : public SlimeTest {
 protected:
  void Show(std::vector<LevelUpChoice> choices) {
    PnlSlimeLevelUp* panel = UIManager::OpenPanel<PnlSlimeLevelUp>().Result().Get();
    panel->SetSlime("BlueSlime");
    panel->Show("寒冰史莱姆", 7, std::move(choices), [this](int index) {
      // The panel must already be gone when the pick is reported, so that whoever hears it can
      // open the next one.
      EXPECT_EQ(game.Find("PnlSlimeLevelUp"), nullptr);
      picks.push_back(index);
    });
  }
  void TapCard(const char* name) { game.Tap(Screen::Bounds(*game.Find(name)).Center()); }

  std::vector<int> picks;
};

TEST_F(SlimeLevelUpPanel, CardsEnterByRarityAndOnlyTheFirstPickAfterThatCounts) {
  Show({{AttributeKey::Strength, SoulGemRarity::White, 3},
        {AttributeKey::Luck, SoulGemRarity::Purple, 5},
        {AttributeKey::Agility, SoulGemRarity::Red, 7}});
  game.Run(0.55);
  game.Picture("SlimeLevelUpEntering");
  EXPECT_FALSE(game.Find("ImgFlash"));
  game.Run(0.28);
  game.Picture("SlimeLevelUpFlash");
  EXPECT_TRUE(game.Find("ImgFlash"));
  game.Run(0.3);
  // About 1.13 s after opening, this tap comes too early and must be lost. If it counted, picks
  // would begin with 0.
  TapCard("Choice1");
  game.Run(0.5);
  game.Picture("SlimeLevelUp");
  EXPECT_FALSE(game.Find("ImgFlash"));
  // The lowest rarity carries no name on its card.
  EXPECT_EQ(game.TextOf("Choice1/TxtRarity"), "");
  EXPECT_EQ(game.TextOf("Choice2/TxtRarity") + game.TextOf("Choice2/TxtAttr") + game.TextOf("Choice2/TxtValue"),
            "史诗幸运+5");
  EXPECT_FALSE(game.Find("Choice2/ImgStarburst"));
  EXPECT_TRUE(game.Find("Choice3/ImgStarburst"));

  TapCard("Choice2");
  // A second card tapped right after the first pick changes nothing: the only entry is 1, for
  // Choice2.
  TapCard("Choice3");
  game.Run(0.1);
  game.Picture("SlimeLevelUpPicked");
  game.Run(1);
  EXPECT_THAT(picks, testing::ElementsAre(1));
}

TEST_F(SlimeLevelUpPanel, MissingCardsAreHiddenAndGoldDoesNotFlash) {
  Show({{AttributeKey::Tenacity, SoulGemRarity::Gold, 5}, {AttributeKey::Intelligence, SoulGemRarity::Green, 4}});
  // The wait has to run out. Of the rarities tried here the red card brings the flash, and a gold
  // one has only the starburst.
  EXPECT_FALSE(game.WaitFor([&] { return game.Find("ImgFlash"); }, 1.5));
  game.Picture("SlimeLevelUpTwo");
  EXPECT_TRUE(game.Find("Choice1/ImgStarburst"));
  EXPECT_FALSE(game.Find("Choice3"));
}

// They come after a fight, when the player taps for the next step.
TEST_F(SlimeLevelUpPanel, NoCardIsPickedUnread) {
  for (const Vec2 at : {Vec2{-400, -270}, Vec2{0, -270}, Vec2{400, -20}, Vec2{0, -600}}) {
    const auto tap = [&] { game.Tap(at), game.Run(0.25); };
    // Two taps before the panel opens and seven after it, each 0.25 s apart, stand for a player
    // who is still tapping his way on. None of them may pick a card, although the seven last 1.75
    // s together.
    for (int taps = 0; taps < 2; ++taps) tap();
    Show(std::vector(3, LevelUpChoice{AttributeKey::Luck, SoulGemRarity::White, 3}));
    for (int taps = 0; taps < 7; ++taps) tap();
    EXPECT_THAT(picks, testing::IsEmpty());
    // With the 0.25 s after the last tap this makes 0.55 s without a touch, and then the very next
    // tap has to count.
    game.Run(0.3);
    tap();
    EXPECT_EQ(picks.size(), 1u) << "a card that was seen hears the first tap";
    picks.clear();
    game.Run(0.5);
  }
}

TEST_F(SlimeLevelUpPanel, APickThatRaisesTheRankSaysSo) {
  NewRun({"Slime"});
  // The task is kept and stays open until a card is picked; the bonus and the message are checked
  // only when it is done.
  const Task<> pick = Slimes::ShowLevelUpChoiceAndApply("Slime", 2, {{AttributeKey::Luck, SoulGemRarity::Blue, 12}});
  game.Run(1.5);
  game.Press("Choice1");
  ASSERT_TRUE(game.WaitFor([&] { return pick.Done(); }));
  EXPECT_EQ(Data().CurrentRun()->TeamStates["Slime"].GetAptitudeBonus(AttributeKey::Luck), 12);
  EXPECT_EQ(game.TextOf("TxtTellMe"), "史莱姆 资质提升，阶级认证至 +1！");
}

}  // namespace
}  // namespace sixfold
