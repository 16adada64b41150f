/*
 * Runs the town's hub: it shows currencies, venue and feature buttons, red dots and gifts, and
 * opens the panels behind them. BindComponents collects the buttons and their dots, Awake fills
 * them in once, and Start begins the background video, the half-second refresh and the daily
 * claim. Currencies are redrawn on every Update, while unlocking, dots and gifts are polled by
 * NpcRefreshLoop, so other systems need not notify this panel of a change. The feature buttons do
 * nothing but click until the town scene has finished its setup.
 */
#include "town/screens/PnlTown.h"

#include "battle_ui/PnlFormation.h"
#include "challenges/ArenaSystem.h"
#include "challenges/DemonTrialSystem.h"
#include "challenges/screens/ChallengePanels.h"
#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/configs/CharacterSkinConfig.h"
#include "data/configs/SkinGiftConfig.h"
#include "engine/core/Log.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Renderer.h"
#include "explore/ExploreData.h"
#include "explore/screens/PnlLevelSelect.h"
#include "roster/SkinSystem.h"
#include "roster/screens/RosterPanels.h"
#include "shell/GameSettings.h"
#include "shell/UIManager.h"
#include "shell/screens/PnlSetting.h"
#include "shell/ui/GuideTarget.h"
#include "shell/ui/OptionalParts.h"
#include "shell/ui/RedDotWidget.h"
#include "shell/ui/VideoSurface.h"
#include "slime/ActivitySystem.h"
#include "slime/SlimeAdventureSystem.h"
#include "slime/screens/SlimePanels.h"
#include "summon_shop/SkinGiftSystem.h"
#include "summon_shop/screens/CelGift.h"
#include "summon_shop/screens/SummonShopPanels.h"
#include "town/GuideManager.h"
#include "town/RedDotSystem.h"
#include "town/screens/TownPanels.h"
#include "town/screens/TownScene.h"

namespace sixfold {
namespace {

constexpr const char* kBgVideoPath = "Assets/Videos/UI/Bg_Town.mp4";

// Pairs a button's node name with the dialogue id by which RedDotSystem knows the venue. The click
// handlers in the header name the same ids on their own, so a new venue needs a row here, a
// handler there and its line in Describe.
constexpr struct {
  const char *button, *dialogueId;
} kNpcButtons[] = {
    {"BtnShop", "Shop"},       {"BtnWarehouse", "Warehouse"},   {"BtnChurch", "Church"},
    {"BtnLibrary", "Library"}, {"BtnBlacksmith", "Blacksmith"}, {"BtnTavern", "Tavern"},
    {"BtnTemple", "Temple"},   {"BtnAltar", "Altar"},
};

// False in another scene, and in the town until TownScene::OnInitOver has run. That step discards
// pending battles and may reopen panels or start a story, so a panel opened earlier could collide
// with it.
bool IsTownReady() {
  const TownScene* scene = GameManager::GetCurScene<TownScene>();
  return scene && scene->IsInitOver();
}

// Only the centre of the button is tested: a panel over its corner does not count, one over its
// middle does. The topmost hit may be a child of the button, such as its label, hence the test by
// ancestry.
bool IsUncovered(const Node& button) {
  const Node* hit = HitTest(World::Get(), Screen::Bounds(button).Center());
  return hit && hit->Below(button);
}

Node* AttachRedDot(Node* button) { return RedDotWidget::Attach(button, {-16, -16}, 48); }

void ShowAmount(const Ref<Text>& text, int amount) { ShowText(text, ToText(amount)); }

// The gift's own icon wins, then the head picture of the skin it sells. An unknown skin gives an
// empty path.
std::string IconOf(const SkinGiftConfig& gift) {
  if (!gift.iconPath.empty()) return gift.iconPath;
  const CharacterSkinConfig* skin = ConfigManager::GetCharacterSkinConfig(gift.characterId, gift.skinId);
  return skin ? skin->headPath : "";
}

}  // namespace

// False also when the town panel is not open or has no button of that name, so callers can ask at
// any time, as TownPanels::WaitForView does while it polls.
bool PnlTown::IsButtonUncovered(std::string_view name) {
  const PnlTown* town = UIManager::FetchPanel<PnlTown>();
  const Node* button = town ? town->GetNode().Find(name) : nullptr;
  return button && IsUncovered(*button);
}

void PnlTown::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("txtGold", txtGold, "GoldGroup/ImgGoldBg/TxtGold")("txtCrystal", txtCrystal,
                                                            "CrystalGroup/ImgCrystalBg/TxtCrystal");
  fields("txtChaosCrystal", txtChaosCrystal, "ChaosCrystalGroup/ImgChaosCrystalBg/TxtChaosCrystal");
  fields("rawBgVideo", rawBgVideo, "ImgBg/RawBgVideo")("bgVideoFadeDuration", bgVideoFadeDuration);
  fields("giftContainer", giftContainer)("btnGiftToggle", btnGiftToggle);
  fields("txtGiftToggle", txtGiftToggle, "BtnGiftToggle/TxtGiftToggle");
  fields.On<&PnlTown::OnBtnShopClick>().On<&PnlTown::OnBtnWarehouseClick>().On<&PnlTown::OnBtnChurchClick>();
  fields.On<&PnlTown::OnBtnLibraryClick>().On<&PnlTown::OnBtnBlacksmithClick>().On<&PnlTown::OnBtnTavernClick>();
  fields.On<&PnlTown::OnBtnTempleClick>().On<&PnlTown::OnBtnAltarClick>();
  fields.On<&PnlTown::OnBtnExploreClick>().On<&PnlTown::OnBtnCharacterClick>().On<&PnlTown::OnBtnFormationClick>();
  fields.On<&PnlTown::OnBtnChallengeClick>().On<&PnlTown::OnBtnTrialClick>().On<&PnlTown::OnBtnSlimeAdventureClick>();
  fields.On<&PnlTown::OnBtnSettingClick>().On<&PnlTown::OnImgCrystalBgClick>().On<&PnlTown::OnImgGoldBgClick>();
  fields.On<&PnlTown::OnBtnGiftToggleClick>();
}

