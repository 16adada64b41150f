// Opens panels and cells by name, and serves the whole game with toasts, fades, tooltips and the battle's overlays.
#pragma once
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "data/Enums.h"
#include "engine/assets/Sprite.h"
#include "engine/core/ManagerSingleton.h"
#include "engine/tween/Tween.h"
#include "shell/GameManager.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

class BuffIconController;
class Character;
class CharacterAttributes;
class EnemyHpBarController;
class FloatingTextController;
class Image;
class LoadingUI;
class PnlSpCutin;
class Text;
class TipAttribute;
class TipItem;
class TipLoot;
class TipSkill;
class Buff;
enum class TipAlign : int;
struct LootEntry;

class UIManager : public ManagerSingleton<UIManager> {
 public:
  // --- Panels and cells. A new instance each time; the task fails when the name or its template is missing.
  //   const Ref<PnlSetting> panel = co_await UIManager::OpenPanel<PnlSetting>();  panel->Open();
  template <class T>
  static Task<Ref<T>> OpenPanel(std::string uiName = std::string(ClassName<T>())) {
    co_return Ref<T>(static_cast<T*>(OpenNow(uiName, Find<T>)));
  }
  template <class T>
  static Task<Ref<T>> AddCell(Ref<Node> parent, Ref<UIBase> parentUI = {},
                              std::string uiName = std::string(ClassName<T>())) {
    co_return Ref<T>(static_cast<T*>(AddNow(uiName, parent.Get(), parentUI.Get(), Find<T>)));
  }
  // Synchronous variants, for lists and rules. They throw on failure.
  using Finder = UIBase* (*)(const Node& made);
  static UIBase* OpenNow(const std::string& uiName, Finder find = Find<UIBase>);
  static UIBase* AddNow(const std::string& uiName, Node* parent, UIBase* parentUI = nullptr,
                        Finder find = Find<UIBase>);

  // The first open panel of that name, or none. Cells are never found.
  template <class T>
  static T* FetchPanel(const std::string& uiName = std::string(ClassName<T>())) {
    return dynamic_cast<T*>(FetchOpen(uiName));
  }
  static const Node* FindInTopPanel(std::string_view path);  // of those over the scene's own
  static void RemoveUI(UIBase* ui);
  static bool IsOpeningUI();
  static void SetUIInteractable(bool flag);

  // --- Scene switches. What the player sees stays on the screen, although panels close, until the loading screen
  // covers it or the new scene is there.
  static void HoldPicture();
  static void ReleasePicture();

  // --- Loading screen and black fades
  static void ShowLoading();
  static LoadingUI* GetLoadingUI();
  static bool IsLoading();  // the loading screen is up, or still fading out
  static Task<> WaitLoadingCovered();
  static Task<> FadeToBlack(float duration = 1);
  static Task<> FadeFromBlack(float duration = 1);
  template <class TScene>
  static void FadeFromBlackWhenSceneReady(float duration = 0.4f) {
    FadeFromBlackWhen(
        [] {
          const TScene* scene = GameManager::GetCurScene<TScene>();
          return scene && (scene->IsInitOver() || scene->InitFailed());
        },
        duration);
  }

  // --- Messages and tooltips
  static void TellMe(std::string content);        // a toast, in the place of the one that shows
  static Task<> TellMeNext(std::string content);  // waits until the toast that shows has gone
  static Node* ShowingToast();                    // its plate, or none
  static Task<> ShowCenterDialogue(const Sprite* portrait, std::vector<std::string> lines);
  static void ShowItemTip(const std::string& itemId, Node* anchor);
  static void ShowSkillTip(const std::string& skillId, Node* anchor, std::optional<TipAlign> align = {},
                           std::optional<Vec2> spacing = {});
  static void ShowAttributeTip(const CharacterAttributes* attributes, Node* anchor);
  static void ShowLootTip(const LootEntry& entry, Node* anchor);
  static void ShowTextTip(const std::string& richText, Node* anchor);
  static void HideItemTip();
  static void HideSkillTip();
  static void HideAttributeTip();
  static void HideLootTip();

  // --- The battle's overlays
  static void ShowFloatingText(Vec2 worldPosition, const std::string& content, Vec2 offset = {});
  static void ShowFloatingText(Vec2 worldPosition, const std::string& content, Color color, Vec2 offset = {});
  static void ShowDamageFloatingText(Vec2 worldPosition, int damage, ElementType element, bool isCrit,
                                     Vec2 offset = {});
  static void ShowCritFloatingText(Vec2 worldPosition, const std::string& content, Vec2 offset = {});
  static void ShowHealFloatingText(Vec2 worldPosition, const std::string& content, Vec2 offset = {},
                                   bool isCrit = false);
  static void ShowSpFloatingText(Vec2 worldPosition, const std::string& content, Vec2 offset = {});
  static void ShowStatusFloatingText(Vec2 worldPosition, const std::string& content, ElementType element,
                                     Vec2 offset = {});
  static void RefreshBuffIcons(Character* target, const std::vector<Ref<Buff>>& buffs);
  static void ClearBuffIcons(Character* target);
  static void ClearAllBuffIcons();
  static void ShowEnemyHpBar(Character* target);
  static void HideEnemyHpBar(Character* target);
  static void ClearAllEnemyHpBars();
  static void ClearFloatingTexts();
  static Vec2 GetFloatingAnchor(Character* target);
  static Routine PlaySpCutin(Ref<Character> owner, std::string skillName, std::string spSpritePath = {},
                             std::string spVideoPath = {});
  static Routine PlaySummonReveal(std::string displayName, std::string spritePath, std::string videoPath = {},
                                  std::function<void()> onSkipAll = nullptr);
  static void SkipCurrentCutin();

  static Node* CanvasOf(CanvasEnum layer);
  void Describe(Fields& fields) override;

 protected:
  void OnAwake() override;
  void BeforeDestroy() override;

 private:
  template <class T>
  static UIBase* Find(const Node& made) {
    return made.Get<T>();
  }
  static UIBase* FetchOpen(const std::string& uiName);
  template <class T>
  static T* Tip(Ref<T> UIManager::* kept);
  template <class T>
  static void HideTip(Ref<T> UIManager::* kept);
  static Task<> FadeFromBlackWhen(bool (*ready)(), float duration);
  Image* BlackFade();
  static PnlSpCutin* CutinPanel();
  void MoveToast();

  Ref<Node> mainCanvas, normalCanvas, topCanvas;
  Ref<Image> imgLoading;
  Ref<Text> txtTellMe;
  float tellMeDuration = 0.5f;
  float tellMeBattleY = 900;  // of a toast in a battle, where the party and the results' button lie in its usual place
  float tellMeY = 0;
  std::map<CanvasEnum, Ref<Node>> canvasDict;
  std::vector<Ref<UIBase>> pnlList;
  std::string tellMeScene;
  Tween tellMeSequence;
  float critFontScale = 1.5f;
  Ref<FloatingTextController> floatingTextController;
  Ref<BuffIconController> buffIconController;
  Ref<EnemyHpBarController> enemyHpBarController;
  Ref<PnlSpCutin> pnlSpCutin;
  Ref<TipItem> tipItem;
  Ref<TipSkill> tipSkill;
  Ref<TipAttribute> tipAttribute;
  Ref<TipLoot> tipLoot;
  Ref<Image> imgBlackFade;
  Ref<Node> heldPicture;
};

}  // namespace sixfold
