/*
 * Finds a picture for a skill by trying sources in turn: its own file, a still from the first
 * effect its actions play, and last the icon path from LootDisplayUtil.
 */
#include "battle_ui/SkillSign.h"

#include "data/ConfigManager.h"
#include "data/configs/ParamFormat.h"
#include "data/configs/SkillConfig.h"
#include "engine/assets/Template.h"
#include "engine/core/Text.h"
#include "shell/ui/LootDisplayUtil.h"
#include "shell/ui/SpriteAnimation.h"

namespace sixfold {
namespace {

constexpr int kDeepest = 4;  // skills that cast skills

// The field of an action's parameter that its format calls `kind`, or "".
std::string FieldOf(const SkillActionConfig& action, std::string_view kind) {
  const auto format = Split(ParamFormat(action.type), ','), fields = Split(action.param, ',');
  // Format and parameter are matched by position, up to the shorter list. With format
  // "effect,skill" and parameter "Fire, S1", the kind "skill" gives "S1".
  for (size_t i = 0; i < std::min(format.size(), fields.size()); ++i)
    if (format[i].starts_with(kind)) return std::string(Trim(fields[i]));
  return "";
}

std::string FirstEffect(const SkillConfig& skill, int depth = 0) {
  for (const SkillActionConfig& action : skill.skillActions) {
    std::string effect = EffectAddress(FieldOf(action, "effect"));
    // An action without an effect is searched through the skill it casts, before the next action
    // is tried. The depth limit ends the search when skills cast each other in a circle.
    if (effect.empty() && depth < kDeepest)
      if (const SkillConfig* cast = ConfigManager::FindSkillConfig(FieldOf(action, "skill")))
        effect = FirstEffect(*cast, depth + 1);
    if (!effect.empty()) return effect;
  }
  return skill.intent == SkillIntent::Heal ? EffectAddress("Healing") : "";  // which every healing shows
}

}  // namespace

const Sprite* SkillSign(const SkillConfig& skill) {
  const std::string own = Format("Assets/Sprites/UI/Battle/Skill/{0}.png", skill.skillId);
  if (Assets::Exists(own)) return Assets::Load<Sprite>(own);
  const std::string effect = FirstEffect(skill);
  const auto* played = effect.empty() ? nullptr : Assets::Load<Template>(effect);
  const auto* animation = played ? played->prototype->Get<SpriteAnimation>() : nullptr;
  const Sprite* still = animation ? animation->GetStill() : nullptr;
  // Also reached when the effect has no SpriteAnimation or its animation has no still.
  return still ? still : Assets::Load<Sprite>(LootDisplayUtil::GetSkillIconPath(skill.skillId));
}

}  // namespace sixfold
