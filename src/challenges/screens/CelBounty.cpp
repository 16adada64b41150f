/*
 * Draws one bounty as a card. SetData is the entry: it keeps the action for the button and passes
 * the slot through the fill and apply steps, which switch optional parts off as well as on, so a
 * card can be filled again with another slot. The target's picture may arrive later than the rest,
 * as it is loaded asynchronously. PlayEntrance reads the rarity left by SetData, so it has to come
 * second.
 */
#include "challenges/screens/CelBounty.h"

#include "challenges/BountySystem.h"
#include "data/ConfigManager.h"
#include "data/configs/CharacterConfig.h"
#include "engine/assets/Assets.h"
#include "shell/UIManager.h"
#include "shell/screens/CelLoot.h"
#include "shell/ui/LootDisplayUtil.h"
#include "shell/ui/OptionalParts.h"
#include "shell/ui/PanelEffects.h"

namespace sixfold {
namespace {

constexpr char kBgNormal[] = "Assets/Sprites/UI/AdventureRank/Bg_Quest.png";
constexpr char kBgRare[] = "Assets/Sprites/UI/AdventureRank/Bg_RareQuest.png";
constexpr char kBgWanted[] = "Assets/Sprites/UI/AdventureRank/Bg_WantedQuest.png";
constexpr char kAnyBossIcon[] = "Assets/Sprites/UI/Battle/Mark_Boss.png";
constexpr char kGemExplanation[] = "\n戴上能变强，击败敌人后可能掉落。\n已锁定或已镶嵌的不会上交。";

// What a hunt or a collection is about, as a reward with the same picture and explanation.
LootEntry TargetOf(const BountySlotSave& slot) {
  // A hunt for any boss is not handled here; FillTarget returns before asking.
  if (slot.taskType == BountyTaskType::Hunt) return LootEntry::Character(slot.huntEnemyId);
  if (slot.collectType == BountyCollectType::SoulGem) return LootEntry::SoulGemKind(ElementType::None);
  if (slot.collectType == BountyCollectType::BossCore) return LootEntry::BossCore(slot.collectCoreType, 0);
  return LootEntry::Item(slot.collectItemId, 0);
}

}  // namespace

void CelBounty::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("canvasGroup", canvasGroup, ".")("imgCard", imgCard)("imgWantedBand", imgWantedBand)("txtWanted", txtWanted);
  fields("txtType", txtType)("txtNpc", txtNpc)("txtFlavor", txtFlavor)("txtCondition", txtCondition);
  fields("txtProgress", txtProgress)("targetSlot", targetSlot)("imgTarget", imgTarget)("enemySlots", enemySlots);
  fields("rewardContainer", rewardContainer)("btnAction", btnAction)("txtAction", txtAction);
  fields("stampGroup", stampGroup)("claimedGroup", claimedGroup);
  fields("entranceOffset", entranceOffset)("entranceDuration", entranceDuration)("breathScale", breathScale);
  fields("wantedShakeStrength", wantedShakeStrength)("rareJumpPower", rareJumpPower);
  fields.On<&CelBounty::OnBtnActionClick>();
}

void CelBounty::SetData(const BountySlotSave& slot, std::function<void()> action) {
  onAction = std::move(action);
  txtType->SetText(Format("<{0}任务> {1}", BountySystem::GetTaskTypeName(slot.taskType),
                          BountySystem::GetDifficultyName(slot.difficulty)));
  txtNpc->SetText(slot.npcName);
  txtFlavor->SetText(slot.flavorText);
  txtCondition->SetText(BountySystem::GetConditionDesc(slot));
  txtProgress->SetText(BountySystem::GetProgressText(slot));
  FillRewards(slot);
  FillEnemies(slot);
  FillTarget(slot);
  ApplyRarity(slot);
  ApplyState(slot);
}

void CelBounty::FillRewards(const BountySlotSave& slot) {
  RebuildList<CelLoot>(rewardContainer, BountySystem::GetRewardPreview(slot),
                       [](CelLoot& cell, const LootEntry& reward) { cell.SetData(reward, UIManager::ShowLootTip); });
}

