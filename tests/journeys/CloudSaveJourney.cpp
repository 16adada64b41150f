/*
 * Plays the cloud save panel through its own buttons against a test server and a temporary data
 * folder, from switching the backup on to clearing both copies of the save. The fixture puts a
 * save on the device, starts a game over it and opens the panel; a test then prepares the server,
 * the disk or the secret store and presses on. The gold in a save tells which one the device
 * holds, and the server's count of uploads tells whether a backup went out. Answers of the server
 * are waited for, while local ones are checked at once.
 */
#include <gmock/gmock.h>

#include <cerrno>
#include <optional>

#include "data/CloudSaveService.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/SaveEnvelope.h"
#include "data/SaveFile.h"
#include "data/SaveManager.h"
#include "engine/platform/Base64.h"
#include "engine/platform/Clipboard.h"
#include "engine/platform/Files.h"
#include "engine/platform/Preferences.h"
#include "engine/platform/SecretStore.h"
#include "engine/platform/TemporaryData.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Controls.h"
#include "shell/UIManager.h"
#include "shell/screens/PnlCloudSave.h"
#include "support/CloudServer.h"
#include "support/CrashDisk.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

using Service = CloudSaveService;
// With the digits of the wrong code below, these are all symbols of ids and codes.
constexpr const char *kId = "89AB-CDEF-GHJK", *kCode = "MNPQ-RSTV-WXYZ-0123";

std::string SaveWith(int gold) {
  return Format(R"({"sceneId":"Town","player":{"gold":{0},"prologueSeen":true,"prologueTrialDone":true}})", gold);
}

// What the data folder holds, on a disk without any room left. Names can still be changed.
struct FullDisk : CrashDisk {
  FullDisk() {
    for (const auto& entry : std::filesystem::directory_iterator(Paths::Data())) {
      const int file = Create(entry.path());
      // The qualified call goes past the override below, which would throw here, since full is
      // already true when this body runs.
      CrashDisk::Write(file, FileSystem::Real().Read(entry.path()));
      Sync(file);
    }
  }
  // Just the writing of content fails, with a real disk's ENOSPC. An old save can thus vanish
  // while no new one can be written. A test clears full to give the room back.
  void Write(int file, ByteView bytes) override {
    if (full) throw FileError("write", {}, ENOSPC);
    CrashDisk::Write(file, bytes);
  }
  bool full = true;
};

// Presses the panel's buttons over the title, with a save of 7 gold on the device.
class CloudSaveJourney : public testing::Test {
 protected:
  // The save has to be on the disk before the game is built over it. The panel is opened by a void
  // method because gtest's ASSERT macros return from the function they stand in and can't be used
  // in a constructor.
  CloudSaveJourney() {
    Service::Forget();
    Files::Replace(SaveFile::Main(), AsBytes(SaveWith(7)));
    game = std::make_unique<TestGame>();
    OpenPanel();
  }
  void OpenPanel() {
    ASSERT_TRUE(game->Arrive("Title"));
    game->Press("BtnCloudSave");
    game->Run(0.3);
    ASSERT_TRUE(game->Find("PnlCloudSave"));
  }
  void Press(const std::string& button) { game->Press(button), game->Run(0.1); }
  // A dialog's text, a toast, or a line of the panel.
  std::string Text(const std::string& node) { return game->TextOf(node); }
  bool WaitFor(const std::function<bool()>& condition) { return game->WaitForOthers(condition); }
  bool WaitForToast(const std::string& text) {
    const bool came = WaitFor([&] { return Text("TxtTellMe") == text; });
    EXPECT_TRUE(came) << "no toast says " << text << ", the last one " << Text("TxtTellMe");
    return came;
  }
  // Leaves the device bound with one backup on the server. The server has the version before the
  // device has noted the answer, hence the second wait. Tests that later expect an upload count of
  // 1 thereby say that nothing more was sent.
  void Enable() {
    Press("BtnEnable");
    ASSERT_TRUE(WaitFor([&] { return game->Find("RecCommon"); }));
    Press("BtnYes");
    ASSERT_TRUE(WaitFor([&] { return cloud.Get(Service::SaveId()).versions.size() == 1; }));
    ASSERT_TRUE(WaitFor([] { return Service::LastUploadUnix() > 0; }));
  }
  InputField* CodeField() {
    Node* dialog = game->Find("RecInput");
    return dialog ? dialog->GetBelow<InputField>() : nullptr;
  }
  std::string TypedCode() { return CodeField() ? CodeField()->GetText() : "no dialog"; }
  // A refused code leaves the dialog open, so the next attempt types into the same one; BtnRestore
  // is pressed just when there is none.
  void EnterCode(const std::string& text) {
    if (!CodeField()) Press("BtnRestore");
    ASSERT_TRUE(CodeField());
    CodeField()->SetText(text);
    Press("BtnConfirm");
  }
  int Gold() { return DataManager::GetPlayerData().Gold(); }
  int SavedGold() { return SaveManager::Load() ? Gold() : -1; }
  // The id sets the day as well: Backup(5, 55) is dated 1700000000 + 5 * 86400 = 1700432000. The
  // size is stated on its own and need not match the text.
  CloudServer::Version Backup(int64_t id, int gold, int size = 300) {
    return {id, 1700000000 + id * 86400, size, Base64::Encode(AsBytes(SaveWith(gold)))};
  }

