#include "town/screens/TownScene.h"

#include "challenges/BountySystem.h"
#include "challenges/DemonTrialSystem.h"
#include "challenges/PendingChallenge.h"
#include "challenges/RankPrivileges.h"
#include "challenges/screens/ChallengePanels.h"
#include "collection/MonthlyCardSystem.h"
#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/NetworkTimeService.h"
#include "data/PlayerData.h"
#include "data/SaveManager.h"
#include "explore/ExploreData.h"
#include "explore/IdleSystem.h"
#include "shell/AudioManager.h"
#include "shell/MusicPause.h"
#include "shell/UIManager.h"
#include "slime/ActivitySystem.h"
#include "slime/SlimeAdventureSystem.h"
#include "slime/SlimeShowdownSystem.h"
#include "slime/SlimeTrialSystem.h"
#include "slime/screens/SlimePanels.h"
#include "town/GuideManager.h"
#include "town/PrologueFlags.h"
#include "town/StorySystem.h"
#include "town/screens/PnlPrologueStory.h"
#include "town/screens/PnlTown.h"
#include "town/screens/TownPanels.h"

namespace sixfold {

Task<> TownScene::CreateSceneUI() { sceneUI = co_await UIManager::OpenPanel<PnlTown>(); }
const AudioClip* TownScene::ResolveBgm() { return AudioManager::GetBgm(BgmType::Town); }

// Runs to its end without waiting: the base reads the flag for the guide right after.
void TownScene::OnInitOver() {
  isInitOver = true;
  ExploreData& explore = DataManager::GetExploreData();
  PendingChallenge::Discard();
  StorySystem::ClearPendingBattle();             // it has outlived its battle, too, and would replace the next one
  if (explore.HasMap()) explore.ResetMembers();  // the program was ended on the way back
  if (explore.IsIdleActive()) explore.EndIdleRun();
  SaveManager::MarkDirty();
  if (explore.ConsumeFallenTip() > 0) UIManager::TellMe("墓园里又多了一座墓碑...");
  const Story story = DueStory();
  // They would stay open over the battle into which this story leads, so they wait for the visit after it.
  if (story != &TownScene::PlayStory20PreCutscene) ReopenPanels();
  if (story) {
    deferEnterSceneGuide = true;  // a guide would point at buttons that the story covers
    (this->*story)();
  } else {
    ClaimRewards();
  }
}

void TownScene::ClaimRewards() {
  RankPrivileges::GrantWaiting();
  MonthlyCardSystem::TryClaimDaily();
  IdleSystem::GrantDailyLoginReward();
}

// --- Panels from which a battle was begun

void TownScene::ReopenPanels() {
  if (BountySystem::ConsumeReopenPanel()) TownPanels::TavernBounty();
  if (DemonTrialSystem::ConsumeReopenPanel()) ChallengePanels::Trial();
  ReopenSlimePanels();
}

// The activity may have ended during the battle or the run.
void TownScene::ReopenSlimePanels() {
  const bool wasOnRun = SlimeAdventureSystem::ConsumeReopenPanel();
  const std::optional<AttributeKey> trialType = SlimeTrialSystem::ConsumeReopenPanel();
  const bool wasInShowdown = SlimeShowdownSystem::ConsumeReopenPanel();
  const ActivityPhase phase = GetSlimeActivityPhase();
  if (phase == ActivityPhase::Closed) return;
  const bool onlyHub = phase == ActivityPhase::Redeem && (trialType || wasInShowdown);
  if (wasOnRun || onlyHub) EnsureSlimeHubOpen();
  if (onlyHub) return;
  if (trialType) ReopenSlimeTrialPanel(*trialType);
  if (wasInShowdown) ReopenSlimeShowdownPanel();
}

Task<> TownScene::ReopenSlimeTrialPanel(AttributeKey trialType) {
  const Ref<UIBase> hub = co_await EnsureSlimeHubOpen();
  co_await SlimePanels::Trial(hub, trialType);
}

Task<> TownScene::ReopenSlimeShowdownPanel() {
  const Ref<UIBase> hub = co_await EnsureSlimeHubOpen();
  co_await SlimePanels::Showdown(hub);
}

Task<Ref<UIBase>> TownScene::EnsureSlimeHubOpen() {
  if (UIBase* open = UIManager::FetchPanel<UIBase>("PnlActivitySlime")) co_return Ref<UIBase>(open);
  co_return co_await SlimePanels::Hub(GetSlimeActivityPhase());
}

ActivityPhase TownScene::GetSlimeActivityPhase() {
  const ActivityConfig* activity = ConfigManager::GetActivityConfig("SlimeAdventure");
  return activity ? ActivitySystem::GetPhase(activity, NetworkTimeService::TryGetSessionDayStamp())
                  : ActivityPhase::Active;
}

// A reopened panel covers the buttons at which the town's guides point, so they wait until it has closed.
void TownScene::AnnounceToGuides() {
  for (const char* name : {"PnlBounty", "PnlTrial", "PnlActivitySlime"})
    if (UIBase* panel = UIManager::FetchPanel<UIBase>(name)) {
      panel->Closed.Add([] { GuideManager::TryTriggerAfterGuide(GuideEventType::EnterScene, "Town"); });
      return;
    }
  SceneBase::AnnounceToGuides();
}

// --- Stories: one for each visit. One that fails stays due.

TownScene::Story TownScene::DueStory() {
  const PlayerData& player = DataManager::GetPlayerData();
  const int cleared = player.HighestClearedLevel();
  if (PrologueFlags::TrialDone() && !PrologueFlags::AwakeningDone()) return &TownScene::PlayAwakeningStory;
  if (cleared >= 8 && !player.IsGuideCompleted(StorySystem::kStory8Mark)) return &TownScene::PlayStory8Cutscene;
  if (cleared >= 20 && !player.IsGuideCompleted(StorySystem::kStory20Mark)) return &TownScene::PlayStory20PreCutscene;
  return nullptr;
}

Task<> TownScene::PlayAwakeningStory() {
  if (const Ref<PnlPrologueStory> story = PnlPrologueStory::TryOpen()) {
    if (co_await PnlPrologueStory::Play(story, &PnlPrologueStory::PlayAwakening)) PrologueFlags::MarkAwakeningDone();
    if (story) story->Close();
  }
  FireEnterSceneGuide();
}

Task<> TownScene::PlayStory8Cutscene() {
  const MusicPause silence;  // the town's music would only begin before the story stops it
  if (const Ref<PnlPrologueStory> story = co_await PnlPrologueStory::OpenBehindBlack()) {
    if (co_await PnlPrologueStory::Play(story, &PnlPrologueStory::PlayLevel8)) {
      DataManager::GetPlayerData().MarkGuideCompleted(StorySystem::kStory8Mark);
      SaveManager::MarkDirty();
    }
    if (story) story->Close();
  }
  FireEnterSceneGuide();
}

// Its battle settles the story, and marks it. Until then every visit begins it again.
Task<> TownScene::PlayStory20PreCutscene() {
  MusicPause silence;
  const Ref<PnlPrologueStory> story = co_await PnlPrologueStory::OpenBehindBlack();
  if (!story || !co_await PnlPrologueStory::Play(story, &PnlPrologueStory::PlayLevel20Pre)) {
    if (story) story->Close();
    co_return FireEnterSceneGuide();
  }
  StorySystem::SetPendingBattle(StorySystem::kStory20Battle);
  CloseSceneUI();
  silence.LastUntilNextScene();
  GameManager::SwitchScene("Battle");
  if (story) story->CloseUnderLoadingScreen();
}

}  // namespace sixfold
