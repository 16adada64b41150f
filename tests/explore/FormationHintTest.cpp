/*
 * Puts FormationHint::Advice() through a table of situations, each made of a formation, the slots
 * of three servants and those of them who have fallen. Every row switches the shared ExploreData
 * to its formation, empties it and sets places and deaths anew before the advice is read. Slots 0
 * to 2 are the front row.
 */
#include "explore/screens/FormationHint.h"

#include <gtest/gtest.h>

#include "data/CurrentPlayer.h"
#include "data/Servant.h"
#include "explore/ExploreData.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

TEST(FormationHintTest, NamesWhatTheActiveTeamCanMend) {
  TestGame game{TestGame::Start::Empty};
  DataManager::InitData();
  ExploreData& explore = DataManager::GetExploreData();
  Player().servants.clear();
  std::vector<std::string> uids;
  for (const char* id : {"InternMage", "FemaleGuardian", "Wolf"}) uids.push_back(Player().AddServant(id, 3)->UID());

  using enum FormationKey;
  const struct {
    const char* situation;
    FormationKey team;
    // With {1, 3, 4} one servant stands in front and two behind, so two front places are free.
    std::array<int, 3> slots;  // of each of them; -1 if outside the party
    // Indexes into uids. One fallen among two missing still gives 2 free places: empty places are
    // counted, not the living who could fill them.
    std::vector<int> fallen;
    const char* advice;
  } cases[] = {
      {"all stand in front", Explore, {0, 1, 2}, {}, ""},
      {"two wait in the roster", Explore, {0, -1, -1}, {}, "前排空2位"},
      {"two stand behind", Explore, {1, 3, 4}, {}, "前排空2位"},
      {"one of the two who are missing has fallen", Explore, {0, -1, -1}, {1}, "前排空2位"},
      {"nobody stands in front", Explore, {-1, 3, -1}, {}, "前排没有角色"},
      {"only the fallen are missing", Explore, {0, -1, -1}, {1, 2}, "去教堂复活同伴"},
      {"everybody has fallen", Explore, {-1, -1, -1}, {0, 1, 2}, "去教堂复活同伴"},
      {"the arena does not admit the wolf", ArenaHuman, {0, 1, -1}, {}, ""},
      {"nor would it if he were woken", ArenaHuman, {0, 1, -1}, {2}, ""},
      {"the arena admits only the wolf", ArenaMonster, {-1, -1, -1}, {}, "前排没有角色"},
      {"there is nobody to send", ArenaChaos, {-1, -1, -1}, {}, ""},
      {"the trial admits everybody", MonsterTrial, {0, 1, -1}, {}, "前排空1位"},
  };
  for (const auto& [situation, team, slots, fallen, advice] : cases) {
    explore.SwitchFormation(team);
    for (int slot = 0; slot < ExploreData::PartySize; ++slot) explore.ClearSlot(slot);
    for (size_t who = 0; who < uids.size(); ++who) {
      explore.AssignSlot(slots[who], uids[who]);
      // Also wakes those who fell in the row before.
      Player().servants[who]->SetDead(std::ranges::count(fallen, int(who)) > 0);
    }
    EXPECT_EQ(FormationHint::Advice(), advice) << situation;
  }
}

}  // namespace
}  // namespace sixfold
