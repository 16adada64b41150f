/*
 * Defines CelGift's data and red-dot calls as having no effect.
 */
#include "summon_shop/CelGift.h"

namespace sixfold {

void CelGift::SetData(std::string, std::string, const std::string&, Color, std::function<void(const std::string&)>) {}
void CelGift::RefreshRedDot() {}

}  // namespace sixfold
