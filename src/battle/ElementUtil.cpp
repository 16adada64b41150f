#include "battle/ElementUtil.h"

namespace sixfold {

bool ElementUtil::Restrains(ElementType, ElementType) { return false; }
ElementRelation ElementUtil::GetRelation(ElementType, ElementType) { return ElementRelation::Normal; }
float ElementUtil::GetDamageMultiplier(ElementRelation) { return 1; }

}  // namespace sixfold
