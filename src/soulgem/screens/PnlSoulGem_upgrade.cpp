// The upgrade mode: choosing a target and its fodder, and the preview of the feed.
#include <algorithm>

#include "data/GameColors.h"
#include "data/PlayerData.h"
#include "shell/UIManager.h"
#include "shell/ui/GuideTarget.h"
#include "shell/ui/RichText.h"
#include "soulgem/SoulGemArt.h"
#include "soulgem/screens/PnlSoulGem.h"

namespace sixfold {
namespace {

// Shows a target with its fodder and previews the feed. One list serves two steps: without a
// target it offers gems to upgrade, and with one it offers fodder. The state lies in
// upgrade.target and upgrade.checkedFodders, and changing the target clears the fodder. After a
// change RefreshTargetView simulates the feed once and gives the same preview to the texts, the
// bar and the sub lines, so that they agree.
constexpr Color kSubLockedColor{0.5f, 0.5f, 0.5f, 1}, kBreathColor{0.8f, 0.8f, 0.8f, 1};
constexpr float kBreathDuration = 0.8f;
constexpr int kQuickFodderMaxStar = 2;

// The gem is taken by value, so setting the level to try it out does not touch the owned gem.
float PreviewMainValue(SoulGem gem, int level) {
  gem.Level = level;
  return SoulGemSystem::GetMainAffixValue(&gem);
}

}  // namespace

void PnlSoulGem::DescribeUpgrade(Fields& fields) {
  fields("upgradeRoot", upgrade.root)("slotTabRoot", upgrade.slotTabRoot)("imgUpgradeScrim", upgrade.imgScrim);
  fields("imgTargetSlot", upgrade.imgTargetSlot)("imgTargetGem", upgrade.imgTargetGem);
  fields("imgTargetFlash", upgrade.imgTargetFlash)("btnTarget", upgrade.btnTarget);
  fields("txtTargetLevel", upgrade.txtTargetLevel)("txtTargetInfo", upgrade.txtTargetInfo);
  fields("imgExpFill", upgrade.imgExpFill)("imgExpPreview", upgrade.imgExpPreview);
  fields("subLineLabels", upgrade.subLineLabels, "UpgradeRoot/SubLines/*");
  fields("txtExpPreview", upgrade.txtExpPreview)("btnFeed", upgrade.btnFeed)("txtFeed", upgrade.txtFeed);
  fields("expRollDuration", upgrade.expRollDuration)("unlockHoldDuration", upgrade.unlockHoldDuration);
  fields("unlockRevealDuration", upgrade.unlockRevealDuration);
  fields("fodderFlyDotSize", upgrade.fodderFlyDotSize)("maxFeedFlyEffects", upgrade.maxFeedFlyEffects);
}

void PnlSoulGem::InitUpgradeUi() {
  upgrade.btnTarget->AddClick([this] {
    // Clicking the target lets it go, which turns the list back to choosing one. Without a target
    // the click stays silent.
    if (performing || !upgrade.target) return;
    PlayClickSound();
    SetUpgradeTarget(nullptr);
  });
  upgrade.btnFeed->AddClick([this] { OnFeedClicked(); });
  GuideTarget::Bind(&upgrade.btnFeed->GetNode(), "GemBtnFeed");
  upgrade.imgTargetSlot->SetSprite(SoulGemArt::LoadSlotSprite());
  BuildSlotTabs();
}

void PnlSoulGem::BuildSlotTabs() {
  std::vector<std::string> names = {"TabAll"};
  for (int slot = 0; slot < kSoulGemSlots; ++slot) names.push_back(Format("TabSlot{0}", slot));
  // The tabs share the height of their root evenly: seven tabs in a height of 700 get 100 each.
  const GemChip::Grid column{.rowHeight = upgrade.slotTabRoot->Size().y / float(names.size()), .fontSize = 34};
  upgrade.slotTabs = GemChip::Build(*upgrade.slotTabRoot, names, column, [this](int index) {
    if (performing) return;
    PlayClickSound();
    // Tab 0 becomes -1, which stands for all slots, and tab 3 becomes slot 2. The target and the
    // checked fodder stay as they are, even if the new tab hides them.
    upgrade.slotFilter = index - 1;
    RefreshSlotTabVisuals();
    RefreshUpgradeList();
  });
  RefreshSlotTabVisuals();
}

void PnlSoulGem::RefreshSlotTabVisuals() {
  for (int slot = -1; slot < kSoulGemSlots; ++slot)
    upgrade.slotTabs[size_t(slot + 1)]->ShowAsTab(slot < 0 ? "全部" : SoulGemSystem::GetSlotName(slot),
                                                  slot == upgrade.slotFilter);
}

// --- The target and the list

void PnlSoulGem::EnterUpgrade() {
  const SoulGemPtr worn = Player().GetSoulGemInSlot(servantUid, selectedSlot);
  // A different gem in the selected slot becomes the target and discards the old fodder. If it is
  // the same gem, the choice is kept and only needs checking for gems that can no longer be fed.
  if (worn != upgrade.target) return SetUpgradeTarget(worn);
  DropUnusableFodders();
  RefreshUpgrade();
}

void PnlSoulGem::SetUpgradeTarget(SoulGemPtr gem) {
  upgrade.target = std::move(gem);
  // The new target may itself have been checked as fodder for the last one, so no choice carries
  // over.
  upgrade.checkedFodders.clear();
  RefreshUpgrade();
}

void PnlSoulGem::RefreshUpgrade() {
  RefreshTargetView();
  RefreshUpgradeList();
}

void PnlSoulGem::RefreshUpgradeList() {
  ShowList(upgrade.target ? FodderListing() : TargetListing());
  RefreshToolbar();
}

PnlSoulGem::Listing PnlSoulGem::TargetListing() {
  const auto fill = [this](CelSoulGem& cell, const SoulGemPtr& gem) {
    const auto [state, color] = GetGemState(*gem);
    cell.SetData(gem, state, color, false, std::bind_front(&PnlSoulGem::OnUpgradeGemClicked, this));
  };
  // Gems worn by other servants form group 1 and come last in either sort direction. The guide
  // therefore finds a gem worn by the current servant before one worn by another.
  return {
      .includes = [this](const SoulGemPtr& gem) { return !SoulGemSystem::IsAtLevelCap(*gem) && PassesSlotTab(*gem); },
      .groupOf =
          [this](const SoulGem& gem) { return gem.IsEquipped() && gem.EquippedServantUid != servantUid ? 1 : 0; },
      .fill = fill,
      .guideKey = "GemCellEquipped",
      .suitsGuide = &SoulGem::IsEquipped};
}

PnlSoulGem::Listing PnlSoulGem::FodderListing() {
  const auto fill = [this](CelSoulGem& cell, const SoulGemPtr& gem) {
    cell.SetData(gem, Format("+{0} EXP", SoulGemSystem::GetFeedExp(gem.get())), kPreviewGreen, false,
                 std::bind_front(&PnlSoulGem::OnUpgradeGemClicked, this),
                 std::bind_front(&PnlSoulGem::OnGemLockToggled, this));
    // Cells are reused, so the mark must be set on each fill, including to false, or it would stay
    // from the gem shown before.
    cell.SetChecked(IsChecked(gem));
  };
  // Locked gems are still listed, so that they can be unlocked here; a click on one is refused in
  // OnUpgradeGemClicked. The guide skips them for that reason.
  return {.includes = std::bind_front(&PnlSoulGem::IsOfferedAsFodder, this),
          .fill = fill,
          .guideKey = "GemCellFirst",
          .suitsGuide = [](const SoulGem& gem) { return !gem.Locked; }};
}

bool PnlSoulGem::PassesSlotTab(const SoulGem& gem) const {
  return upgrade.slotFilter < 0 || gem.Slot == upgrade.slotFilter;
}

bool PnlSoulGem::IsOfferedAsFodder(const SoulGemPtr& gem) const {
  return !gem->IsEquipped() && gem != upgrade.target && PassesSlotTab(*gem);
}

// --- Fodder

bool PnlSoulGem::IsChecked(const SoulGemPtr& gem) const {
  return std::ranges::find(upgrade.checkedFodders, gem) != upgrade.checkedFodders.end();
}

bool PnlSoulGem::FodderReachesCap() const {
  const SoulGem* target = upgrade.target.get();
  return SoulGemSystem::SimulateFeed(target, upgrade.checkedFodders).NewLevel >= SoulGemSystem::GetLevelCap(target);
}

// The choice survives a visit to the other tabs, where its gems can be worn, locked, fused or cleaned up.
bool PnlSoulGem::DropUnusableFodders() {
  const SoulGemList& owned = Player().soulGems;
  const auto unusable = [&](const SoulGemPtr& gem) {
    // A checked pointer keeps a gem alive after it has left the player's list, so the list itself
    // must be searched to learn whether the gem is still owned.
    return gem->IsEquipped() || gem->Locked || std::ranges::find(owned, gem) == owned.end();
  };
  return std::erase_if(upgrade.checkedFodders, unusable) > 0;
}

void PnlSoulGem::OnUpgradeGemClicked(const SoulGemPtr& gem) {
  if (performing) return;
  if (!upgrade.target) return SetUpgradeTarget(gem);
  if (SoulGemSystem::IsAtLevelCap(*upgrade.target)) return UIManager::TellMe("魂晶已满级");
  if (gem->Locked) return UIManager::TellMe("已锁定，无法作为素材");
  // Only adding is stopped at the cap; a checked gem can still be taken back. The gem that crosses
  // the cap is accepted: if 100 is needed and each gem gives 60, the second is taken and the third
  // refused.
  if (!IsChecked(gem) && FodderReachesCap()) return UIManager::TellMe("魂晶已满级");
  SetChecked(gem, !IsChecked(gem));
}

void PnlSoulGem::OnGemLockToggled(const SoulGemPtr& gem) {
  // The flag already holds its new state here. Locking a checked gem takes it out of the fodder,
  // while unlocking one does not check it.
  if (gem->Locked && IsChecked(gem)) SetChecked(gem, false);
}

void PnlSoulGem::SetChecked(const SoulGemPtr& gem, bool checked) {
  // Removing the gem first means that it cannot be entered twice, whatever its state was before.
  std::erase(upgrade.checkedFodders, gem);
  if (checked) upgrade.checkedFodders.push_back(gem);
  // Only this gem's cell is changed, which spares a rebuild of the list. If it has no cell at the
  // moment, the fill sets the mark when one shows it.
  if (CelSoulGem* cell = FindCell(gem)) cell->SetChecked(checked);
  RefreshTargetView();
}

void PnlSoulGem::OnQuickFodderClicked() {
  if (FodderReachesCap()) return UIManager::TellMe("魂晶已满级");
  SoulGemList candidates;
  for (const SoulGemPtr& gem : Player().soulGems) {
    const bool cheap = !gem->Locked && gem->Level == 0 && gem->StarCap <= kQuickFodderMaxStar;
    // The slot tab, the element buttons and the panel's filters all apply, so quick choice takes
    // no gem that the player has filtered out of the list.
    if (!cheap || !IsOfferedAsFodder(gem) || !list.elementFilter.Passes(gem->Element)) continue;
    if (PassesExtraFilter(*gem) && !IsChecked(gem)) candidates.push_back(gem);
  }
  if (candidates.empty()) return UIManager::TellMe("没有可选的低星素材");

  // Starting with the smallest gain keeps the overshoot low. If 50 is needed and the gems give 10,
  // 20, 30 and 40, the first three are taken for 60 and the last is spared.
  std::ranges::stable_sort(candidates, {}, [](const SoulGemPtr& gem) { return SoulGemSystem::GetFeedExp(gem.get()); });
  int taken = 0;
  for (const SoulGemPtr& gem : candidates) {
    upgrade.checkedFodders.push_back(gem);
    ++taken;
    // The cap is tested after each gem, so the selection stops with the one that reaches it.
    if (FodderReachesCap()) break;
  }
  UIManager::TellMe(Format("已选中 {0} 颗素材", taken));
  RefreshUpgrade();
}

// --- The target's view

void PnlSoulGem::RefreshTargetView() {
  // The target may be null here, and the steps below each handle that by hiding or blanking their
  // part.
  const SoulGemFeedPreview preview = SoulGemSystem::SimulateFeed(upgrade.target.get(), upgrade.checkedFodders);
  RefreshTargetGemImage();
  RefreshTargetTexts(preview);
  RefreshExpBar(preview);
  RefreshSubLines(preview);
  RefreshFeedButton();
}

void PnlSoulGem::RefreshTargetGemImage() {
  upgrade.imgTargetSlot->SetColor(kWhite.WithAlpha(upgrade.target ? 1 : 0.45f));
  Image* image = upgrade.imgTargetGem.Get();
  const Sprite* sprite = upgrade.target ? SoulGemArt::LoadGemSprite(upgrade.target->Element) : nullptr;
  // The breathing tween loops without end. Unless the old one is stopped, each refresh would add
  // another to the same image, and it would go on after the image is hidden.
  Tweens::Kill(image);
  image->SetActive(sprite != nullptr);
  if (!sprite) return;
  image->SetSprite(sprite);
  image->SetColor(kWhite);
  // The colour runs down and back in 0.8 seconds each way, so one breath takes 1.6.
  Tweens::ColorTo(image, kBreathColor, kBreathDuration).SetEase(Ease::InOutSine).SetLoops(-1, LoopType::Yoyo);
}

void PnlSoulGem::RefreshTargetTexts(const SoulGemFeedPreview& preview) {
  const SoulGem* target = upgrade.target.get();
  if (!target) {
    upgrade.txtTargetLevel->SetText("选择要强化的魂晶");
    upgrade.txtTargetInfo->SetText("");
    upgrade.txtExpPreview->SetText("");
    return;
  }
  const std::string stars = Colored(GameColors::ForElement(target->Element), Format("{0}★", target->StarCap));
  const std::string main = SoulGemSystem::FormatAffix(target->MainAffix, SoulGemSystem::GetMainAffixValue(target));
  std::string info = Format("{0}  {1}\n主：{2}", stars, SoulGemSystem::GetShortDesc(target), main);
  std::string level = Format("Lv.{0}/{1}", target->Level, SoulGemSystem::GetLevelCap(target));
  // The arrows appear only if a level is gained. From level 3 to 5 the level reads Lv.3 → Lv.5,
  // and the main affix shows its value at level 5 beside the present one.
  if (preview.NewLevel > target->Level) {
    const float raised = PreviewMainValue(*target, preview.NewLevel);
    info += " → " + Colored(kPreviewGreen, SoulGemSystem::FormatAffixValue(target->MainAffix, raised));
    level = Format("Lv.{0} → {1}", target->Level, Colored(kPreviewGreen, Format("Lv.{0}", preview.NewLevel)));
  }
  upgrade.txtTargetInfo->SetText(std::move(info));
  upgrade.txtTargetLevel->SetText(std::move(level));

  std::string gain = Format("预计获得 {0} 经验", preview.TotalGain);
  if (preview.WastedExp > 0) gain += Format("（溢出作废 {0}）", preview.WastedExp);
  upgrade.txtExpPreview->SetText(upgrade.checkedFodders.empty() ? "选择强化的素材（可多选）" : gain);
}

float PnlSoulGem::ExpFill(int level, int exp) const {
  // At the cap the bar is full, and returning here avoids asking for the cost of a level beyond
  // it. Below the cap, 30 exp at level 4 with a cost of 120 for level 5 gives 0.25.
  if (level >= SoulGemSystem::GetLevelCap(upgrade.target.get())) return 1;
  return float(exp) / float(SoulGemSystem::GetExpToLevel(level + 1));
}

void PnlSoulGem::RefreshExpBar(const SoulGemFeedPreview& preview) {
  const SoulGem* target = upgrade.target.get();
  upgrade.imgExpFill->GetNode().Parent()->SetActive(target != nullptr);
  if (!target) return;
  // A tween still running on either bar would overwrite the amounts set below.
  Tweens::Kill(upgrade.imgExpFill.Get());
  Tweens::Kill(upgrade.imgExpPreview.Get());
  upgrade.imgExpFill->SetFillAmount(ExpFill(target->Level, target->Exp));
  // If a level is gained, NewExp counts towards a later level, so the preview fills the rest of
  // the current bar. Otherwise 30 exp rising to 90 of 120 shows 0.25 in the bar and 0.75 in the
  // preview.
  upgrade.imgExpPreview->SetFillAmount(preview.NewLevel > target->Level ? 1 : ExpFill(target->Level, preview.NewExp));
}

void PnlSoulGem::RefreshSubLines(const SoulGemFeedPreview& preview) {
  const SoulGem* target = upgrade.target.get();
  for (size_t i = 0; i < upgrade.subLineLabels.size(); ++i) {
    Text& line = *upgrade.subLineLabels[i];
    const bool shown = target && int(i) < target->StarCap;
    line.SetActive(shown);
    if (!shown) continue;
    // A line may still be in the middle of an effect, so its tween is stopped and its scale
    // restored before it gets new text.
    Tweens::Kill(&line);
    line.GetNode().SetScale(1);
    const std::vector<SoulGemSubAffix>& subs = target->Subs();
    if (i < subs.size()) {
      line.SetText(SoulGemSystem::FormatAffix(subs[i].Type, float(subs[i].Value)));
      line.SetColor(kWhite);
    } else {
      const bool coming = i < subs.size() + size_t(preview.UnlockCount);
      line.SetText(coming ? "即将点亮！" : "未点亮");
      line.SetColor(coming ? kGoldColor : kSubLockedColor);
    }
  }
}

bool PnlSoulGem::CanFeed() const {
  // The test for a target must come before IsAtLevelCap, which is given the dereferenced pointer.
  return !performing && upgrade.target && !SoulGemSystem::IsAtLevelCap(*upgrade.target) &&
         !upgrade.checkedFodders.empty();
}

void PnlSoulGem::RefreshFeedButton() {
  const bool atCap = upgrade.target && SoulGemSystem::IsAtLevelCap(*upgrade.target);
  upgrade.txtFeed->SetText(atCap ? "已满级" : "强 化");
  upgrade.txtFeed->SetColor(atCap ? kGoldColor : CanFeed() ? kLitColor : kSubLockedColor);
  // A target at its cap keeps the button clickable but dull, whereas missing fodder or a running
  // performance makes it inactive. Since CanFeed reads performing, the button is only right until
  // that changes and needs a refresh afterwards.
  upgrade.btnFeed->SetInteractable(atCap || CanFeed());
  upgrade.btnFeed->SetDull(atCap);
}

}  // namespace sixfold
