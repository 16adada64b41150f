/*
 * Opens venue panels over their backdrops and holds back rewards until the town is in view. A
 * VenueHold is entered before the panel loads and handed to it once open, so the backdrop lasts
 * from the press to the closing.
 */
#include "town/screens/TownPanels.h"

#include "challenges/screens/ChallengePanels.h"
#include "data/ConfigManager.h"
#include "data/configs/ConfigTables.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"
#include "shell/screens/PnlItemGain.h"
#include "shell/ui/VenueHold.h"
#include "town/GuideManager.h"
#include "town/screens/PnlDialogue.h"
#include "town/screens/PnlTown.h"

namespace sixfold {

OpenedPanel TownPanels::TavernBounty() {
  const DialogueConfig* tavern = ConfigManager::Tables().dialogues.Find("Tavern");
  VenueHold venue = tavern ? VenueHold::Enter(tavern->background.Get()) : VenueHold();
  const Ref<UIBase> panel = co_await ChallengePanels::Bounty();
  // If no panel came, the hold stays here and ends with this function.
  if (panel) std::move(venue).GiveTo(*panel);
  co_return panel;
}

OpenedPanel TownPanels::Dialogue(std::string dialogueId) {
  const DialogueConfig* config = ConfigManager::GetDialogueConfig(dialogueId);
  if (!config) co_return Ref<UIBase>();
  VenueHold venue = VenueHold::Enter(config->background.Get());
  const Ref<PnlDialogue> panel = co_await UIManager::OpenPanel<PnlDialogue>();
  std::move(venue).GiveTo(*panel);
  // The captured handle lets the closing panel take back its own music.
  if (const AudioClip* music = AudioManager::GetNpcBgm(dialogueId))
    panel->Closed.Add([push = AudioManager::PushUIBgm(music)] { AudioManager::PopUIBgm(push); });
  panel->Play(*config);
  co_return Ref<UIBase>(panel);
}

Task<bool> TownPanels::WaitForView() {
  const auto isTitle = [] { return World::Get().ActiveScene() == "Title"; };
  // The title ends the wait too, or it would carry over into another game.
  co_await Until(
      [isTitle] { return isTitle() || (!GuideManager::IsGuideRunning() && PnlTown::IsButtonUncovered("BtnExplore")); });
  co_return !isTitle();
}

Task<> TownPanels::Reward(std::vector<LootEntry> loot) {
  // Empty loot returns without waiting.
  if (!loot.empty() && co_await WaitForView()) co_await PnlItemGain::ShowAndWait(std::move(loot));
}

}  // namespace sixfold
