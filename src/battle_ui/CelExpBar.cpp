/*
 * Plays the experience a member gained as a bar that fills step by step. Setup stores the result
 * and draws the starting state; PlayAnim then runs the steps in order, or CompleteInstant jumps to
 * the end state. Both read the stored result, so Setup has to come first. SetFill kills a running
 * fill tween before it writes, so an older animation cannot overwrite the new amount.
 */
#include "battle_ui/CelExpBar.h"

#include <algorithm>

#include "battle_ui/Parts.h"
#include "data/ConfigManager.h"
#include "engine/assets/Assets.h"
#include "engine/core/Text.h"
#include "engine/tween/Tween.h"

namespace sixfold {
namespace {

constexpr int kNoNextLevel = 2147483647;
constexpr int kFastestPace = 6;  // more steps than that are not hurried any further
constexpr float kLevelUpPause = 0.08f, kCapDuration = 0.2f;
constexpr float kFlashAlpha = 0.85f, kFlashDuration = 0.35f, kPunchDuration = 0.3f;

}  // namespace

void CelExpBar::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("txtName", txtName)("txtLevel", txtLevel)("txtGained", txtGained)("imgFill", imgFill)("imgFlash", imgFlash);
  fields("imgHead", imgHead)("imgDead", imgDead);
  fields("baseStepDuration", baseStepDuration)("minStepDuration", minStepDuration);
}

void CelExpBar::Setup(MemberExpResult newResult) {
  result = std::move(newResult);
  const bool stuck = result.IsCapped && result.Steps.empty();
  txtName->SetText(result.Name);
  if (!result.HeadPath.empty()) imgHead->SetSprite(Assets::Load<Sprite>(result.HeadPath));
  imgDead->SetActive(result.HasFallen);
  SetLevel(result.StartLevel);
  imgFlash->SetAlpha(0);
  txtGained->SetText(stuck ? CapText() : Format("+{0}", std::max(0, result.GainedExp)));
  SetFill(stuck ? 1 : StartFillAmount());
}

float CelExpBar::StartFillAmount() const {
  // The first step carries its own requirement; without steps it is looked up for the start level.
  // At kNoNextLevel there is nothing to fill towards, so the bar starts empty.
  const int need = result.Steps.empty() ? ConfigManager::GetExpToNext(result.StartLevel) : result.Steps[0].NeedExp;
  return need == kNoNextLevel ? 0 : Ratio(result.StartExp, need);
}

Routine CelExpBar::PlayAnim() {
  // The lower bound avoids dividing by zero when there are no steps. With the default durations
  // one step takes 0.6 s and three take 0.2 s each, while six would take 0.1 s but are held at
  // 0.12 s.
  const int pace = std::clamp(int(result.Steps.size()), 1, kFastestPace);
  const float stepDuration = std::max(minStepDuration, baseStepDuration / float(pace));
  size_t levelUps = 0;
  for (const ExpLevelStep& step : result.Steps) {
    SetFill(Ratio(step.FromExp, step.NeedExp));
    const float to = step.NeedExp > 0 ? Ratio(step.ToExp, step.NeedExp) : 1;
    co_await Tweens::Fill(imgFill.Get(), to, stepDuration).SetEase(Ease::Linear);
    if (!step.LevelUp) continue;

    SetLevel(step.Level + 1);
    PlayFlash();
    SetFill(0);
    co_await Seconds(kLevelUpPause);
    // Callbacks match level-ups by order, so the count advances even where the entry is empty.
    const size_t index = levelUps++;
    if (index >= result.LevelUpCallbacks.size() || !result.LevelUpCallbacks[index]) continue;
    const Task<> choice = result.LevelUpCallbacks[index]();
    co_await Until([&] { return choice.Done(); });  // one that fails does not stop the bar
  }
  if (!result.IsCapped || result.Steps.empty()) co_return;
  co_await Tweens::Fill(imgFill.Get(), 1, kCapDuration);
  txtGained->SetText(CapText());
}

void CelExpBar::PlayFlash() {
  // At the fastest default pace level-ups can come 0.2 s apart, less than the 0.35 s fade, so the
  // old fade must end before the alpha is raised again.
  Tweens::Kill(imgFlash.Get());
  imgFlash->SetAlpha(kFlashAlpha);
  Tweens::Alpha(imgFlash.Get(), 0, kFlashDuration);
  Node* level = &txtLevel->GetNode();
  Tweens::Kill(level);
  Tweens::PunchScale(level, {0.5f, 0.5f}, kPunchDuration, 6, 0.6f);
}

void CelExpBar::CompleteInstant() {
  Tweens::Kill(imgFlash.Get());
  Tweens::Kill(&txtLevel->GetNode());
  imgFlash->SetAlpha(0);
  SetLevel(result.EndLevel);
  if (result.IsCapped) {
    SetFill(1);
    txtGained->SetText(CapText());
  } else if (!result.Steps.empty()) {
    // After a final level-up the bar rests empty, as PlayAnim leaves it. Without steps the fill
    // from Setup stands.
    const ExpLevelStep& last = result.Steps.back();
    SetFill(last.LevelUp ? 0 : Ratio(last.ToExp, last.NeedExp));
  }
}

void CelExpBar::SetLevel(int level) { txtLevel->SetText(Format("Lv.{0}", level)); }

void CelExpBar::SetFill(float amount) {
  Tweens::Kill(imgFill.Get());
  imgFill->SetFillAmount(amount);
}

}  // namespace sixfold
