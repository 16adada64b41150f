/*
 * Plays the full-screen cut-ins of skills and the reveals of summons, and checks which art is
 * shown, how long it stays and what becomes of the music. Both run as routines on the UIManager:
 * the helpers start one and return its run, the tests let game time pass, look at the screen and
 * wait for the end. A skill's cut-in takes its look from the caster, who shares the character data
 * with the fixture, so changing hero changes the next cut-in. A reveal gets its art handed over
 * and has no caster.
 */
#include "battle_ui/PnlSpCutin.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>

#include "battle/Character.h"
#include "data/CharacterData.h"
#include "data/configs/ConfigTables.h"
#include "engine/media/VideoClip.h"
#include "engine/media/VideoPlayer.h"
#include "engine/ui/Graphic.h"
#include "shell/AudioManager.h"
#include "shell/GameSettings.h"
#include "shell/UIManager.h"
#include "support/HeardSounds.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

constexpr const char* kVideo = "Assets/Videos/Test/Count.mp4";  // of two seconds

// Derives from Character to reach its data, so that a look can be set without a battle.
struct Caster : Character {
  Caster() : Character(true) {}
  void SetLook(std::shared_ptr<CharacterData> look) { data = std::move(look); }
};

class PnlSpCutinTest : public testing::Test {
 protected:
  PnlSpCutinTest() {
    // The setting is global and one of the tests switches it on, so it is put back for each test.
    GameSettings::SetSkipSpVideo(false);
    Node* node = Node::Create("Caster");
    // Switched off before the component is added: the caster only carries data and takes no part
    // in the scene.
    node->SetActive(false);
    Caster* made = node->Add<Caster>();
    made->SetLook(hero);
    caster = made;
    AudioManager::PlayMusic(AudioManager::GetBgm(BgmType::Town));
    // Remembered, so that tests can check that the very same clip plays again after a video.
    music = AudioManager::GetCurrentMusic();
  }
  RoutineRun Cutin(std::string sprite, std::string video) {
    return UIManager::Instance()->Run(UIManager::PlaySpCutin(caster, "烈焰斩", std::move(sprite), std::move(video)));
  }
  RoutineRun Reveal(std::string sprite, std::string video, std::function<void()> skipAll = nullptr) {
    return UIManager::Instance()->Run(
        UIManager::PlaySummonReveal("重甲骑士", std::move(sprite), std::move(video), std::move(skipAll)));
  }
  // The picture or video that fills the screen, and how large it is against the screen's width.
  std::string Shown() {
    // A video counts first, the picture only if no clip is there. Gives the bare name, such as
    // "Count" for Count.mp4, and an empty string when neither is shown.
    if (Node* video = game.Find("RawVideo"))
      if (const VideoClip* clip = video->Get<VideoPlayer>()->Clip()) return std::string(clip->Name());
    Node* picture = game.Find("ImgCutin");
    const Sprite* sprite = picture ? picture->Get<Image>()->GetSprite() : nullptr;
    return sprite ? std::string(sprite->Name()) : "";
  }
  // Measures game time from this call, not from the start of the run. After 0.5 s of a cut-in it
  // gives only what is left.
  double SecondsOf(RoutineRun run) {
    const double start = Time::Now();
    game.WaitFor([&] { return run.Done(); });
    return Time::Now() - start;
  }

  HeardSounds heard;
  StandIn<SoundOutput> device{heard};
  TestGame game{TestGame::Start::Empty};
  std::shared_ptr<CharacterData> hero = CharacterData::Create("HeavyKnight", 1, "Hero");
  Ref<Character> caster;
  const AudioClip* music = nullptr;
};

std::string Portrait(const char* who) { return std::string("Assets/Sprites/Character/Human_Monster/") + who + ".png"; }

