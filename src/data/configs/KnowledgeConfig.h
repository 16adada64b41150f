/*
 * Declares an article of the library as a record that ConfigTable can load, with its pages held by
 * value.
 */
#pragma once
#include "data/Enums.h"
#include "data/configs/Config.h"

namespace sixfold {

struct KnowledgePage {
  SpriteRef image;
  std::string text;
  SIXFOLD_RECORD(image, text)
};

// An article of the library.
struct KnowledgeConfig : Config {
  // Ids must be unique in the knowledge table, so two records left at "XXX" make loading throw
  // ConfigError.
  std::string knowledgeId = "XXX";
  KnowledgeCategory category = KnowledgeCategory::Explore;
  std::string title;
  int sortOrder = 0;
  bool defaultUnlocked = false;
  std::vector<KnowledgePage> pages;
  SIXFOLD_CONFIG((knowledgeId, KnowledgeId), (category, Category), (title, Title), (sortOrder, SortOrder),
                 (defaultUnlocked, DefaultUnlocked), (pages, Pages))
};

}  // namespace sixfold
