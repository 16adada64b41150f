/*
 * Reserves the array whose element addresses stand for the battle's events.
 */
#include "battle/BattleEvents.h"

namespace sixfold {

constinit const EventType BattleEvents::all[22]{};

}  // namespace sixfold
