// The app store's library, which checks for mandatory updates.
#pragma once
#include <string>

#include "engine/platform/Service.h"

namespace sixfold {

enum class StoreRegion { MainlandChina = 0 };

struct StoreSdkOptions {
  std::string clientId, clientToken;
  StoreRegion region = StoreRegion::MainlandChina;
  int screenOrientation = 0;
  bool logging = false;
};

// Failures throw. On a desktop there is no store, and the calls do nothing.
class StoreSdk : public Service<StoreSdk> {
 public:
  static StoreSdk& Real();
  virtual ~StoreSdk() = default;
  virtual void Init(const StoreSdkOptions& options) = 0;
  virtual void CheckForcedUpdate() = 0;  // shows its own dialog; doesn't block
};

}  // namespace sixfold
