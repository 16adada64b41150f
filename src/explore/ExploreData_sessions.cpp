#include "explore/ExploreData.h"

namespace sixfold {

bool ExploreData::SettleCapturedUnits() {
  ClearCapturedUnits();
  return false;
}
void ExploreData::StartPrologue(std::string_view, const std::vector<CharacterSpawn>&) {}
void ExploreData::BeginPrologueRematch(std::string_view, int, int) {}
void ExploreData::EndPrologue() {}

}  // namespace sixfold
