#include "roster/CharacterFilterState.h"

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
  SortAscending = DefaultAscending(SortKey);
}

CharacterFilterState::Characters CharacterFilterState::BuildFilteredSorted(const Characters& raw, const ExploreData&,
                                                                           const OrderedSet<std::string>&) const {
  return raw;
}
std::string CharacterFilterState::BuildButtonText() const { return {}; }
std::string_view CharacterFilterState::RaceName(sixfold::Race) { return {}; }
std::string_view CharacterFilterState::ElementName(ElementType) { return {}; }
std::string_view CharacterFilterState::SortName(CharacterSortKey) { return {}; }

}  // namespace sixfold
