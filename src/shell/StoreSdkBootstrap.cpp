/*
 * Starts the store's library with the client settings and asks it for a forced update, at most
 * once in a run.
 */
#include "shell/StoreSdkBootstrap.h"

#include "engine/core/Log.h"
#include "engine/platform/Settings.h"
#include "engine/platform/StoreSdk.h"

namespace sixfold {

void StoreSdkBootstrap::InitAndCheckUpdate() {
  static bool initialized = false;
  if (initialized) return;
  initialized = true;  // a failed attempt is not repeated either
  // The title scene is opened after this call, so an exception from the library ends here as a
  // warning.
  try {
    StoreSdkOptions options;
    options.clientId = Settings::Text("store.clientId");
    options.clientToken = Settings::Text("store.clientToken");
#ifndef NDEBUG
    options.logging = true;
#endif
    StoreSdk::Current().Init(options);
    StoreSdk::Current().CheckForcedUpdate();
  } catch (...) {
    Log::Warning("应用商店SDK初始化/更新检查失败：" + DescribeError(std::current_exception()));
  }
}

}  // namespace sixfold
