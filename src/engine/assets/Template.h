// Templates: node trees as JSON text, for panels, cells, effects and scenes. See README.md for the format.
#pragma once
#include <string>
#include <vector>

#include "engine/assets/Assets.h"
#include "engine/core/Node.h"

namespace sixfold {

struct Template : Asset {
  ~Template() override;
  Node* prototype = nullptr;          // never woken, and outside every scene
  std::vector<std::string> problems;  // unresolved fields, handlers, paths and addresses, unknown classes and members
};

// A copy of a template's tree. Throws when the template is missing.
Node* Instantiate(const Template* from, Node* parent = nullptr);

// Builds a scene's nodes ("Assets/Scenes/Town.scene") under `top`. False if there is no such scene. Installed as
// World::buildScene.
bool BuildScene(const std::string& name, Node& top);

// Binds a component's references to the nodes below it. Templates do this automatically; call it for nodes built in
// code.
void BindReferences(Component& component);

}  // namespace sixfold
