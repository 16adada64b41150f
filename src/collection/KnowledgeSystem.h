// The library's help entries: which of them can be read.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "data/Enums.h"
#include "engine/core/Flow.h"

namespace sixfold {

class PnlKnowledge;
struct KnowledgeConfig;

class KnowledgeSystem {
 public:
  static void Unlock(std::string_view knowledgeId);
  static bool IsUnlocked(const KnowledgeConfig& config);
  static std::vector<const KnowledgeConfig*> GetUnlocked();  // by category, sort order and id
  static std::string GetCategoryName(KnowledgeCategory category);

  // Opens an entry, locked or not, without marking it read. Null for an unknown id.
  static Task<Ref<PnlKnowledge>> Show(std::string knowledgeId);
};

}  // namespace sixfold
