/*
 * Narrows lists of fighters step by step. Most steps come down to Where, which filters a copy, so
 * a list can be reused by several rules. The members are plain pointers that own nothing, so the
 * fighters must outlive the list.
 */
#include "battle_ai/Candidates.h"

#include <algorithm>

#include "battle/Character.h"
#include "battle_ai/Traits.h"
#include "engine/platform/Random.h"

namespace sixfold {

Candidates::Candidates(const CharacterList& characters) {
  members.reserve(characters.size());
  for (const Ref<Character>& character : characters) members.push_back(character.Get());
}

Candidates::Candidates(Character* one) {
  if (one) members.push_back(one);
}

Candidates Candidates::Where(const Test& test) const {
  Candidates kept = *this;
  std::erase_if(kept.members, [&](const Character* member) { return !test(*member); });
  return kept;
}

Candidates Candidates::Unless(const Test& test) const {
  return Where([&](const Character& member) { return !test(member); });
}

// Any is asked first because Where alone would leave nobody.
Candidates Candidates::Preferring(const Test& test) const { return Any(test) ? Where(test) : *this; }
Candidates Candidates::Or(const Candidates& others) const { return Empty() ? others : *this; }

Candidates Candidates::Highest(const Key& key) const {
  if (Count() < 2) return *this;
  // Starts from a member and not from zero: Lowest passes negated keys, and with zero as the best
  // nobody would match.
  double best = key(*members.front());
  for (const Character* member : members) best = std::max(best, key(*member));
  // The key is worked out again and compared exactly, so it must give the same value each time; a
  // random key could leave the list empty.
  return Where([&](const Character& member) { return key(member) == best; });
}

// HP of 30, 12 and 12 become -30, -12 and -12, so both fighters with 12 stay.
Candidates Candidates::Lowest(const Key& key) const {
  return Highest([&](const Character& member) { return -key(member); });
}

Candidates Candidates::FrontRow() const { return Preferring(ai::IsInFront); }
Candidates Candidates::MostHurtBy(ElementType element) const { return Highest(ai::Factor(element)).Lowest(ai::Hp); }
Candidates Candidates::TauntedOrWeakest() const { return Where(ai::Carries(BuffId::Taunt)).Or(Lowest(ai::Hp)); }

Candidates Candidates::RandomOne() const {
  return Empty() ? Candidates() : Candidates(members[size_t(Random::Range(0, Count()))]);
}

int Candidates::Count(const Test& test) const {
  return int(std::ranges::count_if(members, [&](const Character* member) { return test(*member); }));
}

CharacterList Candidates::ToList() const { return {members.begin(), members.end()}; }

}  // namespace sixfold
