// A fixed stretch of memory for pictures. The first touch of fresh memory can cost more than decoding a picture into
// it, so a thread touches the pool in advance, and what is given back is used again. Safe to use from any thread.
#pragma once
#include <cstddef>
#include <map>
#include <mutex>
#include <span>

namespace sixfold::raster {

class PixelPool {
 public:
  static constexpr size_t kAlignment = 64;

  explicit PixelPool(std::span<std::byte> memory) : memory_(memory) {}  // nothing can be taken until Fill has run
  void Fill();  // touches the memory, and hands it out piece by piece

  void* Take(size_t bytes);  // not cleared; null if no free block is large enough
  void Give(void* block, size_t bytes);
  bool Owns(const void* block) const;

 private:
  const std::span<std::byte> memory_;
  std::mutex mutex_;
  std::map<std::byte*, size_t> free_;  // start and size; no two blocks are adjacent
};

}  // namespace sixfold::raster
