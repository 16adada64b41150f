/*
 * Fills a library row from a knowledge entry and forwards its tap to the action given with the
 * data. The red dot is set separately, so the list can change it without filling the row again.
 */
#include "collection/screens/CelKnowledgeEntry.h"

#include "collection/KnowledgeSystem.h"
#include "data/configs/KnowledgeConfig.h"
#include "shell/ui/PanelEffects.h"

namespace sixfold {

void CelKnowledgeEntry::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("txtCategory", txtCategory)("txtTitle", txtTitle)("imgThumbnail", imgThumbnail);
  fields.On<&CelKnowledgeEntry::OnBtnClick>();
}

void CelKnowledgeEntry::SetData(const KnowledgeConfig& config, std::function<void()> action) {
  onClick = std::move(action);
  txtCategory->SetText(KnowledgeSystem::GetCategoryName(config.category));
  txtTitle->SetText(config.title);
  // An entry without pages, or whose first page has no image, leaves the thumbnail as it was.
  if (!config.pages.empty() && config.pages[0].image) imgThumbnail->SetSprite(config.pages[0].image.Get());
}

void CelKnowledgeEntry::SetRedDot(bool show) { effects::ShowRedDot(redDot, GetNode(), {-24, -24}, show); }

void CelKnowledgeEntry::OnBtnClick() {
  PlayClickSound();
  if (onClick) onClick();
}

}  // namespace sixfold
