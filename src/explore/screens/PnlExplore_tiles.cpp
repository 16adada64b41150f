// What a step meets on ordinary levels. The step is pending until its tile is settled; a battle settles it itself.
#include "battle/SpUtil.h"
#include "data/CharacterData.h"
#include "data/DataManager.h"
#include "data/SaveManager.h"
#include "explore/screens/CelExplore.h"
#include "explore/screens/ExploreMapCardLayout.h"
#include "explore/screens/PnlExplore.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"
#include "shell/screens/PnlItemGain.h"
#include "shell/ui/LootDisplayUtil.h"
#include "town/GuideManager.h"
#include "town/PrologueScript.h"
#include "town/screens/PnlPrologueStory.h"

namespace sixfold {
namespace {

// PlayRewardOpen and PlayTileTrigger wait this long when mapCardLayout is null, so a step keeps a
// short pause even without an animation.
constexpr float kPlainFeedback = 0.25f;  // seconds, where there are no cards to show it

// Zero gold, empty item ids and counts of 0 are dropped, so the list can be empty; PlayRewardOpen
// allows for that. Gold goes first, which also makes it the entry whose icon is shown when the
// chest opens.
std::vector<LootEntry> BuildGainEntries(const ExploreRewardData& reward) {
  std::vector<LootEntry> entries;
  if (reward.gold > 0) entries.push_back(LootEntry::Gold(reward.gold));
  for (const ExploreItemReward& item : reward.items)
    if (!item.itemId.empty() && item.count > 0) entries.push_back(LootEntry::Item(item.itemId, item.count));
  return entries;
}

// Returns a reference to one of its arguments. When a literal is passed, the std::string made from
// it lives just until the end of the calling statement, so use the result there and don't store
// it.
const std::string& Or(const std::string& message, const std::string& otherwise) {
  return message.empty() ? otherwise : message;
}

}  // namespace

Task<> PnlExplore::ResolveStep(ExploreStepResult stepResult) {
  // A step that should not trigger counts as Road, whatever its tile is, and so falls through to
  // the refresh and the guide below. The cases that co_return skip those two lines; the chest and
  // spring handlers in this file refresh the map themselves.
  const ExploreTileType type = stepResult.ShouldTrigger ? stepResult.TileType() : ExploreTileType::Road;
  const bool isSlimeRun = DataManager::GetExploreData().IsSlimeAdventureActive();
  switch (type) {
    case ExploreTileType::Enemy:
    case ExploreTileType::Boss:
      co_return co_await EnterBattle(type == ExploreTileType::Boss);
    case ExploreTileType::Reward:
      if (isSlimeRun) co_return co_await HandleSlimeChestStep(*stepResult.TileData);
      // HandleRewardStep takes the tile by value, so its coroutine keeps its own copy while it
      // waits and the step is being settled.
      co_return co_await HandleRewardStep(*stepResult.TileData);
    case ExploreTileType::Effect:
      if (isSlimeRun) co_return co_await HandleSlimeSpringStep(*stepResult.TileData);
      co_return co_await HandleEffectStep(*stepResult.TileData);
    case ExploreTileType::Altar:
      co_return co_await HandleAltarStep();
    case ExploreTileType::Event:
      co_return co_await HandleSlimeEventStep();
    default:
      break;
  }
  RefreshMap();
  GuideManager::TryTrigger(GuideEventType::ExploreStep, DataManager::GetExploreData().CurrentLevelId());
}

// Neither commits nor cancels the pending step. Dialogue comes first only for a boss during the
// prologue; other fights go straight to the scene switch.
Task<> PnlExplore::EnterBattle(bool isBoss) {
  const ExploreData& explore = DataManager::GetExploreData();
  Ref<PnlPrologueStory> story;
  if (isBoss && explore.IsPrologueActive()) {
    HideGuide();
    if (explore.CurrentLevelId() == "PrologueHuman") {
      co_await PnlPrologueStory::PlayDialogue(PrologueScript::BuildHumanBossPre());
    } else if (explore.CurrentLevelId() == "PrologueMonster") {
      // The panel reference is kept past this block because the story stays open during the switch
      // to the battle scene. It may be null, hence the test before it is closed at the end.
      story = PnlPrologueStory::TryOpen();
      co_await PnlPrologueStory::Play(story, &PnlPrologueStory::PlayMonsterBossPre);
    }
  }
  Close();
  GameManager::SwitchScene("Battle");
  if (story) story->CloseUnderLoadingScreen();
}

// --- Chests

Task<> PnlExplore::HandleRewardStep(ExploreTileData tileData) {
  ExploreData& explore = DataManager::GetExploreData();
  std::string failureMessage;
  bool overflowed = false;
  // The order matters: claim, commit and mark for saving come before the first wait, so closing
  // the panel during the animation can't leave a claimed chest pending.
  if (explore.TryClaimPendingReward(failureMessage, overflowed)) {
    explore.CommitPendingStep();
    SaveManager::MarkDirty();  // what is shown as gained is kept, whenever the program ends
    const std::vector<LootEntry> gains = BuildGainEntries(tileData.reward);
    co_await PlayRewardOpen(gains);
    if (mapCardLayout) mapCardLayout->FadeOutRewardOverlay(0.35f);
    co_await ShowLootEntries(gains);
    if (overflowed) UIManager::TellMe("无法携带更多了，已转入仓库");
  } else {
    // A refused claim commits nothing. The step is cancelled first, then the tile shakes and the
    // reason is shown, with a general text if the claim gave none.
    explore.CancelPendingStep();
    co_await PlayTileTrigger(tileData, true);
    UIManager::TellMe(Or(failureMessage, "背包空间不足"));
  }
  // The panel may have been destroyed during the waits above.
  if (!Destroyed()) RefreshMap();
}

Task<> PnlExplore::PlayRewardOpen(std::vector<LootEntry> gains) {
  if (!mapCardLayout) co_return co_await Seconds(kPlainFeedback);
  // Just the first entry gives the icon: a chest with 50 gold and two items opens with the gold
  // icon. Without gains the sequence gets a null sprite.
  const Sprite* icon = gains.empty() ? nullptr : co_await LootDisplayUtil::LoadIcon(gains.front());
  co_await mapCardLayout->PlayRewardOpenSequence(&GetNode(), icon);
}

Task<> PnlExplore::PlayTileTrigger(ExploreTileData tileData, bool deniedShake) {
  if (!mapCardLayout) co_return co_await Seconds(kPlainFeedback);
  co_await mapCardLayout->PlayTileTriggerFeedback(tileData, deniedShake);
}

// Finishes when the gain panel does, so the overflow message in HandleRewardStep follows the list
// of gains.
Task<> PnlExplore::ShowLootEntries(std::vector<LootEntry> entries) {
  co_await PnlItemGain::ShowAndWait(std::move(entries), DataManager::GetExploreData().IsIdleActive());
}

// --- Springs

Task<> PnlExplore::HandleEffectStep(ExploreTileData tileData) {
  co_await PlayTileTrigger(tileData, false);
  // Unlike a chest, a spring plays its feedback before anything is applied. If the panel is gone
  // by then, the effect is not applied.
  if (Destroyed()) co_return;
  ExploreData& explore = DataManager::GetExploreData();
  struct Before {
    ExploreData::Member member;
    int hp, sp;
  };
  // HP and SP are noted before the effect because the floating texts show differences: 40 HP
  // before and 65 after gives "+25". A member already at full HP gets no text.
  std::vector<Before> party;
  for (const ExploreData::Member& member : explore.GetMembers())
    party.push_back({member, member->battleAttributes.Hp(), member->battleAttributes.Sp()});

  std::string message;
  if (explore.TryApplyPendingEffect(message)) {
    explore.CommitPendingStep();
    RefreshMembers();
    for (const auto& [member, hp, sp] : party) {
      // Asked for after RefreshMembers, so that it matches the cells now on screen. A member
      // without a cell is healed all the same, but shows no text.
      const std::optional<Vec2> place = TryGetMemberCellPosition(member->uid);
      if (!place) continue;
      const int healed = member->battleAttributes.Hp() - hp, gained = member->battleAttributes.Sp() - sp;
      if (gained > 0) SpUtil::ShowSpGainText(*place, gained);
      if (healed > 0) UIManager::ShowHealFloatingText(*place, Format("+{0}", healed), {0, 50});
    }
    AudioManager::PlaySpringSound();
    UIManager::TellMe(message);
  } else {
    explore.CancelPendingStep();
    UIManager::TellMe(Or(message, "没有可触发的效果"));
  }
  // Runs after success and failure alike. Nothing waits after the Destroyed check above, so no
  // second check is needed here.
  RefreshMap();
}

}  // namespace sixfold
