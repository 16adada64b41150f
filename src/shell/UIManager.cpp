/*
 * Opens panels and cells from the templates that their configuration names, and looks after what
 * lies over them: the loading screen, black fades, the picture held during a scene switch, and the
 * toast. A panel is spawned under the canvas of its layer and listed in pnlList until RemoveUI
 * destroys it. Later children of a canvas lie on top, so what must stay in front is moved to last
 * again. The manager can be gone when the game ends, so the routines that wait for a condition ask
 * Instance() again each frame.
 */
#include "shell/UIManager.h"

#include <ranges>

#include "battle_ui/BuffIconController.h"
#include "battle_ui/EnemyHpBarController.h"
#include "battle_ui/FloatingTextController.h"
#include "data/ConfigManager.h"
#include "data/configs/UIConfig.h"
#include "engine/Engine.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Layout.h"
#include "shell/AudioManager.h"
#include "shell/ResourceManager.h"
#include "shell/ui/LoadingUI.h"
#include "shell/ui/PanelEffects.h"
#include "town/GuideManager.h"
#include "town/screens/PnlDialogue.h"

namespace sixfold {
namespace {

// The toast's text fades together with the plate behind it.
Node* ToastOf(Text* text) {
  if (!text) return nullptr;
  CanvasGroup* group = text->GetNode().GetAbove<CanvasGroup>();
  return group ? &group->GetNode() : &text->GetNode();
}

}  // namespace

void UIManager::Describe(Fields& fields) {
  fields("mainCanvas", mainCanvas)("normalCanvas", normalCanvas)("topCanvas", topCanvas);
  fields("imgLoading", imgLoading)("txtTellMe", txtTellMe)("tellMeDuration", tellMeDuration);
  fields("tellMeBattleY", tellMeBattleY)("critFontScale", critFontScale);
}

void UIManager::OnAwake() {
  canvasDict = {{CanvasEnum::Main, mainCanvas}, {CanvasEnum::Normal, normalCanvas}, {CanvasEnum::Top, topCanvas}};
  pnlList.clear();
  // The toast's height in the template is kept here, because PlaceToast overwrites it on the node
  // later.
  if (const Node* toast = ToastOf(txtTellMe.Get())) tellMeY = toast->AnchoredPosition().y;
  if (topCanvas) floatingTextController = topCanvas->GetBelow<FloatingTextController>();
  if (!mainCanvas) return;
  buffIconController = mainCanvas->GetBelow<BuffIconController>();
  enemyHpBarController = mainCanvas->GetBelow<EnemyHpBarController>();
}

void UIManager::BeforeDestroy() {
  pnlList.clear();
  tellMeSequence.Kill();
  if (buffIconController) buffIconController->ClearAll();
}

Node* UIManager::CanvasOf(CanvasEnum layer) {
  UIManager* manager = Instance();
  return manager ? manager->canvasDict[layer].Get() : nullptr;
}

// --- Panels and cells

namespace {

// Shared by panels and cells. The name is set before the binding, so BindComponents can already
// read it.
UIBase* Spawn(const UIConfig& config, Node* parent, UIManager::Finder find) {
  Node* made = ResourceManager::Spawn(config.PrefabPath);
  UIBase* ui = find(*made);
  if (!ui) {
    // The copy was made before the check, so it has to go, or it would stay in the scene without
    // an owner.
    Destroy(made);
    throw std::runtime_error(Format("{0}: {1} has no such component", config.UIName, config.PrefabPath));
  }
  made->SetParent(parent);
  ui->SetUIName(config.UIName);
  ui->EnsureBound();
  return ui;
}

// While it is up, the loading screen covers every dialog and tip, also those that open meanwhile. Toasts stay above it.
void RaiseLoadingScreen(Node* toast) {
  LoadingUI* loading = UIManager::GetLoadingUI();
  if (!loading || !loading->ActiveInTree()) return;
  loading->GetNode().MoveToLast();
  if (toast) toast->MoveToLast();
}

const Image* VeilOf(const Node& panel) {
  const Node* node = panel.Find("Veil");
  return node && node->ActiveInTree() ? node->Get<Image>() : nullptr;
}

void LeaveVeilOf(const Node& panel) {
  const Image* veil = VeilOf(panel);
  if (!veil) return;
  const CanvasGroup* group = panel.Get<CanvasGroup>();
  // The veil is left as dark as it looked: its own alpha times that of the panel's group. A veil
  // of 0.6 in a group at 0.5 leaves 0.3.
  effects::LeaveVeil(panel, veil->GetColor().WithAlpha(veil->Alpha() * (group ? group->Alpha() : 1)));
}

// A panel that doesn't fade in is dark at once. With what the last one has left, the page would blink.
void TakeLeftVeils(const Node& panel) {
  // A panel with a CanvasGroup counts as one that fades in, so it keeps the left veils behind it.
  if (!VeilOf(panel) || panel.Get<CanvasGroup>()) return;
  // The loop walks a copy of the children, since destroying nodes may change the list itself.
  for (const CanvasEnum layer : {CanvasEnum::Normal, CanvasEnum::Top})
    for (Node* node : std::vector(UIManager::CanvasOf(layer)->Children()))
      if (node->name == "LeftVeil") Destroy(node);
}

// The panel on top may have a node "ToastPlace", at the height where a toast covers nothing.
void PlaceToast(Node* toast, float battleY, float y) {
  if (!toast) return;
  // The panel's own place goes before the battle height, and that before the usual height passed
  // in as y.
  if (const Node* place = UIManager::FindInTopPanel("ToastPlace"))
    y = place->AnchoredPosition().y;
  else if (World::Get().ActiveScene() == "Battle")
    y = battleY;
  toast->SetAnchoredPosition({0, y});
}

// A toast is as wide as its text; a text that is wider than the screen wraps.
void FitToast(Text& text) {
  constexpr float kWidest = 1000;
  const bool wraps = text.PreferredWidth() > kWidest;
  TextStyle style = text.Style();
  style.wrap = wraps;
  text.SetStyle(style);
  // A text 1200 wide is held at 1000 and wraps; one 400 wide gets -1, which leaves the width to
  // the text.
  text.GetNode().GetOrAdd<LayoutElement>()->preferredSize.x = wraps ? kWidest : -1;
  text.GetNode().MarkLayout();
}

}  // namespace

UIBase* UIManager::OpenNow(const std::string& uiName, Finder find) {
  UIManager* manager = Instance();
  // Callers get a panel or an exception, never null.
  if (!manager) throw std::runtime_error(uiName + ": the game is ending");
  const UIConfig& config = ConfigManager::GetUIConfig(uiName);
  UIBase* panel = Spawn(config, CanvasOf(config.CanvasType), find);
  manager->pnlList.push_back(panel);
  TakeLeftVeils(panel->GetNode());
  // This has to follow the spawning: the new panel may now be the top one, and its "ToastPlace"
  // then decides the height.
  manager->MoveToast();
  RaiseLoadingScreen(ToastOf(manager->txtTellMe.Get()));
  if (const AudioClip* music = AudioManager::GetUIBgm(uiName)) {
    // The token goes into the Closed listener, so the end of this panel pops the music that it
    // pushed, also when it is destroyed without RemoveUI.
    const auto push = AudioManager::PushUIBgm(music);
    panel->Closed.Add([push] { AudioManager::PopUIBgm(push); });
  }
  GuideManager::TryTriggerAfterGuide(GuideEventType::PanelOpened, uiName);
  return panel;
}

// Cells don't enter pnlList, so FetchOpen and IsOpeningUI don't see them; whoever owns the parent
// node looks after them.
UIBase* UIManager::AddNow(const std::string& uiName, Node* parent, UIBase* parentUI, Finder find) {
  UIBase* cell = Spawn(ConfigManager::GetUIConfig(uiName), parent, find);
  if (parentUI) cell->SetParentUI(parentUI);
  return cell;
}

UIBase* UIManager::FetchOpen(const std::string& uiName) {
  UIManager* manager = Instance();
  if (!manager) return nullptr;
  // The list is in the order of opening, so of two panels with the same name the older one is
  // returned.
  for (const Ref<UIBase>& ref : manager->pnlList)
    if (UIBase* panel = ref.Get(); panel && panel->UIName() == uiName) return panel;
  return nullptr;
}

const Node* UIManager::FindInTopPanel(std::string_view path) {
  const Node* canvas = CanvasOf(CanvasEnum::Normal);
  if (!canvas) return nullptr;
  // Goes from the front to the back and stops at the first live panel. If that one lacks the path,
  // the result is null; panels beneath it are not asked. Nodes without a UIBase, such as left
  // veils, are passed over.
  for (const Node* panel : std::views::reverse(canvas->Children()))
    if (panel->Active() && !panel->Destroyed() && panel->Get<UIBase>()) return panel->Find(path);
  return nullptr;
}

void UIManager::RemoveUI(UIBase* ui) {
  // Closing a panel twice does nothing the second time.
  if (!ui || ui->Destroyed()) return;
  UIManager* manager = Instance();
  if (manager) std::erase(manager->pnlList, Ref<UIBase>(ui));
  // The veil's colour and alpha are read from the panel, so this comes before it is destroyed.
  LeaveVeilOf(ui->GetNode());
  Destroy(&ui->GetNode());
  // The removed panel counts as destroyed by now, so the search for the top panel skips it and the
  // toast goes by the one beneath.
  if (manager) manager->MoveToast();
  GuideManager::TryTriggerAfterGuide(GuideEventType::PanelClosed, ui->UIName());
}

bool UIManager::IsOpeningUI() {
  UIManager* manager = Instance();
  if (!manager) return false;
  // A panel on the main canvas doesn't count as opened; only those on the other layers do.
  for (const Ref<UIBase>& panel : manager->pnlList)
    if (panel && panel->GetNode().Parent() != manager->mainCanvas.Get()) return true;
  return false;
}

void UIManager::SetUIInteractable(bool flag) {
  for (const CanvasEnum layer : {CanvasEnum::Main, CanvasEnum::Normal, CanvasEnum::Top})
    if (Node* node = CanvasOf(layer))
      if (Canvas* canvas = node->Get<Canvas>()) canvas->SetHitTests(flag);
}

// --- Scene switches

void UIManager::HoldPicture() {
  UIManager* manager = Instance();
  // A picture that is already held is kept, so a second switch doesn't replace it. Nothing is held
  // behind a visible loading screen, and that is why SwitchScene calls this before ShowLoading.
  if (!manager || !manager->topCanvas || manager->heldPicture || IsLoading()) return;
  std::shared_ptr<Texture> shown = Engine::Get().CopyShownPicture();
  if (!shown) return;
  Node* node = Node::Create("HeldPicture", manager->topCanvas.Get());
  node->Stretch();
  node->Add<RawImage>()->SetTexture(std::move(shown));
  manager->heldPicture = node;
}

void UIManager::ReleasePicture() {
  UIManager* manager = Instance();
  // The member is emptied in the same step, so that the next switch can hold a picture again.
  if (manager) Destroy(std::exchange(manager->heldPicture, {}).Get());
}

// --- Loading screen

LoadingUI* UIManager::GetLoadingUI() {
  UIManager* manager = Instance();
  return manager && manager->imgLoading ? manager->imgLoading->Get<LoadingUI>() : nullptr;
}

bool UIManager::IsLoading() {
  const LoadingUI* loading = GetLoadingUI();
  return loading && loading->ActiveInTree();
}

void UIManager::ShowLoading() {
  LoadingUI* loading = GetLoadingUI();
  if (!loading) return;
  // Activating a node that is already active would not start the screen over, so that case
  // restarts it explicitly.
  if (loading->GetNode().Active())
    loading->RestartLoading();
  else
    loading->SetActive(true);
  RaiseLoadingScreen(ToastOf(Instance()->txtTellMe.Get()));
}

Task<> UIManager::WaitLoadingCovered() {
  constexpr float kCovered = 0.98f;
  while (true) {
    UIManager* manager = Instance();
    const Image* image = manager ? manager->imgLoading.Get() : nullptr;
    // With no loading screen in view there is nothing to wait for, and the caller goes on at once.
    if (!image || !image->ActiveInTree() || image->Alpha() >= kCovered) co_return;
    co_await NextFrame();
  }
}

// --- Black fades

Image* UIManager::BlackFade() {
  // The image is made at first use and then kept, so later fades only bring it to the front.
  if (!imgBlackFade) {
    Node* node = Node::Create("ImgBlackFade", topCanvas.Get());
    node->Stretch();
    imgBlackFade = node->Add<Image>();
    imgBlackFade->SetColor(kBlack);
  }
  imgBlackFade->GetNode().MoveToLast();
  return imgBlackFade.Get();
}

Task<> UIManager::FadeToBlack(float duration) {
  UIManager* manager = Instance();
  if (!manager) co_return;
  Image* black = manager->BlackFade();
  // A fade that still runs would go on changing the alpha against the new one.
  Tweens::Kill(black);
  black->SetAlpha(0);
  black->SetActive(true);
  co_await Tweens::Alpha(black, 1, duration);
}

Task<> UIManager::FadeFromBlack(float duration) {
  UIManager* manager = Instance();
  // Without an earlier FadeToBlack there may be no image, and then there is nothing to lift. The
  // Ref shows after the wait whether the image still exists.
  const Ref<Image> black = manager ? manager->imgBlackFade : Ref<Image>();
  if (!black) co_return;
  black->GetNode().MoveToLast();
  Tweens::Kill(black.Get());
  // Tells a fade that ran to its end from one that was killed. Hiding the image after a kill would
  // also hide the newer fade's black.
  bool completed = false;
  co_await Tweens::Alpha(black.Get(), 0, duration).OnComplete([&completed] { completed = true; });
  if (completed && black) black->SetActive(false);  // a newer fade may have taken over
}

Task<> UIManager::FadeFromBlackWhen(bool (*ready)(), float duration) {
  // Asked each frame: if the manager or the image goes, the wait ends even though `ready` was
  // never true.
  const auto there = [] {
    const UIManager* manager = Instance();
    return manager && manager->imgBlackFade;
  };
  if (!there()) co_return;
  while (there() && !ready()) co_await NextFrame();
  co_await FadeFromBlack(duration);
}

// --- Messages

void UIManager::TellMe(std::string content) {
  UIManager* manager = Instance();
  Text* text = manager ? manager->txtTellMe.Get() : nullptr;
  if (!text) return;
  // The old sequence would otherwise fade and hide the plate while it shows the new text.
  manager->tellMeSequence.Kill();
  text->SetText(std::move(content));
  FitToast(*text);
  Node* plate = ToastOf(text);
  CanvasGroup* group = plate->Get<CanvasGroup>();
  // An earlier toast may have faded the text or the group to 0, so both are made opaque again.
  text->SetColor(kWhite);
  if (group) group->SetAlpha(1);
  // Set before MoveToast, which leaves the toast alone unless this matches the active scene.
  manager->tellMeScene = World::Get().ActiveScene();
  manager->MoveToast();
  plate->SetActive(true);
  plate->MoveToLast();
  const float duration = manager->tellMeDuration;
  // The duration counts twice: at 2 seconds the toast stands for 2 and then fades for 2. The group
  // is faded if there is one, so that the plate goes with its text.
  Tween fade = group ? Tweens::Alpha(group, 0, duration) : Tweens::Alpha(text, 0, duration);
  // The callback holds a Ref, since the plate may be destroyed before the fade is over.
  manager->tellMeSequence =
      Sequence().AppendInterval(duration).Append(fade.SetEase(Ease::OutFlash)).OnComplete([plate = Ref<Node>(plate)] {
        if (plate) plate->SetActive(false);
      });
}

// After panels have come or gone. A toast that outlives its scene stays where it is, or it would jump.
void UIManager::MoveToast() {
  if (tellMeScene == World::Get().ActiveScene()) PlaceToast(ToastOf(txtTellMe.Get()), tellMeBattleY, tellMeY);
}

// Waits until the current toast has finished instead of cutting it short as TellMe does. If the
// manager goes meanwhile, the wait ends and TellMe does nothing.
Task<> UIManager::TellMeNext(std::string content) {
  while (Instance() && Instance()->tellMeSequence.Active()) co_await NextFrame();
  TellMe(std::move(content));
}

Node* UIManager::ShowingToast() {
  const UIManager* manager = Instance();
  Node* toast = manager ? ToastOf(manager->txtTellMe.Get()) : nullptr;
  return toast && toast->Active() ? toast : nullptr;
}

Task<> UIManager::ShowCenterDialogue(const Sprite* portrait, std::vector<std::string> lines) {
  std::vector<DialogueLine> dialogue;
  for (const std::string& text : lines) {
    if (text.empty()) continue;
    DialogueLine line;
    line.text = text;
    line.mode = DialogueMode::Center;
    if (portrait) line.portrait = SpriteRef(portrait->address);
    dialogue.push_back(std::move(line));
  }
  // Empty texts were skipped above; if none is left, no panel opens.
  if (dialogue.empty()) co_return;
  const Ref<PnlDialogue> panel = co_await OpenPanel<PnlDialogue>();
  // The task lasts until the lines have played, so a caller can await the whole dialogue.
  co_await panel->PlayLines(std::move(dialogue));
}

}  // namespace sixfold
