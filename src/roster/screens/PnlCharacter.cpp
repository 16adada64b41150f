/*
 * Runs the character panel: a wheel picks a member, and plates, buttons and backdrop follow the
 * selection. Open connects the signals and the wheel before RebuildWheel, which ends in OnSelected
 * and so fills the panel for the first time. The interface stays hidden until the first landscape
 * is shown or the wheel turns out empty. Panels opened from here report back when they close, and
 * the members, cells or red dots they may have changed are refreshed then. Hiding the interface
 * records what was active, so that it can be put back exactly.
 */
#include "roster/screens/PnlCharacter.h"

#include <algorithm>

#include "collection/screens/CollectionPanels.h"
#include "data/CharacterData.h"
#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/SaveManager.h"
#include "data/Servant.h"
#include "data/SoulGem.h"
#include "data/configs/DialogueConfig.h"
#include "engine/core/PerRun.h"
#include "explore/ExploreData.h"
#include "roster/CharacterFilterState.h"
#include "roster/SkinSystem.h"
#include "roster/screens/CelCharacter.h"
#include "roster/screens/CharacterBackdrop.h"
#include "roster/screens/CharacterPlates.h"
#include "roster/screens/CharacterWheel.h"
#include "roster/screens/FilterButton.h"
#include "roster/screens/PnlSkin.h"
#include "roster/screens/RosterPanels.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"
#include "shell/ui/GuideTarget.h"
#include "shell/ui/OpenWith.h"
#include "shell/ui/PanelEffects.h"
#include "shell/ui/RedDotWidget.h"
#include "shell/ui/UIEventManager.h"
#include "shell/ui/VenueHold.h"
#include "soulgem/screens/PnlSoulGem.h"
#include "town/GuideManager.h"
#include "town/RedDotSystem.h"

namespace sixfold {
namespace {

// The wheel calls this for every cell it binds, so RebindCells is enough to bring all marks up to
// date.
void SetMarks(CelCharacter& cell, const CharacterData& member) {
  cell.SetChecked(DataManager::GetExploreData().SlotIndexOf(member.UID()) >= 0);
  cell.SetDead(member.IsFallen());
  cell.SetStarred(member.IsStarred());
  cell.SetSkinRedDot(SkinSystem::HasNewSkinRedDot(member.CharacterId()));
  cell.SetRankRedDot(PnlCharacter::HasRankRedDot(member));
}

constexpr std::string_view kGemGuide = "TownSoulGem";
bool IsGemGuideRunning() { return GuideManager::RunningGuideId() == kGemGuide; }

// Monsters devour gems instead.
std::string FirstGemWearer(const CharacterFilterState::Characters& members) {
  // Without a wearer the result is empty, and the wheel then falls back to its first member.
  const auto isMonster = [](const auto& member) { return member->GetRace() == Race::Monster; };
  const auto wearer = std::ranges::find_if_not(members, isMonster);
  return wearer == members.end() ? "" : (*wearer)->UID();
}

void HideTips() {
  UIManager::HideSkillTip();
  UIManager::HideAttributeTip();
}

}  // namespace

void PnlCharacter::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("backdrop", backdrop)("wheel", wheel)("infoPanel", infoPanel)("details", details);
  fields("namePlate", namePlate, "InfoPanel/Details/ImgNamePlate")("txtName", txtName);
  fields("statusPlate", statusPlate, "InfoPanel/Details/ImgStatusBg");
  fields("skillLabels", skillLabels, "InfoPanel/Details/ImgSkillBg/Rows/*")("tipSkillAnchor", tipSkillAnchor);
  fields("assistSkillColor", assistSkillColor);
  fields("btnClose", btnClose)("btnLeft", btnLeft)("btnRight", btnRight)("btnRank", btnRank);
  fields("btnRankArrow", btnRankArrow)("btnCodex", btnCodex)("btnSkin", btnSkin);
  fields("btnDisplayMode", btnDisplayMode)("txtDisplayMode", txtDisplayMode);
  fields("btnHideUi", btnHideUi)("imgUiVisible", imgUiVisible)("imgUiInvisible", imgUiInvisible);
  fields("longPressHint", longPressHint);
  fields("btnStar", btnStar)("imgStarOff", imgStarOff)("imgStarOn", imgStarOn)("txtFavorite", txtFavorite);
  fields("btnFilter", btnFilter)("txtEmptyWheel", txtEmptyWheel)("soulGemRoot", soulGemRoot);
  fields("btnTrinket", btnTrinket)("txtTrinketLabel", txtTrinketLabel);
  fields("imgTrinketIcon", imgTrinketIcon)("imgNoTrinket", imgNoTrinket);
  fields("group", group, ".")("fadeDuration", fadeDuration);
}

