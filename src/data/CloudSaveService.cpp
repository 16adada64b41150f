/*
 * Backs up the local save to a web service and restores it from there. The device's binding, an id
 * and a recovery code, lives in Preferences and the secret store, while Live() holds what matters
 * only for this run. Requests go through Ask, which turns every kind of failure into an empty
 * answer. Since the binding can change while a coroutine waits, uploads compare a counter and
 * deletion compares the id before they touch local state. TickAutoBackup starts the automatic
 * uploads, which skip a save whose hash was the last one uploaded.
 */
#include "data/CloudSaveService.h"

#include <algorithm>

#include "data/SaveEnvelope.h"
#include "data/SaveManager.h"
#include "engine/core/Log.h"
#include "engine/core/Raised.h"
#include "engine/core/Text.h"
#include "engine/platform/Base64.h"
#include "engine/platform/Calendar.h"
#include "engine/platform/Crypto.h"
#include "engine/platform/DeviceId.h"
#include "engine/platform/Http.h"
#include "engine/platform/Network.h"
#include "engine/platform/Preferences.h"
#include "engine/platform/Random.h"
#include "engine/platform/SecretStore.h"
#include "engine/platform/Settings.h"
#include "shell/GameManager.h"
#include "shell/UIManager.h"

namespace sixfold {
namespace {

// These names are stored on players' devices: renaming one makes the value saved under it
// unreadable.
constexpr const char *kEnabled = "CloudSave_Enabled", *kId = "CloudSave_Id", *kLastHash = "CloudSave_LastHash",
                     *kLastUpload = "CloudSave_LastUploadUnix", *kAutoPaused = "CloudSave_AutoPaused";
constexpr const char* kOldCode = "CloudSave_Code";  // where an earlier version left the code in the clear
constexpr const char* kCode = "cloud-save-code";    // in the secret store

constexpr const char *kUnreachable = "网络连接失败，请稍后再试", *kNotEnabled = "云存档未开启",
                     *kInvalid = "云端存档数据无效，恢复失败", *kDiskFailed = "存档无法写入，恢复失败\n请检查存储空间";

constexpr double kShortSeconds = 15, kLongSeconds = 90;            // for a whole request
constexpr size_t kShortBytes = 64u << 10, kLongBytes = 16u << 20;  // of an answer; a download is long
// Asks for half as much again, more than Base64 needs, which leaves room for the rest of the JSON.
// 16 MiB thus allow a text of about 11.18 million bytes.
static_assert(SaveCrypto::kMaxCloudText / 2 * 3 <= kLongBytes);    // Base64 adds a third
// The spread goes both ways, so the gap between two backups is 810 to 990 seconds.
constexpr float kBackupSeconds = 900, kBackupSpread = 90;

struct State {
  bool uploading = false;
  double nextAutoBackupTime = -1;  // real time; negative: not scheduled yet
  RandomSource spread;             // not the game's common source: the timer must not change what a battle draws next
  int bindings = 0;                // how often the device's place in the cloud has changed
  std::string unkeptCode;          // one that the secret store refused: good for this run
};
State& Live() {
  static State state;
  return state;
}

// --- The protocol. Each request knows its answer.

struct RegisterRequest {
  // Ask needs four things of a request type: a Response with a `message`, kPath, kSeconds, and
  // fields that can be written as JSON.
  struct Response {
    bool success = false;
    std::string recoveryCode;
    bool alreadyRegistered = false;
    std::string message;
    SIXFOLD_RECORD(success, recoveryCode, alreadyRegistered, message)
  };
  static constexpr const char* kPath = "/api/v1/cloudsave/register";
  static constexpr double kSeconds = kShortSeconds;
  std::string saveId;
  SIXFOLD_RECORD(saveId)
};

struct UploadRequest {
  struct Response {
    // A throttled upload can come with `success` set, so both have to be checked.
    bool success = false, throttled = false;
    std::string message;
    SIXFOLD_RECORD(success, throttled, message)
  };
  static constexpr const char* kPath = "/api/v1/cloudsave/upload";
  // The long time is for sending the whole save. The answer is small and keeps the short size
  // limit.
  static constexpr double kSeconds = kLongSeconds;
  std::string saveId, recoveryCode, dataBase64;
  SIXFOLD_RECORD(saveId, recoveryCode, dataBase64)
};

struct VersionsRequest {
  struct Response {
    bool success = false;
    std::vector<VersionInfo> versions;
    std::string message;
    SIXFOLD_RECORD(success, versions, message)
  };
  static constexpr const char* kPath = "/api/v1/cloudsave/versions";
  static constexpr double kSeconds = kShortSeconds;
  std::string saveId, recoveryCode;
  SIXFOLD_RECORD(saveId, recoveryCode)
};

struct DownloadRequest {
  struct Response {
    bool success = false;
    std::string dataBase64, message;
    SIXFOLD_RECORD(success, dataBase64, message)
  };
  static constexpr const char* kPath = "/api/v1/cloudsave/download";
  static constexpr double kSeconds = kLongSeconds;
  std::string saveId, recoveryCode;
  int64_t versionId;
  SIXFOLD_RECORD(saveId, recoveryCode, versionId)
};

struct DeleteRequest {
  struct Response {
    bool success = false;
    std::string message;
    SIXFOLD_RECORD(success, message)
  };
  static constexpr const char* kPath = "/api/v1/cloudsave/delete";
  static constexpr double kSeconds = kShortSeconds;
  std::string saveId, recoveryCode;
  SIXFOLD_RECORD(saveId, recoveryCode)
};

// Why nothing is sent at all; empty when the service may be asked.
std::string Obstacle(std::string_view host) {
  if (!SaveCrypto::HasPublisherKey()) return "设置 save.key 为空，备份在别的设备上无法打开";
  // Requests carry the recovery code in their body, so plain http is refused. So is an empty
  // setting.
  if (!host.starts_with("https://")) return "设置 cloud.host 不是 https 地址";
  return {};
}

template <class Response>
std::optional<Response> Parse(const std::string& body) {
  try {
    // Valid JSON that is not an object, such as a list, counts as unreadable too.
    if (JsonReader(body).Peek() != JsonReader::Kind::Object) return std::nullopt;
    Response response;
    ReadJson(body, response);
    return response;
  } catch (const JsonError&) {
    return std::nullopt;
  }
}

// None when no answer came, or none that can be read: all the same to the player.
template <class Request>
Task<std::optional<typename Request::Response>> Ask(Request request) {
  // The request is taken by value, so it lives in the coroutine while the answer is awaited. Its
  // type alone decides the size limit.
  constexpr bool kLong = std::is_same_v<Request, DownloadRequest>;
  const std::string host = Settings::Text("cloud.host");
  std::string error = Obstacle(host);
  if (error.empty()) {
    const HttpResponse answer = co_await Http::Send({.method = HttpMethod::Post,
                                                     .url = host + Request::kPath,
                                                     .headers = {{"Content-Type", "application/json"}},
                                                     .body = WriteJson(request),
                                                     .seconds = Request::kSeconds,
                                                     .maxBytes = kLong ? kLongBytes : kShortBytes});
    error = answer.error;
    if (answer.Succeeded()) {
      auto response = Parse<typename Request::Response>(answer.body);
      // Callers hand the message on to be shown. This check matters for downloads, whose body may
      // reach 16 MiB.
      if (response && response->message.size() <= kShortBytes) co_return response;
      error = response ? "答复过长" : "答复不是 JSON";
    }
  }
  // The log gets the path and the reason but not the request, which may hold the recovery code.
  Log::Warning(Format("云存档请求失败 {0}: {1}", Request::kPath, error));
  co_return std::nullopt;
}

}  // namespace

// --- State

bool CloudSaveService::IsBound() { return Preferences::GetInt(kEnabled) == 1; }
// A device can be bound and still not enabled, when its code cannot be read back.
bool CloudSaveService::IsEnabled() { return IsBound() && !RecoveryCode().empty(); }
bool CloudSaveService::IsAutoPaused() { return Preferences::GetInt(kAutoPaused) == 1; }

std::string CloudSaveService::SaveId() {
  const std::string id = Preferences::GetText(kId);
  // Falls back to the id that EnableAsync would register for this device.
  return id.empty() ? DeriveDeviceSaveId() : id;
}

// A code left in the clear moves to the secret store. When the store refuses it, it stays where it is.
std::string CloudSaveService::RecoveryCode() {
  // Comes first because Bind has emptied the other places when it sets this.
  if (!Live().unkeptCode.empty()) return Live().unkeptCode;
  const std::string old = FormatGroups(Normalize(Preferences::GetText(kOldCode)));
  // When saves may not be written, the code is still returned, but neither store is changed.
  const bool mayMove = SaveManager::MayWrite();
  if (old.empty()) {
    if (mayMove) SecretStore::Protect(kCode);
    return SecretStore::Get(kCode);
  }
  // The clear copy is deleted only after the store has accepted the code, so a refusal loses
  // nothing.
  if (mayMove && SecretStore::Set(kCode, old)) {
    Preferences::Delete(kOldCode);
    Preferences::Save();
  }
  return old;
}

int64_t CloudSaveService::LastUploadUnix() { return ParseInt64(Preferences::GetText(kLastUpload)).value_or(0); }

bool CloudSaveService::Bind(std::string_view saveId, std::string_view recoveryCode) {
  if (!SaveManager::MayWrite()) return false;
  // Tells an upload still under way that its result belongs to the earlier binding.
  ++Live().bindings;
  const std::string code = FormatGroups(Normalize(recoveryCode));
  const bool kept = SecretStore::Set(kCode, code);
  if (!kept) SecretStore::Delete(kCode);  // the old code does not open the new id
  Live().unkeptCode = kept ? "" : code;
  Preferences::SetText(kId, FormatGroups(Normalize(saveId)));
  Preferences::SetInt(kEnabled, 1);
  // The last hash has to go: it describes what the earlier binding uploaded, and AutoUploadAsync
  // would skip an unchanged save that the new id may not have. A pause ends here as well.
  for (const char* key : {kOldCode, kLastHash, kAutoPaused}) Preferences::Delete(key);
  Preferences::Save();
  return true;
}

// Clears only what this device remembers. The service's copy stays unless DeleteServerAsync, which
// calls this at its end, has removed it.
bool CloudSaveService::Disable() {
  if (!SaveManager::MayWrite()) return false;
  ++Live().bindings;
  Live().unkeptCode.clear();
  SecretStore::Delete(kCode);
  Preferences::SetInt(kEnabled, 0);
  for (const char* key : {kId, kOldCode, kLastHash, kLastUpload, kAutoPaused}) Preferences::Delete(key);
  Preferences::Save();
  return true;
}

void CloudSaveService::PauseAutoUpload() {
  // An upload under way then records no hash, and a manual one does not lift the pause that was
  // just set. With the hash gone, the first automatic upload after the pause sends even an
  // unchanged save.
  ++Live().bindings;
  Preferences::SetInt(kAutoPaused, 1);
  Preferences::Delete(kLastHash);
  Preferences::Save();
}

void CloudSaveService::ResumeAutoUpload() {
  Preferences::Delete(kAutoPaused);
  Preferences::Save();
}

// Resets the memory of this run, including a code that the secret store refused. Preferences and
// the secret store are not touched.
void CloudSaveService::Forget() { Live() = {}; }

// --- Ids and codes

std::string CloudSaveService::DeriveDeviceSaveId() {
  // The symbols are the digits and letters without I, L, O and U, 32 in all, so each stands for 5
  // bits. Changing the salt, the symbols or the length would give every device another id.
  constexpr std::string_view kSalt = "sixfold-cloud-saves", kSymbols = "0123456789ABCDEFGHJKMNPQRSTVWXYZ";
  constexpr int kLength = 12, kBits = 5;
  const Crypto::Digest digest = Crypto::Sha256(AsBytes(DeviceId::Text() + std::string(kSalt)));
  uint64_t bits = 0;
  for (int i = 0; i < 8; ++i) bits = bits << 8 | digest[size_t(i)];
  std::string id;
  // Reads from the top: the first symbol takes bits 63 to 59, the twelfth bits 8 to 4, and the
  // lowest 4 stay unused. Leading bits 01010 are 10, which gives 'A'.
  for (int i = 1; i <= kLength; ++i) id += kSymbols[bits >> (64 - kBits * i) & 31];
  return FormatGroups(id);
}

// Makes typed and stored forms comparable: " ab12-cd34 " becomes "AB12CD34". Look-alike characters
// are not replaced.
std::string CloudSaveService::Normalize(std::string_view raw) {
  std::string text = ToUpper(Trim(raw));
  std::erase_if(text, [](char c) { return c == '-' || c == ' '; });
  return text;
}

// "ABCDEFGHJK" becomes "ABCD-EFGH-JK". The input must have no dashes yet, and an empty one stays
// empty, which RecoveryCode relies on to see that there is no old code.
std::string CloudSaveService::FormatGroups(std::string_view normalized) {
  constexpr size_t kGroup = 4;
  std::string text;
  for (size_t at = 0; at < normalized.size(); at += kGroup) {
    if (at > 0) text += '-';
    text += normalized.substr(at, kGroup);
  }
  return text;
}

// --- Requests

Task<CloudSaveService::Result> CloudSaveService::EnableAsync() {
  if (!SaveManager::MayWrite()) co_return Result{false, kReadOnly};
  const std::string id = DeriveDeviceSaveId();
  const auto response = co_await Ask(RegisterRequest{id});
  if (!response) co_return Result{false, kUnreachable};
  // The third value lets the caller tell an id that is already registered from other refusals.
  if (!response->success) co_return Result{false, response->message, response->alreadyRegistered};
  // Binding with an empty code would set the flag while IsEnabled stayed false, so this counts as
  // a failed answer.
  if (Normalize(response->recoveryCode).empty()) co_return Result{false, kUnreachable};
  Bind(id, response->recoveryCode);
  co_return Result{true};
}

// What the device was bound to when the upload began may no longer hold at its end: then nothing is recorded.
Task<CloudSaveService::Result> CloudSaveService::UploadCoreAsync(std::string dataBase64, std::string contentHash) {
  // Both callers turn away while this flag is set, so a second upload does not start beside this
  // one.
  const Raised working(Live().uploading);
  // Taken before the wait, to be compared after it.
  const int binding = Live().bindings;
  const auto response = co_await Ask(UploadRequest{SaveId(), RecoveryCode(), std::move(dataBase64)});
  if (!response) co_return Result{false, kUnreachable};
  if (!response->success) co_return Result{false, response->message};
  // Reported as a failure and without recording the hash, so the next automatic backup tries this
  // save again.
  if (response->throttled) co_return Result{false, "云端刚刚备份过，请稍后再试"};
  if (binding == Live().bindings) {
    Preferences::SetText(kLastHash, contentHash);
    Preferences::SetText(kLastUpload, ToText(Calendar::UtcSeconds()));
    Preferences::Save();
  }
  co_return Result{true};
}

Task<> CloudSaveService::AutoUploadAsync() {
  // Gives up silently, as nobody is waiting for a message. ManualUploadAsync tells the player the
  // reason and ignores a pause.
  if (!IsEnabled() || IsAutoPaused() || Live().uploading || !SaveManager::FitsCloud()) co_return;
  std::string hash;
  const std::optional<Bytes> data = SaveManager::TryReadRawSaveForBackup(hash);
  // The hash is that of the last recorded upload, so an unchanged save costs no request.
  if (!data || hash == Preferences::GetText(kLastHash)) co_return;
  co_await UploadCoreAsync(Base64::Encode(*data), hash);
}

Task<CloudSaveService::Result> CloudSaveService::ManualUploadAsync() {
  if (!IsEnabled()) co_return Result{false, kNotEnabled};
  if (Live().uploading) co_return Result{false, "正在上传中，请稍候"};
  if (!SaveManager::FitsCloud()) co_return Result{false, "存档过大，无法备份到云端\n请先在游戏中清理魂晶"};
  std::string hash;
  const std::optional<Bytes> data = SaveManager::TryReadRawSaveForBackup(hash);
  if (!data) co_return Result{false, "没有可上传的本地存档"};
  const int binding = Live().bindings;
  const Result result = co_await UploadCoreAsync(Base64::Encode(*data), hash);
  // A successful manual upload ends the pause, unless the binding changed or a new pause was set
  // during the wait.
  if (result.ok && binding == Live().bindings) ResumeAutoUpload();
  co_return result;
}

Task<CloudSaveService::Versions> CloudSaveService::FetchVersionsAsync(std::string saveId, std::string recoveryCode) {
  // Uses the id and code it is given, not the stored ones, so it also works on a device that is
  // not bound.
  auto response = co_await Ask(VersionsRequest{saveId, recoveryCode});
  if (!response) co_return Versions{{}, kUnreachable};
  if (!response->success) co_return Versions{{}, response->message};
  co_return Versions{std::move(response->versions)};
}

Task<CloudSaveService::Result> CloudSaveService::RestoreAsync(std::string saveId, std::string recoveryCode,
                                                              int64_t versionId) {
  if (!SaveManager::MayWrite()) co_return Result{false, kReadOnly};
  // Remembered before the download, to notice afterwards whether a game was started in the
  // meantime.
  const int switches = GameManager::SwitchCount();
  const auto response = co_await Ask(DownloadRequest{saveId, recoveryCode, versionId});
  if (!response) co_return Result{false, kUnreachable};
  if (!response->success) co_return Result{false, response->message};
  if (switches != GameManager::SwitchCount()) {  // the old save is being played, and would be written over the new one
    const Result late{false, "游戏已开始，恢复已取消"};
    UIManager::TellMe(late.message);  // the panel that asked is gone
    co_return late;
  }
  const std::optional<Bytes> data = Base64::Decode(response->dataBase64);
  bool diskFailed = false;
  // Text that is not Base64 and bytes that the save manager rejects give the same message; only a
  // failed write has its own.
  if (!data || !SaveManager::RestoreFromRawBytes(*data, &diskFailed))
    co_return Result{false, diskFailed ? kDiskFailed : kInvalid};
  // Binds only after the save is in place, so a failed restore leaves the earlier binding as it
  // was.
  Bind(saveId, recoveryCode);
  co_return Result{true};
}

Task<CloudSaveService::Result> CloudSaveService::DeleteServerAsync() {
  if (!SaveManager::MayWrite()) co_return Result{false, kReadOnly};
  if (!IsEnabled()) co_return Result{false, kNotEnabled};
  const std::string id = SaveId();
  const auto response = co_await Ask(DeleteRequest{id, RecoveryCode()});
  if (!response) co_return Result{false, kUnreachable};
  if (!response->success) co_return Result{false, response->message};
  // The device may have been bound to another id during the wait, and that binding must survive.
  if (id == SaveId()) Disable();
  co_return Result{true};
}

// --- The timer

void CloudSaveService::TickAutoBackup() {
  double& next = Live().nextAutoBackupTime;
  const double now = Time::RealNow();
  const bool first = next < 0;
  if (!first && now < next) return;
  // Set before the upload starts, so a failed or skipped backup waits a full interval. It counts
  // from now, not from the missed time, so a long break is followed by one backup, not several.
  next = now + kBackupSeconds + Live().spread.Range(-kBackupSpread, kBackupSpread);
  // The first call only sets the time, so no upload starts right at launch. The upload is not
  // awaited and its result is dropped.
  if (!first && Network::Reachability() == Reach::LocalArea) AutoUploadAsync();
}

}  // namespace sixfold
