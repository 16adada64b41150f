/*
 * Shows one character of the codex with its portrait, skills and milestones, and lets the player
 * claim rewards or step to its neighbours of the same race. Open sets character, characterOrder
 * and currentIndex, and SwitchBy moves the first and the last together; RefreshAll redraws
 * everything from them. While a reward is on display, flowBusy blocks further claims and steps.
 */
#include "collection/screens/PnlCodexDetail.h"

#include "collection/screens/CelCodex.h"
#include "collection/screens/CodexGoalRow.h"
#include "data/ConfigManager.h"
#include "data/GameColors.h"
#include "data/configs/CharacterConfig.h"
#include "data/configs/CodexConfig.h"
#include "data/configs/SkillConfig.h"
#include "engine/core/Raised.h"
#include "roster/CharacterFilterState.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"
#include "shell/screens/PnlItemGain.h"
#include "shell/ui/OptionalParts.h"
#include "shell/ui/PanelEffects.h"
#include "shell/ui/UIEventManager.h"

namespace sixfold {

using namespace effects;

void PnlCodexDetail::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("canvasGroup", canvasGroup, ".")("btnLeft", btnLeft)("btnRight", btnRight);
  fields("imgPortrait", imgPortrait)("txtName", txtName)("txtRace", txtRace);
  fields("imgSkillBg", imgSkillBg)("skillLabels", skillLabels, "ImgSkillBg/*");
  fields("tipSkillAnchor", tipSkillAnchor, "Node_TipSkill")("assistSkillColor", assistSkillColor);
  fields("imgSkillToggleIcon", imgSkillToggleIcon, "BtnSkillToggle/ImgIcon");
  fields("txtSkillToggle", txtSkillToggle, "BtnSkillToggle/TxtLabel");
  fields("iconSkillVisible", iconSkillVisible)("iconSkillInvisible", iconSkillInvisible);
  fields("goalRows", goalRows, "Goals/*")("entranceDuration", entranceDuration);
  fields.On<&PnlCodexDetail::OnBtnLeftClick>().On<&PnlCodexDetail::OnBtnRightClick>();
  fields.On<&PnlCodexDetail::OnBtnSkillToggleClick>().On<&PnlCodexDetail::OnBtnCloseClick>();
}

void PnlCodexDetail::Open(std::string_view characterId) {
  character = ConfigManager::FindCharacterConfig(characterId);
  // An unknown id closes the panel before anything is drawn, as RefreshAll needs a character.
  if (!character) return Close();
  skillsVisible = false;
  characterOrder = CodexSystem::GetEntries(character->race);
  const auto found = std::ranges::find(characterOrder, character);
  // A character missing from its race's entries gets -1: the left arrow is then hidden, and a step
  // to the right leads to entry 0.
  currentIndex = found == characterOrder.end() ? -1 : int(found - characterOrder.begin());

  for (int track = 0; track < std::ssize(goalRows); ++track) {
    const auto& buttons = goalRows[size_t(track)]->MilestoneButtons();
    // The handlers keep only the track and the index and use the character shown at the time of
    // the tap, so SwitchBy need not bind them again.
    for (int index = 0; index < std::ssize(buttons); ++index)
      Bind(buttons[size_t(index)].Get(), [this, track, index] { OnMilestoneClick(track, index); });
  }
  FadeIn(canvasGroup, entranceDuration);
  RefreshAll();
}

void PnlCodexDetail::RefreshAll() {
  txtName->SetText(character->characterName);
  txtRace->SetText(std::string(CharacterFilterState::RaceName(character->race)));
  ShowPicture(imgPortrait, character->spritePath);
  // Follows the change of picture, because the native size is that of the sprite now shown.
  imgPortrait->SetNativeSize();
  imgPortrait->SetColor(CodexSystem::IsUnlocked(character) ? kWhite : CelCodex::kSilhouette);
  RefreshSkills();
  for (int track = 0; track < std::ssize(goalRows); ++track) goalRows[size_t(track)]->Show(*character, track);
  btnLeft->SetActive(currentIndex > 0);
  // With four entries, index 0 hides the left arrow and index 3 the right one. The test of the
  // size matters for index -1, which would otherwise show the right arrow beside a single entry.
  btnRight->SetActive(characterOrder.size() >= 2 && currentIndex < std::ssize(characterOrder) - 1);
}

// --- Skills

