/*
 * Builds the attribute bubble: four general lines, then one damage bonus for each entry of
 * kElements, joined into one text that is shown at the anchor.
 */
#include "shell/screens/TipAttribute.h"

#include "data/CharacterAttributes.h"
#include "data/GameColors.h"
#include "shell/ui/RichText.h"
#include "soulgem/SoulGemSystem.h"

namespace sixfold {
namespace {

// The order here is the order of the lines; an element that is not listed is not shown.
constexpr ElementType kElements[] = {ElementType::None,     ElementType::Fire,  ElementType::Ice, ElementType::Wood,
                                     ElementType::Electric, ElementType::Light, ElementType::Dark};

// Only the plus needs adding, as a negative number brings its own sign: 12 gives +12, -5 stays -5
// and 0 has none.
std::string Signed(float value) { return (value > 0 ? "+" : "") + ToTextRounded(value); }

}  // namespace

void TipAttribute::Describe(Fields& fields) {
  TipBubble::Describe(fields);
  fields("txtAttrDesc", txtAttrDesc);
}

void TipAttribute::Show(const CharacterAttributes* attributes, const Node* anchor) {
  // With no attributes or no anchor, a bubble still open from before is hidden.
  if (!attributes || !anchor) return Hide();
  ShowText(*txtAttrDesc, BuildText(*attributes), *anchor);
}

std::string TipAttribute::BuildText(const CharacterAttributes& attributes) {
  std::vector<std::string> lines = {
      Format("{0}  {1}/{2}", "能量", attributes.Sp(), attributes.MaxSp()),
      Format("暴击伤害  {0}%", ToTextRounded(attributes.CritDamageF())),
      Format("增伤率  {0}%", Signed(attributes.DamageBonusF())),
      Format("减伤率  {0}%", Signed(attributes.DamageReductionF())),
  };
  for (const ElementType element : kElements)
    lines.push_back(Format(
        "{0}  {1}%",
        Colored(GameColors::ForElement(element), Format("{0}元素伤害", SoulGemSystem::GetElementDisplayName(element))),
        Signed(attributes.GetElementBonusPercent(element))));
  return Join(lines, "\n");
}

}  // namespace sixfold
