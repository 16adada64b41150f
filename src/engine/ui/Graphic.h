// The graphics that are drawn on canvases. A node's graphics are drawn in order, then its children.
#pragma once
#include <string>
#include <vector>

#include "engine/assets/Sprite.h"
#include "engine/core/Node.h"
#include "engine/draw/TextLayout.h"
#include "engine/ui/Align.h"

namespace sixfold {

// Where and how something is drawn in this frame.
struct DrawnAt {
  Transform2D toCanvas;  // from the node's local space
  Rect rect;             // the node's, in its local space
  float alpha = 1;       // of the canvas groups above
  bool moving = false;   // drawn at subpixel positions; otherwise snapped to pixels
};

// Detects whether something is moving. A single jump doesn't count as motion, and a short pause doesn't end it.
class Motion {
 public:
  bool Follow(const Transform2D& toCanvas, const Rect& rect, uint32_t frame);

 private:
  Transform2D last_;
  Rect lastRect_;
  uint32_t lastFrame_ = 0;
  uint8_t resting_ = 255;  // frames since it last moved
  bool moving_ = false;
};

class Graphic : public Component {
 public:
  Graphic() : Component(Role::Graphic) {}
  Color GetColor() const { return color_; }
  void SetColor(Color color) { color_ = color; }
  float Alpha() const { return color_.a; }
  void SetAlpha(float alpha) { color_.a = alpha; }
  void SetTint(Color tint) { tint_ = tint; }     // a multiplier by which a button shows its state
  bool TapTarget() const { return tapTarget_; }  // takes the pointer, also at alpha 0
  void SetTapTarget(bool takes) { tapTarget_ = takes; }

  virtual void Draw(Painter& painter, const DrawnAt& at) = 0;  // not called while its alpha is 0
  // Whether a point of the node's local space, inside its rectangle, belongs to this graphic.
  virtual bool TakesPointer(Vec2 local) const { return (void)local, true; }
  // The area that it may draw on. It exceeds the node's rectangle if a text or a mesh overflows.
  virtual Rect Extent(const Rect& rect) { return rect; }

  // For layout groups and fitters. 0 means no preference.
  virtual float PreferredWidth() const { return 0; }
  virtual float PreferredHeight() const { return 0; }
  virtual float MinWidth() const { return PreferredWidth(); }  // used when a row is too narrow
  Vec2 PreferredSize() const { return {PreferredWidth(), PreferredHeight()}; }

  void Describe(Fields& fields) override;
  Motion motion;  // used by the renderer

 protected:
  Color color_, tint_;
  bool tapTarget_ = true;
};

// Sliced: nine-sliced if the sprite has a border. Simple: stretched as a whole.
SIXFOLD_ENUM(ImageType, Sliced, Simple)

// A sprite, or a plain rectangle without one. Any of them may be filled in part.
class Image : public Graphic {
 public:
  const Sprite* GetSprite() const;
  void SetSprite(const Sprite* sprite);
  void SetSprite(const std::string& address);  // loads it; a missing one leaves a plain rectangle and an error
  void SetNativeSize();                        // the node takes the sprite's size
  void SetKeepAspect(bool keep) { keepAspect_ = keep; }
  float FillAmount() const { return fillAmount_; }
  void SetFillAmount(float amount) { fillAmount_ = std::clamp(amount, 0.f, 1.f); }
  void SetFillFrom(FillFrom from) { fillFrom_ = from; }
  bool FlatWhite() const { return flatWhite_; }
  void SetFlatWhite(bool flat) { flatWhite_ = flat; }    // the sprite's shape in the image's colour
  void SetShapeOnly(bool shape) { shapeOnly_ = shape; }  // only the sprite's visible parts take the pointer

  // The part of the node's rectangle that the sprite covers, and the border it is sliced by.
  Rect DrawnRect(const Rect& rect) const;
  Border DrawnBorder() const;
  bool Covers(Vec2 local) const;  // whether the sprite is visible at a point of the node's local space

  void Draw(Painter& painter, const DrawnAt& at) override;
  bool TakesPointer(Vec2 local) const override;
  float PreferredWidth() const override;
  float PreferredHeight() const override;
  void Describe(Fields& fields) override;

