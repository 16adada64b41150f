/*
 * Shows the state of the cloud save and lets the player enable, upload, restore, disable or clear
 * it. The requests that must not overlap run through Request, which keeps busy raised; the
 * handlers test busy before they start one, and test Destroyed after the wait, as the panel may
 * have closed meanwhile. A restore leads from the typed text through FindVersions and ShowVersions
 * to a confirmed Restore, and the pending fields carry the id, the code and the list between these
 * steps.
 */
#include "shell/screens/PnlCloudSave.h"

#include "data/SaveManager.h"
#include "engine/core/Raised.h"
#include "engine/core/Text.h"
#include "engine/platform/Calendar.h"
#include "engine/platform/Clipboard.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"
#include "shell/UIManager.h"
#include "shell/screens/RecCommon.h"
#include "shell/screens/RecInput.h"
#include "shell/screens/TitleScene.h"
#include "shell/ui/OptionalParts.h"

namespace sixfold {
namespace {

constexpr size_t kIdLength = 12, kCodeLength = 16;

// Some failures come without a word from the service.
std::string Reason(const std::string& message) { return message.empty() ? "网络连接失败，请稍后再试" : message; }

}  // namespace

void PnlCloudSave::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("canvasGroup", canvasGroup, ".")("fadeInDuration", fadeInDuration);
  fields("txtStatus", txtStatus, "ImgWindow/TxtStatus")("txtSaveId", txtSaveId, "ImgWindow/TxtSaveId");
  fields("txtCode", txtCode, "ImgWindow/TxtCode")("txtLastUpload", txtLastUpload, "ImgWindow/TxtLastUpload");
  fields("btnCopy", btnCopy, "ImgWindow/BtnCopy")("btnEnable", btnEnable, "ImgWindow/BtnEnable");
  fields("btnUpload", btnUpload, "ImgWindow/BtnUpload")("btnDisable", btnDisable, "ImgWindow/BtnDisable");
  fields("restoreGroup", restoreGroup);
  fields("btnVersion0", btnVersion0, "RestoreGroup/ImgRestoreWindow/BtnVersion0");
  fields("btnVersion1", btnVersion1, "RestoreGroup/ImgRestoreWindow/BtnVersion1");
  fields("btnVersion2", btnVersion2, "RestoreGroup/ImgRestoreWindow/BtnVersion2");
  fields("txtVersion0", txtVersion0, "RestoreGroup/ImgRestoreWindow/BtnVersion0/TxtVersion0");
  fields("txtVersion1", txtVersion1, "RestoreGroup/ImgRestoreWindow/BtnVersion1/TxtVersion1");
  fields("txtVersion2", txtVersion2, "RestoreGroup/ImgRestoreWindow/BtnVersion2/TxtVersion2");
  fields.On<&PnlCloudSave::OnBtnEnableClick>().On<&PnlCloudSave::OnBtnCopyClick>();
  fields.On<&PnlCloudSave::OnBtnUploadClick>().On<&PnlCloudSave::OnBtnRestoreClick>();
  fields.On<&PnlCloudSave::OnBtnVersion0Click>().On<&PnlCloudSave::OnBtnVersion1Click>();
  fields.On<&PnlCloudSave::OnBtnVersion2Click>().On<&PnlCloudSave::OnBtnRestoreCancelClick>();
  fields.On<&PnlCloudSave::OnBtnDisableClick>().On<&PnlCloudSave::OnBtnClearSaveClick>();
  fields.On<&PnlCloudSave::OnBtnCloseClick>();
}

void PnlCloudSave::Start() {
  Refresh();
  if (!canvasGroup) return;
  canvasGroup->SetAlpha(0);
  Tweens::Alpha(canvasGroup.Get(), 1, fadeInDuration);
}

// The fade from Start may still run when the panel closes early, and it must not go on with a
// canvas group that is going away.
void PnlCloudSave::BeforeDestroy() { Tweens::Kill(canvasGroup.Get()); }

void PnlCloudSave::OnBtnCloseClick() {
  PlayClickSound();
  Close();
}

// The guard lives in this coroutine, so busy falls when the request ends, by a result or by an
// exception, before the caller goes on. It does not turn a second request away: callers must test
// busy first.
template <class T>
Task<T> PnlCloudSave::Request(Task<T> request) {
  const Raised working(busy);
  co_return co_await request;
}

