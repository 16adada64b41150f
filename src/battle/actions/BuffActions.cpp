/*
 * Turns the text parameters of skills into buffs, shields, elemental statuses and attribute
 * changes. SetParam fills the fields that Execute reads later. The conditional buff actions share
 * the loop of BuffAction::Execute and override IsMeantFor to choose receivers, while those for the
 * caster override Execute and ignore the target list. Changes go through the BuffController of
 * whoever receives them; OverrideAttribute also writes the attribute itself. Names that can't be
 * recognised are logged by the status, removal and attribute actions.
 */
#include "battle/actions/BuffActions.h"

#include "battle/AttributeExpressionUtil.h"
#include "battle/BattleScene.h"
#include "battle/BattleTargetSelector.h"
#include "battle/ElementUtil.h"
#include "battle/ParamFields.h"
#include "battle/buffs/Shields.h"
#include "battle/buffs/StatusBuff.h"
#include "engine/core/Log.h"
#include "engine/platform/Random.h"

namespace sixfold::action {
namespace {

bool IsNight() {
  const BattleScene* scene = BattleScene::Current();
  return scene && scene->IsNightBattle();
}

// An empty part is found at position 0 of every text, even an empty one, so an empty filter lets
// all characters through.
bool ContainsIgnoreCase(std::string_view text, std::string_view part) {
  for (size_t at = 0; at + part.size() <= text.size(); ++at)
    if (EqualsIgnoreCase(text.substr(at, part.size()), part)) return true;
  return false;
}

}  // namespace

// --- Buffs

void BuffAction::SetParam(std::string_view param) { ReadBuff(ParamFields(param), 0); }

// Reads three fields in a row: buff, duration and the buff's own parameter. Actions with a
// condition in field 0 start at 1, so "30,Taunt,2,x" read by AddBuffByChance is a chance of 30 and
// then Taunt for 2 rounds.
void BuffAction::ReadBuff(const ParamFields& fields, int first) {
  buffId = fields.NeedName<BuffId>(first);
  duration = fields.NeedInt(first + 1);
  buffParam = fields[first + 2];
}

void BuffAction::Give(Character* receiver, Character* source) const {
  receiver->GetBuffController().AddBuff(buffId, receiver, source, duration, buffParam);
}

// IsMeantFor is asked once for each living target, right before the buff is given. Overrides may
// therefore roll dice or show a text in it.
void BuffAction::Execute(Character* owner, const CharacterList& targets) {
  for (Character* target : Living(targets))
    if (IsMeantFor(target)) Give(target, owner);
}

class AddBuff final : public BuffAction {
  void SetParam(std::string_view param) override {
    const ParamFields fields(param);
    ReadBuff(fields, 0);
    idFilter = fields[3];
  }
  bool IsMeantFor(Character* target) override { return ContainsIgnoreCase(target->Data()->CharacterId(), idFilter); }
  std::string idFilter;  // part of the character's id
};

// A shield buff whose points are used up does not count, so its bearer can still receive the buff.
// One shield with points left among several is enough to refuse it.
bool AddBuffNoShield::HasShield(const Character* target) {
  if (!target) return false;
  const auto shields = target->GetBuffController().GetBuffsByType<buff::AddShield>();
  return std::ranges::any_of(shields, [](const auto& shield) { return shield->ShieldAmount() > 0; });
}

class AddBuffByChance final : public BuffAction {
  void SetParam(std::string_view param) override {
    const ParamFields fields(param);
    chancePercent = fields.NeedInt(0);
    ReadBuff(fields, 1);
  }
  // Each target gets a roll of its own: with a chance of 30, the rolls 0 to 29 pass.
  bool IsMeantFor(Character*) override { return Random::Range(0, 100) < chancePercent; }
  int chancePercent = 100;
};

class AddBuffByElement final : public BuffAction {
  void SetParam(std::string_view param) override {
    const ParamFields fields(param);
    requiredElement = fields.NeedName<ElementType>(0, EnumMatch::IgnoreCase);
    ReadBuff(fields, 1);
  }
  bool IsMeantFor(Character* target) override { return target->Data()->GetElement() == requiredElement; }
  ElementType requiredElement = {};
};

class AddBuffExcludeElement final : public BuffAction {
  void SetParam(std::string_view param) override {
    const ParamFields fields(param);
    excludedElement = fields.NeedName<ElementType>(0, EnumMatch::IgnoreCase);
    ReadBuff(fields, 1);
  }
  // Has a visible effect besides its answer: an excluded target shows the tip, so a second call
  // for the same target would show it twice.
  bool IsMeantFor(Character* target) override {
    if (target->Data()->GetElement() != excludedElement) return true;
    BuffController::ShowTipText(target, "免疫");
    return false;
  }
  ElementType excludedElement = {};
};

// The caster is both receiver and source, and the targets play no part. The parameter is read by
// BuffAction, with the buff in field 0.
class AddBuffToSelf : public BuffAction {
 public:
  void Execute(Character* owner, const CharacterList&) override {
    if (owner->IsAlive()) Give(owner, owner);
  }
};

class AddBuffToSelfAtNight final : public AddBuffToSelf {
  void Execute(Character* owner, const CharacterList& targets) override {
    // Without a current scene IsNight is false, and nothing is given.
    if (IsNight()) AddBuffToSelf::Execute(owner, targets);
  }
};

// Gives the owner a permanent buff without a source. Night is checked when the action runs; this
// class does nothing to take the buff off again.
class NightKin final : public SkillAction {
  // Only a wholly empty parameter is replaced by 8%; other text goes to the buff unchanged.
  void SetParam(std::string_view param) override { buffParam = param.empty() ? "8%" : param; }
  void Execute(Character* owner, const CharacterList&) override {
    if (!IsNight() || !owner->IsAlive()) return;
    owner->GetBuffController().AddBuff(BuffId::NightEmpowered, owner, nullptr, Buff::kPermanent, buffParam);
  }
  std::string buffParam;
};

// --- Shields worth a part of the caster's attributes

class AddShieldByAttribute : public SkillAction {
 public:
  void Execute(Character* owner, const CharacterList& targets) override {
    GiveShields(owner, targets, "AddShieldByAttribute");
  }

