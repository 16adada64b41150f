// The system's clipboard; without a window, one that lives in memory.
#pragma once
#include <string>
#include <string_view>

#include "engine/platform/Service.h"

namespace sixfold {

class Clipboard : public Service<Clipboard> {
 public:
  static void SetText(std::string_view text) { Current().Write(text); }
  static std::string Text() { return Current().Read(); }

  static Clipboard& Real();
  virtual ~Clipboard() = default;
  virtual void Write(std::string_view text) = 0;
  virtual std::string Read() = 0;
};

}  // namespace sixfold
