// The devour mode: a monster destroys a gem, and the player picks one of three affixes for that gem's slot.
#include <algorithm>

#include "data/ConfigManager.h"
#include "data/GameColors.h"
#include "data/configs/CharacterConfig.h"
#include "shell/UIManager.h"
#include "shell/ui/PanelEffects.h"
#include "shell/ui/RichText.h"
#include "soulgem/screens/GemEffects.h"
#include "soulgem/screens/PnlSoulGem.h"
#include "soulgem/screens/RecDevourChoice.h"

namespace sixfold {

void PnlSoulGem::DescribeDevour(Fields& fields) {
  fields("devourRoot", devour.root)("imgMonster", devour.imgMonster);
  fields("devourShrinkDuration", devour.shrinkDuration)("devourFlyDuration", devour.flyDuration);
  fields("devourFlyDotSize", devour.flyDotSize)("devourPunchScale", devour.punchScale);
}

// Without a servant the root is not activated. The slot chosen in the panel is copied, not shared,
// because devour.selectedSlot may also be -1, meaning no slot in particular.
void PnlSoulGem::InitDevourUi() {
  if (!devour.servant) return;
  devour.selectedSlot = selectedSlot;
  devour.root->SetActive(true);
  devour.imgMonster->SetSprite(ConfigManager::GetCharacterConfig(devour.servant->CharacterId()).spritePath);
}

void PnlSoulGem::RefreshDevourAll() {
  hexView.RefreshDevoured(devour.servant.get());
  hexView.SetSelected(devour.selectedSlot);
  // The equip mode writes the set bonuses into this same text, so it must be cleared here.
  txtSets->SetText("");
  RefreshDevourInfo();
  RefreshDevourList();
}

void PnlSoulGem::SelectDevourSlot(int slot) {
  // Pressing the chosen slot again drops the choice: with 2 chosen, pressing 2 gives -1, which
  // lists the gems of all slots, while pressing 4 gives 4.
  devour.selectedSlot = slot == devour.selectedSlot ? -1 : slot;
  RefreshDevourAll();
}

// Gems that cannot be devoured stay in the list: pressing one tells why.
void PnlSoulGem::RefreshDevourList() {
  const int maxStar = SoulGemDevourSystem::GetMaxStar(devour.servant.get());
  const auto includes = [this](const SoulGemPtr& gem) {
    return !gem->IsEquipped() && (devour.selectedSlot < 0 || gem->Slot == devour.selectedSlot);
  };
  // The lock is named before the star cap, so a locked gem that is also too high shows just the
  // lock. With a maximum of 3, an unlocked gem with StarCap 4 is refused and one with 3 gets the
  // empty text.
  const auto refusal = [maxStar](const SoulGem& gem) {
    return gem.Locked ? "已锁定" : gem.StarCap > maxStar ? "阶级不足" : "";
  };
  const auto fill = [this, refusal](CelSoulGem& cell, const SoulGemPtr& gem) {
    FillMaterial(cell, gem, refusal, std::bind_front(&PnlSoulGem::OnDevourGemClicked, this));
  };
  ShowList({.includes = includes, .fill = fill});
}

// --- Texts

void PnlSoulGem::RefreshDevourInfo() {
  const bool focused = devour.selectedSlot >= 0;
  std::string left = focused ? BuildDevourSlotLine(devour.selectedSlot) : BuildDevourAllSlotsText();
  if (const int maxStar = SoulGemDevourSystem::GetMaxStar(devour.servant.get()); maxStar < kMaxStarCap)
    left += "\n" + Greyed(Format("提升阶级可吞噬更高星级魂晶（当前上限{0}★）", maxStar));
  txtSlotInfoLeft->SetText(std::move(left));
  txtSlotInfoRight->SetText(focused ? "" : BuildDevourBestRarityText());
}

// Serves the slot lines and also the choice dialog, which receives it for the slot that the roll
// is about.
std::string PnlSoulGem::GetSlotAffixRichText(int slot) const {
  const std::optional<DevouredGem> gem = devour.servant->GetDevoured(slot);
  if (!gem) return Greyed("未固化");
  return Colored(GameColors::ForRarity(gem->Rarity), SoulGemSystem::FormatAffix(gem->Type, gem->Value));
}

std::string PnlSoulGem::BuildDevourSlotLine(int slot) const {
  return SoulGemSystem::GetSlotName(slot) + "：" + GetSlotAffixRichText(slot);
}

std::string PnlSoulGem::BuildDevourAllSlotsText() const {
  std::string text = Format("已固化 {0}/{1}", devour.servant->DevouredCount(), kSoulGemSlots);
  for (int slot = 0; slot < kSoulGemSlots; ++slot) text += "\n" + BuildDevourSlotLine(slot);
  return text;
}

std::string PnlSoulGem::BuildDevourBestRarityText() const {
  const std::vector<DevouredGem> gems = devour.servant->GetAllDevoured();
  // std::ranges::max needs at least one element, so the empty case has to leave first.
  if (gems.empty()) return "";
  const SoulGemRarity best = std::ranges::max(gems, {}, &DevouredGem::Rarity).Rarity;
  return Format("最高稀有度：{0}", Colored(GameColors::ForRarity(best), SoulGemSystem::GetRarityDisplayName(best)));
}

// --- Devouring

void PnlSoulGem::OnDevourGemClicked(const SoulGemPtr& gem) {
  if (performing) return;
  // The refusal text dates from when the cell was filled; this check runs at the press, before any
  // question is asked.
  if (const std::string error = SoulGemDevourSystem::GetDevourError(devour.servant.get(), gem.get()); !error.empty())
    return UIManager::TellMe(error);
  std::string question =
      Format("吞噬 {0} 将永久销毁该魂晶，随机产出3条词条供你选择，固化后将替换{1}号位当前词条。确定吗？",
             SoulGemSystem::GetShortDesc(gem.get()), gem->Slot + 1);
  if (gem->Level > 0) question += Format("\n注意：该魂晶已强化到 Lv.{0}，吞噬不会返还经验！", gem->Level);
  Ask(question, [this, gem] { DoDevour(gem); }, RecCommon::Deed::Final);
}

// The question lay between the check and this call, so the roll can still fail. In that case the
// view is redrawn and the panel is not marked busy.
void PnlSoulGem::DoDevour(const SoulGemPtr& gem) {
  const std::optional<DevourRollResult> roll = SoulGemDevourSystem::RollDevour(devour.servant.get(), gem.get());
  if (!roll) {
    UIManager::TellMe("无效的魂晶");
    return RefreshDevourAll();
  }
  SetPerforming(true);
  Run(PlayDevourShrinkThenChoice(*roll, FindCell(gem)));
}

// The parameters are taken by value because the coroutine goes on after its caller has returned,
// when references to the caller's locals would dangle.
Routine PnlSoulGem::PlayDevourShrinkThenChoice(DevourRollResult roll, Ref<CelSoulGem> cell) {
  if (cell) Tweens::ScaleTo(&cell->GetNode(), 0, devour.shrinkDuration).SetEase(Ease::InBack);
  // Slightly longer than the tween, so the list is refilled once the cell has finished shrinking.
  co_await Seconds(devour.shrinkDuration + 0.05f);
  RefreshDevourList();

  // A dialog that fails to open, or is closed without an answer, must not leave the panel busy for good.
  devour.choosing = true;
  // The exchange lets this act once at most. After an answer choosing is already false, so closing
  // the dialog does not end the busy state while the landing still plays.
  const auto unanswered = [this] {
    if (std::exchange(devour.choosing, false)) SetPerforming(false);
  };
  const auto onResult = [this, roll](int index) { OnDevourChoiceResult(roll, index); };
  try {
    const Ref<RecDevourChoice> dialog = co_await RecDevourChoice::Open(roll, GetSlotAffixRichText(roll.Slot), onResult);
    dialog->CloseWith(this);
    dialog->Closed.Add(this, unanswered);
  } catch (...) {
    unanswered();
    throw;
  }
}

void PnlSoulGem::OnDevourChoiceResult(const DevourRollResult& roll, int choiceIndex) {
  devour.choosing = false;
  // A negative index means the player gave up: nothing is committed and the slot keeps its affix.
  if (choiceIndex < 0) {
    UIManager::TellMe("已放弃，栏位词条保持不变");
    return SetPerforming(false);
  }
  // The choice is committed before the dot flies, so the animation merely shows what is already
  // settled. The landing itself ends the busy state.
  SoulGemDevourSystem::CommitDevour(devour.servant.get(), roll, choiceIndex);
  Run(PlayDevourLanding(roll.Slot, roll.Element, roll.Choices[size_t(choiceIndex)]));
}

Routine PnlSoulGem::PlayDevourLanding(int slot, ElementType element, DevourChoice choice) {
  const Ref<Node> target = hexView.GetSlotRoot(slot);
  GemEffects::Fly(GetNode(), {.name = "DevourFlyDot",
                              .element = element,
                              .size = devour.flyDotSize,
                              .from = hexRoot->WorldPosition(),
                              .to = target->WorldPosition(),
                              .flyDuration = devour.flyDuration,
                              .endScale = 0.35f});
  co_await Seconds(devour.flyDuration + 0.05f);
  // Redrawn after the flight, so the slot does not show the new affix before the dot has landed.
  hexView.RefreshDevoured(devour.servant.get());
  effects::Punch(*target, devour.punchScale, 0.4f);
  UIManager::TellMe(Format("{0}号位已固化：{1}", slot + 1, SoulGemSystem::FormatAffix(choice.Type, choice.Value)));
  RefreshDevourInfo();
  co_await Seconds(0.3f);
  hexView.SetSelected(devour.selectedSlot);  // the punch has reset the slot's scale
  SetPerforming(false);
}

}  // namespace sixfold
