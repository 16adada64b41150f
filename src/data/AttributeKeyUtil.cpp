#include "data/AttributeKeyUtil.h"

namespace sixfold {

bool AttributeKeyUtil::TryParse(std::string_view raw, AttributeKey& key) {
  const auto parsed = ParseEnum<AttributeKey>(raw);
  key = parsed.value_or(AttributeKey{});
  return parsed.has_value();
}

}  // namespace sixfold
