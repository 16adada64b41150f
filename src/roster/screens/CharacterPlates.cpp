/*
 * Writes a character's data into the labels and icons of two plates. Both keep no character, so
 * Show has to be called again after a change.
 */
#include "roster/screens/CharacterPlates.h"

#include "battle/SkillTypeUtil.h"
#include "data/AttributeKeyUtil.h"
#include "data/CharacterData.h"
#include "data/GameColors.h"

namespace sixfold {

void NamePlate::Describe(Fields& fields) {
  fields("txtName", txtName)("txtLevel", txtLevel)("txtElement", txtElement);
  fields("imgElement", imgElement)("imgRace", imgRace);
}

void NamePlate::Show(const CharacterData& data) {
  txtName->SetText(data.Name());
  txtLevel->SetText(Format("Lv.{0}", data.Level()));
  imgRace->SetSprite(Format("Assets/Sprites/UI/Icon_Race{0}.png", ToName(data.GetRace())));

  const ElementType element = data.GetElement();
  // Without an element only the word is hidden; the icon still gets the sprite named after None.
  txtElement->SetActive(element != ElementType::None);
  txtElement->SetText(SkillTypeUtil::GetElementName(element));
  txtElement->SetColor(GameColors::ForElement(element));
  imgElement->SetSprite(Format("Assets/Sprites/UI/Icon_Element{0}.png", ToName(element)));
}

void StatusPlate::Describe(Fields& fields) { fields("attributeLabels", attributeLabels, "Rows/*"); }

void StatusPlate::Show(const CharacterData& data) {
  using enum AttributeKey;
  // In the order of the template's rows.
  constexpr AttributeKey kShownAttributes[] = {Strength, Intelligence, Constitution,   Tenacity,
                                               Agility,  Luck,         MaxHp,          Defense,
                                               Speed,    Crit,         PhysicalAttack, MagicAttack};
  // The shorter list sets the limit, so a template may have fewer or more rows than the twelve
  // attributes. With 10 labels, i runs from 0 to 9 and the last row is Crit; surplus labels keep
  // their text.
  for (size_t i = 0; i < std::min(attributeLabels.size(), std::size(kShownAttributes)); ++i) {
    const AttributeKey key = kShownAttributes[i];
    // Crit alone gets a percent sign: a value of 15 ends the row with "15%".
    attributeLabels[i]->SetText(Format("{0} {1}{2}", AttributeKeyUtil::GetName(key),
                                       data.Attributes().GetAttributeValue(key), key == Crit ? "%" : ""));
  }
}

}  // namespace sixfold
