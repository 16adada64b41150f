// Tooltips: one of each kind, opened on first use and then shown and hidden.
#include "shell/UIManager.h"
#include "shell/screens/TipAttribute.h"
#include "shell/screens/TipItem.h"
#include "shell/screens/TipLoot.h"
#include "shell/screens/TipSkill.h"

namespace sixfold {

// Takes a pointer to one of the manager's members, so one body serves every kind of tooltip. The
// reference reads the kept instance and also stores a new one on first use. The result is null
// without a manager or when the tooltip could not be opened, so callers test it before they call
// Show.
template <class T>
T* UIManager::Tip(Ref<T> UIManager::* kept) {
  UIManager* manager = Instance();
  if (!manager) return nullptr;
  Ref<T>& tip = manager->*kept;
  // OpenNow throws before the assignment, so after a failure the member stays empty and the next
  // call tries again.
  if (!tip) Guard(manager, "a tooltip", [&] { tip = static_cast<T*>(OpenNow(std::string(ClassName<T>()), Find<T>)); });
  return tip.Get();
}

void UIManager::ShowItemTip(const std::string& itemId, Node* anchor) {
  if (TipItem* tip = Tip(&UIManager::tipItem)) tip->Show(itemId, anchor);
}

void UIManager::ShowSkillTip(const std::string& skillId, Node* anchor, std::optional<TipAlign> align,
                             std::optional<Vec2> spacing) {
  if (TipSkill* tip = Tip(&UIManager::tipSkill)) tip->Show(skillId, anchor, align, spacing);
}

void UIManager::ShowAttributeTip(const CharacterAttributes* attributes, Node* anchor) {
  if (TipAttribute* tip = Tip(&UIManager::tipAttribute)) tip->Show(attributes, anchor);
}

void UIManager::ShowLootTip(const LootEntry& entry, Node* anchor) {
  if (TipLoot* tip = Tip(&UIManager::tipLoot)) tip->Show(entry, anchor);
}

// Shares tipLoot with ShowLootTip: a text takes the place of a shown reward, and HideLootTip hides
// both.
void UIManager::ShowTextTip(const std::string& richText, Node* anchor) {
  if (TipLoot* tip = Tip(&UIManager::tipLoot)) tip->Show(richText, anchor);
}

// Reads the member directly, since Tip would open a tooltip merely to hide it.
template <class T>
void UIManager::HideTip(Ref<T> UIManager::* kept) {
  UIManager* manager = Instance();
  if (manager && manager->*kept) (manager->*kept)->Hide();
}

void UIManager::HideItemTip() { HideTip(&UIManager::tipItem); }
void UIManager::HideSkillTip() { HideTip(&UIManager::tipSkill); }
void UIManager::HideAttributeTip() { HideTip(&UIManager::tipAttribute); }
void UIManager::HideLootTip() { HideTip(&UIManager::tipLoot); }

}  // namespace sixfold
