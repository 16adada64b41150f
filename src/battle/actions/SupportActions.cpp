/*
 * Runs the skill steps that heal, revive, move SP, pay with HP, summon or cast further skills.
 * Each configurable class reads its parameter into fields in SetParam and uses them in Execute, or
 * in Run where it has to wait. Heals work out a base amount first and then boost it separately for
 * each receiver. HP is paid through TakeDamage, like a blow without an attacker. The actions can
 * be created by type only after RegisterSupportActions has run.
 */
#include "battle/actions/SupportActions.h"

#include <algorithm>

#include "battle/Ally.h"
#include "battle/BattleScene.h"
#include "battle/BattleTargetSelector.h"
#include "battle/FightWatch.h"
#include "battle/HealUtil.h"
#include "battle/KinUtil.h"
#include "battle/ParamFields.h"
#include "battle/SpUtil.h"
#include "battle/actions/DamageActions.h"
#include "battle/buffs/StatusBuff.h"
#include "battle_ui/CelBattle.h"
#include "collection/TrinketBattleSystem.h"
#include "data/ConfigManager.h"
#include "engine/platform/Guid.h"
#include "engine/platform/Random.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"

namespace sixfold::action {

// The inherited Execute is empty, so this step only contributes its delay.
class Pass final : public SkillAction {};

// --- Skills within a skill. Of those only the actions count: no SP, no cut-in, no targets of their own.

class SubSkillAction : public SkillAction {
 protected:
  // The parameters are taken by value so that they live in the coroutine's frame while it waits.
  Routine Cast(Ref<Character> owner, CharacterList targets, std::string subSkillId) {
    constexpr int kMaxDepth = 8;  // they may cast each other
    // An action of an ordinary skill has depth 0 and each nested one has 1 more. A skill that
    // casts itself thus runs eight casts deep, and the ninth is refused.
    if (depth == kMaxDepth) {
      Log::Warning(Format("子技能 {0} 嵌套过深，已停止", subSkillId));
      co_return;
    }
    const Shared<Skill> skill = Skill::Create(owner.Get(), subSkillId);
    for (const Shared<SkillAction>& action : skill->SkillActions()) {
      // Both settings must be made before PlayActions starts, since the actions read them while
      // they run.
      action->SetSkillId({});
      if (auto* inner = dynamic_cast<SubSkillAction*>(action.Get())) inner->depth = depth + 1;
    }
    co_await skill->PlayActions(std::move(targets));
  }

