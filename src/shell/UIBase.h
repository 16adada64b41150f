// The base of every screen element: panels (Pnl…), dialogs (Rec…), tooltips (Tip…) and list cells (Cel…).
#pragma once
#include <functional>
#include <string>

#include "engine/core/Signal.h"
#include "engine/core/World.h"

namespace sixfold {

class Button;

class UIBase : public Component {
 public:
  Signal<> Closed;  // once, when the element is destroyed

  const std::string& UIName() const { return uiName_; }
  void SetUIName(std::string uiName) { uiName_ = std::move(uiName); }
  void SetParentUI(UIBase* parentUI) { parentUI_ = parentUI; }
  template <class T> T* GetParentUI() const { return dynamic_cast<T*>(parentUI_.Get()); }
  void SetUIPos(Vec2 uiPos) { GetNode().SetAnchoredPosition(uiPos); }
  virtual void ShowSwitch(bool flag) { SetActive(flag); }
  void Close();

  // Runs BindComponents once. Elements made by UIManager are bound before anybody gets them.
  void EnsureBound();
  static void PlayClickSound();

 protected:
  virtual void BindComponents() {}  // for children that code makes; templates bind what Describe lists
  virtual void BeforeDestroy() {}   // stops tweens, videos and subscriptions
  // The button's only listener from now on: click sound, then the action.
  void Bind(Button* button, std::function<void()> action = nullptr);
  void OnDestroy() final;

 private:
  std::string uiName_;
  Ref<UIBase> parentUI_;
  bool bound = false;
};

}  // namespace sixfold
