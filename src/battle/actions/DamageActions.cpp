/*
 * Turns the text parameters of skills into hits. Except for CauseDamageBySacrifice, which fills
 * its own DamageInfo, the actions here send their hits through CauseDamage::DealDamage, which
 * computes the amount from the owner and returns the damage done. Actions that finish at once
 * override Execute. Those that spread their hits over time are coroutines in Run, and look at a
 * FightWatch after their pauses. VolleyAction holds the loop for repeated hits, and its subclasses
 * supply the number of volleys, the element and the hit test.
 */
#include "battle/actions/DamageActions.h"

#include "battle/AttributeExpressionUtil.h"
#include "battle/BattleTargetSelector.h"
#include "battle/EffectSpawner.h"
#include "battle/ElementUtil.h"
#include "battle/FightWatch.h"
#include "battle/HealUtil.h"
#include "battle/ParamFields.h"
#include "battle/RandomElementUtil.h"
#include "battle/actions/EffectActions.h"
#include "battle/actions/SupportActions.h"
#include "battle/buffs/Marks.h"
#include "data/AttributeKeyUtil.h"
#include "engine/core/Log.h"
#include "engine/platform/Random.h"
#include "shell/UIManager.h"

namespace sixfold::action {

// --- One hit

void CauseDamage::SetParam(std::string_view param) {
  damage = DamageExpression(param, DamageExpression::PlainNumber::AsWritten);
}

void CauseDamage::Execute(Character* owner, const CharacterList& targets) {
  for (Character* target : Living(targets)) DealDamage(owner, target, damage, Element(), CanCrit());
}

int CauseDamage::DealDamage(Character* owner, Character* target, const DamageExpression& damage, ElementType element,
                            bool canCrit) {
  int amount;
  // The amount is computed anew for each hit, so a change to the owner's attributes between two
  // hits counts. A missing or dead target, or an expression that can't be computed, returns 0
  // without a hit.
  if (!target || !target->IsAlive() || !damage.TryCompute(owner, amount)) return 0;
  // The element decides whether this is an attribute attack; the flags for defense, physical,
  // speed and magic come from the expression. The result is what TakeDamage reports, not the
  // amount put in.
  return target
      ->TakeDamage(DamageInfo{.Attacker = owner,
                              .BaseDamage = amount,
                              .Element = element,
                              .IsAttributeAttack = ElementUtil::IsRestrainable(element),
                              .IgnoreDefense = damage.IsFixed(),
                              .CanCrit = canCrit,
                              .IsPhysical = damage.IsPhysical(),
                              .IsSpeed = damage.IsSpeed(),
                              .IsMagic = damage.IsMagic()})
      .FinalDamage;
}

// --- Several hits

namespace {

// Null means no effect: ShowHitEffect then spawns nothing and returns 0 seconds. Synchronous tests
// take this way too, whatever the path says.
const Template* LoadHitEffect(const std::string& path) {
  return path.empty() || Skill::TestModeSynchronous ? nullptr : Assets::Load<Template>(path);
}
float ShowHitEffect(const Template* effect, const Character* target) {  // the seconds that it lasts
  return effect ? EffectSpawner::Spawn(effect, target->GetEffectRenderContext()) : 0;
}

}  // namespace

// Owner and targets are taken by value because a coroutine outlives the call that starts it: a
// reference to the caller's list could dangle after the first pause.
Routine VolleyAction::Run(Ref<Character> owner, CharacterList targets) {
  constexpr float kPause = 0.25f;
  const FightWatch fight;
  const Template* effect = LoadHitEffect(effectPath);
  // The number is fixed before the first volley, so HP that the owner loses or regains meanwhile
  // don't change it.
  for (int left = CountVolleys(owner.Get()); left > 0; --left) {
    // Chosen once for each volley, so all targets hit in it take the same element.
    const ElementType element = ChooseElement();
    for (Character* target : Living(targets)) {
      // Asked for each target in each volley. A miss skips both the damage and the effect, but not
      // the remaining targets.
      if (!Hits(target)) continue;
      CauseDamage::DealDamage(owner.Get(), target, damage, element);
      ShowHitEffect(effect, target);
    }
    // Pauses lie only between volleys: three volleys take two pauses, 0.5 seconds in all.
    if (left > 1) co_await Seconds(kPause);
    // The fight may end during the pause or through the hits just dealt; no further volley starts
    // then.
    if (fight.IsOver()) co_return;
  }
}

void CauseDamageByHpTimes::SetParam(std::string_view param) {
  const ParamFields fields(param);
  damage = fields[0];
  // Fields that are left out keep the defaults of 9 hits and 10 percent. The lower limit of 1
  // keeps at least one hit here and avoids a division by zero for the step.
  maxTimes = std::max(1, fields.Int(1, maxTimes));
  stepPercent = std::max(1, fields.Int(2, stepPercent));
  effectPath = PlayEffect::NormalizeEffectPath(fields[3]);
}

// One hit less for each full step of lost HP. With 9 hits, a step of 10 and 650 of 1000 HP, 35
// percent are lost, which makes 3 full steps and leaves 6 hits. At 50 HP the count would be 0, and
// the limit keeps it at 1.
int CauseDamageByHpTimes::ResolveTimes(const Character* owner, int maxTimes, int stepPercent) {
  // Also keeps the division below from a maximum of 0.
  if (!owner || !owner->Data() || owner->BattleAttributes().MaxHp() <= 0) return 1;
  const float lost = 1 - float(owner->BattleAttributes().hp) / float(owner->BattleAttributes().MaxHp());
  return std::max(1, maxTimes - FloorToInt(lost * 100 / float(std::max(1, stepPercent))));
}

class CauseDamageByChance final : public VolleyAction {
  void SetParam(std::string_view param) override {
    const ParamFields fields(param);
    damage = fields[0];
    times = fields.Int(1, 1);
    chancePercent = fields.Int(2, 100);
    effectPath = PlayEffect::NormalizeEffectPath(fields[3]);
  }
  // A number of 0 or less in the parameter still gives one volley.
  int CountVolleys(const Character*) const override { return std::max(1, times); }
  bool Hits(Character* target) override {
    // Rolled for each target in each volley, so one target may be missed and later hit. With a
    // chance of 30, the rolls 0 to 29 hit.
    if (Random::Range(0, 100) < chancePercent) return true;
    UIManager::ShowFloatingText(UIManager::GetFloatingAnchor(target), "Miss", Vec2{0, 80});
    return false;
  }
  int times = 1, chancePercent = 100;
};

class CauseDamageRandomElement final : public VolleyAction {
  void SetParam(std::string_view param) override {
    const ParamFields fields(param);
    damage = fields.Trimmed(0);
    times = fields.Int(1, 1);
    effectPath = PlayEffect::NormalizeEffectPath(fields[2]);
  }
  int CountVolleys(const Character*) const override { return std::max(1, times); }
  // Replaces the skill's own element, with a new roll for each volley.
  ElementType ChooseElement() override { return RandomElementUtil::Roll(); }
  int times = 1;
};

// Goes on to another opponent after each kill.
class CauseDamageChainOnKill final : public SkillAction {
  void SetParam(std::string_view param) override {
    // An empty parameter keeps all defaults: 100% of MagicAttack, no effect and at most 20 hits.
    // An empty first field alone keeps only the default damage.
    if (Trim(param).empty()) return Log::Warning("CauseDamageChainOnKill 参数为空，使用默认参数");
    const ParamFields fields(param);
    if (!fields.Trimmed(0).empty()) damage = fields[0];
    effectPath = PlayEffect::NormalizeEffectPath(fields[1]);
    maxChains = std::max(1, fields.Int(2, maxChains));
  }