// Tells three states apart: not bound, bound with a code that cannot be read, and on. The status
// shows the first condition that applies, so a save that is too large hides a paused backup. The
// upload time is asked for only when on; 0 shows as a dash.
void PnlCloudSave::Refresh() {
  const bool on = CloudSaveService::IsEnabled(), bound = CloudSaveService::IsBound();
  const int64_t uploaded = on ? CloudSaveService::LastUploadUnix() : 0;
  ShowText(txtStatus, !bound ? "云存档：未开启"
                      : !on  ? "云存档：恢复码无法读取，自动备份已停止\n请解锁系统密钥环并重启游戏，或停用云存档"
                      : !SaveManager::FitsCloud()        ? "云存档：存档过大，无法备份\n请先在游戏中清理魂晶"
                      : CloudSaveService::IsAutoPaused() ? "云存档：已开启（自动备份暂停中，手动上传或恢复存档后恢复）"
                                                         : "云存档：已开启");
  ShowText(txtSaveId, Format("存档ID：{0}", CloudSaveService::SaveId()));
  ShowText(txtCode, Format("恢复码：{0}", on      ? CloudSaveService::RecoveryCode()
                                          : bound ? "无法读取"
                                                  : "开启云存档后生成"));
  ShowText(txtLastUpload, Format("上次上传：{0}", uploaded > 0 ? FormatTime(uploaded) : "—"));
  for (const auto& button : {btnCopy, btnUpload}) Show(button, on);
  Show(btnDisable, bound);
  Show(btnEnable, !bound);  // it would take the place of a code that is only locked away
}

// In the device's local time, with two digits for all but the year: hour 7 and minute 4 give
// 07:04.
std::string PnlCloudSave::FormatTime(int64_t unixSeconds) {
  const LocalTime time = Calendar::ToLocal(unixSeconds);
  const auto two = [](int number) { return (number < 10 ? "0" : "") + ToText(number); };
  return Format("{0}-{1}-{2} {3}:{4}", time.year, two(time.month), two(time.day), two(time.hour), two(time.minute));
}

// --- On, off, upload

Task<> PnlCloudSave::OnBtnEnableClick() {
  PlayClickSound();
  if (busy) co_return;
  const auto result = co_await Request(CloudSaveService::EnableAsync());
  if (Destroyed()) co_return;
  if (result.ok) {
    // Comes before the dialog, whose text says that id and code are already in the clipboard.
    CopyIdAndCode();
    Refresh();
    RecCommon::ConfirmSingle(
        {Format("云存档ID：{0}\n恢复码：{1}\n\n已复制到剪贴板，请务必妥善保管\n恢复码遗失将无法自助找回",
                CloudSaveService::SaveId(), CloudSaveService::RecoveryCode()),
         this});
    // The dialog is not awaited, so this first backup runs while it is open. It does not go
    // through Request either, so busy is down and the buttons still respond. The second Refresh
    // shows the new upload time.
    co_await CloudSaveService::AutoUploadAsync();
    if (!Destroyed()) Refresh();
  } else if (result.alreadyRegistered) {
    RecCommon::ConfirmSingle(
        {"此设备的存档ID已注册过恢复码\n如持有恢复码，请用「恢复存档」\n输入后找回并重新绑定", this});
  } else {
    UIManager::TellMe(Reason(result.message));
  }
}

void PnlCloudSave::CopyIdAndCode() {
  Clipboard::SetText(Format("存档ID：{0} 恢复码：{1}", CloudSaveService::SaveId(), CloudSaveService::RecoveryCode()));
}

void PnlCloudSave::OnBtnCopyClick() {
  PlayClickSound();
  CopyIdAndCode();
  UIManager::TellMe("已复制到剪贴板，请妥善保管");
}

// The service keeps a few versions only. Quick presses are one upload, or they would replace all of them by the last.
Task<> PnlCloudSave::OnBtnUploadClick() {
  constexpr double kQuick = 0.5;  // seconds
  PlayClickSound();
  // Every press restarts the half second, even a refused one: of presses at 0, 0.4 and 0.8 seconds
  // only the first can upload, as the third comes 0.4 after the second.
  const double sinceLastPress = Time::RealNow() - std::exchange(uploadPressedAt, Time::RealNow());
  if (busy || sinceLastPress < kQuick) co_return;
  const auto result = co_await Request(CloudSaveService::ManualUploadAsync());
  if (Destroyed()) co_return;
  UIManager::TellMe(result.ok ? "已上传到云端" : Reason(result.message));
  if (result.ok) Refresh();
}

