// A reference to the venue backdrop that is released exactly once: on destruction, or when a panel closes.
//
//   VenueHold venue = VenueHold::Enter(config->Background().Get());
//   const Ref<PnlBounty> panel = co_await UIManager::OpenPanel<PnlBounty>();
//   std::move(venue).GiveTo(*panel);
#pragma once
#include <utility>

namespace sixfold {

struct Sprite;
class UIBase;

class VenueHold {
 public:
  VenueHold() = default;  // holds nothing
  static VenueHold Enter(const Sprite* sprite);
  static VenueHold EnterCurrent();  // the picture stays
  VenueHold(VenueHold&& other) noexcept : holds(std::exchange(other.holds, false)) {}
  VenueHold& operator=(VenueHold&& other) noexcept;
  ~VenueHold() { Release(); }

  explicit operator bool() const { return holds; }
  void Release();
  void GiveTo(UIBase& panel) &&;  // released when the panel closes

 private:
  bool holds = false;
};

}  // namespace sixfold