TEST_F(PnlSpCutinTest, TheFirstArtThatIsThereIsShown) {
  // Two skins for the same character: Star has a video and a picture, Plain has neither.
  const std::string skins = R"([{"characterId": "HeavyKnight", "skinId": "Star", "spVideoPath": ")" +
                            std::string(kVideo) + R"(", "spSpritePath": ")" + Portrait("Wolf") +
                            R"("}, {"characterId": "HeavyKnight", "skinId": "Plain"}])";
  const ConfigOverride configs({{"Assets/Configs/SkinConfigs/Test.json", skins}});
  // From first to last choice: the skin's video, or its picture if videos are skipped, then the
  // skill's own art, then the character's portrait. Star thus gives Count, or Wolf without videos.
  // A disguise sets the skin aside, so the skill's Bat is shown. Plain has nothing to offer and
  // the skill's video plays. Files that do not exist count as none.
  const struct {
    const char *skin, *disguise;
    bool skipVideos;
    std::string sprite, video, shown;
  } cases[] = {
      {"Star", "", false, Portrait("Bat"), "", "Count"},
      {"Star", "", true, Portrait("Bat"), kVideo, "Wolf"},
      {"Star", "Bear", true, Portrait("Bat"), kVideo, "Bat"},
      {"Plain", "", false, Portrait("Bat"), kVideo, "Count"},
      {"", "", false, "", "", "HeavyKnight"},
      {"", "", false, "Assets/Nowhere.png", "Assets/Nowhere.mp4", "HeavyKnight"},
  };
  game.ExpectError("Assets/Nowhere.png");
  game.ExpectError("Assets/Nowhere.mp4");
  for (const auto& one : cases) {
    hero->appliedSkinId = one.skin;
    hero->overrideSpritePath = *one.disguise ? Portrait(one.disguise) : "";
    GameSettings::SetSkipSpVideo(one.skipVideos);
    const RoutineRun run = Cutin(one.sprite, one.video);
    game.Run(0.4);
    EXPECT_EQ(Shown(), one.shown);
    if (one.shown == "Wolf") EXPECT_GT(game.Find("ImgCutin")->Size().x, 1259) << "a skin's art fills the screen";
    // Each case is ended and waited for, so its panel is gone before the next one opens.
    UIManager::SkipCurrentCutin();
    SecondsOf(run);
    EXPECT_FALSE(game.Find("PnlSpCutin"));
  }
}

TEST_F(PnlSpCutinTest, OnlyASkipEndsASkillsPicture) {
  UIManager::SkipCurrentCutin();  // nobody honours it
  RoutineRun run = Cutin(Portrait("Bat"), "");
  game.Run(0.2);
  game.Picture("CutinImpact");
  game.Run(0.45);
  game.Picture("CutinHold");
  // A tap must not shorten a skill's picture. It comes after 0.65 s, the run is still going at
  // 1.05 s and is over at 1.35 s, in keeping with the full length of 1.238 s.
  game.Tap({200, 400});
  game.Run(0.4);
  game.Picture("CutinLeaving");
  EXPECT_FALSE(run.Done());
  game.Run(0.3);
  EXPECT_TRUE(run.Done());

  UIManager::SkipCurrentCutin();
  run = Cutin(Portrait("Bat"), "");
  EXPECT_NEAR(SecondsOf(run), 1.238, 0.05) << "a late skip must not end the next one";
  run = Cutin(Portrait("Bat"), "");
  UIManager::SkipCurrentCutin();
  EXPECT_LT(SecondsOf(run), 0.1);
}

TEST_F(PnlSpCutinTest, AVideoSilencesTheMusicForItsTime) {
  RoutineRun run = Cutin("", kVideo);
  game.Run(0.5);
  EXPECT_EQ(AudioManager::GetCurrentMusic(), nullptr);
  // With the 0.5 s already run this makes about 2.3 s, a little more than the two seconds of the
  // video.
  EXPECT_NEAR(SecondsOf(run), 1.8, 0.2);
  EXPECT_EQ(AudioManager::GetCurrentMusic(), music);

  run = Cutin("", kVideo);
  game.Run(0.5);
  // Unlike a picture, a video can be ended by a tap, and the music has to return then too.
  game.Tap({200, 400});
  EXPECT_LT(SecondsOf(run), 0.3);
  EXPECT_EQ(AudioManager::GetCurrentMusic(), music);

  run = Cutin("", kVideo);
  game.Run(0.5);
  // The routine is dropped in the middle and never reaches its last step, so the music must come
  // back by way of its cleaning up.
  UIManager::Instance()->StopRoutines();
  EXPECT_EQ(AudioManager::GetCurrentMusic(), music) << "also when the cut-in is cut off";
}

