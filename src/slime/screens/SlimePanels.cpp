#include "slime/screens/SlimePanels.h"

#include "data/DataManager.h"
#include "shell/ui/OpenWith.h"
#include "slime/SlimeAdventureSystem.h"
#include "slime/screens/PnlSlimeCharacter.h"
#include "slime/screens/PnlSlimeClonePicker.h"
#include "slime/screens/PnlSlimeEnhance.h"

namespace sixfold {

OpenedPanel SlimePanels::Hub(ActivityPhase) { return UnbuiltPanel(); }

OpenedPanel SlimePanels::Trial(Ref<UIBase>, std::optional<AttributeKey>) { return UnbuiltPanel(); }

OpenedPanel SlimePanels::Showdown(Ref<UIBase>) { return UnbuiltPanel(); }

OpenedPanel SlimePanels::Reward() { return UnbuiltPanel(); }

// --- The slimes

OpenedPanel SlimePanels::Roster() {
  const auto committed = [](const std::string& id) {
    return &DataManager::GetSlimeAdventureData().GetCommittedSlime(id);
  };
  return OpenWith<PnlSlimeCharacter>(SlimeAdventureSystem::AllSlimeIds(), committed, nullptr);
}

OpenedPanel SlimePanels::Enhance() { return OpenWith<PnlSlimeEnhance>(); }

OpenedPanel SlimePanels::ClonePicker(std::function<void(const std::string&)> onPicked) {
  return OpenWith<PnlSlimeClonePicker>(std::move(onPicked));
}

OpenedPanel SlimePanels::Altar(std::function<void()> onClosed) {
  const auto inRun = [](const std::string& id) {
    SlimeRunState* run = DataManager::GetSlimeAdventureData().CurrentRun();
    return run ? run->TeamStates.Find(id) : nullptr;
  };
  const SlimeRunState* run = DataManager::GetSlimeAdventureData().CurrentRun();
  return OpenWith<PnlSlimeCharacter>(run ? run->AllMemberIds() : SlimeAdventureSystem::Ids(), inRun,
                                     std::move(onClosed));
}

}  // namespace sixfold
