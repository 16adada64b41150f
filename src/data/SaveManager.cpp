#include "data/SaveManager.h"

#include "challenges/PendingChallenge.h"
#include "data/CloudSaveService.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/SaveEnvelope.h"
#include "data/SaveFile.h"
#include "data/SaveSuspension.h"
#include "data/SlimeAdventureData.h"
#include "data/saves/GameSave.h"
#include "engine/core/Log.h"
#include "engine/platform/Crypto.h"
#include "engine/platform/Files.h"
#include "engine/platform/Paths.h"
#include "engine/platform/Preferences.h"
#include "engine/platform/SideThread.h"
#include "engine/platform/SystemClock.h"
#include "explore/ExploreData.h"
#include "shell/GameManager.h"
#include "shell/UIManager.h"
#include "shell/screens/RecCommon.h"
#include "shell/ui/RichText.h"
#include "slime/SlimeAdventureSystem.h"
#include "town/GuideManager.h"

namespace sixfold {
namespace {

constexpr std::string_view kTitle = "Title", kTown = "Town";
constexpr std::chrono::milliseconds kLongestWait(10);  // of a frame for its save
constexpr std::chrono::seconds kLastSave(3);           // for another copy of the program that is just ending
constexpr double kRetrySeconds = 10;
constexpr const char* kDiskFailed = "存档失败，请检查存储空间\n稍后会自动重试";
constexpr const char* kTooManyGems =
    "魂晶太多，存档已满，新的进度无法保存\n请在魂晶界面的「融合」中\n用「一键清理」清除多余的魂晶\n清理后会自动保存";

std::string& LoadedScene() {
  static std::string scene;
  return scene;
}

// Scenes in which a saved game can go on.
bool IsPlayable(std::string_view scene) { return scene == kTown || scene == "Explore" || scene == "Battle"; }

// A document without the player's record is no save, though it would read as one.
bool HasPlayer(std::string_view json) {
  JsonReader reader(json);
  std::string name;
  for (reader.BeginObject(); reader.NextMember(name); reader.Skip())
    if (name == "player") return reader.Peek() == JsonReader::Kind::Object;
  return false;
}

GameSave Parse(std::string_view json, size_t maxLength) {
  if (json.size() > maxLength) throw SaveTooLong(Format("{0} bytes of text", json.size()));
  if (!HasPlayer(json)) throw JsonError("no player's record");
  GameSave save;
  ReadJson(json, save);
  return save;
}

struct Opened {
  GameSave save;
  std::string json;
  bool needsUpgrade;  // another envelope, key or none
};

std::optional<Opened> TryLoadFile(const std::filesystem::path& path) {
  try {
    const std::optional<Bytes> bytes = Files::Find(path);
    if (!bytes) return std::nullopt;
    std::string json;
    bool needsUpgrade = true;
    if (SaveCrypto::IsEncrypted(*bytes)) {
      auto opened = SaveCrypto::TryDecrypt(*bytes);
      if (!opened) {
        Log::Error("存档完整性校验失败（篡改或损坏）: " + path.string());
        return std::nullopt;
      }
      json = std::move(opened->json);
      needsUpgrade = !opened->asNow;
    } else {
      json = AsText(*bytes);
    }
    GameSave save = Parse(json, SaveCrypto::kMaxText);
    return Opened{std::move(save), std::move(json), needsUpgrade};
  } catch (const std::exception& error) {
    Log::Error(Format("读档失败: {0} {1}", path.string(), error.what()));
    return std::nullopt;
  }
}

void Apply(const GameSave& save) {
  DataManager::GetPlayerData().LoadSnapshot(save.player);
  DataManager::GetExploreData().LoadSnapshot(save.explore);
  DataManager::GetSlimeAdventureData().LoadSnapshot(save.slimeAdventure);
  if (save.version <= 1) DataManager::GetExploreData().MigrateSuppressedMonsterHp();
  LoadedScene() = IsPlayable(save.sceneId) ? save.sceneId : kTown;
}

// A save that cannot be applied whole counts as one that cannot be read.
std::optional<Opened> TryApplyFile(const std::filesystem::path& path, bool& halfApplied) {
  std::optional<Opened> opened = TryLoadFile(path);
  if (!opened) return std::nullopt;
  try {
    Apply(opened->save);
    halfApplied = false;
    return opened;
  } catch (const std::exception& error) {
    Log::Error(Format("读档失败: {0} {1}", path.string(), error.what()));
    halfApplied = true;
    return std::nullopt;
  }
}

void RewriteEncrypted(const std::string& json) {
  try {
    SaveFile::Write(SaveCrypto::Encrypt(json));
  } catch (const std::exception& error) {
    Log::Error(Format("存档重写加密格式失败: {0}", error.what()));
  }
}

// A disk can also fail after the new file has taken its place. Then the next start loads that one.
bool IsMainFile(const Bytes& sealed) {
  try {
    return !sealed.empty() && Files::Find(SaveFile::Main()) == sealed;
  } catch (const FileError&) {
    return false;
  }
}

GameSave CopyRecords(std::string scene) {
  SlimeAdventureSystem::SyncRunFromLiveState();
  GameSave save;
  save.version = SaveManager::kSaveVersion;
  save.sceneId = std::move(scene);
  save.player = DataManager::GetPlayerData().ToSnapshot();
  save.explore = DataManager::GetExploreData().ToSnapshot();
  save.slimeAdventure = DataManager::GetSlimeAdventureData().ToSnapshot();
  return save;
}

}  // namespace

struct SaveManager::Writer {
  void Write(const GameSave& save) {
    text.clear();
    JsonWriter json(text);
    WriteValue(json, save);
    Replace(SaveCrypto::Encrypt(text));
  }

