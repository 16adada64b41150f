/*
 * Checks parameter texts against small format strings. A ParamFormat overload picks the format for
 * an enum value, CheckFormat tries its alternatives in turn, and CheckOne walks the fields of one
 * of them, testing each with the matching entry of kFieldKinds. A buff field decides how the param
 * or rest field after it is checked: CheckParam is called again for that buff, so formats nest.
 * Results depend on the skills and characters in ConfigManager, on the existing assets, and on the
 * checks installed in ParamChecks. An error comes back as a message, and an empty string means
 * that the text fits.
 */
#include "data/configs/ParamFormat.h"

#include <algorithm>

#include "data/ConfigManager.h"
#include "engine/assets/Assets.h"

namespace sixfold {
namespace {

template <class E>
struct Entry {
  E kind;
  std::string_view format;
};
// A kind that is missing from the table yields an empty view, which CheckOne reads as "takes no
// parameter". An action that gains a parameter therefore needs an entry, or its texts are reported
// as errors.
template <class E, size_t N>
std::string_view Lookup(const Entry<E> (&table)[N], E kind) {
  const auto* found = std::ranges::find(table, kind, &Entry<E>::kind);
  return found == std::end(table) ? std::string_view() : found->format;
}

bool IsWhole(std::string_view text) { return ParseInt(text).has_value(); }
bool IsNumber(std::string_view text) { return ParseFloat(text).has_value(); }
std::string_view WithoutPercent(std::string_view text) {
  text = Trim(text);
  if (text.ends_with('%')) text.remove_suffix(1);
  return text;
}

// "150%MagicAttack+20%Speed". Anything else between the terms would be passed over in silence, so it is an error here.
bool IsTerms(std::string_view text) {
  return std::ranges::all_of(Split(text, '+'), [](std::string_view term) {
    // Spaces around "+" are allowed, but the digit test refuses a sign or a space before "%", as
    // in "-50%Speed".
    term = Trim(term);
    const size_t percent = term.find('%');
    if (percent == term.npos ||
        !std::ranges::all_of(term.substr(0, percent), [](char c) { return c >= '0' && c <= '9'; }))
      return false;
    // The digit test also holds for no characters at all, so the number still has to parse.
    return IsWhole(term.substr(0, percent)) &&
           EnumFromName<AttributeKey>(term.substr(percent + 1), EnumMatch::IgnoreCase);
  });
}

bool IsReplacements(std::string_view text) {  // "Skill:NewSkill|Other:NewOther"
  return std::ranges::all_of(Split(text, '|'), [](const std::string& pair) {
    // Both sides must be ids of existing skills, so a misspelt id is an error even where the
    // punctuation is right.
    const auto ids = Split(pair, ':');
    return ids.size() == 2 && std::ranges::all_of(ids, [](std::string_view id) {
             return ConfigManager::FindSkillConfig(Trim(id)) != nullptr;
           });
  });
}

bool IsBonuses(std::string_view text) {  // "PhysicalAttack:20,Speed:10"
  return std::ranges::all_of(Split(text, ','), [](const std::string& bonus) {
    const auto pieces = Split(bonus, ':');
    return pieces.size() == 2 && EnumFromName<AttributeKey>(Trim(pieces[0]), EnumMatch::IgnoreCase) &&
           IsNumber(pieces[1]);
  });
}

// The field arrives untrimmed, so a test that tolerates spaces has to trim for itself. CheckOne
// handles blank fields first and never passes them here.
struct FieldKind {
  std::string_view name;
  bool (*fits)(std::string_view field);
};
// The fallback in value_or lies just outside the accepted range, so text that does not parse fails
// the same comparison: -2 for a duration, where 0 and -1 are valid, and 0 for a count. The last
// four entries accept one fixed word each, and for "summoned" that word is "character". Names are
// compared exactly with those in the formats.
constexpr FieldKind kFieldKinds[] = {
    {"text", [](std::string_view) { return true; }},
    {"whole", IsWhole},
    {"duration", [](std::string_view text) { return ParseInt(text).value_or(-2) >= -1; }},  // rounds; -1 for ever
    {"chance", [](std::string_view text) { return ParseInt(text).value_or(0) > 0 && *ParseInt(text) <= 100; }},
    {"count", [](std::string_view text) { return ParseInt(text).value_or(0) > 0; }},
    {"number", IsNumber},
    {"positive", [](std::string_view text) { return ParseFloat(text).value_or(0) > 0; }},
    {"percent", [](std::string_view text) { return IsWhole(WithoutPercent(text)); }},  // 30 or 30%
    {"amount", [](std::string_view text) { return IsNumber(WithoutPercent(text)); }},  // 20 points or 8%
    {"terms", IsTerms},
    {"damage", [](std::string_view text) { return IsWhole(text) || IsTerms(text); }},
    {"heal", [](std::string_view text) { return IsWhole(text) || (IsTerms(text) && text.find('+') == text.npos); }},
    {"element",
     [](std::string_view text) { return EnumFromName<ElementType>(Trim(text), EnumMatch::IgnoreCase).has_value(); }},
    {"attribute", [](std::string_view text) { return EnumFromName<AttributeKey>(text).has_value(); }},
    {"buff", [](std::string_view text) { return EnumFromName<BuffId>(text).has_value(); }},
    {"skill", [](std::string_view text) { return ConfigManager::FindSkillConfig(Trim(text)) != nullptr; }},
    {"character", [](std::string_view text) { return ConfigManager::HasCharacterConfig(Trim(text)); }},
    {"replacements", IsReplacements},
    {"level",
     [](std::string_view text) { return EqualsIgnoreCase(Trim(text), "selfLevel") || ParseInt(text).value_or(0) > 0; }},
    {"anchor",
     [](std::string_view text) {
       return EqualsIgnoreCase(Trim(text), "Target") || EqualsIgnoreCase(Trim(text), "Owner");
     }},
    {"bonuses", IsBonuses},
    {"Self", [](std::string_view text) { return EqualsIgnoreCase(Trim(text), "Self"); }},
    {"Opponents", [](std::string_view text) { return EqualsIgnoreCase(Trim(text), "Opponents"); }},
    {"copy", [](std::string_view text) { return EqualsIgnoreCase(Trim(text), "copy"); }},
    {"summoned", [](std::string_view text) { return EqualsIgnoreCase(Trim(text), "character"); }},
};

// Checks the text against a single alternative. Formats and texts are read side by side, and the
// first field that does not fit ends the check with its message.
std::string CheckOne(std::string_view format, std::string_view text) {
  if (format.empty()) return Trim(text).empty() ? "" : Format("\"{0}\": takes no parameter", text);

  // The first "," or ":" in the format is the separator for the whole text, and the other one is
  // then ordinary content. A format with one field has no separator, so "bonuses" receives
  // "PhysicalAttack:20,Speed:10" in one piece.
  const size_t first = format.find_first_of(",:");
  const char separator = first == format.npos ? '\0' : format[first];  // of a single field, everything is its own
  std::string_view left = text;
  // True while text is left for another field. For "Taunt,2" against "buff,duration,param,text?"
  // it turns false after "2", so param and text are both checked as blank.
  bool more = true;
  std::optional<BuffId> buff;
  for (std::string_view kind : Split(format, separator)) {
    // "rest" takes everything that is left, separators included, while "param" stops at the next
    // separator. With "buff,rest", the text "RegionEmpowered,MaxHp:15,Speed:10" passes
    // "MaxHp:15,Speed:10" on whole.
    const size_t end = !more || kind == "rest" ? left.npos : left.find(separator);
    const std::string_view field = more ? left.substr(0, end) : std::string_view();
    more = more && end != left.npos;
    if (more) left.remove_prefix(end + 1);

    // A format must name a required buff before param or rest, because the buff is read here
    // without a test. A blank field is checked too, since only the buff's own format knows whether
    // it may be blank.
    if (kind == "param" || kind == "rest") {
      if (std::string problem = CheckParam(*buff, field); !problem.empty())
        return Format("{0}: {1}", ToName(*buff), problem);
      continue;
    }
    const bool optional = kind.ends_with('?');
    // The mark has to go before the name is compared with "effect", "sound" or the table.
    if (optional) kind.remove_suffix(1);
    if (Trim(field).empty()) {
      if (optional) continue;
      return Format("\"{0}\": no {1}", text, kind);
    }
    // These two are tested by the asset they lead to, after folder and extension are filled in, so
    // the message shows the full address that was tried.
    if (kind == "effect" || kind == "sound") {
      const std::string address = kind == "effect" ? EffectAddress(field) : SoundAddress(field);
      if (!Assets::Exists(address)) return Format("no asset {0}", address);
      continue;
    }
    // The entry is used at once, so each field name in a format must be in kFieldKinds or be
    // handled above.
    const auto* known = std::ranges::find(kFieldKinds, kind, &FieldKind::name);
    if (!known->fits(field)) return Format("\"{0}\": \"{1}\" is no {2}", text, field, kind);
    // This is the same lookup as in the "buff" test that just passed, so it yields a value here.
    if (kind == "buff") buff = EnumFromName<BuffId>(field);
  }
  // A separator left after the last field counts as one field too many, even with nothing behind
  // it: "5,3," does not fit "number?,number?".
  return more ? Format("\"{0}\": more than {1}", text, format) : "";
}

// The folder is added only to a bare name: "Hit" becomes "Assets/Prefabs/Effect/Hit.prefab", while
// "Fire\Hit" becomes "Fire/Hit.prefab". Blank input stays blank instead of turning into a folder
// path.
std::string Address(std::string_view pathOrName, std::string_view folder, std::string_view extension) {
  std::string address(Trim(pathOrName));
  if (address.empty()) return address;
  if (address.find_first_of("/\\") == address.npos) address.insert(0, folder);
  address = Replace(address, "\\", "/");
  if (!address.ends_with(extension)) address += extension;
  return address;
}

}  // namespace

// One fitting alternative is enough. If none fits, the message is about the last one, so the order
// of the alternatives decides which error is shown.
std::string CheckFormat(std::string_view format, std::string_view text) {
  std::string problem;
  for (const std::string& possible : Split(format, '|')) {
    problem = CheckOne(possible, text);
    if (problem.empty()) break;
  }
  return problem;
}

std::string EffectAddress(std::string_view pathOrName) {
  return Address(pathOrName, "Assets/Prefabs/Effect/", ".prefab");
}
std::string SoundAddress(std::string_view pathOrName) {
  const std::string address = Address(pathOrName, "Assets/Audio/Sound/", "");
  // Only a dot after the last slash counts, so a dot in a folder name does not pass for an
  // extension. "hit.wav" keeps its ending and "hit" gets ".ogg".
  const bool extension = address.find('.', address.rfind('/') + 1) != address.npos;
  return address.empty() || extension ? address : address + ".ogg";
}

std::string_view ParamFormat(SkillActionType type) {
  using enum SkillActionType;
  // The param field is checked by the format of the buff named before it: in "AddSpeed,2,20%", the
  // "20%" has to be an "amount".
  static constexpr Entry<SkillActionType> kFormats[] = {
      {CauseDamage, "damage"},
      {AddBuff, "buff,duration,param,text?"},
      {PlayEffect, "effect,anchor?,number?,number?,number?"},
      {OverrideAttribute, "attribute"},
      {AddBuffToSelf, "buff,duration,param"},
      {Summon, "copy?|summoned,character,level,count?"},
      {ApplyStatus, "element?"},
      {ChargeSp, "whole?,whole?"},
      {CastSkill, "skill"},
      {CauseDamageByChance, "terms,count?,chance?,effect?"},
      {Heal, "heal"},
      {Revive, "chance?"},
      {ChargeSpTargets, "whole?"},
      {PlayRangeEffect, "effect,positive?"},
      {CauseDamageLifesteal, "terms,percent"},
      {AddBuffNoShield, "buff,duration,param"},
      {AddBuffByChance, "chance,buff,duration,param"},
      {NightKin, "amount?"},
      {AddShieldByAttribute, "terms,duration?"},
      {AddBuffExcludeElement, "element,buff,duration,param"},
      {ApplyStatusStacks, "element,count?,whole?"},
      {AddBuffToSelfAtNight, "buff,duration,param"},
      {AddShieldToSelfByAttribute, "terms,duration?"},
      {SpiderDetonate, "text?,terms?"},
      {CauseDamageIfMaxHpHigher, "terms,terms?"},
      {HealByTarget, "heal"},
      {RemoveBuff, "buff,Self?"},
      {CauseDamageByHpTimes, "terms,count?,count?,effect?"},
      {CastSkillRandomTarget, "skill,count?,Opponents?"},
      {CauseDamageChainOnKill, "terms?,effect?,count?"},
      {HealAllies, "heal"},
      {CauseDamageScaledByLevel, "attribute,number,number?"},
      {CauseDamageCritIfBuff, "buff,terms"},
      {ApplyStatusToEnemies, "element,count?,whole?"},
      {ReviveAllies, "heal"},
      {CauseDamageOrHeal, "terms,heal?"},
      {DrainSp, "count"},
      {DispelRandomDebuff, "count?"},
      {HealSelfOverflowShield, "heal,duration?"},
      {SelfSacrifice, "percent"},
      {CauseDamageBySacrifice, "percent,terms?,number?,whole?"},
      {AddBuffByElement, "element,buff,duration,param"},
      {CauseDamageBonusIfBuff, "buff,terms,terms"},
      {SacrificeHpForSp, "positive?"},
      {CauseDamageNoCrit, "damage"},
      {PlaySound, "sound"},
      {CauseDamageOwnerElement, "terms,number?"},
      {CauseDamageRandomElement, "terms,count?,effect?"},
  };
  return Lookup(kFormats, type);
}

std::string_view ParamFormat(AssistEffectType type) {
  using enum AssistEffectType;
  // No duration stands between buff and rest here, unlike in the skill actions.
  static constexpr Entry<AssistEffectType> kFormats[] = {
      {Modifier, "attribute,amount"},     {ElementBonus, "element,number"},   {Buff, "buff,rest"},
      {RoundShield, "count,whole?"},      {SacrificeBuff, "whole,buff,rest"}, {SacrificeSp, "whole,count"},
      {RoundHealLowestFront, "positive"},
  };
  return Lookup(kFormats, type);
}

// Fields joined by ":" can travel inside one param field of a comma-separated format.
// "OnHitApplyBuff,3,1:AddSpeed:2:10" passes "1:AddSpeed:2:10" on to the format of OnHitApplyBuff,
// which in turn checks "10" as the amount of AddSpeed.
std::string_view ParamFormat(BuffId buff) {
  using enum BuffId;
  static constexpr struct {
    std::string_view format;
    std::initializer_list<BuffId> buffs;
  } kFormats[] = {
      {"amount", {AddDefense,     AddSpeed,       AddShield,     AddAttack,          AddCrit,     AddDamageBonus,
                  AddCritDamage,  AddMagicAttack, AddMaxHp,      AddDamageReduction, AddLuck,     ReduceAttack,
                  ReduceDefense,  ReduceSpeed,    DragonBreak,   ReduceMagicAttack,  MoonEclipse, ForestWill,
                  NightEmpowered, ArenaEmpowered, RallyEmpowered}},
      {"number?",
       {FrostFlamePower, WoodAffinity, FeignDeathWatch, HuntMark, PreyMark, SpellbreakerMark, HardSkin, SmoothSkin,
        WealthPursuit, GoldFortune, AncientAura}},
      {"positive?", {DarkPleasure, Garrote, DeathGrip, RedVenom, SnakeCommand, BirdKingSovereign}},
      {"count?", {PhoenixFeather, IceScale, DeathHarvest, Poison, Devour}},
      {"heal", {Regeneration, TreeRegeneration}},
      {"number:number?", {Suffocate, SuffocateBind}},
      {"character:positive?", {SerpentTransform, DemonTransform}},
      {"character", {BearTransform}},
      {"damage", {ContinuousDamage}},
      {"terms?", {CounterStance}},
      {"whole", {SpRegen}},
      {"whole?", {Sleep}},
      {"count?:number?", {LifeBloom}},
      {"positive?:count?", {Strangle}},
      {"number?,whole?", {Shatter}},
      {"positive?:positive?", {GaleBlessing}},
      {"element", {ElementTransform}},
      {"element:number", {ElementDamageUp}},
      {"element:terms", {WeaponEnchant}},
      {"count", {OnHitLifesteal}},
      {"positive", {OnHitHealSelf}},
      {"count:buff:duration:param", {OnHitApplyBuff}},
      {"positive?|text:positive", {SnakeKinEmpower}},
      {"text:positive", {SpiderKinEmpower}},
      {"replacements", {SkillOverride}},
      {"bonuses", {RegionEmpowered}},
  };
  // The first group that holds the buff wins, so a buff belongs in one group only.
  for (const auto& [format, buffs] : kFormats)
    if (std::ranges::find(buffs, buff) != buffs.end()) return format;
  return "";
}

std::string_view ParamFormat(TrinketEffectType type) {
  // Any other type, a newly added one included, is held to two numbers, and none of these fields
  // may be blank.
  return type == TrinketEffectType::FirstRoundLuck ? "whole,whole,whole,whole" : "number,number";
}

std::string_view ParamFormat(ItemEffectType type) {
  using enum ItemEffectType;
  static constexpr Entry<ItemEffectType> kFormats[] = {
      {HealHp, "percent"}, {Revive, "percent"}, {RestoreSp, "percent"}, {Torch, "count?"}};
  return Lookup(kFormats, type);
}

}  // namespace sixfold
