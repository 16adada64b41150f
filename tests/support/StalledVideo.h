// For videos that arrive late or never. Others are ready in the frame after they are asked for.
//
//   DelayVideos(0.4);
//   game.Press("BtnRank");  // while the backdrop's video is still getting ready
//
//   StallVideo(*game.Find("RawBgVideo"));
//   EXPECT_NEAR(SecondsUntilWarning(game, "准备超时"), 5, 0.1);
#pragma once
#include <string_view>

#include "engine/core/Log.h"
#include "engine/media/VideoPlayer.h"
#include "support/TestGame.h"

// From now on, and until the game starts anew, every clip takes that long to get ready.
inline void DelayVideos(double seconds) { *sixfold::VideoPlayer::openingTime = seconds; }

// From now on no clip gets ready in the node's player, nor does one fail.
inline void StallVideo(sixfold::Node& node) {
  sixfold::VideoPlayer* player = node.Get<sixfold::VideoPlayer>();
  player->prepared.Add(player, [player] { player->Stop(); });
}

// Runs the game until the warning is logged, and returns the game time that this took.
inline double SecondsUntilWarning(TestGame& game, std::string_view warning) {
  const double start = sixfold::Time::Now();
  game.WaitFor([&] { return sixfold::Log::Has(warning, sixfold::LogLevel::Warning); });
  return sixfold::Time::Now() - start;
}
