/*
 * Holds what the result panels share: turning gem uids into loot entries, filling the reward list
 * and playing the entrance. A derived panel calls ShowRewards and then awaits PlayEntrance, which
 * returns once the blocks have risen. PlayEntrance leaves the confirm button disabled, so the
 * derived panel has to enable it afterwards.
 */
#include "explore/screens/ResultPanel.h"

#include <algorithm>

#include "battle_ui/RewardWell.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/SoulGem.h"
#include "engine/tween/Tween.h"
#include "shell/UIManager.h"
#include "shell/screens/CelLoot.h"

namespace sixfold {

void ResultPanel::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("txtTitle", txtTitle)("txtReward", txtReward)("btnConfirm", btnConfirm);
  fields("rewardRoot", rewardRoot, "Sheet/Rewards/ScrollGrid/Content")("rewardWell", rewardWell, "Sheet/Rewards");
  fields("canvasGroup", canvasGroup, ".")("entranceGroups", entranceGroups, "Sheet/*");
  fields("enterFade", enterFade)("titleZoom", titleZoom)("titleDropDuration", titleDropDuration);
  fields("itemRiseDuration", itemRiseDuration)("itemRiseOffset", itemRiseOffset);
  fields("itemStagger", itemStagger)("itemStartScale", itemStartScale);
}

std::vector<LootEntry> ResultPanel::BuildSoulGemEntries(const std::vector<std::string>& uids) {
  struct Group {
    const SoulGem& first;
    std::vector<std::string> uids;
  };
  std::vector<Group> groups;
  for (const std::string& uid : uids) {
    const auto gem = DataManager::GetPlayerData().GetSoulGemByUID(uid);
    // A uid that finds no gem is left out of the list.
    if (!gem) continue;
    // Comparing with the first gem of a group is enough, since the others joined by matching it.
    // Groups keep the order in which their first gems came.
    const auto alike = std::ranges::find_if(groups, [&](const Group& group) {
      return group.first.Element == gem->Element && group.first.Slot == gem->Slot &&
             group.first.StarCap == gem->StarCap;
    });
    if (alike != groups.end())
      alike->uids.push_back(uid);
    else
      groups.push_back({*gem, {uid}});
  }
  std::vector<LootEntry> entries;
  for (const Group& group : groups)
    entries.push_back(group.uids.size() == 1 ? LootEntry::SoulGem(group.uids[0]) : LootEntry::SoulGemGroup(group.uids));
  return entries;
}

void ResultPanel::ShowRewards(std::vector<LootEntry> rewards) {
  txtReward->SetText(rewards.empty() ? "空" : "");
  // The size is read here because the next call moves the list away.
  rewardWell->FitTo(rewards.size());
  RebuildList<CelLoot>(rewardRoot, std::move(rewards), [](CelLoot& cell, const LootEntry& entry) {
    return cell.SetData(entry, UIManager::ShowLootTip);
  });
}

Routine ResultPanel::PlayEntrance() {
  btnConfirm->SetInteractable(false);
  canvasGroup->SetAlpha(0);
  canvasGroup->SetInteractable(false);
  // The panel takes input after this short fade, while the confirm button stays disabled on its
  // own until the entrance is over.
  Tweens::Alpha(canvasGroup.Get(), 1, enterFade).OnComplete([this] { canvasGroup->SetInteractable(true); });

  Node* title = &txtTitle->GetNode();
  title->SetScale(titleZoom);
  txtTitle->SetAlpha(0);
  Tweens::Alpha(txtTitle.Get(), 1, titleDropDuration * 0.6f);
  Tweens::ScaleTo(title, 1, titleDropDuration);

  float delay = titleDropDuration * 0.5f;
  for (const Ref<CanvasGroup>& block : entranceGroups) {
    // Hidden blocks take no time slot, so the visible ones follow each other without a gap.
    if (!block->ActiveInTree()) continue;
    RaiseIn(*block, delay);
    delay += itemStagger;
  }
  // With the default durations and four visible blocks, delay runs from 0.175 to 0.495 and the
  // wait is 0.795 seconds. The last block starts at 0.415 and is done at 0.715, one stagger
  // earlier.
  co_await Seconds(delay + itemRiseDuration);
}

// The shift lies on top of the block's place, which the layout may still change.
void ResultPanel::RaiseIn(CanvasGroup& block, float delay) {
  Node* node = &block.GetNode();
  // The start values are set at once and not after the delay, so a waiting block stays invisible
  // instead of showing in its final place first.
  block.SetAlpha(0);
  Tweens::Alpha(&block, 1, itemRiseDuration).SetDelay(delay);
  node->SetScale(itemStartScale);
  Tweens::ScaleTo(node, 1, itemRiseDuration).SetDelay(delay).SetEase(Ease::OutBack);
  node->wobble.position.y = -itemRiseOffset;
  Tweens::Value(-itemRiseOffset, 0, itemRiseDuration, [node](float y) { node->wobble.position.y = y; })
      .SetDelay(delay)
      .BindTo(node);
}

}  // namespace sixfold