 private:
  int depth = 0;
};

class CastSkill final : public SubSkillAction {
  void SetParam(std::string_view param) override { subSkillId = param; }
  Routine Run(Ref<Character> owner, CharacterList targets) override {
    if (Trim(subSkillId).empty())
      Log::Warning("CastSkill 缺少子技能Id参数");
    else if (!ConfigManager::FindSkillConfig(subSkillId))
      Log::Warning(Format("CastSkill 未找到子技能配置: {0}", subSkillId));
    else
      co_await Cast(owner, std::move(targets), subSkillId);
  }
  std::string subSkillId;
};

// Each time on one of the targets, or on any opponent: thus a skill for oneself or one's side can hurt as well.
class CastSkillRandomTarget final : public SubSkillAction {
  // The fields are sub-skill, number of casts and "Opponents". A count below 1 becomes 1, so there
  // is at least one attempt.
  void SetParam(std::string_view param) override {
    const ParamFields fields(param);
    subSkillId = fields.Trimmed(0);
    times = std::max(1, fields.Int(1, times));
    onOpponents = EqualsIgnoreCase(fields.Trimmed(2), "Opponents");
  }
  Routine Run(Ref<Character> owner, CharacterList targets) override {
    constexpr float kPause = 0.25f;
    if (!ConfigManager::FindSkillConfig(subSkillId)) {
      Log::Warning(Format("CastSkillRandomTarget 未找到子技能配置: {0}", subSkillId));
      co_return;
    }
    const FightWatch fight;
    // The opponents are looked up once, before the first cast, and replace the targets given. Any
    // that join later are not in the draw.
    if (onOpponents) targets = BattleTargetSelector::GetAliveOpponents(owner.Get(), BattleScene::Current(), true);
    for (int left = times; left > 0; --left) {
      // Gathered anew for each cast, as an earlier one may have killed somebody. The survivors all
      // stay in the draw, so the same target can be picked again.
      CharacterList standing;
      std::ranges::copy(Living(targets), std::back_inserter(standing));
      if (standing.empty()) co_return;
      const Ref<Character> target = standing[size_t(Random::Range(0, int(standing.size())))];
      co_await Cast(owner, {target}, subSkillId);
      // The pause lies between casts only: three casts take two pauses, 0.5 seconds in all. The
      // fight can end during a cast or a pause, hence the check before the next cast.
      if (left > 1) co_await Seconds(kPause);
      if (fight.IsOver()) co_return;
    }
  }
  std::string subSkillId;
  int times = 1;
  bool onOpponents = false;
};

// --- SP. An amount of 0 or less fills it up.

namespace {

// With 30 of 100 SP, an amount of 20 asks for 20 and an amount of -1 for the missing 70.
void Charge(Character* target, int amount) {
  const CharacterAttributes& battle = target->BattleAttributes();
  SpUtil::GainSp(target, amount > 0 ? amount : battle.MaxSp() - battle.Sp());
}

}  // namespace

class ChargeSp final : public SkillAction {
  void SetParam(std::string_view param) override {
    const ParamFields fields(param);
    chargeAmount = fields.Int(0, chargeAmount);
    nightChargeAmount = fields.Int(1, nightChargeAmount);
  }
  void Execute(Character* owner, const CharacterList&) override {
    const BattleScene* scene = BattleScene::Current();
    const bool isNight = scene && scene->IsNightBattle();
    // A night amount of 0 or less counts as not given: the ordinary amount applies then, instead
    // of a full charge.
    Charge(owner, nightChargeAmount > 0 && isNight ? nightChargeAmount : chargeAmount);
  }
  int chargeAmount = -1, nightChargeAmount = -1;
};

class ChargeSpTargets final : public SkillAction {
  // An unreadable text leaves -1 and so means a full charge, whereas in DrainSp it means an amount
  // of 0.
  void SetParam(std::string_view param) override { chargeAmount = ParseInt(param).value_or(chargeAmount); }
  void Execute(Character*, const CharacterList& targets) override {
    for (Character* target : Living(targets)) Charge(target, chargeAmount);
  }
  int chargeAmount = -1;
};

class DrainSp final : public SkillAction {
  void SetParam(std::string_view param) override { amount = ParseInt(param).value_or(0); }
  void Execute(Character*, const CharacterList& targets) override {
    for (const Ref<Character>& target : targets) SpUtil::LoseSp(target.Get(), amount);
  }
  int amount = 0;
};

// What the receiver has no room for is lost.
class TransferSp final : public SkillAction {
  void Execute(Character* owner, const CharacterList& targets) override {
    // Read once, before anything moves, so that the same amount is given and taken. Only the first
    // living target other than the caster receives it. If there is none, the caster keeps its SP.
    const int sp = owner->BattleAttributes().Sp();
    for (Character* target : Living(targets)) {
      if (target == owner) continue;
      SpUtil::GainSp(target, sp);
      SpUtil::LoseSp(owner, sp);
      return;
    }
  }
};

// --- Paying with HP

int SelfSacrifice::ApplySacrifice(Character* owner, int percent) {
  if (!owner || !owner->IsAlive()) return 0;
  const CharacterAttributes& battle = owner->BattleAttributes();
  const int before = battle.Hp();
  // With 200 maximum HP, 30% costs 60, but a fighter with 41 HP pays only 40. At 1 HP the limit is
  // 0 and nothing is paid. The product is formed in 64 bits so that it can't overflow.
  const int cost = std::min(RoundToInt(float(int64_t(percent) * battle.MaxHp()) / 100), before - 1);
  if (cost <= 0) return 0;
  owner->TakeDamage(DamageInfo::OfReality(nullptr, cost));
  // Measured from the HP instead of returning the cost, so the result stays right if TakeDamage
  // takes off less than was asked.
  return std::max(0, before - battle.Hp());
}

void SelfSacrifice::SetParam(std::string_view param) { percent = ParamFields(param).NeedPercent(0); }
void SelfSacrifice::Execute(Character* owner, const CharacterList&) { ApplySacrifice(owner, percent); }

// As much as it can pay for, and no more than it needs.
class SacrificeHpForSp final : public SkillAction {
  // The number is the percentage of maximum HP that one point of SP costs. Zero, negative or
  // unreadable values keep the default of 1.
  void SetParam(std::string_view param) override {
    const float percent = ParseFloat(param).value_or(0);
    if (percent > 0) hpPercentPerSp = percent;
  }
  void Execute(Character* owner, const CharacterList&) override {
    if (!owner->IsAlive()) return;
    const CharacterAttributes& battle = owner->BattleAttributes();
    const int toSpare = battle.Hp() - 1;
    const float costPerPoint = hpPercentPerSp * float(battle.MaxHp()) / 100;
    // Guards the division below, for instance when maximum HP is 0.
    if (costPerPoint <= 0) return;
    // With 500 maximum HP and 1%, a point costs 5 HP. At 43 HP, 42 can be spared, which buys 8
    // points for 40 HP, or fewer if less SP is missing.
    const int gain = std::min(battle.MaxSp() - battle.Sp(), FloorToInt(float(toSpare) / costPerPoint));
    if (gain <= 0) return;
    // Since the gain was rounded down, the cost exceeds what can be spared only through float
    // error. The limit catches that, so that the payment itself can't ask for the last HP.
    owner->TakeDamage(DamageInfo::OfReality(nullptr, std::min(CeilToInt(costPerPoint * float(gain)), toSpare)));
    SpUtil::GainSp(owner, gain);
  }
  float hpPercentPerSp = 1;
};

// --- Healing. Each target has its own chance of a critical heal.

class Heal : public SkillAction {
 public:
  void Execute(Character* owner, const CharacterList& targets) override { HealEach(owner, targets); }

