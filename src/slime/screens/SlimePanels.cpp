#include "slime/screens/SlimePanels.h"

namespace sixfold {

OpenedPanel SlimePanels::Hub(ActivityPhase) { return UnbuiltPanel(); }

OpenedPanel SlimePanels::Trial(Ref<UIBase>, std::optional<AttributeKey>) { return UnbuiltPanel(); }

OpenedPanel SlimePanels::Showdown(Ref<UIBase>) { return UnbuiltPanel(); }

OpenedPanel SlimePanels::Altar(std::function<void()>) { return UnbuiltPanel(); }

}  // namespace sixfold
