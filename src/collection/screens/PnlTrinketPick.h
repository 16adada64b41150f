#pragma once
#include "engine/ui/Graphic.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

class CelTrinket;
struct TrinketConfig;

// Chooses the trinket that one servant wears. Each tap takes effect at once.
class PnlTrinketPick : public UIBase {
 public:
  void Open(std::string uid);
  void OnBtnCloseClick();
  void Describe(Fields& fields) override;

 private:
  Task<> BuildGrid();
  void RefreshCells();
  Task<> OnCellClick(const TrinketConfig* config);
  void Equip(const TrinketConfig& config, const std::string& previousWearer);
  void Commit(const TrinketConfig& config, std::string_view toastFormat);
  void ShowDetail(std::string detail);  // without one, the hint

  Ref<Node> grid, txtHint;
  Ref<Text> txtDetail;
  std::string servantUid;
  std::vector<Ref<CelTrinket>> cells;
};

}  // namespace sixfold
