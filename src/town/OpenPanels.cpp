/*
 * Opens panels by name and hands the caller the opened panel, or none after telling the player
 * that it is still to come. Most functions go through the local Open, which checks for a template
 * first. Setting and Dialogue open their panel by its type, because they go on to call its own
 * methods. Dialogue and TavernBounty also take hold of a venue's backdrop before they wait, and
 * pass it to the panel afterwards.
 */
#include "town/OpenPanels.h"

#include "data/ConfigManager.h"
#include "data/configs/ConfigTables.h"
#include "engine/assets/Assets.h"
#include "shell/AudioManager.h"
#include "shell/PnlSetting.h"
#include "shell/UIManager.h"
#include "shell/VenueHold.h"
#include "town/PnlDialogue.h"

namespace sixfold {
namespace {

// Whoever builds one of these panels gives its function a body that calls the panel's own Open.
OpenPanels::Opened Open(std::string uiName, Ref<UIBase> parentUI = {}) {
  // Asked before anything is loaded. The name and the parent are taken by value, since the
  // coroutine still needs them after it has waited.
  if (!OpenPanels::Exists(uiName)) {
    UIManager::TellMe("敬请期待");
    co_return Ref<UIBase>();
  }
  const Ref<UIBase> panel = co_await UIManager::OpenPanel<UIBase>(uiName);
  panel->SetParentUI(parentUI.Get());
  co_return panel;
}

}  // namespace

bool OpenPanels::Exists(const std::string& uiName) {
  const UIConfig* config = ConfigManager::FindUIConfig(uiName);
  // A panel that is listed but whose prefab is missing counts as absent, just like one that is not
  // listed.
  return config && Assets::Exists(config->PrefabPath);
}

OpenPanels::Opened OpenPanels::Characters() { return Open("PnlCharacter"); }
OpenPanels::Opened OpenPanels::Setting() {
  const Ref<PnlSetting> panel = co_await UIManager::OpenPanel<PnlSetting>();
  panel->Open();
  co_return Ref<UIBase>(panel);
}
OpenPanels::Opened OpenPanels::Arena() { return Open("PnlArena"); }
OpenPanels::Opened OpenPanels::Trial() { return Open("PnlTrial"); }
OpenPanels::Opened OpenPanels::Bounty() { return Open("PnlBounty"); }
OpenPanels::Opened OpenPanels::SkinGift(std::string) { return Open("PnlSkinGift"); }

OpenPanels::Opened OpenPanels::TavernBounty() {
  const DialogueConfig* tavern = ConfigManager::Tables().dialogues.Find("Tavern");
  VenueHold venue = tavern ? VenueHold::Enter(tavern->background.Get()) : VenueHold();
  const Ref<UIBase> panel = co_await Bounty();
  // The panel takes over the backdrop. If none was opened, the hold stays in this coroutine and
  // ends with it.
  if (panel) std::move(venue).GiveTo(*panel);
  co_return panel;
}

OpenPanels::Opened OpenPanels::Dialogue(std::string dialogueId) {
  const DialogueConfig* config = ConfigManager::Tables().dialogues.Find(dialogueId);
  if (!config || !Exists("PnlDialogue")) {
    UIManager::TellMe("敬请期待");
    co_return Ref<UIBase>();
  }
  VenueHold venue = VenueHold::Enter(config->background.Get());
  const Ref<PnlDialogue> panel = co_await UIManager::OpenPanel<PnlDialogue>();
  std::move(venue).GiveTo(*panel);
  // The music is pushed right here, while the handler is being made, and not when the panel
  // closes. The handler keeps what the push returned, so that closing takes off this very push. A
  // venue without music pushes nothing.
  if (const AudioClip* music = AudioManager::GetNpcBgm(dialogueId))
    panel->Closed.Add([push = AudioManager::PushUIBgm(music)] { AudioManager::PopUIBgm(push); });
  // Comes last, so that the backdrop and the handler for the music are in place before the first
  // line.
  panel->Play(*config);
  co_return Ref<UIBase>(panel);
}

OpenPanels::Opened OpenPanels::SlimeActivity(ActivityPhase) { return Open("PnlActivitySlime"); }
OpenPanels::Opened OpenPanels::SlimeTrial(Ref<UIBase> hub, std::optional<AttributeKey>) {
  return Open("PnlSlimeTrial", hub);
}
OpenPanels::Opened OpenPanels::SlimeShowdown(Ref<UIBase> hub) { return Open("PnlSlimeShowdown", hub); }

OpenPanels::Opened OpenPanels::ChaosShop() { return Open("PnlShopChaos"); }
OpenPanels::Opened OpenPanels::WarehouseTransfer() { return Open("PnlWarehouse"); }

}  // namespace sixfold
