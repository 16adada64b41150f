#include "data/CloudSaveService.h"

#include <gmock/gmock.h>

#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/SaveEnvelope.h"
#include "data/SaveManager.h"
#include "data/SlowDisk.h"
#include "engine/core/Log.h"
#include "engine/platform/Base64.h"
#include "engine/platform/DeviceId.h"
#include "engine/platform/Files.h"
#include "engine/platform/Http.h"
#include "engine/platform/Network.h"
#include "engine/platform/Preferences.h"
#include "engine/platform/Random.h"
#include "engine/platform/SecretStore.h"
#include "engine/platform/Settings.h"
#include "engine/platform/TemporaryData.h"
#include "shell/GameManager.h"
#include "support/CloudServer.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

using Service = CloudSaveService;
// The code in the form shown to players, with dashes. The server's own constant is compared with
// normalized text.
constexpr const char *kUnreachable = "网络连接失败，请稍后再试", *kCode = "MNPQ-RSTV-WXYZ-0123";

// A constant device id makes the save id derived from it predictable, so tests can compare it
// literally.
struct FixedDevice : DeviceId {
  std::string Read() override { return "0123456789abcdef0123456789abcdef"; }
};

class CloudSaveServiceTest : public testing::Test {
 protected:
  CloudSaveServiceTest() {
    // Runs after the members are built, so the temporary data, the server and the game are already
    // in place.
    Service::Forget();
    DataManager::InitData();
    Save(1);
  }
  ~CloudSaveServiceTest() override {
    // Log texts are normalized first, so the recovery code is found even when it was written in
    // lower case or with dashes.
    for (const LogEntry& entry : Log::Entries())
      EXPECT_THAT(Service::Normalize(entry.text), Not(HasSubstr(CloudServer::kCode))) << "a secret in the log";
  }

  // The frame after marking the save dirty lets the save manager write it, so the new amount is on
  // disk for what follows.
  void Save(int gold) {
    DataManager::GetPlayerData().gold = gold;
    SaveManager::MarkDirty("Town");
    game.Frame();
  }
  // Loads from disk into the player data and so replaces what is in memory. A failed load gives
  // -1, an amount no test saves.
  int SavedGold() { return SaveManager::Load() ? DataManager::GetPlayerData().gold : -1; }

  template <class T>
  T Wait(Task<T> task) {
    // Frames must keep running while waiting, since the answer arrives through the game. The
    // result is read only after the task is done.
    EXPECT_TRUE(game.WaitForOthers([&] { return task.Done(); }));
    return task.Result();
  }
  void AutoUpload() { Wait(Service::AutoUploadAsync()); }

  TemporaryData data;
  CloudServer cloud;
  TestGame game{TestGame::Start::Empty};
};

TEST_F(CloudSaveServiceTest, IdsAndCodesInGroups) {
  // Case, dashes and white space don't matter in what a player types.
  EXPECT_EQ(Service::Normalize(" 1a2b-3C 4d \n"), "1A2B3C4D");
  EXPECT_EQ(Service::Normalize(""), "");
  EXPECT_EQ(Service::FormatGroups("ABCDEFGHJKMN"), "ABCD-EFGH-JKMN");
  // A length that doesn't divide by four leaves a shorter last group, without padding.
  EXPECT_EQ(Service::FormatGroups("ABCDEFGHJKMNPQ"), "ABCD-EFGH-JKMN-PQ");

  // What the service knows a device by must never change.
  FixedDevice device;
  const StandIn<DeviceId> in(device);
  EXPECT_EQ(Service::DeriveDeviceSaveId(), "A4FD-APPP-3B32");
}

