// Helpers that the battle's cards, bars and panels share.
#pragma once
#include <optional>
#include <string>

#include "engine/assets/Template.h"
#include "shell/ui/InstancePool.h"
#include "shell/ui/OptionalParts.h"

namespace sixfold {

inline float Ratio(int value, int max) { return max > 0 ? float(value) / float(max) : 0; }

// Takes a cell from the pool, creating the pool on first use. Returns null if the template is missing.
template <class Cell>
Cell* FetchCell(std::optional<InstancePool>& pool, const std::string& address, Node* parent) {
  if (!pool) {
    const auto* prefab = Assets::Load<Template>(address);
    if (!prefab) return nullptr;
    pool.emplace(prefab->prototype, 0, parent);
  }
  Cell* cell = pool->Fetch()->template GetOrAdd<Cell>();
  cell->EnsureBound();
  return cell;
}

}  // namespace sixfold
