#pragma once
#include <functional>

#include "data/SlimeAdventureData.h"
#include "engine/ui/Controls.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

// One achievement, with its rewards and the button that claims them.
class CelSlimeAchievement : public UIBase {
 public:
  void SetData(SlimeAchievementId id, std::function<void()> claimed);
  void Describe(Fields& fields) override;

 protected:
  void BindComponents() override;

 private:
  void Refresh();
  Task<> OnClaimClicked();

  Ref<Text> txtName, txtInfo, txtClaim;
  Ref<Node> rewardSlot1, rewardSlot2;
  Ref<Button> btnClaim;
  SlimeAchievementId achievementId{};
  std::function<void()> onClaimed;
};

}  // namespace sixfold
