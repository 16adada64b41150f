// The slime adventure's runs.
#pragma once

namespace sixfold {

class Character;
class CharacterData;

class SlimeAdventureSystem {
 public:
  static void SyncRunFromLiveState();  // the run's record from the live map and party; before every save
  static void PromoteFinalBoss(Character* boss);
  static int CalcAbsorbRate(const CharacterData& target, const CharacterData* absorber);  // percent
};

}  // namespace sixfold
