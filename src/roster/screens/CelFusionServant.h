/*
 * Declares a list cell that remembers the uid of the servant it was last filled with, so that its
 * owner can match cells to servants.
 */
#pragma once
#include <functional>
#include <optional>
#include <string>

#include "engine/ui/Controls.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

class Servant;

// A candidate in the altar's list.
class CelFusionServant : public UIBase {
 public:
  void SetData(const Servant& servant, std::function<void(std::string uid)> onSelect,
               std::optional<std::string> aptSumTextOverride);
  const std::string& UID() const { return uid; }
  void Describe(Fields& fields) override;

 private:
  Ref<Image> imgHead;
  Ref<Text> txtName, txtLevel, txtAptSum;
  Ref<Node> checkmark;  // stands in a formation
  Ref<Button> btnSelect;
  // Empty until the first SetData.
  std::string uid;
};

}  // namespace sixfold