TEST_F(CloudSaveServiceTest, AnUploadSendsTheSaveThatAskedForItAndNotOneStillBeingWritten) {
  SlowDisk disk;
  const StandIn<FileSystem> onDisk(disk);
  ASSERT_TRUE(Wait(Service::EnableAsync()).ok);
  {
    const StandIn<SystemClock> realClock(SystemClock::Real());
    // The disk holds back the write of the first save, which still has gold 1. The upload
    // requested below must wait for the newer save with 4321.
    disk.Hold();
    SaveManager::MarkDirtyWithoutWaiting();
    game.Frame();
  }
  disk.GoOnSoon();
  DataManager::GetPlayerData().gold = 4321;
  SaveManager::MarkDirtyAndUploadCloud();
  game.Frame();
  // The upload was started by the save manager and there is no task to wait for, so its recorded
  // time serves as the signal.
  ASSERT_TRUE(game.WaitForOthers([&] { return Service::LastUploadUnix() > 0; }));
  const Bytes sent = Base64::Decode(cloud.Get(Service::SaveId()).versions.at(0).dataBase64).value();
  EXPECT_THAT(SaveCrypto::TryDecrypt(sent).value().json, HasSubstr("\"gold\":4321"));
}

TEST_F(CloudSaveServiceTest, BacksUpAndBringsBack) {
  EXPECT_FALSE(Service::IsEnabled());
  EXPECT_EQ(Wait(Service::ManualUploadAsync()).message, "云存档未开启");
  EXPECT_EQ(Wait(Service::DeleteServerAsync()).message, "云存档未开启");
  // While the service is off, an automatic upload ends quietly and no request leaves the device.
  AutoUpload();
  EXPECT_EQ(cloud.Requests().size(), 0u);

  ASSERT_TRUE(Wait(Service::EnableAsync()).ok);
  const std::string id = Service::DeriveDeviceSaveId();
  EXPECT_TRUE(Service::IsEnabled());
  EXPECT_EQ(Service::SaveId(), id);
  EXPECT_EQ(Service::RecoveryCode(), kCode);
  // The code belongs in the secret store, so not even its first group may appear in the
  // preferences file.
  EXPECT_THAT(AsText(Files::Read(data.folder / "preferences.json")), Not(HasSubstr("MNPQ")));

  AutoUpload();
  AutoUpload();
  EXPECT_EQ(cloud.Count("upload"), 1) << "nothing has changed";
  EXPECT_GE(Service::LastUploadUnix(), 1700000000);
  Save(2);
  AutoUpload();
  EXPECT_EQ(cloud.Count("upload"), 2);
  // A manual upload is sent even though the save is the same as the last one, unlike an automatic
  // one.
  EXPECT_TRUE(Wait(Service::ManualUploadAsync()).ok);
  EXPECT_EQ(cloud.Count("upload"), 3);
  EXPECT_TRUE(SaveCrypto::IsCurrentFormat(Base64::Decode(cloud.Get(id).versions[0].dataBase64).value()));

  const Service::Versions versions = Wait(Service::FetchVersionsAsync(id, kCode));
  ASSERT_EQ(versions.list.value().size(), 3u);
  // The list runs from newest to oldest, so the first upload, with gold 1, is at the back.
  const VersionInfo& oldest = versions.list->back();
  EXPECT_THAT((std::vector{oldest.versionId, oldest.createdAtUnix}), ElementsAre(1, 1700000001));
  EXPECT_GT(oldest.size, 53);

  Save(3);
  Service::Disable();
  EXPECT_FALSE(Service::IsEnabled());
  EXPECT_EQ(Service::RecoveryCode(), "");
  // Restoring works while the service is off and needs only the id and the code. On success it
  // binds the device to them again.
  EXPECT_TRUE(Wait(Service::RestoreAsync(id, kCode, oldest.versionId)).ok);
  EXPECT_EQ(SavedGold(), 1);
  EXPECT_EQ(Service::RecoveryCode(), kCode);
  AutoUpload();
  EXPECT_EQ(cloud.Count("upload"), 4) << "a new binding uploads once, changed or not";

  // Deleting removes the server's copy and also switches the service off, so nothing would upload
  // it again.
  EXPECT_TRUE(Wait(Service::DeleteServerAsync()).ok);
  EXPECT_FALSE(cloud.Has(id));
  EXPECT_FALSE(Service::IsEnabled());
}

