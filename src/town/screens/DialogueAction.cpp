/*
 * Turns an action type and its param into what the player sees, mostly a feature's panel over the
 * venue. Run has Create look the type up in kActions and make a fresh action; Execute stores the
 * param and the dialogue, then calls OnExecute. Since the object is gone right after that,
 * whatever has to wait runs in free or static coroutines that are given copies of what they need.
 */
#include "town/screens/DialogueAction.h"

#include "challenges/screens/ChallengePanels.h"
#include "collection/screens/CollectionPanels.h"
#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/NetworkTimeService.h"
#include "data/PlayerData.h"
#include "data/SaveManager.h"
#include "data/Tips.h"
#include "engine/core/Log.h"
#include "lucky666/screens/Lucky666Panels.h"
#include "roster/screens/RosterPanels.h"
#include "shell/MusicPause.h"
#include "shell/UIManager.h"
#include "shell/ui/VenueBackground.h"
#include "shell/ui/VenueHold.h"
#include "summon_shop/screens/SummonShopPanels.h"
#include "town/RedDotSystem.h"
#include "town/screens/PnlDialogue.h"
#include "town/screens/PnlPrologueStory.h"
#include "town/screens/PnlTown.h"

namespace sixfold {
namespace {

// Keeps the venue's backdrop behind the panel until it closes. If the panel fails to open, the hold is released.
Task<> OpenOverVenue(std::function<OpenedPanel()> open) {
  // Taken before the wait, so the backdrop is already held while the panel opens. The coroutine
  // has its own copy of open, so a lambda's captures outlive the action that passed it.
  VenueHold venue = VenueHold::EnterCurrent();
  const Ref<UIBase> panel = co_await open();
  if (panel) std::move(venue).GiveTo(*panel);
}

// --- Actions that open a panel

template <OpenedPanel (*open)()>
class VenueAction : public DialogueAction {
  // The function is a template argument, so this one body serves every panel that needs no param.
  void OnExecute() override { OpenOverVenue(open); }
};
using OpenWarehouseAction = VenueAction<RosterPanels::Warehouse>;
using OpenTombAction = VenueAction<CollectionPanels::Tomb>;
using OpenBlessingAction = VenueAction<CollectionPanels::Blessings>;
using OpenDonateAction = VenueAction<CollectionPanels::Donation>;
using OpenLibraryAction = VenueAction<CollectionPanels::Library>;
using OpenSummonChaosAction = VenueAction<SummonShopPanels::ChaosSummon>;
using OpenSummonHumanAction = VenueAction<SummonShopPanels::HumanSummon>;
using OpenShopChaosAction = VenueAction<SummonShopPanels::ChaosShop>;
using OpenAdventureRankAction = VenueAction<ChallengePanels::AdventureRank>;
using OpenBountyAction = VenueAction<ChallengePanels::Bounty>;

class OpenShopAction : public DialogueAction {
  void OnExecute() override {
    // The comparison is made now, in the capture, so the lambda holds a bool and does not reach
    // back into the action's param. "sell" counts as "Sell"; an empty or other param gives false.
    OpenOverVenue([selling = EqualsIgnoreCase(param, "Sell")] { return SummonShopPanels::GoldShop(selling); });
  }
};

class OpenRankAction : public DialogueAction {
  void OnExecute() override {
    OpenOverVenue([] { return RosterPanels::Rank(); });
  }
};

class OpenFusionAction : public DialogueAction {
  void OnExecute() override {
    // A param that names no FusionMode, an empty one for instance, falls back to Fuse.
    // OpenTrinketAction does the same with Craft.
    const FusionMode mode = ParseEnum<FusionMode>(param).value_or(FusionMode::Fuse);
    OpenOverVenue([mode] { return RosterPanels::Fusion(mode); });
  }
};

class OpenTrinketAction : public DialogueAction {
  void OnExecute() override {
    const TrinketMode mode = ParseEnum<TrinketMode>(param).value_or(TrinketMode::Craft);
    OpenOverVenue([mode] { return CollectionPanels::Trinkets(mode); });
  }
};

class OpenCodexAction : public DialogueAction {
  // Does not go through OpenOverVenue, so no venue hold is taken for this panel.
  void OnExecute() override { CollectionPanels::Codex(); }
};

// --- The others

// Any choice without a jump ends the dialogue, so there is nothing left to do.
class CloseDialogueAction : public DialogueAction {
  void OnExecute() override {}
};

class DailyQuoteAction : public DialogueAction {
  void OnExecute() override { OpenOverVenue(ShowQuote); }

  static OpenedPanel ShowQuote() {
    // The remainder keeps the index inside the list, so the quotes start over at its end: with 30
    // quotes, day 64 would show index 4.
    const char* quote = Tips::DailyQuotes[size_t(RedDotSystem::TodayQuoteDay()) % std::size(Tips::DailyQuotes)];
    RedDotSystem::MarkDailyQuoteRead();
    const Ref<PnlDialogue> panel = co_await UIManager::OpenPanel<PnlDialogue>();
    panel->PlayLines({{.text = "今日一言："}, {.text = Format("「{0}」", quote)}});
    // Returned as a plain UIBase, so that OpenOverVenue can hand the venue hold to it.
    co_return Ref<UIBase>(panel);
  }
};

class OpenLucky666Action : public DialogueAction {
  void OnExecute() override { OpenLucky666(dialogue); }

  // Treats a dialogue without lines like a missing one: logs its id and returns null, on which the
  // caller gives up.
  static const DialogueConfig* RequireDialogue(const char* dialogueId) {
    const DialogueConfig* config = ConfigManager::GetDialogueConfig(dialogueId);
    if (config && !config->lines.empty()) return config;
    Log::Error(Format("[OpenLucky666Action] 缺少 {0} 对话配置或未配置对话行", dialogueId));
    return nullptr;
  }

