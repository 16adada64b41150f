/*
 * Holds the quit flag that stops ManagerSingleton::Instance from creating managers.
 */
#include "engine/core/ManagerSingleton.h"

namespace sixfold {
namespace {
bool isQuitting = false;
}

bool IsGameQuitting() { return isQuitting; }
void SetGameQuitting(bool quitting) { isQuitting = quitting; }

}  // namespace sixfold
