// Runs the tutorial guides of Assets/Configs/GuideConfigs. The game announces events; the first guide that matches one
// starts, and its steps play one after another. One guide runs at a time, and events during it are dropped.
//   GuideManager.cpp        starting and ending guides, the registry of targets
//   GuideManager_steps.cpp  the five kinds of step
#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "data/Enums.h"
#include "engine/core/ManagerSingleton.h"

namespace sixfold {

class PnlGuide;
struct GuideConfig;
struct GuideStep;

class GuideManager : public ManagerSingleton<GuideManager> {
 public:
  static constexpr float kTargetWaitTimeout = 15;  // seconds that a click step waits for a missing or hidden target

  static void TryTrigger(GuideEventType evt, const std::string& param);
  // Offers the event in the next frame or, if a guide is running, when it ends within a second.
  static void TryTriggerAfterGuide(GuideEventType evt, std::string param);
  static bool IsGuideRunning() { return !RunningGuideId().empty(); }
  static Task<> WaitForGuide();  // for what must not open while a guide points at the screen
  // For rewards that wait for the network: completes when no guide runs, no story plays and no scene is loading. False
  // outside the town, where the reward would cover a fight; the next visit pays it.
  static Task<bool> WaitForTown();
  static std::string_view RunningGuideId();  // empty while none runs
  static void RequestSkip();                 // a skipped guide counts as completed
  static bool SkipRequested();
  // Speaks the lines outside of any guide, then calls back. While a guide runs it calls back at once.
  static void PlayBubbleOnce(std::vector<std::string> lines, std::function<void()> onComplete);

  // The latest registration of a key wins. GuideTarget calls these.
  static void RegisterTarget(const std::string& key, Node* node);
  static void UnregisterTarget(const std::string& key, const Node* node);
  static Node* FindTarget(const std::string& key);

  // Fires for every event that is offered to the guides, whether or not one starts.
  static Signal<GuideEventType, const std::string&>& Heard();

 protected:
  void BeforeDestroy() override;

 private:
  Routine TriggerAfterGuideRoutine(GuideEventType evt, std::string param);
  Routine RunGuideRoutine(const GuideConfig* config);
  Routine RunBubbleOnceRoutine(std::vector<std::string> lines, std::function<void()> onComplete);
  PnlGuide* EnsurePnlGuide();  // null, with an error in the log, if it cannot be opened
  void HideOverlay();
  Routine WaitForRewards();

  using OnResult = std::function<void(bool success)>;
  Routine RunStep(GuideStep step, OnResult onResult);
  Routine RunDialogueStep(std::string dialogueId);
  Routine RunClickTargetStep(std::string key, float padding, OnResult onResult);
  Routine RunKnowledgeStep(std::string knowledgeId);
  Routine RunItemGainStep(LootType lootType, int lootCount);

  std::map<std::string, Ref<Node>> targets;
  const GuideConfig* runningGuide = nullptr;
  bool skipRequested = false;
  bool bubblePlaying = false;  // of PlayBubbleOnce: whoever else needs the overlay waits for it
  Ref<PnlGuide> pnlGuide;      // stays open, hidden, between guides
};

}  // namespace sixfold
