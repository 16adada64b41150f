/*
 * Opens each panel through OpenWith, handing over the arguments it starts with. The trial and the
 * showdown go through OpenOverHub, which also makes the hub their parent. Roster and altar share
 * one panel class and differ in the ids they list and in the lookup that turns an id into a
 * slime's state.
 */
#include "slime/screens/SlimePanels.h"

#include "data/DataManager.h"
#include "shell/ui/OpenWith.h"
#include "slime/SlimeAdventureSystem.h"
#include "slime/screens/PnlActivitySlime.h"
#include "slime/screens/PnlSlimeCharacter.h"
#include "slime/screens/PnlSlimeClonePicker.h"
#include "slime/screens/PnlSlimeEnhance.h"
#include "slime/screens/PnlSlimeReward.h"
#include "slime/screens/PnlSlimeShowdown.h"
#include "slime/screens/PnlSlimeTrial.h"

namespace sixfold {
namespace {

// Takes its arguments by value, because the coroutine outlives the caller's statement and
// references could dangle. The parent is set once the panel exists; a boss panel closes that
// parent when a battle starts.
template <class Panel, class... Args>
OpenedPanel OpenOverHub(Ref<UIBase> hub, Args... args) {
  const Ref<UIBase> panel = co_await OpenWith<Panel>(args...);
  panel->SetParentUI(hub.Get());
  co_return panel;
}

}  // namespace

OpenedPanel SlimePanels::Hub(ActivityPhase phase) { return OpenWith<PnlActivitySlime>(phase); }

OpenedPanel SlimePanels::Trial(Ref<UIBase> hub, std::optional<AttributeKey> focus) {
  return OpenOverHub<PnlSlimeTrial>(hub, focus);
}

OpenedPanel SlimePanels::Showdown(Ref<UIBase> hub) { return OpenOverHub<PnlSlimeShowdown>(hub); }

OpenedPanel SlimePanels::Reward() { return OpenWith<PnlSlimeReward>(); }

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
  // Asks for the current run at each call instead of keeping a pointer, which could outlast the
  // run. Without a run it returns null.
  const auto inRun = [](const std::string& id) {
    SlimeRunState* run = DataManager::GetSlimeAdventureData().CurrentRun();
    return run ? run->TeamStates.Find(id) : nullptr;
  };
  const SlimeRunState* run = DataManager::GetSlimeAdventureData().CurrentRun();
  return OpenWith<PnlSlimeCharacter>(run ? run->AllMemberIds() : SlimeAdventureSystem::Ids(), inRun,
                                     std::move(onClosed));
}

}  // namespace sixfold
