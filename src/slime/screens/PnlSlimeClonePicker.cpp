/*
 * Fills a fixed set of cards with the adventure's slimes and hands the picked id to the function
 * given to Open. Open stores that function and binds the buttons, a press goes through
 * PickAndClose, and the close button leaves without calling it.
 */
#include "slime/screens/PnlSlimeClonePicker.h"

#include "data/ConfigManager.h"
#include "data/configs/CharacterConfig.h"
#include "shell/ui/OptionalParts.h"
#include "slime/SlimeAdventureSystem.h"

namespace sixfold {

void PnlSlimeClonePicker::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("txtTitle", txtTitle)("memberButtons", memberButtons, "Window/MemberList/*");
  fields.On<&PnlSlimeClonePicker::OnBtnCloseClick>();
}

void PnlSlimeClonePicker::Open(std::function<void(const std::string&)> whenPicked) {
  onPicked = std::move(whenPicked);
  txtTitle->SetText("选择要分身的史莱姆");
  const std::vector<std::string>& ids = SlimeAdventureSystem::AllSlimeIds();
  // With 6 buttons and 4 ids, cards 4 and 5 are hidden and keep their old contents.
  for (size_t i = 0; i < memberButtons.size(); ++i) {
    Node& card = memberButtons[i]->GetNode();
    card.SetActive(i < ids.size());
    if (i >= ids.size()) continue;
    card.Find("TxtName")->Get<Text>()->SetText(SlimeAdventureSystem::NameOf(ids[i]));
    const CharacterConfig* config = ConfigManager::FindCharacterConfig(ids[i]);
    for (const char* figure : {"ImgClone", "ImgSlime"})
      ShowPicture(card.Find(figure)->Get<Image>(), config ? config->spritePath : std::string());
    // The id is copied into the handler, since the press comes after this loop.
    Bind(memberButtons[i].Get(), [this, id = ids[i]] { PickAndClose(id); });
  }
}

void PnlSlimeClonePicker::PickAndClose(const std::string& characterId) {
  // Emptying onPicked before the call means a repeated press finds no function to run.
  if (const auto callback = std::exchange(onPicked, nullptr)) callback(characterId);
  Close();
}

void PnlSlimeClonePicker::OnBtnCloseClick() {
  PlayClickSound();
  Close();
}

}  // namespace sixfold
