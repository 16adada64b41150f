/*
 * Shows the rank, its conditions and the promote button, hands out claims and plays the promotion
 * ceremony. AdventureRankSystem holds the state: a claim or promotion goes there first, a
 * non-empty string means a refusal, and the Refresh methods read the result back. A successful
 * claim runs PlayClaim; a promotion runs PlayPromoteCeremony, which goes through Focus, PlayCharge
 * and PlayReveal. Both routines hold flowBusy, and the claim, promote and close handlers return at
 * once while it is set.
 */
#include "challenges/screens/PnlAdventureRank.h"

#include "challenges/AdventureRankSystem.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "engine/assets/Assets.h"
#include "engine/core/Raised.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"
#include "shell/screens/PnlItemGain.h"
#include "shell/ui/PanelEffects.h"

namespace sixfold {
namespace {

constexpr char kBadgeDir[] = "Assets/Sprites/UI/AdventureRank";
constexpr Color kUnachievedColor{0.6f, 0.6f, 0.6f, 1};
// The backdrop's alpha outside the ceremony; Focus(false) goes back to it.
constexpr float kRestingBgAlpha = 0.8f;
constexpr float kUnlockSoundInterval = 0.12f;

Task<> ShowGain(int amount) { return PnlItemGain::ShowAndWait({LootEntry::ChaosCrystal(amount)}); }

}  // namespace

void PnlAdventureRank::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("canvasGroup", canvasGroup, ".")("imgBg", imgBg)("imgFlash", imgFlash)("btnCloseGo", btnCloseGo);
  fields("badgeGroup", badgeGroup)("imgBadgeGlow", imgBadgeGlow)("imgBadge", imgBadge)("txtRankName", txtRankName);
  fields("txtChaosCrystal", txtChaosCrystal)("condGroup", condGroup)("condRows", condRows, "CondGroup/Rows/*");
  fields("promoteGroup", promoteGroup)("btnPromote", btnPromote)("txtPromote", txtPromote)("imgCrest", imgCrest);
  fields("entranceDuration", entranceDuration)("breathScale", breathScale)("breathDuration", breathDuration);
  fields("glowAlpha", glowAlpha)("badgeGlowRotateSpeed", badgeGlowRotateSpeed)("focusDuration", focusDuration);
  fields("ceremonyBadgePos", ceremonyBadgePos)("ceremonyBadgeScale", ceremonyBadgeScale);
  fields("ceremonyBgAlpha", ceremonyBgAlpha)("chargeDuration", chargeDuration);
  fields("chargeShakeStrength", chargeShakeStrength);
  fields.On<&PnlAdventureRank::OnBtnPromoteClick>().On<&PnlAdventureRank::OnBtnCloseClick>();
}

void PnlAdventureRank::Open() {
  // Read before any ceremony moves the badge, since Focus(false) returns it to this spot.
  badgeBasePos = badgeGroup->AnchoredPosition();
  BindClaimButtons();
  effects::FadeIn(canvasGroup, entranceDuration);
  // Comes before RefreshAll, so that the rows and the promote button are drawn from refreshed
  // achievements.
  AdventureRankSystem::RefreshAchievements();
  RefreshAll();
  Run(RefreshEachDay([this] { RefreshCrystal(); }));
}

void PnlAdventureRank::BindClaimButtons() {
  for (int index = 0; const Ref<Node>& row : condRows) {
    Button* claim = row->Find("BtnClaim")->Get<Button>();
    // Clearing first keeps a second call from adding another handler, which would claim twice on
    // one click.
    claim->RemoveAllClicks();
    // The index is captured by value, because the loop variable goes on changing. It is also the
    // condition's index, as RefreshConditions puts condition i in row i.
    claim->AddClick(this, [this, index] { OnBtnClaimClick(index); });
    ++index;
  }
}

// --- What it shows

void PnlAdventureRank::RefreshAll() {
  txtRankName->SetText(AdventureRankSystem::GetRankName(AdventureRankSystem::CurrentRank()));
  RefreshCrystal();
  LoadBadge(AdventureRankSystem::CurrentRank());
  RefreshConditions();
  RefreshPromote();
}

void PnlAdventureRank::RefreshCrystal() {
  txtChaosCrystal->SetText(ToText(DataManager::GetPlayerData().ChaosCrystal()));
}