void PnlCodexDetail::RefreshSkills() {
  std::vector<std::string> skillIds = character->SkillIds();
  // Taken before the assist skill is added, so it is that skill's place: with two ordinary skills
  // it is 2. Without an assist skill, no entry has this index.
  const size_t assistIndex = skillIds.size();
  if (const std::string assist = character->AssistSkillId(); !assist.empty()) skillIds.push_back(assist);
  // A character without skills shows the hidden state even while skillsVisible is set; the flag
  // stays, so the next character with skills shows them again.
  const bool shown = skillsVisible && !skillIds.empty();

  imgSkillBg->SetActive(shown);
  for (size_t i = 0; i < skillLabels.size(); ++i) {
    // Labels beyond the last skill are hidden, and skills beyond the last label are left out.
    const bool used = shown && i < skillIds.size();
    skillLabels[i]->SetActive(used);
    if (used) ShowSkill(*skillLabels[i], skillIds[i], i == assistIndex);
  }
  imgSkillToggleIcon->SetSprite((shown ? iconSkillVisible : iconSkillInvisible).Get());
  imgSkillToggleIcon->SetNativeSize();
  txtSkillToggle->SetText(shown ? "显示技能" : "隐藏技能");  // names the state, as the icon does
}

void PnlCodexDetail::ShowSkill(Text& label, const std::string& skillId, bool isAssist) {
  const SkillConfig* skill = ConfigManager::GetSkillConfig(skillId);
  // A skill without a config is shown by its bare id, in white, so the label does not keep the
  // text of the character before.
  if (!skill) {
    label.SetText(skillId);
    label.SetColor(kWhite);
  } else if (isAssist) {
    label.SetText(Format("[援助] {0}", skill->Name()));
    label.SetColor(assistSkillColor);
  } else {
    label.SetText((skill->IsSpSkill() ? "[SP] " : "") + skill->Name());
    label.SetColor(GameColors::ForElement(skill->GetElement()));
  }
  // Assigning replaces the handler that the label had for another character's skill. The id is
  // captured by value, as the list it comes from ends with RefreshSkills.
  UIEventManager::GetListener(label.GetNode())->onClick = [this, skillId](Node*, const PointerEvent*) {
    PlayClickSound();
    UIManager::ShowSkillTip(skillId, tipSkillAnchor.Get());
  };
}

void PnlCodexDetail::OnBtnSkillToggleClick() {
  PlayClickSound();
  // The tip belongs to a label that is about to disappear, so it goes first.
  if (skillsVisible) UIManager::HideSkillTip();
  skillsVisible = !skillsVisible;
  RefreshSkills();
}

// --- Claims and navigation

Task<> PnlCodexDetail::OnMilestoneClick(int track, int index) {
  if (flowBusy) co_return;
  // Claims at once; an empty string means success, and any other is the message to show.
  const std::string refusal = CodexSystem::TryClaim(character->characterId, track, index);
  if (!refusal.empty()) co_return UIManager::TellMe(refusal);
  // Keeps flowBusy raised while the coroutine waits below. There is no wait between the claim and
  // this line, so no second tap can slip in.
  const Raised busy(flowBusy);
  // Shows the milestone as claimed behind the reward window, before the player has dismissed it.
  RefreshAll();
  const int reward = CodexSystem::GetMilestones(track)[size_t(index)].chaosCrystal;
  co_await PnlItemGain::ShowAndWait({LootEntry::ChaosCrystal(reward)});
  // The panel may have been destroyed during the wait, and its labels must not be touched then.
  if (!Destroyed()) RefreshAll();
}

void PnlCodexDetail::SwitchBy(int step) {
  AudioManager::PlayPageSound();
  const int target = currentIndex + step;
  // The page sound has already played when a step is refused, at either end or during a claim.
  if (flowBusy || target < 0 || target >= std::ssize(characterOrder)) return;
  UIManager::HideSkillTip();
  // The index and the character change together, since the arrows depend on the one and the
  // contents on the other.
  currentIndex = target;
  character = characterOrder[size_t(target)];
  RefreshAll();
}

void PnlCodexDetail::OnBtnCloseClick() {
  PlayClickSound();
  // The tip is shown by UIManager and not by this panel, so it is hidden explicitly before
  // closing.
  UIManager::HideSkillTip();
  Close();
}

}  // namespace sixfold
