/*
 * Walks the world's active node trees to answer what a player could see or press in the current
 * frame. AnyActive is the shared traversal, and a visitor that always returns false turns its
 * search into a full collection. Touch queries combine handler state, canvas groups, screen bounds
 * and the engine's own hit test, so a covered node doesn't count. Nothing is remembered between
 * calls except the names that Coverage gathers, so Look has to run while an element is shown.
 */
#include "journeys/restless/Sight.h"

#include "data/ConfigManager.h"
#include "data/configs/ConfigTables.h"
#include "engine/Engine.h"
#include "engine/core/Text.h"
#include "engine/ui/Controls.h"
#include "shell/UIManager.h"

namespace sixfold {
namespace {

// Visits the active nodes, the uppermost first, until `visit` returns true.
template <class Visit>
bool AnyActive(const std::vector<Node*>& nodes, const Visit& visit) {
  // Children come before their parent, and an inactive node hides its whole branch. Counting from
  // the size down to 1 keeps the unsigned index from wrapping on an empty list.
  for (size_t i = nodes.size(); i > 0; --i)
    if (Node* node = nodes[i - 1]; node->Active() && (AnyActive(node->Children(), visit) || visit(*node))) return true;
  return false;
}

// Looks for five digits in a row. Any other character restarts the count, so "12345" is long and
// "12,345" is not.
bool HasLongNumber(const std::string& text) {
  constexpr int kLong = 5;
  int digits = 0;
  for (const char c : text) {
    digits = c >= '0' && c <= '9' ? digits + 1 : 0;
    if (digits == kLong) return true;
  }
  return false;
}

bool Hears(const Node& node) {
  return std::ranges::any_of(node.Components(), [](Component* component) {
    const auto* handler = component->Live() ? dynamic_cast<PointerHandler*>(component) : nullptr;
    if (!handler || !handler->HearsPointer()) return false;
    const auto* button = dynamic_cast<Button*>(component);
    return !button || button->Interactable();
  });
}

}  // namespace

// Only the part of the node that lies on the screen counts; a node wholly outside has no point to
// touch.
std::optional<Vec2> WhereToTouch(Node& node) {
  if (!Hears(node) || !CanvasGroup::Accepts(node)) return {};
  const Rect bounds = Screen::Bounds(node);
  const float left = std::max(bounds.x, kScreen.x), low = std::max(bounds.y, kScreen.y);
  const float right = std::min(bounds.x + bounds.width, kScreen.x + kScreen.width);
  const float high = std::min(bounds.y + bounds.height, kScreen.y + kScreen.height);
  if (left >= right || low >= high) return {};
  // The second try is nine tenths of the way to the lower left corner, for nodes whose middle is
  // covered: from (50, 50) towards (0, 0) it is (5, 5).
  const Vec2 middle{(left + right) / 2, (low + high) / 2}, corner = Lerp(middle, Vec2{left, low}, 0.9f);
  for (const Vec2 at : {middle, corner}) {
    const Node* hit = Engine::Get().Pointers().HitTest(at);
    // The hit may be a deaf child, so climb to the nearest node that hears. The climb ends at
    // `node` at the latest, since it hears and lies above the hit.
    if (!hit || !hit->Below(node)) continue;
    while (!Hears(*hit)) hit = hit->Parent();
    if (hit == &node) return at;
  }
  return {};
}

std::vector<Touchable> Touchables(const std::function<bool(const Node&)>& isWanted) {
  std::vector<Touchable> all;
  AnyActive(World::Get().Tops(), [&](Node& node) {
    if (isWanted && !isWanted(node)) return false;
    if (const std::optional<Vec2> at = WhereToTouch(node)) all.push_back({&node, *at});
    return false;
  });
  // The walk found the uppermost first; afterwards the lowest come first.
  std::ranges::reverse(all);
  return all;
}

bool IsAnythingTouchable() {
  return AnyActive(World::Get().Tops(), [](Node& node) { return WhereToTouch(node).has_value(); });
}

void CollectWideNumbers(std::set<std::string>& found) {
  AnyActive(World::Get().Tops(), [&](const Node& node) {
    const Text* text = node.Get<Text>();
    if (!text || !HasLongNumber(text->GetText())) return false;
    const Vec2 size = node.Size();
    // Wrapped text overflows downwards, unwrapped text sideways. Text that shrinks to fit is never
    // reported.
    const bool wide = text->Style().wrap ? text->PreferredHeight() > size.y : text->PreferredWidth() > size.x;
    if (wide && !text->Shrinks()) found.insert(node.Path() + ": " + text->GetText());
    return false;
  });
}

bool IsAPanelOpen() {
  for (const CanvasEnum layer : {CanvasEnum::Normal, CanvasEnum::Top})
    for (const Node* node : UIManager::CanvasOf(layer)->Children()) {
      // The guides' overlay stays open between guides, with nothing showing.
      const bool shows = node->name == "PnlGuide" ? node->Find("MaskRoot")->Active() : node->Active();
      if (shows && (node->name.starts_with("Pnl") || node->name.starts_with("Rec"))) return true;
    }
  return false;
}

bool IsShown(const std::string& name) {
  return AnyActive(World::Get().Tops(), [&](const Node& node) { return node.name == name; });
}

void Coverage::Look() {
  AnyActive(World::Get().Tops(), [&](const Node& node) {
    // An element that a template embeds has no name from the configuration, but its node is named after it.
    if (const UIBase* element = node.Get<UIBase>())
      seen.insert(element->UIName().empty() ? node.name : element->UIName());
    return false;
  });
}

std::vector<std::string> Coverage::Missing() const {
  std::vector<std::string> missing;
  for (const UIConfig* config : ConfigManager::Tables().ui.list)
    if (!Saw(config->UIName)) missing.push_back(config->UIName);
  return missing;
}

std::string Coverage::Summary() const {
  const std::vector<std::string> missing = Missing();
  const size_t all = ConfigManager::Tables().ui.list.size();
  std::string text = Format("{0} of {1} panels, dialogs, tips and cells", all - missing.size(), all);
  // With two of ten missing this reads "8 of 10 panels, dialogs, tips and cells; not A B".
  for (const std::string& name : missing) text += (name == missing.front() ? "; not " : " ") + name;
  return text;
}

}  // namespace sixfold
