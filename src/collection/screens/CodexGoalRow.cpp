/*
 * Shows a character's progress on one milestone track and sets up a button for each milestone.
 * Show writes the labels and passes each index to SetMilestone, which asks CodexSystem for the
 * state and derives the claimed mark, the red dot, the glow and whether the button takes taps.
 * Claiming is left to the owner, which binds the buttons and calls Show again afterwards.
 */
#include "collection/screens/CodexGoalRow.h"

#include "collection/CodexSystem.h"
#include "data/configs/CharacterConfig.h"
#include "data/configs/CodexConfig.h"
#include "shell/ui/PanelEffects.h"

namespace sixfold {

using namespace effects;

void CodexGoalRow::Describe(Fields& fields) {
  fields("txtGoalName", txtGoalName)("txtGoalProgress", txtGoalProgress);
  fields("milestoneButtons", milestoneButtons, "Milestones/*");
  fields("breathScale", breathScale)("breathDuration", breathDuration);
  fields("glowAlpha", glowAlpha)("glowRotateSpeed", glowRotateSpeed);
}

void CodexGoalRow::Show(const CharacterConfig& character, int track) {
  const auto milestones = CodexSystem::GetMilestones(track);
  // The last threshold serves as the goal, which relies on the milestones being in ascending
  // order.
  const int top = milestones.empty() ? 0 : milestones.back().threshold;
  const int progress = CodexSystem::GetProgress(character.characterId, track);
  const bool isRank = track == CodexSystem::kRankTrack;
  txtGoalName->SetText(isRank ? "最高阶级" : CodexSystem::CountsCaptures(character) ? "捕获次数" : "并肩作战");
  // A rank is capped at the goal, a count is not: against a goal of 5, a progress of 7 reads 5/5
  // for the rank track and 7/5 for the others.
  txtGoalProgress->SetText(Format("{0}/{1}", isRank ? std::min(progress, top) : progress, top));

  redDots.resize(milestoneButtons.size());
  for (size_t i = 0; i < std::min(milestones.size(), milestoneButtons.size()); ++i)
    SetMilestone(character.characterId, track, int(i));
}

void CodexGoalRow::SetMilestone(const std::string& characterId, int track, int index) {
  using enum CodexSystem::MilestoneState;
  const CodexMilestone& milestone = CodexSystem::GetMilestones(track)[size_t(index)];
  const CodexSystem::MilestoneState state = CodexSystem::GetMilestoneState(characterId, track, index);
  Button& button = *milestoneButtons[size_t(index)];
  Node& node = button.GetNode();

  const char* thresholdFormat = track == CodexSystem::kRankTrack ? "{0}阶" : "{0}次";
  node.Find("TxtThreshold")->Get<Text>()->SetText(Format(thresholdFormat, milestone.threshold));
  node.Find("TxtReward")->Get<Text>()->SetText(Format("+{0}", milestone.chaosCrystal));
  node.Find("ImgClaimed")->SetActive(state == Claimed);
  button.SetInteractable(state == Claimable);
  ShowRedDot(redDots[size_t(index)], node, {-14, -14}, state == Claimable);

  Node* glow = node.Find("ImgGlow");
  SetBreathing(node, *glow->Get<Image>(), {breathScale, glowAlpha, breathDuration}, state == Claimable);
  // The rotation loops without end, so it is stopped and set back on every refresh; otherwise the
  // glow would go on turning after the claim.
  Tweens::Kill(glow);
  glow->SetRotation(0);
  // The speed becomes the time of a full turn: 24 degrees a second gives 360 / 24 = 15 seconds. A
  // speed of 0 or less also takes 15, which avoids the division by zero.
  if (state == Claimable)
    Tweens::RotateTo(glow, -360, glowRotateSpeed > 0 ? 360 / glowRotateSpeed : 15).SetEase(Ease::Linear).SetLoops(-1);
}

}  // namespace sixfold
