#include "battle/buffs/StatusBuff.h"

#include <array>

namespace sixfold {
namespace {

auto& Initial() {
  static std::array<std::optional<StatusInfo>, EnumCount<ElementType>()> statuses;
  return statuses;
}

}  // namespace

void StatusBuff::OnRetrigger(Character*) {
  Refresh(Duration(), ParamStr());
  Owner()->GetBuffController().RefreshIcons(Owner());
}

void StatusRegistry::Register(ElementType element, const StatusInfo& info) {
  if (element != ElementType::None) Initial()[size_t(element)] = info;
}
const StatusInfo* StatusRegistry::GetInitial(ElementType element) {
  const auto& status = Initial()[size_t(element)];
  return status ? &*status : nullptr;
}

}  // namespace sixfold
