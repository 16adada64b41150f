#pragma once
#include "data/Enums.h"
#include "data/configs/Config.h"

namespace sixfold {

struct RegionAttributeBonus {
  AttributeKey attribute = {};
  float percent = 0;
  SIXFOLD_RECORD(attribute, percent)
};

// A region of several levels: its day and night pictures, its music and its enemies' bonuses.
struct RegionConfig : Config {
  std::string regionId = "Forest";
  std::string regionName = "区域名";
  std::string intro;
  SpriteRef background, battleBackground;
  SpriteRef nightBackground, nightBattleBackground;
  SpriteRef roadCard, nightRoadCard;  // for road tiles
  AudioClipRef bgm;
  std::vector<RegionAttributeBonus> enemyAttributeBonuses;
  SIXFOLD_CONFIG((regionId, RegionId), (regionName, Name), (intro, Intro), (background), (battleBackground),
                 (nightBackground), (nightBattleBackground), (roadCard), (nightRoadCard), (bgm, Bgm),
                 (enemyAttributeBonuses, EnemyAttributeBonuses))

  // Without a night picture, the day picture is used.
  const SpriteRef& GetBackground(bool night) const { return Pick(night, nightBackground, background); }
  const SpriteRef& GetBattleBackground(bool night) const {
    return Pick(night, nightBattleBackground, battleBackground);
  }
  const SpriteRef& GetRoadCard(bool night) const { return Pick(night, nightRoadCard, roadCard); }

  bool HasEnemyBonus() const { return !enemyAttributeBonuses.empty(); }
  std::string BuildEnemyBonusBuffParam() const;  // the parameter of the bonus buff: "MaxHp:15,Speed:10"
  std::string EnemyBonusDisplayText() const;     // "全属性+10%", or one entry per attribute
  static std::string FormatPercent(float percent);

 private:
  static const SpriteRef& Pick(bool night, const SpriteRef& dark, const SpriteRef& light) {
    return night && !dark.Address().empty() ? dark : light;
  }
};

}  // namespace sixfold
