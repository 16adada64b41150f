/*
 * Prepares the exploration run and connects it to its panel. CreateSceneUI opens the panel into
 * sceneUI, and OnInitOver relies on it being there to show members, map and backdrop; with no such
 * panel it skips that part. OnInitOver itself never waits: the prologue and the next idle round go
 * on as separate tasks or callbacks, which therefore check that their panel still exists before
 * touching it. The run's state lives in DataManager, not in the scene.
 */
#include "explore/screens/ExploreScene.h"

#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/LevelUtil.h"
#include "data/PlayerData.h"
#include "data/SaveManager.h"
#include "data/configs/LevelConfig.h"
#include "data/configs/RegionConfig.h"
#include "engine/media/AudioClip.h"
#include "engine/ui/SpriteRenderer.h"
#include "explore/ExploreData.h"
#include "explore/IdleSystem.h"
#include "explore/screens/PnlExplore.h"
#include "explore/screens/PnlResultIdle.h"
#include "shell/UIManager.h"
#include "town/GuideManager.h"
#include "town/PrologueScript.h"
#include "town/screens/PnlPrologueStory.h"

namespace sixfold {
namespace {

// Of the run's level; a slime adventure without one plays in the grassland.
const RegionConfig* ShownRegion() {
  // The level's own region wins. The result is null only when there is neither such a region nor a
  // slime adventure, or when the adventure's region is not found.
  const RegionConfig* region = ExploreScene::GetCurrentRegion();
  const bool isSlimeRun = DataManager::GetExploreData().IsSlimeAdventureActive();
  return region || !isSlimeRun ? region : ConfigManager::GetRegionConfig(ExploreData::SlimeAdventureRegionId);
}

}  // namespace

void ExploreScene::Describe(Fields& fields) {
  SceneBase::Describe(fields);
  fields("background", background);
}

const RegionConfig* ExploreScene::GetCurrentRegion() {
  const LevelConfig* level = LevelUtil::ResolveLevelConfig(DataManager::GetExploreData().CurrentLevelId());
  return level ? ConfigManager::GetRegionConfig(level->regionId) : nullptr;
}

Task<> ExploreScene::CreateSceneUI() { sceneUI = co_await UIManager::OpenPanel<PnlExplore>(); }

const AudioClip* ExploreScene::ResolveBgm() {
  const RegionConfig* region = ShownRegion();
  return region ? region->bgm.Get() : nullptr;
}

// Runs to its end without waiting: the base reads the flag for the guide right after.
void ExploreScene::OnInitOver() {
  isInitOver = true;
  ExploreData& explore = DataManager::GetExploreData();
  // No members means the run is new: they are created and the level loaded. Otherwise the run
  // continues as it stands, and the guide for entering the level is not triggered again.
  if (explore.GetMembers().empty()) {
    explore.InitMembers();
    explore.LoadLevel(explore.CurrentLevelId());
    GuideManager::TryTrigger(GuideEventType::EnterLevel, explore.CurrentLevelId());
  }
  // Has to come before the map is read below.
  explore.EnsureMap();
  explore.CancelPendingStep();  // saved before its tile was settled
  const std::string levelId = explore.CurrentLevelId();
  EnsureNightTorchForGuide(levelId);
  const ExploreMapData& map = explore.GetMap();
  // Told only on the starting tile, so coming back in the middle of a run does not repeat it.
  if (explore.IsNightLevel() && explore.GetPlayerPos() == GridPos{map.startX, map.startY})
    UIManager::TellMe("夜幕降临 视线受阻");

  if (auto* panel = dynamic_cast<PnlExplore*>(sceneUI.Get())) {
    panel->ShowMembers(explore.GetSlots());
    panel->RefreshMap();
    if (const RegionConfig* region = ShownRegion()) {
      // Without a region of the level's own, the slime adventure's fallback is shown, and that by
      // day.
      const bool isNight = GetCurrentRegion() && LevelUtil::IsNightId(levelId);
      const Sprite* picture = region->GetBackground(isNight).Get();
      panel->SetBackground(picture);
      if (picture) background->SetSprite(picture);
    }
  }
  if (explore.ConsumePendingPrologueIntro()) {
    // The opening plays on after this method returns, so the guide is held back here and each of
    // the two tasks fires it at its end.
    deferEnterSceneGuide = true;
    levelId == "PrologueHuman" ? PlayPrologueIntro() : PlayMonsterPrologueIntro();
  }
  if (explore.IsIdleActive() && explore.IsIdlePendingNextRound()) ResumeIdleNextRound();
}

// The tutorial about the night lights a torch.
void ExploreScene::EnsureNightTorchForGuide(std::string_view levelId) {
  PlayerData& player = DataManager::GetPlayerData();
  // Concerns only the night form of level 1, and only until that guide is completed.
  if (levelId != LevelUtil::NightIdOf("1") || player.IsGuideCompleted("NightTorchIntro")) return;
  // One torch is enough: nothing is added if the backpack has any, and the save is marked only
  // when the new one was accepted.
  if (player.GetBackpackCount("Torch") == 0 && player.TryAddToBackpack("Torch", 1)) SaveManager::MarkDirty();
}

// --- The prologue's openings

Task<> ExploreScene::PlayPrologueIntro() {
  const Ref<PnlPrologueStory> story = PnlPrologueStory::TryOpen();
  co_await PnlPrologueStory::Play(story, &PnlPrologueStory::PlayIntro);
  // The story may be missing or gone after the wait; the guide is fired in either case.
  if (story) story->Close();
  FireEnterSceneGuide();
}

Task<> ExploreScene::PlayMonsterPrologueIntro() {
  const Ref panel = dynamic_cast<PnlExplore*>(sceneUI.Get());
  // The guide is hidden during the dialogue.
  if (panel) panel->HideGuide();
  co_await PnlPrologueStory::PlayDialogue(PrologueScript::BuildMonsterIntro());
  if (panel) panel->RefreshMap();
  FireEnterSceneGuide();
}

// --- Between two rounds of an idle run

void ExploreScene::ResumeIdleNextRound() {
  // Holds the scene by Ref because the callback may run after it has gone. The round is started
  // and saved regardless; only the panel's refresh needs the scene.
  const auto start = [self = Ref(this)] {
    ExploreData& explore = DataManager::GetExploreData();
    IdleSystem::StartNextRound(explore.CurrentLevelId());
    SaveManager::MarkDirty("Explore");
    auto* panel = self ? dynamic_cast<PnlExplore*>(self->sceneUI.Get()) : nullptr;
    if (!panel) return;
    panel->ShowMembers(explore.GetSlots());
    panel->RefreshMap();
  };
  // The second callback captures nothing and calls a static method, so it needs no living scene.
  IdleSystem::ContinueNextRound(start, [] { OpenIdleSettlePanel(); });
}

Task<> ExploreScene::OpenIdleSettlePanel() {
  const Ref<PnlResultIdle> summary = co_await UIManager::OpenPanel<PnlResultIdle>();
  summary->Play();
}

}  // namespace sixfold
