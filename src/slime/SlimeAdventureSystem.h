// The slime adventure's runs.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Flow.h"

namespace sixfold {

class Character;
class CharacterData;
struct SlimeState;

class SlimeAdventureSystem {
 public:
  static void SyncRunFromLiveState();  // the run's record from the live map and party; before every save
  static void SyncRunFormationFromSlots();
  static void PromoteFinalBoss(Character* boss);
  static int CalcAbsorbRate(const CharacterData& target, const CharacterData* absorber);  // percent

  static std::vector<std::string> AllSlimeIds();
  static std::shared_ptr<CharacterData> BuildCharacterData(const SlimeState& state);  // its uid is the slime's id

  // --- The way in and out
  static bool ConsumeReopenPanel();
  static bool ShouldResumeDirectly();
  static void ResumeRunAndEnter();
  static void ReturnToAdventureMap();
  static Task<> FinishRunInteractive(bool cleared);  // asks what the slimes keep, then back to the town
};

}  // namespace sixfold