void PnlAdventureRank::LoadBadge(int rank) {
  // If the sprite can't be loaded, the badge shown before stays in place.
  if (const Sprite* badge = Assets::Load<Sprite>(Format("{0}/Badge_{1}.png", kBadgeDir, ToName(AdventureRank(rank)))))
    imgBadge->SetSprite(badge);
}

void PnlAdventureRank::RefreshConditions() {
  const std::vector<AdventureCondition> conditions = AdventureRankSystem::GetConditions();
  // The crest takes the place of the rows when there are no conditions.
  imgCrest->SetActive(conditions.empty());
  for (size_t i = 0; i < condRows.size(); ++i) {
    Node& row = *condRows[i];
    // Rows without a condition are hidden: with three conditions and five rows, rows 0 to 2 show
    // and rows 3 and 4 don't.
    row.SetActive(i < conditions.size());
    if (i >= conditions.size()) continue;
    const AdventureCondition& condition = conditions[i];
    Text* description = row.Find("TxtCond")->Get<Text>();
    description->SetText(condition.Description);
    description->SetColor(condition.Achieved ? kWhite : kUnachievedColor);
    row.Find("Tick")->SetActive(condition.Achieved);
    // Needs an achieved condition that is still unclaimed, so the button is off both before the
    // goal is met and after the reward is taken.
    row.Find("BtnClaim")->Get<Button>()->SetInteractable(condition.Achieved && !condition.Claimed);
    row.Find("BtnClaim/TxtClaim")->Get<Text>()->SetText(condition.Claimed ? "已领取" : "领 取");
  }
}

void PnlAdventureRank::RefreshPromote() {
  const std::string nextRank = AdventureRankSystem::GetRankName(AdventureRankSystem::CurrentRank() + 1);
  txtPromote->SetText(AdventureRankSystem::IsMaxRank() ? AdventureRankSystem::kMaxRankMessage : "晋级 " + nextRank);
  btnPromote->GetBelow<Button>()->SetDull(!AdventureRankSystem::CanPromote());
  SetReady(AdventureRankSystem::CanPromote());
}

void PnlAdventureRank::SetReady(bool ready) {
  effects::SetBreathing(*btnPromote, *imgBadgeGlow, {breathScale, glowAlpha * 0.7f, breathDuration}, ready);
  Node* glow = &imgBadgeGlow->GetNode();
  // RefreshPromote comes through here on each refresh. Stopping the old turn and resetting the
  // angle keeps endless rotations from piling up.
  Tweens::Kill(glow);
  glow->SetRotation(0);
  // Turns degrees a second into seconds a turn: a speed of 18 gives 360 / 18 = 20. Zero or a
  // negative speed also gets 20, which avoids a division by zero.
  const float secondsPerTurn = badgeGlowRotateSpeed > 0 ? 360 / badgeGlowRotateSpeed : 20;
  if (ready) Tweens::RotateTo(glow, -360, secondsPerTurn).SetEase(Ease::Linear).SetLoops(-1);
}

// --- Buttons

void PnlAdventureRank::OnBtnClaimClick(int index) {
  if (flowBusy) return;
  PlayClickSound();
  const std::string refusal = AdventureRankSystem::TryClaimCondition(index);
  if (!refusal.empty()) return UIManager::TellMe(refusal);
  Run(PlayClaim());
}

Routine PnlAdventureRank::PlayClaim() {
  const Raised busy(flowBusy);
  // The row is redrawn before the reward is shown, so the claim already reads as taken; the
  // crystal count follows once the reward has been waited for.
  RefreshConditions();
  co_await ShowGain(AdventureRankSystem::kConditionReward);
  RefreshCrystal();
  RefreshPromote();
}

void PnlAdventureRank::OnBtnPromoteClick() {
  if (flowBusy) return;
  PlayClickSound();
  const std::string refusal = AdventureRankSystem::TryPromote();
  if (!refusal.empty()) return UIManager::TellMe(refusal);
  // TryPromote has already succeeded, so CurrentRank is the new rank here, while the panel still
  // shows the old one until PlayReveal.
  Run(PlayPromoteCeremony(AdventureRankSystem::CurrentRank()));
}

void PnlAdventureRank::OnBtnCloseClick() {
  if (flowBusy) return;
  PlayClickSound();
  Close();
}

