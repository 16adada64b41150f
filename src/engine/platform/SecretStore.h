// Credentials by name, out of reach of other users and of the log.
#pragma once
#include <string>
#include <string_view>

#include "engine/platform/Service.h"

namespace sixfold {

// Names are of letters, digits, '-', '_' and '.'. Failures are logged, without the value.
class SecretStore : public Service<SecretStore> {
 public:
  static std::string Get(std::string_view name) { return Current().Read(name); }  // "" when none is kept
  [[nodiscard]] static bool Set(std::string_view name, std::string_view value) { return Current().Write(name, value); }
  static bool Delete(std::string_view name) { return Current().Remove(name); }

  static SecretStore& Real();
  virtual ~SecretStore() = default;
  virtual std::string Read(std::string_view name) = 0;
  virtual bool Write(std::string_view name, std::string_view value) = 0;
  virtual bool Remove(std::string_view name) = 0;
};

}  // namespace sixfold