void PnlTown::Awake() {
  // Binding must come first, because the refresh below walks npcEntries. The saved fold state must
  // be read before it as well, since RefreshNpcButtons ends by laying out the gifts.
  EnsureBound();
  giftsExpanded = GameSettings::TownGiftsExpanded();
  DataManager::GetExploreData().EnsureExploreFormation();
  RefreshNpcButtons();
}

void PnlTown::BindComponents() {
  const Node& town = GetNode();
  giftRedDot = RedDotWidget::Attach(btnGiftToggle.Get(), {-10, -10}, 48);
  for (const char* key : {"BtnExplore", "BtnTavern", "BtnCharacter", "BtnTemple", "BtnChurch", "BtnFormation"})
    GuideTarget::Bind(town.Find(key), key);
  btnCharacter = town.Find("BtnCharacter"), characterRedDot = AttachRedDot(btnCharacter.Get());
  btnChallenge = town.Find("BtnChallenge"), challengeRedDot = AttachRedDot(btnChallenge.Get());
  btnTrial = town.Find("BtnTrial"), trialRedDot = AttachRedDot(btnTrial.Get());
  btnSlimeAdventure = town.Find("BtnSlimeAdventure");
  // A venue whose button is not in the layout gets no entry, so the refresh has nothing to skip.
  // The ids point into the constant table and stay valid for the life of the program.
  for (const auto& [path, dialogueId] : kNpcButtons)
    if (Node* button = town.Find(path)) npcEntries.push_back({button, dialogueId, AttachRedDot(button)});
}

void PnlTown::Start() {
  if (rawBgVideo) Run(rawBgVideo->PlayLoop(kBgVideoPath, bgVideoFadeDuration, "城镇背景视频准备超时，保持背景图："));
  Run(NpcRefreshLoop());
  Run(RefreshEachDay(TownScene::ClaimRewards));  // entering the town claims them, too, but one may stay up late
}

void PnlTown::BeforeDestroy() {
  // The routines go first, because the one started for the background video works on the surface
  // that is released next.
  StopRoutines();
  if (rawBgVideo) rawBgVideo->Release();
}

// --- What shows

