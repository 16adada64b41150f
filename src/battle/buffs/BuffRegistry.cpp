/*
 * Keeps one maker function per buff id, in a table indexed by the id.
 */
#include "battle/buffs/BuffRegistry.h"

#include <array>

#include "engine/core/Log.h"

namespace sixfold {
namespace {

auto& Makers() {
  static std::array<Shared<Buff> (*)(), EnumCount<BuffId>()> makers{};
  return makers;
}

}  // namespace

void BuffRegistry::Add(BuffId id, Maker maker) { Makers()[size_t(id)] = maker; }

Shared<Buff> BuffRegistry::Make(BuffId id) {
  // An id beyond the enum gives null like an unregistered one, instead of reading past the table.
  const Maker maker = size_t(id) < Makers().size() ? Makers()[size_t(id)] : nullptr;
  if (maker) return maker();
  Log::Warning(Format("未找到Buff类: {0}", int(id)));
  return {};
}

}  // namespace sixfold
