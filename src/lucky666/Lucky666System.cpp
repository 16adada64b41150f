#include "lucky666/Lucky666System.h"

namespace sixfold {

bool Lucky666System::IsUnlocked() { return false; }
bool Lucky666System::IsFreeAvailable(int) { return false; }

}  // namespace sixfold
