/*
 * Registers the slot panel together with the reel component it uses.
 */
#include "lucky666/RegisterLucky666.h"

#include "lucky666/screens/PnlLucky666.h"

namespace sixfold {

void RegisterLucky666Classes() { RegisterClasses<PnlLucky666, Lucky666Reel>(); }

}  // namespace sixfold
