// Interactive widgets: buttons, sliders, scroll views and input fields.
#pragma once
#include <functional>
#include <string>

#include "engine/core/Signal.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Pointer.h"

namespace sixfold {

enum class InputKey : unsigned char;

// A template names its click handler: "Button": {"click": "OnBtnCloseClick"}.
class Button : public Component, public PointerHandler {
 public:
  void AddClick(std::function<void()> listener) { clicked_.Add(std::move(listener)); }
  void AddClick(AnyRef owner, std::function<void()> listener) { clicked_.Add(owner, std::move(listener)); }
  void RemoveAllClicks();  // those added by code and the template's handler
  bool Interactable() const { return interactable_; }
  void SetInteractable(bool interactable);
  // Makes it look like one that can't be pressed. It still answers, to say why it can do nothing.
  void SetDull(bool dull);
  Graphic* Target() const;  // the graphic that shows the state; by default the node's own
  void Click();             // as if pressed; nothing while not interactable

  void OnPointerDown(const PointerEvent& event) override;
  void OnPointerUp(const PointerEvent& event) override;
  void OnPointerClick(const PointerEvent& event) override;
  void OnPointerEnter(const PointerEvent& event) override;
  void OnPointerExit(const PointerEvent& event) override;
  void Describe(Fields& fields) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void ShowState(bool pressed);
  HandlerRef click_;
  Signal<> clicked_;
  Ref<Graphic> target_;
  bool interactable_ = true, dull_ = false, pressed_ = false;
  Vec2 shrink_;  // its part of the target's wobble
};

// When not interactable it serves as a progress bar, and touches go to its ancestors.
class Slider : public Component, public PointerHandler, public DragHandler {
 public:
  Signal<float> changed;
  float Min() const { return min_; }
  float Max() const { return max_; }
  void SetRange(float min, float max);  // moves the value into it, silently
  float Value() const { return value_; }
  void SetValue(float value);  // fires `changed` if the value differs
  void SetValueSilent(float value);
  bool Interactable() const { return interactable_; }
  void SetInteractable(bool interactable) { interactable_ = interactable; }
  Image* Fill() const { return fill_.Get(); }

  bool HearsPointer() const override { return interactable_; }
  void OnPointerDown(const PointerEvent& event) override;
  bool WantsDrag(const PointerEvent&) override { return interactable_; }
  void OnDrag(const PointerEvent& event) override;
  void Describe(Fields& fields) override;

 protected:
  void Awake() override;

 private:
  Node& Track() const;  // where the knob moves
  void Follow(Vec2 screen);
  void Show();
  float min_ = 0, max_ = 1, value_ = 0;
  bool whole_ = false, interactable_ = true;
  Ref<Image> fill_;  // filled up to the value
  Ref<Node> knob_;   // a child of the track; its anchors follow the value
  float grip_ = 0;   // from the finger to the knob's middle
};

// The content is a direct child of the viewport; templates name them "Content" and "Viewport". A drag can begin on any
// tap target inside, so the viewport has a transparent Image for the gaps between cells.
class ScrollView : public Component, public DragHandler {
 public:
  Signal<Vec2> scrolled;  // at most once a frame, after a drag, inertia or code moved the content
  Node* Content() const { return content_.Get(); }
  Node* Viewport() const;  // by default its own node
  bool horizontal = false, vertical = true;
  bool inertia = true, elastic = true;
  Vec2 Velocity() const { return velocity_; }  // units per second
  void StopMovement();
  bool Dragging() const { return dragging_; }
  Vec2 Position() const;            // of the content, anchored
  void SetPosition(Vec2 position);  // ends inertia, as does any other code or tween that moves the content
  Vec2 NormalizedPosition() const;  // (0, 0) lower left, (1, 1) upper right
  void SetNormalizedPosition(Vec2 position);

  void OnTouched(const PointerEvent& event) override;
  void OnDragBegin(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnDragEnd(const PointerEvent& event) override;
  bool OnWheel(Vec2 steps) override;
  void Describe(Fields& fields) override;

 protected:
  void Awake() override;
  void LateUpdate() override;
  void OnDisable() override;

 private:
  Rect ContentRect(Vec2 position) const;
  Vec2 Overshoot(Vec2 position) const;
  void Place(Vec2 position);
  Ref<Node> content_, viewport_;
  Vec2 velocity_, dragStart_, contentStart_;
  Vec2 placed_;  // where the view itself last put the content
  Vec2 last_;    // where the content was in the last frame
  bool dragging_ = false;
};

// A single-line text field. A long text scrolls with the caret.
class InputField : public Component, public PointerHandler {
 public:
  Signal<const std::string&> changed, submitted;
  const std::string& GetText() const { return text_; }
  void SetText(std::string text);
  void SetLimit(int characters);  // 0: unlimited
  void Focus();
  void Unfocus();
  bool Focused() const { return Current() == this; }
  void Type(const std::string& text);     // what the keyboard or input method delivers, at the caret
  void Compose(const std::string& text);  // shown at the caret; a press elsewhere makes it part of the text
  void Key(InputKey key);

  static InputField* Current();  // the focused field, or null
  // Sets the callback that opens and closes the window's keyboard. It gets the field's rectangle on the canvas.
  static void SetKeyboard(std::function<void(bool on, Rect field)> keyboard);

  void OnPointerClick(const PointerEvent& event) override;
  void Describe(Fields& fields) override;

 protected:
  void Awake() override;
  void Update() override;
  void OnDisable() override;

 private:
  bool IsTouched() const;
  size_t Bytes(int characters) const;  // the byte length of that many leading characters
  void Replace(int from, int to, const std::string& with);
  void Show();
  void PlaceMarks();
  std::string text_, composing_;
  int limit_ = 0, caret_ = 0;
  bool allSelected_ = false;
  double blinkStart_ = 0;
  Ref<Text> txtInput_, txtPlaceholder_;
  Vec2 home_;                         // the text's position while it fits
  Ref<Image> caretMark_, rangeMark_;  // the caret; what is selected or being composed
};

}  // namespace sixfold
