// Inheritance of skills.
#include <algorithm>

#include "data/ConfigManager.h"
#include "data/Servant.h"
#include "data/configs/SkillConfig.h"
#include "roster/FusionSystem.h"
#include "roster/RankSystem.h"

namespace sixfold {
namespace {

// Null for an SP skill, and for an id without configuration.
const SkillConfig* FindNormalSkill(std::string_view skillId) {
  const SkillConfig* skill = ConfigManager::FindSkillConfig(skillId);
  // The pointer doubles as a yes or no, which lets the functions below use this as a predicate.
  return skill && !skill->isSpSkill ? skill : nullptr;
}

}  // namespace

bool FusionSystem::ContainsSkill(const Servant* servant, std::string_view skillId) {
  return servant && std::ranges::count(servant->skillIds, skillId) > 0;
}

int FusionSystem::CountNormalSkills(const Servant* servant) {
  // SP skills and ids without configuration take up none of the normal places, so the list may be
  // longer than this count.
  return servant ? int(std::ranges::count_if(servant->skillIds, FindNormalSkill)) : 0;
}

bool FusionSystem::IsLearnableSkill(const Servant* sacrifice, std::string_view skillId) {
  const SkillConfig* skill = FindNormalSkill(skillId);
  // An assist skill cannot be passed on, though it fills a normal place and may itself be
  // replaced.
  return skill && !skill->isAssist && ContainsSkill(sacrifice, skillId);
}

bool FusionSystem::IsReplaceableSkill(const Servant* main, std::string_view skillId) {
  return FindNormalSkill(skillId) && ContainsSkill(main, skillId);
}

std::vector<std::string> FusionSystem::GetLearnableSkills(const Servant* main, const Servant* sacrifice) {
  std::vector<std::string> learnable;
  if (!sacrifice) return learnable;
  // A null main knows no skills, so then the list holds whatever the sacrifice can teach. A skill
  // that the sacrifice has twice is listed once.
  for (const std::string& id : sacrifice->skillIds)
    if (IsLearnableSkill(sacrifice, id) && !ContainsSkill(main, id) && std::ranges::count(learnable, id) == 0)
      learnable.push_back(id);
  return learnable;
}

std::string FusionSystem::GetInheritError(const Servant* main, const Servant* sacrifice, std::string_view learnSkillId,
                                          std::string_view replaceSkillId) {
  if (std::string error = GetPairError(main, sacrifice); !error.empty()) return error;
  if (!IsLearnableSkill(sacrifice, learnSkillId)) return "祭品没有可继承的该技能";
  if (ContainsSkill(main, learnSkillId)) return "主魔物已掌握该技能";
  // With a place free, the skill to replace is not looked at, and Inherit ignores it as well.
  if (CountNormalSkills(main) < kNormalSkillPlaces) return {};
  if (replaceSkillId.empty()) return "技能栏已满，请选择要替换的技能";
  if (!IsReplaceableSkill(main, replaceSkillId)) return "SP技能无法被替换";
  return {};
}

// Works on a copy of the skill list and hands it over whole through SetSkills, after
// GetInheritError has accepted the choice.
FusionResult FusionSystem::Inherit(Servant* main, const Servant* sacrifice, std::string_view learnSkillId,
                                   std::string_view replaceSkillId) {
  FusionResult result;
  if (!PrepareSettle(result, GetInheritError(main, sacrifice, learnSkillId, replaceSkillId), GetInheritCost(main)))
    return result;
  result.EligibleBefore = RankSystem::GetMonsterEligibleRank(main);

  std::vector<std::string> skills = main->skillIds;
  // This must be the same condition as in GetInheritError. Only in the full case has the id to
  // replace been found among the main's skills, and the result of the search is dereferenced
  // without a test for the end. The new skill takes over the position of the old one.
  if (CountNormalSkills(main) >= kNormalSkillPlaces)
    *std::ranges::find(skills, replaceSkillId) = learnSkillId;
  else
    skills.emplace_back(learnSkillId);
  main->SetSkills(std::move(skills));
  FinishSettle(main, sacrifice, result);
  return result;
}

}  // namespace sixfold
