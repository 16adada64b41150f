// What the character panel shows of the selected character.
#include "collection/CodexSystem.h"
#include "data/CharacterData.h"
#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/GameColors.h"
#include "data/PlayerData.h"
#include "data/configs/CharacterConfig.h"
#include "data/configs/SkillConfig.h"
#include "data/configs/TrinketConfig.h"
#include "roster/SkinSystem.h"
#include "roster/screens/CharacterBackdrop.h"
#include "roster/screens/CharacterPlates.h"
#include "roster/screens/CharacterWheel.h"
#include "roster/screens/PnlCharacter.h"
#include "shell/UIManager.h"
#include "shell/ui/LootDisplayUtil.h"
#include "shell/ui/OptionalParts.h"
#include "shell/ui/UIEventManager.h"

namespace sixfold {
namespace {

// Added to the right end of the name to place the rank arrow in RefreshHeading.
constexpr float kRankArrowGap = 54;

}  // namespace

// Without a selection the details are hidden and the backdrop cleared, and none of the later steps
// run, since they all need a character. The red dots come before that early return: the codex dot
// does not depend on a selection, and the other two must go out when there is none.
void PnlCharacter::RefreshPreview() {
  const CharacterData* data = wheel->Selected();
  details->SetActive(data != nullptr);
  RefreshRedDots();
  if (!data) return backdrop->Clear();

  backdrop->Show(*data);
  RefreshHeading(*data);
  RefreshStarButton(*data);
  RefreshSkinButtons(*data);
  statusPlate->Show(*data);
  RefreshSoulGems(*data);
  RefreshTrinketSlot(*data);
  RefreshSkills(*data);
}

void PnlCharacter::RefreshHeading(const CharacterData& data) {
  namePlate->Show(data);
  Node& arrow = btnRankArrow->GetNode();
  // The width is that of the text as it stands now, so the name plate has to be filled first. With
  // the name at x 100 and 80 wide, the arrow goes to 100 + 80 + 54 = 234.
  const float nameEnd = txtName->GetNode().AnchoredPosition().x + txtName->PreferredWidth();
  arrow.SetAnchoredPosition({nameEnd + kRankArrowGap, arrow.AnchoredPosition().y});
}

void PnlCharacter::RefreshStarButton(const CharacterData& data) {
  imgStarOn->SetActive(data.IsStarred());
  imgStarOff->SetActive(!data.IsStarred());
  txtFavorite->SetText(data.IsStarred() ? "已收藏" : "收藏");
}

void PnlCharacter::RefreshSkinButtons(const CharacterData& data) {
  btnSkin->SetActive(SkinSystem::HasSkins(data.CharacterId()));
  btnDisplayMode->SetActive(SkinSystem::HasSkinVideo(data.CharacterId()));
  txtDisplayMode->SetText(SkinSystem::IsDynamicDisplay(data.CharacterId()) ? "动态展示" : "静态展示");
}

void PnlCharacter::RefreshSoulGems(const CharacterData& data) {
  soulGemRoot->SetActive(IsSoulGemFeatureUnlocked());
  // While the feature is locked the hex view is not refreshed at all.
  if (!soulGemRoot->Active()) return;
  // A monster's view is filled from its bound servant, any other race's from the character's own
  // UID.
  if (data.GetRace() == Race::Monster)
    soulGemHex.RefreshDevoured(data.BoundServant().get());
  else
    soulGemHex.Refresh(data.UID());
}

void PnlCharacter::RefreshTrinketSlot(const CharacterData& data) {
  btnTrinket->SetActive(IsTrinketFeatureUnlocked());
  const PlayerData& player = DataManager::GetPlayerData();
  const std::string id = player.GetEquippedTrinket(data.UID());
  // An empty id means that nothing is equipped, so the config is not looked up and the slot falls
  // back to its empty picture and label.
  const TrinketConfig* trinket = id.empty() ? nullptr : ConfigManager::GetTrinketConfig(id);
  ShowPicture(imgTrinketIcon, trinket ? trinket->Icon().Get() : nullptr);
  imgNoTrinket->SetActive(!trinket);
  txtTrinketLabel->SetText(trinket ? Format("{0} {1}阶", trinket->Name(), player.GetTrinketRank(id)) : "未装备饰品");
}

void PnlCharacter::RefreshSkills(const CharacterData& data) {
  std::vector<std::string> lines = data.SkillIds();
  // The index the assist skill gets if there is one. With three skills it is 3, and the assist
  // line lands there; without an assist skill the list ends at 2 and no label matches.
  const size_t assistLine = lines.size();
  if (std::string assist = ConfigManager::GetCharacterConfig(data.CharacterId()).AssistSkillId(); !assist.empty())
    lines.push_back(std::move(assist));

  for (size_t i = 0; i < skillLabels.size(); ++i) {
    Text& label = *skillLabels[i];
    label.SetActive(i < lines.size());
    // Spare labels are only switched off. Skills beyond the last label are not shown.
    if (i >= lines.size()) continue;
    const SkillConfig* skill = ConfigManager::FindSkillConfig(lines[i]);
    // A skill without a config shows its raw id in white, and still gets an icon and a click
    // handler below.
    if (!skill) {
      label.SetText(lines[i]);
      label.SetColor(kWhite);
    } else if (i == assistLine) {
      label.SetText(Format("[援助] {0}", skill->skillName));
      label.SetColor(assistSkillColor);
    } else {
      label.SetText((skill->isSpSkill ? "[SP] " : "") + skill->skillName);
      label.SetColor(GameColors::ForElement(skill->element));
    }
    label.GetNode().GetBelow<Image>()->SetSprite(LootDisplayUtil::GetSkillIconPath(lines[i]));
    // The id is copied into the handler because `lines` is gone by the time of the click.
    // Assigning replaces the handler of the previous character, so refreshes do not pile up.
    UIEventManager::GetListener(label.GetNode())->onClick = [this, id = lines[i]](Node*, const PointerEvent*) {
      PlayClickSound();
      UIManager::ShowSkillTip(id, tipSkillAnchor.Get());
    };
  }
}

void PnlCharacter::RefreshRedDots() {
  // Reads the selection itself, so it also works while nothing is selected.
  const CharacterData* data = wheel->Selected();
  codexRedDot->SetActive(CodexSystem::HasAnyClaimable());
  skinEntryRedDot->SetActive(data && SkinSystem::HasNewSkinRedDot(data->CharacterId()));
  rankEntryRedDot->SetActive(data && HasRankRedDot(*data));
}

}  // namespace sixfold
