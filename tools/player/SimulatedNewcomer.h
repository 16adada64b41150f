// Somebody who plays the first levels by day, on automatic, and does only what the guides have shown so far.
//
//   SimulatedNewcomer player(3);
//   player.PlayFirstLevels();
//
// It hears the events that start the guides, with the same conditions as in the game, and learns each control that a
// guide points at. A guide that is moved or removed therefore shows in its table.
#pragma once
#include <set>

#include "engine/core/OrderedMap.h"
#include "player/SimulatedPlayer.h"

namespace sixfold {

inline constexpr int kLastNewcomerLevel = 12;

class SimulatedNewcomer : public SimulatedPlayer {
 public:
  explicit SimulatedNewcomer(Options options);
  ~SimulatedNewcomer() override;

  bool PlayFirstLevels(int last = kLastNewcomerLevel);  // false when it is stuck
  // The game on the way home from that level, with the guides as far as they have come.
  static void WriteSaveAfter(int level, const std::filesystem::path& folder, uint64_t seed = 1);  // throws if stuck

 protected:
  void VisitTown() override;
  FightOutcome Fight() override;
  void PackItems(bool forNight) override;
  void UsePotions(bool beforeBoss) override;
  bool IsWorthCatching(const std::string& characterId) override;

 private:
  struct Errand;
  static const Errand kErrands[];

  void Follow(GuideEventType event, const std::string& param);
  bool Knows(const char* control) const { return shown.contains(control); }
  bool Clear(int level);  // and come home, but see nobody yet

  float Strength(const Servant& servant);
  void ReviveFallen();
  void Recruit();
  void TakeGifts();
  void RecruitChaos();
  void FormStrongest();
  void RankUpFront();
  void WearGems();
  void ForgeAndWear();
  void TakeBoard();
  void FuseSpares();

  int listener = 0;
  OrderedSet<std::string> followed;          // guides
  std::set<std::string, std::less<>> shown;  // those, and the controls that they pointed at
  int fightsSinceCap = 0;                    // since the level cap first allowed a level-up
};

}  // namespace sixfold
