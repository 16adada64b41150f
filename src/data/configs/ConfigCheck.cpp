/*
 * Goes through the loaded records and collects a line of text for each fault. Run() starts from
 * the problems noted while loading, then hands each record to CheckValue, which walks its members
 * for bad references and addresses, to the Check overload for its type, and to the rules
 * registered for that type. They share a Report callback that Run() binds to the record's file and
 * id, so a check says only what is wrong. Last come gaps that no record can show: buffs without a
 * record and folders that no table reads.
 */
#include "data/configs/ConfigCheck.h"

#include <algorithm>
#include <set>

#include "data/ConfigManager.h"
#include "data/Limits.h"
#include "data/configs/ConfigTables.h"
#include "data/configs/ParamFormat.h"

namespace sixfold {
namespace {

using Report = ConfigCheck::Report;

// The condition says what must hold. The problem text is built before the call even if all is
// well, so building it must work for good data too.
void Expect(bool fine, const Report& report, std::string_view problem) {
  if (!fine) report(problem);
}

template <class T>
void ExpectKnown(const ConfigTable<T> ConfigTables::* table, std::string_view id, const Report& report) {
  // The pointer to member picks the table, so one function serves them all and the message can
  // name the kind. An empty id is looked up like any other; callers that allow one test for it
  // first.
  const ConfigTable<T>& all = ConfigManager::Tables().*table;
  if (!all.Find(id)) report(Format("{0} has no \"{1}\"", all.kind, id));
}
constexpr auto kCharacters = &ConfigTables::characters;
constexpr auto kItems = &ConfigTables::items;

template <class E>
void ExpectParam(E kind, std::string_view param, const Report& report) {
  const std::string problem = CheckParam(kind, param);
  if (!problem.empty()) report(Format("{0}: {1}", ToName(kind), problem));
}

void ExpectCore(int number, const Report& report) {
  // A number outside of the enum falls back to None, so unknown numbers and None itself fail the
  // same test.
  Expect(EnumFromNumber<CoreType>(number).value_or(CoreType::None) != CoreType::None, report,
         "coreType is no boss core");
}

// --- References and addresses, wherever they stand in a record

void CheckValue(const std::string& text, const Report& report) {
  // Text counts as an address only by its prefix: "Assets/Sprites/X.png" is looked up, a bare
  // "X.png" is not. Fields that hold bare names need a check of their own, as effectName of items
  // has.
  if (text.starts_with("Assets/") && !Assets::Exists(text)) report(Format("no asset {0}", text));
}
template <class T>
void CheckValue(const AssetRef<T>& asset, const Report& report) {
  // Empty means not set, which is fine here. Kinds that need the asset test for that themselves,
  // as buffs and items do for their icon.
  if (!asset.Address().empty() && !Assets::Exists(asset.Address())) report(Format("no asset {0}", asset.Address()));
}
template <class T>
void CheckValue(const ConfigRef<T>& ref, const Report& report) {
  // Testing `!ref` looks the id up, so this catches an id that is set but has no record.
  if (!ref.Id().empty() && !ref) report(Format("refers to \"{0}\", which does not exist", ref.Id()));
}
template <class T>
void CheckValue(const T& value, const Report& report) {
  // Recursion reaches nested data: a character's skills are a vector, and each entry goes to the
  // ConfigRef overload. Numbers and enums match no branch and pass. The overloads for text and
  // references must stand above this template, because its inner calls see only what is declared
  // before it; otherwise they would pick this template again and skip the test.
  if constexpr (kIsVector<T>) {
    for (const auto& item : value) CheckValue(item, report);
  } else if constexpr (kIsOptional<T>) {
    if (value) CheckValue(*value, report);
  } else if constexpr (IsRecord<T>) {
    value.EachMember([&](const char*, const auto& member) { CheckValue(member, report); });
  }
}

// --- The rules of each kind

template <class T>
void Check(const T&, const Report&) {}

void Check(const CharacterConfig& character, const Report& report) {
  // A new record already holds a placeholder name, so equality means that the file gave none.
  // Skills, items, trinkets and regions are tested the same way.
  Expect(character.characterName != CharacterConfig().characterName, report, "has no name");
  Expect(character.initAttributes.has_value(), report, "has no aptitude");
  // Reads the member and not ActionCount(), which raises 0 to 1 and would hide the fault.
  Expect(character.actionCount >= 1, report, "actionCount is below 1");
  Expect(character.dropExp >= 0 && character.dropGold >= 0, report, "drops less than nothing");
  // This id is plain text and not a ConfigRef, so CheckValue can't tell that it refers to a
  // character.
  if (!character.transformSourceId.empty()) ExpectKnown(kCharacters, character.transformSourceId, report);
  for (const std::string& problem : character.Problems()) report(problem);
}

void Check(const SkillConfig& skill, const Report& report) {
  Expect(skill.skillName != SkillConfig().skillName, report, "has no name");
  Expect(skill.spGain >= 0, report, "spGain is below 0");
  Expect(!(skill.isSpSkill && skill.isPassive), report, "is both an SP skill and a passive one");
  // The opposite case, an assist skill without effects, is reported by CharacterConfig::Problems()
  // for the character that uses it.
  Expect(skill.isAssist || skill.assistEffects.empty(), report, "has assist effects but is no assist skill");
  for (const SkillActionConfig& action : skill.skillActions) {
    ExpectParam(action.type, action.param, report);
    Expect(action.delay >= 0, report, "a delay is below 0");
  }
  for (const AssistEffectConfig& effect : skill.assistEffects) ExpectParam(effect.type, effect.param, report);

  // A skill that casts itself, directly or through others, would never end.
  std::set<std::string> seen;
  // Searches all skills that this one can reach by casting. `seen` queues each of them once, so
  // the search ends even if they form a loop without this skill. Say A casts B, B casts C and C
  // casts B: from A the search queues B and C, meets B again and stops without a finding. From B
  // it gets to C, which casts B, and reports B.
  std::vector<const SkillConfig*> next{&skill};
  while (!next.empty()) {
    const SkillConfig* caster = next.back();
    next.pop_back();
    for (const SkillActionConfig& action : caster->skillActions) {
      if (action.type != SkillActionType::CastSkill && action.type != SkillActionType::CastSkillRandomTarget) continue;
      // The skill's id is the part before the first comma, without spaces around it: "Bite, 50"
      // gives "Bite".
      const SkillConfig* cast = ConfigManager::FindSkillConfig(Trim(Split(action.param, ',')[0]));
      // Ends the whole check, so a skill gets one such finding however many loops lead back to it.
      if (cast == &skill) return report("casts itself");
      if (cast && seen.insert(cast->skillId).second) next.push_back(cast);
    }
  }
}

void Check(const BuffConfig& buff, const Report& report) {
  Expect(!buff.Name.empty(), report, "has no name");
  Expect(!buff.Icon.Address().empty(), report, "has no icon");
}

void Check(const ItemConfig& item, const Report& report) {
  Expect(item.itemName != ItemConfig().itemName, report, "has no name");
  Expect(!item.icon.Address().empty(), report, "has no icon");
  Expect(!item.description.empty(), report, "has no description");
  Expect(item.price > 0 && item.maxStack > 0, report, "price or maxStack is not above 0");
  ExpectParam(item.effectType, item.effectParam, report);
  // effectName is a bare name that CheckValue doesn't take for an address, so the address is built
  // here first.
  if (!item.effectName.empty() && !Assets::Exists(EffectAddress(item.effectName)))
    report(Format("no asset {0}", EffectAddress(item.effectName)));
  const bool forAll = item.effectType == ItemEffectType::Torch || item.effectType == ItemEffectType::RevealMap;
  // The two flags must differ: Torch and RevealMap must not ask for a target, the other effects
  // must.
  Expect(item.requireTarget != forAll, report, "requireTarget does not suit the effect");
}

void Check(const TrinketConfig& trinket, const Report& report) {
  Expect(trinket.trinketName != TrinketConfig().trinketName, report, "has no name");
  Expect(trinket.coreType != CoreType::None, report, "coreType is no boss core");
  ExpectParam(trinket.effectType, trinket.effectParam, report);
}

void Check(const DialogueConfig& dialogue, const Report& report) {
  Expect(!dialogue.lines.empty(), report, "has no lines");
  for (const DialogueLine& line : dialogue.lines) {
    for (const DialogueChoice& choice : line.choices)
      if (!choice.nextDialogueId.empty()) ExpectKnown(&ConfigTables::dialogues, choice.nextDialogueId, report);
    for (const DialogueEffectRef& effect : line.effects)
      Expect(effect.type != DialogueEffectType::Sound || !effect.clip.Address().empty(), report,
             "a Sound effect has no clip");
  }
}

void Check(const GuideConfig& guide, const Report& report) {
  const auto& guides = ConfigManager::GetAllGuideConfigs();
  // Counts instead of looking up, so that repeated ids show: 1 is the guide itself, and with 2
  // both guides are reported.
  const auto count = [&](const std::string& id) { return std::ranges::count(guides, id, &GuideConfig::guideId); };
  Expect(count(guide.guideId) == 1, report, "another guide has this id");
  Expect(guide.prerequisiteGuideId.empty() || count(guide.prerequisiteGuideId) > 0, report,
         "waits for a guide that does not exist");
  // Only the fields that belong to the step's own type are tested; what is left in the others
  // doesn't matter.
  for (const GuideStep& step : guide.steps) {
    if (step.stepType == GuideStepType::Dialogue) ExpectKnown(&ConfigTables::dialogues, step.dialogueId, report);
    if (step.stepType == GuideStepType::Knowledge) ExpectKnown(&ConfigTables::knowledge, step.knowledgeId, report);
    if (step.stepType == GuideStepType::ClickTarget)
      Expect(!step.targetKey.empty(), report, "a ClickTarget step has no target");
    if (step.stepType == GuideStepType::GuideBubble) Expect(!step.bubbleLines.empty(), report, "a bubble has no lines");
    if (step.stepType == GuideStepType::ItemGain) Expect(step.lootCount > 0, report, "an ItemGain step gives nothing");
  }
}

void Check(const KnowledgeConfig& knowledge, const Report& report) {
  Expect(!knowledge.title.empty() && !knowledge.pages.empty(), report, "has no title or no pages");
}

void CheckMap(const ExploreMapData& map, const Report& report) {
  // Must come first and end the check, since the loop below dereferences GetTileData() for each
  // position without a test. The product is taken in 64 bits because 65536 × 65536 would overflow
  // an int.
  if (map.width <= 0 || map.height <= 0 || int64_t(map.tiles.size()) != int64_t(map.width) * map.height)
    return report(Format("the map has {0} tiles instead of {1} × {2}", map.tiles.size(), map.width, map.height));
  const ExploreTileType start = map.GetTile(map.startX, map.startY);
  Expect(start != ExploreTileType::Empty && start != ExploreTileType::Obstacle, report,
         "nobody can stand on the start tile");

  // Set only by a Boss tile in the last row. In a map of 8 rows that is y = 7; a boss further up
  // doesn't count.
  bool boss = false;
  for (int y = 0; y < map.height; ++y)
    for (int x = 0; x < map.width; ++x) {
      const ExploreTileData& tile = *map.GetTileData(x, y);
      // Puts the tile's position in front, as in "tile (3, 0): has no enemies". The outer report
      // then adds file and id.
      const Report here = [&](std::string_view problem) { report(Format("tile ({0}, {1}): {2}", x, y, problem)); };
      const bool fight = tile.type == ExploreTileType::Enemy || tile.type == ExploreTileType::Boss;
      // A tile must have enemies exactly if it is a fight. Both mismatches end up here, and
      // `fight` picks the message.
      Expect(fight == !tile.enemies.empty(), here, fight ? "has no enemies" : "has enemies but is no fight");
      for (const EnemySpawn& enemy : tile.enemies) {
        ExpectKnown(kCharacters, enemy.enemyId, here);
        Expect(enemy.level >= 1 && enemy.rank >= 0 && enemy.rank <= 6, here,
               "an enemy's level or rank is out of range");
      }
      for (const ExploreItemReward& item : tile.reward.items) ExpectKnown(kItems, item.itemId, here);
      Expect(tile.type != ExploreTileType::Altar && tile.type != ExploreTileType::Event, here,
             "belongs to a slime adventure");
      Expect(tile.type != ExploreTileType::Effect || tile.effectType != ExploreEffectType::None, here, "has no effect");
      boss |= tile.type == ExploreTileType::Boss && y == map.height - 1;
    }
  Expect(boss, report, "the last row has no boss");
  for (const std::string& problem : map.Problems()) report(problem);
}

void Check(const LevelConfig& level, const Report& report) {
  // Compares addresses, not contents: the lookup gives one record for an id, so when two levels
  // share it, at least one of them isn't the one found. Regions and skins use the same test.
  Expect(ConfigManager::GetLevelConfig(level.levelId) == &level, report,
         "hidden by another level of this id, or without one");
  ExpectKnown(&ConfigTables::regions, level.regionId, report);
  // Applied to each level, this demands an unbroken row: "3" needs "2", which needs "1", which
  // needs "0". Ids that are no number are exempt.
  if (const auto number = ParseInt(level.levelId); number && *number > 0)  // the player's list ends at the first gap
    ExpectKnown(&ConfigTables::levels, ToText(*number - 1), report);
  if (level.map) CheckMap(*level.map, report);
}

void Check(const RegionConfig& region, const Report& report) {
  Expect(ConfigManager::GetRegionConfig(region.regionId) == &region, report,
         "hidden by another region of this id, or without one");
  Expect(region.regionName != RegionConfig().regionName, report, "has no name");
}

void Check(const LevelExpConfig& levels, const Report& report) {
  Expect(levels.maxLevel > 0 && levels.baseExp > 0 && levels.growthPerLevel >= 0, report, "a number is out of range");
}

void Check(const SummonPoolConfig& pool, const Report& report) {
  Expect(pool.costSingle > 0 && pool.costTen > 0, report, "a summon costs nothing");
  Expect(pool.chaosRate >= 0 && pool.chaosRate <= 1 && pool.upRate >= 0 && pool.upRate <= 1, report,
         "a rate is not within 0 and 1");
  // An empty pool is accepted only where the rate never needs it: no humans at a chaosRate of 1,
  // no chaos characters at 0. An upCharacter can also stand in for the chaos pool.
  Expect(!pool.humanPool.empty() || pool.chaosRate >= 1, report, "the human pool is empty");
  Expect(!pool.chaosPool.empty() || pool.upCharacter || pool.chaosRate <= 0, report, "no chaos character can come");
  for (const std::string& problem : pool.Problems()) report(problem);
}

void Check(const CharacterSkinConfig& skin, const Report& report) {
  ExpectKnown(kCharacters, skin.characterId, report);
  // Skin ids are unique only within a character, so the lookup takes both ids.
  Expect(ConfigManager::GetCharacterSkinConfig(skin.characterId, skin.skinId) == &skin, report,
         "another skin of this character has the id, or there is none");
}

void Check(const SkinGiftConfig& gift, const Report& report) {
  Expect(ConfigManager::GetCharacterSkinConfig(gift.characterId, gift.skinId) != nullptr, report,
         "gives a skin that does not exist");
}

void Check(const ActivityConfig& activity, const Report& report) {
  const auto start = activity.GetStartDayStamp();
  // A blank start is allowed; text that can't be read as a date is not.
  Expect(start || Trim(activity.startDateBeijing).empty(), report, "startDateBeijing is no date");
  Expect(activity.EndDateDisplay().empty() || ActivityConfig::ParseDayStamp(activity.endDateBeijing), report,
         "endDateBeijing is no date");
  // Equal stamps are reported too: the end must lie after the start.
  Expect(!start || *start < activity.GetEndDayStamp(), report, "ends before it starts");
}

void Check(const ChaosShopConfig& shop, const Report& report) {
  std::set<std::string> ids;
  for (const ChaosShopEntry& entry : shop.goods) {
    if (entry.goodsType == ChaosGoodsType::Item) ExpectKnown(kItems, entry.itemId, report);
    // Entries with the same GoodsId() would share a purchase counter. Two Item entries with
    // different items are fine, but two SweepTicket entries collide even if their prices differ,
    // as both yield the name of the type.
    Expect(ids.insert(entry.GoodsId()).second, report, Format("{0} is offered twice", entry.GoodsId()));
    Expect(entry.price > 0 && entry.count > 0, report, Format("{0}: price or count is not above 0", entry.GoodsId()));
  }
}

// Serves both an entry's own collect fields and its candidates, so the two follow the same rules.
void CheckCollect(BountyCollectType type, const std::string& itemId, CoreType core, const Report& report) {
  if (type == BountyCollectType::Item) ExpectKnown(kItems, itemId, report);
  if (type == BountyCollectType::BossCore) ExpectCore(int(core), report);
}

void Check(const BountyConfig& bounty, const Report& report) {
  Expect(int(bounty.difficultyRewards.size()) == EnumCount<BountyDifficulty>(), report,
         "difficultyRewards needs an entry for each difficulty");
  Expect(bounty.goldWeight >= 0 && bounty.crystalWeight >= 0 && bounty.specialWeight >= 0, report,
         "a weight is below 0");
  for (const BountyRankPool& pool : bounty.rankPools)
    for (const BountyEntry& entry : pool.entries) {
      Expect(entry.requiredCount > 0, report, "a task requires nothing");
      // With huntAnyBoss set no particular enemy is required, so huntEnemyId may stay empty.
      if (entry.taskType == BountyTaskType::Hunt && !entry.huntAnyBoss)
        ExpectKnown(kCharacters, entry.huntEnemyId, report);
      if (entry.taskType == BountyTaskType::Challenge)
        Expect(!entry.challengeEnemies.empty() && entry.challengeEnemies.size() <= 3, report,
               "a challenge needs 1 to 3 enemies, which is what its card can show");
      for (const BountyEnemyUnit& enemy : entry.challengeEnemies) ExpectKnown(kCharacters, enemy.enemyId, report);
      if (entry.taskType != BountyTaskType::Collect) continue;
      // The entry's own fields are tested only without candidates; otherwise the candidates are
      // tested in their place.
      if (entry.collectCandidates.empty())
        CheckCollect(entry.collectType, entry.collectItemId, entry.collectCoreType, report);
      for (const BountyCollectSpec& spec : entry.collectCandidates)
        CheckCollect(spec.collectType, spec.collectItemId, spec.collectCoreType, report);
    }
  for (const BountySpecialGoods& goods : bounty.specialGoods) {
    if (goods.goodsType == ChaosGoodsType::Item) ExpectKnown(kItems, goods.itemId, report);
    if (goods.goodsType == ChaosGoodsType::BossCore) ExpectCore(int(goods.specialCoreType), report);
  }
}

void Check(const ArenaConfig& arena, const Report& report) {
  for (int type = 0; type < EnumCount<ArenaType>(); ++type)
    for (const ArenaStage& stage : arena.GetStages(ArenaType(type))) {
      Expect(!stage.enemyIds.empty() && stage.enemyIds.size() <= 5, report,
             Format("a stage of {0} needs 1 to 5 enemies", ToName(ArenaType(type))));
      for (const std::string& enemy : stage.enemyIds) ExpectKnown(kCharacters, enemy, report);
      // A stage of 3 enemies accepts -1 to 2. The cast to int matters: compared with the unsigned
      // size, -1 would turn into a huge number and fail.
      const auto inside = [&](int index) { return index >= -1 && index < int(stage.enemyIds.size()); };
      Expect(inside(stage.bossIndex) && inside(stage.displayIndex), report, "an index is outside of its stage");
    }
  for (const LordChallengeEntry& lord : arena.lordChallenges) ExpectKnown(kCharacters, lord.characterId, report);
}

void Check(const MonsterTrialConfig& trial, const Report& report) {
  ExpectKnown(kCharacters, trial.bossCharacterId, report);
  Expect(trial.phaseHp > 0 && trial.maxRounds > 0, report, "phaseHp or maxRounds is not above 0");
  Expect(trial.weekdayElements.size() == 7, report, "weekdayElements needs seven entries");
  for (const int element : trial.weekdayElements)
    Expect(EnumFromNumber<ElementType>(element).has_value(), report, "weekdayElements has an unknown element");
}

void Check(const Lucky666Config& lucky, const Report& report) {
  // The sum may stay below the denominator: with 1000, weights of 400 and 500 pass, 400 and 700
  // don't.
  Expect(lucky.TotalSymbolWeight() <= lucky.probabilityDenominator, report,
         "the weights exceed probabilityDenominator");
  Expect(lucky.FindSymbolIndex(lucky.firstSpinSymbolId) >= 0, report, "firstSpinSymbolId is no symbol");
  // These lists run parallel to the multipliers, so four multipliers need four values in each
  // list.
  for (const auto* list :
       {&lucky.sixJackpotAmounts, &lucky.sixJackpotCooldownDays, &lucky.sixJackpotWeightByMultiplier})
    Expect(list->size() == lucky.multipliers.size(), report, "a list of the jackpot does not suit the multipliers");
  for (const Lucky666PackItem& item : lucky.packItems) {
    if (item.kind == Lucky666PackKind::WarehouseItem) ExpectKnown(kItems, item.itemId, report);
    if (item.kind == Lucky666PackKind::BossCore) ExpectCore(item.coreType, report);
    Expect(item.count > 0 && item.weight >= 0, report, "count or weight of a pack item is out of range");
  }
}

void Check(const VipConfig& vip, const Report& report) {
  // With less_equal, equal neighbours count as unsorted, so levels must strictly rise: 1, 2, 3
  // passes and 1, 2, 2 is reported.
  Expect(std::ranges::is_sorted(vip.tiers, std::ranges::less_equal(), &VipTier::level), report,
         "the levels of the tiers do not rise");
}

void Check(const CodexConfig& codex, const Report& report) {
  for (const auto* milestones : {&codex.battleMilestones, &codex.rankMilestones}) {
    // The default comparison lets equal thresholds pass, unlike the test of the VIP tiers: 10, 10,
    // 20 is accepted.
    Expect(std::ranges::is_sorted(*milestones, {}, &CodexMilestone::threshold), report, "the milestones do not rise");
    Expect(milestones->size() <= kMilestonesPerTrack, report, "a track has more than six milestones");
  }
}

void Check(const CodexOrderConfig& codex, const Report& report) {
  // Each Race needs a case in GetRaceOrder(), because its result is dereferenced without a test.
  // Unknown characters pass here, as CheckValue already reports them.
  for (int race = 0; race < EnumCount<Race>(); ++race)
    for (const auto& character : *codex.GetRaceOrder(Race(race)))
      Expect(!character || character.Get()->race == Race(race), report,
             Format("{0} stands under another race", character.Id()));
}

// Their records would never be loaded.
void FindUnreadFolders(const ConfigTables& tables, std::vector<std::string>& findings) {
  std::set<std::string, std::less<>> folders;
  // "Assets/Configs/SkillConfigs/Mouse.json" splits into four parts, and number 2, counted from 0,
  // is the folder "SkillConfigs".
  for (const std::string& address : Assets::List("Assets/Configs", ".json")) folders.insert(Split(address, '/')[2]);
  // A table's kind is also the name of its folder, so what remains belongs to no table.
  tables.Each([&](const auto& table) { folders.erase(table.kind); });
  for (const std::string& folder : folders) findings.push_back(Format("Assets/Configs/{0}: no table reads it", folder));
}

}  // namespace

std::vector<std::string> ConfigCheck::Run() {
  // Only ConfigError is caught, and the check goes on with what was loaded. Any other exception
  // leaves Run().
  try {
    ConfigManager::EnsureLoaded();
  } catch (const ConfigError&) {  // a repeated id, noted with the other problems of loading
  }
  const ConfigTables& tables = ConfigManager::Tables();
  std::vector<std::string> findings = tables.problems;
  tables.Each([&]<class T>(const ConfigTable<T>& table) {
    for (const T* record : table.list) {
      // Holds references to the current record and table, so a rule must not keep the report for
      // later.
      const Report report = [&](std::string_view problem) {
        findings.push_back(Format("{0}: {1}: {2}", record->file, table.IdOf(*record), problem));
      };
      CheckValue(*record, report);
      // Overloads for a type win over the empty template, which takes the kinds without rules. A
      // new overload in the unnamed namespace must stand above Run(), or the empty template is
      // chosen without any error.
      Check(*record, report);
      // Each record type has its own list, and rules registered after Run() has passed that type
      // have no effect on its findings.
      for (const auto& rule : Rules<T>()) rule(*record, report);
    }
  });
  // A missing record can't report itself, so this goes through the enum instead of the table.
  for (int buff = 0; buff < EnumCount<BuffId>(); ++buff)
    if (!ConfigManager::FindBuffConfig(BuffId(buff)))
      findings.push_back(Format("BuffConfigs: {0}: has no record", ToName(BuffId(buff))));
  FindUnreadFolders(tables, findings);
  return findings;
}

}  // namespace sixfold
