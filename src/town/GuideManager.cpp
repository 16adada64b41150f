/*
 * Starts guides from game events and runs them one at a time. TryTrigger asks GuideConditions for
 * a match, records it in runningGuide and launches RunGuideRoutine, which plays the steps, hides
 * the overlay and marks the guide completed if it succeeded or was skipped. The overlay panel is
 * shared with single bubbles, and bubblePlaying makes a guide wait for them. Steps find the nodes
 * they point at in a registry filled by key.
 */
#include "town/GuideManager.h"

#include "data/ConfigManager.h"
#include "data/CurrentPlayer.h"
#include "data/SaveManager.h"
#include "data/configs/GuideConfig.h"
#include "shell/GameManager.h"
#include "shell/UIManager.h"
#include "town/GuideConditions.h"
#include "town/screens/PnlGuide.h"

namespace sixfold {
namespace {

constexpr double kDeferredEventSeconds = 1;

// The buttons that these two guides introduce stay unlocked even if the guide never finishes.
void MarkGuideStartedUnlock(const std::string& guideId) {
  // The start is stored as an extra completed entry, such as "BattleSwapStarted", separate from
  // the guide's own id, so the guide itself can still run again.
  if (guideId != "FormationAssist" && guideId != "BattleSwap") return;
  if (Player().IsGuideCompleted(guideId + "Started")) return;
  Player().MarkGuideCompleted(guideId + "Started");
  SaveManager::MarkDirty();
}

void EnsureGuideItemSupply(const std::string& guideId) {
  // The potion guide gets one potion if the backpack holds none. The save is marked dirty only
  // when the item was really added.
  if (guideId != "BattlePotion" || Player().GetBackpackCount("HpPotionS") > 0) return;
  if (Player().TryAddToBackpack("HpPotionS", 1)) SaveManager::MarkDirty();
}

}  // namespace

void GuideManager::BeforeDestroy() {
  targets.clear();
  runningGuide = nullptr;
  skipRequested = false;
}

// --- Events

Signal<GuideEventType, const std::string&>& GuideManager::Heard() {
  // Created on first use and not deleted, so the reference stays valid even while other static
  // objects are destroyed at exit.
  static auto* heard = new Signal<GuideEventType, const std::string&>;
  return *heard;
}

void GuideManager::TryTrigger(GuideEventType evt, const std::string& param) {
  if (IsGameQuitting()) return;
  // Fired before the checks below, so listeners also hear events that are dropped because a guide
  // is running.
  Heard().Fire(evt, param);
  GuideManager* manager = Instance();
  if (!manager || manager->runningGuide) return;
  const GuideConfig* guide = GuideConditions::FindGuide(evt, param, Player().completedGuides);
  if (!guide) return;
  // Set before the routine is launched, so an event raised from here on finds a running guide and
  // is dropped instead of starting a second one.
  manager->runningGuide = guide;
  MarkGuideStartedUnlock(guide->guideId);
  EnsureGuideItemSupply(guide->guideId);
  manager->Run(manager->RunGuideRoutine(guide));
}

void GuideManager::TryTriggerAfterGuide(GuideEventType evt, std::string param) {
  if (GuideManager* manager = IsGameQuitting() ? nullptr : Instance())
    manager->Run(manager->TriggerAfterGuideRoutine(evt, std::move(param)));
}

Routine GuideManager::TriggerAfterGuideRoutine(GuideEventType evt, std::string param) {
  const double deadline = Time::RealNow() + kDeferredEventSeconds;
  // Waits one frame even when no guide runs. If the guide outlasts the deadline, TryTrigger still
  // announces the event but starts nothing.
  do co_await NextFrame();
  while (runningGuide && Time::RealNow() < deadline);
  // A panel that closes for a battle does not lead back to the town.
  if (evt != GuideEventType::PanelOpened && UIManager::IsLoading()) co_return;
  TryTrigger(evt, param);
}

// --- The running guide

std::string_view GuideManager::RunningGuideId() {
  const GuideManager* manager = Existing();
  return manager && manager->runningGuide ? std::string_view(manager->runningGuide->guideId) : std::string_view();
}

Task<> GuideManager::WaitForGuide() {
  co_await Until([] { return !IsGuideRunning(); });
}

Task<bool> GuideManager::WaitForTown() {
  co_await Until([] {
    const SceneBase* scene = GameManager::GetCurScene();
    return !IsGuideRunning() && !UIManager::IsLoading() && !(scene && scene->IsPlayingStory());
  });
  // The scene is checked after the wait, because the player may have left the town in the
  // meantime.
  co_return World::Get().ActiveScene() == "Town";
}

void GuideManager::RequestSkip() {
  GuideManager* manager = Existing();
  // A request for a guide that cannot be skipped is ignored, so the flag is raised only for a
  // running guide that allows it.
  if (manager && manager->runningGuide && manager->runningGuide->canSkip) manager->skipRequested = true;
}

bool GuideManager::SkipRequested() { return IsGuideRunning() && Existing()->skipRequested; }

// runningGuide is already set when this begins, so new events are dropped even while it waits for
// a bubble to finish.
Routine GuideManager::RunGuideRoutine(const GuideConfig* config) {
  skipRequested = false;
  while (bubblePlaying) co_await NextFrame();
  if (config->canSkip && EnsurePnlGuide()) pnlGuide->SetSkipAllowed(true);
  bool completed = true;  // otherwise the guide may start again
  try {
    for (const GuideStep& step : config->steps) {
      co_await WaitForRewards();
      // The skip may have come while a reward was shown, so it is checked before the step as well
      // as after it.
      if (skipRequested) break;
      // completed stays true unless a step reports failure, so steps that report nothing count as
      // done.
      co_await RunStep(step, [&completed](bool success) { completed = success; });
      if (skipRequested || !completed) break;
    }
  } catch (...) {
    // An error ends the guide but not the cleanup below; the overlay is still hidden and
    // runningGuide cleared, or no later guide could start.
    completed = false;
    LogGuarded(this, config->guideId.c_str(), std::current_exception());
  }

  if (pnlGuide) pnlGuide->SetSkipAllowed(false);
  HideOverlay();
  runningGuide = nullptr;
  // A skip completes the guide even if the last step failed. The exchange clears the flag in the
  // same step, so it does not carry over.
  if (std::exchange(skipRequested, false) || completed) {
    Player().MarkGuideCompleted(config->guideId);
    SaveManager::MarkDirty();
  }
}

// --- The overlay

// A reward lies over whatever a step would speak of, and takes the taps.
Routine GuideManager::WaitForRewards() {
  const auto isShown = [] { return UIManager::FetchPanel<UIBase>("PnlItemGain") != nullptr; };
  if (!isShown()) co_return;
  HideOverlay();
  co_await Until([&] { return !isShown(); });
}

PnlGuide* GuideManager::EnsurePnlGuide() {
  if (!pnlGuide)
    Guard(this, "PnlGuide", [this] { pnlGuide = dynamic_cast<PnlGuide*>(UIManager::OpenNow("PnlGuide")); });
  return pnlGuide.Get();
}

void GuideManager::HideOverlay() {
  if (pnlGuide) pnlGuide->HideAll();
}

void GuideManager::PlayBubbleOnce(std::vector<std::string> lines, std::function<void()> onComplete) {
  GuideManager* manager = Instance();
  // If any of these conditions fails, the callback runs at once without a bubble, so callers can
  // rely on it to continue.
  if (manager && !manager->runningGuide && !lines.empty() && !SynchronousScope::Active())
    manager->Run(manager->RunBubbleOnceRoutine(std::move(lines), std::move(onComplete)));
  else if (onComplete)
    onComplete();
}

Routine GuideManager::RunBubbleOnceRoutine(std::vector<std::string> lines, std::function<void()> onComplete) {
  while (bubblePlaying) co_await NextFrame();
  // The flag is set without suspending after the wait loop, so two waiting bubbles cannot both
  // take the overlay. If the overlay cannot be opened, the lines are skipped and the callback
  // still runs.
  if (PnlGuide* overlay = EnsurePnlGuide()) {
    bubblePlaying = true;
    co_await overlay->Run(overlay->PlayBubble(nullptr, std::move(lines)));
    bubblePlaying = false;
    HideOverlay();
  }
  if (onComplete) onComplete();
}

// --- Targets

void GuideManager::RegisterTarget(const std::string& key, Node* node) {
  if (key.empty() || !node || IsGameQuitting()) return;
  if (GuideManager* manager = Instance()) manager->targets[key] = node;
}

void GuideManager::UnregisterTarget(const std::string& key, const Node* node) {
  // Erases the key only while it still points at this node. If A and then B register the same key,
  // A's later unregistration leaves B in place.
  if (node && FindTarget(key) == node) Existing()->targets.erase(key);
}

Node* GuideManager::FindTarget(const std::string& key) {
  const GuideManager* manager = Existing();
  if (!manager) return nullptr;
  const auto found = manager->targets.find(key);
  return found == manager->targets.end() ? nullptr : found->second.Get();
}

}  // namespace sixfold
