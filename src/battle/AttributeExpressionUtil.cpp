/*
 * Turns text such as "150%PhysicalAttack+50%Strength" into a whole number. NextTerm cuts one term
 * after another off the front of the text, and TryCompute looks up each name, adds up the shares
 * and rounds the total.
 */
#include "battle/AttributeExpressionUtil.h"

#include "battle/Character.h"
#include "data/AttributeKeyUtil.h"
#include "data/CharacterData.h"
#include "engine/core/Log.h"

namespace sixfold {
namespace {

bool IsDigit(char c) { return c >= '0' && c <= '9'; }
bool IsWordPart(char c) { return IsDigit(c) || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '_'; }

}  // namespace

std::optional<AttributeExpressionUtil::Term> AttributeExpressionUtil::NextTerm(std::string_view& text) {
  for (size_t sign = text.find('%'); sign != text.npos; sign = text.find('%', sign + 1)) {
    size_t begin = sign, end = sign + 1;
    while (begin > 0 && IsDigit(text[begin - 1])) --begin;
    while (end < text.size() && IsWordPart(text[end])) ++end;
    // A sign without digits before it or a name after it is no term; the search goes on at the
    // next sign.
    if (begin == sign || end == sign + 1) continue;
    int64_t percent = 0;
    // Limited after each digit, so a long row of digits can't overflow.
    for (const char digit : text.substr(begin, sign - begin)) percent = Saturate(percent * 10 + (digit - '0'));
    // The name is a view into the caller's text and lives only as long as that does.
    const Term term{int(percent), text.substr(sign + 1, end - sign - 1)};
    text.remove_prefix(end);
    return term;
  }
  return {};
}

bool AttributeExpressionUtil::TryCompute(const CharacterAttributes& attributes, std::string_view expression,
                                         int& amount) {
  amount = 0;
  if (expression.empty()) return false;
  std::string_view rest = expression;
  auto term = NextTerm(rest);
  if (!term) {
    Log::Warning(Format("无法解析属性表达式: {0}", expression));
    return false;
  }
  float sum = 0;
  for (; term; term = NextTerm(rest)) {
    AttributeKey key;
    if (!AttributeKeyUtil::TryParse(term->Name, key)) {
      Log::Warning(Format("无法识别的属性键: {0}", term->Name));
      // One unknown name rejects the whole expression; the amount is still 0, as the sum is stored
      // only at the end.
      return false;
    }
    // Fractions are kept until the end: with 81 PhysicalAttack and 21 Strength, the example in the
    // header gives 121.5 + 10.5 = 132.
    sum += float(term->Times(attributes.GetAttributeValue(key))) / 100;
  }
  amount = RoundToInt(sum);
  return true;
}

bool AttributeExpressionUtil::TryCompute(const Character* owner, std::string_view expression, int& amount) {
  amount = 0;
  return owner && owner->Data() && TryCompute(owner->Data()->battleAttributes, expression, amount);
}

}  // namespace sixfold
