#pragma once
#include "battle/BattleController.h"
#include "battle/Character.h"

namespace sixfold {

// One side's fighters in order of arrival, including the dead.
class CharacterGroup {
 public:
  void Add(Character* character) { characters.emplace_back(character); }
  void Remove(Character* character);  // takes it out of the battle at once
  void Clear();                       // removes all
  const CharacterList& GetAll() const { return characters; }
  std::vector<std::shared_ptr<ICharacterData>> GetAllData() const;

 private:
  CharacterList characters;
};

}  // namespace sixfold
