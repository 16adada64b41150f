/*
 * Fills a shrine card with a blessing's name, effect, price and remaining battles. SetData fixes
 * the blessing, its emblem and the tap handler, then calls Refresh, which reads the rest from the
 * player's data. Refresh can therefore be called alone whenever gold, devotion or the battles left
 * have changed.
 */
#include "collection/screens/CelBlessing.h"

#include "collection/BlessingSystem.h"
#include "data/DataManager.h"
#include "data/GameColors.h"
#include "data/PlayerData.h"

namespace sixfold {
namespace {

constexpr Color kWarriorColor{0.85f, 0.45f, 0.25f, 1}, kSageColor{0.5f, 0.45f, 0.9f, 1};
constexpr Color kSpeedColor{0.35f, 0.85f, 0.55f, 1}, kCostShortColor{0.85f, 0.25f, 0.25f, 1};

// A blessing tied to an element takes that element's colour. Of the others, Warrior and Speed have
// their own, and whatever remains gets the sage colour.
Color ColorOf(BlessingType type) {
  if (ElementType element; BlessingSystem::TryGetElement(type, element)) return GameColors::ForElement(element);
  return type == BlessingType::Warrior ? kWarriorColor : type == BlessingType::Speed ? kSpeedColor : kSageColor;
}

}  // namespace

void CelBlessing::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("imgHighlight", imgHighlight, "ImgSelected")("imgEmblem", imgEmblem)("btnSelect", btnSelect, ".");
  fields("txtName", txtName)("txtEffect", txtEffect)("txtBadge", txtBadge)("txtCost", txtCost);
}

void CelBlessing::SetData(BlessingType blessing, const Sprite* emblem, std::function<void(BlessingType)> onClick) {
  type = blessing;
  Bind(btnSelect.Get(), [onClick, blessing] { onClick(blessing); });
  if (emblem) imgEmblem->SetSprite(emblem);
  // White also clears a tint that an earlier call without an emblem has left.
  imgEmblem->SetColor(emblem ? kWhite : ColorOf(type));
  Refresh();
}

void CelBlessing::Refresh() {
  const PlayerData& player = DataManager::GetPlayerData();
  txtName->SetText(BlessingSystem::GetName(type));
  txtEffect->SetText(BlessingSystem::GetEffectDesc(type, player.DevotionLevel()));
  const int cost = BlessingSystem::GetBlessingCost(player.DevotionLevel());
  txtCost->SetText(ToText(cost));
  // Gold equal to the cost is enough, so the price turns red only below it.
  txtCost->SetColor(player.Gold() < cost ? kCostShortColor : kWhite);
  const int battles = player.GetBlessingBattles(type);
  imgHighlight->SetActive(battles > 0);
  txtBadge->SetActive(battles > 0);
  txtBadge->SetText(Format("激活中 剩余{0}场", battles));
}

}  // namespace sixfold
