// What is drawn on the canvases. A node may carry several; they are drawn in their order, then the node's children.
#pragma once
#include <string>
#include <vector>

#include "engine/assets/Sprite.h"
#include "engine/core/Node.h"
#include "engine/draw/TextLayout.h"

namespace sixfold {

class Graphic : public Component {
 public:
  Color GetColor() const { return color_; }
  void SetColor(Color color) { color_ = color; }
  float Alpha() const { return color_.a; }
  void SetAlpha(float alpha) { color_.a = alpha; }
  bool TapTarget() const { return tapTarget_; }  // takes the pointer, also at alpha 0
  void SetTapTarget(bool takes) { tapTarget_ = takes; }

  // Draws into the node's local space. `alpha` comes from the canvas groups above.
  virtual void Draw(Painter& painter, const Transform2D& toCanvas, float alpha) = 0;
  // Whether a point of the node's local space, inside its rectangle, belongs to this graphic.
  virtual bool TakesPointer(Vec2 local) const { return (void)local, true; }
  virtual Vec2 PreferredSize() const { return {}; }  // for layout groups and fitters; 0: no wish

  void Describe(Fields& fields) override;

 protected:
  Color color_;
  bool tapTarget_ = true;
};

enum class ImageType { Simple, Sliced, Filled };

// A sprite, or a plain rectangle without one.
class Image : public Graphic {
 public:
  const Sprite* GetSprite() const { return sprite_.Get(); }
  void SetSprite(const Sprite* sprite);
  void SetSprite(const std::string& address);  // loads it; a missing one leaves a plain rectangle and an error
  void SetNativeSize();                        // the node takes the sprite's size
  bool KeepAspect() const { return keepAspect_; }
  void SetKeepAspect(bool keep) { keepAspect_ = keep; }
  float FillAmount() const { return fillAmount_; }
  void SetFillAmount(float amount);  // 0 to 1
  void SetFillFrom(FillFrom from) { fillFrom_ = from; }
  bool FlatWhite() const { return flatWhite_; }
  void SetFlatWhite(bool flat) { flatWhite_ = flat; }  // the sprite's shape in the image's colour
  void SetShapeOnly(bool shape) { shapeOnly_ = shape; }  // only the sprite's visible parts take the pointer

  void Draw(Painter& painter, const Transform2D& toCanvas, float alpha) override;
  bool TakesPointer(Vec2 local) const override;
  Vec2 PreferredSize() const override;
  void Describe(Fields& fields) override;

 private:
  Rect DrawnRect() const;
  AssetRef<Sprite> sprite_;
  const Sprite* given_ = nullptr;  // set from code, wins over the reference
  float fillAmount_ = 1;
  FillFrom fillFrom_ = FillFrom::Left;
  bool keepAspect_ = false, flatWhite_ = false, shapeOnly_ = false;
};

// A picture that changes: a video's. Without one nothing is drawn.
class RawImage : public Graphic {
 public:
  const std::shared_ptr<Texture>& GetTexture() const { return texture_; }
  void SetTexture(std::shared_ptr<Texture> texture) { texture_ = std::move(texture); }
  void SetPart(Rect part) { part_ = part; }  // (0, 0, 1, 1) is the whole picture
  void Draw(Painter& painter, const Transform2D& toCanvas, float alpha) override;
  void OnDestroy() override { texture_ = nullptr; }

 private:
  std::shared_ptr<Texture> texture_;
  Rect part_{0, 0, 1, 1};
};

// Coloured or textured triangles made by a derived class, rebuilt on request.
class CustomGraphic : public Graphic {
 public:
  void Rebuild() { dirty_ = true; }  // before the next drawing
  void Draw(Painter& painter, const Transform2D& toCanvas, float alpha) override;

 protected:
  virtual void BuildMesh() = 0;  // with the functions below, in the node's local space
  void AddQuad(Vec2 a, Vec2 b, Vec2 c, Vec2 d, Color color);  // corners in turn
  void AddTriangle(const MeshVertex& a, const MeshVertex& b, const MeshVertex& c);
  void SetMeshTexture(std::shared_ptr<Texture> texture) { texture_ = std::move(texture); }

 private:
  std::vector<MeshVertex> vertices_, shown_;
  std::vector<uint16_t> indices_;
  std::shared_ptr<Texture> texture_;
  bool dirty_ = true;
};

// Cuts what lies below its node to the node's rectangle, or to the shape of the Image beside it, for the eye and for taps.
class Mask : public Component {
 public:
  bool ByShape() const { return byShape_; }
  void SetByShape(bool byShape) { byShape_ = byShape; }
  bool ShowGraphic() const { return showGraphic_; }  // whether the Image itself is drawn too
  void Describe(Fields& fields) override;

 private:
  bool byShape_ = false, showGraphic_ = true;
};

// Plain and rich text: <color=#RRGGBB>, <b>, <s>, <size=N>, line breaks.
class Text : public Graphic {
 public:
  const std::string& GetText() const { return text_; }
  void SetText(std::string text);
  const TextStyle& Style() const { return style_; }
  void SetStyle(const TextStyle& style);
  void SetFontSize(float size);
  void SetOutline(Color color, float width);
  float PreferredWidth() const;
  float PreferredHeight() const;  // at the present width
  int CharacterCount() const;
  void SetVisibleCharacters(int count);  // a typewriter; -1: all
  int VisibleCharacters() const { return visible_; }
  const TextLayout& Layout() const;  // set for the present rectangle

  void Draw(Painter& painter, const Transform2D& toCanvas, float alpha) override;
  Vec2 PreferredSize() const override;
  void Describe(Fields& fields) override;

 private:
  std::string text_;
  TextStyle style_;
  int visible_ = -1;
  mutable TextLayout layout_;
};

}  // namespace sixfold