  static Task<> PlayIntroduction(const DialogueConfig* intro, const Sprite* nextBackground) {
    co_await PnlPrologueStory::PlayDialogue(intro);
    // Set only after PlayDialogue has returned, so an introduction that was cut off by quitting
    // the game is played again.
    DataManager::GetPlayerData().SetLucky666IntroSeen(true);
    SaveManager::MarkDirty();
    // The backdrop is swapped while the screen is black: 0.8 seconds to fade out, 1.2 held, 0.8 to
    // fade in.
    co_await UIManager::FadeToBlack(0.8f);
    co_await Seconds(1.2f);
    VenueBackground::SetCurrent(nextBackground);
    co_await UIManager::FadeFromBlack(0.8f);
  }

  static Task<> OpenLucky666(Ref<PnlDialogue> sourceDialogue) {
    // Noted before the first wait, as the Ref turns null once the dialogue has gone and could not
    // tell the two cases apart afterwards.
    const bool fromVenue = bool(sourceDialogue);
    if (!co_await NetworkTimeService::GetSessionUnixTimeAsync())
      co_return UIManager::TellMe("需要联网验证时间才能进入，请检查网络");
    // A dialogue that closed during the time check does not stop the visit as long as the town's
    // church button is uncovered. A call that came without a dialogue skips this test.
    if (fromVenue && !sourceDialogue && !PnlTown::IsButtonUncovered("BtnChurch"))
      co_return;  // gone elsewhere meanwhile
    const DialogueConfig* repeat = RequireDialogue("Lucky666Repeat");
    if (!repeat) co_return;
    const bool firstVisit = !DataManager::GetPlayerData().Lucky666IntroSeen();
    // A first visit plays the introduction and then the repeat dialogue, so it needs both. Either
    // one missing ends the visit before the backdrop or the music is touched.
    const DialogueConfig* first = firstVisit ? RequireDialogue("Lucky666Intro") : repeat;
    if (!first) co_return;

    // While the source dialogue is still open, its backdrop is kept; otherwise the hold starts
    // with the background of the dialogue that plays first.
    VenueHold venue = sourceDialogue ? VenueHold::EnterCurrent() : VenueHold::Enter(first->background.Get());
    auto silence = std::make_shared<MusicPause>();  // or the town's music returns for a moment with the dialogue's end
    while (sourceDialogue) co_await NextFrame();
    // The source dialogue has gone by now, so its backdrop does not change while it is still on
    // screen.
    VenueBackground::SetCurrent(first->background.Get());
    if (firstVisit) co_await PlayIntroduction(first, repeat->background.Get());
    co_await PnlPrologueStory::PlayDialogue(repeat);

    const Ref<UIBase> panel = co_await Lucky666Panels::Slot();
    // On this exit the hold and the pause both end with the coroutine.
    if (!panel) co_return;
    std::move(venue).GiveTo(*panel);
    // The pause moves into the handler, so the music stays paused until the panel closes.
    panel->Closed.Add([silence = std::move(silence)]() mutable { silence.reset(); });
  }
};

// The table below is constexpr and holds plain function pointers, so each class gets its own
// instance of this function.
template <class Action>
std::unique_ptr<DialogueAction> Make() {
  return std::make_unique<Action>();
}

// A new action class takes effect only with an entry here. Create returns the first match.
constexpr struct {
  DialogueActionType type;
  std::unique_ptr<DialogueAction> (*make)();
} kActions[] = {
    {DialogueActionType::CloseDialogue, Make<CloseDialogueAction>},
    {DialogueActionType::OpenShop, Make<OpenShopAction>},
    {DialogueActionType::OpenWarehouse, Make<OpenWarehouseAction>},
    {DialogueActionType::OpenTomb, Make<OpenTombAction>},
    {DialogueActionType::OpenFusion, Make<OpenFusionAction>},
    {DialogueActionType::OpenRank, Make<OpenRankAction>},
    {DialogueActionType::OpenTrinket, Make<OpenTrinketAction>},
    {DialogueActionType::OpenBlessing, Make<OpenBlessingAction>},
    {DialogueActionType::OpenDonate, Make<OpenDonateAction>},
    {DialogueActionType::OpenSummonChaos, Make<OpenSummonChaosAction>},
    {DialogueActionType::OpenSummonHuman, Make<OpenSummonHumanAction>},
    {DialogueActionType::OpenShopChaos, Make<OpenShopChaosAction>},
    {DialogueActionType::OpenAdventureRank, Make<OpenAdventureRankAction>},
    {DialogueActionType::OpenBounty, Make<OpenBountyAction>},
    {DialogueActionType::OpenLibrary, Make<OpenLibraryAction>},
    {DialogueActionType::DailyQuote, Make<DailyQuoteAction>},
    {DialogueActionType::OpenCodex, Make<OpenCodexAction>},
    {DialogueActionType::OpenLucky666, Make<OpenLucky666Action>},
};

}  // namespace

std::unique_ptr<DialogueAction> DialogueAction::Create(DialogueActionType type) {
  for (const auto& action : kActions)
    if (action.type == type) return action.make();
  return nullptr;
}

void DialogueAction::Run(DialogueActionType type, std::string param, Ref<PnlDialogue> dialogue) {
  if (const auto action = Create(type)) action->Execute(std::move(param), dialogue);
}

void DialogueAction::Execute(std::string newParam, Ref<PnlDialogue> newDialogue) {
  param = std::move(newParam);
  dialogue = newDialogue;
  OnExecute();
}

}  // namespace sixfold
