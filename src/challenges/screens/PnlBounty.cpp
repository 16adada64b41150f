/*
 * Shows the bounty board and runs its three actions: claiming an achieved slot, fighting a
 * fightable one and reposting the whole board. A click on a card carries only the slot's index,
 * and OnCardAction reads the slot anew and sends it to the claim coroutines or the confirmation
 * window. flowBusy blocks cards, reposting, fighting and closing while a claimed reward is on
 * show. pendingFightSlot links the confirmation window to the later press of the fight button. The
 * cards list must stay in slot order, because a claim refills the cards by index.
 */
#include "challenges/screens/PnlBounty.h"

#include "challenges/BountySystem.h"
#include "challenges/screens/CelBounty.h"
#include "data/ConfigManager.h"
#include "data/CurrentPlayer.h"
#include "data/GameColors.h"
#include "data/configs/CharacterConfig.h"
#include "engine/assets/Assets.h"
#include "engine/core/Raised.h"
#include "shell/UIManager.h"
#include "shell/screens/PnlItemGain.h"
#include "shell/screens/RecCommon.h"
#include "shell/ui/OptionalParts.h"
#include "shell/ui/PanelEffects.h"
#include "soulgem/SoulGemSystem.h"

namespace sixfold {
namespace {

// An empty overrideName falls back to the name looked up by id. An enemy without a config still
// gets its name and level, but a null sprite.
void FillConfirmSlot(Node& place, const std::string& enemyId, int level, const std::string& overrideName) {
  const CharacterConfig* enemy = ConfigManager::FindCharacterConfig(enemyId);
  place.Find("TxtName")->Get<Text>()->SetText(overrideName.empty() ? BountySystem::GetEnemyName(enemyId)
                                                                   : overrideName);
  place.Find("TxtLv")->Get<Text>()->SetText(Format("Lv.{0}", level));
  ShowPicture(place.Find("ImgPortrait")->Get<Image>(), enemy ? Assets::Load<Sprite>(enemy->spritePath) : nullptr);
}

}  // namespace

void PnlBounty::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("canvasGroup", canvasGroup, ".")("txtCrystal", txtCrystal)("cardContainer", cardContainer);
  fields("txtRefresh", txtRefresh)("confirmGroup", confirmGroup)("txtConfirmTitle", txtConfirmTitle);
  // The number of nodes gathered here caps how many enemies ShowConfirm can display.
  fields("confirmSlots", confirmSlots, "ConfirmGroup/Window/Enemies/*");
  fields("entranceDuration", entranceDuration)("cardStagger", cardStagger);
  fields("confirmFadeDuration", confirmFadeDuration)("wantedPortraitScale", wantedPortraitScale);
  fields.On<&PnlBounty::OnBtnRefreshClick>().On<&PnlBounty::OnBtnFightClick>();
  fields.On<&PnlBounty::OnBtnCancelClick>().On<&PnlBounty::OnBtnCloseClick>();
}

void PnlBounty::Open() {
  // Read before RebuildCards, whose RefreshCrystal may paint the text in the Lack colour. Read
  // later, that warning colour could be kept as the normal one.
  refreshNormalColor = txtRefresh->GetColor();
  effects::FadeIn(canvasGroup, entranceDuration);
  RebuildCards();
  // The daily callback renews only the balance and the repost text. The cards stay as they were
  // built.
  Run(RefreshEachDay([this] { RefreshCrystal(); }));
}

void PnlBounty::RebuildCards() {
  // Emptied first, since the old pointers refer to cells that the list is about to replace.
  cards.clear();
  RebuildList<CelBounty>(cardContainer, BountySystem::GetSlots(),
                         [this](CelBounty& card, const BountySlotSave& slot, int index) {
                           FillCard(card, slot, index);
                           // Each card starts a little after the one before it: with a stagger of
                           // 0.08, index 0 starts at once and index 2 after 0.16.
                           card.PlayEntrance(cardStagger * float(index));
                           cards.push_back(&card);
                         });
  RefreshCrystal();
}

void PnlBounty::FillCard(CelBounty& card, const BountySlotSave& slot, int index) {
  // The callback holds the index and not the slot, so a click acts on what the slot contains at
  // that moment.
  card.SetData(slot, [this, index] { OnCardAction(index); });
}

void PnlBounty::RefreshCrystal() {
  const int free = BountySystem::GetFreeRefreshRemaining();
  txtCrystal->SetText(ToText(Player().Crystal()));
  txtRefresh->SetText(free > 0 ? Format("免费 {0}/{1}", free, BountySystem::GetFreeRefreshTotal()) : "重新张贴");
  // The normal colour means that a repost is possible now, either free or with enough crystals to
  // pay for it.
  txtRefresh->SetColor(free > 0 || Player().Crystal() >= BountySystem::kRefreshCost ? refreshNormalColor
                                                                                    : GameColors::Lack);
}

void PnlBounty::OnCardAction(int index) {
  if (flowBusy) return;
  PlayClickSound();
  // The slot may be gone by the time of the click, and then nothing happens. Achieved is tested
  // before fightable, so a slot that is both gets claimed. One that is neither only plays the
  // sound.
  const BountySlotSave* slot = BountySystem::GetSlot(Player(), index);
  if (!slot) return;
  if (BountySystem::IsAchieved(*slot))
    Run(TryClaim(index, *slot));
  else if (BountySystem::IsFightable(*slot))
    ShowConfirm(index, *slot);
}

// --- Claims