 protected:
  void SetParam(std::string_view param) override {
    const ParamFields fields(param);
    expression = fields[0];
    duration = fields.Int(1, duration);
  }
  // The amount is computed once from the owner, so all receivers get the same shield. It travels
  // as text because the buff takes its parameter that way: 120 becomes "120". The name is passed
  // in so that a warning names the action that was really used.
  void GiveShields(Character* owner, const CharacterList& receivers, std::string_view name) const {
    int amount = 0;
    // A shield of 0 or less is treated like an expression that can't be computed: a warning, and
    // no buff for anyone.
    if (!AttributeExpressionUtil::TryCompute(owner, expression, amount) || amount <= 0)
      return Log::Warning(Format("{0} 护盾值结算失败: {1}", name, expression));
    for (Character* receiver : Living(receivers))
      receiver->GetBuffController().AddBuff(BuffId::AddShield, receiver, owner, duration, ToText(amount));
  }

 private:
  std::string expression;
  int duration = 3;
};

class AddShieldToSelfByAttribute final : public AddShieldByAttribute {
  void Execute(Character* owner, const CharacterList&) override {
    // The owner takes the place of the target list, and the rest is left to the base class.
    if (owner->IsAlive()) GiveShields(owner, {owner}, "AddShieldToSelfByAttribute");
  }
};

// --- Elemental statuses

class ApplyStatus final : public SkillAction {
  // Three outcomes: a known name sets the element, an empty text leaves both fields empty and
  // means the skill's own element, and other text is kept for the warning.
  void SetParam(std::string_view param) override {
    named = EnumFromName<ElementType>(Trim(param), EnumMatch::IgnoreCase);
    if (!named) unknownName = Trim(param);
  }
  void Execute(Character* owner, const CharacterList& targets) override {
    // Must come before value_or below, or a misspelt name would silently apply the skill's own
    // element.
    if (!unknownName.empty()) return Log::Warning(Format("ApplyStatus 无法识别的元素: {0}", unknownName));
    const ElementType element = named.value_or(Element());
    if (!ElementUtil::IsRestrainable(element))
      return Log::Warning("ApplyStatus 缺少有效的元素（物理/真实无相克体系异常）");
    for (Character* target : Living(targets)) target->GetBuffController().TryApplyStatus(element, owner, target);
  }
  std::optional<ElementType> named;  // none: the skill's own
  std::string unknownName;
};

// Several stacks at once, up to a number that the target may have.
class ApplyStatusStacks : public SkillAction {
 public:
  void Execute(Character* owner, const CharacterList& targets) override {
    if (!ElementUtil::IsRestrainable(statusElement))
      return Log::Warning(Format("{0} 缺少有效的元素（物理/真实无相克体系异常）", Name()));
    for (Character* target : Living(targets)) {
      BuffController& buffs = target->GetBuffController();
      const StatusBuff* status = buffs.FindStatus(statusElement);
      // Room is what the target still lacks. With maxLayer 5, 3 stacks present and 4 to give, room
      // is 2 and two are applied; with maxLayer 0 all 4 are. At or above the limit, room is 0 or
      // negative and the loop doesn't start.
      const int room = maxLayer > 0 ? maxLayer - (status ? status->StackCount() : 0) : stacks;
      // Life is checked before each stack, so a target that dies between two of them gets no more.
      for (int left = std::min(stacks, room); left > 0 && target->IsAlive(); --left)
        buffs.TryApplyStatus(statusElement, owner, target);
    }
  }