// A download has room for the largest save that goes up, even if it can't be compressed.
TEST_F(CloudSaveServiceTest, TheLargestBackupComesBack) {
  ASSERT_TRUE(Wait(Service::EnableAsync()).ok);
  // The 100,000 characters held back leave room for the rest of the save, so the whole stays
  // within the upload limit.
  std::string noise(SaveCrypto::kMaxCloudText - 100'000, ' ');
  RandomSource random(1);
  // Random symbols compress badly, which keeps the upload large. The range starts just after the
  // double quote, which JSON would have to escape.
  for (char& symbol : noise) symbol = char(random.Range('#', '\\'));
  DataManager::GetPlayerData().SetLordSelected(noise);
  Save(2);
  ASSERT_TRUE(Wait(Service::ManualUploadAsync()).ok);
  // The text is emptied and another save is written, so gold 2 can only come back through the
  // download.
  DataManager::GetPlayerData().SetLordSelected("");
  Save(3);
  EXPECT_TRUE(Wait(Service::RestoreAsync(Service::SaveId(), kCode, 1)).ok);
  EXPECT_EQ(SavedGold(), 2);
}

TEST_F(CloudSaveServiceTest, SpeaksTheProtocol) {
  struct Recorder : Http {
    void Start(HttpRequest request, Done done) override {
      sent.push_back(
          Format("{0} {1} {2}", request.url.substr(request.url.rfind('/') + 1), request.seconds, request.body));
      // Answers inside Start with the same body for every request. The code comes in lower case
      // and without dashes, and later requests show that it is stored grouped and in capitals.
      done({.status = 200, .body = R"({"success":true,"recoveryCode":"1234567890abcdef"})"});
    }
    void Abort() override {}
    std::vector<std::string> sent;
  } http;
  const StandIn<Http> in(http);
  FixedDevice device;
  const StandIn<DeviceId> fixed(device);
  Wait(Service::EnableAsync());
  Wait(Service::FetchVersionsAsync("0123456789AB", "1234567890ABCDEF"));
  // This version id is 2^53 + 1, which a double can't hold. It must travel as a 64-bit integer, or
  // the server would be asked for its neighbour.
  Wait(Service::RestoreAsync("0123456789AB", "1234567890ABCDEF", 9007199254740993));
  // The restore before this got an answer without data and failed, so the upload still goes out
  // under the device's own id.
  Wait(Service::ManualUploadAsync());
  Wait(Service::DeleteServerAsync());
  ASSERT_EQ(http.sent.size(), 5u);
  // The number after the name is the time limit in seconds: 15 for short requests, 90 for those
  // that carry a whole save.
  EXPECT_EQ(http.sent[0], R"(register 15 {"saveId":"A4FD-APPP-3B32"})");
  EXPECT_EQ(http.sent[1], R"(versions 15 {"saveId":"0123456789AB","recoveryCode":"1234567890ABCDEF"})");
  EXPECT_EQ(http.sent[2],
            R"(download 90 {"saveId":"0123456789AB","recoveryCode":"1234567890ABCDEF","versionId":9007199254740993})");
  EXPECT_THAT(http.sent[3],
              testing::StartsWith(
                  R"(upload 90 {"saveId":"A4FD-APPP-3B32","recoveryCode":"1234-5678-90AB-CDEF","dataBase64":"UVZMVA)"));
  EXPECT_EQ(http.sent[4], R"(delete 15 {"saveId":"A4FD-APPP-3B32","recoveryCode":"1234-5678-90AB-CDEF"})");
}

// Each failure is told in the player's language, changes nothing, and the next try finds the way free.
TEST_F(CloudSaveServiceTest, FailuresAreToldAndChangeNothing) {
  ASSERT_TRUE(Wait(Service::EnableAsync()).ok);
  const std::string id = Service::SaveId();
  // Enabling again doesn't make a second place in the cloud: the server knows the id already and
  // says so.
  EXPECT_TRUE(Wait(Service::EnableAsync()).alreadyRegistered);
  struct Case {
    std::string said;
    const char *status, *message;
  };
  // A well-formed refusal whose message is far too long. The player is shown the general network
  // message instead of it.
  const std::string endless = R"({"success":false,"message":")" + std::string(100'000, 'x') + "\"}";
  for (const auto& [said, status, message] :
       {Case{endless, "200 OK", kUnreachable}, Case{"busy", "500 Internal Server Error", kUnreachable},
        Case{"<html>", "200 OK", kUnreachable}, Case{"[]", "200 OK", kUnreachable},
        Case{R"({"success":tr)", "200 OK", kUnreachable},
        Case{R"({"success":false,"message":"维护中"})", "200 OK", "维护中"}}) {
    SCOPED_TRACE(said.substr(0, 100));
    // The same answer is given to all five requests, so every operation has to treat it alike.
    // Only a readable refusal passes the server's own words on.
    cloud.Say(said, status);
    EXPECT_EQ(Wait(Service::EnableAsync()).message, message);
    EXPECT_EQ(Wait(Service::ManualUploadAsync()).message, message);
    EXPECT_EQ(Wait(Service::FetchVersionsAsync(id, kCode)).message, message);
    EXPECT_EQ(Wait(Service::RestoreAsync(id, kCode, 1)).message, message);
    EXPECT_EQ(Wait(Service::DeleteServerAsync()).message, message);
  }
  // A throttled upload counts as a success in the protocol, yet nothing was stored, so the player
  // must be told to try later.
  cloud.Say(R"({"success":true,"throttled":true})");
  EXPECT_EQ(Wait(Service::ManualUploadAsync()).message, "云端刚刚备份过，请稍后再试");
  EXPECT_EQ(Wait(Service::RestoreAsync(id, kCode, 1)).message, "云端存档数据无效，恢复失败") << "no data at all";
  for (const std::string& bytes : {"junk", R"({})", "QVLT"}) {
    cloud.Say(Format(R"({"success":true,"dataBase64":"{0}"})", Base64::Encode(AsBytes(bytes))));
    // These restores name another id and code. The checks below show that a failed restore doesn't
    // take them over.
    EXPECT_EQ(Wait(Service::RestoreAsync("0123456789AB", "X", 1)).message, "云端存档数据无效，恢复失败");
  }
  game.ExpectError("云存档恢复写盘失败");
  cloud.Say(R"({"success":true})");
  EXPECT_FALSE(Wait(Service::EnableAsync()).ok) << "registered, but without a code";

  EXPECT_EQ(Service::SaveId(), id);
  EXPECT_EQ(Service::RecoveryCode(), kCode);
  EXPECT_EQ(Service::LastUploadUnix(), 0);
  EXPECT_EQ(SavedGold(), 1);
  cloud.Say("");
  AutoUpload();
  EXPECT_EQ(cloud.Get(id).versions.size(), 1u);
}

TEST_F(CloudSaveServiceTest, NothingIsSentWithoutThePublishersKeyOrInTheClear) {
  const std::string key = Settings::Text("save.key"), host = Settings::Text("cloud.host");
  Settings::Set("save.key", "");
  EXPECT_EQ(Wait(Service::EnableAsync()).message, kUnreachable);
  // The key is put back before the host is changed, so each refusal has a single cause.
  Settings::Set("save.key", key);
  // Cutting five characters, the length of "https", and putting "http" in front leaves the same
  // address without encryption.
  Settings::Set("cloud.host", "http" + host.substr(5));
  EXPECT_EQ(Wait(Service::EnableAsync()).message, kUnreachable);
  EXPECT_EQ(cloud.Requests().size(), 0u);
}

TEST_F(CloudSaveServiceTest, OneUploadAtATime) {
  Wait(Service::EnableAsync());
  cloud.Hold(true);
  // The server is held, so the first upload is still under way when the second starts. The second
  // ends at once instead of queuing, and a manual one explains why it can't begin.
  const Task<> first = Service::AutoUploadAsync(), second = Service::AutoUploadAsync();
  EXPECT_TRUE(second.Done());
  EXPECT_EQ(Wait(Service::ManualUploadAsync()).message, "正在上传中，请稍候");
  cloud.Hold(false);
  Wait(first);
  EXPECT_EQ(cloud.Count("upload"), 1);
}

// The device has another place in the cloud by the time the answer comes.
TEST_F(CloudSaveServiceTest, AnOvertakenUploadRecordsNothing) {
  // The plus signs turn the lambdas into plain function pointers. Lambdas have types of their own
  // and couldn't share a list otherwise.
  for (const auto& overtake : {+[] { Service::Bind("0123456789AB", "1111"); }, +[] { Service::PauseAutoUpload(); },
                               +[] { Service::Disable(); }}) {
    // Binding anew starts each round with no recorded upload, whatever the previous round left
    // behind.
    Service::Bind("ABCDEFGHJKMN", kCode);
    cloud.Put("ABCDEFGHJKMN", {CloudServer::kCode});
    cloud.Hold(true);
    const Task<Service::Result> upload = Service::ManualUploadAsync();
    overtake();
    // Read after the overtaking call, so the last check compares with the state that call created.
    // A late success must not lift a pause, though a manual upload usually does.
    const bool paused = Service::IsAutoPaused();
    cloud.Hold(false);
    // The upload itself succeeded and says so. Only its time and hash are dropped, because they
    // would describe a binding that no longer holds.
    EXPECT_TRUE(Wait(upload).ok);
    EXPECT_EQ(Service::LastUploadUnix(), 0);
    EXPECT_FALSE(Preferences::Has("CloudSave_LastHash"));
    EXPECT_EQ(Service::IsAutoPaused(), paused);
  }
}

// The old save is loaded and would soon be written over the restored one.
TEST_F(CloudSaveServiceTest, ARestoreEndsWhenTheGameHasBegun) {
  Wait(Service::EnableAsync());
  AutoUpload();
  Save(2);
  cloud.Hold(true);
  const Task<Service::Result> restore = Service::RestoreAsync("ABCDEFGHJKMN", kCode, 1);
  // The requested save exists by the time the server answers, so the restore can fail only because
  // the game has begun.
  cloud.Put("ABCDEFGHJKMN", cloud.Get(Service::SaveId()));
  // Accepts whatever scene is asked for, so that the switch to the town succeeds without building
  // a real one.
  game.GetEngine().GetWorld().buildScene = [](const std::string&, Node&) { return true; };
  GameManager::SwitchScene("Town");
  cloud.Hold(false);
  EXPECT_EQ(Wait(restore).message, "游戏已开始，恢复已取消");
  // The message is also shown on screen, since the menu that started the restore may be gone by
  // then.
  EXPECT_EQ(game.TextOf("TxtTellMe"), "游戏已开始，恢复已取消");
  EXPECT_EQ(SavedGold(), 2);
  EXPECT_EQ(Service::SaveId(), Service::DeriveDeviceSaveId());
}

TEST_F(CloudSaveServiceTest, APauseLastsUntilTheNextManualUpload) {
  Wait(Service::EnableAsync());
  AutoUpload();
  Service::PauseAutoUpload();
  // There is a new save to send, so only the pause can hold the automatic upload back.
  Save(2);
  AutoUpload();
  EXPECT_EQ(cloud.Count("upload"), 1);
  EXPECT_TRUE(Wait(Service::ManualUploadAsync()).ok);
  EXPECT_FALSE(Service::IsAutoPaused());
  Save(3);
  AutoUpload();
  EXPECT_EQ(cloud.Count("upload"), 3);
}

TEST_F(CloudSaveServiceTest, TheCodeMovesOutOfThePreferences) {
  struct Refusing : SecretStore {
    std::string Read(std::string_view) override { return ""; }
    bool Write(std::string_view, std::string_view) override { return false; }
    bool Remove(std::string_view) override { return false; }
  } refusing;
  Preferences::SetText("CloudSave_Code", "mnpqrstvwxyz0123");
  EXPECT_FALSE(Service::IsEnabled()) << "a code alone does not turn it on";
  Preferences::SetInt("CloudSave_Enabled", 1);
  // Written once more, so that this part doesn't depend on what the check above did with the first
  // one.
  Preferences::SetText("CloudSave_Code", "mnpqrstvwxyz0123");
  {
    const StandIn<SecretStore> in(refusing);
    EXPECT_EQ(Service::RecoveryCode(), kCode);
    // The secret store refused the code, so the copy in the preferences must stay. Removing it
    // here would lose the only one.
    EXPECT_TRUE(Preferences::Has("CloudSave_Code"));
  }
  EXPECT_TRUE(Service::IsEnabled());
  // With a working store again, the next look at the service moves the code over and deletes the
  // old entry.
  EXPECT_FALSE(Preferences::Has("CloudSave_Code"));
  EXPECT_EQ(Service::RecoveryCode(), kCode);

  // A code that cannot be kept is the player's to write down: it is there until the program ends.
  Service::Disable();
  const StandIn<SecretStore> in(refusing);
  EXPECT_TRUE(Wait(Service::EnableAsync()).ok);
  EXPECT_EQ(Service::RecoveryCode(), kCode);
  // Plays the end of the program: the code was held only in memory, so the service counts as off
  // afterwards.
  Service::Forget();
  EXPECT_FALSE(Service::IsEnabled());
}

TEST_F(CloudSaveServiceTest, UploadsEveryQuarterOfAnHourOverWifi) {
  struct : Network {
    Reach reach = Reach::LocalArea;
    Reach Look() override { return reach; }
  } network;
  const StandIn<Network> in(network);
  struct : Http {  // answers at once: no frame passes but those of the test
    void Start(HttpRequest request, Done done) override {
      uploads += request.url.ends_with("/upload");
      done({.status = 200, .body = R"({"success":true})"});
    }
    void Abort() override {}
    int uploads = 0;
  } http;
  const StandIn<Http> answered(http);
  Service::Bind("0123456789AB", kCode);
  const auto uploads = [&](double seconds) {
    game.GetEngine().Frame(seconds);
    return http.uploads;
  };
  // A turn comes every 900 seconds. At 800 it isn't due yet, and the next 195 take the total past
  // it.
  EXPECT_EQ(uploads(800), 0);
  EXPECT_EQ(uploads(195), 1);
  network.reach = Reach::Carrier;
  // A new save makes sure there is something to upload, so the mobile connection is the only
  // reason for sending nothing.
  Save(2);
  EXPECT_EQ(uploads(995), 1);
  network.reach = Reach::LocalArea;
  // Had the skipped turn remained due, it would have been made up in this first frame over Wi-Fi.
  // A full quarter of an hour has to pass again.
  EXPECT_EQ(uploads(700), 1) << "the turn was skipped, not put off";
  EXPECT_EQ(uploads(295), 2);
}

TEST_F(CloudSaveServiceTest, ASecondCopyOfTheProgramLeavesTheRecoveryCodeAlone) {
  ASSERT_TRUE(Service::Bind("ABCD-EFGH-JKMN", kCode));
  // The save manager is removed, and a frame passes, before the test takes the lock in the role of
  // another running copy.
  Destroy(&SaveManager::Instance()->GetNode());
  game.Frame();
  const InstanceLock firstCopy;
  // Bind and Disable report failure through their return value, the tasks through a message. None
  // of them may touch the code, which both copies share.
  EXPECT_FALSE(Service::Bind("0000-0000-0000", "0000-0000-0000-0000"));
  EXPECT_FALSE(Service::Disable());
  EXPECT_EQ(Wait(Service::EnableAsync()).message, Service::kReadOnly);
  EXPECT_EQ(Wait(Service::DeleteServerAsync()).message, Service::kReadOnly);
  EXPECT_EQ(Wait(Service::RestoreAsync("0000-0000-0000", kCode, 1)).message, Service::kReadOnly);
  EXPECT_EQ(cloud.Requests().size(), 0u);
  EXPECT_EQ(Service::RecoveryCode(), kCode);
  // Preferences outlive this test, so they are made writable again for those that follow.
  Preferences::SetReadOnly(false);
}

}  // namespace
}  // namespace sixfold
