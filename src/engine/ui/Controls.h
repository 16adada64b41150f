// What the player presses, drags and types into.
#pragma once
#include <functional>
#include <string>

#include "engine/core/Signal.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Pointer.h"

namespace sixfold {

// A template names its click handler: "Button": {"click": "OnBtnCloseClick"}.
class Button : public Component, public PointerHandler {
 public:
  void AddClick(std::function<void()> listener) { clicked_.Add(std::move(listener)); }
  void AddClick(AnyRef owner, std::function<void()> listener) { clicked_.Add(owner, std::move(listener)); }
  void RemoveAllClicks();  // those added by code and the template's handler
  bool Interactable() const { return interactable_; }
  void SetInteractable(bool interactable);
  Graphic* Target() const;  // what shows the states; the node's own graphic unless named
  void Click();             // as if pressed; nothing while not interactable

  void OnPointerDown(const PointerEvent& event) override;
  void OnPointerUp(const PointerEvent& event) override;
  void OnPointerClick(const PointerEvent& event) override;
  void OnPointerExit(const PointerEvent& event) override;
  void Describe(Fields& fields) override;

 protected:
  void OnDisable() override;

 private:
  void ShowState(bool pressed);
  HandlerRef click_;
  Signal<> clicked_;
  Ref<Graphic> target_;
  bool interactable_ = true, pressed_ = false;
};

class Slider : public Component, public PointerHandler, public DragHandler {
 public:
  Signal<float> changed;
  float Min() const { return min_; }
  float Max() const { return max_; }
  void SetRange(float min, float max);
  float Value() const { return value_; }
  void SetValue(float value);        // raises `changed` when it differs
  void SetValueSilent(float value);
  bool Interactable() const { return interactable_; }
  void SetInteractable(bool interactable) { interactable_ = interactable; }

  void OnPointerDown(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void Describe(Fields& fields) override;

 protected:
  void Awake() override;

 private:
  void Follow(Vec2 screen);
  void Show();
  float min_ = 0, max_ = 1, value_ = 0;
  bool whole_ = false, interactable_ = true;
  Ref<Node> fill_, knob_, track_;
};

class ScrollView : public Component, public DragHandler {
 public:
  Signal<Vec2> scrolled;  // the content's position has changed: by drag, inertia or code
  Node* Content() const { return content_.Get(); }
  Node* Viewport() const;  // its own node when none is named
  bool horizontal = false, vertical = true;
  bool inertia = true, elastic = true;
  Vec2 Velocity() const { return velocity_; }
  void StopMovement();     // inertia and spring-back
  bool Dragging() const { return dragging_; }
  Vec2 Position() const;   // of the content, anchored
  void SetPosition(Vec2 position);
  Vec2 NormalizedPosition() const;  // (0, 0) lower left, (1, 1) upper right
  void SetNormalizedPosition(Vec2 position);

  bool WantsDrag(const PointerEvent& event) override;
  void OnDragBegin(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnDragEnd(const PointerEvent& event) override;
  void Describe(Fields& fields) override;

 protected:
  void LateUpdate() override;
  void OnDisable() override;

 private:
  Vec2 Overshoot(Vec2 position) const;
  Ref<Node> content_, viewport_;
  Vec2 velocity_, dragStart_, contentStart_, last_;
  bool dragging_ = false;
};

class InputField : public Component, public PointerHandler {
 public:
  Signal<const std::string&> changed, submitted;
  const std::string& GetText() const { return text_; }
  void SetText(std::string text);
  int Limit() const { return limit_; }  // characters; 0: none
  void SetLimit(int characters);
  void Focus();
  void Unfocus();
  bool Focused() const;
  void Type(const std::string& text);     // what the keyboard or input method delivers, at the caret
  void Compose(const std::string& text);  // shown at the caret, not part of the text yet
  void Key(int key);                      // an InputKey

  void OnPointerClick(const PointerEvent& event) override;
  void Describe(Fields& fields) override;

 protected:
  void Awake() override;
  void Update() override;
  void OnDisable() override;

 private:
  void Show();
  std::string text_, composing_;
  int limit_ = 0, caret_ = 0;
  double blinkStart_ = 0;
  Ref<Text> txtInput_, txtPlaceholder_;
  Ref<Node> caretNode_;
};

}  // namespace sixfold