void CelBounty::FillEnemies(const BountySlotSave& slot) {
  const bool isChallenge = slot.taskType == BountyTaskType::Challenge;
  const size_t count = isChallenge ? std::min(slot.challengeEnemyIds.size(), slot.challengeLevels.size()) : 0;
  // Two enemies in five places switch on places 0 and 1 and switch off the rest; enemies beyond
  // the last place are not shown.
  for (size_t i = 0; i < enemySlots.size(); ++i) {
    Node& place = *enemySlots[i];
    place.SetActive(i < count);
    if (i >= count) continue;
    const CharacterConfig* enemy = ConfigManager::FindCharacterConfig(slot.challengeEnemyIds[i]);
    place.FindDescendant("TxtLv")->Get<Text>()->SetText(Format("Lv.{0}", slot.challengeLevels[i]));
    ShowPicture(place.FindDescendant("ImgHead")->Get<Image>(), enemy ? Assets::Load<Sprite>(enemy->headPath) : nullptr);
  }
}

// Takes the slot by value because the coroutine can go on after SetData has returned, when a
// reference might point to nothing.
Task<> CelBounty::FillTarget(BountySlotSave slot) {
  targetSlot->SetActive(slot.taskType != BountyTaskType::Challenge);
  if (!targetSlot->Active()) co_return;
  const bool isCollection = slot.taskType == BountyTaskType::Collect;
  // Also switches taps off, since a card that showed a collection may now show a hunt.
  targetSlot->Get<Image>()->SetTapTarget(isCollection);
  // The binding holds its own copy of the slot, as the tap comes long after this call.
  if (isCollection) Bind(targetSlot->Get<Button>(), [this, slot] { ExplainTarget(slot); });
  if (slot.huntAnyBoss) co_return imgTarget->SetSprite(kAnyBossIcon);
  const Sprite* icon = co_await LootDisplayUtil::LoadIcon(TargetOf(slot));
  // The card can be destroyed while the icon loads.
  if (!Destroyed()) ShowPicture(imgTarget, icon);
}

void CelBounty::ExplainTarget(const BountySlotSave& slot) {
  if (slot.collectType != BountyCollectType::SoulGem) return UIManager::ShowLootTip(TargetOf(slot), targetSlot.Get());
  UIManager::ShowTextTip(BountySystem::GetCollectName(slot) + kGemExplanation, targetSlot.Get());
}

void CelBounty::ApplyRarity(const BountySlotSave& slot) {
  isRare = slot.rare;
  // Wanted beats rare, and paper that fails to load leaves the former one in place.
  if (const Sprite* paper = Assets::Load<Sprite>(slot.isWanted ? kBgWanted : slot.rare ? kBgRare : kBgNormal))
    imgCard->SetSprite(paper);
  imgWantedBand->SetActive(slot.isWanted);
  txtWanted->SetText(
      Format("讨伐通缉目标 {0}<{1}>", slot.wantedName, BountySystem::GetDifficultyName(slot.difficulty)));
  txtType->SetActive(!slot.isWanted);
  txtNpc->SetActive(!slot.isWanted);
}

void CelBounty::ApplyState(const BountySlotSave& slot) {
  const bool finished = BountySystem::IsAchieved(slot);
  claimedGroup->SetActive(slot.claimed);
  stampGroup->SetActive(finished);
  btnAction->SetActive(finished || BountySystem::IsFightable(slot));
  // A finished bounty offers its reward even if it could still be fought.
  txtAction->SetText(finished ? "领取赏金" : "出  战");
  // The state is passed as a switch, so a refilled card loses both effects when its bounty is not
  // finished.
  effects::SetBreathing(*btnAction, breathScale, 0.8f, finished);
  effects::ShowRedDot(redDot, *btnAction, {-16, -16}, finished);
}

void CelBounty::PlayEntrance(float delay) {
  Node* card = &imgCard->GetNode();
  // The present position becomes the end point, so this must not start while an earlier entrance
  // still moves the card. At y 100 with an offset of 40 the card starts at 60 and moves back to
  // 100.
  const Vec2 place = card->AnchoredPosition();
  card->SetAnchoredPosition({place.x, place.y - entranceOffset});
  effects::FadeIn(canvasGroup, entranceDuration).SetDelay(delay);
  // At most one flourish follows the move: the shake for a wanted card, even if it is rare, or
  // else the jump for a rare one.
  Tweens::Move(card, place, entranceDuration).SetDelay(delay).SetEase(Ease::OutCubic).OnComplete([this, card, place] {
    if (imgWantedBand->Active())
      Tweens::ShakePosition(card, 0.3f, {wantedShakeStrength, wantedShakeStrength}, 20, 90, false);
    else if (isRare)
      Tweens::Jump(card, place, rareJumpPower, 2, 0.55f).SetEase(Ease::OutQuad);
  });
}

void CelBounty::OnBtnActionClick() {
  // Without an action the tap does nothing.
  if (const auto action = onAction) action();  // a copy: the action may call SetData
}

}  // namespace sixfold
