// How the device is connected to the internet, determined without sending anything.
#pragma once
#include "engine/platform/Service.h"

namespace sixfold {

enum class Reach { None, Carrier, LocalArea };

class Network : public Service<Network> {
 public:
  static Reach Reachability() { return Current().Look(); }

  static Network& Real();
  virtual ~Network() = default;
  virtual Reach Look() = 0;
};

}  // namespace sixfold
