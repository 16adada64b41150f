#pragma once
#include <functional>

#include "engine/ui/Canvas.h"
#include "shell/ui/UIBase.h"
#include "soulgem/SoulGemSystem.h"
#include "soulgem/screens/GemChip.h"
#include "soulgem/screens/GemFilter.h"

namespace sixfold {

// Destroys unwanted gems in bulk, chosen by star cap, element and slot. It stays open for the next selection.
class PnlGemCleanup : public UIBase {
 public:
  void Show(std::function<void()> onCleanedCallback);  // called after each cleanup that destroyed something
  void Describe(Fields& fields) override;

 private:
  void BuildChips();
  GemChip::List BuildRow(Node& row, const std::vector<std::string>& names, std::function<void(int index)> toggle);
  void RefreshChipVisuals();
  void RefreshSummary();
  bool PassesFilter(const SoulGem& gem) const;
  SoulGemList CollectEligible() const;
  void OnCleanupClicked();
  void DoCleanup(const SoulGemList& eligible);

  Ref<CanvasGroup> group;
  Ref<Node> starFilterRoot, elementFilterRoot, slotFilterRoot;
  Ref<Text> txtSummary;
  Ref<Button> btnCleanup, btnClose;
  float introDuration = 0.3f;
  GemFilter<int> starFilter, slotFilter;
  GemFilter<ElementType> elementFilter;
  GemChip::List starChips, elementChips, slotChips;
  std::function<void()> onCleaned;
};

}  // namespace sixfold
