// The one local save. Rules ask for it with MarkDirty; it is written at the end of the frame, and on pause and quit.
//
// "save.json" is complete at every moment, and "save.json.bak" is what it was before the last write.
#pragma once
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

#include "engine/platform/Bytes.h"
#include "shell/ManagerSingleton.h"

namespace sixfold {

struct GameSave;

class SaveManager : public ManagerSingleton<SaveManager> {
 public:
  static constexpr const char* kSaveFileName = "save.json";
  static constexpr int kSaveVersion = 2;

  // The scene names where the game goes on after loading; without one it is the active scene.
  static void MarkDirty(std::string_view overrideSceneId = {});
  static void MarkDirtyAndUploadCloud(std::string_view overrideSceneId = {});

  static bool HasSave();
  static bool Load();                        // into the live records; false when there is nothing to read
  static const std::string& LoadedSceneId();  // of the last save applied; empty before and after a deletion
  static bool DeleteSave(bool keepPrologue);

  // For the cloud backup.
  static std::optional<Bytes> TryReadRawSaveForBackup(std::string& contentHash);
  static std::string HashJson(std::string_view json);
  static bool RestoreFromRawBytes(ByteView data);  // becomes the main save; the live records stay

 protected:
  void OnAwake() override;
  void OnPause(bool paused) override;
  void OnQuit() override;
};

}  // namespace sixfold
