/*
 * Turns a loot entry into what the player sees of it: title, colour, detail, short labels and
 * picture. Each method switches on the entry's type: kinds with data of their own are looked up in
 * the configuration or among the player's gems, and the rest fall through to one shared table.
 * Gems are found again by their uid at each call, so an entry may outlive its gem. Missing data
 * gives a fallback, such as the id, a fixed text, white, an empty string or no picture.
 */
#include "shell/ui/LootDisplayUtil.h"

#include "battle/SkillDescriptionBuilder.h"
#include "battle/SkillTypeUtil.h"
#include "collection/TrinketSystem.h"
#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/GameColors.h"
#include "data/PlayerData.h"
#include "data/configs/CharacterConfig.h"
#include "data/configs/CharacterSkinConfig.h"
#include "data/configs/ItemConfig.h"
#include "data/configs/SkillConfig.h"
#include "data/configs/TrinketConfig.h"
#include "engine/assets/Sprite.h"
#include "shell/ResourceManager.h"
#include "shell/ui/RichText.h"
#include "soulgem/SoulGemArt.h"
#include "soulgem/SoulGemSystem.h"

namespace sixfold {
namespace {

constexpr const char* kGoneGem = "无效的魂晶";
constexpr const char* kSkinExplanation = "皮肤已解锁，可在角色界面切换形象。";
constexpr const char* kTrinketExplanation = "已加入饰品库，可在角色界面穿戴、在铁匠处升阶。";
constexpr int kMostGroupLines = 8;

// The kinds that differ in words, colour and picture only.
struct Kind {
  // The key by which FindKind searches, so each type should have one row; the first match wins.
  LootType type;
  // A row without a name needs its own case in GetTitle, because the default case there makes a
  // std::string of it, which must not be done with null.
  const char* name;         // none: it depends on the id
  const char* explanation;  // none: GetDetail makes it
  const char* icon;         // below "Assets/Sprites/UI/Item/"
  // BossCore, SoulGemKind and ChaosShadow keep the default here, since GetAccent works out their
  // colours itself.
  Color accent = kWhite;
};
// Item, SoulGem, SoulGemGroup and Skill have no row: the methods that need more than a fallback
// for them have their own cases.
constexpr Kind kKinds[] = {
    {LootType::Gold, "金币", "通用货币，可用于商店购买、复活等。", "Item_Gold", GameColors::Sp},
    {LootType::BossCore, nullptr, "合成与强化饰品的素材", nullptr},
    {LootType::SoulGemKind, nullptr, "击败该关卡的敌人有概率掉落此元素的魂晶", nullptr},
    {LootType::Crystal, "水晶", "用于人类随从的招募与升阶。", "Item_Crystal", LootDisplayUtil::kCrystalAccent},
    {LootType::ChaosCrystal, "混沌水晶", "用于混沌招募与混沌商店购买。", "Item_ChaosCrystal",
     LootDisplayUtil::kChaosCrystalAccent},
    {LootType::SweepTicket, "扫荡券", "用于扫荡已三星通关的关卡。", "Item_SweepTicket"},
    {LootType::IdleTicket, "挂机券", "用于挂机自动探索已三星通关的关卡。", "Item_IdleTicket"},
    {LootType::Character, nullptr, "战斗胜利后捕获该首领，加入你的队伍", nullptr, LootDisplayUtil::kCharacterAccent},
    {LootType::ChaosShadow, "混沌之影", "混沌角色的升阶材料，重复获得时转化。", nullptr},
    {LootType::DemonBlood, "魔神之血", "魔物进阶的专属材料，+6起逢3的倍数阶（+6/+9/+12…）必需，挑战魔神试炼获得。",
     "Item_DemonBlood", LootDisplayUtil::kDemonBloodAccent},
    {LootType::ChaosEssence, "混沌本源",
     "蕴含纯粹混沌之力的本源结晶，可在角色进阶界面为人类/混沌角色提升资质，混沌角色招募溢出时转化获得。",
     "Item_ChaosEssence", LootDisplayUtil::kChaosEssenceAccent},
    {LootType::EssenceRefundStone, "本源回溯石",
     "蕴含逆转之力的神秘石块，可在角色进阶界面把已注入混沌本源的人类/"
     "混沌角色资质回退至初始，并返还其注入的全部混沌本源。",
     "Item_EssenceRefundStone", LootDisplayUtil::kEssenceRefundStoneAccent},
    {LootType::SlimePoints, "活动积分",
     "史莱姆大冒险活动专属积分，可在活动内升级五项强化、在积分商店兑换水晶/混沌水晶/扫荡券/皮肤/史莱姆分身。",
     "Item_SlimeGlue", LootDisplayUtil::kSlimePointAccent},
    {LootType::Skin, nullptr, kSkinExplanation, nullptr, LootDisplayUtil::kSkinAccent},
    {LootType::Trinket, nullptr, kTrinketExplanation, nullptr, LootDisplayUtil::kTrinketAccent},
};

const Kind* FindKind(LootType type) {
  const auto* kind = std::ranges::find(kKinds, type, &Kind::type);
  return kind == std::end(kKinds) ? nullptr : kind;
}

// A count of zero or less means that there is no number to show: 3 gives "金币 ×3", 0 just "金币".
std::string WithCount(const std::string& name, int count) { return count > 0 ? Format("{0} ×{1}", name, count) : name; }

// The name that the configuration gives, or the id.
template <class T>
std::string NameOr(const T* config, std::string T::* name, const std::string& id) {
  // The member pointer chooses the field, so one template serves items, characters, skills, skins
  // and trinkets.
  return config ? config->*name : id;
}

// The gem that stands for the entry: itself, or the first of its group that is still owned.
std::shared_ptr<SoulGem> GemOf(const LootEntry& entry) {
  if (entry.Type == LootType::SoulGem) return LootDisplayUtil::FindGem(entry.Id);
  if (entry.Type == LootType::SoulGemGroup) return LootDisplayUtil::FindFirstGroupGem(entry);
  // Null for the other types too, which lets GetCornerText and GetLabelText ask without checking
  // the type first.
  return nullptr;
}

// Slots count from zero but are shown from one: slot 0 reads "1号位".
std::string Place(const SoulGem& gem) { return Format("{0}号位", gem.Slot + 1); }

std::string MainAffixLine(const SoulGem& gem) {
  // The line break comes first, so the line can be appended directly to a title or to another
  // line.
  return "\n主：" + SoulGemSystem::FormatAffix(gem.MainAffix, SoulGemSystem::GetMainAffixValue(&gem));
}

std::string SkillClass(const SkillConfig& skill) {
  return Format("{0}技能 · {1}元素", SkillTypeUtil::GetTypeName(SkillTypeUtil::Classify(&skill)),
                SkillTypeUtil::GetElementName(skill.element));
}

std::string GemDetail(const SoulGem* gem, Color accent) {
  // Without a gem there is no level or affix to read, so the fixed text is the whole detail.
  if (!gem) return kGoneGem;
  std::string text = Format("{0}  Lv.{1}/{2}", Colored(accent, SoulGemSystem::GetShortDesc(gem)), gem->Level,
                            SoulGemSystem::GetLevelCap(gem)) +
                     MainAffixLine(*gem);
  for (const SoulGemSubAffix& sub : gem->subs)
    text += "\n副：" + SoulGemSystem::FormatAffix(sub.Type, float(sub.Value));
  return text;
}

std::string GroupLines(const LootEntry& entry) {
  std::string lines;
  int shown = 0;
  for (const std::string& uid : entry.GetGroupUids()) {
    const std::shared_ptr<SoulGem> gem = LootDisplayUtil::FindGem(uid);
    // A gem that is no longer found does not use up one of the lines.
    if (!gem) continue;
    // The ninth gem found ends the list, so eight lines stay. The remainder is taken from the
    // entry's count: a count of 12 ends in "……等4颗".
    if (++shown > kMostGroupLines) return lines + "\n" + Format("……等{0}颗", entry.Count - kMostGroupLines);
    lines += MainAffixLine(*gem);
  }
  return lines;
}

std::string SkillLines(const LootEntry& entry) {
  const SkillConfig* skill = ConfigManager::FindSkillConfig(entry.Id);
  // An unknown skill adds nothing, so the detail is then only its title, which is the id.
  if (!skill) return {};
  const std::string built = SkillDescriptionBuilder::Build(skill);
  // A skill without a built description gets a general sentence instead, and the entry's note
  // follows only if there is one.
  return "\n" + SkillClass(*skill) + "\n" +
         (built.empty() ? "学会了新的技能配方，可在技能祭坛装配到出战史莱姆身上。" : built) +
         (entry.Note.empty() ? "" : "\n" + entry.Note);
}

}  // namespace

std::shared_ptr<SoulGem> LootDisplayUtil::FindGem(const std::string& uid) {
  return uid.empty() ? nullptr : DataManager::GetPlayerData().GetSoulGemByUID(uid);
}

// The order of the uids decides which gem stands for the group. Uids whose gem is not found are
// passed over, so the result is null only when none is left.
std::shared_ptr<SoulGem> LootDisplayUtil::FindFirstGroupGem(const LootEntry& entry) {
  for (const std::string& uid : entry.GetGroupUids())
    if (std::shared_ptr<SoulGem> gem = FindGem(uid)) return gem;
  return nullptr;
}

const CharacterSkinConfig* LootDisplayUtil::GetSkinConfig(const LootEntry& entry) {
  std::string characterId, skinId;
  // Fills both ids, since a skin is looked up by its character and its own id together.
  entry.GetSkinIds(characterId, skinId);
  return ConfigManager::GetCharacterSkinConfig(characterId, skinId);
}

const TrinketConfig* LootDisplayUtil::GetTrinketConfig(const LootEntry& entry) {
  return entry.Id.empty() ? nullptr : ConfigManager::GetTrinketConfig(entry.Id);
}

// Kinds that are counted get their number through WithCount; gems, characters, skills, skins and
// trinkets are named alone, except that a group always shows its count.
std::string LootDisplayUtil::GetTitle(const LootEntry& entry) {
  const std::string& id = entry.Id;
  switch (entry.Type) {
    case LootType::Item:
      return WithCount(NameOr(ConfigManager::FindItemConfig(id), &ItemConfig::itemName, id), entry.Count);
    case LootType::SoulGem: {
      const std::shared_ptr<SoulGem> gem = FindGem(id);
      return gem ? SoulGemSystem::GetShortDesc(gem.get()) : kGoneGem;
    }
    case LootType::BossCore:
      return WithCount(TrinketSystem::GetCoreName(entry.GetCoreType()), entry.Count);
    case LootType::SoulGemKind:
      return Format("{0}元素魂晶", SoulGemSystem::GetElementDisplayName(entry.GetElementType()));
    case LootType::SoulGemGroup: {
      const std::shared_ptr<SoulGem> gem = FindFirstGroupGem(entry);
      if (!gem) return kGoneGem;
      // The first gem found supplies the element, place and star cap for the whole group. Slot 2
      // with a cap of 5 and a count of 3 gives the element's name, then "·3号位 5★ ×3".
      return Format(
          "{0} ×{1}",
          Format("{0}·{1} {2}★", SoulGemSystem::GetElementDisplayName(gem->Element), Place(*gem), gem->StarCap),
          entry.Count);
    }
    case LootType::Character:
      return NameOr(ConfigManager::FindCharacterConfig(id), &CharacterConfig::characterName, id);
    case LootType::Skill:
      return NameOr(ConfigManager::FindSkillConfig(id), &SkillConfig::skillName, id);
    case LootType::Skin:
      return NameOr(GetSkinConfig(entry), &CharacterSkinConfig::skinName, id);
    case LootType::Trinket:
      return NameOr(GetTrinketConfig(entry), &TrinketConfig::trinketName, id);
    default: {
      const Kind* kind = FindKind(entry.Type);
      // A type without a row has an empty title.
      return kind ? WithCount(kind->name, entry.Count) : "";
    }
  }
}

Color LootDisplayUtil::GetAccent(const LootEntry& entry) {
  switch (entry.Type) {
    case LootType::SoulGem:
    case LootType::SoulGemGroup: {
      const std::shared_ptr<SoulGem> gem = GemOf(entry);
      return gem ? GameColors::ForElement(gem->Element) : kWhite;
    }
    case LootType::BossCore: {
      // As size_t, a negative number becomes a huge one, so a single comparison guards both ends
      // of kCoreAccents.
      const size_t core = size_t(entry.GetIdNumber());
      return core < std::size(kCoreAccents) ? kCoreAccents[core] : kWhite;
    }
    case LootType::SoulGemKind:
      return GameColors::ForElement(entry.GetElementType());
    case LootType::ChaosShadow: {
      // The shadow has no colour of its own: its id is a character's, and that character's element
      // decides.
      const CharacterConfig* character = ConfigManager::FindCharacterConfig(entry.Id);
      return character ? GameColors::ForElement(character->element) : kWhite;
    }
    case LootType::Skill: {
      const SkillConfig* skill = ConfigManager::FindSkillConfig(entry.Id);
      // An unknown skill is coloured as one without an element.
      return GameColors::ForElement(skill ? skill->element : ElementType::None);
    }
    default: {
      const Kind* kind = FindKind(entry.Type);
      return kind ? kind->accent : kWhite;
    }
  }
}

// Starts with the coloured title and adds what the type has to tell below it. A single gem is the
// exception: GemDetail writes its own first line, with the level beside the name.
std::string LootDisplayUtil::GetDetail(const LootEntry& entry) {
  const Color accent = GetAccent(entry);
  const std::string title = Colored(accent, GetTitle(entry));
  switch (entry.Type) {
    case LootType::Item: {
      const ItemConfig* item = ConfigManager::FindItemConfig(entry.Id);
      // An empty description would leave a blank second line, so the title then stands alone.
      return item && !item->description.empty() ? title + "\n" + item->description : title;
    }
    case LootType::SoulGem:
      // The temporary shared_ptr lives until the end of this full expression, so the raw pointer
      // stays valid throughout GemDetail.
      return GemDetail(FindGem(entry.Id).get(), accent);
    case LootType::SoulGemGroup:
      return title + GroupLines(entry);
    case LootType::Skill:
      return title + SkillLines(entry);
    default: {
      const Kind* kind = FindKind(entry.Type);
      return kind ? title + "\n" + kind->explanation : "";
    }
  }
}

std::string LootDisplayUtil::GetCornerText(const LootEntry& entry) {
  // Only crystals whose id is the first-clear mark get this label; other crystals fall through to
  // the gem lookup, which gives them none.
  if (entry.Type == LootType::Crystal && entry.Id == LootEntry::kFirstClearMark) return "首通";
  if (entry.Type == LootType::Character) return "可捕获";
  const std::shared_ptr<SoulGem> gem = GemOf(entry);
  // The corner shows the star cap and GetLabelText the place, so a gem's picture can carry both.
  return gem ? Format("{0}★", gem->StarCap) : "";
}

std::string LootDisplayUtil::GetLabelText(const LootEntry& entry) {
  const std::shared_ptr<SoulGem> gem = GemOf(entry);
  return gem ? Place(*gem) : "";
}

std::string LootDisplayUtil::GetGainSubtitle(const LootEntry& entry) {
  switch (entry.Type) {
    case LootType::Character:
      return entry.Note;
    case LootType::Skill: {
      const SkillConfig* skill = ConfigManager::FindSkillConfig(entry.Id);
      std::vector<std::string> lines;
      // An unknown skill leaves out the class line but keeps the note. With neither, the joined
      // text is empty.
      if (skill) lines.push_back(SkillClass(*skill));
      // Each separator in the note becomes a line break, so "A · B" takes two lines here, while
      // SkillLines keeps the note as written.
      if (!entry.Note.empty()) lines.push_back(Replace(entry.Note, " · ", "\n"));
      return Join(lines, "\n");
    }
    case LootType::Skin:
      return kSkinExplanation;
    case LootType::Trinket:
      return kTrinketExplanation;
    default:
      return {};
  }
}

std::string LootDisplayUtil::GetIconPath(LootType type) {
  const Kind* kind = FindKind(type);
  // Rows without an icon, such as BossCore or Skin, give an empty path, just like a type without a
  // row.
  return kind && kind->icon ? Format("Assets/Sprites/UI/Item/{0}.png", kind->icon) : "";
}

std::string LootDisplayUtil::GetSkillIconPath(const std::string& skillId) {
  const SkillType type = SkillTypeUtil::Classify(ConfigManager::FindSkillConfig(skillId));
  return Format("Assets/Sprites/UI/SkillType/Icon_SkillType{0}.png", ToName(type));
}

// The entry is taken by value, so the coroutine has its own copy while it is suspended, whatever
// happens to the caller's.
Task<const Sprite*> LootDisplayUtil::LoadIcon(LootEntry entry) {
  std::string path;
  switch (entry.Type) {
    case LootType::Item: {
      const ItemConfig* item = ConfigManager::FindItemConfig(entry.Id);
      // Items and trinkets hold their sprite in the configuration, so it is returned without a
      // path to load.
      co_return item ? item->icon.Get() : nullptr;
    }
    case LootType::Trinket: {
      const TrinketConfig* trinket = GetTrinketConfig(entry);
      co_return trinket ? trinket->icon.Get() : nullptr;
    }
    case LootType::SoulGem:
    case LootType::SoulGemGroup: {
      const std::shared_ptr<SoulGem> gem = GemOf(entry);
      if (!gem) co_return nullptr;
      co_return SoulGemArt::LoadGemSprite(gem->Element);
    }
    case LootType::SoulGemKind:
      co_return SoulGemArt::LoadGemSprite(entry.GetElementType());
    case LootType::BossCore: {
      const size_t core = size_t(entry.GetIdNumber());
      // The same range check as in GetAccent: a number outside it leaves the path empty, and no
      // picture is loaded.
      if (core < std::size(kCoreAccents))
        path = Format("Assets/Sprites/UI/Item/Item_Core{0}.png", ToName(entry.GetCoreType()));
      break;
    }
    case LootType::Character:
    case LootType::ChaosShadow:
      // The shadow shares the character's head picture; if the character is unknown, the path
      // stays empty.
      if (const CharacterConfig* character = ConfigManager::FindCharacterConfig(entry.Id)) path = character->headPath;
      break;
    case LootType::Skill:
      path = GetSkillIconPath(entry.Id);
      break;
    case LootType::Skin:
      if (const CharacterSkinConfig* skin = GetSkinConfig(entry)) path = skin->headPath;
      break;
    default:
      path = GetIconPath(entry.Type);
  }
  // Every case that found no picture to load arrives here with an empty path, so nothing is
  // requested for it.
  if (path.empty()) co_return nullptr;
  co_return co_await ResourceManager::LoadResource<Sprite>(path);
}

}  // namespace sixfold
