/*
 * Checks that preferences, secrets and the device's id outlast a restart, and how they cope with
 * damaged files and failing writes. The fixture gives a test an empty data folder and a cleared
 * log. StartAgain plays the restart, so what is read after it comes from the folder and not from
 * memory.
 */
#include "engine/platform/Preferences.h"

#include <gtest/gtest.h>
#include <sys/stat.h>

#include "engine/core/Log.h"
#include "engine/platform/CrashDisk.h"
#include "engine/platform/DeviceId.h"
#include "engine/platform/SecretStore.h"
#include "engine/platform/TemporaryData.h"

namespace sixfold {
namespace {

// What a new start of the program finds in the folder.
void StartAgain(const TemporaryData& data) {
  {
    // Reading from a second, empty folder makes both classes let go of what they held in memory.
    const TemporaryData other;
    Preferences::Has("");
    DeviceId::Text();
  }
  // The inner folder's destructor has unset the data path, so it must be pointed back here.
  Paths::UseData(data.folder);
}

class PreferencesTest : public testing::Test {
 protected:
  PreferencesTest() { Log::Clear(); }
  TemporaryData data;
};

TEST_F(PreferencesTest, OnlyWhatWasSavedIsThereAgain) {
  Preferences::SetFloat("volume", 0.1f);
  Preferences::SetFloat("full", 1);
  Preferences::SetInt("least", INT32_MIN);
  Preferences::SetText("id", "中文 \"\n");
  EXPECT_TRUE(Preferences::Save());
  // Changed after the save, so the restart brings back INT32_MIN and the text.
  Preferences::SetInt("least", 5);
  Preferences::Delete("id");
  EXPECT_EQ(Preferences::GetInt("least"), 5);
  EXPECT_FALSE(Preferences::Has("id"));

  StartAgain(data);
  EXPECT_EQ(Preferences::GetFloat("volume", 9), 0.1f);
  EXPECT_EQ(Preferences::GetFloat("full", 9), 1);
  EXPECT_EQ(Preferences::GetInt("least"), INT32_MIN);
  EXPECT_EQ(Preferences::GetText("id"), "中文 \"\n");
  EXPECT_EQ(Preferences::GetText("absent", "else"), "else");
  // A value of another type counts as absent and gives the fallback.
  EXPECT_EQ(Preferences::GetInt("id", 3), 3);

  Preferences::Delete("id");
  EXPECT_TRUE(Preferences::Save());
  StartAgain(data);
  EXPECT_FALSE(Preferences::Has("id"));
  EXPECT_EQ(Log::ErrorCount(), 0);
}

TEST_F(PreferencesTest, ADamagedFileIsPutAside) {
  // Empty, cut off, no object at the top, a nested object as a value, and bytes that are not
  // UTF-8.
  for (const std::string damaged : {"", "{\"a\":1", "[1]", "{\"a\":{}}", "\xff\xfe"}) {
    Files::Replace(data.folder / "preferences.json", AsBytes(damaged));
    StartAgain(data);
    EXPECT_FALSE(Preferences::Has("a")) << damaged;
    EXPECT_EQ(AsText(Files::Read(data.folder / "preferences.json.damaged")), damaged);
  }
  EXPECT_EQ(Log::ErrorCount(), 5);
}

TEST_F(PreferencesTest, AFailedSaveIsToldAndTriedAgain) {
  Preferences::SetInt("a", 1);
  {
    CrashDisk disk;
    // The disk fails within this scope only; the save after it must still know that there is
    // something to write.
    disk.failAt = 2;
    const StandIn<FileSystem> in(disk);
    EXPECT_FALSE(Preferences::Save());
    EXPECT_TRUE(Log::Has("Input/output error", LogLevel::Error));
  }
  EXPECT_TRUE(Preferences::Save());
  StartAgain(data);
  EXPECT_EQ(Preferences::GetInt("a"), 1);
}

TEST_F(PreferencesTest, SecretsAreFilesOfTheUserAlone) {
  EXPECT_EQ(SecretStore::Get("code"), "");
  EXPECT_TRUE(SecretStore::Set("code", "ABCD-EFGH"));
  EXPECT_EQ(SecretStore::Get("code"), "ABCD-EFGH");
  struct stat info{};
  ASSERT_EQ(stat((data.folder / "code.secret").c_str(), &info), 0);
  EXPECT_EQ(info.st_mode & 0777, 0600u);
  EXPECT_TRUE(SecretStore::Delete("code"));
  // Deleting what is not there counts as success.
  EXPECT_TRUE(SecretStore::Delete("code"));
  EXPECT_EQ(SecretStore::Get("code"), "");

  // A name that leads out of the folder is refused. With the next failure that makes two errors,
  // and neither may quote the secret.
  EXPECT_FALSE(SecretStore::Set("../code", "ABCD-EFGH"));
  std::filesystem::remove_all(data.folder);
  EXPECT_FALSE(SecretStore::Set("code", "ABCD-EFGH"));
  EXPECT_EQ(Log::ErrorCount(), 2);
  EXPECT_FALSE(Log::Has("ABCD"));
}

TEST_F(PreferencesTest, TheDeviceKeepsItsId) {
  const std::string id = DeviceId::Text();
  EXPECT_EQ(id.size(), 32u);
  StartAgain(data);
  EXPECT_EQ(DeviceId::Text(), id);
  // No valid id, so a new one is made, which must then be kept as the first was.
  Files::Replace(data.folder / "device-id", AsBytes("x"));
  StartAgain(data);
  const std::string next = DeviceId::Text();
  EXPECT_NE(next, id);
  StartAgain(data);
  EXPECT_EQ(DeviceId::Text(), next);
}

}  // namespace
}  // namespace sixfold