 protected:
  void SetParam(std::string_view param) override { amountParam = param; }
  int BaseAmount(const Character* owner) const {
    return HealUtil::ApplyElementBonus(owner, HealUtil::ResolveAmount(owner, amountParam), Element());
  }
  void HealEach(Character* owner, const CharacterList& targets) const {
    // Computed before the first heal and used for all targets, so a caster who heals itself on the
    // way doesn't change what the others get.
    const int base = BaseAmount(owner);
    for (Character* target : Living(targets)) HealOne(owner, target, base);
  }
  static void HealOne(Character* owner, Character* target, int base) {
    // Checked before the boost, so that an empty heal makes no roll for a critical one.
    if (base <= 0) return;
    bool isCrit;
    const int amount = HealUtil::ApplyBoost(owner, base, isCrit);
    HealUtil::HealTarget(target, amount, isCrit, owner);
  }
  std::string amountParam;
};

class HealAllies final : public Heal {
  // Ignores the skill's targets and takes the caster's living side at this moment.
  void Execute(Character* owner, const CharacterList&) override {
    if (const BattleScene* scene = BattleScene::Current())
      HealEach(owner, BattleTargetSelector::GetAliveAllies(owner, scene));
  }
};

// By what each receiver has, not the caster.
class HealByTarget final : public Heal {
  void Execute(Character* owner, const CharacterList& targets) override {
    // The amount text is resolved against the receiver and gets no element bonus, but the boost
    // and the critical roll remain the caster's.
    for (Character* target : Living(targets)) HealOne(owner, target, HealUtil::ResolveAmount(target, amountParam));
  }
};

// What the caster has no room for shields it.
class HealSelfOverflowShield final : public Heal {
  void SetParam(std::string_view param) override {
    const ParamFields fields(param);
    amountParam = fields.Trimmed(0);
    shieldDuration = fields.Int(1, shieldDuration);
  }
  void Execute(Character* owner, const CharacterList&) override {
    constexpr std::string_view kWithOwnEffect = "JeanneDivineBlessing";
    const int base = BaseAmount(owner);
    if (!owner->IsAlive() || base <= 0) return;
    bool isCrit;
    const int amount = HealUtil::ApplyBoost(owner, base, isCrit);
    const CharacterAttributes& battle = owner->BattleAttributes();
    // Has to be computed before the heal, because `battle` refers to the live attributes. A heal
    // of 80 at 450 of 500 HP has room for 50, so 30 go into the shield.
    const int overflow = amount - (battle.MaxHp() - battle.Hp());
    HealUtil::HealTarget(owner, amount, isCrit);
    if (overflow <= 0) return;
    owner->GetBuffController().AddBuff(BuffId::AddShield, owner, owner, shieldDuration, ToText(overflow),
                                       SkillId() != kWithOwnEffect);
  }
  int shieldDuration = 3;
};

// --- Reviving

namespace {

// Only an ally with a cell in the battle panel is announced. For anyone else this returns without
// showing anything.
void AnnounceRevival(Character* revived) {
  const Ally* ally = revived->AsAlly();
  CelBattle* cell = ally ? ally->FindCell() : nullptr;
  if (!cell) return;
  cell->RefreshStatus();
  UIManager::ShowFloatingText(cell->GetNode().WorldPosition(), "复活", Vec2{0, 50});
}

}  // namespace

class ReviveAlly final : public SkillAction {
  void SetParam(std::string_view param) override {
    // A text of 30 gives 0.3, and 250 is limited to 1. An unreadable text keeps the default of
    // half.
    if (const auto percent = ParseInt(param)) hpPercent = std::clamp(float(*percent) / 100, 0.0f, 1.0f);
  }
  void Execute(Character*, const CharacterList& targets) override {
    // Only an empty list brings up this message. Targets that can't be revived are skipped
    // silently below.
    if (targets.empty()) return UIManager::TellMe("没有可复活的目标");
    for (const Ref<Character>& target : targets) {
      if (!BattleTargetSelector::IsDeadReviveTarget(target.Get())) continue;
      target->Revive(hpPercent);
      AnnounceRevival(target.Get());
    }
  }
  float hpPercent = 0.5f;
};

// Then heals everybody, those just revived included.
class ReviveAllies final : public Heal {
  void Execute(Character* owner, const CharacterList&) override {
    const BattleScene* scene = BattleScene::Current();
    const int base = BaseAmount(owner);
    if (!scene || base <= 0) return;
    // The fallen are revived first, and the living are looked up only after that. Someone just
    // revived is therefore among them and is healed on top, with a critical roll of its own.
    for (const Ref<Character>& fallen : BattleTargetSelector::GetDeadAllies(owner, scene)) {
      bool isCrit;
      fallen->ReviveWithFlatHp(HealUtil::ApplyBoost(owner, base, isCrit));
      // Reports the HP the fighter has now, not the boosted amount, which may be more than it can
      // hold.
      TrinketBattleSystem::OnHealDealt(owner, fallen.Get(), fallen->BattleAttributes().Hp());
      AnnounceRevival(fallen.Get());
    }
    HealEach(owner, BattleTargetSelector::GetAliveAllies(owner, scene));
  }
};

// --- Summoning: a copy of the caster, or another character

class Summon final : public SkillAction {
  // Takes "copy" or nothing for a copy, or "character" with id, level and optionally HP per level.
  // Any other text, also "character" with fewer than three fields, logs a warning and leaves
  // characterId empty, which makes it a copy as well.
  void SetParam(std::string_view param) override {
    const ParamFields fields(param);
    const std::string_view mode = fields.Trimmed(0);
    if (EqualsIgnoreCase(mode, "character") && fields.Count() >= 3) {
      characterId = fields.Trimmed(1);
      levelParam = fields.Trimmed(2);
      if (fields.Count() > 3 && !ParseInt(fields[3]))
        Log::Warning(Format("Summon 每级生命参数格式错误: {0}", fields[3]));
      hpPerLevel = fields.Int(3, 0);
    } else if (!Trim(param).empty() && !EqualsIgnoreCase(Trim(param), "copy")) {
      Log::Warning(Format("Summon 参数格式错误: {0}", param));
    }
  }

