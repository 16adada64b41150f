#include "battle/KinUtil.h"

namespace sixfold {

bool KinUtil::IsKin(std::string_view, std::string_view) { return false; }
bool KinUtil::ContainsToken(std::string_view, std::string_view) { return false; }

}  // namespace sixfold
