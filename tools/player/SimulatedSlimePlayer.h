// Plays the slime adventure by its rules and with the shipped data, without screens: runs, trials and the showdown.
//
// It is a plain player. It fights automatically with its three fittest in front, looks one step ahead, absorbs who can
// teach it something, uses no items, and turns down merchants and gambles.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "player/AutoFight.h"
#include "player/Diary.h"
#include "slime/SlimePrompts.h"
#include "support/TestBattle.h"

namespace sixfold {

class SimulatedSlimePlayer : private SlimePrompts {
 public:
  explicit SimulatedSlimePlayer(TestBattle& battle);  // in a game that has had no run yet

  bool PlayRun();  // whether the final boss fell
  void FightTrials();
  void FightShowdown();
  void ClaimAndEnhance();

  std::vector<std::string> stalemates;  // as in the diary
  SlimeNotes notes;

 private:
  bool TakeStep(int step);  // false when the run is lost
  FightOutcome FightOnMap();
  void RehearseEasyTrials();
  bool FightTrial(AttributeKey type);  // its next difficulty; false also when there is none
  FightOutcome Fight(const std::function<bool(const CharacterData& enemy)>& wantsToAbsorb = {});

  Task<int> PickCard(std::string characterId, int level, std::vector<LevelUpChoice> cards) override;
  Task<bool> Ask(std::string, std::string, std::string) override;
  Task<> ShowMemberLevelUpIntro(std::string, std::string) override;

  TestBattle& battle;
  std::optional<AttributeKey> trained;  // the aptitude whose achievement this run is for
  StandIn<SlimePrompts> standIn{*this};
};

}  // namespace sixfold
