#include "explore/ItemUsage.h"

namespace sixfold {

ItemUsage::Result ItemUsage::Use(std::string_view, const std::shared_ptr<CharacterData>&) { return {}; }

}  // namespace sixfold
