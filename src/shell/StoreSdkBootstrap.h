#pragma once

namespace sixfold {

// Starts the app store's library, once in a run: it may ask for an update.
class StoreSdkBootstrap {
 public:
  static void InitAndCheckUpdate();
};

}  // namespace sixfold
