// The battle's main panel.
#pragma once
#include <string>

#include "shell/UIBase.h"

namespace sixfold {

class PnlBattle : public UIBase {
 public:
  UIBase* FindCell(const std::string& uid) const;  // the card of an ally, or none
};

}  // namespace sixfold