// Else an idle run would stand still, and a summon's film, which is shown once, would pass unseen.
TEST_F(PnlSpCutinTest, WhileTheWindowIsMinimisedSkillsGoOnAndRevealsWait) {
  RoutineRun run = Cutin("", kVideo);
  game.Run(0.5);
  World::Get().NotifyPause(true);
  EXPECT_LT(SecondsOf(run), 0.3);
  // Started while paused, this one must end soon as well, not only one that was already playing.
  run = Cutin("", kVideo);
  EXPECT_LT(SecondsOf(run), 0.5);

  run = Reveal("", kVideo);
  game.Run(30);
  EXPECT_FALSE(run.Done());
  World::Get().NotifyPause(false);
  // After 30 s of waiting nearly the whole film is still to come: the pause has used up nothing of
  // it.
  EXPECT_NEAR(SecondsOf(run), 2.15, 0.2);
}

TEST_F(PnlSpCutinTest, ABrokenVideoGivesWayToThePicture) {
  // The process id keeps test runs at the same time out of each other's folder.
  const std::filesystem::path folder =
      std::filesystem::temp_directory_path() / ("sixfold-cutin-" + std::to_string(getpid()));
  std::filesystem::create_directories(folder / "Assets");
  std::filesystem::copy_file(Assets::Path(kVideo), folder / "Assets/Lost.mp4");
  Assets::AddRoot(folder);
  // Loaded while the file is there and deleted before it is played. The clip is therefore known,
  // but its video cannot be got ready, and the cut-in has to turn to the picture.
  ASSERT_TRUE(Assets::Load<VideoClip>("Assets/Lost.mp4"));
  std::filesystem::remove_all(folder);

  game.ExpectError("Assets/Lost.mp4");
  const RoutineRun run = Cutin(Portrait("Bat"), "Assets/Lost.mp4");
  game.Run(0.5);
  EXPECT_TRUE(Log::Has("SP演出视频准备超时，回退立绘：Lost"));
  EXPECT_EQ(Shown(), "Bat");
  EXPECT_EQ(AudioManager::GetCurrentMusic(), music);
}

TEST_F(PnlSpCutinTest, APictureThatIsTappedAwayStaysUntilItsVeilHasGoneToo) {
  const RoutineRun run = Reveal(Portrait("HeavyKnight"), "");
  game.Run(0.6);
  // From here on each frame is checked. As long as the panel exists the picture must not be fully
  // transparent, or the veil would be left alone on the screen.
  game.GetEngine().Pointers().Down({200, 400});
  while (game.Frame(), game.Find("PnlSpCutin")) EXPECT_GT(game.Find("ImgCutin")->Get<Image>()->Alpha(), 0);
  EXPECT_TRUE(run.Done());
}

TEST_F(PnlSpCutinTest, ARevealGoesOnByTaps) {
  int skipped = 0;
  RoutineRun run = Reveal(Portrait("HeavyKnight"), kVideo, [&] { ++skipped; });
  game.Run(0.6);
  EXPECT_EQ(Shown(), "Count");
  game.Picture("RevealVideo");
  // Throws away what was heard so far, so that the next Take holds only what follows the tap: the
  // town music returning and the sound of the summon.
  heard.Take();
  game.Tap({200, 400});
  game.Run(0.8);
  EXPECT_EQ(Shown(), "HeavyKnight");
  EXPECT_EQ(heard.Take(), "Town Summon");
  game.Picture("Reveal");
  // The first tap led from the film to the picture, this one ends the reveal.
  game.Tap({200, 400});
  game.Run(0.1);
  EXPECT_TRUE(run.Done());

  run = Reveal(Portrait("HeavyKnight"), "", [&] { ++skipped; });
  game.Run(0.3);
  game.Press("BtnSkipAll");
  game.Frame();
  EXPECT_TRUE(run.Done());
  // Counted over both reveals, so the taps on the first one have not called it.
  EXPECT_EQ(skipped, 1);
  // Without a callback there is nothing to skip to, and the button is not offered.
  Reveal(Portrait("HeavyKnight"), "");
  game.Run(0.3);
  EXPECT_FALSE(game.Find("BtnSkipAll"));
}

}  // namespace
}  // namespace sixfold
