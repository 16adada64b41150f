/*
 * Keeps the free blocks in a map ordered by address and hands out pieces of them under one lock.
 * Fill offers the memory through Give, just as a user returns a block, so Take can succeed from
 * the first piece on. Take and Give round sizes up alike, so a block must come back with the size
 * it was asked for.
 */
#include "engine/draw/PixelPool.h"

#include <algorithm>
#include <cstring>
#include <functional>

namespace sixfold::raster {
namespace {

size_t Aligned(size_t bytes) {
  return (bytes + PixelPool::kAlignment - 1) / PixelPool::kAlignment * PixelPool::kAlignment;
}

}  // namespace

void PixelPool::Fill() {
  constexpr size_t kPiece = 2 << 20;
  for (size_t at = 0; at < memory_.size(); at += kPiece) {
    const size_t bytes = std::min(kPiece, memory_.size() - at);
    // Written before the lock is taken in Give, so other threads don't wait for the page faults.
    std::memset(&memory_[at], 0, bytes);
    Give(&memory_[at], bytes);
  }
}

// From the smallest block that fits, which keeps the large ones for backdrops.
void* PixelPool::Take(size_t bytes) {
  bytes = Aligned(bytes);
  const std::lock_guard lock(mutex_);
  auto best = free_.end();
  for (auto block = free_.begin(); block != free_.end(); ++block)
    if (block->second >= bytes && (best == free_.end() || block->second < best->second)) best = block;
  if (best == free_.end()) return nullptr;
  const auto [start, size] = *best;
  free_.erase(best);
  if (size > bytes) free_.emplace(start + bytes, size - bytes);
  return start;
}

void PixelPool::Give(void* block, size_t bytes) {
  const std::lock_guard lock(mutex_);
  const auto joinWithNext = [this](auto first) {
    const auto next = std::next(first);
    if (next == free_.end() || first->first + first->second != next->first) return;
    first->second += next->second;
    free_.erase(next);
  };
  const auto given = free_.emplace(static_cast<std::byte*>(block), Aligned(bytes)).first;
  joinWithNext(given);
  // This comes last, as it may erase the entry `given` points to.
  if (given != free_.begin()) joinWithNext(std::prev(given));
}

bool PixelPool::Owns(const void* block) const {
  const std::less<const void*> before;
  return !before(block, memory_.data()) && before(block, memory_.data() + memory_.size());
}

}  // namespace sixfold::raster
