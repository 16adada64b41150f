/*
 * Edits one line of text with a caret, a selection of the whole text and an input method's
 * unfinished composition. Typing, keys and SetText change the text through Replace, which applies
 * the limit and calls Show; Show fills txtInput_ and has PlaceMarks scroll it and set the caret.
 * Positions count characters, not bytes, and a composition stays outside text_ until it is typed.
 * The focus is one variable shared by the fields, so taking it means releasing the field that had
 * it.
 */
#include "engine/core/Text.h"
#include "engine/core/World.h"
#include "engine/draw/Window.h"
#include "engine/platform/Clipboard.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Controls.h"

namespace sixfold {
namespace {

constexpr float kCaretWidth = 4, kLineUnder = 4;
constexpr Color kSelected = Color::FromHex(0x49335F, 0.3f);

Ref<InputField> focused;

// Empty until SetKeyboard stores a function, which is why Focus and Unfocus test it before
// calling.
std::function<void(bool, Rect)>& Keyboard() {
  static std::function<void(bool, Rect)> keyboard;
  return keyboard;
}

// One line of what can be shown.
std::string OneLine(std::string_view text) {
  std::u32string all = ToCodepoints(text);
  // Line breaks and tabs are dropped, not turned into spaces, so two pasted lines "a" and "b"
  // become "ab".
  std::erase_if(all, [](char32_t c) { return c < 0x20 || (c >= 0x7F && c < 0xA0) || c == 0x2028 || c == 0x2029; });
  return ToUtf8(all);
}

// A plain rectangle that is placed in the text's own.
Image* MakeMark(Node& text, const char* name) {
  Node* old = text.Find(name);  // of the field that this one is a copy of
  Node& node = old ? *old : *Node::Create(name, &text);
  node.SetAnchors({0, 0}, {0, 0});
  node.SetPivot({0, 0});
  Image* mark = node.GetOrAdd<Image>();
  // A mark lies over the text and would otherwise take the pointer, even at alpha 0.
  mark->SetTapTarget(false);
  mark->SetAlpha(0);
  return mark;
}

void Place(Image& mark, const Rect& rect, Color color) {
  mark.GetNode().SetAnchoredPosition(rect.Min());
  mark.GetNode().SetSizeDelta(rect.Size());
  mark.SetColor(color);
}

}  // namespace

void InputField::Describe(Fields& fields) {
  fields("text", text_)("limit", limit_)("txtInput", txtInput_)("txtPlaceholder", txtPlaceholder_, "?");
}

InputField* InputField::Current() { return focused.Get(); }
void InputField::SetKeyboard(std::function<void(bool on, Rect field)> keyboard) { Keyboard() = std::move(keyboard); }

void InputField::Awake() {
  if (!txtInput_) return;
  Node& node = txtInput_->GetNode();
  TextStyle style = txtInput_->Style();
  // Typed angle brackets must appear as they are, and PlaceMarks scrolls sideways, which needs a
  // single line.
  style.markup = style.wrap = false;
  txtInput_->SetStyle(style);
  if (Node* window = node.Parent()) window->GetOrAdd<Mask>();
  // Taken before anything shifts the text, since PlaceMarks measures its shifts from here.
  home_ = node.AnchoredPosition();
  rangeMark_ = MakeMark(node, "Range");
  caretMark_ = MakeMark(node, "Caret");
  // Passes the text that was set beforehand through OneLine and the limit.
  SetText(text_);
  Show();
}

// --- The text

size_t InputField::Bytes(int characters) const { return FirstCharacters(text_, size_t(characters)).size(); }

// Puts as much of a text as the limit allows in the place of some characters, and the caret behind it.
void InputField::Replace(int from, int to, const std::string& with) {
  const std::string before = text_;
  std::string piece = OneLine(with);
  text_.erase(Bytes(from), Bytes(to) - Bytes(from));
  // The room is counted after the erasing, so replaced characters make way for new ones. With a
  // limit of 5 and 3 characters left, a piece of 4 is cut to 2. A limit of 0 cuts nothing.
  if (limit_ > 0) piece = FirstCharacters(piece, size_t(std::max(0, limit_ - int(CountCharacters(text_)))));
  text_.insert(Bytes(from), piece);
  caret_ = from + int(CountCharacters(piece));
  allSelected_ = false;
  Show();
  // Comes last, so a handler finds the text, caret and display up to date. It gets a copy, which
  // stays the same if the handler changes the field.
  if (text_ != before) Guard(this, "changed", [&] { changed.Fire(std::string(text_)); });
}

void InputField::SetText(std::string text) {
  composing_.clear();
  Replace(0, int(CountCharacters(text_)), text);
}

void InputField::SetLimit(int characters) {
  limit_ = std::max(0, characters);
  if (limit_ > 0 && int(CountCharacters(text_)) > limit_) SetText(text_);
}

void InputField::Type(const std::string& text) {
  composing_.clear();
  if (allSelected_)
    Replace(0, int(CountCharacters(text_)), text);
  else
    Replace(caret_, caret_, text);
}

void InputField::Compose(const std::string& text) {
  composing_ = OneLine(text);
  Show();
}

void InputField::Key(InputKey key) {
  if (!composing_.empty()) return;  // the input method's
  const int count = int(CountCharacters(text_));
  // A key ends the selection unless its case sets it again; `all` keeps what it was.
  const bool all = std::exchange(allSelected_, false);
  switch (key) {
    case InputKey::Backspace:
      if (all)
        Replace(0, count, "");
      else if (caret_ > 0)
        Replace(caret_ - 1, caret_, "");
      break;
    case InputKey::Delete:
      if (all)
        Replace(0, count, "");
      else if (caret_ < count)
        Replace(caret_, caret_ + 1, "");
      break;
    case InputKey::Left:
      // From a full selection the arrows go to its ends instead of moving by one.
      caret_ = all ? 0 : std::max(0, caret_ - 1);
      break;
    case InputKey::Right:
      caret_ = all ? count : std::min(count, caret_ + 1);
      break;
    case InputKey::Home:
      caret_ = 0;
      break;
    case InputKey::End:
      caret_ = count;
      break;
    case InputKey::SelectAll:
      allSelected_ = count > 0;
      break;
    case InputKey::Copy:
    case InputKey::Cut:
      allSelected_ = all;
      if (all) Clipboard::SetText(text_);
      if (all && key == InputKey::Cut) Replace(0, count, "");
      break;
    case InputKey::Escape:
      return Unfocus();
    case InputKey::Enter:
      // The focus is released first, so a handler can focus a field again without losing it here.
      Unfocus();
      return Guard(this, "submitted", [&] { submitted.Fire(std::string(text_)); });
    case InputKey::None:
      return;
  }
  Show();
}

// --- The keyboard

void InputField::Focus() {
  if (Focused() || !Live()) return;
  // Unfocus does nothing for a field without the focus, so it must run before `focused` changes.
  if (InputField* other = Current()) other->Unfocus();
  focused = this;
  caret_ = int(CountCharacters(text_));
  if (Keyboard()) Keyboard()(true, Screen::Bounds(GetNode()));
  Show();
}

void InputField::Unfocus() {
  if (!Focused()) return;
  // Cleared before Show, which then hides the caret and moves the text back home.
  focused = nullptr;
  composing_.clear();
  allSelected_ = false;
  if (Keyboard()) Keyboard()(false, {});
  Show();
}

void InputField::OnDisable() { Unfocus(); }

void InputField::OnPointerClick(const PointerEvent& event) {
  Focus();
  if (!txtInput_ || !composing_.empty()) return;
  const Node& node = txtInput_->GetNode();
  const int at = txtInput_->Layout().CharacterAt(Screen::ToLocal(node, event.position) - node.LocalRect().Min());
  caret_ = std::clamp(at, 0, int(CountCharacters(text_)));
  allSelected_ = false;
  Show();
}

bool InputField::IsTouched() const {
  const Node* hit = PointerSystem::Get().HitTest(Input::Position());
  return hit && hit->Below(GetNode());
}

void InputField::Update() {
  if (!Focused()) return;
  if (Input::PressedNow() && !IsTouched()) {  // somewhere else, perhaps on what takes the text
    // Unfocus would discard the composition, so it is typed first. The exchange hands over a
    // separate string, because Type clears composing_ before it uses its argument.
    if (!composing_.empty()) Type(std::exchange(composing_, {}));
    return Unfocus();
  }
  PlaceMarks();
}

// --- What is seen

void InputField::Show() {
  if (!txtInput_) return;
  std::string shown = text_;
  shown.insert(Bytes(caret_), composing_);
  if (txtPlaceholder_) txtPlaceholder_->SetActive(shown.empty());
  txtInput_->SetText(std::move(shown));
  // Restarts the blinking, so the caret is lit right after a change.
  blinkStart_ = Time::RealNow();
  PlaceMarks();
}

void InputField::PlaceMarks() {
  if (!caretMark_ || !rangeMark_) return;
  const TextLayout& layout = txtInput_->Layout();
  const int count = layout.CharacterCount(), composed = int(CountCharacters(composing_));
  const float start = layout.CharacterRect(0).x, end = layout.CharacterRect(count).x;
  const Rect caret = layout.CharacterRect(caret_ + composed);

  // The text moves as far as the caret needs, and leaves no gap behind its end.
  Node& node = txtInput_->GetNode();
  const float room = node.Size().x - kCaretWidth;
  float shift = 0;
  if (Focused() && end - start > room) {
    // Changes the present shift only as far as needed to keep the caret between 0 and room. With
    // room 100, the caret at 130 and no shift yet, the result is -30.
    shift = std::clamp(node.AnchoredPosition().x - home_.x, -caret.x, room - caret.x);
    // If deleting then leaves the end at 110, -30 would open a gap, and this makes it -10. The
    // bounds are in order because the text is wider than room.
    shift = std::clamp(shift, room - end, -start);
  }
  node.SetAnchoredPosition({home_.x + shift, home_.y});

  const bool lit = Focused() && std::fmod(Time::RealNow() - blinkStart_, 1.0) < 0.5;
  Place(*caretMark_, {caret.x, caret.y, kCaretWidth, caret.height}, txtInput_->GetColor().WithAlpha(lit ? 1 : 0));
  // One mark serves two purposes: a block behind the whole text when all is selected, else a line
  // under the composition, from caret_ to the caret drawn after it.
  const float from = allSelected_ ? start : layout.CharacterRect(caret_).x, to = allSelected_ ? end : caret.x;
  Place(*rangeMark_, {from, caret.y, to - from, allSelected_ ? caret.height : kLineUnder},
        allSelected_ ? kSelected : txtInput_->GetColor().WithAlpha(composed > 0 ? 1 : 0));
}

}  // namespace sixfold
