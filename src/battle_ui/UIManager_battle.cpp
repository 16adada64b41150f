// The battle's overlays: forwarded to their controllers on the canvases.
#include "battle/Character.h"
#include "battle_ui/BuffIconController.h"
#include "battle_ui/EnemyHpBarController.h"
#include "battle_ui/FloatingTextController.h"
#include "battle_ui/PnlSpCutin.h"
#include "data/GameColors.h"
#include "engine/ui/SpriteRenderer.h"
#include "shell/UIManager.h"

namespace sixfold {
namespace {

constexpr float kRoomForTexts = 4.4f;  // world units

// The style of one floating text. Braced values fill the members in this order, so a lone color
// sets the outline, while `color` stays empty and is passed on that way.
struct Look {
  Color outline = kBlack;
  float scale = 1;
  std::optional<Color> color = {};
};

// Without a controller the text is dropped, so the callers below only have to check the stage.
void Show(const Ref<FloatingTextController>& controller, Vec2 at, const std::string& content, Vec2 offset,
          const Look& look) {
  if (controller) controller->ShowFloatingText(at, content, look.outline, offset, look.scale, look.color);
}

// None in a battle within one call: nobody watches it.
UIManager* Stage() { return Skill::TestModeSynchronous ? nullptr : UIManager::Instance(); }

}  // namespace

void UIManager::ShowFloatingText(Vec2 at, const std::string& content, Vec2 offset) {
  if (UIManager* m = Stage()) Show(m->floatingTextController, at, content, offset, {});
}
void UIManager::ShowFloatingText(Vec2 at, const std::string& content, Color color, Vec2 offset) {
  if (UIManager* m = Stage()) Show(m->floatingTextController, at, content, offset, {color});
}
void UIManager::ShowDamageFloatingText(Vec2 at, int damage, ElementType element, bool isCrit, Vec2 offset) {
  // A critical hit takes the critical style whatever its element, so the element's color is not
  // used. The stage check happens in the function called.
  if (isCrit) return ShowCritFloatingText(at, ToText(damage), offset);
  if (UIManager* m = Stage())
    Show(m->floatingTextController, at, ToText(damage), offset, {kBlack, 1, GameColors::ForElement(element)});
}
void UIManager::ShowCritFloatingText(Vec2 at, const std::string& content, Vec2 offset) {
  if (UIManager* m = Stage())
    Show(m->floatingTextController, at, content, offset, {kBlack, m->critFontScale, GameColors::Crit});
}
void UIManager::ShowHealFloatingText(Vec2 at, const std::string& content, Vec2 offset, bool isCrit) {
  // A critical heal grows by the same factor as critical damage but keeps the healing color.
  if (UIManager* m = Stage())
    Show(m->floatingTextController, at, content, offset, {kBlack, isCrit ? m->critFontScale : 1, GameColors::Heal});
}
void UIManager::ShowSpFloatingText(Vec2 at, const std::string& content, Vec2 offset) {
  if (UIManager* m = Stage()) Show(m->floatingTextController, at, content, offset, {kBlack, 1, GameColors::Sp});
}
void UIManager::ShowStatusFloatingText(Vec2 at, const std::string& content, ElementType element, Vec2 offset) {
  if (UIManager* m = Stage())
    Show(m->floatingTextController, at, content, offset, {kBlack, 1, GameColors::ForElement(element)});
}

void UIManager::RefreshBuffIcons(Character* target, const std::vector<Ref<Buff>>& buffs) {
  // The overlay calls from here on do nothing without a stage or without their controller, so
  // battle code can call them unconditionally.
  if (UIManager* m = Stage(); m && m->buffIconController) m->buffIconController->RefreshBuffIcons(target, buffs);
}
void UIManager::ClearBuffIcons(Character* target) {
  if (UIManager* m = Stage(); m && m->buffIconController) m->buffIconController->ClearBuffIcons(target);
}
void UIManager::ClearAllBuffIcons() {
  if (UIManager* m = Stage(); m && m->buffIconController) m->buffIconController->ClearAll();
}
void UIManager::ShowEnemyHpBar(Character* target) {
  if (UIManager* m = Stage(); m && m->enemyHpBarController) m->enemyHpBarController->ShowHpBar(target);
}
void UIManager::HideEnemyHpBar(Character* target) {
  if (UIManager* m = Stage(); m && m->enemyHpBarController) m->enemyHpBarController->HideHpBar(target);
}
void UIManager::ClearAllEnemyHpBars() {
  if (UIManager* m = Stage(); m && m->enemyHpBarController) m->enemyHpBarController->ClearAll();
}
void UIManager::ClearFloatingTexts() {
  if (UIManager* m = Stage(); m && m->floatingTextController) m->floatingTextController->Clear();
}

// An ally's card on the battle panel. On an enemy it is low enough for the texts to stay below the health bar.
Vec2 UIManager::GetFloatingAnchor(Character* target) {
  // Without a target, or in a battle nobody watches, the origin is returned and no sprite is
  // looked up.
  if (!target || Skill::TestModeSynchronous) return {};
  const Vec2 middle = target->GetEffectRenderContext().Position;
  const SpriteRenderer* sprite = target->GetSpriteRenderer();
  // With no sprite there is no body to measure, so the middle has to do.
  if (!sprite || !sprite->GetSprite()) return middle;
  const Rect body = sprite->Bounds();
  // Keeps the anchor at least kRoomForTexts below the top of the body, but not under its lower
  // edge. For a body from 0 to 6 with its middle at 3, the anchor is 6 - 4.4 = 1.6; for one from 0
  // to 4 the result would be -0.4, so it becomes 0.
  return {middle.x, std::max(body.y, std::min(middle.y, body.Top() - kRoomForTexts))};
}

// --- Cut-ins

Routine UIManager::PlaySpCutin(Ref<Character> owner, std::string skillName, std::string spSpritePath,
                               std::string spVideoPath) {
  // The caller waits until the presentation is over. Without a panel the routine ends at once, and
  // the battle goes on without the picture.
  const Ref<PnlSpCutin> panel = CutinPanel();
  if (panel)
    co_await Instance()->Run(panel->Play(owner, std::move(skillName), std::move(spSpritePath), std::move(spVideoPath)));
}

Routine UIManager::PlaySummonReveal(std::string displayName, std::string spritePath, std::string videoPath,
                                    std::function<void()> onSkipAll) {
  // Shares its panel with the skill cut-ins, and likewise ends at once if there is none; onSkipAll
  // is then not called.
  const Ref<PnlSpCutin> panel = CutinPanel();
  if (panel)
    co_await Instance()->Run(
        panel->PlayReveal(std::move(displayName), std::move(spritePath), std::move(videoPath), std::move(onSkipAll)));
}

PnlSpCutin* UIManager::CutinPanel() {
  UIManager* manager = Instance();
  if (!manager) return nullptr;
  // The first cut-in opens the panel and keeps a reference, which later ones reuse because the
  // panel is only hidden in between. If the reference has become empty, the panel is opened again.
  if (!manager->pnlSpCutin) manager->pnlSpCutin = static_cast<PnlSpCutin*>(OpenNow("PnlSpCutin", Find<PnlSpCutin>));
  return manager->pnlSpCutin.Get();
}

void UIManager::SkipCurrentCutin() {
  // Uses the stored reference instead of CutinPanel, so that a skip request doesn't open a panel.
  // It only raises a flag on the panel, which has to be consumed there.
  if (UIManager* m = Instance(); m && m->pnlSpCutin) m->pnlSpCutin->SkipCurrent();
}

}  // namespace sixfold
