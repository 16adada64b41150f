// Parameter helpers that several buffs share.
#pragma once
#include "battle/buffs/Buff.h"

namespace sixfold {

template <class Number>
Number PositiveOr(std::string_view text, Number otherwise) {
  std::optional<Number> number;
  if constexpr (std::is_same_v<Number, int>)
    number = ParseInt(text);
  else
    number = ParseFloat(text);
  return number && *number > 0 ? *number : otherwise;
}

// The damage of a grip or stranglehold: a percentage of its source's attack.
inline int DamageOfGrip(const Character* source, float attackPercent) {
  return std::max(1, RoundToInt(attackPercent * float(source->BattleAttributes().PhysicalAttack()) / 100));
}

// A buff whose parameter is a percentage. The template argument is the default.
template <int kUsual>
class PercentBuff : public Buff {
 public:
  float Percent() const { return percent; }

 protected:
  void SetParam(std::string_view param) override { percent = ParseFloat(param).value_or(kUsual); }

 private:
  float percent = kUsual;
};

// Sums the percentages of a class of buffs, from one source or from all. Negative values count as 0.
template <class B>
float SumPercent(const Character* carrier, const Character* source = nullptr) {
  if (!carrier || !carrier->GetBuffController().Has<B>()) return 0;
  float sum = 0;
  for (const auto& buff : carrier->GetBuffController().GetBuffsByType<B>())
    if (!source || buff->IsSameSource(source)) sum += std::max(0.0f, buff->Percent());
  return sum;
}

}  // namespace sixfold