 private:
  mutable SpriteRef sprite_;
  ImageType type_ = ImageType::Sliced;
  float fillAmount_ = 1;
  FillFrom fillFrom_ = FillFrom::Left;
  bool keepAspect_ = false, flatWhite_ = false, shapeOnly_ = false;
};

// Shows a texture that changes, such as a video's. Without a texture it draws nothing.
class RawImage : public Graphic {
 public:
  const std::shared_ptr<Texture>& GetTexture() const { return texture_; }
  void SetTexture(std::shared_ptr<Texture> texture) { texture_ = std::move(texture); }
  void SetPart(Rect part) { part_ = part; }  // (0, 0, 1, 1) is the whole picture
  void Draw(Painter& painter, const DrawnAt& at) override;
  void OnDestroy() override { texture_ = nullptr; }

 private:
  std::shared_ptr<Texture> texture_;
  Rect part_{0, 0, 1, 1};
};

// A mesh of coloured triangles that a derived class builds. It is rebuilt on request, and when its colour or rectangle
// changes.
class CustomGraphic : public Graphic {
 public:
  void Rebuild() { dirty_ = true; }  // before the next drawing
  void Draw(Painter& painter, const DrawnAt& at) override;
  Rect Extent(const Rect& rect) override;

 protected:
  virtual void BuildMesh(const Rect& rect) = 0;               // with the functions below, in the node's local space
  void AddQuad(Vec2 a, Vec2 b, Vec2 c, Vec2 d, Color color);  // corners in order around the quad
  void AddTriangle(const MeshVertex& a, const MeshVertex& b, const MeshVertex& c);

 private:
  std::vector<MeshVertex> vertices_, faded_;  // faded by the canvas groups above
  std::vector<uint16_t> indices_;
  Rect builtFor_, extent_;
  Color builtIn_;
  float fadedBy_ = -1;
  bool dirty_ = true;
};

// Clips drawing and taps of its subtree to the node's rectangle, or to the shape of the node's Image. A scroll view's
// viewport has one.
class Mask : public Component {
 public:
  Mask() : Component(Role::Mask) {}
  void SetByShape(bool byShape) { byShape_ = byShape; }
  bool ShowGraphic() const { return showGraphic_; }  // whether the Image itself is drawn too
  void SetShowGraphic(bool show) { showGraphic_ = show; }
  const Image* Shape() const;  // null: the rectangle
  void Describe(Fields& fields) override;

 private:
  bool byShape_ = false, showGraphic_ = true;
};

// Plain and rich text: <color=#RRGGBB>, <b>, <s>, <size=N>, line breaks.
class Text : public Graphic {
 public:
  const std::string& GetText() const { return text_; }
  void SetText(std::string text);
  const TextStyle& Style() const;
  void SetStyle(const TextStyle& style);  // also sets the text's colour and alignment
  void SetFontSize(float size);
  void SetOutline(Color color, float width);
  void SetAlign(Align align) { align_ = align; }
  bool Shrinks() const { return shrink_; }
  void SetShrink(bool shrink) { shrink_ = shrink; }  // an unwrapped line is drawn smaller where it is too wide
  float PreferredWidth() const override;             // of the longest line, unwrapped
  float PreferredHeight() const override;            // at the present width
  float MinWidth() const override;
  int CharacterCount() const { return Layout().CharacterCount(); }
  void SetVisibleCharacters(int count) { visible_ = count; }  // for a typewriter effect; -1: all
  int VisibleCharacters() const { return visible_; }
  const TextLayout& Layout() const;  // laid out for the current rectangle

  void Draw(Painter& painter, const DrawnAt& at) override;
  Rect Extent(const Rect& rect) override;
  void Describe(Fields& fields) override;

 private:
  TextLayout& LayoutIn(Vec2 box) const;
  Transform2D Shrinking(const TextLayout& layout, Vec2 box) const;
  std::string text_;
  mutable TextStyle style_;  // colour and alignment are filled in when it is used
  Align align_ = Align::UpperLeft;
  bool shrink_ = false;
  int visible_ = -1;
  mutable TextLayout layout_;
};

}  // namespace sixfold
