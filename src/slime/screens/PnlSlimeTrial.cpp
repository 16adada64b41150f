/*
 * Shows one trial at a time and lets the player page through them. The state is an index into the
 * aptitude keys: Open sets it, the two arrow buttons move it through Turn, and Refresh redraws the
 * panel from it. The challenge button passes the outcome of starting the trial to the base panel,
 * which closes the screens or shows the refusal.
 */
#include "slime/screens/PnlSlimeTrial.h"

#include <algorithm>

#include "data/SlimeAdventureData.h"
#include "slime/SlimeTrialSystem.h"

namespace sixfold {
namespace {

using Trials = SlimeTrialSystem;
constexpr const auto& kKeys = SlimeState::AptitudeKeys;
constexpr int kLastIndex = int(std::size(kKeys)) - 1;

}  // namespace

void PnlSlimeTrial::Describe(Fields& fields) {
  SlimeBossPanel::Describe(fields);
  fields("txtTitle", txtTitle, "TitleBar/TxtTitle")("btnPrev", btnPrev)("btnNext", btnNext);
  fields.On<&PnlSlimeTrial::OnBtnPrevClick>();
  fields.On<&PnlSlimeTrial::OnBtnNextClick>();
  fields.On<&PnlSlimeTrial::OnBtnChallengeClick>();
}

void PnlSlimeTrial::Open(std::optional<AttributeKey> focus) {
  const auto found = std::ranges::find(kKeys, focus.value_or(kKeys[0]));
  // A focus that is not among the keys falls back to index 0, so CurTrial can index kKeys without
  // a check.
  curIndex = found == std::end(kKeys) ? 0 : int(found - std::begin(kKeys));
  Enter();
}

AttributeKey PnlSlimeTrial::CurTrial() const { return kKeys[size_t(curIndex)]; }

void PnlSlimeTrial::Refresh() {
  if (!ShowUnlocked(Trials::IsUnlocked(), "通关大地图冒险后解锁考验")) return;
  const AttributeKey trial = CurTrial();
  txtTitle->SetText(Trials::GetTrialName(trial));
  btnPrev->SetActive(curIndex > 0);
  btnNext->SetActive(curIndex < kLastIndex);

  const bool full = Trials::IsFullyCleared(trial);
  // Read below only while the trial is not fully cleared.
  const int difficulty = Trials::GetNextDifficulty(trial);
  txtStage->SetText(full ? "四项难度已全部通关"
                         : Format("当前难度 {0} · 司仪 Lv.{1}", Trials::GetDifficultyName(difficulty),
                                  Trials::GetBossLevel(difficulty)));
  txtRule->SetText(Trials::GetRuleText(trial));
  txtChallenge->SetText(full ? "已全部通关" : "挑战");
  btnChallenge->SetInteractable(!full);
  FillPortrait(Trials::GetBossCharacterId(trial));
  FillReward(full ? 0 : Trials::GetClearPoints(difficulty));
}

void PnlSlimeTrial::Turn(int step) {
  PlayClickSound();
  // The click sounds at both ends too, but the index stays: a step of -1 from 0 would leave kKeys.
  if (curIndex + step < 0 || curIndex + step > kLastIndex) return;
  curIndex += step;
  Refresh();
}

void PnlSlimeTrial::OnBtnPrevClick() { Turn(-1); }
void PnlSlimeTrial::OnBtnNextClick() { Turn(1); }

void PnlSlimeTrial::OnBtnChallengeClick() {
  PlayClickSound();
  OnChallengeTried(Trials::TryStartChallenge(CurTrial()));
}

}  // namespace sixfold
