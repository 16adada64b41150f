/*
 * Builds soul gems with slot and star cap forced into range; Create draws a new id and passes it
 * to CreateWithUid, which also serves gems that already have one.
 */
#include "data/SoulGem.h"

#include <algorithm>

#include "data/Limits.h"
#include "engine/platform/Guid.h"

namespace sixfold {

std::shared_ptr<SoulGem> SoulGem::Create(int slot, int starCap, SoulGemAffixType mainAffix, ElementType element) {
  return CreateWithUid(Guid::New(), slot, starCap, mainAffix, element);
}

std::shared_ptr<SoulGem> SoulGem::CreateWithUid(std::string uid, int slot, int starCap, SoulGemAffixType mainAffix,
                                                ElementType element) {
  auto gem = std::make_shared<SoulGem>();
  gem->UID = std::move(uid);
  // Slots count from 0, so a value past the end lands on kSoulGemSlots - 1.
  gem->Slot = std::clamp(slot, 0, kSoulGemSlots - 1);
  gem->StarCap = std::clamp(starCap, 1, kMaxStarCap);
  gem->MainAffix = mainAffix;
  gem->Element = element;
  return gem;
}

void SoulGem::SetLevelState(int level, int exp, int investedExp) {
  Level = std::max(0, level);
  Exp = std::max(0, exp);
  InvestedExp = std::max(0, investedExp);
}

}  // namespace sixfold
