// Settlement of the story's battle. It gives nothing, and ends the same way whether it is won or lost.
#include "battle/BattleScene.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/SaveManager.h"
#include "town/StorySystem.h"
#include "town/screens/PnlPrologueStory.h"

namespace sixfold {

Task<> BattleScene::SettleStoryBattle() {
  ClearAllBattleBuffs();
  Explore().RestoreBattleState();
  const std::optional<std::string> storyId = StorySystem::GetPendingBattle();
  StorySystem::ClearPendingBattle();

  const Ref<PnlPrologueStory> story = co_await PnlPrologueStory::OpenBehindBlack();
  if (storyId == StorySystem::kStory20Battle) {
    co_await PnlPrologueStory::Play(story, &PnlPrologueStory::PlayLevel20Post);
    DataManager::GetPlayerData().MarkGuideCompleted(StorySystem::kStory20Mark);
  }
  SaveManager::MarkDirty("Town");
  LeaveWithoutLoading("Town");
  if (story) story->FadeOutAfterTownReady();
}

}  // namespace sixfold
