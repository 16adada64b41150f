#pragma once
#include <functional>
#include <vector>

#include "data/LootEntry.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

// Reveals rewards one after another: the next with a tap, or by itself. It closes itself after the last one.
//   const Ref<PnlItemGain> popup = co_await UIManager::OpenPanel<PnlItemGain>();
//   popup->Show({LootEntry::Gold(500)}, [this] { Refresh(); });
class PnlItemGain : public UIBase {
 public:
  // Opens a popup and completes after its last reward, or when it is closed early. An empty list opens nothing.
  static Task<> ShowAndWait(std::vector<LootEntry> list, bool autoAdvance = false);
  // Calls back once, even for an empty list, just before the popup closes.
  void Show(std::vector<LootEntry> list, std::function<void()> onComplete = nullptr, bool autoAdvance = false);
  void Advance();
  void Describe(Fields& fields) override;

 protected:
  void Awake() override;
  void BeforeDestroy() override;

 private:
  void ShowGlow();
  Task<> ShowCurrent();
  void ShowText(Text* text, std::string content, Vec2 restingPlace, float delay);
  Task<> ShowIcon(LootEntry entry, int token);
  Task<> ShowHead(LootEntry entry, int token);
  void HideHead();
  void PopIn(Node& node);
  Task<> AutoAdvance(int token);
  void CloseSelf();
  void Finish();

  Ref<CanvasGroup> group;
  Ref<Image> imgMask, imgGlow, imgIcon;
  Ref<Text> txtName, txtInfo;
  float fadeDuration = 0.25f;
  float glowRotateSpeed = 24;  // degrees per second
  float iconPopDuration = 0.35f;
  float nameRiseOffset = 40;
  float autoAdvanceInterval = 0.6f;
  std::vector<LootEntry> entries;
  int index = 0;
  std::function<void()> onComplete;
  bool closing = false;
  int showToken = 0;         // discards icons that load after their entry was left
  int autoAdvanceToken = 0;  // only the newest loop continues
  Vec2 nameBasePos, infoBasePos;
  Ref<Node> shadowGroup;  // in the icon's place for a character's head
  Ref<Image> imgShadowFrame, imgShadowHead;
};

}  // namespace sixfold
