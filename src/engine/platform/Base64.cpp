/*
 * Converts between bytes and Base64 text, three bytes to four characters at a time through a
 * 24-bit group. Decode accepts only what Encode could have written, so each content has exactly
 * one text.
 */
#include "engine/platform/Base64.h"

#include <array>

namespace sixfold {
namespace {

constexpr std::string_view kAlphabet = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

constexpr auto kValues = [] {
  std::array<int8_t, 256> values;
  values.fill(-1);
  for (size_t i = 0; i < kAlphabet.size(); ++i) values[uint8_t(kAlphabet[i])] = int8_t(i);
  return values;
}();

}  // namespace

std::string Base64::Encode(ByteView bytes) {
  std::string text;
  text.reserve((bytes.size() + 2) / 3 * 4);
  for (size_t at = 0; at < bytes.size(); at += 3) {
    const size_t count = std::min<size_t>(3, bytes.size() - at);
    uint32_t bits = 0;
    // Absent bytes count as zero: the single byte 0x4D gives the group 0x4D0000 and the text
    // "TQ==".
    for (size_t i = 0; i < 3; ++i) bits = bits << 8 | (i < count ? bytes[at + i] : 0);
    for (size_t i = 0; i < 4; ++i) text += i <= count ? kAlphabet[bits >> (18 - 6 * i) & 63] : '=';
  }
  return text;
}

std::optional<Bytes> Base64::Decode(std::string_view text) {
  if (text.size() % 4 != 0) return std::nullopt;
  const size_t padding = text.ends_with("==") ? 2 : text.ends_with('=') ? 1 : 0;
  Bytes bytes;
  bytes.reserve(text.size() / 4 * 3);
  for (size_t at = 0; at < text.size(); at += 4) {
    // Padding is allowed in the last group only; elsewhere the sign has the value -1 and is
    // refused.
    const size_t left = at + 4 == text.size() ? padding : 0;
    uint32_t bits = 0;
    for (size_t i = 0; i < 4; ++i) {
      const int value = i < 4 - left ? kValues[uint8_t(text[at + i])] : 0;
      if (value < 0) return std::nullopt;
      bits = bits << 6 | uint32_t(value);
    }
    // The bits that padding leaves over must be zero: "TQ==" passes, "TR==" does not.
    if ((bits & ((1u << (8 * left)) - 1)) != 0) return std::nullopt;
    for (size_t i = 0; i < 3 - left; ++i) bytes.push_back(uint8_t(bits >> (16 - 8 * i)));
  }
  return bytes;
}

}  // namespace sixfold
