// Arithmetic on premultiplied pixels, four at a time, the same on every processor. For the drawing code only.
#pragma once
#include <cstdint>
#include <cstring>

namespace sixfold::pixels {

using Four = uint32_t __attribute__((vector_size(16)));
using Lanes = uint16_t __attribute__((vector_size(16)));  // every other byte of four pixels

inline constexpr uint32_t kEven = 0x00FF00FF;

inline Four All(uint32_t value) { return Four{value, value, value, value}; }
inline Four Load(const uint32_t* from) {
  Four pixels;
  std::memcpy(&pixels, from, sizeof pixels);
  return pixels;
}
inline void Store(uint32_t* to, Four pixels) { std::memcpy(to, &pixels, sizeof pixels); }

inline Lanes Even(Four pixels) { return Lanes(pixels & kEven); }      // blue and red
inline Lanes Odd(Four pixels) { return Lanes(pixels >> 8 & kEven); }  // green and alpha
inline Four Join(Lanes even, Lanes odd) { return Four(even) | Four(odd) << 8; }

// Divides products of two bytes, or sums of them that stay below 65408, by 255, rounded.
inline Lanes Divide255(Lanes product) {
  product += 128;
  return (product + (product >> 8)) >> 8;
}

// The alpha of each pixel in both of its lanes.
inline Lanes Alpha(Four pixels) {
  const Four alpha = pixels >> 24;
  return Lanes(alpha | alpha << 16);
}

inline Four Scale(Four pixels, Lanes by) { return Join(Divide255(Even(pixels) * by), Divide255(Odd(pixels) * by)); }
inline Four Multiply(Four pixels, Four color) {
  return Join(Divide255(Even(pixels) * Even(color)), Divide255(Odd(pixels) * Odd(color)));
}
inline Four Over(Four below, Four above) { return above + Scale(below, 255 - Alpha(above)); }

// From `from` at 0 to `to` at 255.
inline Four Mix(Four from, Four to, Lanes amount) {
  return Join(Divide255(Even(to) * amount + Even(from) * (255 - amount)),
              Divide255(Odd(to) * amount + Odd(from) * (255 - amount)));
}

// Calls `change(below, index)` for each group of four pixels in a row and stores the result. The last group may extend
// past the row, so whatever it reads at `index` must be readable for three more pixels.
template <class F>
inline void ForRow(uint32_t* row, int count, F&& change) {
  int i = 0;
  for (; i + 4 <= count; i += 4) Store(row + i, change(Load(row + i), i));
  if (i == count) return;
  uint32_t rest[4] = {};
  std::memcpy(rest, row + i, size_t(count - i) * 4);
  Store(rest, change(Load(rest), i));
  std::memcpy(row + i, rest, size_t(count - i) * 4);
}

}  // namespace sixfold::pixels
