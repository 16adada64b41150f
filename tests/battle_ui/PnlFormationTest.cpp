// Who stands where: placing, swapping and removing, by real presses.
#include "battle_ui/PnlFormation.h"

#include <gmock/gmock.h>

#include "data/CharacterData.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/Servant.h"
#include "data/SlimeAdventureData.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Controls.h"
#include "shell/UIManager.h"
#include "shell/ui/GuideTarget.h"
#include "support/TestGame.h"
#include "town/GuideManager.h"

namespace sixfold {
namespace {

// Works on the player's servants and the saved formation, which the panel changes at once. Tests
// press places and roster cells, then read the result from ExploreData rather than from the panel.
struct PnlFormationTest : testing::Test {
  PnlFormationTest() {
    DataManager::InitData();
    // The level is 3 plus the number of servants owned before, so no two of these four share one:
    // with four owned, the next gets level 7.
    for (const char* id : {"HeavyKnight", "Mouse", "Slime", "Wolf"})
      player().AddServant(id, 3 + int(player().servants.size()));
  }
  static PlayerData& player() { return DataManager::GetPlayerData(); }
  // The key tells the panel which formation to show. It does not switch ExploreData, so tests for
  // another formation call SwitchFormation first.
  void Open(FormationKey key = FormationKey::Explore) {
    panel = static_cast<PnlFormation*>(UIManager::OpenNow("PnlFormation"));
    panel->OpenWithContext(key);
    game.Run(0.4);
  }
  static ExploreData& explore() { return DataManager::GetExploreData(); }
  static Servant& servant(size_t i) { return *player().servants[i]; }
  // Cells are known by the character, not by the servant. If two servants of one character are
  // listed, either uid leads to the first of their cells. Gives null when the filter hides the
  // character.
  Node* RosterCell(const std::string& uid) {
    for (Node* cell : game.Find("Content")->Children())
      if (cell->Active() && cell->Get<GuideTarget>()->Key() == "Roster_" + player().GetServantByUID(uid)->characterId)
        return cell;
    return nullptr;
  }
  TestGame game{TestGame::Start::Empty};
  // Becomes false when the panel closes, which is how the tests tell a refused close from a real
  // one.
  Ref<PnlFormation> panel;
};

TEST_F(PnlFormationTest, PlacesSwapsAndRemoves) {
  const std::string first = servant(0).uid, second = servant(1).uid, third = servant(2).uid;
  servant(1).starred = true;  // stands in front of the others in the roster
  explore().AssignSlot(0, first);
  explore().AssignSlot(4, second);
  Open();
  game.Picture("Formation");

  game.Press("Slots/Slot0");
  game.Run(0.3);
  game.Picture("FormationSelected");
  // With a member chosen in slot 0, pressing the full slot 4 makes the two change places.
  game.Press("Slots/Slot4");
  EXPECT_EQ(explore().SlotIndexOf(first), 4);
  EXPECT_EQ(explore().SlotIndexOf(second), 0);
  game.Run(0.1);
  game.Picture("FormationSwapped");

  game.Press("Slots/Slot4");  // an empty slot takes the member
  game.Press("Slots/Slot2");
  EXPECT_EQ(explore().SlotIndexOf(first), 2);

  game.Press(RosterCell(third));
  game.Run(0.2);
  game.Picture("FormationPicked");
  game.Press("Slots/Slot0");  // whoever stood there goes back to the roster
  EXPECT_EQ(explore().SlotIndexOf(third), 0);
  EXPECT_EQ(explore().SlotIndexOf(second), -1);
  EXPECT_FALSE(RosterCell(second)->FindDescendant("Checkmark")->Active());

  // Nothing is chosen now, so a press on the cell of a member takes that member out. Afterwards
  // the party is empty.
  for (const std::string& uid : {third, first}) game.Press(RosterCell(uid));
  EXPECT_TRUE(explore().GetMembers().empty());
  game.Press("BtnClose");
  EXPECT_TRUE(panel) << "nobody stands in front";
  EXPECT_EQ(game.TextOf("TxtTellMe"), "前排不能没有角色");
  game.Press(RosterCell(first));
  game.Press("Slots/Slot1");
  game.Press("BtnClose");
  EXPECT_FALSE(panel);
}

// Four taps on places (0 to 5) and on the roster (a to d), and who stands where then.
TEST_F(PnlFormationTest, AnEmptyPlaceIsChosenLikeAFullOne) {
  // Each case starts from "a--b--". In "1c2d" place 1 is chosen and c goes there, then d goes to
  // 2, giving "acdb--". In "11c4" the second tap on 1 drops the choice, so c is merely picked and
  // lands on 4. In "12c" the choice moves on to 2. In "1a" the member a is taken out, not moved to
  // 1.
  const struct {
    const char *taps, *party;
  } cases[] = {{"1c", "ac-b--"}, {"1c2d", "acdb--"}, {"10", "-a-b--"},   {"13", "ab----"},
               {"01", "-a-b--"}, {"12c", "a-cb--"},  {"11c4", "a--bc-"}, {"1a", "---b--"}};
  for (const FormationKey key : {FormationKey::Explore, FormationKey::MonsterTrial}) {
    explore().SwitchFormation(key);
    for (const auto& [taps, party] : cases) {
      SCOPED_TRACE(Format("{0} {1}", ToName(key), taps));
      // The formation outlives the panel, so the places are emptied and filled again before each
      // case.
      for (int slot = 0; slot < ExploreData::PartySize; ++slot) explore().ClearSlot(slot);
      explore().AssignSlot(0, servant(0).uid);
      explore().AssignSlot(3, servant(1).uid);
      Open(key);
      for (const char* tap = taps; *tap; ++tap)
        game.Press(*tap < 'a' ? game.Find(Format("Slots/Slot{0}", *tap - '0')) : RosterCell(servant(*tap - 'a').uid));
      std::string found;
      for (const auto& member : explore().GetSlots()) {
        // Turns the places back into the notation of the table: the servant at index 2 becomes
        // 'c', an empty place '-'. The search result is used only where there is a member.
        const auto who = std::ranges::find(player().servants, member ? member->UID() : "", &Servant::uid);
        found += member ? char('a' + (who - player().servants.begin())) : '-';
      }
      EXPECT_EQ(found, party);
      // Closed directly, since BtnClose refuses a party with an empty front row and a case may end
      // with one.
      panel->Close();
      game.Frame();
    }
  }
  // The slime adventure keeps names instead of servants, in a front and a back list. Place 4
  // belongs to the back, so the slime chosen for it must turn up there.
  SlimeAdventureData& slimes = DataManager::GetSlimeAdventureData();
  slimes.SetFormation({"Slime"}, {});
  panel = static_cast<PnlFormation*>(UIManager::OpenNow("PnlFormation"));
  panel->OpenForSlimeAdventure(false);
  game.Run(0.4);
  game.Press("Slots/Slot4");
  game.Press(GuideManager::FindTarget("Roster_RedSlime"));
  EXPECT_EQ(slimes.FormationBack(), std::vector<std::string>{"RedSlime"});
}

// A second tap would take the member out again.
TEST_F(PnlFormationTest, ADoubleTapOnTheRosterPlacesSomebody) {
  Open();
  game.Press("Slots/Slot1");
  Node* cell = RosterCell(servant(2).uid);
  game.Press(cell);
  game.Run(0.1);
  // The second tap comes 0.1 s after the first, at the same spot. It must be ignored, and the
  // member stays in the place that was chosen.
  game.Tap(Screen::Bounds(*cell).Center());
  EXPECT_EQ(explore().SlotIndexOf(servant(2).uid), 1);
}

TEST_F(PnlFormationTest, AVenueTakesItsRaceOnly) {
  // More knights, so that there are enough humans for all six places. Automatic filling must then
  // leave no gap and take nobody of another race.
  for (int i = 0; i < 4; ++i) player().AddServant("HeavyKnight", 20 + i);
  explore().SwitchFormation(FormationKey::ArenaHuman);
  Open(FormationKey::ArenaHuman);
  const auto isMonster = [](const auto& owned) { return owned->race == Race::Monster; };
  game.Press(RosterCell((*std::ranges::find_if(player().servants, isMonster))->uid));
  EXPECT_EQ(game.TextOf("TxtTellMe"), "该角色不符合当前场馆的种族要求");
  game.Press("BtnAutoFill");
  game.Run(0.3);
  game.Picture("FormationArena");
  EXPECT_EQ(explore().GetMembers().size(), 6u);
  for (const auto& member : explore().GetMembers()) EXPECT_EQ(member->GetRace(), Race::Human);
}

TEST_F(PnlFormationTest, MembersFromAutomaticFillingAreListedUnderAnyFilter) {
  explore().SwitchFormation(FormationKey::ArenaHuman);
  Open(FormationKey::ArenaHuman);
  game.Press("BtnFilter");
  game.Run(0.1);
  // The filter shows monsters while the venue takes humans, so whoever is filled in would be
  // hidden by it. Members are listed all the same, or they could not be taken out from the roster.
  game.Press("BtnRaceMonster");
  game.Press("BtnCloseFilter");
  const std::string knight = servant(0).uid;
  EXPECT_FALSE(RosterCell(knight));
  game.Press("BtnAutoFill");
  ASSERT_TRUE(RosterCell(knight));
  EXPECT_TRUE(RosterCell(knight)->FindDescendant("Checkmark")->Active());
}

// Everybody has a level of their own here, by which a cell is known.
struct LongFormationTest : PnlFormationTest {
  // Adds 90 wolves of levels 10 to 99 before the panel opens, far more than fit on the screen.
  LongFormationTest() {
    for (int level = 10; level < 100; ++level) player().AddServant("Wolf", level);
    Open();
    list = game.Find("ScrollGrid")->Get<ScrollView>();
  }
  // Finds a cell by what it shows at the moment. Cells are used again for other servants while
  // scrolling, so a result must not be kept across a scroll, and a servant out of view gives null.
  Node* Cell(int level) {
    for (Node* cell : list->Content()->Children())
      if (cell->Active() && cell->FindDescendant("TxtLevel")->Get<Text>()->GetText() == Format("Lv.{0}", level))
        return cell;
    return nullptr;
  }
  // The level must be in view, as the cell is used unchecked.
  bool IsChecked(int level) { return Cell(level)->FindDescendant("Checkmark")->Active(); }
  void ScrollTo(float position) {
    list->SetPosition({0, position});
    game.Frame();
  }
  // Gives 0 for an empty place.
  int LevelIn(int slot) {
    const ExploreData::Member member = explore().GetSlots()[size_t(slot)];
    return member ? member->Level() : 0;
  }
  Ref<ScrollView> list;
};

TEST_F(LongFormationTest, WhoIsFarDownIsPlacedSwappedAndMarked) {
  // Fewer than 45 cells serve more than 90 servants, so a cell's marks must follow whoever it
  // shows.
  EXPECT_LT(list->Content()->ChildCount(), 45);
  EXPECT_FALSE(Cell(20) || GuideManager::FindTarget("Roster_Slime"));
  game.Drag({0, -1000}, {0, 200}, 0.05);  // a flick
  game.Run(3);
  // The flick ends at no exact place, so the position is set for the steps below.
  ScrollTo(4200);
  EXPECT_EQ(GuideManager::FindTarget("Roster_Slime"), Cell(7));
  game.Press(Cell(20));
  game.Run(0.3);
  game.Picture("FormationFarDown");
  EXPECT_GT(Cell(20)->Scale().x, 1.1f);
  game.Press("Slots/Slot1");
  EXPECT_EQ(LevelIn(1), 20);
  EXPECT_TRUE(IsChecked(20));
  EXPECT_EQ(list->Position().y, 4200) << "the list stays where it is";

  // Place 1 is full and chosen, so the next cell pressed takes over from its member: 21 comes in,
  // 20 goes out and loses its mark.
  game.Press("Slots/Slot1");
  game.Press(Cell(21));
  EXPECT_EQ(LevelIn(1), 21);
  EXPECT_TRUE(IsChecked(21) && !IsChecked(20));

  // Picked without a place, then scrolled out of view. The cells now show levels 80 to 99 and must
  // have neither the mark nor the larger size from before.
  game.Press(Cell(22));
  game.Run(0.3);
  ScrollTo(0);
  for (int level = 80; level < 100; ++level) {  // in the same cells
    SCOPED_TRACE(level);
    EXPECT_FALSE(IsChecked(level));
    EXPECT_EQ(Cell(level)->Scale().x, 1);
  }
  ScrollTo(4200);
  game.Run(0.3);
  EXPECT_GT(Cell(22)->Scale().x, 1.1f) << "still picked";
  EXPECT_TRUE(IsChecked(21));
  // The pick belongs to the servant, so it survives the way up and back and can still be placed.
  game.Press("Slots/Slot4");
  EXPECT_EQ(LevelIn(4), 22);
}

TEST_F(LongFormationTest, AFilterKeepsThePlaceInTheList) {
  ScrollTo(2000);
  game.Press("BtnFilter");
  // Turning the order round changes who is listed where, but not how far the list is scrolled.
  game.Press("BtnSortDir");
  game.Run(1);
  EXPECT_EQ(list->Position().y, 2000);
  game.Press("BtnRaceHuman");
  game.Run(1);
  EXPECT_NEAR(list->Position().y, 0, 0.5) << "a short list comes back into view";
  game.Press("BtnReset");
  game.Press("BtnCloseFilter");
}

TEST_F(PnlFormationTest, TheFilterListsAnewAndKeepsTheFormation) {
  servant(2).dead = true;
  // Made a member before the panel opens, so the filter for monsters set below must not hide this
  // servant.
  explore().AssignSlot(0, servant(0).uid);
  Open();
  EXPECT_FALSE(RosterCell(servant(2).uid)) << "the fallen are hidden at first";
  game.Press("BtnFilter");
  game.Run(0.1);
  game.Picture("Filter");
  game.Press("BtnHideFallen");
  game.Press("BtnRaceMonster");
  game.Press("BtnCloseFilter");
  // The button sums up the filter: monsters, by level, highest first.
  EXPECT_EQ(game.TextOf("BtnFilter"), "魔物-等级倒序");
  EXPECT_TRUE(RosterCell(servant(0).uid)) << "a human, but a member";
  game.Press("BtnFilter");
  game.Press("BtnReset");
}

}  // namespace
}  // namespace sixfold