  // Destroyed in reverse order, so the game ends while its server and its folder still exist.
  TemporaryData data;
  CloudServer cloud;
  std::unique_ptr<TestGame> game;
};

TEST_F(CloudSaveJourney, OnUploadAndOff) {
  EXPECT_EQ(Text("TxtStatus"), "云存档：未开启");
  EXPECT_EQ(Text("TxtSaveId"), "存档ID：" + Service::DeriveDeviceSaveId());
  EXPECT_EQ(Text("TxtCode"), "恢复码：开启云存档后生成");
  EXPECT_EQ(Text("TxtLastUpload"), "上次上传：—");
  for (const char* hidden : {"BtnCopy", "BtnUpload", "BtnDisable"}) EXPECT_FALSE(game->Find(hidden)) << hidden;
  game->Picture("CloudOff");

  Press("BtnEnable");
  ASSERT_TRUE(WaitFor([&] { return game->Find("RecCommon"); }));
  game->Run(0.3);
  game->Picture("CloudEnabled");
  const std::string copied = Format("存档ID：{0} 恢复码：{1}", Service::SaveId(), kCode);
  EXPECT_EQ(Clipboard::Text(), copied);
  EXPECT_THAT(Text("TxtMessage"), testing::HasSubstr(kCode));
  Press("BtnYes");
  EXPECT_EQ(Text("TxtStatus"), "云存档：已开启");
  EXPECT_EQ(Text("TxtCode"), Format("恢复码：{0}", kCode));
  const auto isTimeShown = [&] {
    const int64_t time = Service::LastUploadUnix();
    return time > 0 && Text("TxtLastUpload") == "上次上传：" + PnlCloudSave::FormatTime(time);
  };
  EXPECT_TRUE(WaitFor(isTimeShown));

  Clipboard::SetText("");
  Press("BtnCopy");
  EXPECT_EQ(Clipboard::Text(), copied);
  game->Picture("CloudCopied");

  // With the server held, the first upload is still under way at the second press, which must not
  // start another.
  cloud.Hold(true);
  Press("BtnUpload");
  Press("BtnUpload");
  cloud.Hold(false);
  WaitForToast("已上传到云端");
  EXPECT_EQ(cloud.Count("upload"), 2) << "one by itself, one by hand";
  EXPECT_TRUE(isTimeShown());
  game->Run(1.2);
  game->Picture("CloudOn");
  // The first press brings the count to 3. From the second on the wait is met at once, and the
  // check rests on the list, which must still hold three versions however often the button is
  // pressed.
  for (int presses = 0; presses < 4; ++presses) {
    Press("BtnUpload");
    EXPECT_TRUE(WaitFor([&] { return cloud.Count("upload") >= 3; }));
    const auto versions = Service::FetchVersionsAsync(Service::SaveId(), kCode);
    EXPECT_TRUE(WaitFor([&] { return versions.Done(); }));
    EXPECT_EQ(versions.Result().list.value().size(), 3u) << "a quick finger must not replace the older ones";
  }
  game->Run(1);
  // An answer that isn't JSON is told as a network failure, whereas the message of a well-formed
  // refusal is shown word for word.
  cloud.Say("<html>");
  Press("BtnUpload");
  WaitForToast("网络连接失败，请稍后再试");
  game->Run(1);
  cloud.Say(R"({"success":false,"message":"维护中"})");
  Press("BtnUpload");
  WaitForToast("维护中");
  cloud.Say("");

  Press("BtnDisable");
  game->Picture("CloudDisable");
  Press("BtnYes");
  EXPECT_EQ(Text("TxtStatus"), "云存档：未开启");
  EXPECT_EQ(Text("TxtTellMe"), "云存档已停用");
  Press("BtnEnable");
  ASSERT_TRUE(WaitFor([&] { return game->Find("RecCommon"); }));
  EXPECT_THAT(Text("TxtMessage"), testing::StartsWith("此设备的存档ID已注册过恢复码"));
  game->Picture("CloudRegistered");
  Press("BtnYes");
  Press("BtnClose");
  EXPECT_FALSE(game->Find("PnlCloudSave"));
}

