/*
 * Gives the popup's methods empty bodies, so neither filterState nor onChanged is kept.
 */
#include "roster/CelFilter.h"

namespace sixfold {

void CelFilter::Setup(CharacterFilterState*, std::function<void()>) {}
void CelFilter::Show() {}
void CelFilter::Hide() {}
void CelFilter::Toggle() {}

}  // namespace sixfold
