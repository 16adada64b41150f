// Written descriptions repeat the parameters of their skill or item. Who changes one of them must change the other.
#include <gmock/gmock.h>

#include <map>
#include <regex>
#include <set>

#include "battle/AttributeExpressionUtil.h"
#include "data/ConfigManager.h"
#include "data/configs/ItemConfig.h"
#include "data/configs/SkillConfig.h"

namespace sixfold {
namespace {

using Facts = std::set<std::string>;  // "75", "火元素"

// What buffs do that their parameter does not say.
constexpr struct {
  // Each text goes through FactsIn when an effect names the buff, so "100 3" stands for two facts,
  // and an element must be written as in kElements.
  BuffId buff;
  std::string_view facts;
} kBuiltIn[] = {
    {BuffId::ActCute, "50"},
    {BuffId::BloodThirst, "5"},
    {BuffId::ChargeUp, "100 3"},
    {BuffId::Charged, "雷元素"},
    {BuffId::DamageBlock, "1"},
    {BuffId::DarkPleasure, "暗元素"},
    {BuffId::DeathGrip, "火元素"},
    {BuffId::DeathWard, "1"},
    {BuffId::DemonMark, "2"},
    {BuffId::Devour, "5 1"},
    {BuffId::EarringRelease, "50"},
    {BuffId::FoodStash, "2 3"},
    {BuffId::FrostFlamePower, "火元素 冰元素"},
    {BuffId::GaleBlessing, "1"},
    {BuffId::IceScale, "冰元素"},
    {BuffId::PhoenixFeather, "火元素"},
    {BuffId::RedVenom, "火元素"},
    {BuffId::ReviveWard, "10"},
    {BuffId::Seed, "10 3"},
    {BuffId::Shatter, "4"},
    {BuffId::ThunderCharge, "50 雷元素"},
    {BuffId::WoodAffinity, "木元素"},
};
// Facts added by skill id, for numbers that stand in no parameter of the skill. The constructor of
// FactsOfEffects merges them in.
constexpr struct {
  std::string_view skillId, facts;
} kExceptions[] = {
    {"PorkSteakScavenger", "30"},  // the chance of a core, in exploration
    {"SpiderQueenDetonate", "1"},  // the HP that its action leaves to each spider
};

// A description may name the element or its status: 点燃 counts as 火元素. Light and Dark repeat their
// name, so the second search finds nothing new for them.
constexpr struct {
  ElementType element;
  std::string_view name, status;
} kElements[] = {{ElementType::Fire, "火元素", "点燃"},    {ElementType::Ice, "冰元素", "寒冷"},
                 {ElementType::Wood, "木元素", "缠绕"},    {ElementType::Electric, "雷元素", "感电"},
                 {ElementType::Light, "光元素", "光元素"}, {ElementType::Dark, "暗元素", "暗元素"}};
// The first text is the name in an expression, the second the wording that descriptions must use
// for it.
constexpr std::pair<std::string_view, std::string_view> kAttributes[] = {
    {"PhysicalAttack", "物理攻击力"}, {"MagicAttack", "魔法攻击力"}, {"Defense", "防御"}, {"Speed", "速度"}};

// Words start with a letter and take the digits that follow, so a digit inside a name is no number
// of its own. The rest, Chinese text and punctuation, is dropped.
std::vector<std::string> WordsAndNumbers(const std::string& text) {
  static const std::regex either("[A-Za-z]\\w*|-?[0-9]+(\\.[0-9]+)?");
  return {std::sregex_token_iterator(text.begin(), text.end(), either), {}};
}

// Takes a copy because it rewrites words such as 一半 into the numbers they mean. Whole numbers and
// elements are kept; a set holds each once, so neither order nor repetition matters when two texts
// are compared.
Facts FactsIn(std::string text) {
  for (const auto& [word, number] : {std::pair{"一半", "50"}, {"翻倍", "2"}, {"双倍", "2"}})
    text = Replace(text, word, number);
  Facts facts;
  for (const std::string& word : WordsAndNumbers(text))
    if (ParseInt(word)) facts.insert(word);
  for (const auto& [element, name, status] : kElements)
    if (text.find(name) != text.npos || text.find(status) != text.npos) facts.emplace(name);
  return facts;
}

// Collects from a skill's actions, assist effects and cast skills what its description has to say.
// Facts are compared as a whole set, while amounts tie a percent to its attribute and need only
// appear in the text.
class FactsOfEffects {
 public:
  // The flag is set before the body runs, because Add(param) reads it.
  explicit FactsOfEffects(const SkillConfig& skill)
      : isToldFromNextTurn(skill.description.find("此后") != skill.description.npos) {
    Add(skill);
    for (const auto& exception : kExceptions)
      if (exception.skillId == skill.skillId) facts.merge(FactsIn(std::string(exception.facts)));
  }
  Facts facts;
  Facts amounts;  // "物理攻击力75%"

