#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "data/CloudSaveService.h"
#include "engine/ui/Controls.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

class CanvasGroup;

// Opened from the title: turns the cloud backup on and off, uploads, restores, and clears the local save.
class PnlCloudSave : public UIBase {
 public:
  Task<> OnBtnEnableClick();
  void OnBtnCopyClick();
  Task<> OnBtnUploadClick();
  void OnBtnRestoreClick();
  void OnBtnVersion0Click() { OnVersionClick(0); }
  void OnBtnVersion1Click() { OnVersionClick(1); }
  void OnBtnVersion2Click() { OnVersionClick(2); }
  void OnBtnRestoreCancelClick();
  void OnBtnDisableClick();
  void OnBtnClearSaveClick();
  void OnBtnCloseClick();

  static std::string FormatTime(int64_t unixSeconds);  // in the device's time zone
  static void CopyIdAndCode();
  // Extracts the id and code from typed or pasted text, ignoring labels and separators.
  static bool TryParseIdAndCode(std::string_view input, std::string& saveId, std::string& code);

  void Describe(Fields& fields) override;

 protected:
  void Start() override;
  void BeforeDestroy() override;

 private:
  template <class T>
  Task<T> Request(Task<T> request);
  void Refresh();
  void AskForCode(std::string text);
  Task<> FindVersions(std::string input);
  void ShowVersions(std::string saveId, std::string code, std::vector<VersionInfo> versions);
  void OnVersionClick(size_t index);
  void ConfirmRestore(size_t index);
  Task<> Restore(int64_t versionId);
  void ChooseCloud(bool keepPrologue);
  Task<> ClearWithCloud(bool keepPrologue);
  bool ClearKeepingCloud(bool keepPrologue);
  bool ClearLocal(bool keepPrologue);
  void CloseAndReload();

  Ref<CanvasGroup> canvasGroup;
  Ref<Text> txtStatus, txtSaveId, txtCode, txtLastUpload;
  Ref<Button> btnCopy, btnEnable, btnUpload, btnDisable;
  Ref<Node> restoreGroup;  // the choice among the versions
  Ref<Button> btnVersion0, btnVersion1, btnVersion2;
  Ref<Text> txtVersion0, txtVersion1, txtVersion2;
  float fadeInDuration = 0.25f;
  std::vector<VersionInfo> pendingVersions;  // the versions on offer, with their id and code
  std::string pendingSaveId, pendingCode;
  bool busy = false;  // a request is in progress
  double uploadPressedAt = -1;
};

}  // namespace sixfold
