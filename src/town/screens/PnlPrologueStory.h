// Plays the scenes of the prologue and the stories: full-screen pictures, videos and dialogue. A panel lives for one
// scene, and its caller closes it.
//
//   const Ref<PnlPrologueStory> story = co_await PnlPrologueStory::OpenBehindBlack();
//   co_await PnlPrologueStory::Play(story, &PnlPrologueStory::PlayLevel8);
//   if (story) story->Close();
//
//   PnlPrologueStory.cpp         opening, closing and the building blocks
//   PnlPrologueStory_scenes.cpp  the scenes
#pragma once
#include <string>
#include <vector>

#include "data/configs/DialogueConfig.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

class Image;
class VideoSurface;

class PnlPrologueStory : public UIBase {
 public:
  static Ref<PnlPrologueStory> TryOpen();  // null, with an error in the log, if it cannot be opened
  // Fades to black, opens the panel, and begins to fade back, also if it could not be opened.
  static Task<Ref<PnlPrologueStory>> OpenBehindBlack();
  // Completes when the scene has played, has failed or has lost its panel; without a panel, at once. False if it has
  // failed: then the error is logged, and the music that the scene stopped plays again.
  using Scene = Routine (PnlPrologueStory::*)();
  static Task<bool> Play(Ref<PnlPrologueStory> story, Scene scene);
  // Two ways to close it after a scene switch has begun.
  Task<> CloseUnderLoadingScreen();
  void FadeOutAfterTownReady();

  Routine PlayIntro();
  Routine PlayBossEnd();
  Routine PlayMonsterBossPre();
  Routine PlayFinale();
  Routine PlayAwakening();
  Routine PlayLevel8();
  Routine PlayLevel20Pre();
  Routine PlayLevel20Post();

  // Each plays in a new dialogue panel, and completes when that has closed. They need no story panel.
  static Task<> PlayDialogue(std::vector<DialogueLine> lines);
  static Task<> PlayDialogue(const DialogueConfig* config);

  void Describe(Fields& fields) override;

 private:
  struct VideoOptions {
    bool holdLastFrame = false;
    bool manageMusic = false;  // stops the music meanwhile
  };

  void ShowCovering(Image& layer, const std::string& spritePath);
  void ShowVenue(const std::string& spritePath);
  Routine FadeInSp(Ref<Image> layer, std::string spritePath);
  void ResetFlash(Color color);
  void PlayFlash(Color color, float duration);
  Routine PlayVideo(std::string videoPath, VideoOptions options);
  Routine WaitClick();
  Routine FadeOutAll();
  Routine FadeOutOverTown();
  Routine PlayToEnd(Scene scene, std::shared_ptr<bool> ended);

  Routine PlayKnightArrives(std::vector<DialogueLine> before, std::vector<DialogueLine> after);
  Routine PlayChapter(std::string venue, std::vector<DialogueLine> before, std::string video,
                      std::vector<DialogueLine> after);

  Ref<Image> imgVenue, imgSp, imgSp2, imgFlash;
  Ref<VideoSurface> rawVideo;
  Ref<Node> txtTapHint;
  float orangeFlashDuration = 0.6f, spFadeDuration = 1.5f, fadeOutDuration = 0.6f;
  float videoFadeDuration = 0.3f, videoPrepareTimeout = 6;
  float redFloodDuration = 2.5f, redHoldDuration = 0.8f;
  float awakeRevealDuration = 1.2f, sceneCutDuration = 0.5f;
};

}  // namespace sixfold
