// Detects party members who would fight with other attributes than their records give, and battle cards that show other
// numbers than their fighters have. GameWatch runs it in every launched TestGame.
//
// It blames the game only for what was right before a stretch of frames and wrong after it: a test may change records
// and fighters directly. While a battle's cards are right it allocates nothing, unless HP has more than six digits:
// tests count that.
#pragma once
#include <set>
#include <string>

class PartyWatch {
 public:
  void BeforeFrames() { known_ = Faults(); }
  void AfterFrames();

 private:
  static std::set<std::string> Faults();

  std::set<std::string> known_;
};