  Routine Run(Ref<Character> owner, CharacterList targets) override {
    constexpr float kShortestPause = 0.2f;
    const FightWatch fight;
    if (targets.empty() || !BattleScene::Current()) co_return;
    const Template* effect = LoadHitEffect(effectPath);
    // Only the first target counts; the rest of the list is ignored, and later targets come from
    // the living opponents.
    Ref<Character> target = targets.front();
    // The limit counts hits, the first included: 3 allows the first target and two more. The
    // target is checked again each round because it may have died during the pause since it was
    // chosen.
    for (int hits = 0; hits < maxChains && BattleTargetSelector::IsAlive(target.Get()); ++hits) {
      CauseDamage::DealDamage(owner.Get(), target.Get(), damage, Element());
      const float effectTime = ShowHitEffect(effect, target.Get());
      // A survivor ends the chain.
      if (target->IsAlive()) co_return;
      // Looked up after the kill, so the one just killed is no longer among the candidates.
      const CharacterList next = BattleTargetSelector::GetAliveOpponents(owner.Get(), BattleScene::Current(), false);
      if (next.empty()) co_return;
      // The upper bound is left out of the range: three opponents give an index of 0 to 2.
      target = next[size_t(Random::Range(0, int(next.size())))];
      // Waits until the effect is over, but at least 0.2 seconds, which also covers hits without
      // an effect.
      co_await Seconds(std::max(effectTime, kShortestPause));
      if (fight.IsOver()) co_return;
    }
  }

