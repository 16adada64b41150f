// Credentials by name, out of reach of other users and of the log.
#pragma once
#include <string>
#include <string_view>

#include "engine/platform/Service.h"

namespace sixfold {

// The desktop's keyring keeps them, encrypted. When it doesn't answer, a credential goes into a file of the data folder
// that only the user can read. That file is then the newer one, and counts until the keyring has taken it over.
//
// Names are of letters, digits, '-', '_' and '.'. Failures are logged, without the value.
class SecretStore : public Service<SecretStore> {
 public:
  static std::string Get(std::string_view name) { return Current().Read(name); }  // "" when none is kept
  [[nodiscard]] static bool Set(std::string_view name, std::string_view value) { return Current().Write(name, value); }
  static bool Delete(std::string_view name) { return Current().Remove(name); }
  // Hands a file over to the keyring. Only the copy of the program that may write calls it.
  static void Protect(std::string_view name) { Current().HandOver(name); }

  static SecretStore& Real();
  virtual ~SecretStore() = default;
  virtual std::string Read(std::string_view name) = 0;
  virtual bool Write(std::string_view name, std::string_view value) = 0;
  virtual bool Remove(std::string_view name) = 0;
  virtual void HandOver(std::string_view) {}
};

}  // namespace sixfold