  void Replace(ByteView sealed) {
    if (oldAtRisk) SaveFile::KeepAside();
    oldAtRisk = false;
    SaveFile::Write(sealed);
  }

  bool IsDoneWithin(std::chrono::milliseconds wait) const {
    return !done.valid() || done.wait_for(wait) == std::future_status::ready;
  }

  std::string text;               // the JSON buffer, reused to avoid allocating
  std::string sceneOverride;      // of the write in progress; if that fails, the next one takes it over
  bool uploadAfter = false;       // so is this
  bool awaited = false;           // by the frame in which it began
  std::optional<double> retryAt;  // real time; set while the last write has failed
  bool oldAtRisk = false;         // files that could not be looked at have to be kept aside before the next write
  std::future<void> done;
  SideThread thread;
};

SaveManager::SaveManager() : writer(std::make_unique<Writer>()) {}
SaveManager::~SaveManager() = default;

void SaveManager::OnAwake() {
  lock = std::make_unique<InstanceLock>(Paths::Data(), SystemClock::IsManual() ? kLastSave.zero() : kLastSave);
  Preferences::SetReadOnly(!OwnsFiles());
  if (lock->OtherIsRunning())
    Tell("游戏已在运行\n本窗口的进度不会保存");
  else if (!OwnsFiles())
    Tell(Format("存档目录无法使用，进度不会保存\n请检查它与其中文件的所有者和权限：\n{0}",
                AsTyped(Paths::Data().string())));
  // A large save takes as long as drawing a new panel, so the two run side by side. The frame waits a little for it.
  World::Get().AddStep(FrameStep::FrameEnd, [self = Ref<SaveManager>(this)] {
    if (SaveManager* manager = self.Get()) manager->BeginWrite();
  });
  World::Get().AddStep(FrameStep::Draw, [self = Ref<SaveManager>(this)] {
    if (SaveManager* manager = self.Get()) manager->EndFrame();
  });
  World::Get().sceneLoaded.Add(this, [this](const std::string& scene) { OnSceneLoaded(scene); });
}

void SaveManager::BeforeDestroy() {
  if (writer->done.valid()) writer->done.wait();
  lock.reset();
}

void SaveManager::OnSceneLoaded(const std::string& scene) {
  // The next save no longer resumes where a failed one would have.
  writer->sceneOverride.clear();
  // While the disk stays full, the player is told again at each return to the town.
  if (scene == kTown && !failure.empty() && Marked()) failure.clear();
}

bool SaveManager::MayWrite() {
  const SaveManager* manager = Instance();
  return manager && manager->OwnsFiles();
}

bool SaveManager::OwnsFiles() const { return lock && lock->MayWrite(); }

// --- Asking for a save

SaveManager* SaveManager::Marked() {
  if (SaveSuspension::Active()) return nullptr;
  SaveManager* manager = Instance();
  if (!manager || GameManager::IsQuitting() || DataManager::GetExploreData().IsPrologueActive()) return nullptr;
  manager->dirty = true;
  return manager;
}

void SaveManager::MarkDirtyWithoutWaiting() { Marked(); }

void SaveManager::MarkDirty(std::string_view overrideSceneId) {
  SaveManager* manager = Marked();
  if (!manager) return;
  manager->frameWaits = true;
  if (overrideSceneId.empty()) return;
  manager->sceneIdOverride = overrideSceneId;
  RedirectResumeScene(overrideSceneId);
}

void SaveManager::MarkDirtyAndUploadCloud(std::string_view overrideSceneId) {
  MarkDirty(overrideSceneId);
  if (SaveManager* manager = Instance(); manager && manager->dirty) manager->pendingCloudUpload = true;
}

void SaveManager::HoldResumeScene(std::string_view scene) {
  if (SaveManager* manager = Instance()) manager->resumeScene = scene;
}

void SaveManager::RedirectResumeScene(std::string_view scene) {
  if (SaveManager* manager = Existing(); manager && !manager->resumeScene.empty()) manager->resumeScene = scene;
}

void SaveManager::ReleaseResumeScene() {
  if (SaveManager* manager = Existing()) manager->resumeScene.clear();
}

// --- Writing

void SaveManager::AwaitDisk() {
  if (SaveManager* manager = Existing()) manager->FinishWrite();
}

void SaveManager::EndFrame() {
  std::chrono::milliseconds wait{};
  if (std::exchange(writer->awaited, false)) wait = kLongestWait;
  if (SystemClock::IsManual() || writer->IsDoneWithin(wait)) FinishWrite();
  if (writer->retryAt && !writer->done.valid() && Time::RealNow() >= *writer->retryAt) WriteAgain();
  CloudSaveService::TickAutoBackup();
  // A guide's mask would lie over it, and take the taps on its button.
  const bool mayTell =
      UIManager::CanvasOf(CanvasEnum::Top) && !UIManager::IsLoading() && !GuideManager::IsGuideRunning();
  if (!notice.empty() && mayTell) RecCommon::ConfirmSingle(std::exchange(notice, {}));
}

// The same text: the live records may be in the middle of a change.
void SaveManager::WriteAgain() {
  Preferences::SaveAgain();
  writer->done = writer->thread.Run([this] { writer->Replace(SaveCrypto::Encrypt(writer->text)); });
}

void SaveManager::BeginWrite() {
  // The prologue's borrowed party is never saved. A mark from before it waits until it is over.
  if (!dirty || DataManager::GetExploreData().IsPrologueActive()) return;
  if (const SlimeRunState* run = SlimeAdventureSystem::LiveRun(); run && run->HoldsSave) return;
  FinishWrite();
  dirty = false;
  writer->awaited = std::exchange(frameWaits, false);
  if (!OwnsFiles()) return;
  if (!sceneIdOverride.empty()) writer->sceneOverride = std::exchange(sceneIdOverride, {});
  try {
    std::string scene = SceneToStore(writer->sceneOverride);
    if (scene == kTitle) return writer->sceneOverride.clear();
    Preferences::SaveAgain();  // first: a new game's save must not go up where its player has paused the backup
    writer->done = writer->thread.Run([this, save = CopyRecords(std::move(scene))] { writer->Write(save); });
    writer->uploadAfter |= std::exchange(pendingCloudUpload, false);
  } catch (const std::exception& error) {
    ReportFailedWrite(error);
  }
}

void SaveManager::FinishWrite() {
  if (!writer->done.valid()) return;
  writer->retryAt.reset();
  try {
    writer->done.get();
  } catch (const std::exception& error) {
    return ReportFailedWrite(error);
  }
  failure.clear();
  if (notice == kDiskFailed || notice == kTooManyGems) notice.clear();  // no longer true
  writer->sceneOverride.clear();
  savedLength = writer->text.size();
  if (std::exchange(writer->uploadAfter, false)) CloudSaveService::AutoUploadAsync();
}

void SaveManager::ReportFailedWrite(const std::exception& error) {
  Log::Error(Format("存档失败: {0}", error.what()));
  if (dynamic_cast<const FileError*>(&error)) writer->retryAt = Time::RealNow() + kRetrySeconds;
  const std::string reason = dynamic_cast<const SaveTooLong*>(&error) ? kTooManyGems : kDiskFailed;
  if (std::exchange(failure, reason) != reason) Tell(reason);
}

void SaveManager::FlushIfDirty() {
  BeginWrite();
  FinishWrite();
}

void SaveManager::FlushLast() {
  FinishWrite();
  dirty |= !failure.empty();
  FlushIfDirty();
  if (!dirty || !writer->retryAt) return;
  WriteAgain();  // the prologue and a slime's cards hold back the records, but not what failed before them
  FinishWrite();
}

void SaveManager::OnPause(bool paused) {
  if (!paused) return;
  FlushLast();
  CloudSaveService::AutoUploadAsync();
}

void SaveManager::OnQuit() { FlushLast(); }

std::string SaveManager::SceneToStore(const std::string& override) const {
  if (DataManager::GetExploreData().IsSlimeAdventureActive()) return std::string(kTown);
  std::string scene = !resumeScene.empty() ? resumeScene : override.empty() ? World::Get().ActiveScene() : override;
  // The ticket is paid, so a restart fights the battle, even if its scene had not loaded yet.
  return scene != kTitle && PendingChallenge::IsAny() ? "Battle" : scene;
}

// What waits to be written belongs to a game that is no longer the saved one.
void SaveManager::Forget() {
  dirty = frameWaits = pendingCloudUpload = writer->uploadAfter = false;
  sceneIdOverride.clear();
  writer->sceneOverride.clear();
  writer->retryAt.reset();
  failure.clear();
}

void SaveManager::Tell(std::string text) {
  Log::Warning(text);
  notice = std::move(text);
}

// --- Reading

bool SaveManager::HasSave() {
  AwaitDisk();
  try {
    return SaveFile::Exists();
  } catch (const FileError& error) {
    Log::Error(Format("读档失败: {0}", error.what()));
    return true;
  }
}

const std::string& SaveManager::LoadedSceneId() { return LoadedScene(); }

bool SaveManager::Load() {
  AwaitDisk();
  SaveManager* manager = Instance();
  const bool mayWrite = manager && manager->OwnsFiles();
  bool halfApplied = false;
  std::optional<Opened> opened = TryApplyFile(SaveFile::Main(), halfApplied);
  const bool fromBackup = !opened;
  if (fromBackup) opened = TryApplyFile(SaveFile::Backup(), halfApplied);

  if (opened) {
    if (fromBackup) Log::Warning("主存档校验失败或缺失，已回退备份存档");
    if (manager) {
      manager->Forget();
      manager->writer->oldAtRisk = false;
      manager->savedLength = opened->json.size();
    }
    if (mayWrite && (fromBackup || opened->needsUpgrade)) RewriteEncrypted(opened->json);
    return true;
  }
  if (halfApplied) DataManager::InitData();
  if (mayWrite) manager->ProtectOldSave();
  return false;
}

// A new game begins. It must replace neither the files that can't be read nor the last good copy in the cloud.
void SaveManager::ProtectOldSave() {
  const bool mayBeThere = HasSave();
  if (!mayBeThere && (!CloudSaveService::IsBound() || CloudSaveService::IsAutoPaused())) return;
  CloudSaveService::PauseAutoUpload();
  if (!mayBeThere) {
    // The title, and with it the way to the cloud's copy, is shown only when the prologue is over.
    return Tell("没有找到存档，将开始新的游戏\n云备份不会被覆盖\n序幕结束后重新启动游戏\n可在标题的「云存档」中恢复");
  }
  try {
    if (SaveFile::KeepAside()) Tell("存档无法读取，将开始新的游戏\n原存档已另存，云备份不会被覆盖");
  } catch (const FileError& error) {
    Log::Error(Format("无法移开存档: {0}", error.what()));
    if (!std::exchange(writer->oldAtRisk, true))
      Tell("存档暂时无法读取\n可先退出游戏，检查磁盘后再试\n继续则开始新的游戏，旧存档会另外保留");
  }
}

bool SaveManager::DeleteSave(bool keepPrologue) {
  AwaitDisk();
  SaveManager* manager = Instance();
  if (!manager || !manager->OwnsFiles()) return false;
  try {
    SaveFile::Delete();
  } catch (const std::exception& error) {
    Log::Error(Format("删除存档失败: {0}", error.what()));
    return false;
  }
  if (HasSave()) {
    Log::Error("删除存档失败：主存档或备份文件仍然存在");
    return false;
  }
  LoadedScene().clear();
  manager->Forget();
  manager->savedLength = 0;
  DataManager::ResetForClearSave(keepPrologue);
  if (!keepPrologue) return true;
  manager->sceneIdOverride = kTown;
  manager->dirty = true;
  manager->FlushIfDirty();
  return true;  // also if the disk is too full for the new game: it is written later
}

// --- For the cloud backup

std::string SaveManager::HashJson(std::string_view json) { return Crypto::Hex(Crypto::Sha256(AsBytes(json))); }

bool SaveManager::FitsCloud() {
  const SaveManager* manager = Instance();
  return !manager || manager->savedLength <= SaveCrypto::kMaxCloudText;
}

std::optional<Bytes> SaveManager::TryReadRawSaveForBackup(std::string& contentHash) {
  AwaitDisk();
  contentHash.clear();
  for (const auto& path : {SaveFile::Main(), SaveFile::Backup()}) {
    const std::optional<Opened> opened = TryLoadFile(path);
    if (!opened) continue;
    if (opened->json.size() > SaveCrypto::kMaxCloudText) return std::nullopt;
    try {
      contentHash = HashJson(opened->json);
      return opened->needsUpgrade ? SaveCrypto::Encrypt(opened->json) : Files::Read(path);
    } catch (const std::exception& error) {
      Log::Error(Format("读取存档用于云备份失败: {0}", error.what()));
      return std::nullopt;
    }
  }
  return std::nullopt;
}

bool SaveManager::RestoreFromRawBytes(ByteView data, bool* diskFailed) {
  AwaitDisk();
  SaveManager* manager = Instance();
  if (data.empty() || !manager || !manager->OwnsFiles()) return false;
  Bytes sealed;
  std::string json(AsText(data));
  try {
    bool asNow = false;
    if (SaveCrypto::IsEncrypted(data)) {
      auto opened = SaveCrypto::TryDecrypt(data);
      if (!opened) return false;
      json = std::move(opened->json);
      asNow = opened->asNow;
    }
    Parse(json, SaveCrypto::kMaxCloudText);
    sealed = asNow ? Bytes(data.begin(), data.end()) : SaveCrypto::Encrypt(json);
    manager->writer->Replace(sealed);
  } catch (const std::exception& error) {
    Log::Error(Format("云存档恢复写盘失败: {0}", error.what()));
    if (diskFailed) *diskFailed = dynamic_cast<const FileError*>(&error);
    if (!IsMainFile(sealed)) return false;
  }
  manager->Forget();
  manager->savedLength = json.size();
  return true;
}

}  // namespace sixfold
