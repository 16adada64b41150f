// Opens the panels of the slime adventure for other folders, which then need not include them.
#pragma once
#include "data/Enums.h"
#include "shell/ui/OpenedPanel.h"

namespace sixfold {

class SlimePanels {
 public:
  static OpenedPanel Hub(ActivityPhase phase);
  static OpenedPanel Trial(Ref<UIBase> hub, std::optional<AttributeKey> focus);
  static OpenedPanel Showdown(Ref<UIBase> hub);
  static OpenedPanel Reward();

  static OpenedPanel Roster();  // over the seven committed slimes
  static OpenedPanel Enhance();
  static OpenedPanel ClonePicker(std::function<void(const std::string& slimeId)> onPicked);
  static OpenedPanel Altar(std::function<void()> onClosed);  // the roster over the members of the current run
};

}  // namespace sixfold
