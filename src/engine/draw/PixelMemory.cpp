/*
 * Serves each request for zeroed memory from the first source that can meet it: the pool, then a
 * mapping on huge pages, then the heap. The size written to `mapped` travels with the pointer and
 * later tells FreePixels which way to give it back; 0 stands for the heap. Off Linux, or under the
 * address sanitizer, the heap is the sole source.
 */
#include "engine/draw/PixelMemory.h"

#include <cstdint>
#include <cstdlib>
#include <cstring>
#include <new>
#include <thread>
#include <utility>

#include "engine/draw/PixelPool.h"

// The address sanitizer watches the heap only.
#if defined(__linux__) && !__has_feature(address_sanitizer)
#define SIXFOLD_LARGE_PAGES
#include <sys/mman.h>
#endif

namespace sixfold {

#ifdef SIXFOLD_LARGE_PAGES
namespace {

constexpr size_t kPage = 2 << 20, kWorthIt = 1 << 20;
constexpr size_t kPoolBytes = 64 << 20, kLeastPooled = 4 << 10;

// On the border of a large page, else the system can't give one.
void* Map(size_t bytes) {
  void* all = mmap(nullptr, bytes + kPage, PROT_READ | PROT_WRITE, MAP_PRIVATE | MAP_ANONYMOUS, -1, 0);
  if (all == MAP_FAILED) return nullptr;
  char* start = static_cast<char*>(all);
  // If the mapping starts 0.5 MB past a border, 1.5 MB is cut off in front and the remaining 0.5
  // MB of the spare page behind.
  const size_t before = (kPage - reinterpret_cast<uintptr_t>(all) % kPage) % kPage;
  if (before > 0) munmap(start, before);
  munmap(start + before + bytes, kPage - before);
  madvise(start + before, bytes, MADV_HUGEPAGE);
  return start + before;
}

// Never destroyed: pictures, and the thread that fills it, may outlive everything else.
raster::PixelPool& Pool() {
  static raster::PixelPool* pool = [] {
    auto* memory = static_cast<std::byte*>(Map(kPoolBytes));
    return new raster::PixelPool({memory, memory ? kPoolBytes : 0});
  }();
  return *pool;
}

}  // namespace
#endif

void StartPixelPool() {
#ifdef SIXFOLD_LARGE_PAGES
  static bool started = false;
  if (!std::exchange(started, true)) std::thread(&raster::PixelPool::Fill, &Pool()).detach();
#endif
}

void* AllocatePixels(size_t bytes, size_t& mapped) {
#ifdef SIXFOLD_LARGE_PAGES
  if (void* pixels = bytes >= kLeastPooled ? Pool().Take(bytes) : nullptr) {
    mapped = bytes;
    // Pool memory still holds the last picture, unlike a fresh mapping or calloc, which are zero
    // already.
    return std::memset(pixels, 0, bytes);
  }
  if (bytes >= kWorthIt) {
    const size_t whole = (bytes + kPage - 1) / kPage * kPage;
    if (void* pixels = Map(whole)) return mapped = whole, pixels;
  }
#endif
  mapped = 0;
  // calloc may return null for zero bytes, which would look like a failure.
  void* pixels = std::calloc(bytes > 0 ? bytes : 1, 1);
  if (!pixels) throw std::bad_alloc();
  return pixels;
}

void FreePixels::operator()(void* pixels) const {
#ifdef SIXFOLD_LARGE_PAGES
  if (mapped > 0) {
    // Both kinds have a size in `mapped`, so the address decides.
    Pool().Owns(pixels) ? Pool().Give(pixels, mapped) : void(munmap(pixels, mapped));
    return;
  }
#endif
  std::free(pixels);
}

}  // namespace sixfold
