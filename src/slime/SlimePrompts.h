// What a run asks the player, or waits for them to read. A player without screens replaces it with a StandIn.
#pragma once
#include <string>
#include <vector>

#include "engine/platform/Service.h"
#include "slime/SlimeAdventureSystem.h"

namespace sixfold {

class SlimePrompts : public Service<SlimePrompts> {
 public:
  static SlimePrompts& Real();
  virtual ~SlimePrompts() = default;

  virtual Task<int> PickCard(std::string characterId, int level, std::vector<LevelUpChoice> cards) = 0;  // its index
  virtual Task<bool> Ask(std::string question, std::string yesLabel, std::string noLabel) = 0;
  virtual Task<> ShowMemberLevelUpIntro(std::string characterId, std::string name) = 0;
};

}  // namespace sixfold
