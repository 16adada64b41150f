/*
 * Gives each object an id of slot and generation, so that a reference can be checked after its
 * object is gone. The constructor takes a slot, Forget frees it, and Find resolves ids through the
 * table.
 */
#include "engine/core/Object.h"

#include <vector>

namespace sixfold {
namespace {

struct Slot {
  Object* object = nullptr;
  uint32_t generation = 0;
};
struct Table {
  std::vector<Slot> slots{1};  // slot 0 is nobody's: a default id finds nothing
  std::vector<uint32_t> free;
  uint32_t made = 0;
  int alive = 0;
};
Table& Objects() {
  static Table* table = new Table;  // outlives objects that other statics keep
  return *table;
}

}  // namespace

Object::Object() {
  Table& table = Objects();
  ++table.alive;
  if (table.free.empty()) {
    table.free.push_back(uint32_t(table.slots.size()));
    table.slots.emplace_back();
  }
  id_.slot = table.free.back();
  table.free.pop_back();
  table.slots[id_.slot].object = this;
  id_.generation = table.slots[id_.slot].generation = ++table.made;
}

Object::~Object() {
  Forget();
  --Objects().alive;
}

void Object::Forget() {
  Slot& slot = Objects().slots[id_.slot];
  // Scrap may have forgotten the object already and its slot may be in use again, so the
  // destructor's second call must change nothing.
  if (slot.object != this || slot.generation != id_.generation) return;
  slot.object = nullptr;
  Objects().free.push_back(id_.slot);
}

Object* Object::Find(ObjectId id) {
  const Slot& slot = Objects().slots[id.slot];
  return slot.generation == id.generation ? slot.object : nullptr;
}

int Object::Alive() { return Objects().alive; }

}  // namespace sixfold
