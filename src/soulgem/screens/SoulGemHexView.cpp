/*
 * Fills and tints the gem slots under a root that the owner supplies. BindExisting finds the parts
 * and records their default colours, so it has to run before the refresh methods. Each of those
 * sets outline, gem and label slot by slot and ends in ApplyVisuals, which works out dimming and
 * pulsing from the locked flags, the selection and Mode. Mode is a plain field: a change to it
 * shows only after the next ApplyVisuals.
 */
#include "soulgem/screens/SoulGemHexView.h"

#include "data/DataManager.h"
#include "data/GameColors.h"
#include "data/PlayerData.h"
#include "engine/ui/Controls.h"
#include "shell/ui/OptionalParts.h"
#include "shell/ui/UIBase.h"
#include "soulgem/SoulGemArt.h"

namespace sixfold {
namespace {

template <class T>
T* Part(const Node& root, std::string_view name) {
  // A missing child gives null, so a template may leave parts out.
  const Node* child = root.Find(name);
  return child ? child->Get<T>() : nullptr;
}

Image* CreateOutlineBehind(Node& gem) {
  Node* node = Node::Create("ImgOutline", gem.Parent());
  // Siblings are drawn in order, so standing before the gem puts the outline behind it.
  node->MoveBefore(gem);
  node->SetPlacement(gem.GetPlacement());
  Image* outline = node->Add<Image>();
  outline->SetTapTarget(false);
  outline->SetKeepAspect(true);
  outline->SetSprite(SoulGemArt::LoadOutlineSprite());
  return outline;
}

}  // namespace

void SoulGemHexView::BindExisting(Node* root, std::function<void(int slot)> onClick) {
  // A null root returns before built is set, so a later call can still bind.
  if (!root || std::exchange(built, true)) return;
  for (int i = 0; i < kSoulGemSlots; ++i) {
    Slot& slot = slots[size_t(i)];
    slot.root = root->Find(Format("Slot{0}", i));
    if (!slot.root) {
      Log::Warning(Format("魂晶槽根节点下缺少 Slot{0}", i));
      continue;
    }
    slot.imgSlot = Part<Image>(*slot.root, "ImgSlot");
    slot.imgGem = Part<Image>(*slot.root, "ImgGem");
    slot.txtLevel = Part<Text>(*slot.root, "TxtLevel");
    // Taken before any tinting; read later, a dimmed or half-pulsed colour would become the
    // default.
    if (slot.imgSlot) slot.slotDefaultColor = slot.imgSlot->GetColor();
    if (slot.imgGem) slot.gemDefaultColor = slot.imgGem->GetColor();
    Show(slot.imgGem, false);
    if (Button* button = Part<Button>(*slot.root, "BtnSlot")) {
      // Drops handlers the button already has, so that one tap reports the slot once.
      button->RemoveAllClicks();
      button->AddClick([onClick, i] {
        UIBase::PlayClickSound();
        if (onClick) onClick(i);
      });
    }
  }
}

// --- Filling the slots

void SoulGemHexView::Refresh(std::string_view servantUid) {
  for (int i = 0; i < kSoulGemSlots; ++i) {
    // Clears an outline that RefreshDevoured may have left. Unlike in the other two views, an
    // empty slot is not locked here and so keeps its normal colour.
    ApplyRarityOutline(i, {});
    if (const SoulGemPtr gem = DataManager::GetPlayerData().GetSoulGemInSlot(servantUid, i))
      ShowGem(slots[size_t(i)], gem->Element, Format("+{0}", gem->Level));
    else
      ShowEmpty(slots[size_t(i)], false);
  }
  ApplyVisuals();
}

void SoulGemHexView::RefreshDevoured(const Servant* servant) {
  for (int i = 0; i < kSoulGemSlots; ++i) {
    const std::optional<DevouredGem> gem = servant ? servant->GetDevoured(i) : std::nullopt;
    ApplyRarityOutline(i, gem);
    if (gem)
      ShowGem(slots[size_t(i)], gem->Element, Format("{0}★", gem->Star));
    else
      ShowEmpty(slots[size_t(i)], true);
  }
  ApplyVisuals();
}

void SoulGemHexView::RefreshFusion(const SoulGemList& materials) {
  for (size_t i = 0; i < slots.size(); ++i) {
    ApplyRarityOutline(int(i), {});
    // The size is tested before the element is read. Two materials fill slots 0 and 1 and leave
    // the other four locked.
    if (i < materials.size() && materials[i])
      ShowGem(slots[i], materials[i]->Element, Format("{0}★", materials[i]->StarCap));
    else
      ShowEmpty(slots[i], true);
  }
  ApplyVisuals();
}

void SoulGemHexView::ShowGem(Slot& slot, ElementType element, std::string label) {
  slot.locked = false;
  ShowText(slot.txtLevel, std::move(label));
  if (!slot.imgGem) return;
  slot.imgGem->SetSprite(SoulGemArt::LoadGemSprite(element));
  // A gem without a sprite is hidden, and ApplyVisuals then does not pulse it.
  slot.imgGem->SetActive(slot.imgGem->GetSprite() != nullptr);
}

void SoulGemHexView::ShowEmpty(Slot& slot, bool locked) {
  slot.locked = locked;
  ShowText(slot.txtLevel, "");
  Show(slot.imgGem, false);
}

void SoulGemHexView::ApplyRarityOutline(int index, const std::optional<DevouredGem>& gem) {
  if (!GetSlotRoot(index)) return;
  Slot& slot = slots[size_t(index)];
  if (!slot.imgGem) return;
  // Made when the slot first holds a devoured gem, then reused. This also ensures that the outline
  // exists when it is coloured below.
  if (gem && !slot.rarityOutline) slot.rarityOutline = CreateOutlineBehind(slot.imgGem->GetNode());
  Show(slot.rarityOutline, gem.has_value());
  if (gem) slot.rarityOutline->SetColor(GameColors::ForRarity(gem->Rarity));
}

// --- Selection, dimming and the pulse

Node* SoulGemHexView::GetSlotRoot(int index) const {
  return index >= 0 && index < kSoulGemSlots ? slots[size_t(index)].root.Get() : nullptr;
}

void SoulGemHexView::SetSelected(int slot) {
  selected = slot;
  for (int i = 0; i < kSoulGemSlots; ++i)
    if (Node* root = GetSlotRoot(i)) root->SetScale(i == selected ? kSelectedScale : 1);
  // The enlarged slot is drawn over its neighbours. Reordering the children does no harm to the
  // indices, as slots holds references taken at binding.
  if (Node* root = GetSlotRoot(selected)) root->MoveToLast();
  ApplyVisuals();
}

void SoulGemHexView::ApplyVisuals() {
  for (int i = 0; i < kSoulGemSlots; ++i) {
    Slot& slot = slots[size_t(i)];
    const bool dimmed = slot.locked || (Mode == BreathMode::SelectedOnly && selected >= 0 && i != selected);
    if (slot.imgSlot) slot.imgSlot->SetColor(dimmed ? Dimmed(slot.slotDefaultColor) : slot.slotDefaultColor);
    if (!slot.imgGem) continue;

    const bool mayBreathe = Mode == BreathMode::AllEquipped || (Mode == BreathMode::SelectedOnly && i == selected);
    if (!mayBreathe || dimmed || !slot.imgGem->GetNode().Active()) {
      // The tween is stopped before the colour is set, or it would go on overwriting it.
      slot.breath.Kill();
      slot.imgGem->SetColor(dimmed ? Dimmed(slot.gemDefaultColor) : slot.gemDefaultColor);
    } else if (!slot.breath.Active()) {
      const Color dark = slot.gemDefaultColor * Color{kBreathDarkFactor, kBreathDarkFactor, kBreathDarkFactor, 1};
      // The tween starts from the current colour, so the default is put back first. It then takes
      // one second to 80% brightness and one second back.
      slot.imgGem->SetColor(slot.gemDefaultColor);
      slot.breath = Tweens::ColorTo(slot.imgGem.Get(), dark, kBreathDuration);
      slot.breath.SetEase(Ease::InOutSine).SetLoops(-1, LoopType::Yoyo);
    }
  }
}

}  // namespace sixfold
