// Drives six gem slots of its owner's template: worn gems, a monster's devoured affixes, or fusion materials.
//
// The root has the children "Slot0" to "Slot5", each made of Assets/Prefabs/SoulGem/SoulGemSlot.prefab.
// Assets/Prefabs/SoulGem/SoulGemHex.prefab is such a root, with the slots in a ring.
//
//   hex.Mode = SoulGemHexView::BreathMode::AllEquipped;
//   hex.BindExisting(soulGemRoot.Get(), [this](int slot) { OnSlotClicked(slot); });
//   hex.Refresh(servantUid);
#pragma once
#include <array>
#include <functional>
#include <optional>

#include "data/Servant.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Graphic.h"
#include "soulgem/SoulGemSystem.h"

namespace sixfold {

class SoulGemHexView {
 public:
  // Which gems pulse. With SelectedOnly the other slots are dimmed while one is selected.
  enum class BreathMode { None, AllEquipped, SelectedOnly };
  static constexpr float kSelectedScale = 1.15f;
  static constexpr float kBreathDarkFactor = 0.8f, kBreathDuration = 1;
  static constexpr float kDimFactor = 0.45f;

  BreathMode Mode = BreathMode::None;

  void BindExisting(Node* root, std::function<void(int slot)> onClick);  // only the first call counts
  void Refresh(std::string_view servantUid);
  void RefreshDevoured(const Servant* servant);
  void RefreshFusion(const SoulGemList& materials);  // may be short, or hold nulls
  void SetSelected(int slot);                        // -1: none
  Node* GetSlotRoot(int index) const;
  void ApplyVisuals();
  void ApplyRarityOutline(int slot, const std::optional<DevouredGem>& gem);
  static Color Dimmed(Color color) { return color * Color{kDimFactor, kDimFactor, kDimFactor, 1}; }

 private:
  struct Slot {
    Ref<Node> root;
    Ref<Image> imgSlot, imgGem, rarityOutline;
    Ref<Text> txtLevel;
    Color slotDefaultColor, gemDefaultColor;
    Tween breath;
    bool locked = false;  // dimmed, and never pulses
  };
  static void ShowGem(Slot& slot, ElementType element, std::string label);
  static void ShowEmpty(Slot& slot, bool locked);

  std::array<Slot, kSoulGemSlots> slots;
  int selected = -1;
  bool built = false;
};

}  // namespace sixfold
