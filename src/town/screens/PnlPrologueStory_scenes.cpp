// The scenes. Each reads like its timeline.
#include "engine/tween/Tween.h"
#include "engine/ui/Graphic.h"
#include "shell/MusicPause.h"
#include "town/LevelStories.h"
#include "town/PrologueScript.h"
#include "town/screens/PnlPrologueStory.h"

namespace sixfold {
namespace {

// Layers, from what the scenes do with them: the venue holds the place, imgSp and imgSp2 fade
// portraits in over it, and imgFlash carries plain colour for flashes, cuts and reveals.
constexpr char kBurningTown[] = "Assets/Sprites/Background/Bg_BurningTown.png";
constexpr char kTavern[] = "Assets/Sprites/Background/Bg_Tavern.png";
constexpr char kDeepForest[] = "Assets/Sprites/Background/Bg_DeepForest.png";
constexpr char kDeathForest[] = "Assets/Sprites/Background/Bg_DeathForest.png";
constexpr char kFairyFaceBlurred[] = "Assets/Sprites/Character/SP/SP_FairyFaceBlurred.png";
constexpr char kFairyFace[] = "Assets/Sprites/Character/SP/SP_FairyFace.png";
constexpr char kKnight[] = "Assets/Sprites/Character/SP/SP_SilverDragonKnight.png";
constexpr char kMaoFace[] = "Assets/Sprites/Character/SP/Sp_MaoFace.png";
constexpr char kMao[] = "Assets/Sprites/Character/SP/Sp_Mao.png";

constexpr char kBattleVideo[] = "Assets/Videos/UI/Prologue_Battle.mp4";
constexpr char kMaoVideo[] = "Assets/Videos/Character/SP/SP_Mao.mp4";
constexpr char kPhoenixVideo[] = "Assets/Videos/Story/Story_PhoneixWarrior.mp4";
constexpr char kSirenVideo[] = "Assets/Videos/Story/Story_SerpentSiren.mp4";
constexpr char kKnightVideo[] = "Assets/Videos/Story/Story_SilverDragonKnight.mp4";

// kClearRed has alpha 0, so setting it changes nothing on screen until PlayFinale raises the alpha
// to 1. kOrange starts opaque.
constexpr Color kOrange{1, 0.55f, 0.1f, 1}, kClearRed{0.55f, 0, 0, 0};

}  // namespace

// --- The prologue

Routine PnlPrologueStory::PlayIntro() {
  ShowVenue(kBurningTown);
  // Nothing waits for the flash, so the dialogue opens without its duration being added to the
  // timeline.
  PlayFlash(kOrange, orangeFlashDuration);
  co_await PlayDialogue(PrologueScript::BuildHumanIntro());
  co_await FadeOutAll();
}

// Not a coroutine itself: it builds both dialogues at the call and hands on the routine of
// PlayKnightArrives, which takes them by value and so owns them through its waits.
Routine PnlPrologueStory::PlayBossEnd() {
  return PlayKnightArrives(PrologueScript::BuildHumanBossEnd(), PrologueScript::BuildSilverDragonLine());
}

Routine PnlPrologueStory::PlayMonsterBossPre() {
  return PlayKnightArrives(PrologueScript::BuildMonsterBossPre(), PrologueScript::BuildMonsterBossPost());
}

Routine PnlPrologueStory::PlayKnightArrives(std::vector<DialogueLine> before, std::vector<DialogueLine> after) {
  ShowVenue(kBurningTown);
  co_await PlayDialogue(before);
  co_await FadeInSp(imgSp, kKnight);
  co_await WaitClick();
  // The scene ends with the knight still in view; there is no fade here, so what follows is up to
  // the caller that closes the panel.
  co_await PlayDialogue(after);
}

Routine PnlPrologueStory::PlayFinale() {
  AudioManager::StopMusic();
  imgVenue->SetActive(false);
  // The music has been stopped above, so this video needs no manageMusic. The later one does,
  // because the Mao music is playing by then.
  co_await PlayVideo(kBattleVideo, {});
  AudioManager::PlayMusic(AudioManager::GetBgm(BgmType::Mao));
  co_await PlayDialogue(PrologueScript::BuildFinaleOpening());

  ShowVenue(kBurningTown);
  co_await FadeInSp(imgSp, kMaoFace);
  co_await FadeInSp(imgSp2, kMao);
  co_await WaitClick();
  // The venue takes over the picture that imgSp2 has just faded in, so both portrait layers can go
  // and the picture still stands behind the dialogue.
  ShowVenue(kMao);
  imgSp->SetActive(false);
  imgSp2->SetActive(false);
  co_await PlayDialogue(PrologueScript::BuildFinaleMao());

  // The last frame must stay, because the red floods over it. With the default durations that
  // takes 2.5 s, then 0.8 s of full red, on which the scene ends.
  co_await PlayVideo(kMaoVideo, {.holdLastFrame = true, .manageMusic = true});
  ResetFlash(kClearRed);
  co_await Tweens::Alpha(imgFlash.Get(), 1, redFloodDuration);
  co_await RealSeconds(redHoldDuration);
}

Routine PnlPrologueStory::PlayAwakening() {
  // The black must cover the panel before the pictures are set, so that they are first seen as its
  // alpha falls.
  ResetFlash(kBlack);
  ShowVenue(kFairyFaceBlurred);
  ShowCovering(*imgSp, kFairyFace);
  imgSp->SetAlpha(0);
  co_await Tweens::Alpha(imgFlash.Get(), 0, awakeRevealDuration);

  // The eyes find their focus at the third try.
  Sequence focusing;
  // The venue shows the blurred face and imgSp the sharp one, so the alpha of imgSp is the focus:
  // up to 1, back to 0.15, up to 1, back to 0.4, then 1 for good. The steps run one after another
  // and take 3 s together.
  for (const auto& [alpha, seconds] : {std::pair{1.f, 0.9f}, {0.15f, 0.6f}, {1.f, 0.7f}, {0.4f, 0.3f}, {1.f, 0.5f}})
    focusing.Append(Tweens::Alpha(imgSp.Get(), alpha, seconds).SetEase(Ease::InOutSine));
  co_await focusing;
  ShowVenue(kFairyFace);
  imgSp->SetActive(false);
  co_await PlayDialogue(PrologueScript::BuildAwakeningFairy());

  // The flash is still black from the start of the scene, only transparent. The venue changes
  // while it is opaque, so the change of place is not seen.
  co_await Tweens::Alpha(imgFlash.Get(), 1, sceneCutDuration);
  ShowVenue(kTavern);
  co_await Tweens::Alpha(imgFlash.Get(), 0, sceneCutDuration);
  co_await PlayDialogue(PrologueScript::BuildAwakeningTavern());
  co_await FadeOutAll();
}

// --- The stories

Routine PnlPrologueStory::PlayLevel8() {
  const MusicPause silence;
  co_await PlayChapter(kDeepForest, Level8Story::BuildRecap(), kPhoenixVideo, Level8Story::BuildPhoenixLines());
  co_await FadeOutAll();
}

Routine PnlPrologueStory::PlayLevel20Pre() {
  MusicPause silence;
  co_await PlayChapter(kDeathForest, Level20Story::BuildPreVictory(), kSirenVideo,
                       Level20Story::BuildPreConfrontation());
  // Without this the pause would end with the routine, and music could return before the battle
  // scene loads. There is no fade-out either: the last picture stays until TownScene has switched
  // scenes.
  silence.LastUntilNextScene();
}

Routine PnlPrologueStory::PlayLevel20Post() {
  MusicPause silence;
  co_await PlayChapter(kDeathForest, Level20Story::BuildPostDefeat(), kKnightVideo, Level20Story::BuildPostFarewell());
  silence.LastUntilNextScene();
}

Routine PnlPrologueStory::PlayChapter(std::string venue, std::vector<DialogueLine> before, std::string video,
                                      std::vector<DialogueLine> after) {
  ShowVenue(venue);
  co_await PlayDialogue(before);
  // The music is left alone here because each caller already holds a MusicPause around the whole
  // chapter.
  co_await PlayVideo(video, {});
  co_await PlayDialogue(after);
}

}  // namespace sixfold
