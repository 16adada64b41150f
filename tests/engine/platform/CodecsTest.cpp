#include <gtest/gtest.h>

#include <set>

#include "engine/platform/Base64.h"
#include "engine/platform/Crypto.h"
#include "engine/platform/Guid.h"
#include "engine/platform/Gzip.h"
#include "engine/platform/Random.h"

namespace sixfold {
namespace {

Bytes Copy(ByteView view) { return {view.begin(), view.end()}; }

Bytes FromHex(std::string_view text) {
  Bytes bytes;
  for (size_t i = 0; i < text.size(); i += 2)
    bytes.push_back(uint8_t(std::stoi(std::string(text.substr(i, 2)), nullptr, 16)));
  return bytes;
}

// Compresses to something between noise and a single letter.
Bytes Sample(RandomSource& random, size_t length) {
  Bytes bytes(length);
  const int letters = random.Range(1, 257);
  for (uint8_t& byte : bytes) byte = uint8_t(random.Range(0, letters));
  return bytes;
}

// One to three changes of the kinds that happen to files: a byte, a lost end, something appended.
Bytes Damage(RandomSource& random, Bytes bytes) {
  for (int changes = random.Range(1, 4); changes > 0; --changes) {
    const int kind = random.Range(0, 4);
    if (kind == 0)
      bytes.push_back(uint8_t(random.Range(0, 256)));
    else if (kind == 1 && !bytes.empty())
      bytes.resize(random.Below(bytes.size()));
    else if (!bytes.empty())
      bytes[random.Below(bytes.size())] ^= uint8_t(1 << random.Range(0, 8));
  }
  return bytes;
}

TEST(Crypto, PublishedVectors) {
  EXPECT_EQ(Crypto::Hex(Crypto::Sha256(AsBytes("abc"))),
            "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
  EXPECT_EQ(Crypto::Hex(Crypto::Sha256({})), "e3b0c44298fc1c149afbf4c8996fb92427ae41e4649b934ca495991b7852b855");
  EXPECT_EQ(
      Crypto::Hex(Crypto::HmacSha256(AsBytes("Jefe"), {AsBytes("what do ya want "), {}, AsBytes("for nothing?")})),
      "5bdcc146bf60754e6a042426089575c75a003f089d2739839dec58b964ec3843");
  EXPECT_EQ(Crypto::Hex(Crypto::HmacSha256({}, {})),
            "b613679a0814d9ec772f95d778c35fc5ff1697c493715653c6c712144292c5ad");

  const Bytes key = FromHex("603deb1015ca71be2b73aef0857d77811f352c073b6108d72d9810a30914dff4");
  const Bytes vector = FromHex("000102030405060708090a0b0c0d0e0f");
  const Bytes cipher = Crypto::Encrypt(FromHex("6bc1bee22e409f96e93d7e117393172aae2d8a571e03ac9c9eb76fac45af8e51"),
                                       Crypto::Key(key), Crypto::Vector(vector));
  ASSERT_EQ(cipher.size(), 48u);
  EXPECT_EQ(Crypto::Hex(ByteView(cipher).first(32)),
            "f58c4c04d6e5f1ba779eabfb5f7bfbd69cfc4e967edb808d679f777bc6702c7d");
}

TEST(Crypto, DecryptGivesBackWhatWasEncryptedAndRefusesBadPadding) {
  RandomSource random(1);
  const auto key = Crypto::RandomBytes<32>();
  const auto vector = Crypto::RandomBytes<16>();
  for (size_t length = 0; length < 50; ++length) {
    const Bytes plain = Sample(random, length);
    const Bytes cipher = Crypto::Encrypt(plain, key, vector);
    EXPECT_EQ(Crypto::Decrypt(cipher, key, vector), plain);
    EXPECT_FALSE(Crypto::Decrypt(ByteView(cipher).first(cipher.size() - 1), key, vector));
  }
  EXPECT_FALSE(Crypto::Decrypt({}, key, vector));

  // Of a single block, changing the vector changes the plain text bit by bit: every padding can be tried.
  const Bytes cipher = Crypto::Encrypt(AsBytes("0123456789abc"), key, vector);  // padded with 3, 3, 3
  struct Case {
    int place, value;
    bool sound;
  };
  for (const Case& c :
       {Case{15, 0, false}, {15, 1, true}, {15, 2, false}, {15, 17, false}, {15, 255, false}, {14, 4, false}}) {
    auto changed = vector;
    changed[c.place] ^= uint8_t(3 ^ c.value);
    EXPECT_EQ(Crypto::Decrypt(cipher, key, changed).has_value(), c.sound) << c.place << ' ' << c.value;
  }
}

TEST(Crypto, Equal) {
  EXPECT_TRUE(Crypto::Equal({}, {}));
  EXPECT_TRUE(Crypto::Equal(AsBytes("ab"), AsBytes("ab")));
  EXPECT_FALSE(Crypto::Equal(AsBytes("ab"), AsBytes("ac")));
  EXPECT_FALSE(Crypto::Equal(AsBytes("ab"), AsBytes("abc")));
}

TEST(Gzip, ReadsWhatItWroteAndNothingElse) {
  RandomSource random(2);
  int refused = 0;
  for (int round = 0; round < 500; ++round) {
    const Bytes plain = Sample(random, random.Below(600));
    const Bytes packed = Gzip::Pack(plain);
    ASSERT_EQ(Gzip::Unpack(packed, plain.size()), plain);
    const Bytes damaged = Damage(random, packed);
    const auto read = Gzip::Unpack(damaged, 1 << 20);
    if (!read)
      ++refused;
    else
      ASSERT_EQ(*read, plain);  // a bit of the header that means nothing
  }
  EXPECT_GT(refused, 400);
}

TEST(Gzip, LengthsAreNotBelieved) {
  const Bytes plain(100000, 'a');
  const Bytes packed = Gzip::Pack(plain);
  EXPECT_TRUE(Gzip::Unpack(packed, plain.size()));
  EXPECT_FALSE(Gzip::Unpack(packed, plain.size() - 1));

  Bytes two = packed;
  two.insert(two.end(), packed.begin(), packed.end());
  EXPECT_FALSE(Gzip::Unpack(two, 1 << 20));

  for (const uint32_t stated : {0u, 99999u, 100001u, 0x7FFFFFFFu, 0xFFFFFFFFu}) {
    Bytes lying = packed;
    for (int i = 0; i < 4; ++i) lying[lying.size() - 4 + size_t(i)] = uint8_t(stated >> (8 * i));
    EXPECT_FALSE(Gzip::Unpack(lying, SIZE_MAX)) << stated;
  }
  // Written by another program, with a file name in the header.
  const Bytes other = FromHex("1f8b0808ff472f6b00036100cb48cdc9c9070086a6103605000000");
  EXPECT_EQ(Gzip::Unpack(other, 100), Copy(AsBytes("hello")));
}

TEST(Base64, PublishedVectorsAndOnlyThem) {
  const std::pair<const char*, const char*> cases[] = {{"", ""},
                                                       {"f", "Zg=="},
                                                       {"fo", "Zm8="},
                                                       {"foo", "Zm9v"},
                                                       {"foob", "Zm9vYg=="},
                                                       {"fooba", "Zm9vYmE="},
                                                       {"foobar", "Zm9vYmFy"}};
  for (const auto& [plain, text] : cases) {
    EXPECT_EQ(Base64::Encode(AsBytes(plain)), text);
    EXPECT_EQ(Base64::Decode(text), Copy(AsBytes(plain)));
  }
  EXPECT_EQ(Base64::Encode(FromHex("fbff")), "+/8=");
  for (const char* text : {"Z", "Zg", "Zg=", "Zg===", "====", "=", "Zh==", "Zm9=", "Zg==Zg==", "Zm 9", "Zm9v\n",
                           "Zm9v\nZm9", "Zm-_", "Zm\xC3\xA9"})
    EXPECT_FALSE(Base64::Decode(text)) << text;

  RandomSource random(3);
  for (int round = 0; round < 3000; ++round) {
    const std::string text = AsText(Damage(random, Copy(AsBytes(Base64::Encode(Sample(random, random.Below(40)))))));
    if (const auto bytes = Base64::Decode(text)) ASSERT_EQ(Base64::Encode(*bytes), text);  // one text for each content
  }
}

TEST(Guid, IsRandomAndOfTheUsualForm) {
  std::set<std::string> ids;
  for (int i = 0; i < 10000; ++i) ids.insert(Guid::New());
  EXPECT_EQ(ids.size(), 10000u);
  for (const std::string& id : ids) {
    ASSERT_EQ(id.size(), 36u);
    for (size_t i = 0; i < id.size(); ++i) {
      const bool dash = i == 8 || i == 13 || i == 18 || i == 23;
      ASSERT_NE(std::string_view(dash      ? "-"
                                 : i == 14 ? "4"
                                 : i == 19 ? "89ab"
                                           : "0123456789abcdef")
                    .find(id[i]),
                std::string::npos)
          << id;
    }
  }
  Guid::Seed(5);
  const std::string first = Guid::New();
  Guid::Seed(5);
  EXPECT_EQ(Guid::New(), first);
}

}  // namespace
}  // namespace sixfold
