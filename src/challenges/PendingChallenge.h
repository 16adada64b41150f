// The challenge whose battle has been started and not yet settled. It is saved, so a restart fights it again.
#pragma once

namespace sixfold {

class PendingChallenge {
 public:
  static constexpr const char* kBusyMessage = "有正在进行的挑战";
  static constexpr const char* kFinishedMessage = "已完成全部挑战";
  static constexpr const char* kNoFrontMessage = "前排至少需要1名出战成员";

  static bool IsBountyArenaOrLord();  // these three refuse each other, but do not look at the trial
  static bool IsAny();
  // For a mark that has outlived its battle: clears it without a result, and brings back the exploration team.
  static void Discard();
};

}  // namespace sixfold