 protected:
  void SetParam(std::string_view param) override {
    const ParamFields fields(param);
    const auto element = EnumFromName<ElementType>(fields.Trimmed(0), EnumMatch::IgnoreCase);
    if (!element) Log::Warning(Format("{0} 无法识别的元素: {1}", Name(), fields[0]));
    statusElement = element.value_or(ElementType::None);
    stacks = fields.Int(1, stacks);
    maxLayer = fields.Int(2, maxLayer);
  }
  // Lets the shared code name the derived action in its warnings.
  virtual std::string_view Name() const { return "ApplyStatusStacks"; }

 private:
  ElementType statusElement = ElementType::None;
  int stacks = 1, maxLayer = 0;  // 0: as many as they like
};

class ApplyStatusToEnemies final : public ApplyStatusStacks {
  // Replaces the given targets with the living opponents, then uses the stacking rules of the base
  // class. A dead owner applies nothing.
  void Execute(Character* owner, const CharacterList&) override {
    const BattleScene* scene = BattleScene::Current();
    if (!scene || !owner->IsAlive()) return;
    ApplyStatusStacks::Execute(owner, BattleTargetSelector::GetAliveOpponents(owner, scene, true));
  }
  std::string_view Name() const override { return "ApplyStatusToEnemies"; }
};

// --- Taking off. The dead are relieved too.

class RemoveBuff final : public SkillAction {
  void SetParam(std::string_view param) override {
    const ParamFields fields(param);
    removeBuffId = EnumFromName<BuffId>(fields.Trimmed(0));
    if (!removeBuffId) Log::Warning(Format("RemoveBuff 参数无法解析: {0}", param));
    onSelf = EqualsIgnoreCase(fields.Trimmed(1), "Self");
  }
  void Execute(Character* owner, const CharacterList& targets) override {
    if (!removeBuffId) return;
    // "Self" replaces the target list with the owner alone.
    for (const Ref<Character>& bearer : onSelf ? CharacterList{owner} : targets) {
      if (!bearer) continue;
      // Walks a list of its own, so taking buffs off the controller doesn't disturb the loop. All
      // buffs with the id go, not just the first.
      for (const BuffList<Buff> all = bearer->GetBuffController().GetAll(); const Shared<Buff>& buff : all)
        if (buff->GetBuffId() == *removeBuffId) bearer->GetBuffController().RemoveBuff(buff.Get());
    }
  }
  std::optional<BuffId> removeBuffId;
  bool onSelf = false;
};

class DispelRandomDebuff final : public SkillAction {
  // Text that is no number counts as 1, and so do 0 and negative numbers.
  void SetParam(std::string_view param) override { count = std::max(1, ParseInt(param).value_or(1)); }
  void Execute(Character*, const CharacterList& targets) override {
    for (const Ref<Character>& target : targets) {
      if (!target) continue;
      BuffList<Buff> debuffs = target->GetBuffController().GetDebuffs();
      // Shuffling and then cutting the list picks without repeats: of 5 debuffs and a count of 2,
      // the first two after the shuffle go. The cut never lengthens the list, which would add
      // empty entries.
      Random::Shuffle(debuffs);
      debuffs.resize(std::min(debuffs.size(), size_t(count)));
      for (const Shared<Buff>& debuff : debuffs) target->GetBuffController().RemoveBuff(debuff.Get());
    }
  }
  int count = 1;
};

// --- Attributes

// The caster takes over an attribute of the first target, whatever changed its own before.
class OverrideAttribute final : public SkillAction {
  void SetParam(std::string_view param) override {
    attributeKey = EnumFromName<AttributeKey>(Trim(param), EnumMatch::IgnoreCase);
    if (!attributeKey) Log::Warning(Format("OverrideAttribute 参数格式错误: {0}", param));
  }
  void Execute(Character* owner, const CharacterList& targets) override {
    if (!attributeKey) return;
    for (const Character* model : Living(targets)) {
      // Read before the owner's modifiers go, so an owner that is its own model copies the
      // modified value. They are removed before the write, so that what the removal takes back
      // can't alter the copied value.
      const int value = model->BattleAttributes().GetAttributeValue(*attributeKey);
      owner->GetBuffController().RemoveAttributeModifiers(*attributeKey);
      // Returns from inside the loop: only the first living target serves as the model, and
      // without one the owner keeps its attribute and modifiers.
      return owner->BattleAttributes().SetAttributeValue(*attributeKey, value);
    }
  }
  std::optional<AttributeKey> attributeKey;
};

// BuffAction is not in the list, as it serves here as the base of other actions.
void RegisterBuffActions() {
  SkillActionRegistry::Register<AddBuff, AddBuffToSelf, AddBuffNoShield, AddBuffByChance, AddBuffExcludeElement,
                                AddBuffToSelfAtNight, AddBuffByElement, NightKin, AddShieldByAttribute,
                                AddShieldToSelfByAttribute, ApplyStatus, ApplyStatusStacks, ApplyStatusToEnemies,
                                RemoveBuff, DispelRandomDebuff, OverrideAttribute>();
}

}  // namespace sixfold::action
