/*
 * Opens the gem panel for one servant and switches it between its modes. Open settles whether the
 * servant is a monster, wires the controls and enters the first mode; a monster gets only the
 * devour mode, and the tabs lead others between equipping, upgrading and fusing. ApplyMode is the
 * one place that changes the mode: it shows and hides parts, lays out the shared list and lets the
 * new mode refresh itself. The `performing` flag blocks closing, tabs and buttons while an
 * animation runs, so handlers test it when they are pressed, not when they are bound.
 */
#include "soulgem/screens/PnlSoulGem.h"

#include "data/DataManager.h"
#include "data/GameColors.h"
#include "data/PlayerData.h"
#include "engine/ui/Layout.h"
#include "roster/SkinSystem.h"
#include "shell/ui/GuideTarget.h"
#include "shell/ui/PanelEffects.h"
#include "shell/ui/RichText.h"
#include "town/GuideManager.h"

namespace sixfold {
namespace {

constexpr Vec2 kEquipCellSize{585, 230}, kUpgradeCellSize{500, 230};
constexpr float kCurrentTabScale = 1.1f;

}  // namespace

void PnlSoulGem::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("group", group, ".")("introDuration", introDuration)("txtTitle", txtTitle)("btnClose", btnClose);
  fields("btnTabEquip", btnTabEquip)("btnTabUpgrade", btnTabUpgrade)("btnTabFuse", btnTabFuse);
  fields("hexRoot", hexRoot)("servantRoot", servantRoot);
  fields("imgServantHead", imgServantHead)("txtServantName", txtServantName);
  fields("txtSlotInfoLeft", txtSlotInfoLeft)("txtSlotInfoRight", txtSlotInfoRight)("txtSets", txtSets);
  fields("btnToolAction", btnToolAction)("txtToolAction", txtToolAction);
  DescribeList(fields);
  DescribeEquip(fields);
  DescribeUpgrade(fields);
  DescribeDevour(fields);
  DescribeFusion(fields);
}

void PnlSoulGem::Open(std::string uid, int initialSlot) {
  servantUid = std::move(uid);
  // A slot out of range is moved to the nearest valid one: -1 becomes 0.
  selectedSlot = std::clamp(initialSlot, 0, kSoulGemSlots - 1);
  // Has to be known before BindTabs and ApplyMode below, which choose tabs and mode by it.
  devour.servant = ResolveDevourServant(servantUid);
  Bind(btnClose.Get(), [this] {
    if (!performing) Close();
  });
  BindIdle(btnToolAction.Get(), [this] { OnToolActionClicked(); });
  BindTabs();
  ShowServant();
  hexView.BindExisting(hexRoot.Get(), [this](int slot) { OnSlotClicked(slot); });
  InitEquipUi();
  InitUpgradeUi();
  InitToolbarUi();
  InitDevourUi();
  InitFusionUi();
  // Comes after the Init calls, because entering a mode refreshes the controls that they set up.
  ApplyMode(devour.servant ? GemPanelMode::Devour : GemPanelMode::Equip);
  effects::FadeIn(group, introDuration);
}

std::shared_ptr<Servant> PnlSoulGem::ResolveDevourServant(const std::string& uid) {
  const std::shared_ptr<Servant> servant = Player().GetServantByUID(uid);
  // Null both for an unknown uid and for a servant that is no monster. The rest of the panel takes
  // a null here to mean "not a monster".
  return servant && servant->GetRace() == Race::Monster ? servant : nullptr;
}

void PnlSoulGem::ShowServant() {
  // An unknown uid gives an empty name and no picture.
  const std::shared_ptr<Servant> servant = Player().GetServantByUID(servantUid);
  const std::string head = servant ? SkinSystem::ResolveHeadPath(servant->CharacterId()) : "";
  txtServantName->SetText(servant ? servant->DisplayName() : "");
  imgServantHead->SetActive(!head.empty());
  if (!head.empty()) imgServantHead->SetSprite(head);
}

// --- Modes

void PnlSoulGem::BindTabs() {
  const bool isMonster = devour.servant != nullptr;
  txtTitle->SetText(isMonster ? "魂晶吞噬" : "");
  txtTitle->GetNode().Parent()->SetActive(isMonster);  // the ribbon
  const auto bind = [this](Button& tab, GemPanelMode target, bool shown) {
    tab.SetActive(shown);
    // Clears the old handlers, so that opening the panel again doesn't make one press act twice.
    tab.RemoveAllClicks();
    tab.AddClick([this, target] {
      // A press on the current tab does nothing, not even a sound.
      if (performing || mode == target) return;
      PlayClickSound();
      ApplyMode(target);
    });
  };
  bind(*btnTabEquip, GemPanelMode::Equip, !isMonster);
  bind(*btnTabUpgrade, GemPanelMode::Upgrade, !isMonster);
  bind(*btnTabFuse, GemPanelMode::Fusion, !isMonster && SoulGemFuseSystem::IsUnlocked());
  if (!isMonster) GuideTarget::Bind(&btnTabUpgrade->GetNode(), "GemTabUpgrade");
}

