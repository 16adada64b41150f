/*
 * Makes a sprite from its texture and the size, border and pivot noted for its address in a JSON
 * index, which is read once, on first use. A picture without an entry takes its size from the
 * texture.
 */
#include "engine/assets/Sprite.h"

#include "engine/core/Record.h"

namespace sixfold {
namespace {

struct IndexEntry {
  float width = 0, height = 0;
  std::vector<float> border, pivot;
  SIXFOLD_RECORD(width, height, border, pivot)
};

// What the build has noted about the made pictures, so that none is decoded for its size.
const OrderedMap<std::string, IndexEntry>& Index() {
  static const auto* index = [] {
    auto* made = new OrderedMap<std::string, IndexEntry>;
    // Without the file the index stays empty, and each size comes from the texture.
    if (const auto text = Assets::ReadText("Assets/sprites.json")) ReadJson(*text, *made);
    return made;
  }();
  return *index;
}

}  // namespace

template <>
std::unique_ptr<Sprite> Assets::Make<Sprite>(const std::string& address, const std::string& path) {
  auto made = std::make_unique<Sprite>();
  if (const IndexEntry* entry = Index().Find(address)) {
    made->size = {entry->width, entry->height};
    // A list of another length, such as the empty default, changes nothing: the pivot stays at
    // 0.5, 0.5.
    if (entry->border.size() == 4)
      made->border = {entry->border[0], entry->border[1], entry->border[2], entry->border[3]};
    if (entry->pivot.size() == 2) made->pivot = {entry->pivot[0], entry->pivot[1]};
  }
  made->texture = Texture::FromFile(path, made->size);
  if (made->size == Vec2()) made->size = made->texture->Size();
  if (made->size == Vec2()) return nullptr;  // no picture
  return made;
}

const Sprite* LoadOnce(SpriteRef& ref) {
  const Sprite* sprite = ref.Get();
  if (!sprite && !ref.Address().empty()) ref = {};
  return sprite;
}

}  // namespace sixfold
