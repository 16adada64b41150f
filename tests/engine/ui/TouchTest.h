// A canvas that a test touches, frame by frame.
#pragma once
#include <gtest/gtest.h>

#include "engine/assets/Template.h"
#include "engine/core/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Pointer.h"

namespace sixfold {

class TouchTest : public testing::Test {
 protected:
  TouchTest() {
    Log::SetQuiet(true);
    Log::Clear();
    world.AddStep(FrameStep::Input, [this] { pointer.Dispatch(); });
    world.AddStep(FrameStep::Layout, RunMarkedLayout);
    canvas = &MakeCanvas("Canvas", SortingLayer::MainCanvas)->GetNode();
  }

  // A tap target; positions are those of its middle, from the parent's.
  static Node* Box(const std::string& name, Node* parent, Vec2 at, Vec2 size) {
    Node* node = Node::Create(name, parent);
    node->SetAnchoredPosition(at);
    node->SetSizeDelta(size);
    node->Add<Image>();
    return node;
  }

  // Wakes with its references bound, as from a template.
  template <class T> static T* AddBound(Node* node) {
    node->SetActive(false);
    T* added = node->Add<T>();
    BindReferences(*added);
    node->SetActive(true);
    return added;
  }

  void Step(int frames = 1) {
    while (frames-- > 0) world.Step();
  }
  void Press(Vec2 at) { pointer.Down(at), Step(); }
  void MoveTo(Vec2 at) { pointer.Move(at), Step(); }
  void Release(Vec2 at) { pointer.Up(at), Step(); }
  void Tap(Vec2 at) {
    Press(at);
    Release(at);
  }
  void Drag(Vec2 from, Vec2 to, int frames = 10) {
    Press(from);
    for (int i = 1; i <= frames; ++i) MoveTo(Lerp(from, to, float(i) / float(frames)));
  }

  World world;
  PointerSystem pointer;
  Node* canvas;
};

}  // namespace sixfold