void PnlSoulGem::RefreshTabVisuals() {
  const auto show = [](Node& tab, bool current) {
    tab.GetBelow<Text>()->SetColor(current ? kLitColor : GemChip::kOffColor);
    tab.Find("ImgSelected")->SetActive(current);
    tab.SetScale(current ? kCurrentTabScale : 1);
  };
  show(btnTabEquip->GetNode(), mode == GemPanelMode::Equip);
  show(btnTabUpgrade->GetNode(), mode == GemPanelMode::Upgrade);
  show(btnTabFuse->GetNode(), mode == GemPanelMode::Fusion);
}

void PnlSoulGem::ApplyMode(GemPanelMode target) {
  using enum GemPanelMode;
  // Set first, since the refreshes below read the mode from the field instead of taking it as an
  // argument.
  mode = target;
  const bool showsServant = mode == Equip || mode == Devour;
  hexRoot->SetActive(mode != Upgrade);
  servantRoot->SetActive(showsServant);
  for (const Ref<Text>& text : {txtSlotInfoLeft, txtSlotInfoRight, txtSets}) text->SetActive(showsServant);
  upgrade.root->SetActive(mode == Upgrade);
  upgrade.slotTabRoot->SetActive(mode == Upgrade);
  SetFusionVisible(mode == Fusion);
  list.readFirst->SetEnabled(mode != Fusion);  // six taps at one place may choose the six lowest gems
  ApplyListLayout();
  RefreshTabVisuals();
  RefreshToolbar();
  RefreshPresetRow();
  const bool allBreathe = mode == Devour || mode == Fusion;
  hexView.Mode = allBreathe ? SoulGemHexView::BreathMode::AllEquipped : SoulGemHexView::BreathMode::SelectedOnly;
  switch (mode) {
    case Equip:
      RefreshAll();
      break;
    case Upgrade:
      EnterUpgrade();
      break;
    case Devour:
      RefreshDevourAll();
      break;
    case Fusion:
      RefreshFusionAll();
      break;
  }
  // Comes last, so that a guide finds the new mode already drawn.
  GuideManager::TryTriggerAfterGuide(GuideEventType::SoulGemModeOpened, std::string(ToName(mode)));
}

// The upgrade mode's slot tabs stand left of the list.
void PnlSoulGem::ApplyListLayout() {
  const bool narrow = mode == GemPanelMode::Upgrade;
  Node& view = list.scroll->GetNode();
  // Only x and the width depend on the mode. The y and the height are read back and kept.
  view.SetAnchoredPosition({narrow ? list.upgradeX : list.equipX, view.AnchoredPosition().y});
  view.SetSize({narrow ? list.upgradeWidth : list.equipWidth, view.Size().y});
  list.grid->cellSize = narrow ? kUpgradeCellSize : kEquipCellSize;
}

void PnlSoulGem::RefreshToolbar() {
  // In upgrade mode the button needs a target, so this has to run again whenever the target
  // changes.
  btnToolAction->SetActive(mode == GemPanelMode::Equip || (mode == GemPanelMode::Upgrade && upgrade.target));
  txtToolAction->SetText(mode == GemPanelMode::Equip ? "卸下全部" : "一键狗粮");
}

// The button is bound once for both modes, so the mode at the time of the press decides what it
// does.
void PnlSoulGem::OnToolActionClicked() {
  if (mode == GemPanelMode::Equip) OnUnequipAllClicked();
  if (mode == GemPanelMode::Upgrade && upgrade.target) OnQuickFodderClicked();
}

void PnlSoulGem::OnSlotClicked(int slot) {
  if (performing) return;
  if (mode == GemPanelMode::Fusion) return OnFusionSlotClicked(slot);
  if (mode == GemPanelMode::Devour) return SelectDevourSlot(slot);
  // The exchange stores the new slot and returns the old one. With slot 2 selected, a tap on 2
  // changes nothing, while a tap on 4 selects it and refreshes. Fusion and devour have returned
  // above and never touch this selection.
  if (std::exchange(selectedSlot, slot) != slot) RefreshAll();
}

// --- Shared by the modes

std::string PnlSoulGem::Greyed(const std::string& text) { return Colored(Color::FromHex(0x888888), text); }

// Replaces the handlers of the button, so it can be bound again. A press during an animation is
// dropped, not kept for later.
void PnlSoulGem::BindIdle(Button* button, std::function<void()> action) {
  button->RemoveAllClicks();
  button->AddClick([this, action] {
    if (performing) return;
    PlayClickSound();
    action();
  });
}

void PnlSoulGem::Ask(std::string question, std::function<void()> onYes, RecCommon::Deed deed) {
  // Tested when the answer comes, because an animation may have started while the dialog was open.
  // A yes is then ignored.
  const auto confirm = [this, onYes = std::move(onYes)] {
    if (!performing) onYes();
  };
  RecCommon::Confirm({std::move(question), this}, confirm, nullptr, {}, {}, deed);
}

// The cells handle their lock buttons themselves, so the whole list is shut off.
void PnlSoulGem::SetPerforming(bool value) {
  performing = value;
  list.group->SetBlocksTaps(!value);
}

}  // namespace sixfold
