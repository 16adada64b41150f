// The player's own settings besides the volumes.
#pragma once

namespace sixfold {

class GameSettings {
 public:
  static bool SkipSpVideo();  // SP skills show no videos
  static void SetSkipSpVideo(bool skip);
  static bool TownGiftsExpanded();
  static void SetTownGiftsExpanded(bool expanded);  // saved at once
};

}  // namespace sixfold
