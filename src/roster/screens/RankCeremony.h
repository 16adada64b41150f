// The layer that covers the rank panel after a rank-up or a dose of chaos essence. It changes no game state, and takes
// every touch for as long as it shows.
#pragma once
#include <array>
#include <string>
#include <vector>

#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"

namespace sixfold {

class RankCeremony : public Component {
 public:
  struct Standing {
    int rank = 0;
    std::array<int, 6> aptitudes{};  // effective ones, in the order of kPrimaryKeys
  };
  struct Subject {
    std::string name;
    const Sprite* portrait = nullptr;
    Vec2 startPosition;  // where the panel shows the portrait, and how large
    float startScale = 1;
    Standing before, after;  // of equal rank after essence
  };

  Routine Play(Subject newSubject);  // until the tap that dismisses the result
  Routine PlayOutro();               // back to the panel
  void Describe(Fields& fields) override;

 protected:
  void OnDestroy() override;

 private:
  void SetupCeremonyLayer();
  Routine PlaySkippablePart();
  Routine PlayPreRankAnim();
  void ApplyPreRankFinalState();
  Routine PlayRankAnim();
  Routine PlayEssenceEnding();
  void ShowAttribute(size_t line, int value, bool improved);
  void ShowName(float scale);
  void ShowSuccessText(std::string text);
  void HideTexts();
  void Flash();
  void Burst();
  bool Improved(size_t line) const { return subject.after.aptitudes[line] > subject.before.aptitudes[line]; }
  Tween Skippable(Tween tween) { return countingTweens.emplace_back(std::move(tween)); }

  Ref<Image> imgBlackout, imgCeremonyPortrait, imgCeremonyFlash;
  Ref<CanvasGroup> aura;  // the light behind the portrait
  Ref<Node> rays, seal;
  Ref<Image> imgShockwave;
  std::vector<Ref<Image>> sparks;
  std::vector<Ref<Text>> ceremonyAttrTexts;
  Ref<Node> nameRoot;
  Ref<Text> txtCeremonyName, txtCeremonyRank, txtCeremonySuccess;
  Ref<CanvasGroup> success;  // the closing line on its ribbon
  float blackoutAlpha = 0.93f, attrRollDuration = 0.5f, attrStep = 0.3f;
  Vec2 ceremonyPortraitPos{0, 260};
  float ceremonyPortraitScale = 0.96f;

  Subject subject;
  std::vector<Tween> countingTweens;  // a skip kills them
  bool charging = false;
};

}  // namespace sixfold
