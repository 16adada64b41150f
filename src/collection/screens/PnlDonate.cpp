/*
 * Turns a slider position into a donation and then plays it out as coins flying into a portrait.
 * Slider changes pass through OnSliderChanged, which caps the amount at the player's gold and
 * repaints text, button and portrait fill. The button hands the amount to BlessingSystem first and
 * only then starts PlayDonation, so the animation shows a result that already stands. While it
 * runs, the playing flag and the disabled controls keep a second donation out, and a final Refresh
 * reads everything anew from the player's data.
 */
#include "collection/screens/PnlDonate.h"

#include "collection/BlessingSystem.h"
#include "data/ConfigManager.h"
#include "data/CurrentPlayer.h"
#include "engine/platform/Random.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"
#include "shell/ui/PanelEffects.h"
#include "shell/ui/Scatter.h"
#include "town/screens/PnlDialogue.h"

namespace sixfold {
namespace {

constexpr double kGoldTipInterval = 0.6;
constexpr float kOuterCoinSlowdown = 0.35f;  // the outermost coins take this much longer

// The config is looked up before the panel is opened, so a missing dialogue leaves no empty panel
// behind.
Task<> PlayThanks() {
  const DialogueConfig* thanks = ConfigManager::GetDialogueConfig("ChurchThanks");
  if (!thanks) co_return;
  const Ref<PnlDialogue> dialogue = co_await UIManager::OpenPanel<PnlDialogue>();
  dialogue->Play(thanks);
}

}  // namespace

void PnlDonate::Describe(Fields& fields) {
  UIBase::Describe(fields);
  labels.Describe(fields);
  fields("canvasGroup", canvasGroup, ".")("portraitRoot", portraitRoot)("imgCoinTemplate", imgCoinTemplate);
  fields("imgSilhouette", imgSilhouette)("imgPortrait", imgPortrait)("imgPortraitWhite", imgPortraitWhite);
  fields("imgGlow", imgGlow)("slider", slider)("txtAmount", txtAmount)("btnDonate", btnDonate)("spriteBow", spriteBow);
  fields("fadeInDuration", fadeInDuration)("glowAlpha", glowAlpha);
  fields("breathScale", breathScale)("breathDuration", breathDuration);
  fields("coinCount", coinCount)("coinStagger", coinStagger)("coinFlyDuration", coinFlyDuration);
  fields("coinArcOffset", coinArcOffset)("coinShakeStrength", coinShakeStrength);
  fields("whiteRecoverDuration", whiteRecoverDuration)("bowPunchScale", bowPunchScale);
  fields.On<&PnlDonate::OnBtnDonateClick>().On<&PnlDonate::OnBtnCloseClick>();
}

void PnlDonate::Awake() {
  // Kept so that Refresh can put the usual portrait back after PlayLevelUp has swapped in the bow.
  portraitNormal = imgPortrait->GetSprite();
  slider->changed.Add(this, [this](float value) {
    AudioManager::PlayProgressSound();
    OnSliderChanged(value);
  });
}

void PnlDonate::Open() {
  effects::FadeIn(canvasGroup, fadeInDuration);
  Refresh();
}

void PnlDonate::OnBtnCloseClick() {
  PlayClickSound();
  Close();
}

// --- Choosing the amount

void PnlDonate::Refresh() {
  labels.Refresh();
  SetPortrait(portraitNormal);
  imgPortraitWhite->SetAlpha(0);
  const int cost = BlessingSystem::GetDevotionUpgradeCost(Player().DevotionLevel());
  // A cost of zero or less means there is no upgrade to donate towards, and the controls stay off.
  SetControlsEnabled(cost > 0);
  // The range ends at what the next level still lacks: a cost of 500 with 120 already donated
  // gives 0 to 380.
  slider->SetRange(0, float(cost - Player().DevotionDonated()));
  // Called directly because the texts, the fill and the ready look must be renewed even if the
  // slider did not move.
  OnSliderChanged(slider->Value());
}

void PnlDonate::OnSliderChanged(float value) {
  int amount = RoundToInt(value);
  if (amount > Player().Gold()) {
    amount = Player().Gold();
    // With 150 gold and the slider at 200, the amount drops to 150 and the handle is pulled back
    // to match. The silent setter keeps this correction from coming back in through the changed
    // event.
    slider->SetValueSilent(float(amount));
    // Dragging against the cap calls this again and again, so the tip is held to one per interval.
    if (Time::RealNow() >= nextGoldTipTime) {
      nextGoldTipTime = Time::RealNow() + kGoldTipInterval;
      UIManager::TellMe("金币不足");
    }
  }
  txtAmount->SetText(Format("捐赠 {0} 金币", amount));
  btnDonate->SetDull(amount <= 0);
  imgPortrait->SetFillAmount(DevotionLabels::Progress(amount));
  // The slider is read again here because the cap above may have moved it. Half a unit of
  // tolerance matches the rounding: with a maximum of 380, a value of 379.5 already counts as
  // full.
  SetReadyLook(!playing && slider->Interactable() && slider->Max() > 0 && slider->Value() >= slider->Max() - 0.5f);
}

void PnlDonate::SetControlsEnabled(bool enabled) {
  slider->SetInteractable(enabled);
  btnDonate->SetInteractable(enabled);
}

void PnlDonate::SetPortrait(const Sprite* sprite) {
  // The layers lie over one another, so they change sprite together to keep their outlines
  // matched.
  for (const Ref<Image>& layer : {imgSilhouette, imgPortrait, imgPortraitWhite}) layer->SetSprite(sprite);
}

void PnlDonate::SetReadyLook(bool ready) {
  effects::SetBreathing(*portraitRoot, *imgGlow, {breathScale, glowAlpha, breathDuration}, ready);
}

void PnlDonate::OnBtnDonateClick() {
  if (playing) return;
  PlayClickSound();
  const int amount = RoundToInt(slider->Value());
  if (amount <= 0) return UIManager::TellMe("请先拖动滑条选择捐赠金额");
  bool leveledUp;
  // leveledUp is set by the call and read only after it succeeds.
  if (!BlessingSystem::TryDonate(std::min(amount, Player().Gold()), leveledUp)) return UIManager::TellMe("金币不足");
  Run(PlayDonation(leveledUp));
}

// --- The donation's animation

Routine PnlDonate::PlayDonation(bool leveledUp) {
  playing = true;
  SetReadyLook(false);
  SetControlsEnabled(false);
  // Just the gold is renewed now; the other labels wait for the Refresh after the coins have
  // landed.
  labels.RefreshGold();
  imgPortraitWhite->SetAlpha(0);

  const int count = std::max(1, coinCount);
  coinsArrived = 0;
  for (int i = 0; i < count; ++i) LaunchCoin(i, count);
  // Outlasts the last coin. With the defaults this is 1.44 + 0.945 + 0.25, about 2.6 s, while the
  // last coin starts at 1.38 s and lands at about 2.3 s.
  co_await Seconds(coinStagger * float(count) + coinFlyDuration * (1 + kOuterCoinSlowdown) + 0.25f);

  if (leveledUp) {
    co_await PlayLevelUp();
  } else {
    co_await Seconds(0.15f);
    co_await Tweens::Alpha(imgPortraitWhite.Get(), 0, whiteRecoverDuration);
  }
  // Must be cleared before Refresh, which would otherwise refuse the ready look.
  playing = false;
  slider->SetValueSilent(0);
  Refresh();
}

// Coins start along the slider, left and right in turn and ever further out, and swing outward on their way up.
void PnlDonate::LaunchCoin(int index, int count) {
  Node& panel = GetNode();
  // Runs from near 0 to near 1 in size with alternating sign: of 24 coins, the first gets about
  // -0.02 and the last about 0.98.
  const float side = (float(index) + 0.5f) / float(count) * (index % 2 == 0 ? -1.f : 1.f);
  const float halfWidth = slider->GetNode().Size().x / 2;
  const Vec2 start = panel.ToLocal(slider->GetNode().WorldPosition()) + Vec2{halfWidth * side, 0} + RandomInCircle(20);
  const Vec2 target = panel.ToLocal(portraitRoot->WorldPosition()) + RandomInCircle(60);
  // The first waypoint lies outside the start, by up to coinArcOffset plus some jitter, at 45% of
  // the climb. The next one is nearly level with the target, which bends the path inwards.
  const Vec2 swing{start.x + side * coinArcOffset + Random::Range(-30.0f, 30.0f), Lerp(start.y, target.y, 0.45f)};
  const Vec2 approach{Lerp(swing.x, target.x, 0.65f), Lerp(start.y, target.y, 0.95f)};

  Node* coin = Instantiate(*imgCoinTemplate, &panel);
  coin->SetAnchoredPosition(start);
  coin->SetActive(true);
  Tweens::Path(coin, {swing, approach, target}, (1 + kOuterCoinSlowdown * std::abs(side)) * coinFlyDuration)
      .SetEase(Ease::InSine)
      .SetDelay(coinStagger * float(index))
      .OnComplete([this, coin = Ref(coin), count] { OnCoinArrived(coin.Get(), count); });
}

void PnlDonate::OnCoinArrived(Node* coin, int count) {
  Destroy(coin);
  AudioManager::PlayCoinSound();
  // Coins can land faster than a shake lasts. Finishing the running one first returns the portrait
  // to its place, so the shakes do not add up to a drift.
  Tweens::Complete(portraitRoot.Get());
  Tweens::ShakePosition(portraitRoot.Get(), 0.15f, {coinShakeStrength, coinShakeStrength});
  // The white layer grows with each landing: 12 of 24 coins give 0.5, and the last one gives 1.
  imgPortraitWhite->SetAlpha(float(++coinsArrived) / float(count));
}

Routine PnlDonate::PlayLevelUp() {
  UIManager::TellMe(Format("虔诚提升至 Lv.{0}！", Player().DevotionLevel()));
  if (spriteBow) SetPortrait(spriteBow.Get());
  AudioManager::PlayLevelUpSound();
  // The fill still stands at the slider's preview, and the bow is to be seen whole.
  imgPortrait->SetFillAmount(1);
  Tweens::Alpha(imgPortraitWhite.Get(), 0, whiteRecoverDuration);
  effects::Punch(*portraitRoot, bowPunchScale, 0.5f);
  // The fade and the punch run side by side, each 0.5 s by default, and this wait covers both.
  co_await Seconds(0.7f);
  // Not awaited, so PlayDonation goes on to its Refresh while the dialogue opens.
  PlayThanks();
}

}  // namespace sixfold
