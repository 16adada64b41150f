/*
 * Instantiates ConfigTable with its loader for eight more kinds, among them the two classes that
 * share the codex folder.
 */
#include "data/configs/ConfigTableLoad.h"

namespace sixfold {

template struct ConfigTable<DialogueConfig>;
template struct ConfigTable<GuideConfig>;
template struct ConfigTable<KnowledgeConfig>;
template struct ConfigTable<LevelConfig>;
template struct ConfigTable<RegionConfig>;
template struct ConfigTable<LevelExpConfig>;
template struct ConfigTable<CodexConfig>;
template struct ConfigTable<CodexOrderConfig>;

}  // namespace sixfold