TEST_F(CloudSaveJourney, RestoresAnotherDevicesBackup) {
  cloud.Put(kId,
            {CloudServer::kCode, {Backup(5, 55, 90000), Backup(4, 44), Backup(3, 33), Backup(2, 22), Backup(1, 11)}});
  EnterCode("0123-4567");
  EXPECT_EQ(Text("TxtTellMe"), "格式不正确\n需要12位存档ID与16位恢复码");
  game->Run(0.2);
  game->Picture("CloudFormat");
  EXPECT_EQ(TypedCode(), "0123-4567") << "to be corrected, not typed again";
  // Right in length and symbols, so it passes the format check that stopped the eight symbols
  // above, and the server has to refuse it.
  const std::string wrong = Format("存档ID：{0} 恢复码：1234-5678-90AB-0000", kId);
  EnterCode(wrong);
  WaitForToast("存档ID或恢复码错误");
  EXPECT_EQ(TypedCode(), wrong);

  EnterCode(Format("存档ID：{0} 恢复码：{1}", kId, kCode));
  ASSERT_TRUE(WaitFor([&] { return game->Find("RestoreGroup"); }));
  game->Run(1.2);
  game->Picture("CloudVersions");
  // Version 0 is Backup(5), the newest: 90000 / 1024 is 87.9 and is cut to 87KB. Version 2 is
  // Backup(3), whose 300 bytes still show as 1KB.
  EXPECT_EQ(Text("BtnVersion0"), PnlCloudSave::FormatTime(1700432000) + "　87KB（最新）");
  EXPECT_EQ(Text("BtnVersion2"), PnlCloudSave::FormatTime(1700259200) + "　1KB");
  Press("BtnRestoreCancel");
  EXPECT_FALSE(game->Find("RestoreGroup"));

  EnterCode(Format("{0}{1}", kId, kCode));
  ASSERT_TRUE(WaitFor([&] { return game->Find("RestoreGroup"); }));
  Press("BtnVersion1");
  game->Picture("CloudOverwrite");
  EXPECT_THAT(Text("TxtMessage"), testing::HasSubstr(PnlCloudSave::FormatTime(1700345600)));
  Press("BtnYes");
  WaitForToast("恢复成功");
  EXPECT_FALSE(game->Find("PnlCloudSave"));
  game->Run(0.5);
  game->Picture("CloudRestored");
  OpenPanel();
  EXPECT_EQ(Gold(), 44);
  EXPECT_EQ(Text("TxtSaveId"), Format("存档ID：{0}", kId));
  EXPECT_EQ(Text("TxtCode"), Format("恢复码：{0}", kCode));
}

