// What the gem panels' filters have in common.
#pragma once
#include <set>

#include "data/Enums.h"

namespace sixfold {

// In the order of the chips.
inline constexpr ElementType kFilterElements[] = {ElementType::Fire,     ElementType::Ice,   ElementType::Wood,
                                                  ElementType::Electric, ElementType::Light, ElementType::Dark,
                                                  ElementType::None};

// The ticked values of one row of chips. With none ticked, everything passes.
template <class T>
class GemFilter {
 public:
  bool Passes(T value) const { return ticked.empty() || Has(value); }
  bool Has(T value) const { return ticked.contains(value); }
  int Count() const { return int(ticked.size()); }
  void Clear() { ticked.clear(); }
  void Toggle(T value) {
    if (!ticked.erase(value)) ticked.insert(value);
  }

 private:
  std::set<T> ticked;
};

}  // namespace sixfold
