// Builds node trees that don't wake until they are complete. Used for copies and templates.
#pragma once
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/core/Node.h"

namespace sixfold {

class TreeMaker {
 public:
  static Node* NewNode(std::string name, Node* parent);  // outside of every scene when there is no parent
  static Component* Attach(Node& node, const ClassInfo& info);
  static void SetTemplateTop(Node& node) { node.templateTop_ = true; }
  static bool IsTemplateTop(const Node& node) { return node.templateTop_; }
  static void SetActive(Node& node, bool active) { node.active_ = active; }
  static void SetEnabled(Component& component, bool enabled) { component.enabled_ = enabled; }
  static Node* Wake(Node* top, Node* parent);                 // at the top of the active scene, then under the parent
  static void CopyChildren(const Node& original, Node& top);  // without waking: the scene does that
  static void Discard(Node* top);                             // a tree that never woke

 private:
  friend Node* Instantiate(const Node&, Node*);
  struct IdHash {
    size_t operator()(ObjectId id) const { return std::hash<uint64_t>()(uint64_t(id.slot) << 32 | id.generation); }
  };
  static Node* CopyAll(const Node& original);
  Node* Copy(const Node& from, Node* parent);
  void CopyFields(const Component& from, Component& to) const;
  void Remap(AnyRef& ref) const;
  std::unordered_map<ObjectId, ObjectId, IdHash> twins_;
  std::vector<std::pair<const Component*, Component*>> pairs_;
};

}  // namespace sixfold
