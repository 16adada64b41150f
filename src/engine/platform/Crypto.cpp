/*
 * Encrypts with AES-256 in CBC mode and computes digests, keyed digests and random bytes through
 * OpenSSL. Calls that fail inside the library throw by way of Require, while Decrypt answers input
 * of a wrong length or padding with an empty result. Encrypt and Decrypt add and check the padding
 * themselves and share RunAes, which takes whole blocks only.
 */
#include "engine/platform/Crypto.h"

#include <openssl/core_names.h>
#include <openssl/crypto.h>
#include <openssl/err.h>
#include <openssl/evp.h>
#include <openssl/rand.h>

#include <algorithm>
#include <memory>
#include <stdexcept>

namespace sixfold {
namespace {

constexpr size_t kBlock = 16;

// The library fails at these calls only when it is out of memory or broken.
void Require(bool done) {
  if (done) return;
  char text[256];
  ERR_error_string_n(ERR_get_error(), text, sizeof text);
  throw std::runtime_error(std::string("crypto: ") + text);
}

// Makes a deleter out of a function, so that the library's objects are freed even when Require
// throws.
template <auto Free>
struct Freed {
  template <class T>
  void operator()(T* object) const {
    Free(object);
  }
};

// Whole blocks, without padding: that is done here, in the same time for every content.
Bytes RunAes(ByteView blocks, Crypto::Key key, Crypto::Vector vector, bool encrypt) {
  const std::unique_ptr<EVP_CIPHER_CTX, Freed<EVP_CIPHER_CTX_free>> context(EVP_CIPHER_CTX_new());
  Require(context && EVP_CipherInit_ex2(context.get(), EVP_aes_256_cbc(), key.data(), vector.data(), encrypt, nullptr));
  // With its own padding on, the library would hold back the last block when decrypting, and the
  // count checked below would not match.
  EVP_CIPHER_CTX_set_padding(context.get(), 0);

  Bytes result(blocks.size());
  // A multiple of the block size, so each piece gives out as many bytes as it takes in. The
  // context carries the chain on from one piece to the next.
  constexpr size_t kPiece = size_t(1) << 30;  // the library counts in int
  for (size_t at = 0; at < blocks.size(); at += kPiece) {
    const size_t length = std::min(kPiece, blocks.size() - at);
    int done = 0;
    Require(EVP_CipherUpdate(context.get(), result.data() + at, &done, blocks.data() + at, int(length)) &&
            size_t(done) == length);
  }
  return result;
}

}  // namespace

Bytes Crypto::Encrypt(ByteView plain, Key key, Vector vector) {
  // From 1 to 16, never 0: 5 bytes get 11 bytes of value 11, and 16 bytes get a whole block more.
  // Decrypt can thus rely on the last byte.
  const size_t padding = kBlock - plain.size() % kBlock;
  Bytes padded;
  padded.reserve(plain.size() + padding);
  padded.assign(plain.begin(), plain.end());
  padded.insert(padded.end(), padding, uint8_t(padding));
  return RunAes(padded, key, vector, true);
}

std::optional<Bytes> Crypto::Decrypt(ByteView cipher, Key key, Vector vector) {
  if (cipher.empty() || cipher.size() % kBlock != 0) return std::nullopt;
  Bytes plain = RunAes(cipher, key, vector, false);

  const unsigned padding = plain.back();
  unsigned wrong = unsigned(padding == 0) | unsigned(padding > kBlock);
  for (unsigned i = 1; i <= kBlock; ++i) {
    // All ones for a byte that belongs to the padding, otherwise zero. With a padding of 3 all 16
    // bytes are still visited, but only the last three can set a bit in wrong.
    const unsigned counts = 0u - unsigned(i <= padding);
    wrong |= counts & (plain[plain.size() - i] ^ padding);
  }
  if (wrong != 0) return std::nullopt;
  plain.resize(plain.size() - padding);
  return plain;
}

Crypto::Digest Crypto::Sha256(ByteView bytes) {
  Digest digest;
  Require(EVP_Digest(bytes.data(), bytes.size(), digest.data(), nullptr, EVP_sha256(), nullptr));
  return digest;
}

Crypto::Digest Crypto::HmacSha256(ByteView key, std::initializer_list<ByteView> pieces) {
  // Fetched once and shared by all calls.
  static EVP_MAC* const kind = EVP_MAC_fetch(nullptr, "HMAC", nullptr);
  const std::unique_ptr<EVP_MAC_CTX, Freed<EVP_MAC_CTX_free>> context(EVP_MAC_CTX_new(kind));
  char name[] = "SHA256";
  const OSSL_PARAM options[] = {OSSL_PARAM_construct_utf8_string(OSSL_MAC_PARAM_DIGEST, name, 0),
                                OSSL_PARAM_construct_end()};
  const uint8_t none = 0;  // an empty key is one too, but a null pointer means "keep the last"
  Require(context && EVP_MAC_init(context.get(), key.empty() ? &none : key.data(), key.size(), options));
  // The pieces are joined without a mark between them: "ab" and "c" give the same digest as "abc".
  for (const ByteView piece : pieces) Require(EVP_MAC_update(context.get(), piece.data(), piece.size()));
  Digest digest;
  size_t length = 0;
  Require(EVP_MAC_final(context.get(), digest.data(), &length, digest.size()) && length == digest.size());
  return digest;
}

bool Crypto::Equal(ByteView a, ByteView b) {
  // The time of the comparison depends on the length, not on where the first difference is.
  return a.size() == b.size() && (a.empty() || CRYPTO_memcmp(a.data(), b.data(), a.size()) == 0);
}

std::string Crypto::Hex(ByteView bytes) {
  std::string text;
  text.reserve(bytes.size() * 2);
  for (const uint8_t byte : bytes) (text += "0123456789abcdef"[byte >> 4]) += "0123456789abcdef"[byte & 15];
  return text;
}

// The library takes the count as an int, so a single call has to stay below 2^31 bytes.
void Crypto::FillRandom(std::span<uint8_t> bytes) { Require(RAND_bytes(bytes.data(), int(bytes.size())) == 1); }

}  // namespace sixfold
