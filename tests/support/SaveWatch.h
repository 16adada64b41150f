// Detects a change to the records for which the game never asked for a save. GameWatch runs it in every launched
// TestGame.
//
// The watch compares the records before and after each stretch of frames, member by member, so it blames the game only
// for what the game changed: a test may set up the records directly. Each changed member must then have the same value
// in the save file, in the town and on the map, outside the prologue. What is saved as a whole has time until its end:
// a scene switch, a step on the map, editing the formation.
#pragma once
#include <map>
#include <set>
#include <string>

namespace sixfold {
struct GameSave;
}

class SaveWatch {
 public:
  // The first member that differs in more than what needs no saving, with both values; "" if there is none.
  static std::string Difference(const sixfold::GameSave& one, const sixfold::GameSave& other);

  void BeforeFrames();
  void AfterFrames();
  void AtEndOfTest();
  void Allow(const std::string& prefix) { allowed_.insert(prefix); }

 private:
  using Members = std::map<std::string, std::string>;  // "player.gold" to its JSON text

  void CompareWithFile();
  bool IsAllowed(const std::string& member) const;

  Members seen_;
  std::set<std::string> changedByGame_, allowed_;
};
