#pragma once

namespace sixfold {

// The pace of an idle run, in seconds.
struct IdleSettings {
  static constexpr float EnterDelay = 3;  // before the first step
  static constexpr float StepInterval = 0.7f;
  static constexpr float ResultWaitSeconds = 0;
  static constexpr float ResultCountdownSeconds = 3;  // before the next round
};

}  // namespace sixfold
