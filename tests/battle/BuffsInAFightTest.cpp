// Buffs and assists in a real fight: what the cards show, and what swaps do.
#include <gtest/gtest.h>

#include "battle/BattleScene.h"
#include "battle_ui/CelBattle.h"
#include "battle_ui/InstructionController.h"
#include "battle_ui/PnlBattle.h"
#include "data/CurrentPlayer.h"
#include "data/Servant.h"
#include "engine/ui/Controls.h"
#include "shell/UIManager.h"
#include "support/Encounter.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

// The fixture plays a whole game up to the first choice of a skill, so the tests can press buttons
// and read cards. The knight begins in slot 0 with the wolf against him.
class BuffsInAFightTest : public testing::Test {
 protected:
  BuffsInAFightTest() {
    Node::Create("GameManager")->Add<GameManager>()->SetEnabled(false);  // it would go on to the title
    DataManager::InitData();
    TestGame::MarkTutorialDone();
    std::vector<std::string> uids;
    for (const char* id : {"HeavyKnight", "InternMage", "Boar"}) uids.push_back(Player().AddServant(id, 20)->UID());
    // The insertion moves the boar from index 2 to index 3, while the knight keeps index 0 and the
    // mage index 1.
    uids.insert(uids.begin() + 2, "");  // the boar stands behind the knight and raises his maximum
    DataManager::GetExploreData().InitTeam(uids);
    // A constructor cannot use the ASSERT macros, because they return. A failure here is therefore
    // reported while the rest of the setup still runs.
    EXPECT_TRUE(StepOntoEnemies({{"Wolf", 1, 0}}));
    GameManager::SwitchScene("Battle");
    EXPECT_TRUE(game.WaitForScene("Battle"));
    // The scene alone is not enough. The controller may not exist in the first frames, so the
    // pointer is checked before it is asked whether it shows.
    EXPECT_TRUE(game.WaitFor([] {
      const auto* skills = World::Get().FindFirst<InstructionController>();
      return skills && skills->IsShowing();
    }));
    // Taken only now, because the fighters come from the running battle scene. Both pointers are
    // borrowed from it.
    knight = Scene().GetAllies()[0]->AsAlly();
    wolf = Scene().GetEnemies()[0].Get();
  }
  static BattleScene& Scene() { return *BattleScene::Current(); }
  static void Give(Character* to, BuffId id, std::string_view param = {}) {
    to->GetBuffController().AddBuff(id, to, nullptr, 3, param);
  }
  // Runs one frame first, so that a text asked for just before can appear, then looks for exactly
  // these words among the active texts of the top canvas.
  bool IsFloating(std::string_view words) {
    game.Frame();
    const auto texts = UIManager::CanvasOf(CanvasEnum::Top)->GetAllBelow<Text>(Node::Search::Active);
    return std::ranges::any_of(texts, [&](const Text* text) { return text->GetText() == words; });
  }

  TestGame game{TestGame::Start::Empty};
  Ally* knight;
  Character* wolf;
};

TEST_F(BuffsInAFightTest, ChainsFollowTheirBearerToAnotherCard) {
  Give(knight, BuffId::SuffocateBind, "20");
  // Looked up once, before the swaps: this very node has to move along with the knight.
  const Node* chains = knight->GetNode().Find("ChainTieUp");
  ASSERT_TRUE(chains);
  game.Press("BtnSwap");
  // The knight goes from slot 0 to 1 and then from 1 to 2. Each swap presses the card he stands on
  // and then the next one.
  for (const int slot : {1, 2}) {
    for (const int picked : {slot - 1, slot}) {
      game.Press(&UIManager::FetchPanel<PnlBattle>()->GetSlotCell(picked)->GetNode());
      game.Run(1);
    }
    game.Picture(Format("ChainsOnCard{0}", slot));
    // Checked before the distance, which would say little if the knight had not reached the new
    // card.
    EXPECT_EQ(knight->FindCell(), UIManager::FetchPanel<PnlBattle>()->GetSlotCell(slot));
    EXPECT_LT((chains->WorldPosition() - knight->FindCell()->EffectAnchorPosition()).Length(), 0.01f);
  }
}

TEST_F(BuffsInAFightTest, AFallenAllysCardShowsHerOwnMaximum) {
  // Read before the buff raises it. The blow is far larger than the raised maximum, so he falls,
  // and the card must then show this number again.
  const int maxHp = knight->BattleAttributes().MaxHp();
  Give(knight, BuffId::AddMaxHp, "50%");
  knight->TakeDamage(100'000);
  EXPECT_EQ(knight->FindCell()->GetNode().FindDescendant("TxtHp")->Get<Text>()->GetText(), Format("0 / {0}", maxHp));
}

TEST_F(BuffsInAFightTest, ABossIsSaidToLoseActionsOnlyIfItDoes) {
  wolf->Data()->isBoss = true;
  // With one action nothing can be taken, so no words may appear; with two, one is lost. The
  // silent case comes first, so no text left over from the other can be mistaken for its own.
  for (const int actions : {1, 2}) {
    wolf->Data()->actionCount = actions;
    Give(wolf, BuffId::Paralysis);
    EXPECT_EQ(wolf->ResolveTurnActions(), 1);
    EXPECT_EQ(IsFloating("行动次数减少"), actions == 2);
  }
}

TEST_F(BuffsInAFightTest, SwappingToAndFroHealsNobody) {
  CharacterAttributes& battle = knight->BattleAttributes();
  const int maxHp = battle.MaxHp();
  // 119 is the knight's maximum without the boar's assist. Hp above it is cut while he is away and
  // given back on his return, so maxHp - 3 comes back as maxHp - 3 and not as the full maximum. Hp
  // of 119 or less never changes.
  const struct {
    int hp, away, back;  // before, without and again with the assist
  } cases[] = {{maxHp, 119, maxHp}, {maxHp - 3, 119, maxHp - 3}, {119, 119, 119}, {50, 50, 50}};
  for (const auto& c : cases) {
    battle.SetHp(c.hp);
    // Slot 1 is out of the assist's reach; the same call again brings the knight back to slot 0.
    Scene().SwapInBattle(0, 1);
    EXPECT_EQ(battle.hp, c.away);
    Scene().SwapInBattle(0, 1);
    EXPECT_EQ(battle.hp, c.back);
  }
  // Here he is filled up while away, to 119 of 119. Unlike the row that left with 119 and returned
  // with 119, he now returns at the full raised maximum.
  Scene().SwapInBattle(0, 1);
  battle.SetHp(battle.MaxHp());
  Scene().SwapInBattle(0, 1);
  EXPECT_EQ(battle.hp, maxHp) << "healed to the full meanwhile";
}

}  // namespace
}  // namespace sixfold
