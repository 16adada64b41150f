// The five kinds of step. Only a click step can fail; the others skip themselves when their data is missing.
#include <algorithm>

#include "collection/KnowledgeSystem.h"
#include "collection/screens/PnlKnowledge.h"
#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/NetworkTimeService.h"
#include "data/PlayerData.h"
#include "data/SaveManager.h"
#include "data/configs/GuideConfig.h"
#include "engine/core/Log.h"
#include "engine/ui/Canvas.h"
#include "shell/GameManager.h"
#include "shell/screens/PnlItemGain.h"
#include "town/GuideManager.h"
#include "town/screens/GuideClickProbe.h"
#include "town/screens/PnlGuide.h"
#include "town/screens/PnlPrologueStory.h"

namespace sixfold {
namespace {

// The probes beside a target's click handlers, removed when this goes out of scope.
class ClickProbes {
 public:
  ClickProbes(const Node& target, const std::function<void()>& onClicked) {
    for (Component* component : target.GetAllBelow<Component>()) {
      const auto* handler = dynamic_cast<PointerHandler*>(component);
      if (!handler || !handler->HearsPointer() || component->Get<GuideClickProbe>()) continue;
      probes.push_back(component->GetNode().Add<GuideClickProbe>());
      probes.back()->onClicked = onClicked;
    }
  }
  ClickProbes(const ClickProbes&) = delete;
  ~ClickProbes() {
    for (const Ref<GuideClickProbe>& probe : probes) Destroy(probe.Get());
  }
  bool Empty() const { return probes.empty(); }

 private:
  std::vector<Ref<GuideClickProbe>> probes;
};

// A target in a group that refuses input, as one that is still fading in, counts as hidden.
Node* FindPressable(const std::string& key) {
  Node* target = GuideManager::FindTarget(key);
  return target && !target->Destroyed() && CanvasGroup::Accepts(*target) ? target : nullptr;
}

}  // namespace

Routine GuideManager::RunStep(GuideStep step, OnResult onResult) {
  switch (step.stepType) {
    case GuideStepType::Dialogue:
      co_await RunDialogueStep(step.dialogueId);
      break;
    case GuideStepType::ClickTarget:
      co_await RunClickTargetStep(step.targetKey, step.holePadding, onResult);
      break;
    case GuideStepType::GuideBubble:
      if (PnlGuide* overlay = EnsurePnlGuide())
        co_await overlay->Run(overlay->PlayBubble(step.bubblePortrait.Get(), step.bubbleLines, step.bubbleDrop));
      break;
    case GuideStepType::Knowledge:
      co_await RunKnowledgeStep(step.knowledgeId);
      break;
    case GuideStepType::ItemGain:
      co_await RunItemGainStep(step.lootType, step.lootCount);
      break;
  }
}

Routine GuideManager::RunDialogueStep(std::string dialogueId) {
  const DialogueConfig* config = ConfigManager::GetDialogueConfig(dialogueId);
  if (!config) co_return Log::Warning("[Guide] 对话步引用了不存在的对话: " + dialogueId + "，跳过");
  HideOverlay();
  try {
    co_await PnlPrologueStory::PlayDialogue(config);
  } catch (...) {
    LogGuarded(this, "dialogue step", std::current_exception());
  }
}

// A target that is hidden, or whose pooled cell takes another key, is searched for again within the same time limit.
Routine GuideManager::RunClickTargetStep(std::string key, float padding, OnResult onResult) {
  const Ref<PnlGuide> overlay = EnsurePnlGuide();
  const auto clicked = std::make_shared<bool>(false);
  onResult(false);  // until the target has been clicked
  for (float waited = 0; !*clicked;) {
    if (!overlay || skipRequested) co_return;
    const Ref<Node> target = FindPressable(key);
    if (!target) {
      overlay->ShowFullMask(false);
      waited += Time::Delta();
      if (waited >= kTargetWaitTimeout) co_return Log::Warning("[Guide] 等待引导目标超时: " + key + "，中止引导");
      co_await NextFrame();
      continue;
    }

    overlay->ShowHoleMask(*target, padding);
    const ClickProbes probes(*target, [clicked, overlay] {
      *clicked = true;
      if (overlay) overlay->ShowFullMask(false);
    });
    while (overlay && !skipRequested && !*clicked) {
      if (!target || target->Destroyed())
        co_return Log::Warning("[Guide] 引导目标在等待点击期间消失: " + key + "，中止引导");
      if (FindPressable(key) != target.Get()) break;
      overlay->UpdateHole(*target, padding);
      *clicked = probes.Empty() && Input::PressedNow() && overlay->IsScreenPointInHole(Input::Position());
      if (!*clicked) co_await NextFrame();
    }
  }
  onResult(true);
  if (overlay) overlay->ShowFullMask(false);
  co_await NextFrame();
}

Routine GuideManager::RunKnowledgeStep(std::string knowledgeId) {
  if (!ConfigManager::GetKnowledgeConfig(knowledgeId))
    co_return Log::Warning("[Guide] 知识步引用了不存在的知识: " + knowledgeId + "，跳过");
  KnowledgeSystem::Unlock(knowledgeId);
  HideOverlay();
  try {
    const Ref<PnlKnowledge> card = co_await KnowledgeSystem::Show(knowledgeId);
    if (card) co_await card->Closed.Next();
  } catch (...) {
    LogGuarded(this, "knowledge step", std::current_exception());
  }
}

// These are the day's login tickets: this step or the login reward gives them, whichever comes first.
Routine GuideManager::RunItemGainStep(LootType lootType, int lootCount) {
  if (lootType != LootType::IdleTicket)
    co_return Log::Warning(Format("[Guide] 发奖步暂不支持该战利品类型: {0}，跳过", ToName(lootType)));
  HideOverlay();  // the time servers may take long to answer
  const int scene = GameManager::SwitchCount();
  const std::optional<int64_t> now = co_await NetworkTimeService::GetSessionUnixTimeAsync();
  if (!now || GameManager::SwitchCount() != scene) co_return;  // the player may be in a fight by now
  PlayerData& player = DataManager::GetPlayerData();
  const int today = NetworkTimeService::DayStampFromUnix(*now);
  if (player.IsDailyLoginTicketClaimedToday(today)) co_return;
  player.MarkDailyLoginTicketClaimed(today);
  player.AddIdleTicket(lootCount);
  SaveManager::MarkDirty();
  co_await PnlItemGain::ShowAndWait({LootEntry::IdleTicket(lootCount)});
}

}  // namespace sixfold