 private:
  void Add(const SkillConfig& skill) {
    using enum SkillActionType;
    // The second action with the same type and parameter adds "2", as the text then speaks of two
    // times. Each skill counts for itself, including those it casts.
    std::map<std::pair<SkillActionType, std::string>, int> repeated;
    for (const SkillActionConfig& action : skill.skillActions) {
      // Pictures and sounds have parameters too, but descriptions do not mention them.
      if (action.type == PlayEffect || action.type == PlayRangeEffect || action.type == PlaySound) continue;
      if (const int times = ++repeated[{action.type, action.param}]; times > 1) facts.insert(ToText(times));
      if (ToName(action.type).starts_with("CauseDamage") || action.type == ApplyStatus) Add(skill.element);
      Add(action.param);
      // The first word of the parameter must be the id of a known skill. Its effects count as
      // those of the caster, so skills must not cast each other in a circle.
      if (action.type == CastSkill || action.type == CastSkillRandomTarget)
        Add(*ConfigManager::GetSkillConfig(WordsAndNumbers(action.param).front()));
    }
    for (const AssistEffectConfig& effect : skill.assistEffects) Add(effect.param);
  }

  void Add(ElementType element) {
    // An element that is not in the table, such as None, adds nothing.
    for (const auto& known : kElements)
      if (known.element == element) facts.emplace(known.name);
  }

  void Add(const std::string& param) {
    int turnsMissed = 0;
    for (const std::string& word : WordsAndNumbers(param)) {
      if (const auto number = ParseFloat(word)) {
        // A number with a point is a share: 0.75 becomes "75". One without is a count and stays as
        // it is. Zero and negative numbers add nothing.
        const bool isShare = word.find('.') != word.npos;
        if (*number > 0) facts.insert(ToText(isShare ? RoundToInt(*number * 100) : int(*number) - turnsMissed));
      } else if (const auto element = EnumFromName<ElementType>(word)) {
        Add(*element);
      } else if (const auto buff = EnumFromName<BuffId>(word)) {
        for (const auto& known : kBuiltIn)
          if (known.buff == *buff) facts.merge(FactsIn(std::string(known.facts)));
        // These serve their owner only from its next turn on, and the round in which they are cast counts.
        turnsMissed = isToldFromNextTurn && (*buff == BuffId::SkillOverride || *buff == BuffId::ThunderField);
      }
    }
    // NextTerm moves the start of rest behind the term it returns, which ends the loop. A
    // PhysicalAttack term of 75 becomes 物理攻击力75%.
    std::string_view rest = param;
    while (const auto term = AttributeExpressionUtil::NextTerm(rest))
      for (const auto& [key, name] : kAttributes)
        if (term->Name == key) amounts.insert(Format("{0}{1}%", name, term->Percent));
  }

  const bool isToldFromNextTurn;
};

TEST(SkillTexts, SayWhatTheEffectsDo) {
  for (const SkillConfig* skill : ConfigManager::GetAllSkillConfigs()) {
    if (Trim(skill->description).empty()) continue;
    const Facts told = FactsIn(skill->description);
    FactsOfEffects effects(*skill);
    // Effects may leave these two unsaid, but a text that does mention one must have an effect to
    // match it.
    for (const char* unsaid : {"1", "100"})  // once, and for certain
      if (!told.contains(unsaid)) effects.facts.erase(unsaid);
    // Equality works both ways: it catches a number missing from the text and one that no effect
    // has.
    EXPECT_EQ(told, effects.facts) << skill->skillId << ": " << skill->description;
    for (const std::string& amount : effects.amounts)
      EXPECT_THAT(skill->description, testing::HasSubstr(amount)) << skill->skillId;
  }
}

// "60%" and "60" are different amounts.
Facts AmountsIn(const std::string& text) {
  // The sign is taken along where it follows a number, and a decimal falls into two parts, on both
  // sides alike.
  static const std::regex amount("[0-9]+%?");
  return {std::sregex_token_iterator(text.begin(), text.end(), amount), {}};
}

TEST(ItemTexts, SayWhatTheItemsDo) {
  for (const ItemConfig* item : ConfigManager::GetAllItemConfigs()) {
    const Facts told = AmountsIn(item->description);
    Facts effect = AmountsIn(item->effectParam);
    // A text without numbers may stand for "100%", but an effect of "50%" still fails because
    // nothing tells it.
    if (told.empty()) effect.erase("100%");  // "completely"
    EXPECT_EQ(told, effect) << item->itemId << ": " << item->description;
  }
}

}  // namespace
}  // namespace sixfold
