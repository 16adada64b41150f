#pragma once
#include "battle/BattleController.h"
#include "battle/Character.h"

namespace sixfold {

// One side's fighters, the dead included, in the order they came.
class CharacterGroup {
 public:
  void Add(Character* character) { characters.emplace_back(character); }
  void Remove(Character* character);  // it leaves the battle at once
  void Clear();                       // they all do
  const CharacterList& GetAll() const { return characters; }
  std::vector<std::shared_ptr<ICharacterData>> GetAllData() const;

 private:
  CharacterList characters;
};

}  // namespace sixfold
