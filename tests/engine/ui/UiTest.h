// A world with one canvas, and short ways to put things on it.
#pragma once
#include <gtest/gtest.h>

#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"

namespace sixfold {

class UiTest : public testing::Test {
 protected:
  UiTest() {
    // The log is shared by all tests of a run, so it is emptied here for those that count errors.
    Log::SetQuiet(true);
    Log::Clear();
    canvas = &MakeCanvas("Main", SortingLayer::MainCanvas)->GetNode();
  }
  static Node* Box(Node* parent, Vec2 at, Vec2 size, const char* name = "Box") {
    Node* node = Node::Create(name, parent);
    // The place counts from the node's anchor in its parent, so children move along with the
    // parent.
    node->SetAnchoredPosition(at);
    node->SetSizeDelta(size);
    return node;
  }
  static Image* Paint(Node* parent, Vec2 at, Vec2 size, Color color = kWhite, const char* name = "Image") {
    Image* image = Box(parent, at, size, name)->Add<Image>();
    image->SetColor(color);
    return image;
  }
  World world;
  Node* canvas;
};

}  // namespace sixfold