CharacterFilterState& PnlCharacter::FilterState() {
  // Static, so the filter survives closing the panel and outlives the button that holds a pointer
  // to it.
  static PerRun<CharacterFilterState> filterState;
  return *filterState;
}

bool PnlCharacter::HasRankRedDot(const CharacterData& data) {
  const Servant* servant = data.BoundServant().get();
  return RedDotSystem::HasChaosRankUpRedDot(servant) || RedDotSystem::HasMonsterPromoteRedDot(servant);
}

bool PnlCharacter::IsSoulGemFeatureUnlocked() {
  const PlayerData& player = DataManager::GetPlayerData();
  // A gem that is already worn unlocks the feature too, even if the guide was never completed.
  return player.IsGuideCompleted(kGemGuide) || IsGemGuideRunning() ||
         std::ranges::any_of(player.soulGems, &SoulGem::IsEquipped);
}

bool PnlCharacter::IsTrinketFeatureUnlocked() { return DataManager::GetPlayerData().GetAllTrinketRanks().Size() > 0; }

void PnlCharacter::Open() {
  SetMainUiVisible(false);
  BindButtons();
  codexRedDot = RedDotWidget::Attach(&btnCodex->GetNode(), {-8, -8}, 24);
  skinEntryRedDot = RedDotWidget::Attach(&btnSkin->GetNode(), {-8, -8}, 32);
  rankEntryRedDot = RedDotWidget::Attach(&btnRank->GetNode(), {-8, -8}, 24);
  soulGemHex.Mode = SoulGemHexView::BreathMode::AllEquipped;
  // On an empty wheel a press on a slot does nothing, as there is nobody to open the gem panel
  // for.
  soulGemHex.BindExisting(soulGemRoot.Get(), [this](int slot) {
    if (wheel->Selected()) RefreshWhenClosed(OpenWith<PnlSoulGem>(wheel->Selected()->UID(), slot));
  });
  BindGemSlotGuideTarget();

  // The backdrop fires at once when a landscape is missing, so the listener must be in place
  // before the wheel is first built.
  backdrop->backgroundShown.Add(this, [this] {
    // The exchange lets only the first signal show the interface, and sets bgLoaded before
    // UpdateNavButtons reads it.
    if (!std::exchange(bgLoaded, true)) SetMainUiVisible(true);
  });
  backdrop->videoChanged.Add(this, [this] { longPressHint->SetActive(backdrop->IsVideoInteractable()); });
  if (IsGemGuideRunning()) FilterState().Reset();  // it might hide everybody who can wear a gem
  // A change of filter keeps the selected member if the new list still has it.
  btnFilter->Setup(this, &FilterState(), [this] { RebuildWheel(wheel->Selected() ? wheel->Selected()->UID() : ""); });
  wheel->Setup(this, SetMarks, [this] { OnSelected(); });
  RebuildWheel({});

  effects::FadeIn(group, fadeDuration);
  wheel->PlayIntro(fadeDuration);
}

// The buttons below `details` exist only while a character is selected.
void PnlCharacter::BindButtons() {
  Bind(btnClose.Get(), [this] {
    HideTips();
    Close();
  });
  btnLeft->AddClick(this, [this] { Page(-1); });
  btnRight->AddClick(this, [this] { Page(1); });
  Bind(btnRank.Get(), [this] { OnBtnRankClick(); });
  Bind(btnRankArrow.Get(), [this] { OnBtnRankClick(); });
  Bind(btnTrinket.Get(), [this] { RefreshWhenClosed(CollectionPanels::TrinketPick(wheel->Selected()->UID())); });
  Bind(btnCodex.Get(), [this] { OpenCodex(); });
  Bind(btnSkin.Get(), [this] { OnBtnSkinClick(); });
  Bind(btnDisplayMode.Get(), [this] { OnDisplayModeClick(); });
  Bind(btnStar.Get(), [this] { OnBtnStarClick(); });
  Bind(btnHideUi.Get(), [this] { SetUiHidden(!uiHidden); });
  // The plate isn't a button, so its handler plays the click sound itself.
  UIEventManager::GetListener(statusPlate->GetNode())->onClick = [this](Node* area, const PointerEvent*) {
    PlayClickSound();
    UIManager::ShowAttributeTip(&wheel->Selected()->Attributes(), area);
  };
  UIEvent* background = UIEventManager::GetListener(backdrop->GetNode());
  background->onLongPress = [this](Node*, const PointerEvent*) { OnBgLongPress(); };
  // Lifting the pointer and leaving the area both end a long press. If both happen, OnBgPressEnd
  // ignores the second.
  background->onPointerUp = background->onPointerExit = [this](Node*, const PointerEvent*) { OnBgPressEnd(); };
}