Routine PnlBounty::TryClaim(int index, BountySlotSave slot) {
  // Only handing in soul gems asks first, since it uses them up. The slot is a parameter by value
  // because this coroutine waits for the answer, and a reference might not outlive a change of the
  // board.
  if (slot.taskType == BountyTaskType::Collect && slot.collectType == BountyCollectType::SoulGem) {
    std::string question =
        Format("将按星级从低到高上交 {0} 枚魂晶（已锁定或已镶嵌的不会上交），确认？", slot.requiredCount);
    // This pick serves only the warning. ExecuteClaim is given nothing but the index, so the names
    // are not a selection that is passed on.
    const std::string upgraded = SoulGemSystem::NameUpgraded(BountySystem::PickGems(Player(), slot));
    if (!upgraded.empty()) question += "\n注意：其中含已强化过的魂晶！\n" + upgraded;
    // Upgraded gems among the picked ones raise the question from Common to Final.
    const auto deed = upgraded.empty() ? RecCommon::Deed::Common : RecCommon::Deed::Final;
    const bool confirmed = co_await RecCommon::Ask({question, this}, {}, {}, deed);
    if (!confirmed) co_return;
  }
  co_await ExecuteClaim(index);
}

Routine PnlBounty::ExecuteClaim(int index) {
  std::string error;
  const std::optional<std::vector<LootEntry>> rewards = BountySystem::TryClaim(index, error);
  // A failed claim shows its reason and leaves the cards alone. flowBusy is raised only after this
  // point.
  if (!rewards) co_return UIManager::TellMe(error);
  const Raised busy(flowBusy);
  co_await PnlItemGain::ShowAndWait(*rewards);

  // The slots may have been replaced while the reward was open, so the cards are then rebuilt from
  // scratch. Otherwise they are refilled in place, which doesn't replay their entrance.
  if (BountySystem::EnsureFresh()) co_return RebuildCards();
  // The reward, or what was handed in, may be what another task collects.
  for (int i = 0; i < std::ssize(cards); ++i)
    if (const BountySlotSave* slot = BountySystem::GetSlot(Player(), i)) FillCard(*cards[size_t(i)], *slot, i);
  RefreshCrystal();
}

// --- Challenges

void PnlBounty::ShowConfirm(int index, const BountySlotSave& slot) {
  pendingFightSlot = index;
  const std::string difficulty = BountySystem::GetDifficultyName(slot.difficulty);
  txtConfirmTitle->SetText(slot.isWanted ? Format("讨伐通缉目标 {0}（{1}）", slot.wantedName, difficulty)
                                         : "确认迎战？");
  // The shorter of the two lists decides, so three ids with two levels show two enemies and never
  // read past an end.
  const size_t count = std::min(slot.challengeEnemyIds.size(), slot.challengeLevels.size());
  for (size_t i = 0; i < confirmSlots.size(); ++i) {
    Node& place = *confirmSlots[i];
    place.SetActive(i < count);
    if (i >= count) continue;
    // A lone enemy or a wanted target is drawn larger, and the others return to scale 1, because
    // the same nodes serve every confirmation.
    place.SetScale(count == 1 || slot.isWanted ? wantedPortraitScale : 1);
    FillConfirmSlot(place, slot.challengeEnemyIds[i], slot.challengeLevels[i], slot.isWanted ? slot.wantedName : "");
  }
  confirmGroup->SetActive(true);
  effects::FadeIn(confirmGroup, confirmFadeDuration);
}

void PnlBounty::HideConfirm() {
  pendingFightSlot = -1;
  // A fade that is still running is stopped before the group is hidden, so it can't go on changing
  // a closed window.
  Tweens::Kill(confirmGroup.Get());
  confirmGroup->SetActive(false);
}

void PnlBounty::OnBtnFightClick() {
  if (flowBusy) return;
  PlayClickSound();
  // The pending index is used before HideConfirm resets it to -1. When no battle is entered, the
  // window closes and the board remains.
  if (!EnterBattle(BountySystem::TryStartChallenge(pendingFightSlot))) HideConfirm();
}

void PnlBounty::OnBtnCancelClick() {
  PlayClickSound();
  HideConfirm();
}

// --- The board's buttons

Task<> PnlBounty::OnBtnRefreshClick() {
  if (flowBusy) co_return;
  PlayClickSound();
  const int free = BountySystem::GetFreeRefreshRemaining();
  std::string question = free > 0 ? Format("免费重新张贴全部委托？\n今日剩余免费次数：{0}", free)
                                  : Format("花费 {0} 水晶重新张贴全部委托？", BountySystem::kRefreshCost);
  question += "\n<color=#FF6B6B>已达成未领取的委托也会被刷掉！</color>";
  // One achieved slot is enough to ask with Deed::Final, as reposting replaces it too.
  const bool loses = std::ranges::any_of(BountySystem::GetSlots(), BountySystem::IsAchieved);
  if (!co_await RecCommon::Ask({question, this}, {}, {}, loses ? RecCommon::Deed::Final : RecCommon::Deed::Common))
    co_return;
  if (free > 0 && BountySystem::GetFreeRefreshRemaining() == 0) {  // midnight has ended a card, and it costs crystals
    // The player agreed to a free repost that is no longer free. Asking again names the price
    // before any crystals are spent.
    OnBtnRefreshClick();
    co_return;
  }
  const std::string refusal = BountySystem::TryRefresh();
  // An empty text means success. A refusal is shown and the present cards stay.
  if (!refusal.empty()) co_return UIManager::TellMe(refusal);
  RebuildCards();
}

void PnlBounty::OnBtnCloseClick() {
  if (flowBusy) return;
  PlayClickSound();
  Close();
}

}  // namespace sixfold
