#pragma once
#include <functional>

#include "engine/ui/Controls.h"
#include "roster/CharacterFilterState.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

// The popup for changing a list's filter. The list's panel owns the state and is told of every change.
class CelFilter : public UIBase {
 public:
  void Setup(CharacterFilterState* filterState, std::function<void()> onChanged);
  void Show();
  void Hide() { SetActive(false); }
  void Toggle();
  void Describe(Fields& fields) override;

  // Setting the current value does nothing.
  void SetRaceFilter(std::optional<Race> race);
  void SetElementFilter(std::optional<ElementType> element);
  void SetSortKey(CharacterSortKey key);

  void OnBtnOnlyStarredClick() { Flip(&CharacterFilterState::OnlyStarred); }
  void OnBtnHideFallenClick() { Flip(&CharacterFilterState::HideFallen); }
  void OnBtnSortDirClick() { Flip(&CharacterFilterState::SortAscending); }
  void OnBtnResetClick();
  void OnBtnCloseFilterClick();
  void OnBtnFilterScrimClick() { OnBtnCloseFilterClick(); }

 protected:
  void BindComponents() override;

 private:
  using Labels = std::vector<Ref<Text>>;  // each is the button of its option, too
  void Flip(bool CharacterFilterState::* flag);
  void RefreshVisuals();
  void NotifyChanged();

  Labels raceLabels, elementLabels, displayLabels, sortLabels;
  Ref<Image> imgSortDirIcon;
  CharacterFilterState* state = nullptr;
  std::function<void()> changed;
};

}  // namespace sixfold
