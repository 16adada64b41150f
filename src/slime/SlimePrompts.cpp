/*
 * Puts a run's questions on the game's own screens. Each request opens a panel or dialogue and
 * returns a task that finishes with the player's answer, or once the text is done with. The game
 * logic waits on that task and needs to know nothing of the panels. A single shared object serves
 * all requests and keeps no state between them.
 */
#include "slime/SlimePrompts.h"

#include "engine/assets/Assets.h"
#include "roster/SkinSystem.h"
#include "shell/UIManager.h"
#include "shell/screens/RecCommon.h"
#include "slime/screens/PnlSlimeLevelUp.h"

namespace sixfold {
namespace {

Task<int> ShowCards(std::string characterId, int level, std::vector<LevelUpChoice> cards) {
  const Ref<PnlSlimeLevelUp> panel = co_await UIManager::OpenPanel<PnlSlimeLevelUp>();
  // Joins the panel's callback to the waiting coroutine: the click completes the source with the
  // card's index, and the wait below returns it.
  const TaskSource<int> pick;
  panel->SetSlime(characterId);
  panel->Show(SlimeAdventureSystem::NameOf(characterId), level, std::move(cards),
              [pick](int index) { pick.Complete(index); });
  co_return co_await pick.GetTask();
}

class OnScreen : public SlimePrompts {
  Task<int> PickCard(std::string characterId, int level, std::vector<LevelUpChoice> cards) override {
    return ShowCards(std::move(characterId), level, std::move(cards));
  }

  Task<bool> Ask(std::string question, std::string yesLabel, std::string noLabel) override {
    return RecCommon::Ask(std::move(question), std::move(yesLabel), std::move(noLabel));
  }

  Task<> ShowMemberLevelUpIntro(std::string characterId, std::string name) override {
    // A skin's full-screen picture is no portrait.
    const std::string path =
        SkinSystem::IsSkinSpriteActive(characterId) ? "" : SkinSystem::ResolveSpritePath(characterId);
    // The dialogue is shown in either case; without a usable path it merely has no portrait.
    const Sprite* portrait = path.empty() ? nullptr : Assets::Load<Sprite>(path);
    return UIManager::ShowCenterDialogue(
        portrait, {"一阵微光洒落，神秘的力量涌入了队伍。", Format("{0} 受到了祝福，可以提升资质了！", name)});
  }
};

}  // namespace

SlimePrompts& SlimePrompts::Real() {
  // Created on the first call and kept until the program ends, so callers may hold the reference
  // but never own it.
  static OnScreen prompts;
  return prompts;
}

}  // namespace sixfold
