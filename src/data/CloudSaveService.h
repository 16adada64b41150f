// The backup of the save in the cloud.
#pragma once
#include "engine/core/Flow.h"

namespace sixfold {

class CloudSaveService {
 public:
  static Task<> AutoUploadAsync();  // when it is on and the save has changed; never reports
  static void PauseAutoUpload();
  static void TickAutoBackup();  // every frame
};

}  // namespace sixfold
