// The one local save. Rules ask for it with MarkDirty; it is written at the end of the frame, and on pause and quit.
//
// "save.json" is complete at every moment, and "save.json.bak" is what it was before the last write. A save too long to
// be read again is never written: the files stay as they are, and the player is told. A second copy of the program on
// the same data folder reads the save and writes nothing.
#pragma once
#include <exception>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/ManagerSingleton.h"
#include "engine/platform/Bytes.h"

namespace sixfold {

class InstanceLock;

class SaveManager : public ManagerSingleton<SaveManager> {
 public:
  static constexpr const char* kSaveFileName = "save.json";
  static constexpr int kSaveVersion = 2;

  SaveManager();
  ~SaveManager();

  // The override names the scene in which the game resumes after loading. The default is the active scene.
  static void MarkDirty(std::string_view overrideSceneId = {});
  static void MarkDirtyAndUploadCloud(std::string_view overrideSceneId = {});
  // For a change that a crash may lose, such as a red dot that was seen: the frame doesn't wait for the disk at all.
  static void MarkDirtyWithoutWaiting();

  // A settled battle can't be resumed, although its scene is still active. While a resume scene is held, every save
  // stores it in place of the active scene. An override and a scene switch redirect it.
  static void HoldResumeScene(std::string_view scene);
  static void RedirectResumeScene(std::string_view scene);  // does nothing unless one is held
  static void ReleaseResumeScene();

  static bool MayWrite();  // false in a second copy of the program, and where the lock file can't be opened
  static bool HasSave();   // also true when the disk can't tell
  static bool Load();      // into the live records; false when nothing could be read
  static const std::string& LoadedSceneId();  // of the last loaded save; empty before loading and after deleting
  static bool DeleteSave(bool keepPrologue);  // also starts a new game; false while the old one is still there

  // For the cloud backup.
  static bool FitsCloud();  // false if the save is too long to be restored from there
  static std::optional<Bytes> TryReadRawSaveForBackup(std::string& contentHash);
  static std::string HashJson(std::string_view json);
  // Becomes the main save; the live records stay as they are. When it returns false, `diskFailed` tells a disk without
  // room from data that is no save.
  static bool RestoreFromRawBytes(ByteView data, bool* diskFailed = nullptr);

 protected:
  void OnAwake() override;
  void BeforeDestroy() override;
  void OnPause(bool paused) override;
  void OnQuit() override;

 private:
  static SaveManager* Marked();  // null where a request for a save is ignored
  static void AwaitDisk();       // call it before touching the files
  void OnSceneLoaded(const std::string& scene);
  void EndFrame();
  void BeginWrite();   // if one is due: copies the records, and writes the copy on another thread
  void WriteAgain();   // what could not be written
  void FinishWrite();  // waits for it, and reports a failure
  void ReportFailedWrite(const std::exception& error);
  void FlushIfDirty();
  void FlushLast();  // also retries a failed write
  void Forget();
  void ProtectOldSave();
  void Tell(std::string text);
  bool OwnsFiles() const;
  std::string SceneToStore(const std::string& override) const;

  struct Writer;
  std::unique_ptr<Writer> writer;
  std::unique_ptr<InstanceLock> lock;
  bool dirty = false;
  bool frameWaits = false;  // for the write that is due
  bool pendingCloudUpload = false;
  size_t savedLength = 0;  // of the text in the main file
  std::string failure;     // why the last write failed, as the player was told
  std::string sceneIdOverride, resumeScene;
  std::string notice;  // shown to the player as soon as a scene can show it
};

}  // namespace sixfold
