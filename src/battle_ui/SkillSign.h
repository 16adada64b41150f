// The picture that tells a skill from its owner's others in the battle's list.
#pragma once

namespace sixfold {

struct SkillConfig;
struct Sprite;

// The skill's own sign (Assets/Sprites/UI/Battle/Skill/), or else a still of the first effect that it plays, or else
// the sign of its type.
const Sprite* SkillSign(const SkillConfig& skill);

}  // namespace sixfold
