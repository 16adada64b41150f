// What the rear row gives the front: each member to the ally before it, unless its skill says otherwise.
//
// Whenever the front changes, everything is taken back and given anew. Elements that an assist has changed, shields and
// SP that it has given stay.
#include <algorithm>

#include "battle/BattleEvents.h"
#include "battle/BattleScene.h"
#include "battle/HealUtil.h"
#include "battle/ParamFields.h"
#include "battle/SpUtil.h"
#include "battle/actions/SupportActions.h"
#include "battle/buffs/Shields.h"
#include "data/ConfigManager.h"
#include "data/configs/CharacterConfig.h"
#include "engine/platform/Random.h"

namespace sixfold {
namespace {

// High, because these buffs end when RetractAllAssist removes them, not by running out.
constexpr int kAssistBuffDuration = 999;

// Unwraps a parsed value or throws ParamError with the reason, which ApplyAssist logs.
template <class T>
T Need(std::optional<T> value, const char* reason) {
  if (!value) throw ParamError(reason);
  return *value;
}

// Text that parses as a number is taken as the enum's number and is not tried as a name.
template <NamedEnum E>
std::optional<E> ParseExact(std::string_view text) {
  const auto number = ParseInt(text);
  return number ? EnumFromNumber<E>(*number) : EnumFromName<E>(text);
}

// Splits at the first comma only, so the value may contain others. "Fire,20" gives "Fire" and
// "20"; ",20" and "Fire," throw. Both views point into param, which has to outlive them.
std::pair<std::string_view, std::string_view> SplitPair(std::string_view param) {
  const size_t comma = param.find(',');
  if (comma == 0 || comma == param.npos || comma + 1 == param.size()) throw ParamError("参数需为\"键,值\"格式");
  return {Trim(param.substr(0, comma)), Trim(param.substr(comma + 1))};
}

void NotifyMaxHpChange(const CharacterData& character) {
  EventManager::FireEvent(BattleEvents::AllyMaxHpChange, character.UID());
}

void AddModifier(AssistRecord& record, std::string_view param) {
  const auto [key, value] = SplitPair(param);
  const AttributeKey attribute = Need(ParseExact<AttributeKey>(key), "属性键无法识别");
  ModifierAmount amount;
  if (!ModifierAmount::TryParse(value, amount)) throw ParamError("数值无法解析");
  // A percentage goes into the second amount as a fraction: 20% is passed as 0 and 0.2, a flat 20
  // as 20 and 0.
  record.TargetData->battleAttributes.AddModifier(attribute, ModifierSource::Assist,
                                                  amount.IsPercent ? 0 : amount.Value,
                                                  amount.IsPercent ? amount.Value / 100 : 0);
  if (attribute != AttributeKey::MaxHp) return;
  // Lets RetractAllAssist announce the change again when it takes the modifier back.
  record.ModifiedMaxHp = true;
  NotifyMaxHpChange(*record.TargetData);
}

void AddElementBonus(const AssistRecord& record, std::string_view param) {
  const auto [key, value] = SplitPair(param);
  const ElementType element = Need(ParseExact<ElementType>(key), "元素类型无法识别");
  const float percent = Need(ParseFloat(value), "百分比无法解析");
  // The percentage is passed as it stands, not as a fraction like in AddModifier.
  record.TargetData->battleAttributes.AddElementBonusPercent(element, ModifierSource::Assist, percent);
}

void GiveBuff(AssistRecord& record, BuffId id, std::string_view param) {
  Ally* target = record.TargetAlly.Get();
  // The null source marks the buff as an assist's. RetractAllAssist looks for the id together with
  // that source, so both places must agree.
  target->GetBuffController().AddBuff(id, target, nullptr, kAssistBuffDuration, param);
  record.AppliedBuffs.push_back(id);
}

// "8,20" means 8 per level plus 20, and "8" alone means 8 per level plus nothing. A flat part that
// cannot be parsed becomes -1 and is refused like a negative one. The record is written only after
// both checks, so a bad parameter leaves it without a shield.
void ReadRoundShield(AssistRecord& record, std::string_view param) {
  const ParamFields fields(param);
  const bool hasFlat = fields.Count() > 1 && !fields[0].empty();
  const int flat = hasFlat ? ParseInt(fields.From(1)).value_or(-1) : 0;
  if (flat < 0) throw ParamError("护盾固定偏移无法解析");
  const int perLevel = ParseInt(hasFlat ? fields[0] : param).value_or(0);
  if (perLevel <= 0) throw ParamError("每级护盾系数无法解析");
  record.RoundShieldPerLevel = perLevel;
  record.RoundShieldFlat = flat;
}

// Of a front ally that pays for what it gets.
void Sacrifice(AssistRecord& record, int percent) {
  // A dead ally pays nothing and SacrificedHp stays empty, so this call does not mark the caster
  // as having paid.
  if (!record.TargetAlly->IsAlive()) return;
  record.SacrificedHp =
      record.SacrificedHp.value_or(0) + action::SelfSacrifice::ApplySacrifice(record.TargetAlly.Get(), percent);
}

// The HP of all whom a refresh of the assists may concern. Who is at the maximum only because it fell with the last
// refresh is not full: otherwise, swapping to and fro would heal.
class HealthBefore {
 public:
  using Snapshots = std::vector<std::pair<std::shared_ptr<CharacterData>, AssistHealthSnapshot>>;
  explicit HealthBefore(Snapshots& last) : all(last) {
    // Only those still capped since the last refresh keep their entry. The others are dropped here
    // and measured anew when the caller remembers them.
    std::erase_if(all, [](const auto& entry) { return !entry.second.IsCapped(entry.first->battleAttributes); });
    for (auto& [data, before] : all) before.Remember(data->battleAttributes);
  }
  void Remember(const std::shared_ptr<CharacterData>& data) {
    // An entry that is already there is kept, as it may hold the HP from before the cap, which a
    // new measurement would lose.
    if (!Find(data)) all.emplace_back(data, AssistHealthSnapshot()).second.Remember(data->battleAttributes);
  }
  // The snapshot dates from before the sacrifice and has to learn of the price. Otherwise Restore
  // would work from HP that the ally has already given up.
  void Pay(const std::shared_ptr<CharacterData>& data, int sacrificed) {
    AssistHealthSnapshot* before = Find(data);
    if (before && sacrificed > 0) before->Pay(sacrificed);
  }
  void Restore() {
    for (auto& [data, before] : all)
      if (before.Restore(data->battleAttributes)) NotifyMaxHpChange(*data);
  }

