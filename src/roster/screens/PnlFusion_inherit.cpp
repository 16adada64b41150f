// The altar's inheritance: the main's skills on the left, those it can learn from the sacrifice on the right.
#include <algorithm>

#include "data/ConfigManager.h"
#include "data/Servant.h"
#include "data/configs/SkillConfig.h"
#include "roster/screens/PnlFusion.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"
#include "shell/ui/LootDisplayUtil.h"
#include "shell/ui/OptionalParts.h"
#include "shell/ui/PanelEffects.h"
#include "shell/ui/RichText.h"

namespace sixfold {
namespace {

constexpr const char* kVacantPlace = "（空栏位）";

// An id without a config counts as a normal skill, so NormalSkills keeps it and it still gets a
// row.
bool IsSpSkill(const std::string& skillId) {
  const SkillConfig* skill = ConfigManager::FindSkillConfig(skillId);
  return skill && skill->isSpSkill;
}

// Falls back to the id when the config or its name is missing, so that the row stays readable.
std::string SkillName(const std::string& skillId) {
  const SkillConfig* skill = ConfigManager::FindSkillConfig(skillId);
  return skill && !skill->skillName.empty() ? skill->skillName : skillId;
}

// Shows that many rows, copying the column's first one where it has too few.
void SetRowCount(Node& column, int count) {
  while (column.ChildCount() < count) Instantiate(*column.Child(0), &column);
  // Surplus rows are hidden, not destroyed, and serve again when the count grows. The column must
  // start with one child to copy from.
  for (int i = 0; i < column.ChildCount(); ++i) column.Child(i)->SetActive(i < count);
}

}  // namespace

// Keeps the order of skillIds. RefreshMainSkills lays out its rows by this order and PlayInherit
// finds a row by it, so both must use this list. Without a main it is empty.
std::vector<std::string> PnlFusion::NormalSkills() const {
  std::vector<std::string> skills;
  if (main) skills = main->skillIds;
  std::erase_if(skills, IsSpSkill);
  return skills;
}

// False until a skill to learn is chosen, even when the places are full; only then do the rows on
// the left become pickable.
bool PnlFusion::NeedReplace() const {
  return !inherit.learnSkillId.empty() &&
         FusionSystem::CountNormalSkills(main.get()) >= FusionSystem::kNormalSkillPlaces;
}

void PnlFusion::RefreshInheritArea() {
  RefreshMainSkills();
  RefreshSacrificeSkills();
  RefreshInheritPreview();
}

// The SP skill, then a row for every normal skill and for every free place.
void PnlFusion::RefreshMainSkills() {
  const std::vector<std::string> skills = NormalSkills();
  // The larger number wins, so no skill is dropped from view. If there were 4 places, a main with
  // 2 normal skills would get 2 vacant rows, and one with 5 would get 5 rows.
  const int places = std::max(int(skills.size()), FusionSystem::kNormalSkillPlaces);
  SetRowCount(*inherit.mainSkills, 1 + places);

  std::string spSkill;
  if (main)
    for (const std::string& id : main->skillIds)
      if (IsSpSkill(id)) spSkill = id;
  // The SP row never gets a handler, so an SP skill cannot be picked for replacement.
  ShowSkill(*inherit.mainSkills->Child(0), spSkill,
            Colored(kColorDim, "[SP] " + (spSkill.empty() ? "--" : SkillName(spSkill))), nullptr);

  for (int i = 0; i < places; ++i) {
    Node& row = *inherit.mainSkills->Child(1 + i);
    if (i >= int(skills.size())) {
      ShowSkill(row, "", Colored(kColorDim, kVacantPlace), nullptr);
      continue;
    }
    const std::string& id = skills[size_t(i)];
    std::function<void()> onPick;
    // The id is captured by copy, since the skills list is gone when the button is pressed.
    if (NeedReplace()) onPick = [this, id] { OnReplaceSkillPicked(id); };
    ShowSkill(row, id, id == inherit.replaceSkillId ? Colored(kColorGreat, SkillName(id) + " ←") : SkillName(id),
              onPick);
  }
}

void PnlFusion::RefreshSacrificeSkills() {
  const std::vector<std::string> skills = FusionSystem::GetLearnableSkills(main.get(), sacrifice.get());
  SetRowCount(*inherit.sacrificeSkills, int(skills.size()));
  inherit.txtNoSkills->SetActive(!sacrifice);
  for (size_t i = 0; i < skills.size(); ++i) {
    const std::string& id = skills[i];
    ShowSkill(*inherit.sacrificeSkills->Child(int(i)), id,
              id == inherit.learnSkillId ? Colored(kColorGreat, "→ " + SkillName(id)) : SkillName(id),
              [this, id] { OnLearnSkillPicked(id); });
  }
}

// A row without `onPick` is disabled.
void PnlFusion::ShowSkill(Node& row, const std::string& skillId, std::string label, std::function<void()> onPick) {
  // The test for an empty id matters: with no choice made, the chosen ids are empty too and would
  // match every vacant row.
  const bool chosen = !skillId.empty() && (skillId == inherit.learnSkillId || skillId == inherit.replaceSkillId);
  row.GetBelow<Text>()->SetText(std::move(label));
  row.Find("ImgSelected")->SetActive(chosen);
  ShowPicture(row.Find("ImgIcon")->Get<Image>(), skillId.empty() ? "" : LootDisplayUtil::GetSkillIconPath(skillId));
  // Must come before the Bind below, which moves onPick away and leaves nothing reliable to test.
  row.Get<Button>()->SetInteractable(onPick != nullptr);
  Bind(row.Get<Button>(), std::move(onPick));
}

void PnlFusion::RefreshInheritPreview() {
  std::string preview;
  // Asking for the skill to give up comes first; otherwise the pair would be shown with a blank
  // left side.
  if (NeedReplace() && inherit.replaceSkillId.empty())
    preview = Colored(kColorGreat, "点击左侧要替换的技能");
  else if (!inherit.learnSkillId.empty())
    preview = Format("{0} → {1}", NeedReplace() ? SkillName(inherit.replaceSkillId) : kVacantPlace,
                     SkillName(inherit.learnSkillId));
  inherit.txtPreview->SetText(preview);
}

void PnlFusion::OnLearnSkillPicked(std::string skillId) {
  if (!CanInteract()) return;
  inherit.learnSkillId = std::move(skillId);
  // A new skill to learn voids the earlier replacement, so the player has to choose again what to
  // give up.
  inherit.replaceSkillId.clear();
  RefreshAll();
}

void PnlFusion::OnReplaceSkillPicked(std::string skillId) {
  if (!CanInteract()) return;
  inherit.replaceSkillId = std::move(skillId);
  RefreshAll();
}

// The choice is complete with a skill to learn and, if the places are full, one to replace.
bool PnlFusion::IsInheritDecided() const {
  return !inherit.learnSkillId.empty() && (!NeedReplace() || !inherit.replaceSkillId.empty());
}

PnlFusion::Offer PnlFusion::GetInheritOffer() const {
  const std::string error =
      FusionSystem::GetInheritError(main.get(), sacrifice.get(), inherit.learnSkillId, inherit.replaceSkillId);
  // An error blocks only a complete choice. Before that the offer stays allowed, which leaves room
  // for DoExecuteInherit to tell the player to pick a skill.
  return {.cost = FusionSystem::GetInheritCost(main.get()), .allowed = error.empty() || !IsInheritDecided()};
}

std::string PnlFusion::LostSkillQuestion() const {
  // Learning into a free place loses nothing, so there is no question and the text is empty.
  if (inherit.replaceSkillId.empty()) return {};
  return Format("将永久失去技能【{0}】，确定吗？", SkillName(inherit.replaceSkillId));
}

void PnlFusion::DoExecuteInherit() {
  // Copied because PlayInherit clears the choices and still needs the id afterwards.
  const std::string learned = inherit.learnSkillId;
  if (learned.empty()) return UIManager::TellMe("请先选择要继承的技能");
  const FusionResult result = FusionSystem::Inherit(main.get(), sacrifice.get(), learned, inherit.replaceSkillId);
  if (!result.Success) return ReportFailure(result.FailReason);
  Perform(PlayInherit(learned));
}

Routine PnlFusion::PlayInherit(std::string learnedSkillId) {
  co_await PlaySacrificePerform();
  AudioManager::PlayLevelStarSound();
  // The choices go before the refresh, or the rows would still be drawn with their marks and
  // handlers.
  ClearChoices();
  RefreshInheritArea();

  const std::vector<std::string> skills = NormalSkills();
  // Counts among the normal skills; the added 1 below skips the SP row. The third normal skill has
  // place 2 and sits in child 3.
  const int place = int(std::ranges::find(skills, learnedSkillId) - skills.begin());
  Text& learned = *inherit.mainSkills->Child(1 + place)->GetBelow<Text>();
  learned.SetText(Colored(kColorGreat, SkillName(learnedSkillId)));
  effects::ResetScale(learned.GetNode(), 0);
  Tweens::ScaleTo(&learned.GetNode(), 1, 0.4f).SetEase(Ease::OutBack);
  // Written after RefreshInheritArea, which sets the preview itself and would overwrite this
  // message.
  inherit.txtPreview->SetText(Colored(kColorUp, Format("已学会技能【{0}】", SkillName(learnedSkillId))));
  FinishReveal();
}

}  // namespace sixfold
