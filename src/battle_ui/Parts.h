// Small things that the battle's cards, bars and panels share.
#pragma once
#include "engine/core/Object.h"

namespace sixfold {

// Of what a template may lack.
template <class T>
void Show(const Ref<T>& part, bool flag) {
  if (part) part->SetActive(flag);
}

inline float Ratio(int value, int max) { return max > 0 ? float(value) / float(max) : 0; }

}  // namespace sixfold
