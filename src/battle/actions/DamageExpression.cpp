/*
 * Turns a damage text into a fixed number or a list of percentage terms once, at construction,
 * then weighs the terms against the attacker's current attributes at each evaluation. A text
 * without a percent sign is fixed. The first parse problem is kept as a message and logged only
 * when the damage is computed.
 */
#include "battle/actions/DamageExpression.h"

#include "battle/AttributeExpressionUtil.h"
#include "battle/Character.h"
#include "data/AttributeKeyUtil.h"
#include "engine/core/Log.h"

namespace sixfold {

DamageExpression::DamageExpression(std::string_view from, PlainNumber plain) : text(from) {
  const auto has = [&](std::string_view part) { return text.find(part) != text.npos; };
  if (!has("%")) {
    const auto number = plain == PlainNumber::AsWritten ? ParseInt(text) : std::nullopt;
    isFixed = true;
    // A fixed text that isn't read as a number keeps the amount 1 and still gets its flags:
    // "MagicAttack" alone is 1 point of magic damage.
    if (number) {
      fixedAmount = *number;
      return;
    }
  }
  isPhysical = has("PhysicalAttack");
  isMagic = has("MagicAttack");
  isSpeed = has("Speed") || has("Agility");
  if (isFixed) return;

  std::string_view rest = text;
  while (const auto term = AttributeExpressionUtil::NextTerm(rest)) {
    AttributeKey key;
    if (AttributeKeyUtil::TryParse(term->Name, key))
      terms.push_back({term->Percent, key});
    else if (problem.empty())
      problem = Format("无法识别的属性键: {0}", term->Name);
  }
  if (terms.empty() && problem.empty()) problem = Format("无法解析参数格式: {0}", text);
}

DamageExpression DamageExpression::operator+(const DamageExpression& bonus) const {
  return DamageExpression(text + "+" + bonus.text);
}

DamageExpression DamageExpression::operator*(float factor) const {
  DamageExpression product = *this;
  for (Term& term : product.terms) term.Percent = RoundToInt(float(term.Percent) * factor);
  return product;
}

bool DamageExpression::TryCompute(const Character* owner, int& amount) const {
  amount = fixedAmount;
  if (isFixed) return true;
  amount = 0;
  if (!problem.empty()) Log::Warning(problem);
  if (!problem.empty() || terms.empty() || !owner || !owner->Data()) return false;
  float sum = 0;
  // Rounding waits for the full sum: 150% of 33 plus 20% of 12 is 49.5 + 2.4 = 51.9, so 52.
  for (const Term& term : terms)
    sum += float(int64_t(term.Percent) * owner->BattleAttributes().GetAttributeValue(term.Key)) / 100;
  amount = RoundToInt(sum);
  return true;
}

}  // namespace sixfold