TEST_F(CloudSaveJourney, AnEmptyIdIsOnlyBound) {
  cloud.Put(kId, {CloudServer::kCode});
  // Small letters, no dashes, and the last group written ol23: o is read as 0 and l as 1, which
  // gives 0123, the end of kCode.
  EnterCode("89abcdefghjk mnpqrstvwxyzol23");
  WaitForToast("已绑定云存档，之后将自动备份到该存档ID");
  EXPECT_EQ(Text("TxtSaveId"), Format("存档ID：{0}", kId));
  EXPECT_EQ(Text("TxtStatus"), "云存档：已开启");
  EXPECT_EQ(SavedGold(), 7);
  Press("BtnRestore");
  game->Run(0.2);
  game->Picture("CloudInput");
  EXPECT_EQ(TypedCode(), Format("{0} {1}", kId, kCode));
}

// The panel is closed during the download. Without a start the restored save is the one that goes on.
TEST_F(CloudSaveJourney, AStartDuringTheDownloadCallsItOff) {
  // The order counts. The first round restores 88 and leaves it on the device; the second offers
  // 99 and is called off by the start, so 88 is expected both times.
  for (const bool started : {false, true}) {
    cloud.Put(kId, {CloudServer::kCode, {Backup(1, started ? 99 : 88)}});
    EnterCode(Format("{0}{1}", kId, kCode));
    ASSERT_TRUE(WaitFor([&] { return game->Find("RestoreGroup"); }));
    Press("BtnVersion0");
    cloud.Hold(true);
    Press("BtnYes");
    // Pressed while the server still holds the download, so the panel is gone before the answer
    // comes.
    game->Press("BtnRestoreCancel");
    game->Press("BtnClose");
    if (started) Press("BtnStart");
    cloud.Hold(false);
    if (started) {
      WaitForToast("游戏已开始，恢复已取消");
      ASSERT_TRUE(game->WaitForScene("Town"));
    } else {
      ASSERT_TRUE(WaitFor([&] { return Service::IsEnabled(); }));
      OpenPanel();
    }
    EXPECT_EQ(SavedGold(), 88);
  }
}

TEST_F(CloudSaveJourney, ClearsTheSaveAndKeepsTheCloud) {
  Enable();
  Press("BtnClearSave");
  game->Picture("CloudClear");
  Press("ToggleRoot");
  Press("BtnYes");
  EXPECT_EQ(Text("TxtYes"), "删除云端");
  game->Picture("CloudClearCloud");
  Press("BtnNo");
  EXPECT_EQ(Text("TxtTellMe"), "存档已清除");
  EXPECT_EQ(Text("TxtStatus"), "云存档：已开启（自动备份暂停中，手动上传或恢复存档后恢复）");
  game->Run(1.2);
  game->Picture("CloudPaused");
  EXPECT_NE(SavedGold(), 7);
  EXPECT_TRUE(DataManager::GetPlayerData().PrologueSeen());
  // A pause gives the automatic backup its occasion. Nothing may go out after the clearing, or the
  // nearly empty save would join the good one in the cloud.
  game->GetEngine().GetWorld().NotifyPause(true);
  game->Run(0.5);
  EXPECT_EQ(cloud.Count("upload"), 1);
}

TEST_F(CloudSaveJourney, ASaveClearedOnAFullDiskStaysInTheCloudAlsoAfterACrash) {
  Enable();
  game->ExpectError("存档失败");
  game->ExpectError("保存偏好设置失败");
  FullDisk disk;
  std::optional<StandIn<FileSystem>> in(disk);
  for (const char* button : {"BtnClearSave", "ToggleRoot", "BtnYes", "BtnNo"}) Press(button);
  EXPECT_EQ(Text("TxtTellMe"), "存档已清除");
  EXPECT_THAT(Text("TxtStatus"), testing::HasSubstr("自动备份暂停中"));
  EXPECT_THAT(Text("TxtMessage"), testing::StartsWith("存档失败，请检查存储空间"));
  game->Run(1);
  game->Picture("CloudClearedFull");
  Press("BtnYes");
  EXPECT_FALSE(SaveManager::HasSave());

  disk.full = false;
  // No button is pressed: with room again the game stores the save by itself within this time.
  game->Run(10);
  EXPECT_TRUE(SaveManager::HasSave());
  // Taken before the game is destroyed, so nothing it may write while closing gets into the state
  // after the crash.
  CrashDisk left = disk.AfterCrash(disk.PendingNames());
  game.reset();
  in.emplace(left);
  {
    const TemporaryData another;
    Preferences::Has("");  // forgets those in memory
  }
  Paths::UseData(data.folder);
  game = std::make_unique<TestGame>();
  ASSERT_TRUE(game->StartFromTitle() && game->WaitForScene("Town"));
  game->GetEngine().GetWorld().NotifyPause(true);
  game->Run(0.5);
  EXPECT_EQ(cloud.Count("upload"), 1);
  game.reset();
}