  DamageExpression damage{"100%MagicAttack"};
  std::string effectPath;
  int maxChains = 20;
};

// --- Hits with conditions

class CauseDamageNoCrit final : public CauseDamage {
  bool CanCrit() const override { return false; }
};

class CauseDamageIfMaxHpHigher final : public SkillAction {
  void SetParam(std::string_view param) override {
    const ParamFields fields(param);
    damage = fields.Trimmed(0);
    // The second field is added to the first, not used in its place.
    againstWeaker = damage + fields.Trimmed(1);
  }
  void Execute(Character* owner, const CharacterList& targets) override {
    for (Character* target : Living(targets)) {
      // Compares the maximum, not current HP. Equal maximums count as not weaker and get the plain
      // damage.
      const bool isWeaker = target->BattleAttributes().MaxHp() < owner->BattleAttributes().MaxHp();
      CauseDamage::DealDamage(owner, target, isWeaker ? againstWeaker : damage, Element());
    }
  }
  DamageExpression damage, againstWeaker;
};

class CauseDamageScaledByLevel final : public SkillAction {
  void SetParam(std::string_view param) override {
    const ParamFields fields(param);
    AttributeKeyUtil::TryParse(fields.Trimmed(0), attributeKey);
    basePercent = fields.NeedFloat(1);
    perLevelPercent = fields.Float(2, 0);
  }
  void Execute(Character* owner, const CharacterList& targets) override {
    // Level 1 gets the base alone. With a base of 100 and 5 for each level, level 11 gives 100 + 5
    // * 10 = 150 percent.
    const int percent = RoundToInt(basePercent + perLevelPercent * float(owner->Data()->Level() - 1));
    // Built as text and read back as an expression, once for all targets, so the hits go the same
    // way as those of the other actions.
    const DamageExpression damage(Format("{0}%{1}", percent, ToName(attributeKey)));
    for (Character* target : Living(targets)) CauseDamage::DealDamage(owner, target, damage, Element());
  }
  AttributeKey attributeKey = {};
  float basePercent = 0, perLevelPercent = 0;
};

class CauseDamageCritIfBuff final : public SkillAction {
  void SetParam(std::string_view param) override {
    const ParamFields fields(param);
    const auto id = EnumFromName<BuffId>(fields.Trimmed(0), EnumMatch::IgnoreCase);
    // Returns before the damage is set, so a parameter that is too short or names no buff leaves
    // the expression empty.
    if (fields.Count() < 2 || !id) return Log::Warning(Format("CauseDamageCritIfBuff 参数格式错误: {0}", param));
    buffId = *id;
    damage = fields[1];
  }
  void Execute(Character* owner, const CharacterList& targets) override {
    // The buff is looked for on the owner, not on the target. It only permits a critical hit and
    // doesn't force one.
    for (Character* target : Living(targets))
      CauseDamage::DealDamage(owner, target, damage, Element(), owner->GetBuffController().HasBuff(buffId));
  }
  BuffId buffId = {};
  DamageExpression damage;  // none after a broken parameter: nothing is dealt
};

class CauseDamageBonusIfBuff final : public SkillAction {
  void SetParam(std::string_view param) override {
    const ParamFields fields(param);
    const auto id = EnumFromName<BuffId>(fields.Trimmed(0), EnumMatch::IgnoreCase);
    if (fields.Count() < 3 || !id) return Log::Warning(Format("CauseDamageBonusIfBuff 参数格式错误: {0}", param));
    buffId = *id;
    damage = fields.Trimmed(1);
    withBuff = damage + fields.Trimmed(2);
  }
  void Execute(Character* owner, const CharacterList& targets) override {
    // The owner's buff is looked up before each target, so gaining or losing it during the hits
    // changes the damage for the targets that follow.
    for (Character* target : Living(targets))
      CauseDamage::DealDamage(owner, target, owner->GetBuffController().HasBuff(buffId) ? withBuff : damage, Element());
  }
  BuffId buffId = {};
  DamageExpression damage, withBuff;
};

// With the caster's element instead of the skill's, and harder on those that bear its demon mark.
class CauseDamageOwnerElement final : public SkillAction {
  void SetParam(std::string_view param) override {
    const ParamFields fields(param);
    damage = fields.Trimmed(0);
    // Without a readable factor onMarked stays empty, and Execute then neither looks for marks nor
    // uses them up.
    if (const auto factor = ParseFloat(fields[1])) onMarked = damage * *factor;
  }
  void Execute(Character* owner, const CharacterList& targets) override {
    for (Character* target : Living(targets)) {
      // Holds on to the mark during the hit, so that it still exists for the removal below even if
      // the hit itself takes it off the target.
      const Shared<buff::DemonMark> mark(onMarked ? buff::DemonMark::FindMark(owner, target) : nullptr);
      CauseDamage::DealDamage(owner, target, mark ? *onMarked : damage, owner->Data()->GetElement());
      // The mark is spent by the hit it strengthened.
      target->GetBuffController().RemoveBuff(mark.Get());
    }
  }
  DamageExpression damage;
  std::optional<DamageExpression> onMarked;
};

// --- Hits that heal or cost HP

class CauseDamageLifesteal final : public SkillAction {
  void SetParam(std::string_view param) override {
    const ParamFields fields(param);
    // The percentage is the last field and the damage is all text before the last comma, so the
    // damage itself may contain commas.
    percent = fields.NeedPercent(fields.Count() - 1);
    damage = param.substr(0, param.rfind(','));
  }
  void Execute(Character* owner, const CharacterList& targets) override {
    // Wider than int, because the sum over all targets is multiplied by the percentage before the
    // division.
    int64_t total = 0;
    for (Character* target : Living(targets)) total += CauseDamage::DealDamage(owner, target, damage, Element());
    // Healed once for all hits together: 300 and 200 dealt at 30 percent heal 150.
    const int healed = RoundToInt(float(total * percent) / 100);
    // The owner may have died during its own attack, so its life is checked after the hits.
    if (owner->IsAlive() && healed > 0) HealUtil::HealTarget(owner, healed);
  }
  DamageExpression damage;
  int percent = 0;
};

// Hits the other side and heals its own.
class CauseDamageOrHeal final : public SkillAction {
  void SetParam(std::string_view param) override {
    const ParamFields fields(param);
    damage = fields[0];
    // With a single field, the same text serves for both damage and healing.
    healAmount = fields[fields.Count() > 1 ? 1 : 0];
  }
  void Execute(Character* owner, const CharacterList& targets) override {
    for (Character* target : Living(targets)) {
      // Sides are compared with the owner's, so the action works the same for casters on either
      // side.
      if (target->IsAlly() == owner->IsAlly())
        Heal(owner, target);
      else
        CauseDamage::DealDamage(owner, target, damage, Element());
    }
  }
  void Heal(Character* owner, Character* target) const {
    // The element bonus comes before the boost, and an amount of 0 or less ends here without a
    // heal. ApplyBoost also sets isCrit, which is then passed on with the heal.
    const int amount = HealUtil::ApplyElementBonus(owner, HealUtil::ResolveAmount(owner, healAmount), Element());
    if (amount <= 0) return;
    bool isCrit;
    const int boosted = HealUtil::ApplyBoost(owner, amount, isCrit);
    HealUtil::HealTarget(target, boosted, isCrit, owner);
  }
  DamageExpression damage;
  std::string healAmount;
};

// The caster pays with its own HP first, and what it lost is dealt as well.
class CauseDamageBySacrifice final : public SkillAction {
  void SetParam(std::string_view param) override {
    const ParamFields fields(param);
    costPercent = fields.NeedPercent(0);
    expression = fields.Trimmed(1);
    lossMultiplier = fields.Float(2, 1);
    isReality = fields.Trimmed(3) == "1";
  }
  void Execute(Character* owner, const CharacterList& targets) override {
    // Checked before the sacrifice, so a dead owner or an empty list costs no HP.
    if (!owner->IsAlive() || targets.empty()) return;
    // Paid before the expression is computed, which therefore sees the owner after its loss. With
    // 200 HP lost, a multiplier of 1.5 and 120 from attributes, the hit is 300 + 120 = 420.
    const float fromLoss = lossMultiplier * float(SelfSacrifice::ApplySacrifice(owner, costPercent));
    int fromAttributes = 0;
    // A reality hit leaves the expression out and deals only what comes from the loss.
    if (!isReality) AttributeExpressionUtil::TryCompute(owner, expression, fromAttributes);
    const int amount = RoundToInt(fromLoss + float(fromAttributes));
    if (amount <= 0) return;
    const DamageInfo hit = isReality ? DamageInfo::OfReality(owner, amount)
                                     : DamageInfo{.Attacker = owner,
                                                  .BaseDamage = amount,
                                                  .Element = Element(),
                                                  .IsAttributeAttack = ElementUtil::IsRestrainable(Element())};
    // All targets take the same prepared hit; the amount is neither divided among them nor
    // computed again.
    for (Character* target : Living(targets)) target->TakeDamage(hit);
  }
  std::string expression;
  int costPercent = 0;
  float lossMultiplier = 1;
  bool isReality = false;
};

// VolleyAction is not in the list: its CountVolleys is pure virtual, so no object of it can be
// made.
void RegisterDamageActions() {
  SkillActionRegistry::Register<CauseDamage, CauseDamageByChance, CauseDamageLifesteal, CauseDamageIfMaxHpHigher,
                                CauseDamageByHpTimes, CauseDamageChainOnKill, CauseDamageScaledByLevel,
                                CauseDamageCritIfBuff, CauseDamageOrHeal, CauseDamageBySacrifice,
                                CauseDamageBonusIfBuff, CauseDamageNoCrit, CauseDamageOwnerElement,
                                CauseDamageRandomElement>();
}

}  // namespace sixfold::action
