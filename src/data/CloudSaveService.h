// The cloud backup of the save. A backup is stored under an id and protected by a recovery code.
//
// The first registration uses an id derived from the device; restoring binds the device to the restored id. After that,
// changed saves are uploaded automatically. The service only sees the encrypted file.
#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Flow.h"
#include "engine/core/Record.h"

namespace sixfold {

// A backup that the service keeps.
struct VersionInfo {
  int64_t versionId = 0;
  int64_t createdAtUnix = 0;
  int size = 0;  // bytes
  SIXFOLD_RECORD(versionId, createdAtUnix, size)
};

class CloudSaveService {
 public:
  // Ids and codes are kept and shown in groups of four: "0123-4567-89AB".
  static bool IsBound();    // this device has a place in the cloud
  static bool IsEnabled();  // and its recovery code can be read. A locked keyring hides it for this run
  static bool IsAutoPaused();
  static std::string SaveId();        // derived from the device until one is bound
  static std::string RecoveryCode();  // "" when none is kept
  static int64_t LastUploadUnix();    // 0: never

  // The message is for the player and says why it failed.
  struct Result {
    bool ok = false;
    std::string message = {};
    bool alreadyRegistered = false;  // this device's id already has a code; set only by EnableAsync
  };
  struct Versions {
    std::optional<std::vector<VersionInfo>> list;  // newest first; empty optional on failure
    std::string message = {};
  };
  static Task<Result> EnableAsync();
  static Task<Result> ManualUploadAsync();  // uploads even if nothing has changed
  static Task<> AutoUploadAsync();          // only if enabled and the save has changed; fails silently
  static Task<Versions> FetchVersionsAsync(std::string saveId, std::string recoveryCode);
  // Writes the backup as the local save. The caller goes back to the title, which loads it.
  static Task<Result> RestoreAsync(std::string saveId, std::string recoveryCode, int64_t versionId);
  static Task<Result> DeleteServerAsync();

  // A copy of the program that may not write must not touch the recovery code: there these two return false, and
  // enabling, restoring and deleting fail with kReadOnly.
  static constexpr const char* kReadOnly = "存档无法写入，请在先打开的窗口中操作\n或检查存档目录的权限";
  static bool Bind(std::string_view saveId, std::string_view recoveryCode);
  static bool Disable();  // on this device; the service keeps its backups
  static void PauseAutoUpload();
  static void ResumeAutoUpload();
  static void TickAutoBackup();  // every frame

  static std::string DeriveDeviceSaveId();
  static std::string Normalize(std::string_view raw);  // without separators, in upper case
  static std::string FormatGroups(std::string_view normalized);

  static void Forget();  // resets the in-memory state; for tests

 private:
  static Task<Result> UploadCoreAsync(std::string dataBase64, std::string contentHash);
};

}  // namespace sixfold