  void Execute(Character* owner, const CharacterList&) override {
    BattleScene* scene = BattleScene::Current();
    if (!scene) return;
    const std::shared_ptr<CharacterData> data = characterId.empty() ? CopyOf(*owner->Data()) : Create(*owner->Data());
    // Comes after CopyOf or Create, which set the base attributes. SP is cleared in both sets only
    // after this, so that a copy of a fully charged caster still starts with none.
    data->CalcBattleAttributes();
    data->attributes.SetSp(0);
    data->battleAttributes.SetSp(0);
    data->MarkAsSummon();
    // The sound plays only if the scene accepts the summon.
    if (scene->TrySummon(owner, data)) AudioManager::PlayBattleSummonSound();
  }

  // The caster's attributes as they stand in battle become the copy's base values. A new Guid
  // keeps the two apart.
  static std::shared_ptr<CharacterData> CopyOf(const CharacterData& caster) {
    auto copy = CharacterData::Create(caster.CharacterId(), caster.Level(), Guid::New());
    copy->attributes.BakeSnapshotFrom(caster.BattleAttributes());
    copy->SetBaseSkills(caster.SkillIds());
    if (!caster.AppliedSkinId().empty()) copy->ApplySkinVisual();
    return copy;
  }

  std::shared_ptr<CharacterData> Create(const CharacterData& caster) const {
    const int level = ResolveLevel(caster.Level());
    auto summon = CharacterData::Create(characterId, level, Guid::New());
    if (hpPerLevel > 0) {
      // Level 20 with 150 per level has 3000 HP. A product too large for an int is capped instead
      // of wrapping around. HP must be set as well, or it would stay at its value from before the
      // new maximum.
      summon->attributes.SetMaxHp(std::max(1, MultiplySaturated(level, hpPerLevel)));
      summon->attributes.SetHp(summon->attributes.MaxHp());
    }
    return summon;
  }

