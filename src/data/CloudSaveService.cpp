#include "data/CloudSaveService.h"

namespace sixfold {

Task<> CloudSaveService::AutoUploadAsync() { co_return; }
void CloudSaveService::PauseAutoUpload() {}
void CloudSaveService::TickAutoBackup() {}

}  // namespace sixfold
