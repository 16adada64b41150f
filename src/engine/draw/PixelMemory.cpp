#include "engine/draw/PixelMemory.h"

#include <cstdint>
#include <cstdlib>
#include <new>

// The address sanitizer watches the heap only.
#if defined(__linux__) && !__has_feature(address_sanitizer)
#define SIXFOLD_LARGE_PAGES
#include <sys/mman.h>
#endif

namespace sixfold {

#ifdef SIXFOLD_LARGE_PAGES
namespace {

constexpr size_t kPage = 2 << 20, kWorthIt = 1 << 20;

// On the border of a large page, else the system can't give one.
void* Map(size_t bytes) {
  void* all = mmap(nullptr, bytes + kPage, PROT_READ | PROT_WRITE, MAP_PRIVATE | MAP_ANONYMOUS, -1, 0);
  if (all == MAP_FAILED) return nullptr;
  char* start = static_cast<char*>(all);
  const size_t before = (kPage - reinterpret_cast<uintptr_t>(all) % kPage) % kPage;
  if (before > 0) munmap(start, before);
  munmap(start + before + bytes, kPage - before);
  madvise(start + before, bytes, MADV_HUGEPAGE);
  return start + before;
}

}  // namespace
#endif

void* AllocatePixels(size_t bytes, size_t& mapped) {
#ifdef SIXFOLD_LARGE_PAGES
  if (bytes >= kWorthIt) {
    const size_t whole = (bytes + kPage - 1) / kPage * kPage;
    if (void* pixels = Map(whole)) return mapped = whole, pixels;
  }
#endif
  mapped = 0;
  void* pixels = std::calloc(bytes > 0 ? bytes : 1, 1);
  if (!pixels) throw std::bad_alloc();
  return pixels;
}

void FreePixels::operator()(void* pixels) const {
#ifdef SIXFOLD_LARGE_PAGES
  if (mapped > 0) {
    munmap(pixels, mapped);
    return;
  }
#endif
  std::free(pixels);
}

}  // namespace sixfold
