#pragma once
#include <functional>
#include <vector>

#include "battle/CharacterList.h"
#include "data/Enums.h"

namespace sixfold {

// Fighters that an AI chooses from, in the battle's order. Each step returns a narrower list, which may be empty.
//
// Highest and Lowest keep everybody who ties, so an ordering by two keys is two steps and the earlier fighter wins what
// is still tied: `opponents.Lowest(Defense).Lowest(Hp).First()`.
class Candidates {
 public:
  using Test = std::function<bool(const Character&)>;
  using Key = std::function<double(const Character&)>;

  Candidates() = default;
  explicit Candidates(const CharacterList& characters);
  explicit Candidates(Character* one);  // empty for null

  Candidates Where(const Test& test) const;
  Candidates Unless(const Test& test) const;
  Candidates Preferring(const Test& test) const;  // those who pass; everybody when nobody does
  Candidates Or(const Candidates& others) const;  // the others when this list is empty
  Candidates Highest(const Key& key) const;
  Candidates Lowest(const Key& key) const;

  Candidates FrontRow() const;                       // the back row when nobody stands in front
  Candidates MostHurtBy(ElementType element) const;  // by element factor, then the lowest HP
  Candidates TauntedOrWeakest() const;               // those under a taunt, else the lowest HP
  Candidates RandomOne() const;

  bool Empty() const { return members.empty(); }
  int Count() const { return int(members.size()); }
  int Count(const Test& test) const;
  bool Any(const Test& test) const { return Count(test) > 0; }
  bool All(const Test& test) const { return Count(test) == Count(); }
  Character* First() const { return members.empty() ? nullptr : members.front(); }
  CharacterList ToList() const;

 private:
  std::vector<Character*> members;
};

}  // namespace sixfold