TEST_F(CloudSaveJourney, ARestoreOnAFullDiskNamesTheDiskAndCanBeRepeated) {
  cloud.Put(kId, {CloudServer::kCode, {Backup(1, 44)}});
  game->ExpectError("云存档恢复写盘失败");
  FullDisk disk;
  const StandIn<FileSystem> in(disk);
  EnterCode(Format("{0}{1}", kId, kCode));
  ASSERT_TRUE(WaitFor([&] { return game->Find("RestoreGroup"); }));
  Press("BtnVersion0");
  Press("BtnYes");
  WaitForToast("存档无法写入，恢复失败\n请检查存储空间");
  game->Run(0.3);
  game->Picture("CloudRestoreFull");
  EXPECT_EQ(SavedGold(), 7);
  EXPECT_FALSE(Service::IsBound());

  disk.full = false;
  Press("BtnVersion0");
  Press("BtnYes");
  WaitForToast("恢复成功");
  EXPECT_EQ(SavedGold(), 44);
  game.reset();
}

// The code is there again when the keyring is unlocked. Until then the binding must not be replaced, nor the backups.
TEST_F(CloudSaveJourney, ALockedKeyringStopsTheBackupAndLosesNothing) {
  Enable();
  Press("BtnClose");
  struct Locked : SecretStore {
    std::string Read(std::string_view) override { return ""; }
    bool Write(std::string_view, std::string_view) override { return false; }
    bool Remove(std::string_view) override { return false; }
  } locked;
  {
    const StandIn<SecretStore> in(locked);
    OpenPanel();
    EXPECT_THAT(Text("TxtStatus"), testing::HasSubstr("请解锁系统密钥环"));
    for (const char* hidden : {"BtnEnable", "BtnUpload", "BtnCopy"}) EXPECT_FALSE(game->Find(hidden)) << hidden;
    EXPECT_TRUE(game->Find("BtnDisable"));
    game->Picture("CloudLocked");
    Press("BtnClearSave");
    Press("ToggleRoot");
    Press("BtnYes");
    EXPECT_EQ(Text("TxtTellMe"), "存档已清除");
    Press("BtnClose");
  }
  // Opened anew with the usual store back: the code is the same as before, and the backup is
  // paused because of the clearing, no longer because of the lock.
  OpenPanel();
  EXPECT_THAT(Text("TxtStatus"), testing::HasSubstr("自动备份暂停中"));
  EXPECT_EQ(Text("TxtCode"), Format("恢复码：{0}", kCode));
  game->GetEngine().GetWorld().NotifyPause(true);
  game->Run(0.5);
  EXPECT_EQ(cloud.Count("upload"), 1);
}

// The toast must be there when the title can be seen, and outlast an impatient start.
TEST_F(CloudSaveJourney, ALockedKeyringIsToldAtTheTitleUntilTheBackupIsOff) {
  Enable();
  Files::Delete(data.folder / "cloud-save-code.secret");  // no keyring answers in tests, nor does a locked one
  const auto restart = [&] {
    // The old game has to be gone first; a plain assignment would build the new one while the old
    // one still exists.
    game.reset();
    game = std::make_unique<TestGame>();
    ASSERT_TRUE(game->Arrive("Title"));
    game->Frame();
  };
  const std::string told = "云存档已停止备份\n请解锁系统密钥环并重启游戏，或停用云存档";
  restart();
  EXPECT_EQ(Text("TxtTellMe"), told);
  game->Run(0.2);
  game->Picture("TitleLocked");
  game->Press("BtnStart");
  game->Run(2);
  EXPECT_EQ(Text("TxtTellMe"), told);

  restart();
  Press("BtnCloudSave");
  game->Run(0.3);
  Press("BtnDisable");
  EXPECT_THAT(Text("TxtMessage"), testing::HasSubstr("忘记恢复码"));
  game->Picture("CloudDisableLocked");
  Press("BtnYes");
  EXPECT_EQ(Text("TxtStatus"), "云存档：未开启");
  restart();
  EXPECT_EQ(Text("TxtTellMe"), "");
}