void PnlCharacter::BeforeDestroy() { PnlSoulGem::ClearPresetClipboard(); }

// --- The wheel

void PnlCharacter::RebuildWheel(std::string preserveUid) {
  const ExploreData& explore = DataManager::GetExploreData();
  CharacterWheel::Members members = FilterState().BuildFilteredSorted(explore.GetServantsData(), explore);
  // While the gem guide runs, the wheel starts on somebody who can wear a gem, unless the caller
  // asked for a member.
  if (preserveUid.empty() && IsGemGuideRunning()) preserveUid = FirstGemWearer(members);
  wheel->Rebuild(std::move(members), preserveUid);
  txtEmptyWheel->SetActive(!wheel->Selected());
  if (wheel->Selected()) return;
  // Without a character no landscape will be requested, so waiting for its signal would keep the
  // close button hidden.
  bgLoaded = true;
  SetMainUiVisible(true);
}

// Panels opened from here can change any character, not only the one that was selected then.
void PnlCharacter::OnSelected() {
  if (CharacterData* data = wheel->Selected()) data->RefreshServantData();
  RefreshPreview();
  UpdateNavButtons();
}

void PnlCharacter::SetMainUiVisible(bool visible) {
  infoPanel->SetActive(visible);
  for (const Ref<Button>& button : {btnClose, btnCodex, btnHideUi}) button->SetActive(visible);
  // The arrows also depend on the wheel's ends, so they aren't simply switched with the rest.
  UpdateNavButtons();
}

void PnlCharacter::UpdateNavButtons() {
  // Both arrows stay hidden until the interface may appear; after that each shows only if there is
  // a member on its side.
  btnLeft->SetActive(bgLoaded && wheel->HasPrevious());
  btnRight->SetActive(bgLoaded && wheel->HasNext());
}

void PnlCharacter::Page(int steps) {
  AudioManager::PlayPageSound();
  wheel->SnapBy(steps);
}

// --- Buttons

void PnlCharacter::OnBtnRankClick() {
  HideTips();
  const CharacterData& data = *wheel->Selected();
  // Monsters are promoted at the altar, which replaces this panel. The others get a rank panel on
  // top, and this one is refreshed when it closes.
  if (data.GetRace() == Race::Monster)
    OpenAltar(data.UID());
  else
    RefreshWhenClosed(RosterPanels::Rank(data.UID()));
}

// The altar takes this panel's place.
Task<> PnlCharacter::OpenAltar(std::string uid) {
  const DialogueConfig* altar = ConfigManager::GetDialogueConfig("Altar");
  // The venue is entered before the wait, with no background if the dialogue isn't configured. The
  // uid is a copy, because the coroutine may outlast the caller's string.
  VenueHold venue = VenueHold::Enter(altar ? altar->Background().Get() : nullptr);
  const Ref<UIBase> panel = co_await RosterPanels::Fusion(FusionMode::Promote, uid);
  // If the altar doesn't open, this panel stays and the hold ends with the function.
  if (!panel) co_return;
  // The hold passes to the altar before this panel closes, so that the venue isn't left in
  // between.
  std::move(venue).GiveTo(*panel);
  Close();
}

Task<> PnlCharacter::OpenCodex() {
  const Ref<UIBase> codex = co_await CollectionPanels::Codex();
  codex->Closed.Add(this, [this] { RefreshRedDots(); });
}

// The wheel's cells show every member's rank in its name; the rest of a member is refreshed when it is selected.
Task<> PnlCharacter::RefreshWhenClosed(OpenedPanel opening) {
  const Ref<UIBase> panel = co_await opening;
  panel->Closed.Add(this, [this] {
    // The cells draw from this copied name, so it has to be renewed before they are bound again.
    for (const auto& member : wheel->GetMembers()) member->name = member->BoundServant()->DisplayName();
    wheel->RebindCells();
    OnSelected();
    // Gems may have changed hands, so the guide's target is looked up again.
    BindGemSlotGuideTarget();
  });
}

