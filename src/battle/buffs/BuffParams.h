// What many buffs read from their parameters.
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

// What grips and strangles its owner hurts it by a percentage of its source's attack.
inline int DamageOfGrip(const Character* source, float attackPercent) {
  return std::max(1, RoundToInt(attackPercent * float(source->BattleAttributes().PhysicalAttack()) / 100));
}

// A buff whose parameter is a percentage. Without one it is the usual.
template <int kUsual>
class PercentBuff : public Buff {
 public:
  float Percent() const { return percent; }

 protected:
  void SetParam(std::string_view param) override { percent = ParseFloat(param).value_or(kUsual); }

 private:
  float percent = kUsual;
};

// What the buffs of a class add up to, those from one source or all. Negative ones take nothing away.
template <class B>
float SumPercent(const Character* carrier, const Character* source = nullptr) {
  if (!carrier || !carrier->GetBuffController().Has<B>()) return 0;
  float sum = 0;
  for (const auto& buff : carrier->GetBuffController().GetBuffsByType<B>())
    if (!source || buff->IsSameSource(source)) sum += std::max(0.0f, buff->Percent());
  return sum;
}

}  // namespace sixfold
