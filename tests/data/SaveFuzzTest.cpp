// Damaged saves of every kind: the loader takes them whole or not at all, and what it took saves and loads unchanged.
// Under the sanitizers many times as many.
#include "data/SaveGame.h"
#include "engine/platform/Base64.h"
#include "engine/platform/Crypto.h"
#include "engine/platform/Gzip.h"
#include "engine/platform/Random.h"
#include "support/EditSaved.h"
#include "support/LongPlayed.h"

namespace sixfold {
namespace {

#if __has_feature(address_sanitizer)
constexpr int kRounds = 6000;
#else
constexpr int kRounds = 600;
#endif

// The game gets this material through its settings and Seal uses it directly, so that envelopes
// made here open in the loader.
constexpr std::string_view kMaterial = "0123456789abcdef0123456789abcdef";

class SaveFuzz : public SaveGame {
 protected:
  // Fills the records with as many kinds of content as possible, maps and a boss tile included,
  // since damage can only reach what the text holds. Text() comes last to catch all of it.
  SaveFuzz() {
    Settings::Set("save.key", Base64::Encode(AsBytes(kMaterial)));
    PlayForYears({.characters = 5, .soulGems = 8, .levels = 3});
    ExploreData& explore = DataManager::GetExploreData();
    EditSaved(explore, [](ExploreSave& save) { save.progress.EnsureLevel("2", 3, 3); });
    explore.GetMap() = ExploreMapData::CreateEmpty(2, 3);
    explore.GetMap().SetTile(1, 2, ExploreTileData::CreateEnemyTile(ExploreTileType::Boss, {{"Wolf", 5, 1}}));
    DataManager::GetSlimeAdventureData().CurrentRun()->Map = ExploreMapData::CreateEmpty(2, 2);
    json = Text();
  }

  // Makes one to three random changes to a string or to bytes, as the upper end of Range is
  // exclusive. One in eight each cuts off the end, erases or repeats a piece; the other five
  // overwrite a single byte.
  template <class T>
  void Shake(T& text) {
    // May also return the end itself. The piece is then empty and the overwriting below has to be
    // skipped.
    const auto at = [&] { return size_t(random.Below(text.size() + 1)); };
    for (int changes = random.Range(1, 4); changes > 0 && !text.empty(); --changes) {
      const size_t from = at(), length = std::min(text.size() - from, size_t(random.Range(1, 30)));
      const auto first = text.begin() + ptrdiff_t(from);
      // A copy, because inserting into the text invalidates iterators into it.
      const T piece(first, first + ptrdiff_t(length));
      switch (random.Range(0, 8)) {
        case 0:
          text.resize(from);
          break;
        case 1:
          text.erase(first, first + ptrdiff_t(length));
          break;
        case 2: {
          const size_t to = at();
          text.insert(text.begin() + ptrdiff_t(to), piece.begin(), piece.end());
          break;
        }
        default:
          if (from < text.size()) text[from] = typename T::value_type(random.Next());
      }
    }
  }

  // Another value where one stands, so that the text stays JSON and its meaning breaks.
  std::string Confuse(std::string text) {
    // Both ends of int and more, numbers outside the range of a double, wrong types, and half of a
    // surrogate pair.
    constexpr const char* kValues[] = {
        "-1",    "0",     "7",      "99",         "2147483647", "-2147483648", "9223372036854775807",
        "1e300", "0.5",   "1e-400", "null",       "true",       "{}",          "[]",
        "\"\"",  "\"x\"", "[[[]]]", "\"\\ud800\""};
    for (int changes = random.Range(1, 12); changes > 0; --changes) {
      const size_t from = text.find_first_of(":[,", size_t(random.Below(text.size()))) + 1;
      const size_t to = text.find_first_of(",]}", from);
      // When nothing is found, npos + 1 wraps to 0. A quote, bracket or colon before the end means
      // a string, key or nested value, so only bare values such as the 5 in "gold":5 are replaced.
      if (from == 0 || to == text.npos || text.find_first_of("\"{[:", from) < to) continue;
      text.replace(from, to - from, kValues[random.Range(0, int(std::size(kValues)))]);
    }
    return text;
  }

  // Builds an envelope by hand: four letters, the version, 16 bytes of vector, the tag, then the
  // encrypted payload. The tag covers header and ciphertext and has a key of its own.
  Bytes Seal(uint8_t version, ByteView payload) {
    const auto key = [](char label) { return Crypto::Sha256(AsBytes(std::string(kMaterial) + label)); };
    Bytes sealed = {'Q', 'V', 'L', 'T', version};
    sealed.resize(21);
    const Bytes text = Crypto::Encrypt(payload, key('E'), ByteView(sealed).subspan(5).first<16>());
    const auto tag = Crypto::HmacSha256(key('M'), {sealed, text});
    sealed.insert(sealed.end(), tag.begin(), tag.end());
    sealed.insert(sealed.end(), text.begin(), text.end());
    return sealed;
  }

  // How many of the damaged files were still taken.
  int LoadAll(const std::function<Bytes()>& damaged) {
    int taken = 0;
    for (int round = 0; round < kRounds && !HasFailure(); ++round) {
      SCOPED_TRACE(round);
      const std::string before = Text();
      // An empty disk for each round, so that no backup can stand in for the damaged file.
      disk = CrashDisk();
      Put(SaveFile::Main(), damaged());
      if (!SaveManager::Load()) {
        // A refused file must leave the live records untouched.
        EXPECT_EQ(Difference(before, Text()), "");
        continue;
      }
      ++taken;
      const std::string loaded = Text();
      Put(SaveFile::Main(), AsBytes(loaded));
      EXPECT_TRUE(SaveManager::Load());
      EXPECT_EQ(Difference(loaded, Text()), "");
    }
    return taken;
  }

  // Without shuffling, gtest's seed is 0 and each run draws the same numbers.
  RandomSource random{uint64_t(testing::UnitTest::GetInstance()->random_seed()) + 1};
  std::string json;
};

TEST_F(SaveFuzz, BrokenTexts) {
  LoadAll([&] {
    std::string text = json;
    Shake(text);
    return Bytes(text.begin(), text.end());
  });
}

TEST_F(SaveFuzz, ConfusedValues) {
  const int taken = LoadAll([&] {
    const std::string text = Confuse(json);
    return random.Range(0, 2) ? SaveCrypto::Encrypt(text) : Seal(1, AsBytes(text));
  });
  // Wrong values are to be repaired, not refused. This also shows that the rounds get past the
  // parser.
  EXPECT_GT(taken, kRounds / 2);
}

TEST_F(SaveFuzz, BrokenEnvelopes) {
  const Bytes sealed = SaveCrypto::Encrypt(json), old = Seal(1, AsBytes(json));
  const int taken = LoadAll([&] {
    Bytes bytes = random.Range(0, 2) ? sealed : old;
    Shake(bytes);
    return bytes;
  });
  // The tag has to catch the damage: of 600 rounds fewer than 30 may pass.
  EXPECT_LT(taken, kRounds / 20) << "only where the change changed nothing";
}

// Whoever has the key can seal anything.
TEST_F(SaveFuzz, BrokenContentUnderASoundSeal) {
  const Bytes packed = Gzip::Pack(AsBytes(json));
  LoadAll([&] {
    // Payload and version are drawn apart, so packed content also meets the wrong version.
    Bytes payload = random.Range(0, 2) ? packed : Bytes(json.begin(), json.end());
    Shake(payload);
    return Seal(uint8_t(random.Range(1, 3)), payload);
  });
}

}  // namespace
}  // namespace sixfold