 private:
  AssistHealthSnapshot* Find(const std::shared_ptr<CharacterData>& data) {
    const auto found = std::ranges::find(all, data, [](const auto& entry) { return entry.first; });
    return found == all.end() ? nullptr : &found->second;
  }
  // Refers to the scene's assistHealth, so that the snapshots last until the next refresh.
  Snapshots& all;
};

}  // namespace

// --- Whom the rear assists

const SkillConfig* BattleScene::GetAssistSkillConfig(const CharacterData& rear) const {
  const CharacterConfig* config = ConfigManager::FindCharacterConfig(rear.CharacterId());
  const SkillConfig* skill = config ? ConfigManager::FindSkillConfig(config->AssistSkillId()) : nullptr;
  // A skill without effects counts as none, and so does a night-only skill in any battle that is
  // not a night battle.
  if (!skill || skill->assistEffects.empty() || (skill->assistNightOnly && !isNightBattle)) return nullptr;
  return skill;
}

// Usually the ally in the same column, or the whole front if the skill says so, dead allies
// included. A skill that heals the lowest gets just the first living ally, who merely carries the
// record: HealLowestFront chooses anew each round, and several records would heal several times.
std::vector<Ref<Ally>> BattleScene::FindAssistTargets(const SkillConfig& skill, size_t column) const {
  const bool healsLowest = std::ranges::any_of(skill.assistEffects, [](const AssistEffectConfig& effect) {
    return effect.type == AssistEffectType::RoundHealLowestFront;
  });
  std::vector<Ref<Ally>> targets;
  for (size_t i = 0; i < frontSlotAllies.size(); ++i) {
    const Ref<Ally>& ally = frontSlotAllies[i];
    if (!ally) continue;
    if (healsLowest && ally->IsAlive()) return {ally};
    if (!healsLowest && (skill.assistAllFront || i == column)) targets.push_back(ally);
  }
  return targets;
}

void BattleScene::RefreshRearAssist() {
  if (!IsFighting()) return;  // a summon may fade away after the end, when the party is itself again
  HealthBefore health(assistHealth);
  // Who assisted whom before, so that the tip appears only for new pairs and not at every refresh.
  OrderedSet<std::string> oldPairs;
  // Former targets count too, because one who has left the front loses its modifiers below.
  for (const AssistRecord& record : assistRecords) {
    health.Remember(record.TargetData);
    oldPairs.Add(record.PairKey());
  }
  for (const Ref<Ally>& ally : frontSlotAllies)
    if (ally) health.Remember(ally->Data());
  // Must come after all HP are remembered, since losing a MaxHp modifier can lower them.
  RetractAllAssist();

  for (size_t i = 0; i < frontSlotAllies.size(); ++i) {
    // The rear slots follow the front ones in the same order, so column 1 is assisted from slot
    // FrontCount + 1.
    const Data rear = Explore().GetSlots()[ExploreData::FrontCount + i];
    const SkillConfig* skill = rear && !rear->IsDead() ? GetAssistSkillConfig(*rear) : nullptr;
    if (!skill) continue;
    for (const Ref<Ally>& target : FindAssistTargets(*skill, i)) {
      assistRecords.push_back(ApplyAssist(rear, target.Get(), *skill));
      if (!oldPairs.Contains(assistRecords.back().PairKey()) && !skill->skillName.empty())
        BuffController::ShowTipText(target.Get(), Format("援助·{0}", skill->skillName));
    }
  }

  // Casters are marked only when all assists are given. A skill for the whole front thus takes its
  // price from each target in this refresh; marking the caster at once would let only the first
  // one pay.
  for (const AssistRecord& record : assistRecords) {
    if (!record.SacrificedHp) continue;
    sacrificeAssistCasters.Add(record.RearUid);
    health.Pay(record.TargetData, *record.SacrificedHp);
  }
  // Comes last, when the new maximum and the sacrifices are settled.
  health.Restore();
}

// --- Giving

AssistRecord BattleScene::ApplyAssist(const Data& rear, Ally* target, const SkillConfig& skill) {
  AssistRecord record;
  record.RearUid = rear->UID();
  record.RearLevel = rear->Level();
  record.AssistSkillName = skill.skillName;
  record.TargetAlly = target;
  // Kept beside the actor, because RetractAllAssist must clear the modifiers from the data even if
  // the actor is gone.
  record.TargetData = target->Data();
  record.RearData = rear;
  for (const AssistEffectConfig& effect : skill.assistEffects) {
    // Caught for each effect, so that one bad parameter does not cost the skill its other effects.
    try {
      ApplyAssistEffect(effect, record);
    } catch (const ParamError& error) {
      Log::Warning(Format("援助技能 {0} 效果参数无效（{1}）：{2}", skill.skillId, error.what(), effect.param));
    }
  }
  return record;
}

// Most effects act at once. RoundShield and RoundHealLowestFront only fill the record, from which
// OnAssistRoundStart acts, and FollowFrontElement does both.
void BattleScene::ApplyAssistEffect(const AssistEffectConfig& effect, AssistRecord& record) {
  using enum AssistEffectType;
  Ally* target = record.TargetAlly.Get();
  const ParamFields fields(effect.param);
  const auto buffAt = [&](int index) { return Need(ParseExact<BuffId>(fields.Trimmed(index)), "BuffId 无法识别"); };
  const bool hasPaid = sacrificeAssistCasters.Contains(record.RearUid);  // once a battle, whatever comes after
  switch (effect.type) {
    case Modifier:
      return AddModifier(record, effect.param);
    case ElementBonus:
      return AddElementBonus(record, effect.param);
    case Buff: {
      const BuffId id = buffAt(0);
      // A buff that the target already has is neither given nor recorded, so that taking the
      // assist back does not remove it on this record's account.
      if (!target->GetBuffController().HasBuff(id)) GiveBuff(record, id, Trim(fields.From(1)));
      return;
    }
    case RoundShield:
      return ReadRoundShield(record, effect.param);
    case SacrificeBuff: {
      if (fields.Count() < 2) throw ParamError("参数需为\"损失百分比,BuffId[,buff参数]\"格式");
      const int percent = Need(ParseInt(fields[0]), "损失百分比无法解析");
      const BuffId id = buffAt(1);
      if (target->GetBuffController().HasBuff(id)) return;
      // After the first payment the buff is free: each refresh takes it away and has to give it
      // again.
      if (!hasPaid) Sacrifice(record, percent);
      return GiveBuff(record, id, Trim(fields.From(2)));
    }
    case SacrificeSp: {
      if (fields.Count() < 2) throw ParamError("参数需为\"损失百分比,SP值\"格式");
      const int percent = Need(ParseInt(fields[0]), "损失百分比无法解析");
      const int sp = ParseInt(fields[1]).value_or(0);
      if (sp <= 0) throw ParamError("SP值无法解析");
      // SP is never taken back, so unlike the buff above it is not given again once the caster has
      // paid. The parameters are checked before this, so that a malformed one costs no HP.
      if (hasPaid) return;
      Sacrifice(record, percent);
      SpUtil::GainSp(target, sp);
      return;
    }
    case RandomElementOnce: {
      // Add reports false for a caster that is already in the set, which limits the change to once
      // a battle however often the assists are refreshed.
      if (!randomElementAssistCasters.Add(record.RearUid)) return;
      std::vector<ElementType> others = {ElementType::Fire,     ElementType::Ice,   ElementType::Wood,
                                         ElementType::Electric, ElementType::Light, ElementType::Dark};
      // Without its present element the target is sure to change: one of Fire chooses among the
      // other five.
      std::erase(others, record.TargetData->GetElement());
      return ChangeElement(record.TargetData, others[size_t(Random::Range(0, int(others.size())))]);
    }
    case RoundHealLowestFront: {
      const float percent = ParseFloat(effect.param).value_or(0);
      // Written as a negation so that NaN is refused as well.
      if (!(percent > 0)) throw ParamError("魔攻百分比无法解析");
      record.RoundHealMagicPercent = percent;
      return;
    }
    case FollowFrontElement:
      record.FollowFrontElement = true;
      // The using enum above makes the bare name mean the enumerator, hence this->.
      return this->FollowFrontElement(record);
  }
}

// --- Elements. The party's characters outlive the battle.

void BattleScene::ChangeElement(const Data& character, ElementType element) {
  const auto isKnown = [&](const auto& original) { return original.first == character; };
  // Only the first change stores the original. A later one would store an element that an assist
  // had set. The config is preferred to the current element for the same reason.
  if (std::ranges::none_of(originalAssistElements, isKnown)) {
    const CharacterConfig* config = ConfigManager::FindCharacterConfig(character->CharacterId());
    originalAssistElements.emplace_back(character, config ? config->element : character->GetElement());
  }
  character->SetElement(element);
}

void BattleScene::FollowFrontElement(const AssistRecord& record) {
  // Here the rear member changes, not its target. With a dead target it keeps the element it has.
  if (!record.TargetData->IsDead()) ChangeElement(record.RearData, record.TargetData->GetElement());
}

void BattleScene::RestoreAssistElements() {
  for (const auto& [character, element] : originalAssistElements) character->SetElement(element);
  randomElementAssistCasters.Clear();
}

// --- Each round

void BattleScene::OnAssistRoundStart(const EventParam&) {
  // Works on a copy, because a refresh set off by a heal or shield would replace assistRecords in
  // the middle of the loop.
  const std::vector<AssistRecord> records = assistRecords;
  for (const AssistRecord& record : records) {
    // Repeated each round, as the front ally's element may have changed since.
    if (record.FollowFrontElement) FollowFrontElement(record);
    if (record.RoundHealMagicPercent > 0 && !record.RearData->IsDead()) HealLowestFront(record);
    if (record.RoundShieldPerLevel > 0 && record.TargetAlly && record.TargetAlly->IsAlive()) GrantRoundShield(record);
  }
}

void BattleScene::HealLowestFront(const AssistRecord& record) {
  Ally* lowest = nullptr;
  // Compares HP points, not shares of the maximum. On a tie the earlier slot is chosen.
  for (const Ref<Ally>& ally : frontSlotAllies)
    if (ally && ally->IsAlive() && (!lowest || ally->BattleAttributes().Hp() < lowest->BattleAttributes().Hp()))
      lowest = ally.Get();
  const float magicAttack = float(record.RearData->BattleAttributes().MagicAttack());
  // With 50 percent and a magic attack of 120, this heals 60.
  HealUtil::HealTarget(lowest, RoundToInt(record.RoundHealMagicPercent * magicAttack / 100));
}

// On top of what is left of the rounds before.
void BattleScene::GrantRoundShield(const AssistRecord& record) {
  // With 8 per level, a flat 20 and a rear member of level 10, this is 20 + 8 * 10 = 100.
  const int amount =
      AddSaturated(record.RoundShieldFlat, MultiplySaturated(record.RoundShieldPerLevel, record.RearLevel));
  if (amount <= 0) return;
  Ally* target = record.TargetAlly.Get();
  BuffController& buffs = target->GetBuffController();
  const auto shields = buffs.GetBuffsByType<buff::AddShield>();
  // Only a shield with the null source is carried on; those from other sources are left out of the
  // sum. With 30 left and 100 new, the buff is given 130, while the tip shows 100.
  const auto own = std::ranges::find_if(shields, [](const auto& shield) { return shield->IsSameSource(nullptr); });
  const int left = own == shields.end() ? 0 : (*own)->ShieldAmount();
  buffs.AddBuff(BuffId::AddShield, target, nullptr, kAssistBuffDuration, ToText(AddSaturated(left, amount)));
  BuffController::ShowTipText(target, Format("护盾 +{0}", amount));
}

// --- Taking back

void BattleScene::RetractAllAssist() {
  // The list is emptied before anything is undone, so that whatever the events below set off finds
  // no old records.
  for (const AssistRecord& record : std::exchange(assistRecords, {})) {
    CharacterAttributes& battle = record.TargetData->battleAttributes;
    battle.RemoveModifiersBySource(ModifierSource::Assist);
    battle.RemoveElementBonusBySource(ModifierSource::Assist);
    if (record.ModifiedMaxHp) NotifyMaxHpChange(*record.TargetData);
    if (!record.TargetAlly) continue;
    BuffController& buffs = record.TargetAlly->GetBuffController();
    for (const BuffId id : record.AppliedBuffs) {
      const BuffList<sixfold::Buff>& all = buffs.GetAll();
      // The buff may be gone already, in which case there is nothing to remove. The list is
      // fetched and searched afresh for each id, since a removal changes it.
      const auto given = std::ranges::find_if(
          all, [&](const auto& buff) { return buff->GetBuffId() == id && buff->IsSameSource(nullptr); });
      if (given != all.end()) buffs.RemoveBuff(given->Get());
    }
  }
}

// Unlike RetractAllAssist, this only forgets the records and gives the elements back. It removes
// no modifiers or buffs.
void BattleScene::ClearAssistRecords() {
  RestoreAssistElements();
  assistRecords.clear();
  assistHealth.clear();
}

}  // namespace sixfold