  // A number below 1 becomes 1. An unreadable level is reported and replaced by the caster's.
  int ResolveLevel(int casterLevel) const {
    if (EqualsIgnoreCase(levelParam, "selfLevel")) return casterLevel;
    if (const auto level = ParseInt(levelParam)) return std::max(1, *level);
    Log::Warning(Format("Summon 等级参数格式错误: {0}", levelParam));
    return casterLevel;
  }

  std::string characterId, levelParam;  // none: a copy
  int hpPerLevel = 0;
};

// --- Others

class GrantExtraActionOnce final : public SkillAction {
  void Execute(Character* owner, const CharacterList&) override {
    // Raised before the scene is asked, so that the scene finds the new count. It is raised even
    // if there is no scene.
    owner->Data()->AddBonusActionCount(1);
    if (BattleScene* scene = BattleScene::Current()) scene->TryGrantExtraAction(owner);
  }
};

// A part of each target's HP, and its fire with it.
class FireBurst final : public SkillAction {
  void Execute(Character* owner, const CharacterList& targets) override {
    constexpr int kPercent = 30, kPercentOfBosses = 10;
    for (Character* target : Living(targets)) {
      const int percent = target->Data()->IsBoss() ? kPercentOfBosses : kPercent;
      // With 900 maximum HP this is 270, or 90 for a boss. Very small fighters still lose at least
      // 1.
      const int amount = std::max(1, Saturate(int64_t(target->BattleAttributes().MaxHp()) * percent / 100));
      BuffController::ShowTipText(target, "爆发", ElementType::Fire);
      target->TakeDamage({.Attacker = owner,
                          .BaseDamage = amount,
                          .Element = ElementType::Fire,
                          .IgnoreDefense = true,
                          .CanCrit = false});
      // Only after the damage, so the fire status is still there while the blow is taken.
      target->GetBuffController().RemoveBuff(target->GetBuffController().FindStatus(ElementType::Fire));
    }
  }
};

// Its kin in front give nearly all of their HP for one blow. Without kin it strikes by itself.
class SpiderDetonate final : public SkillAction {
  void SetParam(std::string_view param) override {
    if (Trim(param).empty()) return Log::Warning("SpiderDetonate 参数为空，使用默认参数");
    const ParamFields fields(param);
    kinToken = fields.Trimmed(0);
    if (fields.Count() > 1) fallback = fields.Trimmed(1);
  }
  void Execute(Character* owner, const CharacterList& targets) override {
    const BattleScene* scene = BattleScene::Current();
    if (!scene) return;
    CharacterList kin = BattleTargetSelector::GetAliveAllies(owner, scene);
    // What remains are living allies in the front row whose character id contains the token,
    // without the caster itself, which may stand there too.
    std::erase_if(kin, [&](const Ref<Character>& ally) {
      return ally->Row() != BattleRow::Front || ally->Uid() == owner->Uid() ||
             !KinUtil::ContainsToken(ally->Data()->CharacterId(), kinToken);
    });
    if (kin.empty()) {
      for (Character* target : Living(targets)) CauseDamage::DealDamage(owner, target, fallback, Element());
      return;
    }
    // Kin with 100, 1 and 60 HP pay 99, 0 and 59. Each living target then takes the whole 158, not
    // a share of it. The sum is kept in 64 bits and capped only when dealt.
    int64_t given = 0;
    for (const Ref<Character>& ally : kin) {
      const int before = ally->BattleAttributes().Hp();
      if (before <= 1) continue;
      ally->TakeDamage(DamageInfo::OfReality(nullptr, before - 1));
      given += std::max(0, before - ally->BattleAttributes().Hp());
    }
    // Kin that are present but give nothing end the action here: the fallback is only for a front
    // row without kin.
    if (given <= 0) return;
    for (Character* target : Living(targets)) target->TakeDamage(DamageInfo::OfReality(owner, Saturate(given)));
  }
  std::string kinToken = "Spider";
  DamageExpression fallback{"150%MagicAttack"};
};

// The first call finds each type by its class name, so a class without an enumerator of the same
// name makes value() throw. ReviveAlly differs from its type's name and is therefore registered
// explicitly.
void RegisterSupportActions() {
  SkillActionRegistry::Register<Pass, CastSkill, CastSkillRandomTarget, ChargeSp, ChargeSpTargets, DrainSp, TransferSp,
                                SelfSacrifice, SacrificeHpForSp, Heal, HealAllies, HealByTarget, HealSelfOverflowShield,
                                ReviveAllies, Summon, GrantExtraActionOnce, FireBurst, SpiderDetonate>();
  SkillActionRegistry::Register<ReviveAlly>(SkillActionType::Revive);
}

}  // namespace sixfold::action
