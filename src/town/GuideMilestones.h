// What a player has achieved or can afford. Guides wait for it as for another guide, so that they speak of nothing too
// early. Guides.json lists each milestone too, without events.
#pragma once
#include <string_view>

namespace sixfold {

class GuideMilestones {
 public:
  static bool IsReached(std::string_view id);  // false if there is no such milestone
};

}  // namespace sixfold
