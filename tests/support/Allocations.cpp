/*
 * Replaces the program's global `new` and `delete` so that requests for memory can be counted.
 * Each form of `new` adds to a shared atomic total and to a counter of the calling thread, then
 * takes the memory from the C heap. Releases are not counted, so the totals only grow.
 */
#include "support/Allocations.h"

#include <atomic>
#include <cstdlib>
#include <new>

namespace {
std::atomic<int64_t> count;
thread_local int64_t countOnThisThread = 0;

void Count() { ++count, ++countOnThisThread; }

void* Allocate(size_t size) {
  Count();
  // malloc(0) may return null, which would look like a failure here, so an empty request asks for
  // one byte.
  if (void* memory = std::malloc(size ? size : 1)) return memory;
  throw std::bad_alloc();
}
void* Allocate(size_t size, std::align_val_t alignment) {
  Count();
  const size_t step = size_t(alignment);
  // The size is rounded up to a multiple of the alignment: 20 bytes aligned to 16 become 32.
  if (void* memory = std::aligned_alloc(step, (size + step - 1) / step * step)) return memory;
  throw std::bad_alloc();
}
}  // namespace

int64_t Allocations() { return count; }
int64_t AllocationsOnThisThread() { return countOnThisThread; }

void* operator new(size_t size) { return Allocate(size); }
void* operator new[](size_t size) { return Allocate(size); }
// Reports failure by returning null instead of throwing, but counts the request all the same.
void* operator new(size_t size, const std::nothrow_t&) noexcept { return Count(), std::malloc(size ? size : 1); }
void* operator new[](size_t size, const std::nothrow_t&) noexcept { return Count(), std::malloc(size ? size : 1); }
void* operator new(size_t size, std::align_val_t alignment) { return Allocate(size, alignment); }
void* operator new[](size_t size, std::align_val_t alignment) { return Allocate(size, alignment); }
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete[](void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }
void operator delete[](void* memory, size_t) noexcept { std::free(memory); }
void operator delete(void* memory, std::align_val_t) noexcept { std::free(memory); }
void operator delete[](void* memory, std::align_val_t) noexcept { std::free(memory); }
void operator delete(void* memory, size_t, std::align_val_t) noexcept { std::free(memory); }
void operator delete[](void* memory, size_t, std::align_val_t) noexcept { std::free(memory); }