void PnlCloudSave::OnBtnDisableClick() {
  PlayClickSound();
  const bool known = CloudSaveService::IsEnabled();  // or a locked keyring hides the code, which goes with the binding
  const char* question = known ? "停用后本机不再自动备份\n云端已有备份与恢复码仍然有效\n确定停用吗？"
                               : "停用后本机会忘记恢复码\n若没有另外记下，云端备份将无法找回\n确定停用吗？";
  const auto disable = [this] {
    if (!CloudSaveService::Disable()) return UIManager::TellMe(CloudSaveService::kReadOnly);
    Refresh();
    UIManager::TellMe("云存档已停用");
  };
  // Disabling with an unreadable code loses that code on this device, so it is confirmed as a
  // final deed; otherwise the player could still copy it beforehand.
  RecCommon::Confirm({question, this}, disable, nullptr, {}, {},
                     known ? RecCommon::Deed::Common : RecCommon::Deed::Final);
}

// --- Restoring

void PnlCloudSave::OnBtnRestoreClick() {
  PlayClickSound();
  if (busy) return;
  const bool on = CloudSaveService::IsEnabled();
  // The space keeps id and code two separate words for TryParseIdAndCode.
  AskForCode(on ? CloudSaveService::SaveId() + " " + CloudSaveService::RecoveryCode() : "");
}

// FindVersions calls this again after a failure, so the player goes round between the two until
// the input works or the dialog is cancelled.
void PnlCloudSave::AskForCode(std::string text) {
  const auto confirmed = [this](std::string typed) { FindVersions(std::move(typed)); };
  RecInput::Show("输入或粘贴 存档ID+恢复码", std::move(text), confirmed, nullptr, 64, this);
}

