// A finished level's result. Its stars light up one by one. During an idle run it continues automatically.
#pragma once
#include <functional>

#include "engine/tween/Tween.h"
#include "explore/LevelSettleResult.h"
#include "explore/screens/ResultPanel.h"

namespace sixfold {

class ResultCrest;

class PnlResult : public ResultPanel {
 public:
  // In the order in which they are shown.
  static std::vector<LootEntry> BuildRewardEntries(const LevelSettleResult& result);
  // Its confirm button runs the callback, or without one resets the party and returns to the town.
  void Play(LevelSettleResult result, std::function<Task<>()> onConfirm = nullptr);
  void OnBtnConfirmClick();
  void OnBtnIdleCountdownClick();  // ends the idle run
  void Describe(Fields& fields) override;

 private:
  void ShowStars();
  Routine PlayRoutine();
  Routine LightStars();
  Tween LightStar(int index);
  Node* WonStar(int index) const;
  Routine PlayIdleFlow();
  void StartNextRound();
  Task<> FinishIdleFlow();
  Task<> Leave();

  static constexpr Color kStarOnColor{1, 0.835f, 0.29f, 1}, kStarOffColor{0.47f, 0.47f, 0.47f, 1};

  std::vector<Ref<Text>> starLabels;
  Ref<Text> txtLevelUp, txtIdleCountdown;
  Ref<ResultCrest> crest;
  Ref<Node> bigStars;  // one child for each label
  Ref<Node> starRoot, idleCountdownRoot;
  float starAnimStartDelay = 0.25f, starAnimInterval = 0.35f, starPopScale = 1.4f;
  LevelSettleResult lastShownResult;
  std::function<Task<>()> confirmedCallback;
  std::vector<int> pendingNewlyStars;
  bool isIdle = false;
  RoutineRun flow;
};

}  // namespace sixfold