void PnlTown::RefreshCurrency() {
  const PlayerData& player = DataManager::GetPlayerData();
  ShowAmount(txtGold, player.Gold());
  ShowAmount(txtCrystal, player.Crystal());
  ShowAmount(txtChaosCrystal, player.ChaosCrystal());
}

Routine PnlTown::NpcRefreshLoop() {
  while (true) {
    // The wait comes before the refresh because Awake has just done one.
    co_await Seconds(0.5f);
    Guard(this, "town refresh", [this] { RefreshNpcButtons(); });
  }
}

// Sets everything anew from the current rules and keeps no state of its own, so it may be called
// at any time and as often as needed. A dot depends on its button: for a locked feature the
// red-dot rule is not even asked.
void PnlTown::RefreshNpcButtons() {
  const bool arena = ArenaSystem::IsUnlocked(), trial = DemonTrialSystem::IsUnlocked();
  Show(btnChallenge, arena);
  Show(challengeRedDot, arena && RedDotSystem::HasArenaRedDot());
  Show(btnTrial, trial);
  Show(trialRedDot, trial && RedDotSystem::HasDemonTrialFreeAvailable());
  const ActivityConfig* activity = ConfigManager::GetActivityConfig("SlimeAdventure");
  Show(btnSlimeAdventure, ActivitySystem::IsEntranceVisible(activity));
  for (const Venue& venue : npcEntries) {
    const bool unlocked = RedDotSystem::IsNpcUnlocked(venue.dialogueId);
    Show(venue.button, unlocked);
    Show(venue.redDot, unlocked && RedDotSystem::HasNpcRedDot(venue.dialogueId));
  }
  // One dot stands for three reasons: a new skin, a chaos rank-up or a monster promotion that is
  // ready. The button itself is not hidden here, unlike those above.
  Show(characterRedDot, SkinSystem::HasAnyNewSkinRedDot() || RedDotSystem::HasAnyChaosRankUpReady() ||
                            RedDotSystem::HasAnyMonsterPromoteReady());
  RefreshGiftButtons();
}

// --- Gifts

void PnlTown::OnBtnGiftToggleClick() {
  PlayClickSound();
  giftsExpanded = !giftsExpanded;
  // The choice is saved at once, and the refresh is called directly so that the player does not
  // wait up to half a second for the loop.
  GameSettings::SetTownGiftsExpanded(giftsExpanded);
  RefreshGiftButtons();
}

// With no gifts the toggle, the container and the dot all disappear, whatever the fold state. The
// dot sits on the toggle, so it still tells of a new gift while the list is folded. With 3 gifts
// the folded toggle reads "展开(3)".
void PnlTown::RefreshGiftGroup(int count, bool hasRedDot) {
  Show(btnGiftToggle, count > 0);
  Show(giftContainer, count > 0 && giftsExpanded);
  Show(giftRedDot, count > 0 && hasRedDot);
  ShowText(txtGiftToggle, giftsExpanded ? "收起" : Format("展开({0})", count));
}

void PnlTown::RefreshGiftButtons() {
  // Without a container the whole gift part is skipped, the toggle included.
  if (!giftContainer) return;
  // Only the field changes, not the saved setting. The list stays open after the guide until the
  // toggle is pressed, and a press during the guide is undone by the next refresh.
  if (GuideManager::RunningGuideId() == "GiftIntro") giftsExpanded = true;  // it points at the gift itself
  const std::vector<const SkinGiftConfig*> gifts = SkinGiftSystem::GetActiveGifts();
  const auto isNew = [](const SkinGiftConfig* gift) { return SkinGiftSystem::HasRedDot(gift->giftId); };
  RefreshGiftGroup(int(gifts.size()), std::any_of(gifts.begin(), gifts.end(), isNew));

  // Drops the cells of gifts that are no longer active. The entry goes even if its cell has
  // already been destroyed, so the map holds no ids of past gifts. If A and B have cells and only
  // B and C are active, A is removed here and C is added below.
  std::erase_if(giftCells, [&](const auto& shown) {
    const auto isIt = [&](const SkinGiftConfig* gift) { return gift->giftId == shown.first; };
    if (std::any_of(gifts.begin(), gifts.end(), isIt)) return false;
    if (CelGift* cell = shown.second.Get()) Destroy(&cell->GetNode());
    return true;
  });
  for (const SkinGiftConfig* gift : gifts) {
    // Cells are made only once the list is open. Folding it later hides the container and keeps
    // them, so reopening costs nothing.
    if (!giftsExpanded) break;
    // A reference into the map: a missing id gets an empty entry, which the assignment below
    // fills. An entry whose cell has been destroyed elsewhere is empty too, and gets a new one.
    Ref<CelGift>& cell = giftCells[gift->giftId];
    if (cell) continue;
    cell = static_cast<CelGift*>(UIManager::AddNow("CelGift", giftContainer.Get(), this));
    cell->SetData(gift->giftId, IconOf(*gift), gift->giftName, gift->textColor,
                  [](const std::string& giftId) { SummonShopPanels::SkinGift(giftId); });
  }
  for (const auto& [id, cell] : giftCells)
    if (cell) cell->RefreshRedDot();
}

