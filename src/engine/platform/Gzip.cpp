#include "engine/platform/Gzip.h"

#include <libdeflate.h>

#include <memory>
#include <new>

namespace sixfold {
namespace {

constexpr size_t kFrame = 18;  // header and trailer of a member
constexpr size_t kBestRatio = 1032;

uint32_t StatedLength(ByteView packed) {  // the last four bytes, lowest first
  uint32_t length = 0;
  for (int i = 1; i <= 4; ++i) length = length << 8 | packed[packed.size() - size_t(i)];
  return length;
}

}  // namespace

// Fresh memory costs as much as the packing, so the bound, ten times the result, is not cleared.
Bytes Gzip::Pack(ByteView plain, int level) {
  struct Free {
    void operator()(libdeflate_compressor* packer) const { libdeflate_free_compressor(packer); }
  };
  const std::unique_ptr<libdeflate_compressor, Free> packer(libdeflate_alloc_compressor(level));
  if (!packer) throw std::bad_alloc();
  const size_t bound = libdeflate_gzip_compress_bound(packer.get(), plain.size());
  const std::unique_ptr<uint8_t[]> packed(new uint8_t[bound]);
  const size_t length = libdeflate_gzip_compress(packer.get(), plain.data(), plain.size(), packed.get(), bound);
  return Bytes(packed.get(), packed.get() + length);
}

std::optional<Bytes> Gzip::Unpack(ByteView packed, size_t maxBytes) {
  if (packed.size() < kFrame) return std::nullopt;
  const size_t length = StatedLength(packed);
  // A lie about the length must not cost memory.
  if (length > maxBytes || length / kBestRatio > packed.size()) return std::nullopt;
  Bytes plain(length);
  if (!UnpackInto(packed, plain)) return std::nullopt;
  return plain;
}

bool Gzip::UnpackInto(ByteView packed, std::span<uint8_t> plain) {
  struct Free {
    void operator()(libdeflate_decompressor* unpacker) const { libdeflate_free_decompressor(unpacker); }
  };
  const std::unique_ptr<libdeflate_decompressor, Free> unpacker(libdeflate_alloc_decompressor());
  if (!unpacker) throw std::bad_alloc();
  size_t read = 0, written = 0;
  const libdeflate_result result = libdeflate_gzip_decompress_ex(unpacker.get(), packed.data(), packed.size(),
                                                                 plain.data(), plain.size(), &read, &written);
  return result == LIBDEFLATE_SUCCESS && read == packed.size() && written == plain.size();
}

}  // namespace sixfold
