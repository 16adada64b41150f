// Detects a change to the records for which the game never asked for a save. GameWatch runs it in every launched
// TestGame.
//
// The watch compares the records before and after each stretch of frames, member by member, so it blames the game only
// for what the game changed: a test may set up the records directly. When the game is at rest, each changed member must
// have the same value in the save file. The game is at rest in the town or on the map, outside the prologue, when no
// panel is open above the scene, the records have not changed for two seconds, or the test ends.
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
  double changedAt_ = 0;
};
