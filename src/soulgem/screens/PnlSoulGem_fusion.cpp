// The fusion mode: six chosen gems, or as many groups of six as there are, become new gems.
#include <algorithm>

#include "data/PlayerData.h"
#include "engine/platform/Random.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"
#include "shell/screens/PnlItemGain.h"
#include "shell/ui/GuideTarget.h"
#include "shell/ui/PanelEffects.h"
#include "soulgem/screens/GemEffects.h"
#include "soulgem/screens/PnlFuseResult.h"
#include "soulgem/screens/PnlGemCleanup.h"
#include "soulgem/screens/PnlSoulGem.h"

namespace sixfold {
namespace {

// Runs the fusion mode along two paths: materials picked by click or by filling gather in
// fusion.materials for one fusion, while a batch plans its own groups from the owned gems. Changes
// to the selection are shown by RefreshFusionAll, which redraws the plate, the info text and the
// list together. In both routines the fusion itself happens first and the effects follow, so what
// the animation shows is already decided. PlayFuseFlash is their common end: it lifts the
// performing state that each routine set and redraws the emptied mode.
constexpr size_t kMaterialCount = SoulGemFuseSystem::kMaterialCount;
constexpr const char* kTooFewMaterials = "材料不足6颗，继续挑选或点击“一键填充”";
constexpr float kDotInterval = 0.08f;

// A gem well above the others is probably wasted.
bool HasStarOutlier(const SoulGemList& materials) {
  // Rounding up keeps an ordinary mix quiet: an AverageStar of 2.2 gives 3, so a 3★ gem raises no
  // warning but a 4★ gem does.
  const int expected = CeilToInt(SoulGemFuseSystem::Preview(materials).AverageStar);
  return std::ranges::any_of(materials, [&](const SoulGemPtr& gem) { return gem->StarCap > expected; });
}

// The format takes an element's name and its number.
std::string JoinElements(const std::vector<std::pair<ElementType, int>>& numbers, std::string_view format) {
  std::vector<std::string> parts;
  for (const auto& [element, number] : numbers)
    parts.push_back(Format(format, SoulGemSystem::GetElementDisplayName(element), number));
  return Join(parts, " ");
}

std::string DescribeOutcome(const FusePreview& preview) {
  // With a base of 3 and a chance of 25 the text reads 3★ 75% and 4★ 25%. A chance of zero or less
  // shows the base star alone.
  const int base = preview.BaseStar, up = preview.UpChancePercent;
  const std::string stars = up <= 0 ? Format("预计产出：{0}★（已达最高星级）", base)
                                    : Format("预计产出：{0}★ {1}%　{2}★ {3}%", base, 100 - up, base + 1, up);
  return stars + "\n元素：" + JoinElements(preview.ElementPercents, "{0}{1}%");
}

SoulGemList Flatten(const FusePlan& plan) {
  SoulGemList gems;
  for (const SoulGemList& group : plan) gems.insert(gems.end(), group.begin(), group.end());
  return gems;
}

// A batch mixes no stars, because nobody looks at each of its groups.
FusePlan PlanBatch(const SoulGemList& pool) {
  FusePlan plan;
  for (int star = 1; star <= kMaxStarCap; ++star) {
    // Each star starts again from a full copy of the pool, because the filter below removes the
    // gems of the other stars.
    SoulGemList gems = pool;
    std::erase_if(gems, [star](const SoulGemPtr& gem) { return gem->StarCap != star; });
    std::ranges::move(SoulGemFuseSystem::BuildBatchPlan(gems), std::back_inserter(plan));
  }
  // The integer division turns a limit in gems into whole groups, so a limit of 60 would allow 10.
  // Groups were added from one star upwards, so the cut removes those of the highest stars first.
  plan.resize(std::min(plan.size(), SoulGemFuseSystem::kMaxBatchMaterials / kMaterialCount));
  return plan;
}

}  // namespace

void PnlSoulGem::DescribeFusion(Fields& fields) {
  fields("fusionRoot", fusion.root)("imgFuseFlash", fusion.imgFlash)("txtFuseInfo", fusion.txtInfo);
  fields("btnFuseFill", fusion.btnFill)("btnFuseStart", fusion.btnStart)("txtFuseStart", fusion.txtStart);
  fields("btnFuseBatch", fusion.btnBatch)("btnFuseCleanup", fusion.btnCleanup);
  fields("maxFuseFlyEffects", fusion.maxFlyEffects)("fuseFlyDotSize", fusion.flyDotSize);
}

void PnlSoulGem::InitFusionUi() {
  // Filling takes a plain click because its handler checks performing and plays the click sound
  // itself. The three handlers bound with BindIdle below do neither, so keep that in mind before
  // changing how they are bound.
  fusion.btnFill->AddClick([this] { OnFuseFillClicked(); });
  GuideTarget::Bind(&fusion.btnFill->GetNode(), "GemBtnFuseFill");
  BindIdle(fusion.btnStart.Get(), [this] { OnFuseStartClicked(); });
  BindIdle(fusion.btnBatch.Get(), [this] { OnFuseBatchClicked(); });
  BindIdle(fusion.btnCleanup.Get(), [this] { OnFuseCleanupClicked(); });
}

void PnlSoulGem::SetFusionVisible(bool visible) {
  fusion.root->SetActive(visible);
  // Leaving the mode gives up the selection, so its gems are not still held as materials on the
  // next visit.
  if (!visible) fusion.materials.clear();
}

void PnlSoulGem::RefreshFusionAll() {
  hexView.SetSelected(-1);
  hexView.RefreshFusion(fusion.materials);
  RefreshFusionInfo();
  RefreshFusionList();
}

void PnlSoulGem::RefreshFusionInfo() {
  // The preview is asked for only with a full set of six; below that the hint takes its place.
  const bool full = fusion.materials.size() == kMaterialCount;
  const std::string below = full ? DescribeOutcome(SoulGemFuseSystem::Preview(fusion.materials)) : kTooFewMaterials;
  fusion.txtInfo->SetText(Format("已选 {0}/{1} 颗材料\n{2}", fusion.materials.size(), kMaterialCount, below));
  fusion.txtStart->SetColor(full ? kLitColor : GemChip::kOffColor);
  // The button is only dulled here, not made inactive, so a click can still reach
  // OnFuseStartClicked and get the message about missing materials.
  fusion.btnStart->SetDull(!full);
}

void PnlSoulGem::RefreshFusionList() {
  const int cap = SoulGemFuseSystem::GetMaterialStarCap();
  const auto refusal = [cap](const SoulGem& gem) {
    // The first reason that fits wins. The top star is tested before the progress cap, since a gem
    // of kMaxStarCap would otherwise be blamed on progress whenever the cap is lower. An empty
    // text means that nothing speaks against the gem.
    return gem.Locked ? "已锁定" : gem.StarCap == kMaxStarCap ? "最高星级" : gem.StarCap > cap ? "主线不足" : "";
  };
  const auto fill = [this, refusal](CelSoulGem& cell, const SoulGemPtr& gem) {
    FillMaterial(cell, gem, refusal, std::bind_front(&PnlSoulGem::OnFusionGemClicked, this));
  };
  // Chosen gems leave the list through IsSpare. Grouping by StarCap puts low stars first whatever
  // the sort direction, which only acts within a group.
  ShowList({.includes = std::bind_front(&PnlSoulGem::IsSpare, this), .groupOf = &SoulGem::StarCap, .fill = fill});
}

// --- Choosing materials

bool PnlSoulGem::IsSpare(const SoulGemPtr& gem) const {
  return !gem->IsEquipped() && std::ranges::find(fusion.materials, gem) == fusion.materials.end();
}

// Filling and batches heed the element buttons, but not the filter panel.
SoulGemList PnlSoulGem::GemsOfFilteredElements() const {
  // This is a copy, so the filter below leaves the player's own list untouched.
  SoulGemList gems = Player().soulGems;
  std::erase_if(gems, [this](const SoulGemPtr& gem) { return !list.elementFilter.Passes(gem->Element); });
  return gems;
}

void PnlSoulGem::OnFusionSlotClicked(int slot) {
  // A click on a slot without a material does nothing. The cast also turns a negative slot into a
  // huge number, which is refused here too.
  if (size_t(slot) >= fusion.materials.size()) return;
  // Later materials move up, so the plate has no gaps: removing slot 1 of four moves slots 2 and 3
  // to 1 and 2.
  fusion.materials.erase(fusion.materials.begin() + slot);
  RefreshFusionAll();
}

void PnlSoulGem::OnFusionGemClicked(const SoulGemPtr& gem) {
  if (performing) return;
  if (fusion.materials.size() >= kMaterialCount) return UIManager::TellMe("魂晶盘已满6颗，先移出材料再选择");
  if (const std::string error = SoulGemFuseSystem::GetMaterialError(gem.get()); !error.empty())
    return UIManager::TellMe(error);
  fusion.materials.push_back(gem);
  RefreshFusionAll();
}

// The lowest gems of the most frequent element first, then the lowest of the others, and upgraded ones last.
void PnlSoulGem::OnFuseFillClicked() {
  if (performing || fusion.materials.size() >= kMaterialCount) return;
  PlayClickSound();
  SoulGemList candidates = GemsOfFilteredElements();
  // GetMaterialError sees only the gem, so IsSpare has to keep out those already on the plate.
  // Together they stop filling from adding a gem that a click would refuse.
  std::erase_if(candidates, [this](const SoulGemPtr& gem) {
    return !IsSpare(gem) || !SoulGemFuseSystem::GetMaterialError(gem.get()).empty();
  });
  if (candidates.empty()) return;
  // Materials already chosen decide the element, so filling continues what the player began; an
  // empty plate lets the candidates decide. Either way the ranked list is not empty, which front()
  // needs.
  const ElementType wanted =
      SoulGemSystem::RankElements(fusion.materials.empty() ? candidates : fusion.materials).front().first;
  // False sorts before true, so an unimproved 3★ gem of the wanted element, (false, false, 3),
  // comes before a 1★ gem of another, (false, true, 1). Equal gems keep the order in which they
  // are owned.
  std::ranges::stable_sort(candidates, {}, [wanted](const SoulGemPtr& gem) {
    return std::tuple(SoulGemSystem::IsUpgraded(*gem), gem->Element != wanted, gem->StarCap);
  });
  // The check at the top keeps this subtraction from wrapping below zero. With four materials
  // chosen and ten candidates, two are taken.
  candidates.resize(std::min(candidates.size(), kMaterialCount - fusion.materials.size()));
  fusion.materials.insert(fusion.materials.end(), candidates.begin(), candidates.end());
  RefreshFusionAll();
}

// --- One fusion

void PnlSoulGem::OnFuseStartClicked() {
  if (fusion.materials.size() < kMaterialCount) return UIManager::TellMe(kTooFewMaterials);
  std::string warnings;
  if (const std::string upgraded = SoulGemSystem::NameUpgraded(fusion.materials); !upgraded.empty())
    warnings += "\n注意：其中含已强化过的魂晶，融合不会返还经验！\n" + upgraded;
  if (HasStarOutlier(fusion.materials)) warnings += "\n注意：材料中含明显高于产出预期星级的魂晶，可能“高打低”浪费！";
  // The materials are not copied here: DoFuseSingle reads fusion.materials when it runs, which
  // after a question is only once the player agrees.
  const auto fuse = [this] { Run(DoFuseSingle()); };
  if (warnings.empty()) return fuse();
  Ask("确定融合这6颗材料吗？" + warnings, fuse, RecCommon::Deed::Final);
}

Routine PnlSoulGem::DoFuseSingle() {
  const std::optional<FuseResult> result = SoulGemFuseSystem::Fuse(fusion.materials);
  // A refused fusion keeps the selection and returns before performing is set, so there is nothing
  // to undo.
  if (!result) {
    UIManager::TellMe("无效的魂晶");
    RefreshFusionAll();
    co_return;
  }
  SetPerforming(true);
  // Only the data is emptied now. The plate still shows the old gems while its slots punch, until
  // PlayFuseFlash redraws it.
  fusion.materials.clear();
  for (int slot = 0; slot < kSoulGemSlots; ++slot) effects::Punch(*hexView.GetSlotRoot(slot), 0.12f, 0.2f);
  co_await Seconds(0.25f);
  co_await PlayFuseFlash();
  PnlItemGain::ShowAndWait({LootEntry::SoulGem(result->Gem->UID)});
}

// The end of both kinds of fusion.
Routine PnlSoulGem::PlayFuseFlash() {
  hexView.RefreshFusion({});
  GemEffects::Flash(fusion.imgFlash.Get(), 0.85f, 0.5f);
  AudioManager::PlaySoulGemSound();
  co_await Seconds(0.4f);
  // This ends the state that DoFuseSingle and DoFuseBatch began. Without it, the clicks that check
  // performing would stay ignored.
  SetPerforming(false);
  RefreshFusionAll();
}

// --- A batch

void PnlSoulGem::OnFuseBatchClicked() {
  // The pool does not leave out gems already on the plate, so a batch may use them too. That is
  // why DoFuseBatch clears the selection.
  const FusePlan plan = PlanBatch(GemsOfFilteredElements());
  if (plan.empty()) return UIManager::TellMe("没有可用于批量融合的材料（至少凑够6颗同档次魂晶）");
  const SoulGemList gems = Flatten(plan);
  const std::string elements = JoinElements(SoulGemSystem::RankElements(gems), "{0}×{1}");
  Ask(
      Format("将消耗 {0} 颗魂晶（{2}），融合 {1} 炉。材料将永久销毁，确定吗？", gems.size(), plan.size(), elements),
      [this, plan] { Run(DoFuseBatch(plan)); }, RecCommon::Deed::Final);
}

// The plan is taken by value so that it lives in the coroutine's frame across the waits, long
// after the dialog's callback has gone.
Routine PnlSoulGem::DoFuseBatch(FusePlan plan) {
  SetPerforming(true);
  fusion.materials.clear();
  // These pointers keep the used gems at hand, since the fly-in still needs their elements and the
  // popup their number.
  const SoulGemList consumed = Flatten(plan);
  std::vector<std::string> producedUids;
  int upgraded = 0;
  for (const FuseResult& result : SoulGemFuseSystem::FuseBatch(plan)) {
    producedUids.push_back(result.Gem->UID);
    upgraded += result.StarUpgraded;
  }
  co_await PlayBatchFlyIn(consumed);
  co_await PlayFuseFlash();
  const Ref<PnlFuseResult> popup = co_await UIManager::OpenPanel<PnlFuseResult>();
  popup->Show(int(consumed.size()), producedUids, upgraded);
}

Routine PnlSoulGem::PlayBatchFlyIn(SoulGemList gems) {
  const OrderedMap<ElementType, int> elements = SoulGemSystem::CountElements(gems);
  // The dots take the elements in turn rather than by share: with three elements, five dots show
  // 0, 1, 2, 0, 1. A large batch is capped by maxFlyEffects.
  const int dots = std::min(fusion.maxFlyEffects, int(gems.size()));
  for (int i = 0; i < dots; ++i)
    SpawnBatchFlyDot(elements.At(size_t(i) % elements.Size()).first, kDotInterval * float(i));
  // The last dot starts one interval before the product and needs 0.2 + 0.55 seconds. With ten
  // dots it starts at 0.72 and arrives by 1.47, inside the wait of 1.6.
  co_await Seconds(float(dots) * kDotInterval + 0.8f);
}

// It starts somewhere on the list's diagonal.
void PnlSoulGem::SpawnBatchFlyDot(ElementType element, float delay) {
  const std::array<Vec2, 4> corners = list.scroll->Viewport()->WorldCorners();
  GemEffects::Fly(GetNode(), {.name = "FuseFlyDot",
                              .element = element,
                              .size = fusion.flyDotSize,
                              .from = Lerp(corners[0], corners[2], 0.1f + 0.8f * Random::Value()),
                              .to = hexRoot->WorldPosition(),
                              .delay = delay,
                              .popInDuration = 0.2f,
                              .flyDuration = 0.55f,
                              .endScale = 0.5f,
                              .onArrival = [] { AudioManager::PlaySoulGemSound(); }});
}

// --- Cleanup

Task<> PnlSoulGem::OnFuseCleanupClicked() {
  const Ref<PnlGemCleanup> cleanup = co_await UIManager::OpenPanel<PnlGemCleanup>();
  cleanup->CloseWith(this);
  cleanup->Show([this] {
    // The cleanup can remove gems that lie on the plate, so those whose UID is no longer owned are
    // dropped. This happens in any mode, but only the fusion mode needs redrawing.
    std::erase_if(fusion.materials, [](const SoulGemPtr& gem) { return !Player().GetSoulGemByUID(gem->UID); });
    if (mode == GemPanelMode::Fusion) RefreshFusionAll();
  });
}

}  // namespace sixfold
