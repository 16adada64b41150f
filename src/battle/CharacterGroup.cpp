/*
 * Takes fighters off one side's list and destroys their nodes, and gathers the data of those still
 * listed.
 */
#include "battle/CharacterGroup.h"

namespace sixfold {

void CharacterGroup::Remove(Character* character) {
  // A fighter that isn't on this list keeps its node and its place in battle.
  if (std::erase(characters, Ref<Character>(character)) == 0) return;
  character->LeaveBattle();
  Destroy(&character->GetNode());
}

void CharacterGroup::Clear() {
  while (!characters.empty()) Remove(characters.back().Get());
}

std::vector<std::shared_ptr<ICharacterData>> CharacterGroup::GetAllData() const {
  std::vector<std::shared_ptr<ICharacterData>> all;
  all.reserve(characters.size());
  for (const Ref<Character>& character : characters) all.push_back(character->Data());
  return all;
}

}  // namespace sixfold
