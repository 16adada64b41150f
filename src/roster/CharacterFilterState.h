// Which of their characters the player wants to see in a list, and in what order. Each list keeps one for as long as
// the program runs.
#pragma once
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "data/Enums.h"
#include "engine/core/OrderedMap.h"

namespace sixfold {

class CharacterData;
class ExploreData;

SIXFOLD_ENUM(CharacterSortKey, Level, Rank, Name, Acquire, Aptitude)

class CharacterFilterState {
 public:
  using Characters = std::vector<std::shared_ptr<CharacterData>>;
  // In the order of the popup's switches. An empty optional means any.
  static constexpr std::optional<Race> RaceOptions[] = {{}, Race::Human, Race::Chaos, Race::Monster};
  static constexpr std::optional<ElementType> ElementOptions[] = {{},
                                                                  ElementType::Fire,
                                                                  ElementType::Ice,
                                                                  ElementType::Wood,
                                                                  ElementType::Electric,
                                                                  ElementType::Light,
                                                                  ElementType::Dark,
                                                                  ElementType::None};
  static constexpr CharacterSortKey SortOptions[] = {CharacterSortKey::Level, CharacterSortKey::Rank,
                                                     CharacterSortKey::Name, CharacterSortKey::Acquire,
                                                     CharacterSortKey::Aptitude};

  explicit CharacterFilterState(bool defaultHideFallen = false,
                                CharacterSortKey defaultSortKey = CharacterSortKey::Level);
  void Reset();
  static bool DefaultAscending(CharacterSortKey key) { return key == CharacterSortKey::Name; }

  // `raw` comes in the order of acquisition. Exempt uids are listed whatever the filter.
  Characters BuildFilteredSorted(const Characters& raw, const ExploreData& exploreData,
                                 const OrderedSet<std::string>& exemptUids = {}) const;
  std::string BuildButtonText() const;  // "隐藏阴亡-等级倒序"
  static std::string_view RaceName(Race race);
  static std::string_view SortName(CharacterSortKey key);

  std::optional<sixfold::Race> Race;
  std::optional<ElementType> Element;
  bool OnlyStarred = false;
  bool HideFallen = false;
  CharacterSortKey SortKey = CharacterSortKey::Level;
  bool SortAscending = false;

 private:
  bool Passes(const CharacterData& data) const;
  int SortValue(const CharacterData& data, int acquired) const;

  bool defaultHideFallen;
  CharacterSortKey defaultSortKey;
};

}  // namespace sixfold