// --- The ceremony

Routine PnlAdventureRank::PlayPromoteCeremony(int newRank) {
  // Lives as long as the coroutine, so the buttons stay blocked across all its waits.
  const Raised busy(flowBusy);
  // Stops the breathing and the endless turn, which would otherwise compete with the tweens of
  // PlayCharge for the glow.
  SetReady(false);
  imgFlash->SetAlpha(0);
  imgFlash->SetActive(true);
  btnCloseGo->SetActive(false);
  Focus(true);
  co_await Seconds(focusDuration);

  co_await PlayCharge();
  Tweens::Kill(imgFlash.Get());
  // The flash is nearly opaque before PlayReveal swaps the badge, which hides the change of
  // picture.
  co_await Tweens::Alpha(imgFlash.Get(), 0.9f, 0.08f);
  co_await PlayReveal(newRank);

  // The new rank has its own conditions, so they are brought up to date before RefreshAll draws
  // them, while their group is still faded out.
  AdventureRankSystem::RefreshAchievements();
  RefreshAll();
  Focus(false);
  Tweens::Alpha(imgBadgeGlow.Get(), 0, focusDuration);
  co_await Seconds(focusDuration);

  co_await ShowGain(AdventureRankSystem::kPromotionReward);
  RefreshCrystal();
  imgFlash->SetActive(false);
  btnCloseGo->SetActive(true);
}

// Brings the badge to the middle and fades the rest out, or the other way round.
void PnlAdventureRank::Focus(bool onBadge) {
  Tweens::Alpha(condGroup.Get(), onBadge ? 0 : 1, focusDuration);
  Tweens::Alpha(promoteGroup.Get(), onBadge ? 0 : 1, focusDuration);
  Tweens::Alpha(imgBg.Get(), onBadge ? ceremonyBgAlpha : kRestingBgAlpha, focusDuration);
  // Drops a move or scaling still under way, so that it can't pull the badge towards the former
  // target.
  Tweens::Kill(badgeGroup.Get());
  Tweens::Move(badgeGroup.Get(), onBadge ? ceremonyBadgePos : badgeBasePos, focusDuration).SetEase(Ease::InOutCubic);
  Tweens::ScaleTo(badgeGroup.Get(), onBadge ? ceremonyBadgeScale : 1, focusDuration).SetEase(Ease::InOutCubic);
}

// Brightens and turns the glow and shakes the badge while the unlock sound repeats. The tweens
// aren't awaited; the sound loop alone sets how long the routine lasts.
Routine PnlAdventureRank::PlayCharge() {
  Tweens::Alpha(imgBadgeGlow.Get(), 1, 0.8f * chargeDuration).SetEase(Ease::InCubic);
  Tweens::RotateTo(&imgBadgeGlow->GetNode(), -360, chargeDuration).SetEase(Ease::InQuad);
  Tweens::ShakePosition(&imgBadge->GetNode(), chargeDuration, {chargeShakeStrength, chargeShakeStrength}, 30, 90,
                        false);
  for (float elapsed = 0; elapsed < chargeDuration; elapsed += kUnlockSoundInterval) {
    AudioManager::PlayUnlockSound();
    // The last wait is cut to the time left. With a duration of 1 and steps of 0.12, nine sounds
    // play, at 0 to 0.96, and the final wait is 0.04, so the waits add up to 1.
    co_await Seconds(std::min(kUnlockSoundInterval, chargeDuration - elapsed));
  }
}

Routine PnlAdventureRank::PlayReveal(int newRank) {
  AudioManager::PlayLevelStarSound();
  LoadBadge(newRank);
  txtRankName->SetText(AdventureRankSystem::GetRankName(newRank));
  // Starts the name enlarged, so that the next tween has it shrink into place.
  txtRankName->GetNode().SetScale(1.6f);
  Tweens::ScaleTo(&txtRankName->GetNode(), 1, 0.45f).SetEase(Ease::OutBack);
  Tweens::Alpha(imgFlash.Get(), 0, 0.5f);
  Tweens::Alpha(imgBadgeGlow.Get(), glowAlpha * 0.5f, 0.5f);
  // Outlasts the tweens started above, the longest of which takes 0.5 seconds, so the caller goes
  // on with the flash gone.
  co_await Seconds(0.7f);
}

}  // namespace sixfold
