// Choosing a level: what the wheel offers, what the panel tells about it, and the ways to leave.
#include "explore/screens/PnlLevelSelect.h"

#include <gmock/gmock.h>

#include "data/CharacterData.h"
#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/configs/ConfigTables.h"
#include "engine/ui/Canvas.h"
#include "explore/ExploreData.h"
#include "explore/screens/CelLevel.h"
#include "shell/UIManager.h"
#include "shell/ui/SnapWheel.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

using testing::ElementsAre;

// Tests the choice of a level in two ways: directly through the static functions that build the
// level ids and the drop kinds, and on the open panel through presses and turns of the wheel.
// Clear, the recorded stars and routes, and the level loaded last set up the player's progress,
// and Open must come after them where the panel is to show it. What is on offer is then read back
// from the nodes as short strings, so one comparison covers several of them at once.
struct PnlLevelSelectTest : testing::Test {
  void Clear(int lastLevel) {
    // Begins at 0 each time, so a later call with a higher level adds to the progress of an
    // earlier one.
    for (int level = 0; level <= lastLevel; ++level) player.MarkLevelCleared(ToText(level));
  }
  void Open() {
    panel = static_cast<PnlLevelSelect*>(UIManager::OpenNow("PnlLevelSelect"));
    panel->Open();
    game.Run(0.6);
  }
  // The number in the wheel's middle.
  std::string Selected() {
    // Recognises the chosen cell by its size, as the cells beside the middle are smaller. The
    // result is empty if no cell is that large.
    for (CelLevel* cell : panel->GetNode().GetAllBelow<CelLevel>())
      if (cell->GetNode().Scale().x > 1.19f) return cell->GetNode().Find("TxtNum")->Get<Text>()->GetText();
    return "";
  }
  TestGame game{TestGame::Start::Empty};
  // The comma makes sure that the data is set up before the reference to it is taken.
  PlayerData& player = (DataManager::InitData(), DataManager::GetPlayerData());
  ExploreData& explore = DataManager::GetExploreData();
  Ref<PnlLevelSelect> panel;
};

TEST_F(PnlLevelSelectTest, OffersWhatIsClearedAndTheNextOne) {
  const auto day = [] { return PnlLevelSelect::BuildLevelIds(false); };
  const auto night = [] { return PnlLevelSelect::BuildLevelIds(true); };
  EXPECT_THAT(day(), ElementsAre("0"));
  Clear(0);
  // Level 0 is offered only until it is cleared, and it has no night.
  EXPECT_THAT(day(), ElementsAre("1"));
  EXPECT_THAT(night(), ElementsAre());
  Clear(2);
  // By day the list goes one level beyond what is cleared, by night it ends with the last cleared
  // one: two cleared levels give days 1 to 3 and nights 1 and 2.
  EXPECT_THAT(day(), ElementsAre("1", "2", "3"));
  EXPECT_THAT(night(), ElementsAre("1N", "2N"));
  Clear(100);
  EXPECT_EQ(day().back(), "100") << "the last one that there is";
}

