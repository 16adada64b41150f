/*
 * Parses configured amounts, either plain or with a percent sign.
 */
#include "data/ModifierAmount.h"

#include "engine/core/Log.h"
#include "engine/core/Text.h"

namespace sixfold {

bool ModifierAmount::TryParse(std::string_view raw, ModifierAmount& amount) {
  // Cleared first, so that a failed parse leaves 0 and not the caller's old value.
  amount = {};
  std::string_view text = Trim(raw);
  const bool isPercent = text.ends_with('%');
  if (isPercent) text.remove_suffix(1);
  const auto value = ParseFloat(text);
  // Infinity and NaN count as invalid, so they never reach ComputeAmount.
  if (!value || !std::isfinite(*value)) return false;
  amount = {isPercent, *value};
  return true;
}

ModifierAmount ModifierAmount::Parse(std::string_view raw) {
  ModifierAmount amount;
  if (!TryParse(raw, amount)) Log::Warning(Format("ModifierAmount 解析失败: {0}", raw));
  return amount;
}

}  // namespace sixfold