// --- Buttons

void PnlTown::PlayNpcDialogue(std::string dialogueId) {
  PlayClickSound();
  TownPanels::Dialogue(std::move(dialogueId));
}

Task<> PnlTown::OnBtnExploreClick() {
  PlayClickSound();
  if (!IsTownReady()) co_return;
  const Ref<PnlLevelSelect> panel = co_await UIManager::OpenPanel<PnlLevelSelect>();
  panel->Open();
}

Task<> PnlTown::OnBtnFormationClick() {
  PlayClickSound();
  if (!IsTownReady()) co_return;
  const Ref<PnlFormation> panel = co_await UIManager::OpenPanel<PnlFormation>();
  panel->Open();
}

void PnlTown::OnBtnCharacterClick() {
  PlayClickSound();
  if (IsTownReady()) RosterPanels::Characters();
}

void PnlTown::OnBtnChallengeClick() {
  PlayClickSound();
  if (IsTownReady()) ChallengePanels::Arena();
}

void PnlTown::OnBtnTrialClick() {
  PlayClickSound();
  if (IsTownReady()) ChallengePanels::Trial();
}

// Does not ask IsTownReady, so the settings can be opened while the scene is still being set up.
Task<> PnlTown::OnBtnSettingClick() {
  PlayClickSound();
  const Ref<PnlSetting> panel = co_await UIManager::OpenPanel<PnlSetting>();
  panel->Open();
}

void PnlTown::OnImgCrystalBgClick() {
  PlayClickSound();
  if (IsTownReady()) SummonShopPanels::ChaosShop();
}

void PnlTown::OnImgGoldBgClick() {
  PlayClickSound();
  if (IsTownReady()) TownPanels::TavernBounty();
}

Task<> PnlTown::OnBtnSlimeAdventureClick() {
  PlayClickSound();
  const ActivityConfig* activity = ConfigManager::GetActivityConfig("SlimeAdventure");
  // The activity may be missing from the configuration, and must be ruled out before it is handed
  // on.
  if (!IsTownReady() || !activity) co_return;
  const std::optional<ActivityPhase> phase = co_await ActivitySystem::TryEnterAsync(activity);
  // While the network answered, the player may have gone elsewhere, or in by an earlier press.
  if (Destroyed() || !IsUncovered(*btnSlimeAdventure)) co_return;
  // An empty result means that no network time could be had, which is not the same as a closed
  // activity. A saved run is resumed only in the Active phase; in Redeem the player gets the hub
  // even if a run is left, and the hub is told the phase.
  if (!phase)
    UIManager::TellMe("需要联网校时才能进入活动，请检查网络");
  else if (phase == ActivityPhase::NotStarted)
    UIManager::TellMe("活动尚未开始");
  else if (phase == ActivityPhase::Closed)
    UIManager::TellMe("活动已结束");
  else if (phase == ActivityPhase::Active && SlimeAdventureSystem::ShouldResumeDirectly())
    SlimeAdventureSystem::ResumeRunAndEnter();
  else
    SlimePanels::Hub(*phase);
}

}  // namespace sixfold
