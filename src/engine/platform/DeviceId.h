// A unique id for this device: generated once, then kept in the data folder.
#pragma once
#include <string>

#include "engine/platform/Service.h"

namespace sixfold {

class DeviceId : public Service<DeviceId> {
 public:
  static std::string Text() { return Current().Read(); }

  static DeviceId& Real();
  virtual ~DeviceId() = default;
  virtual std::string Read() = 0;
};

}  // namespace sixfold
