// The two plates that tell who is selected on a wheel. Their templates are in "Assets/Prefabs/Roster/".
#pragma once
#include <vector>

#include "engine/ui/Graphic.h"

namespace sixfold {

class CharacterData;

// Name, race, level and element.
class NamePlate : public Component {
 public:
  void Show(const CharacterData& data);
  void Describe(Fields& fields) override;

 private:
  Ref<Text> txtName, txtLevel, txtElement;
  Ref<Image> imgElement, imgRace;
};

// The six aptitudes and the six values that follow from them.
class StatusPlate : public Component {
 public:
  void Show(const CharacterData& data);
  void Describe(Fields& fields) override;

 private:
  std::vector<Ref<Text>> attributeLabels;
};

}  // namespace sixfold
