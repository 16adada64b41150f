// Which symbols the reels show. This is presentation: it draws from the engine's generator, never the saved stream.
#pragma once
#include <array>
#include <string>

namespace sixfold {

struct Lucky666Config;
struct Lucky666SpinResult;

class ReelSymbols {
 public:
  using Line = std::array<std::string, 3>;  // symbol ids, from the left
  static std::string RandomSymbolId(const Lucky666Config& config);
  // Three of the paid symbol for a win. A miss never has three equal ones, and sometimes comes close on purpose.
  static Line BuildFinalSymbols(const Lucky666Config& config, const Lucky666SpinResult& result);
  static std::string SymbolSpritePath(const std::string& symbolId);
};

}  // namespace sixfold
