// Zero-filled memory for pictures. Faulting in small pages can take longer than decoding a picture, so large pictures
// use huge pages.
#pragma once
#include <cstddef>
#include <memory>

namespace sixfold {

struct FreePixels {
  size_t mapped = 0;  // bytes taken from the system directly; 0: from the heap
  void operator()(void* pixels) const;
};
template <class T>
using PixelMemory = std::unique_ptr<T[], FreePixels>;

void* AllocatePixels(size_t bytes, size_t& mapped);
// Starts to fill a pool of 64 MB for AllocatePixels, once in a process. It is for a program that shows many new
// pictures; filling it would slow the first frames, so call it after those.
void StartPixelPool();

template <class T>
PixelMemory<T> NewPixels(size_t count) {
  FreePixels release;
  void* pixels = AllocatePixels(count * sizeof(T), release.mapped);
  return PixelMemory<T>(static_cast<T*>(pixels), release);
}

}  // namespace sixfold
