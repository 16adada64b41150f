// Filtering and sorting the player's characters.
#include <gmock/gmock.h>

#include "data/CharacterData.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/Servant.h"
#include "explore/ExploreData.h"
#include "roster/screens/CelCharacter.h"
#include "roster/screens/CelFilter.h"
#include "shell/UIManager.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

using testing::ElementsAre;

// Starts each test with no characters and an empty formation, so that only what a test adds can
// appear. The tests mostly give each character a level of its own, which then serves as its name
// in the lists that Levels returns.
struct CharacterFilterTest : testing::Test {
  CharacterFilterTest() {
    DataManager::InitData();
    player().servants.clear();
    explore().GetSlots().fill(nullptr);
  }
  static PlayerData& player() { return DataManager::GetPlayerData(); }
  static ExploreData& explore() { return DataManager::GetExploreData(); }
  static std::shared_ptr<Servant> Add(const char* characterId, int level) {
    return player().AddServant(characterId, level);
  }
  // `exempt` holds the uids that pass the filter whatever it says.
  std::vector<int> Levels(const OrderedSet<std::string>& exempt = {}) const {
    std::vector<int> levels;
    for (const auto& data : state.BuildFilteredSorted(explore().GetServantsData(), explore(), exempt))
      levels.push_back(data->Level());
    return levels;
  }
  TestGame game{TestGame::Start::Empty};
  CharacterFilterState state;
};

TEST_F(CharacterFilterTest, TheFormationAndFavouritesStandFirstInEveryDirection) {
  Add("Mouse", 5);
  Add("InternMage", 9);
  Add("Wolf", 1)->starred = true;
  // Slot 4 is filled before slot 1, yet the knight in slot 1 has to come first: the formation
  // stands in slot order, then the favourites, and only the rest obey the sort key and direction.
  explore().AssignSlot(4, Add("Slime", 2)->uid);
  explore().AssignSlot(1, Add("HeavyKnight", 3)->uid);
  EXPECT_THAT(Levels(), ElementsAre(3, 2, 1, 9, 5));
  state.SortAscending = true;
  EXPECT_THAT(Levels(), ElementsAre(3, 2, 1, 5, 9));
  state.SortKey = CharacterSortKey::Acquire;
  EXPECT_THAT(Levels(), ElementsAre(3, 2, 1, 5, 9));
  state.SortAscending = false;
  EXPECT_THAT(Levels(), ElementsAre(3, 2, 1, 9, 5));
}

TEST_F(CharacterFilterTest, SortsByAptitudeOfTheCharacterItself) {
  // The aptitudes rank the levels 2, 3, 1, which is neither the order of adding nor that of
  // levels, so sorting by a wrong key would show.
  for (const auto& [level, aptitude] : {std::pair{1, 20}, {2, 90}, {3, 50}}) {
    const std::shared_ptr<Servant> wolf = Add("Wolf", level);
    for (const AttributeKey key : Servant::PrimaryKeys) wolf->SetAptitude(key, aptitude);
  }
  state.SortKey = CharacterSortKey::Aptitude;
  EXPECT_THAT(Levels(), ElementsAre(2, 3, 1));
}

// The mouse is added first, so the order of adding alone would put it ahead. The tie is settled by
// race, and turning the direction must not turn that.
TEST_F(CharacterFilterTest, EqualCharactersStandByRaceWhateverTheDirection) {
  Add("Mouse", 5);
  Add("InternMage", 5);
  for (const bool ascending : {true, false}) {
    state.SortAscending = ascending;
    const auto sorted = state.BuildFilteredSorted(explore().GetServantsData(), explore());
    EXPECT_EQ(sorted[0]->GetRace(), Race::Human);
  }
}

TEST_F(CharacterFilterTest, DropsWhoDoesNotFitUnlessExempt) {
  const std::string fallen = Add("Mouse", 1)->uid;
  player().servants[0]->dead = true;
  Add("InternMage", 2);
  Add("Wolf", 3)->starred = true;
  state.HideFallen = true;
  EXPECT_THAT(Levels(), ElementsAre(3, 2));
  // Exemption only keeps the fallen one in the list; it still takes its sorted place behind the
  // favourite.
  EXPECT_THAT(Levels({fallen}), ElementsAre(3, 2, 1));
  state.Race = Race::Human;
  // Being a favourite puts the wolf first but doesn't save it from the race filter.
  EXPECT_THAT(Levels(), ElementsAre(2));
  state.Race.reset();
  state.OnlyStarred = true;
  EXPECT_THAT(Levels(), ElementsAre(3));
}

