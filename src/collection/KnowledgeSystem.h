// The library's entries.
#pragma once

namespace sixfold {

struct KnowledgeConfig;

class KnowledgeSystem {
 public:
  static bool IsUnlocked(const KnowledgeConfig& config);
};

}  // namespace sixfold
