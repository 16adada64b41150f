/*
 * Provides the desktop's implementation, whose calls return at once and ignore the options.
 */
#include "engine/platform/StoreSdk.h"

namespace sixfold {
namespace {

class NoStore : public StoreSdk {
 public:
  void Init(const StoreSdkOptions&) override {}
  void CheckForcedUpdate() override {}
};

}  // namespace

StoreSdk& StoreSdk::Real() {
  static NoStore store;
  return store;
}

}  // namespace sixfold