TEST_F(PnlLevelSelectTest, ListsDropsByTheirKind) {
  const ConfigOverride configs({{"Assets/Configs/CharacterConfigs/Test.json", R"([
    {"characterId": "Bat", "element": "Dark"}, {"characterId": "Imp", "element": "Fire"}])"}});
  ExploreMapData map = ExploreMapData::CreateEmpty(2, 2);
  EXPECT_THAT(PnlLevelSelect::BuildDropKinds(map), ElementsAre());
  ExploreRewardData chest;
  // The torch is in the chest twice but must be listed once, and without its number, as the zero
  // counts below show.
  for (const char* item : {"Torch", "HpPotionS", "Torch"}) chest.items.push_back({item, 2});
  map.SetTile(0, 0, ExploreTileData::CreateReward(chest));
  const LootEntry torch = LootEntry::Item("Torch", 0), potion = LootEntry::Item("HpPotionS", 0);
  EXPECT_THAT(PnlLevelSelect::BuildDropKinds(map), ElementsAre(torch, potion));
  // Nobody has no record among those above and adds no gem, and the second Bat adds no second one.
  // Gold appears along with the enemies. Fire stands before Dark although Bat's tile is filled in
  // first, so the gems do not follow the order of the tiles.
  map.SetTile(1, 0, ExploreTileData::CreateEnemyTile(ExploreTileType::Boss, {{"Nobody", 1, 0}, {"Bat", 1, 0}}));
  map.SetTile(1, 1, ExploreTileData::CreateEnemyTile(ExploreTileType::Enemy, {{"Imp", 1, 0}, {"Bat", 1, 0}}));
  EXPECT_THAT(PnlLevelSelect::BuildDropKinds(map),
              ElementsAre(LootEntry::Gold(0), LootEntry::SoulGemKind(ElementType::Fire),
                          LootEntry::SoulGemKind(ElementType::Dark), torch, potion));
}

TEST_F(PnlLevelSelectTest, ANewPlayerSetsOut) {
  Open();
  EXPECT_EQ(Selected(), "0");
  game.Press("BtnNightToggle");
  EXPECT_EQ(game.TextOf("TxtTellMe"), "通关关卡1后解锁黑夜模式");
  // A copy, since the slots are emptied to provoke the refusal and must be filled again for the
  // real start. The refused press must leave the current level as it was.
  const ExploreData::Party team = explore.GetSlots();
  explore.GetSlots() = {};
  game.Press("BtnGo");
  EXPECT_EQ(game.TextOf("TxtTellMe"), "前排没有角色，无法出发");
  EXPECT_EQ(explore.CurrentLevelId(), ExploreData::kTestLevelId);
  explore.GetSlots() = team;
  game.Press("BtnGo");
  EXPECT_EQ(explore.CurrentLevelId(), "0");
  const int switches = GameManager::SwitchCount();
  // Called directly, because the scene is already changing. The count was taken after the first
  // start, so a second switch would raise it.
  panel->OnBtnGoClick();
  EXPECT_EQ(GameManager::SwitchCount(), switches) << "once is enough";
  game.Run(0.7);
  EXPECT_FALSE(panel);
}

TEST_F(PnlLevelSelectTest, GoesOnWhereThePlayerWasByDayAndNight) {
  Clear(5);
  explore.LoadLevel("3N");
  Open();
  EXPECT_EQ(Selected(), "3");
  EXPECT_TRUE(game.Find("NightRuleRoot"));
  game.Press("BtnNightToggle");
  game.Frame();
  EXPECT_EQ(Selected(), "3");
  EXPECT_FALSE(game.Find("NightRuleRoot"));
  // An index far past the end stops at the last cell, which is 6: five cleared levels and the next
  // one.
  panel->GetNode().GetBelow<SnapWheel>()->SnapTo(99);
  game.Run(0.3);
  EXPECT_EQ(Selected(), "6");
  game.Press("BtnNightToggle");
  game.Frame();
  // Level 6 has no open night, so the selection cannot stay and falls back to the nearest end of
  // the list.
  EXPECT_EQ(Selected(), "5") << "the last night that is open";
}

TEST_F(PnlLevelSelectTest, TheNewestLevelHasADotUntilItIsTappedAndAFlagUntilItIsCleared) {
  Clear(2);
  explore.LoadLevel("2");
  // Strings together the numbers of the levels that show the mark: "3" means level 3 and no other,
  // an empty string means none.
  const auto with = [&](const char* mark) {
    std::string numbers;
    for (CelLevel* cell : panel->GetNode().GetAllBelow<CelLevel>())
      if (cell->GetNode().Find(mark)->Active()) numbers += cell->GetNode().Find("TxtNum")->Get<Text>()->GetText();
    return numbers;
  };
  const auto dots = [&] { return with("ImgRedDot"); };
  const auto paysFirstClear = [&] {
    return std::ranges::any_of(game.Find("RewardContainer")->GetAllBelow<Text>(),
                               [](Text* text) { return text->GetText() == "首通"; });
  };
  Open();
  EXPECT_FALSE(paysFirstClear());
  EXPECT_EQ(dots(), "3");
  EXPECT_EQ(with("NewFlag"), "3");
  // The list starts with level 1, so index 2 is level 3. Its width on the screen must equal its
  // own size, which means that the smaller scale of its cell does not shrink it.
  const Node* flag = panel->GetNode().GetAllBelow<CelLevel>()[2]->GetNode().Find("NewFlag");
  EXPECT_NEAR(Screen::Bounds(*flag).width, flag->Size().x, 0.1f) << "beside the middle cells are smaller";
  game.Picture("LevelSelectDot");
  game.Press(&panel->GetNode().GetAllBelow<CelLevel>()[1]->GetNode());
  EXPECT_EQ(dots(), "3") << "another one was tapped";
  game.Run(0.3);
  game.Press(&panel->GetNode().GetAllBelow<CelLevel>()[2]->GetNode());
  EXPECT_EQ(dots(), "");
  game.Run(0.3);
  EXPECT_TRUE(paysFirstClear());
  game.Picture("LevelSelectNewChosen");
  // The tap has to outlast the panel: the dot stays away after reopening, while the flag remains
  // because level 3 is still not cleared.
  panel->Close();
  Open();
  EXPECT_EQ(dots(), "");
  EXPECT_EQ(with("NewFlag"), "3");
  panel->Close();
  Clear(100);
  Open();
  EXPECT_EQ(with("NewFlag"), "");
}

TEST_F(PnlLevelSelectTest, SweepsAndIdleRunsNeedStars) {
  // Three levels for three cases: level 3 has full stars and a route, level 2 has the stars alone,
  // and level 1 has neither.
  Clear(3);
  player.RecordLevelStars("2", 7);
  player.RecordLevelStars("3", 7);
  // The content of the route does not matter here, so it is all zeros, with as many steps as the
  // map needs to reach its last row.
  player.RecordIdleRoute("3", std::vector<int>(size_t(ConfigManager::GetLevelConfig("3")->Map()->StepsToLastRow())));
  const auto ways = [&] {
    return std::string(game.Find("SweepToggleRoot") ? "sweep " : "") + (game.Find("IdleToggleRoot") ? "idle " : "") +
           game.TextOf("BtnGo");
  };
  const auto choose = [&](int index) {
    panel->GetNode().GetBelow<SnapWheel>()->SnapTo(index);
    game.Run(0.3);
  };
  explore.LoadLevel("3");
  Open();
  EXPECT_EQ(ways(), "sweep idle 出发");
  game.Press("SweepToggleRoot");
  EXPECT_EQ(ways(), "sweep idle 扫荡");
  game.Press("BtnGo");
  EXPECT_EQ(game.TextOf("TxtTellMe"), "扫荡券不足");
  // The two toggles exclude each other: switching to the idle run replaces the sweep on the start
  // button.
  game.Press("IdleToggleRoot");
  EXPECT_EQ(ways(), "sweep idle 挂机");
  // Level 2 has no route, so the idle toggle goes and the button falls back to a plain start.
  choose(1);
  EXPECT_EQ(ways(), "sweep 出发");
  choose(0);
  EXPECT_EQ(ways(), "出发");

  choose(2);
  // The choice was dropped when the wheel moved away, so it has to be made again. The start then
  // uses up the one ticket.
  game.Press("IdleToggleRoot");
  player.AddIdleTicket(1);
  game.Press("BtnGo");
  EXPECT_EQ(player.IdleTicket(), 0);
  EXPECT_TRUE(explore.IsIdleActive());
  EXPECT_EQ(explore.CurrentLevelId(), "3");
}

TEST_F(PnlLevelSelectTest, Looks) {
  Open();
  game.Picture("LevelSelectNew");
  panel->Close();
  Clear(11);
  player.RecordLevelStars("9", 7);
  player.RecordLevelStars("5", 3);
  Open();
  game.Picture("LevelSelect");
  // Index 8 is level 9, the one with all its stars; level 5 has only some of them.
  panel->GetNode().GetBelow<SnapWheel>()->SnapTo(8);
  game.Run(0.3);
  game.Picture("LevelSelectStars");
  game.Press("BtnNightToggle");
  game.Run(0.6);
  game.Picture("LevelSelectNight");
}

}  // namespace
}  // namespace sixfold
