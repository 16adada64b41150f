// The story's battle. It gives nothing, and ends the same way whether it is won or lost.
#include "battle/BattleScene.h"
#include "data/CurrentPlayer.h"
#include "data/SaveManager.h"
#include "engine/media/AudioClip.h"
#include "shell/AudioManager.h"
#include "town/StorySystem.h"
#include "town/screens/PnlPrologueStory.h"

namespace sixfold {

class StoryBattle final : public BattleKind {
 public:
  static bool IsPending() { return StorySystem::GetPendingBattle().has_value(); }

  bool IsStaged() const override { return true; }
  const AudioClip* ResolveBgm() const override { return AudioManager::GetBgm(BgmType::BattleRegionBoss); }
  // A pending id other than kStory20Battle gives an empty list here.
  std::vector<EnemySpawn> GetPendingValidEnemies() const override { return StorySystem::BuildPendingEnemies(); }
  bool CanRetreat() const override { return false; }
  void Win() override { SettleStoryBattle(); }
  void Lose() override { SettleStoryBattle(); }

 private:
  Task<> SettleStoryBattle() {
    Scene().ClearAllBattleBuffs();
    Explore().RestoreBattleState();
    // Kept in a local because the next line wipes it from the record, and the choice of the scene
    // below still needs it. Both happen before the first wait, so the battle is no longer pending
    // while the story plays.
    const std::optional<std::string> storyId = StorySystem::GetPendingBattle();
    StorySystem::ClearPendingBattle();

    const Ref<PnlPrologueStory> story = co_await PnlPrologueStory::OpenBehindBlack();
    if (storyId == StorySystem::kStory20Battle) {
      co_await PnlPrologueStory::Play(story, &PnlPrologueStory::PlayLevel20Post);
      // Set only after the scene has been played, and before MarkDirty, so that the mark and the
      // cleared battle go into the same save request.
      Player().MarkGuideCompleted(StorySystem::kStory20Mark);
    }
    SaveManager::MarkDirty("Town");
    Scene().LeaveWithoutLoading("Town");
    if (story) story->FadeOutAfterTownReady();
  }
};

template BattleKind* AddIfPending<StoryBattle>(Node&);

}  // namespace sixfold