TEST_F(CharacterFilterTest, TheButtonTellsWhatIsChosen) {
  EXPECT_EQ(state.BuildButtonText(), "等级倒序");
  // The constructor's argument turns on the hiding of the fallen. The parts of the text keep a
  // fixed order, with the sort key and direction last, whatever order they were set in.
  EXPECT_EQ(CharacterFilterState(true).BuildButtonText(), "隐藏阴亡-等级倒序");
  state.Race = Race::Monster;
  state.Element = ElementType::Fire;
  state.OnlyStarred = true;
  state.SortKey = CharacterSortKey::Name;
  state.SortAscending = true;
  EXPECT_EQ(state.BuildButtonText(), "魔物-火-仅星标-名字顺序");
}

TEST_F(CharacterFilterTest, ThePopupReportsChangesOnly) {
  CharacterFilterState edited(true);
  int changes = 0;
  Node* canvas = UIManager::CanvasOf(CanvasEnum::Normal);
  auto* popup = static_cast<CelFilter*>(UIManager::AddNow("CelFilter", canvas));
  popup->Setup(&edited, [&] { ++changes; });
  popup->Toggle();
  game.Frame();

  // The comma presses first and then returns the running count of reports, so each expectation
  // below includes those before it.
  const auto press = [&](const char* button) { return game.Press(button), changes; };
  EXPECT_EQ(press("BtnRaceAll"), 0);
  // Choosing a new key is one report, though it also turns the direction to ascending. Pressing
  // the chosen key again reports nothing.
  EXPECT_EQ(press("BtnSortName"), 1);
  EXPECT_TRUE(edited.SortAscending);
  EXPECT_EQ(press("BtnSortName"), 1);
  EXPECT_EQ(press("BtnSortDir"), 2);
  EXPECT_EQ(press("BtnSortLevel"), 3);
  // "None" is an element to filter by; it differs from an empty Element, which lets every element
  // through and which the reset restores.
  EXPECT_EQ(press("BtnElemNone"), 4);
  EXPECT_EQ(edited.Element, ElementType::None);
  EXPECT_EQ(press("BtnHideFallen"), 5);
  EXPECT_EQ(edited.BuildButtonText(), "无-等级倒序");
  EXPECT_EQ(press("BtnReset"), 6);
  // The reset hides the fallen again, although a state made without arguments shows them.
  EXPECT_TRUE(edited.HideFallen);
  EXPECT_FALSE(edited.Element);
  game.Press("BtnCloseFilter");
  EXPECT_FALSE(popup->GetNode().Active());
}

TEST_F(CharacterFilterTest, ACellFollowsTheWheelAndMakesDotsOnlyWhenNeeded) {
  Add("Wolf", 12);
  auto* cell = static_cast<CelCharacter*>(UIManager::AddNow("CelCharacter", UIManager::CanvasOf(CanvasEnum::Normal)));
  int clicked = -1;
  cell->SetData(7, *explore().GetServantsData()[0], [&](int index) { clicked = index; });
  game.Frame();
  game.Press(&cell->GetNode());
  EXPECT_EQ(clicked, 7);
  EXPECT_EQ(game.TextOf("CelCharacter/Head/TxtLevel"), "Lv.12");

  Graphic* head = game.Find("ImgHead")->Get<Image>();
  // Values outside 0 to 1 are clamped: -0.2 looks like 0, with scale 0.7 and alpha 0.45, and 1.7
  // gives full scale.
  cell->SetVisual(-0.2f);
  EXPECT_FLOAT_EQ(cell->GetNode().Scale().x, 0.7f);
  EXPECT_FLOAT_EQ(head->Alpha(), 0.45f);
  cell->SetDim(true);
  EXPECT_FLOAT_EQ(head->Alpha(), 0.4f);
  // Setting the visual again replaces the dimmed alpha.
  cell->SetVisual(0);
  EXPECT_FLOAT_EQ(head->Alpha(), 0.45f);
  cell->SetVisual(1.7f);
  EXPECT_FLOAT_EQ(cell->GetNode().Scale().x, 1);

  const Node* frame = game.Find("CelCharacter/Head");
  const int parts = frame->ChildCount();
  // Switching off a dot that was never made must not create it. Once made, a dot is kept as a
  // child when switched off, so both still count at the end.
  cell->SetRankRedDot(false);
  EXPECT_EQ(frame->ChildCount(), parts);
  cell->SetRankRedDot(true);
  cell->SetSkinRedDot(true);
  cell->SetRankRedDot(false);
  EXPECT_EQ(frame->ChildCount(), parts + 2);
  game.Picture("CelCharacter");
}

}  // namespace
}  // namespace sixfold
