// The app store's library: it asks for updates that the player must take.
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

// Failures are raised. On a desktop there is no store, and nothing happens.
class StoreSdk : public Service<StoreSdk> {
 public:
  static StoreSdk& Real();
  virtual ~StoreSdk() = default;
  virtual void Init(const StoreSdkOptions& options) = 0;
  virtual void CheckForcedUpdate() = 0;  // shows its own dialog; nobody waits for it
};

}  // namespace sixfold
