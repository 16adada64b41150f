/*
 * Turns the player's filter choices into a sorted list and a button caption. The constructor
 * stores the list's defaults and Reset copies them into the public fields, which callers may then
 * change. BuildFilteredSorted drops the characters that Passes rejects, computes each remaining
 * one's sort value once, and sorts by formation slot, star, chosen key, race and name.
 * BuildButtonText describes the same fields, so it must be called again after a change.
 */
#include "roster/CharacterFilterState.h"

#include <algorithm>

#include "battle/SkillTypeUtil.h"
#include "data/CharacterData.h"
#include "explore/ExploreData.h"
#include "roster/FusionSystem.h"

namespace sixfold {

CharacterFilterState::CharacterFilterState(bool hideFallen, CharacterSortKey sortKey)
    : defaultHideFallen(hideFallen), defaultSortKey(sortKey) {
  Reset();
}

void CharacterFilterState::Reset() {
  Race.reset();
  Element.reset();
  OnlyStarred = false;
  HideFallen = defaultHideFallen;
  SortKey = defaultSortKey;
  // Depends on SortKey, so it has to follow the line above: names start ascending, every other key
  // descending.
  SortAscending = DefaultAscending(SortKey);
}

bool CharacterFilterState::Passes(const CharacterData& data) const {
  return (!Race || data.GetRace() == *Race) && (!Element || data.GetElement() == *Element) &&
         (!OnlyStarred || data.IsStarred()) && (!HideFallen || !data.IsFallen());
}

// `acquired` is the character's index in the raw list. Names have no number; they get 0 here and
// the comparison reads the text instead.
int CharacterFilterState::SortValue(const CharacterData& data, int acquired) const {
  switch (SortKey) {
    case CharacterSortKey::Rank:
      return data.Rank();
    case CharacterSortKey::Acquire:
      return acquired;
    case CharacterSortKey::Aptitude:
      return FusionSystem::GetAptitudeSum(data.BoundServant().get());
    case CharacterSortKey::Level:
      return data.Level();
    case CharacterSortKey::Name:
      break;  // by the text itself
  }
  return 0;
}

// The formation stands first, then the favourites, whatever the direction.
CharacterFilterState::Characters CharacterFilterState::BuildFilteredSorted(
    const Characters& raw, const ExploreData& exploreData, const OrderedSet<std::string>& exemptUids) const {
  struct Entry {
    std::shared_ptr<CharacterData> data;
    int slot, value;
  };
  std::vector<Entry> kept;
  for (size_t i = 0; i < raw.size(); ++i) {
    const CharacterData& data = *raw[i];
    // The exemption is tested first, so an exempt character stays even if it fails the filter.
    if (!exemptUids.Contains(data.UID()) && !Passes(data)) continue;
    const int slot = exploreData.SlotIndexOf(data.UID());
    // A negative slot means outside the formation. PartySize puts those characters behind every
    // real slot, whose indices are lower.
    kept.push_back({raw[i], slot < 0 ? ExploreData::PartySize : slot, SortValue(data, int(i))});
  }
  // Stable, so characters equal in everything keep their order of acquisition, in a descending
  // list too.
  std::ranges::stable_sort(kept, [this](const Entry& a, const Entry& b) {
    if (a.slot != b.slot) return a.slot < b.slot;
    if (a.data->IsStarred() != b.data->IsStarred()) return a.data->IsStarred();
    const auto byKey = SortKey == CharacterSortKey::Name ? a.data->Name() <=> b.data->Name() : a.value <=> b.value;
    // The direction turns only the chosen key. Levels 12 and 30 give 30 first when descending; the
    // tie-breakers below always ascend.
    if (byKey != 0) return SortAscending ? byKey < 0 : byKey > 0;
    const int raceA = a.data->RaceSortOrder(), raceB = b.data->RaceSortOrder();
    return raceA != raceB ? raceA < raceB : a.data->Name() < b.data->Name();
  });
  Characters sorted;
  for (Entry& entry : kept) sorted.push_back(std::move(entry.data));
  return sorted;
}

std::string CharacterFilterState::BuildButtonText() const {
  std::string text;
  // Each part brings its own hyphen and the sort name always follows, so none is left dangling:
  // "人类-阶级顺序".
  const auto add = [&](std::string_view part) { text.append(part).append("-"); };
  if (Race) add(RaceName(*Race));
  if (Element) add(SkillTypeUtil::GetElementName(*Element));
  if (OnlyStarred) add("仅星标");
  if (HideFallen) add("隐藏阴亡");
  return text.append(SortName(SortKey)).append(SortAscending ? "顺序" : "倒序");
}

// The enum is written with its namespace because the member Race hides its name inside the class.
std::string_view CharacterFilterState::RaceName(sixfold::Race race) {
  switch (race) {
    case sixfold::Race::Human:
      return "人类";
    case sixfold::Race::Monster:
      return "魔物";
    case sixfold::Race::Chaos:
      return "混沌";
    default:
      return {};
  }
}

std::string_view CharacterFilterState::SortName(CharacterSortKey key) {
  switch (key) {
    case CharacterSortKey::Rank:
      return "阶级";
    case CharacterSortKey::Name:
      return "名字";
    case CharacterSortKey::Acquire:
      return "入手";
    case CharacterSortKey::Aptitude:
      return "总资质";
    default:
      return "等级";
  }
}

}  // namespace sixfold
