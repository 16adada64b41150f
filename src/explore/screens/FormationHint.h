#pragma once
#include <string>

#include "engine/ui/Graphic.h"

namespace sixfold {

// A word beside the way to the formation editor when the active formation's front row could be fuller: the fallen leave
// it silently. Its node is always active, and shows or hides the plate below it.
class FormationHint : public Component {
 public:
  static std::string Advice();  // empty if nothing can be done
  void Update() override;
  void Describe(Fields& fields) override;

 private:
  Ref<Node> plate;
  Ref<Text> txtHint;
};

}  // namespace sixfold
