// One skill of one fighter.
#pragma once
#include <string_view>

namespace sixfold {

class Skill {
 public:
  static inline bool TestModeSynchronous = false;  // battles are fought within one call, without sound and pictures
  static bool IsHeavySkill(std::string_view skillId) { return (void)skillId, false; }
};

}  // namespace sixfold