void PnlCharacter::OnBtnStarClick() {
  CharacterData& data = *wheel->Selected();
  data.isStarred = !data.isStarred;
  // The wheel's copy and the servant behind it both get the flag: the first feeds the cells, the
  // second is the lasting record.
  data.BoundServant()->SetStarred(data.isStarred);
  SaveManager::MarkDirty();
  RefreshStarButton(data);
  // Only the marks are renewed. The list isn't filtered or sorted again, so the member keeps its
  // place until the next RebuildWheel.
  wheel->RebindCells();
  // Quick presses would otherwise stack punches on a button that is still in motion.
  Tweens::Kill(&btnStar->GetNode());
  Tweens::PunchScale(&btnStar->GetNode(), {0.3f, 0.3f}, 0.3f, 6, 0.5f);
}

void PnlCharacter::OnBtnSkinClick() {
  auto* skins = static_cast<PnlSkin*>(UIManager::OpenNow("PnlSkin"));
  skins->Closed.Add(this, [this] {
    wheel->RebindCells();
    RefreshRedDots();
  });
  // A changed look is shown at once, while the skin panel is still open. The Ref is tested because
  // this panel may be gone by then.
  skins->Open(wheel->Selected()->CharacterId(), [self = Ref<PnlCharacter>(this)] {
    if (self) self->OnSkinChanged();
  });
}

void PnlCharacter::OnSkinChanged() {
  // Skins go by character id, not by member, so everybody on the wheel takes the look anew.
  for (const auto& member : wheel->GetMembers()) member->ApplySkinVisual();
  wheel->RebindCells();
  RefreshPreview();
}

void PnlCharacter::OnDisplayModeClick() {
  const std::string& characterId = wheel->Selected()->CharacterId();
  // The choice is kept per character id, so it applies to each member with that id.
  SkinSystem::SetDynamicDisplay(characterId, !SkinSystem::IsDynamicDisplay(characterId));
  RefreshPreview();
}

// The tutorial points at the slot of the first gem that nobody wears.
void PnlCharacter::BindGemSlotGuideTarget() {
  const auto& gems = DataManager::GetPlayerData().soulGems;
  const auto spare = std::ranges::find_if_not(gems, &SoulGem::IsEquipped);
  // When every gem is worn, the target is left as it was.
  if (spare != gems.end())
    GuideTarget::Bind(soulGemRoot->Find(Format("Slot{0}/BtnSlot", (*spare)->Slot)), "CharGemSlot");
}

// --- Looking at the backdrop alone

void PnlCharacter::SetUiHidden(bool hidden) {
  // Hiding twice would record the children as inactive, and they would never come back.
  if (std::exchange(uiHidden, hidden) == hidden) return;
  imgUiVisible->SetActive(!hidden);
  imgUiInvisible->SetActive(hidden);
  // The exchange empties the list, so each state is restored once. A child destroyed in the
  // meantime is skipped.
  for (const auto& [child, wasActive] : std::exchange(hiddenUiStates, {}))
    if (child) child->SetActive(wasActive);
  if (!hidden) return;
  for (Node* child : GetNode().Children()) {
    if (IsHideUiExempt(child)) continue;
    // A child that was already inactive is recorded as such and stays off when the interface
    // returns.
    hiddenUiStates.emplace_back(child, child->Active());
    child->SetActive(false);
  }
}

bool PnlCharacter::IsHideUiExempt(const Node* child) const {
  // The backdrop is what the player wants to see, and the button is the way back.
  return child == &backdrop->GetNode() || child == &btnHideUi->GetNode() || child == longPressHint.Get();
}

void PnlCharacter::OnBgLongPress() {
  if (!backdrop->IsVideoInteractable()) return;
  longPressActive = true;
  // If the interface was already hidden, it stays hidden after the release; otherwise it returns.
  uiHiddenBeforeLongPress = uiHidden;
  backdrop->SetFastForward(true);
  SetUiHidden(true);
}

void PnlCharacter::OnBgPressEnd() {
  // Every release of the pointer arrives here, also after a short press, which must not touch the
  // interface.
  if (!std::exchange(longPressActive, false)) return;
  backdrop->SetFastForward(false);
  SetUiHidden(uiHiddenBeforeLongPress);
}

}  // namespace sixfold
