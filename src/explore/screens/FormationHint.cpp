/*
 * Every frame turns the state of the active formation's front row into one line of advice, showing
 * the plate with it or hiding the plate when the advice is empty. The advice is worked out afresh
 * each time from the explore data and the player's servants, so no state is kept here.
 */
#include "explore/screens/FormationHint.h"

#include <algorithm>

#include "challenges/ArenaSystem.h"
#include "data/CurrentPlayer.h"
#include "data/Servant.h"
#include "explore/PartyRows.h"

namespace sixfold {

void FormationHint::Describe(Fields& fields) { fields("plate", plate)("txtHint", txtHint); }

std::string FormationHint::Advice() {
  const ExploreData& explore = DataManager::GetExploreData();
  const ExploreData::Party& party = explore.GetSlots();
  const auto free = std::count(party.begin(), party.begin() + ExploreData::FrontCount, nullptr);
  if (free == 0) return {};

  const std::optional<Race> race = ArenaSystem::GetRequiredRace(explore.ActiveFormationKey());
  const auto isInFront = [&](const Servant& servant) {
    const int slot = explore.SlotIndexOf(servant.UID());
    return slot >= 0 && IsFront(slot);
  };
  bool someoneFell = false;
  // The first living servant outside the front row settles the answer, one in the back row
  // included. A fallen one matters only if the loop ends without such a servant. With one front
  // place of several free and a living reserve, the text is "前排空1位".
  for (const auto& servant : Player().GetAllServants()) {
    if (race && servant->GetRace() != *race) continue;
    if (servant->Dead())
      someoneFell = true;
    else if (!isInFront(*servant))
      return free == ExploreData::FrontCount ? "前排没有角色" : Format("前排空{0}位", free);
  }
  return someoneFell ? "去教堂复活同伴" : "";
}

void FormationHint::Update() {
  std::string advice = Advice();
  plate->SetActive(!advice.empty());
  txtHint->SetText(std::move(advice));
}

}  // namespace sixfold
