/*
 * Registers the classes of the soul gem screens in one call. DevourCard has no include of its own;
 * it comes with another header.
 */
#include "soulgem/RegisterSoulGem.h"

#include "soulgem/screens/CelSoulGem.h"
#include "soulgem/screens/GemChip.h"
#include "soulgem/screens/PnlFuseResult.h"
#include "soulgem/screens/PnlGemCleanup.h"
#include "soulgem/screens/PnlSoulGem.h"
#include "soulgem/screens/RecDevourChoice.h"

namespace sixfold {

void RegisterSoulGemClasses() {
  RegisterClasses<CelSoulGem, GemChip, PnlSoulGem, DevourCard, RecDevourChoice, PnlFuseResult, PnlGemCleanup>();
}

}  // namespace sixfold