TEST_F(CloudSaveJourney, ASaveThatIsTooLongForTheCloudStaysOnTheDevice) {
  Enable();
  // Swaps the save under a running game. The panel is closed and opened again so that its status
  // is that of the new save.
  const auto openWith = [&](const std::string& save) {
    Press("BtnClose");
    Files::Replace(SaveFile::Main(), AsBytes(save));
    SaveManager::Load();
    OpenPanel();
  };
  std::string save = SaveWith(8);
  // Two characters before the end is still inside player, just before the two closing braces. The
  // filler alone is as long as kMaxCloudText, so with the rest around it the text exceeds the
  // limit.
  save.insert(save.size() - 2,
              Format(R"(,"lordSelectedCharacterId":"{0}")", std::string(SaveCrypto::kMaxCloudText, 'x')));
  openWith(save);
  EXPECT_EQ(Gold(), 8);
  EXPECT_THAT(Text("TxtStatus"), testing::HasSubstr("存档过大"));
  game->GetEngine().GetWorld().NotifyPause(true);
  game->Run(0.5);
  EXPECT_EQ(Text("TxtTellMe"), "") << "nobody asked for this one";
  Press("BtnUpload");
  EXPECT_THAT(Text("TxtTellMe"), testing::HasSubstr("存档过大"));
  game->Run(0.2);
  game->Picture("CloudTooLong");
  EXPECT_EQ(cloud.Count("upload"), 1);

  openWith(SaveWith(9));
  EXPECT_EQ(Text("TxtStatus"), "云存档：已开启");
  Press("BtnUpload");
  WaitForToast("已上传到云端");
}

TEST_F(CloudSaveJourney, ClearsTheSaveAndTheCloud) {
  Enable();
  cloud.Say("busy", "500 Internal Server Error");
  const auto clear = [&](bool keepPrologue) {
    Press("BtnClearSave");
    if (keepPrologue) Press("ToggleRoot");
    Press("BtnYes");
    Press("BtnYes");
  };
  clear(true);
  WaitForToast("云端存档删除失败：网络连接失败，请稍后再试\n将继续清除本地存档");
  game->Run(0.2);
  game->Picture("CloudNotDeleted");
  EXPECT_NE(SavedGold(), 7);
  cloud.Say("");
  clear(false);
  WaitForToast("云端存档已删除");
  EXPECT_FALSE(cloud.Has(Service::DeriveDeviceSaveId()));
  // Without the toggle no new save with the prologue's progress is stored, so there is none at all
  // and the game returns to its title.
  EXPECT_FALSE(SaveManager::HasSave());
  EXPECT_FALSE(game->Find("PnlCloudSave"));
  EXPECT_TRUE(game->WaitForScene("Title"));
}

// The next question's 删除云端 lies where 清除 lay.
TEST_F(CloudSaveJourney, ADoubleTapOnClearLeavesTheCloudAlone) {
  Enable();
  Press("BtnClearSave");
  // The place is taken once and tapped as a finger would, since pressing BtnYes by name would find
  // the next dialog's button wherever it lies. The first tap confirms the clearing; the two after
  // it, 0.2 apart, must not answer the new question.
  const Vec2 clear = Screen::Bounds(*game->Find("RecCommon/Dialog/BtnYes")).Center();
  for (int taps = 0; taps < 3; ++taps) game->Tap(clear), game->Run(0.2);
  EXPECT_THAT(Text("TxtMessage"), testing::StartsWith("是否同时删除云端的存档备份？"));
  EXPECT_TRUE(cloud.Has(Service::DeriveDeviceSaveId()));
}

}  // namespace
}  // namespace sixfold
