#include "battle_ui/PnlLose.h"

namespace sixfold {

void PnlLose::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields.On<&PnlLose::OnBtnLoseClick>().On<&PnlLose::OnBtnBackClick>();
}

void PnlLose::OnBtnLoseClick() {}
void PnlLose::OnBtnBackClick() {}

}  // namespace sixfold
