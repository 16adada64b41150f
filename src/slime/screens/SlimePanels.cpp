#include "slime/screens/SlimePanels.h"

namespace sixfold {

OpenedPanel SlimePanels::Hub(ActivityPhase) { return UnbuiltPanel(); }

OpenedPanel SlimePanels::Trial(Ref<UIBase>, std::optional<AttributeKey>) { return UnbuiltPanel(); }

OpenedPanel SlimePanels::Showdown(Ref<UIBase>) { return UnbuiltPanel(); }

OpenedPanel SlimePanels::Reward() { return UnbuiltPanel(); }

// --- The slimes

OpenedPanel SlimePanels::Roster() { return UnbuiltPanel(); }

OpenedPanel SlimePanels::Enhance() { return UnbuiltPanel(); }

OpenedPanel SlimePanels::ClonePicker(std::function<void(const std::string&)>) { return UnbuiltPanel(); }

OpenedPanel SlimePanels::Altar(std::function<void()>) { return UnbuiltPanel(); }

}  // namespace sixfold
