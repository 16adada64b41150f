/*
 * Builds one row per enhancement and sells levels for activity points. Open writes the balance and
 * creates the rows, and ApplyCell fills each from the saved level and binds its upgrade press. A
 * successful upgrade goes on in OnUpgradeClicked, which rewrites the balance and the rows in place
 * instead of rebuilding the list. The cells list and kOrder share their indices, so both must stay
 * in the same order.
 */
#include "slime/screens/PnlSlimeEnhance.h"

#include "data/DataManager.h"
#include "engine/assets/Assets.h"
#include "shell/UIManager.h"
#include "slime/SlimeAdventureSystem.h"
#include "slime/screens/CelSlimeEnhance.h"

namespace sixfold {
namespace {

using Slimes = SlimeAdventureSystem;
using enum SlimeEnhanceType;

constexpr SlimeEnhanceType kOrder[] = {RareAptitude, ChestRate, ExpRate, MapSize, PositiveEvent};

// The chance comes as a fraction, so 0.25 is shown as 25%.
std::string ChanceAtLeast(SoulGemRarity rarity, int level) {
  return ToTextRounded(Slimes::GetRarityChanceAtLeast(rarity, level) * 100) + "%";
}

}  // namespace

void PnlSlimeEnhance::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("txtPoints", txtPoints)("rowContainer", rowContainer);
  fields.On<&PnlSlimeEnhance::OnBtnCloseClick>();
}

std::string PnlSlimeEnhance::NameOf(SlimeEnhanceType type) {
  // Indexed by the enum's numeric value, not by kOrder, so the names must follow the enum's
  // declaration order.
  constexpr std::string_view kNames[EnumCount<SlimeEnhanceType>()] = {"珍稀之力", "探宝直觉", "经验加持", "深入险境",
                                                                      "幸运护佑"};
  return std::string(kNames[int(type)]);
}

std::string PnlSlimeEnhance::DescOf(SlimeEnhanceType type, int level) {
  switch (type) {
    case RareAptitude:
      return Format(
          "提高升级三选一出现更高稀有度资质加成的概率（低稀有度权重随等级下降）\n"
          "当前：紫色及以上 {0}、金色及以上 {1}\n橙色需强化 Lv.5、红色需 Lv.10 解锁",
          ChanceAtLeast(SoulGemRarity::Purple, level), ChanceAtLeast(SoulGemRarity::Gold, level));
    case ChestRate:
      // Half a point per level: level 3 gives 1.5.
      return Format("提高地图上宝箱格出现的概率\n当前：宝箱格概率+{0}%", float(level) * 0.5f);
    case ExpRate:
      return Format("提升冒险地图经验获取倍率（基础×2，每级+10%）\n当前：经验×{0}",
                    ToTextRounded(Slimes::ExpMultiplierAt(level), 2));
    case MapSize:
      return Format("扩大地图纵深，让冒险走得更远（下次开始新冒险时生效）\n当前：地图行数+{0}", level * 5);
    case PositiveEvent:
      // Eight points per level with a ceiling of 80, reached at level 10; level 11 would still
      // give 80.
      return Format("提高随机事件格抽中正面事件的概率\n当前：负面事件权重-{0}%\n正面事件相应提升",
                    std::min(8 * level, 80));
  }
  return {};
}

void PnlSlimeEnhance::Open() {
  RefreshPoints();
  // The builder below appends, so rows of an earlier opening have to go first or the indices no
  // longer match kOrder.
  cells.clear();
  RebuildList<CelSlimeEnhance>(rowContainer, std::vector(std::begin(kOrder), std::end(kOrder)),
                               [this](CelSlimeEnhance& cell, SlimeEnhanceType type) {
                                 cells.emplace_back(&cell);
                                 ApplyCell(cell, type);
                               });
}

void PnlSlimeEnhance::RefreshPoints() {
  txtPoints->SetText(Format("活动积分{0}", DataManager::GetSlimeAdventureData().Points()));
}

void PnlSlimeEnhance::ApplyCell(CelSlimeEnhance& cell, SlimeEnhanceType type) {
  const SlimeAdventureData& data = DataManager::GetSlimeAdventureData();
  const int level = data.GetEnhanceLevel(type);
  // At the top level there is no next step to price, so the cost of the last step is asked for
  // instead.
  const int cost = Slimes::GetEnhanceUpgradeCost(std::min(level, Slimes::kMaxEnhanceLevel - 1));
  cell.SetData({.icon = Assets::Load<Sprite>(Format("Assets/Sprites/UI/Slime/Enhance_{0}.png", ToName(type))),
                .name = NameOf(type),
                .desc = DescOf(type, level),
                .level = level,
                .maxLevel = Slimes::kMaxEnhanceLevel,
                .cost = cost,
                .costLack = data.Points() < cost},
               [this, type] { OnUpgradeClicked(type); });
}

void PnlSlimeEnhance::OnUpgradeClicked(SlimeEnhanceType type) {
  if (!Slimes::TryUpgradeEnhance(type)) return UIManager::TellMe("活动积分不足，无法升级");
  const int level = DataManager::GetSlimeAdventureData().GetEnhanceLevel(type);
  UIManager::TellMe(Format("{0}提升至 Lv.{1}！", NameOf(type), level));
  RefreshPoints();
  // Every row is rewritten because the changed balance can turn costLack on in rows that were not
  // upgraded.
  for (size_t i = 0; i < cells.size(); ++i) ApplyCell(*cells[i], kOrder[i]);
}

void PnlSlimeEnhance::OnBtnCloseClick() {
  PlayClickSound();
  Close();
}

}  // namespace sixfold
