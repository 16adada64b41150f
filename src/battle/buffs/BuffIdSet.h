#pragma once
#include <cstdint>
#include <initializer_list>

#include "data/Enums.h"

namespace sixfold {

// A bit set of buff ids. Each hit makes a dozen lookups, so they must be cheap.
class BuffIdSet {
 public:
  constexpr BuffIdSet() = default;
  constexpr BuffIdSet(std::initializer_list<BuffId> ids) {
    for (const BuffId id : ids) Add(id);
  }
  constexpr void Add(BuffId id) { bits_[size_t(id) / 64] |= Bit(id); }
  constexpr bool Contains(BuffId id) const { return bits_[size_t(id) / 64] & Bit(id); }
  constexpr bool Meets(const BuffIdSet& other) const {
    return (bits_[0] & other.bits_[0]) != 0 || (bits_[1] & other.bits_[1]) != 0;
  }
  constexpr bool operator==(const BuffIdSet&) const = default;

 private:
  static constexpr uint64_t Bit(BuffId id) { return uint64_t(1) << size_t(id) % 64; }
  uint64_t bits_[2] = {};
  static_assert(EnumCount<BuffId>() <= 8 * sizeof bits_);
};

}  // namespace sixfold
