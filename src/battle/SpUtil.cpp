#include "battle/SpUtil.h"

namespace sixfold {

int SpUtil::GainSp(Character* target, int amount) { return target ? GainSp(target->Data().get(), amount) : 0; }
int SpUtil::GainSp(CharacterData* target, int amount, std::optional<Vec2>) {
  if (!target || target->IsDead() || amount <= 0) return 0;
  const int before = target->battleAttributes.sp;
  target->battleAttributes.SetSp(AddSaturated(before, amount));
  return target->battleAttributes.sp - before;
}
int SpUtil::LoseSp(Character*, int) { return 0; }
void SpUtil::ShowSpGainText(Vec2, int) {}
void SpUtil::ShowSpLossText(Vec2, int) {}

}  // namespace sixfold