// Letters that look like digits count as these: ids and codes are written without I, L and O. Short words are labels.
bool PnlCloudSave::TryParseIdAndCode(std::string_view input, std::string& saveId, std::string& code) {
  constexpr size_t kLongestLabel = 3;
  std::string text, word;
  // The added space ends the last word, which would otherwise never be joined to the text.
  for (const char c : ToUpper(input) + " ") {
    if ((c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9')) {
      word += c == 'I' || c == 'L' ? '1' : c == 'O' ? '0' : c;
    } else {
      if (word.size() > kLongestLabel) text += word;
      word.clear();
    }
  }
  if (text.size() != kIdLength + kCodeLength) return false;
  saveId = text.substr(0, kIdLength);
  code = text.substr(kIdLength);
  return true;
}

// After a failure the dialog comes back with what was typed: one wrong symbol must not cost the other 27.
Task<> PnlCloudSave::FindVersions(std::string input) {
  std::string saveId, code;
  if (!TryParseIdAndCode(input, saveId, code)) {
    AskForCode(input);
    co_return UIManager::TellMe("格式不正确\n需要12位存档ID与16位恢复码");
  }
  if (busy) co_return;
  auto versions = co_await Request(CloudSaveService::FetchVersionsAsync(saveId, code));
  if (Destroyed()) co_return;
  if (!versions.list) {
    AskForCode(input);
    UIManager::TellMe(Reason(versions.message));
  } else if (versions.list->empty()) {
    // An empty list is an answer, not a failure: there is nothing to restore, so the device is
    // just bound to this id. If versions exist, nothing is bound here and the player chooses
    // first.
    if (!CloudSaveService::Bind(saveId, code)) co_return UIManager::TellMe(CloudSaveService::kReadOnly);
    Refresh();
    UIManager::TellMe("已绑定云存档，之后将自动备份到该存档ID");
  } else {
    ShowVersions(saveId, code, std::move(*versions.list));
  }
}

// Keeps what Restore needs later, then fills one button for each version, up to three. The first
// is labelled as the newest, so the list must arrive with the newest in front.
void PnlCloudSave::ShowVersions(std::string saveId, std::string code, std::vector<VersionInfo> versions) {
  pendingSaveId = std::move(saveId);
  pendingCode = std::move(code);
  pendingVersions = std::move(versions);
  const Ref<Button> buttons[] = {btnVersion0, btnVersion1, btnVersion2};
  const Ref<Text> texts[] = {txtVersion0, txtVersion1, txtVersion2};
  for (size_t i = 0; i < std::size(buttons); ++i) {
    const bool shown = i < pendingVersions.size();
    Show(buttons[i], shown);
    if (!shown) continue;
    const VersionInfo& version = pendingVersions[i];
    // Whole kilobytes, rounded down but at least 1: 5000 bytes show as 4KB, 300 as 1KB.
    const std::string text = Format("{0}　{1}KB", FormatTime(version.createdAtUnix), std::max(1, version.size / 1024));
    ShowText(texts[i], i == 0 ? text + "（最新）" : text);
  }
  Show(restoreGroup, true);
}

void PnlCloudSave::OnBtnRestoreCancelClick() {
  PlayClickSound();
  Show(restoreGroup, false);
  // With an empty list, the range check in ConfirmRestore ignores a version press that still
  // arrives.
  pendingVersions.clear();
}

void PnlCloudSave::OnVersionClick(size_t index) {
  PlayClickSound();
  ConfirmRestore(index);
}

void PnlCloudSave::ConfirmRestore(size_t index) {
  if (index >= pendingVersions.size()) return;
  // A copy, because the answer comes later, when pendingVersions may have been cleared or
  // replaced.
  const VersionInfo version = pendingVersions[index];
  RecCommon::Confirm(
      {Format("将用云端备份覆盖本地存档\n{0}\n此操作无法撤销，确定吗？", FormatTime(version.createdAtUnix)), this},
      [this, version] { Restore(version.versionId); }, nullptr, {}, {}, RecCommon::Deed::Final);
}

Task<> PnlCloudSave::Restore(int64_t versionId) {
  if (busy) co_return;
  const auto result = co_await Request(CloudSaveService::RestoreAsync(pendingSaveId, pendingCode, versionId));
  if (Destroyed()) co_return;
  UIManager::TellMe(result.ok ? "恢复成功" : Reason(result.message));
  if (result.ok) CloseAndReload();
}

// Follows a local save that was replaced or deleted: Title is loaded anew instead of this panel
// being refreshed.
void PnlCloudSave::CloseAndReload() {
  Close();
  GameManager::SwitchScene("Title");
}

// --- Clearing the local save

void PnlCloudSave::OnBtnClearSaveClick() {
  PlayClickSound();
  const TitleScene* scene = GameManager::GetCurScene<TitleScene>();
  // Clearing is possible only from the title scene, once its initialisation is over.
  if (busy || !scene || !scene->IsInitOver()) return;
  RecCommon::ConfirmWithToggle(
      {"确定要清除存档吗？\n此操作无法恢复", this}, "保留序幕记录（不重播）",
      [this](bool keepPrologue) { ChooseCloud(keepPrologue); }, nullptr, "清 除", "取 消", RecCommon::Deed::Final);
}

// Only a readable code gives the choice to delete the cloud copy. A binding with an unreadable
// code keeps the cloud and pauses the backup; without a binding there is nothing to pause. In the
// dialog both buttons clear the local save, and the second one only spares the cloud.
void PnlCloudSave::ChooseCloud(bool keepPrologue) {
  if (!CloudSaveService::IsEnabled()) {
    CloudSaveService::IsBound() ? ClearKeepingCloud(keepPrologue) : ClearLocal(keepPrologue);
    return;
  }
  RecCommon::Confirm(
      {"是否同时删除云端的存档备份？\n删除后该存档ID可重新注册", this},
      [this, keepPrologue] { ClearWithCloud(keepPrologue); }, [this, keepPrologue] { ClearKeepingCloud(keepPrologue); },
      "删除云端", "保留云端", RecCommon::Deed::Final);
}

// The cloud goes first. If that fails, the old backups are still there, so the local save is
// cleared in the way that pauses automatic uploads.
Task<> PnlCloudSave::ClearWithCloud(bool keepPrologue) {
  if (busy) co_return;
  const auto result = co_await Request(CloudSaveService::DeleteServerAsync());
  if (Destroyed()) co_return;
  Refresh();
  // When the local deletion failed, ClearLocal has already said so, and its toast must not be
  // replaced.
  if (!(result.ok ? ClearLocal(keepPrologue) : ClearKeepingCloud(keepPrologue))) co_return;
  // Told last: a toast takes the place of the one before it, and this one says more.
  UIManager::TellMe(result.ok ? "云端存档已删除"
                              : Format("云端存档删除失败：{0}\n将继续清除本地存档", Reason(result.message)));
}

// The new game must not go up under the old one's id by itself, not even after a crash: the pause comes first.
bool PnlCloudSave::ClearKeepingCloud(bool keepPrologue) {
  const bool wasPaused = CloudSaveService::IsAutoPaused();
  CloudSaveService::PauseAutoUpload();
  if (ClearLocal(keepPrologue)) return true;
  // Lifts only a pause that was set here; one from before the call stays.
  if (!wasPaused) CloudSaveService::ResumeAutoUpload();
  return false;
}

// Returns whether the save is gone, so that ClearKeepingCloud can undo its pause. With
// keepPrologue the panel stays open; without it the panel closes and the scene switches, so
// callers should not use the panel after true.
bool PnlCloudSave::ClearLocal(bool keepPrologue) {
  if (!SaveManager::DeleteSave(keepPrologue)) {
    UIManager::TellMe("存档清除失败，请重试");
    return false;
  }
  if (keepPrologue) {
    Refresh();
    UIManager::TellMe("存档已清除");
  } else {
    CloseAndReload();
  }
  return true;
}

}  // namespace sixfold
