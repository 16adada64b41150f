/*
 * Lists the unlocked knowledge entries, one row each, and opens an entry when its row is chosen.
 * The red dot state is read once as a row is filled and afterwards kept up by the row's own
 * callback.
 */
#include "collection/screens/PnlLibrary.h"

#include "collection/KnowledgeSystem.h"
#include "collection/screens/CelKnowledgeEntry.h"
#include "collection/screens/PnlKnowledge.h"
#include "data/configs/KnowledgeConfig.h"
#include "shell/ui/PanelEffects.h"
#include "town/RedDotSystem.h"

namespace sixfold {
namespace {

void FillRow(CelKnowledgeEntry& row, const KnowledgeConfig* config) {
  row.SetData(*config, [row = Ref(&row), config] {
    RedDotSystem::MarkKnowledgeRead(config->knowledgeId);
    // Opening an entry does not rebuild the list, so the row's dot has to be cleared by hand.
    row->SetRedDot(false);
    KnowledgeSystem::Show(config->knowledgeId);
  });
  row.SetRedDot(RedDotSystem::IsKnowledgeUnread(config->knowledgeId));
}

}  // namespace

void PnlLibrary::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("group", group, ".")("entryContainer", entryContainer)("txtEmpty", txtEmpty)("enterFade", enterFade);
  fields.On<&PnlLibrary::OnBtnCloseClick>();
}

Task<> PnlLibrary::Open() {
  effects::FadeIn(group, enterFade);
  const auto entries = KnowledgeSystem::GetUnlocked();
  // Set before the rows are built, so the notice does not wait for them.
  txtEmpty->SetActive(entries.empty());
  co_await RebuildList<CelKnowledgeEntry>(entryContainer, entries, FillRow);
}

void PnlLibrary::OnBtnCloseClick() {
  PlayClickSound();
  Close();
}

}  // namespace sixfold
