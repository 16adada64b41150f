// Templates: node trees as JSON text, for panels, cells, effects and scenes. See README.md for the format.
#pragma once
#include <string>
#include <vector>

#include "engine/assets/Assets.h"
#include "engine/core/Node.h"

namespace sixfold {

struct Template : Asset {
  ~Template() override;
  Node* prototype = nullptr;          // sleeps outside of every scene
  std::vector<std::string> problems;  // unresolved fields, handlers, paths and addresses, unknown classes and members
};

// A copy of a template's tree. Raises an error when the template is missing.
Node* Instantiate(const Template* from, Node* parent = nullptr);

// Builds a scene's nodes ("Assets/Scenes/Town.scene") below its top. False when there is none. Hung into
// World::buildScene.
bool BuildScene(const std::string& name, Node& top);

// Fills a class's references from the nodes below: what a template does by itself, for nodes that code built.
void BindReferences(Component& component);

}  // namespace sixfold
