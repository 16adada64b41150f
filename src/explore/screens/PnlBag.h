#pragma once
#include <memory>
#include <string>
#include <vector>

#include "shell/ui/UIBase.h"

namespace sixfold {

class CelItem;
class CharacterData;
class PnlExplore;
struct ItemConfig;

// The backpack during exploration. It is hidden while the player picks a member for an item.
class PnlBag : public UIBase {
 public:
  void Open();
  void OnBtnUseClick();
  void OnBtnCloseClick();
  void Describe(Fields& fields) override;

 protected:
  void Awake() override;

 private:
  Task<> RefreshItems();
  void UpdateUseButton();
  void OnItemSelected(const std::string& itemId);
  void UseWithoutTarget(const ItemConfig& config, PnlExplore& pnlExplore);
  void OnTargetPicked(const std::shared_ptr<CharacterData>& target);
  void UseOn(const std::string& itemId, const std::shared_ptr<CharacterData>& target);
  void OnSelectCancelled() { ShowSwitch(true); }

  Ref<Node> itemContainer, txtEmpty, btnUse;
  std::string selectedItemId;
  std::vector<Ref<CelItem>> cells;
};

}  // namespace sixfold
