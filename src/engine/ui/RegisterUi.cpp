/*
 * Registers the UI component classes in one call, from images and canvases to layouts and
 * controls; a new class needs its name in these lists.
 */
#include "engine/ui/RegisterUi.h"

#include "engine/ui/Controls.h"
#include "engine/ui/Layout.h"
#include "engine/ui/SpriteRenderer.h"

namespace sixfold {

void RegisterUiClasses() {
  RegisterClasses<Image, RawImage, Mask, Text, SpriteRenderer>();
  RegisterClasses<Canvas, CanvasGroup>();
  RegisterClasses<HorizontalLayout, VerticalLayout, GridLayout, ContentSizeFitter, LayoutElement>();
  RegisterClasses<Button, Slider, ScrollView, InputField, ReadFirst>();
}

}  // namespace sixfold
