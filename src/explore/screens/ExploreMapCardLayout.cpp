/*
 * Builds the rows of cards ahead of the party and animates them. Render makes all cards anew from
 * the run's data; GetDepthLayout gives the place for a row and column, and both Render and
 * PlayStepForward use it, so a finished step ends where the next Render puts the same tiles. A
 * step moves the nodes but leaves their records in `cards` unchanged, so a Render has to follow
 * it. The trigger card and the reward's chest live outside `cards` and are cleaned up by their own
 * methods.
 */
#include "explore/screens/ExploreMapCardLayout.h"

#include "engine/assets/Template.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"
#include "explore/ExploreData.h"
#include "explore/screens/CelMapCard.h"
#include "explore/screens/RewardChest.h"
#include "shell/UIManager.h"

namespace sixfold {

void ExploreMapCardLayout::Describe(Fields& fields) {
  fields("baseCardSize", baseCardSize)("depthScaleFactor", depthScaleFactor)("firstRowY", firstRowY);
  fields("baseRowSpacingY", baseRowSpacingY)("baseCardSpacingX", baseCardSpacingX);
  fields("firstRowCards", firstRowCards)("maxRowCards", maxRowCards);
  fields("previewDepth", previewDepth)("fogDepth", fogDepth);
  fields("limitedFirstRowCards", limitedFirstRowCards)("limitedPreviewDepth", limitedPreviewDepth);
  fields("stepDuration", stepDuration);
}

// --- The cards

// The farthest row first: nearer ones lie over it.
void ExploreMapCardLayout::Render(ExploreData& exploreData) {
  for (const Card& card : cards) Destroy(card.node.Get());
  cards.clear();
  // Rows past the map's end are not asked for: with height 10 and the party at y = 7, two are
  // left, so only rows 2 and 1 are made. On the last row there are none.
  const int rowsLeft = exploreData.GetMap().height - 1 - exploreData.GetPlayerPos().y;
  for (int depth = std::min(previewDepth + fogDepth, rowsLeft); depth > 0; --depth) AddRow(exploreData, depth);
}

void ExploreMapCardLayout::AddRow(ExploreData& exploreData, int depth) {
  const GridPos party = exploreData.GetPlayerPos();
  // Columns to either side. Rows widen by one on each side up to the maximum: with 3 cards in the
  // first row and at most 5, row 1 reaches 1 aside and row 2 reaches 2. With the defaults of 5 and
  // 5 it is 2 throughout.
  const int aside = std::min(depth + (firstRowCards - 1) / 2 - 1, (maxRowCards - 1) / 2);
  const bool limited = exploreData.IsVisionLimited();
  const auto cardAt = [&](int offset, int row) {
    const ExploreTileData* tile = exploreData.GetTileData(party.x + offset, party.y + row);
    return tile && tile->type != ExploreTileType::Empty ? tile : nullptr;
  };
  // Stays empty for the first row, which nothing covers, so its captions keep their place.
  std::set<int> nearerRow;
  for (int offset = -aside; offset <= aside; ++offset)
    if (depth > 1 && cardAt(offset, depth - 1)) nearerRow.insert(offset);
  for (int offset = -aside; offset <= aside; ++offset) {
    const ExploreTileData* tile = cardAt(offset, depth);
    if (!tile) continue;
    // Fog covers rows beyond the vision and, under limited vision, the outer columns too. With the
    // defaults only the middle three cards of row 1 then lie face up.
    const bool isFog =
        depth > GetExploreVision(exploreData).rows || (limited && std::abs(offset) > (limitedFirstRowCards - 1) / 2);
    Node* node = AddCard(*tile, isFog, Format("Card_D{0}_{1}", depth, offset));
    const Place place = GetDepthLayout(depth, offset);
    node->SetAnchoredPosition(place.position);
    node->SetScale(place.scale);
    HideCaption(*node->Get<CelMapCard>(), offset, nearerRow);
    cards.push_back({node, depth, offset});
  }
}

// The rows grow towards the viewer, so the gaps of the nearer one lie before the sides of the cards behind it. A
// caption there would show in pieces: it goes where one card covers it whole.
void ExploreMapCardLayout::HideCaption(CelMapCard& card, int offset, const std::set<int>& nearerRow) const {
  constexpr float kRim = 16, kLeast = 100;
  // Works in the units of the farther card. A nearer row is larger by 1 / depthScaleFactor, so its
  // edges are divided by that factor. With the defaults, for offset 1 the nearer card at 1 covers
  // from 200 / 0.78 - 380 = -124 to the right edge at 180: the caption goes to x = 28 with a width
  // of about 272.
  const float centre = baseCardSpacingX * float(offset), half = baseCardSize.x / 2;
  float bestLeft = 0, bestRight = 0;
  for (const int nearer : nearerRow) {
    const float middle = baseCardSpacingX * float(nearer);
    const float left = std::max(-half, (middle - half) / depthScaleFactor - centre);
    const float right = std::min(half, (middle + half) / depthScaleFactor - centre);
    // Strips of 100 or less are ignored, and among equal ones the first wins. If none qualifies,
    // the caption stays where the prefab has it.
    if (right - left > std::max(kLeast, bestRight - bestLeft)) bestLeft = left, bestRight = right;
  }
  if (bestRight > bestLeft) card.PlaceCaption((bestLeft + bestRight) / 2, bestRight - bestLeft - 2 * kRim);
}

Node* ExploreMapCardLayout::AddCard(const ExploreTileData& tileData, bool isFog, std::string name) {
  auto* card = static_cast<CelMapCard*>(UIManager::AddNow("CelMapCard", &GetNode()));
  Node* node = &card->GetNode();
  node->name = std::move(name);
  node->SetSize(baseCardSize);
  card->SetTile(&tileData, isFog);
  return node;
}

ExploreMapCardLayout::Vision ExploreMapCardLayout::GetExploreVision(const ExploreData& exploreData) const {
  if (exploreData.IsVisionLimited()) return {limitedFirstRowCards, limitedPreviewDepth};
  return {firstRowCards, previewDepth};
}

// --- The perspective

float ExploreMapCardLayout::GetDepthScale(int depth) const { return std::pow(depthScaleFactor, float(depth - 1)); }

// Each gap shrinks with the scale of the row before it: with the defaults rows 1, 2 and 3 lie at
// 0, 230 and 409.4. Row 0 follows the same rule backwards, at -230 / 0.78, about -295.
float ExploreMapCardLayout::GetDepthY(int depth) const {
  if (depth <= 0) return firstRowY - baseRowSpacingY / depthScaleFactor;
  float y = firstRowY;
  for (int row = 1; row < depth; ++row) y += baseRowSpacingY * GetDepthScale(row);
  return y;
}

ExploreMapCardLayout::Place ExploreMapCardLayout::GetDepthLayout(int depth, int offset) const {
  const float scale = GetDepthScale(depth);
  return {{scale * baseCardSpacingX * float(offset), GetDepthY(depth)}, scale};
}

// --- What moves

Task<> ExploreMapCardLayout::PlayStepForward(int xOffset) {
  if (cards.empty()) co_return;
  Sequence step;
  for (const Card& card : cards) {
    Node* node = card.node.Get();
    // A step to the side shifts the columns the other way: after xOffset 1, the card at offset 1
    // ends in the party's column.
    const Place nearer = GetDepthLayout(card.depth - 1, card.offset - xOffset);
    step.Insert(0, Tweens::Move(node, nearer.position, stepDuration).SetEase(Ease::InQuad));
    step.Insert(0, Tweens::ScaleTo(node, nearer.scale, stepDuration).SetEase(Ease::InQuad));
    // Row 2 becomes the first row, with nothing before it, so its caption slides back to the
    // middle.
    if (card.depth == 2) step.Insert(0, Tweens::MoveX(node->Get<CelMapCard>()->Caption(), 0, stepDuration));
    if (card.depth > 1) continue;  // the others are walked over
    step.Insert(0, Tweens::Alpha(node->GetOrAdd<CanvasGroup>(), 0, stepDuration).SetEase(Ease::Linear));
  }
  co_await step;
}

// The tile is taken by value because the coroutine outlives the call and must not depend on the
// caller's tile.
Task<> ExploreMapCardLayout::PlayTileTriggerFeedback(ExploreTileData tileData, bool deniedShake) {
  const Ref<Node> card = AddCard(tileData, false, "Trigger");
  card->SetAnchoredPosition({0, firstRowY});
  card->SetScale(0.72f);
  CanvasGroup* group = card->GetOrAdd<CanvasGroup>();
  group->SetAlpha(0);
  Sequence feedback;
  feedback.Append(Tweens::Alpha(group, 1, 0.08f));
  feedback.Join(Tweens::ScaleTo(card.Get(), 1.04f, 0.18f).SetEase(Ease::OutBack));
  feedback.Append(Tweens::ScaleTo(card.Get(), 0.96f, 0.1f).SetEase(Ease::InOutQuad));
  if (deniedShake)
    feedback.Append(Tweens::ShakePosition(card.Get(), 0.32f, {24, 0}, 18, 0));
  else
    feedback.AppendInterval(0.12f);
  feedback.Append(Tweens::Alpha(group, 0, 0.16f));
  co_await feedback;
  // This card is not in `cards`, so Render would not remove it.
  Destroy(card.Get());
}

// --- The reward's chest

Task<> ExploreMapCardLayout::PlayRewardOpenSequence(Ref<Node> overlayParent, const Sprite* rewardIcon) {
  // Only one chest is held at a time; an earlier one goes at once.
  CleanupRewardOverlay();
  static constexpr const char* kOverlay = "Assets/Prefabs/Explore/RewardOverlay.prefab";
  Node* overlay = Instantiate(Assets::Load<Template>(kOverlay), overlayParent ? overlayParent.Get() : &GetNode());
  rewardChest = overlay->Get<RewardChest>();
  co_await rewardChest->Play(GetNode().WorldTransform().Apply({0, GetDepthY(0)}), rewardIcon);
}

void ExploreMapCardLayout::FadeOutRewardOverlay(float duration) {
  // Gives up the reference before fading, so a later cleanup or a new chest does not cut the fade
  // short.
  if (rewardChest) std::exchange(rewardChest, {})->FadeOut(duration);
}

void ExploreMapCardLayout::CleanupRewardOverlay() {
  if (rewardChest) Destroy(&std::exchange(rewardChest, {})->GetNode());
}

}  // namespace sixfold
