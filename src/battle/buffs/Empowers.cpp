/*
 * Turns parameter strings into attribute changes on the owner. Each PlayBuff adds its modifiers
 * through held and does nothing while held still has some, so a refresh must clear them before
 * playing again. Parameters are read either when the buff plays or, for Shatter, beforehand in
 * SetParam.
 */
#include "battle/buffs/Empowers.h"

#include "battle/KinUtil.h"
#include "battle/ParamFields.h"
#include "battle/buffs/BuffRegistry.h"
#include "data/AttributeKeyUtil.h"
#include "data/ModifierAmount.h"

namespace sixfold::buff {

void KinEmpower::PlayBuff(Character* owner) {
  if (!held.Empty()) return;
  const ParamFields fields(ParamStr(), ':');
  // "Spider:15" names the kin, while "15" and ":15" both mean Snake with 15 percent. A percentage
  // that is missing or not positive becomes 10.
  const bool isNamed = fields.Count() > 1 && !fields.Trimmed(0).empty();
  if (KinUtil::IsKin(owner->Data()->CharacterId(), isNamed ? fields.Trimmed(0) : "Snake"))
    held.AddPercentToPrimary(owner, PositiveOr(fields[fields.Count() > 1 ? 1 : 0], 10.0f));
}

void NightEmpowered::PlayBuff(Character* owner) {
  if (held.Empty()) held.AddPercentToPrimary(owner, ModifierAmount::Parse(ParamStr()).Value);
}

void RegionEmpowered::PlayBuff(Character* owner) {
  if (!held.Empty()) return;
  const ParamFields bonuses(ParamStr());
  for (int i = 0; i < bonuses.Count(); ++i) {
    const ParamFields bonus(bonuses[i], ':');
    AttributeKey key;
    const auto percent = ParseFloat(bonus.From(1));
    // A pair with an unknown attribute or an unreadable number is skipped; the others still apply.
    if (percent && AttributeKeyUtil::TryParse(bonus[0], key)) held.AddPercent(owner, key, *percent);
  }
}

void SpeedToDefense::PlayBuff(Character* owner) {
  // Speed 30 becomes 1 and defense rises by 29. At speed 1 or less there is nothing to convert.
  const int spare = owner->BattleAttributes().Speed() - 1;
  if (!held.Empty() || spare <= 0) return;
  held.AddFlat(owner, AttributeKey::Speed, float(-spare));
  held.AddFlat(owner, AttributeKey::Defense, float(spare));
}

void Shatter::SetParam(std::string_view param) {
  const ParamFields fields(param);
  const auto percent = ParseFloat(fields[0]);
  const auto most = ParseInt(fields[1]);
  // Both values must be readable, or both fall back to 4, so a good percentage with a bad maximum
  // is dropped too.
  const bool isRight = percent && most;
  percentPerLayer = isRight ? *percent : 4;
  maxLayers = isRight ? *most : 4;
}

void Shatter::PlayBuff(Character* owner) {
  if (!held.Empty()) return;
  // One modifier stands for all layers, which is why the previous one must be gone first. With
  // "4,4" the loss goes 4, 8, 12, 16 percent and then stays at 16.
  layers = layers == 0 ? 1 : std::min(layers + 1, maxLayers);
  held.AddPercent(owner, AttributeKey::PhysicalAttack, -percentPerLayer * float(layers));
}

void RegisterEmpowers() {
  BuffRegistry::Register<KinEmpower>(BuffId::SnakeKinEmpower, BuffId::SpiderKinEmpower);
  BuffRegistry::Register<NightEmpowered>(BuffId::NightEmpowered, BuffId::ForestWill, BuffId::ArenaEmpowered,
                                         BuffId::RallyEmpowered);
  BuffRegistry::Register<RegionEmpowered>(BuffId::RegionEmpowered);
  BuffRegistry::Register<SpeedToDefense>(BuffId::SpeedToDefense);
  BuffRegistry::Register<Shatter>(BuffId::Shatter);
}

}  // namespace sixfold::buff
