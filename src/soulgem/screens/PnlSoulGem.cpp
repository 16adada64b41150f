#include "soulgem/screens/PnlSoulGem.h"

#include "engine/ui/Controls.h"

namespace sixfold {

void PnlSoulGem::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("btnClose", btnClose);
}

void PnlSoulGem::Open(std::string, int) {
  Bind(btnClose.Get(), [this] { Close(); });
}

void PnlSoulGem::ClearPresetClipboard() {}

}  // namespace sixfold
