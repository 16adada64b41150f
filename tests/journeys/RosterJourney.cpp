// The character panel, skins, ranks, batch release and the warehouse, reached from the town by their buttons.
#include <gtest/gtest.h>

#include "data/CharacterData.h"
#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/Servant.h"
#include "data/SoulGem.h"
#include "data/configs/CharacterConfig.h"
#include "data/configs/ConfigTables.h"
#include "engine/media/VideoPlayer.h"
#include "engine/ui/Canvas.h"
#include "explore/ExploreData.h"
#include "explore/screens/CelItem.h"
#include "roster/CharacterFilterState.h"
#include "roster/FusionSystem.h"
#include "roster/RankSystem.h"
#include "roster/SkinSystem.h"
#include "roster/screens/CelBatchRelease.h"
#include "roster/screens/CelCharacter.h"
#include "roster/screens/PnlCharacter.h"
#include "roster/screens/RosterPanels.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"
#include "shell/ui/GuideTarget.h"
#include "shell/ui/VenueBackground.h"
#include "support/HeardSounds.h"
#include "support/Newcomer.h"
#include "support/StalledVideo.h"
#include "support/TestGame.h"
#include "town/GuideManager.h"

namespace sixfold {
namespace {

class RosterJourney : public testing::Test {
 protected:
  // The cleared level is written between the title and the town, so that the town is built with
  // this progress already in place.
  RosterJourney() {
    game.WaitForScene("Title");
    player.highestClearedLevel = 1;
    game.JumpToTown();
  }

  // Lets 0.6 s of game time pass after the press, so that the next line finds the panel settled.
  // Tests call game.Press instead where they must look or act sooner, for instance at the state
  // right after a rank was bought.
  void Press(const std::string& path) {
    game.Press(path);
    game.Run(0.6);
  }
  // A new member of the party, the first on the wheel.
  void WearMovingSkin(const std::string& characterId, const std::string& skinId) {
    DataManager::GetExploreData().AssignSlot(0, player.AddServant(characterId, 70)->uid);
    player.UnlockSkin(characterId, skinId);
    SkinSystem::SetSelected(characterId, skinId);
    // Wearing the skin is not enough for its video to play. The display starts out static and is
    // switched per character, as a later test does by hand with BtnDisplayMode.
    SkinSystem::SetDynamicDisplay(characterId, true);
  }
  // In a ceremony that is cut short, the first tap jumps to the final figures and the next one
  // leaves, so such tests call this twice with a pause between.
  void TapAnywhere() { game.Tap({0, -400}); }
  // Drags from the slider's left end to that part of its length.
  void Slide(const std::string& path, float part) {
    // The rail has to exist, because the result of Find is dereferenced at once. A part above 1
    // ends the drag beyond the rail: if it starts at x = -200 and is 400 wide, 0.5 ends at 0 and
    // 1.02 at 208.
    const Node& rail = *game.Find(path + "/Rail");
    const Rect rect = rail.LocalRect();
    game.Drag(Screen::FromLocal(rail, {rect.x, 0}), Screen::FromLocal(rail, {rect.x + rect.width * part, 0}));
  }
  std::string Toast() { return game.TextOf("TxtTellMe"); }
  std::string Name() { return game.TextOf("ImgNamePlate/TxtName"); }
  bool HasRedDot(const std::string& path) { return game.Find(path + "/ImgRedDot"); }
  // The backdrop's video, once it plays.
  VideoPlayer* Video(const std::string& panel) {
    // The panel itself must be open, but a missing video is reported as a failure and comes back
    // as null. ASSERT_TRUE cannot be used here, since it returns without a value. The && keeps the
    // wait from touching a null player.
    VideoPlayer* video = game.Find(panel)->GetBelow<VideoPlayer>();
    EXPECT_TRUE(video && game.WaitForOthers([&] { return video->IsPlaying(); }));
    game.Run(0.7);
    return video;
  }

  HeardSounds heard;
  StandIn<SoundOutput> device{heard};
  TestGame game;
  PlayerData& player = DataManager::GetPlayerData();
  // These refer to the servants themselves and not to the places in the list, so they stay valid
  // when more servants are added. Once a test releases a servant, its reference must not be used
  // again.
  Servant& mage = *player.servants[0];
  Servant& guardian = *player.servants[1];
};

// --- The character panel

TEST_F(RosterJourney, BrowsingShowsEachCharacterOnItsElementsLandscape) {
  // A null element marks the Fairy, whose landscape is not compared. She is there for her long
  // list of skills instead.
  const std::pair<const char*, const char*> others[] = {
      {"Seravine", "Light"}, {"FireDancer", "Fire"},      {"Yukina", "Ice"},
      {"Fairy", nullptr},    {"StormHammer", "Electric"}, {"Hydra", "Dark"},
      {"ElfArcher", "Wood"}, {"BloodMage", "Dark"},       {"Slime", "None"}};
  // The nine get the levels 90 down to 82. The wheel sorts by descending level behind the party,
  // so it shows them in the order of this table.
  int level = 90;
  for (const auto& [id, element] : others) player.AddServant(id, level--);
  game.Press("BtnCharacter");
  // After 0.15 s the panel is still coming in, and its buttons must not be there yet. The half
  // second that follows brings it to rest.
  game.Run(0.15);
  game.Picture("CharacterArriving");
  EXPECT_FALSE(game.Find("PnlCharacter/BtnClose") || game.Find("PnlCharacter/BtnRight"));
  game.Run(0.5);
  game.Picture("CharacterNew");
  EXPECT_EQ(Name(), mage.DisplayName());
  EXPECT_FALSE(game.Find("BtnLeft") || game.Find("BtnSkin") || game.Find("BtnTrinket"));
  // The expected figures are taken from the party member in slot 0 and not from the servant,
  // because the panel shows finished attributes.
  const CharacterAttributes& attributes = DataManager::GetExploreData().GetSlots()[0]->Attributes();
  EXPECT_EQ(game.TextOf("TxtHp"), Format("生命 {0}", attributes.MaxHp()));
  EXPECT_EQ(game.TextOf("TxtCrit"), Format("暴击 {0}%", attributes.Crit()));

  // This press moves from the mage to the guardian, the second on the wheel. The first press
  // inside the loop then reaches the first of the others.
  Press("BtnRight");
  for (const auto& [id, element] : others) {
    Press("BtnRight");
    game.Picture(Format("Character{0}", id));
    EXPECT_EQ(Name(), player.GetServantByCharacter(id)->DisplayName());
    if (element)
      EXPECT_EQ(game.SpriteOf("Backdrop/ImgBg"), Format("Assets/Sprites/UI/Element/Bg_Element{0}.png", element));
    if (element) continue;
    EXPECT_TRUE(game.TextOf("TxtSkill4").starts_with("[SP] ")) << "the longest list of skills";
    EXPECT_TRUE(game.TextOf("TxtSkill5").starts_with("[援助] "));
  }
  // Slime is the last of the nine, so there is nothing further to the right. Its element None has
  // a landscape, checked in the loop, but no text on the name plate.
  EXPECT_FALSE(game.Find("BtnRight") || game.Find("PnlCharacter/InfoPanel/Details/ImgNamePlate/TxtElement"));

  Press("TxtSkill0");
  EXPECT_TRUE(game.Find("TipSkill"));
  game.Picture("CharacterSkillTip");
  Press("ImgStatusBg");
  EXPECT_TRUE(game.Find("TipAttribute"));
  game.Picture("CharacterAttributeTip");
  // The attribute tip is still open here. Closing the panel has to take the tip along, or it would
  // stay behind over the town.
  Press("PnlCharacter/BtnClose");
  EXPECT_FALSE(game.Find("PnlCharacter") || game.Find("TipAttribute"));
}

TEST_F(RosterJourney, TheWheelCoastsAndSnapsWithAFewCells) {
  for (int level = 1; level <= 60; ++level) player.AddServant("Wolf", level);
  Press("BtnCharacter");
  const Node& wheel = *game.Find("PnlCharacter/Wheel");
  // The drag covers 600 units in 0.1 s, fast enough to leave the wheel coasting. The 4 s after it
  // let the wheel slow down and snap to a character.
  game.Drag(Screen::FromLocal(wheel, {300, 0}), Screen::FromLocal(wheel, {-300, 0}), 0.1);
  game.Run(4);
  const auto cells = wheel.GetAllBelow<CelCharacter>();
  // There are at least 62 characters, so a wheel that made one cell for each would fail here.
  EXPECT_LE(cells.size(), 13u);
  // The chosen cell is the last child and is therefore drawn over its neighbours. It must stand
  // exactly in the middle and at full size.
  const Node& top = cells.back()->GetNode();
  EXPECT_NEAR(top.WorldPosition().x, 0, 0.01);
  EXPECT_FLOAT_EQ(top.Scale().x, 1);
  const std::string level = game.TextOf("ImgNamePlate/TxtLevel");
  EXPECT_EQ(top.FindDescendant("TxtLevel")->Get<Text>()->GetText(), level);
  // substr(3) drops the "Lv." in front of the number. The two party members come first and then
  // the levels from 60 downwards, so a level below 56 means that the wheel has moved on by at
  // least seven places.
  EXPECT_LT(std::stoi(level.substr(3)), 56);

  // The tapped point lies on the cell two places to the right. Levels fall by one per place, so
  // from Lv.40 the tap leads to Lv.38.
  game.Tap(Screen::FromLocal(wheel, {320, 30}));
  EXPECT_EQ(game.TextOf("ImgNamePlate/TxtLevel"), Format("Lv.{0}", std::stoi(level.substr(3)) - 2));
}

TEST_F(RosterJourney, FiltersKeepTheSelectionAndOutliveThePanel) {
  Press("BtnCharacter");
  Press("BtnRight");
  Press("PnlCharacter/InfoPanel/Details/BtnStar");
  EXPECT_TRUE(guardian.starred);
  EXPECT_EQ(game.TextOf("TxtFavorite"), "已收藏");
  Press("BtnFilter");
  Press("BtnRaceHuman");
  // The guardian passes the new filter and stays selected, although the wheel was rebuilt and the
  // mage comes before him in the party.
  EXPECT_EQ(Name(), guardian.DisplayName());
  // Nobody here belongs to this race. The wheel becomes empty, and everything that describes a
  // selected character has to disappear with it.
  Press("BtnRaceChaos");
  Press("BtnCloseFilter");
  EXPECT_TRUE(game.Find("TxtEmptyWheel"));
  EXPECT_FALSE(game.Find("Details") || game.Find("ImgPortrait") || game.Find("BtnLeft") || game.Find("BtnRight"));
  game.Picture("CharacterEmpty");
  Press("PnlCharacter/BtnClose");

  Press("BtnCharacter");
  // The filter was left on when the panel closed. The reopened panel starts with it and so begins
  // with an empty wheel.
  EXPECT_EQ(game.TextOf("BtnFilter"), "混沌-等级倒序");
  EXPECT_TRUE(game.Find("PnlCharacter/BtnClose")) << "no landscape loads for an empty wheel";
  Press("BtnFilter");
  Press("BtnRaceAll");
  // The empty wheel lost the selection, so the panel begins again with the first character, the
  // mage, and not with the guardian chosen earlier.
  EXPECT_EQ(Name(), mage.DisplayName());
}

TEST_F(RosterJourney, GemsTrinketAndCodexOpenFromTheCharacter) {
  for (int slot = 0; slot < 5; ++slot) {
    // The gems for slots 0 to 3 go to the mage with the levels 0, 3, 6 and 9. The fifth is not
    // given to her, which leaves Slot4 free to be opened below.
    const auto gem = SoulGem::Create(slot, 3, SoulGemAffixType{}, ElementType(slot + 1));
    gem->SetLevelState(3 * slot, 0, 0);
    gem->SetEquipped(slot == 4 ? "" : mage.uid);
    player.AddSoulGem(gem);
  }
  player.UnlockTrinket("FirstRoundDamage");
  player.EquipTrinket("FirstRoundDamage", mage.uid);
  player.UnlockSkin("InternMage", "InternMage_Skin1");
  Press("BtnCharacter");
  game.Picture("CharacterEquipped");
  EXPECT_EQ(game.TextOf("TxtTrinketLabel"), "先锋号角 0阶");
  EXPECT_EQ(game.Find("SoulGemRoot/Slot4/BtnSlot")->Get<GuideTarget>()->Key(), "CharGemSlot");

  const std::pair<const char*, const char*> doors[] = {
      {"BtnCodex", "PnlCodex"}, {"SoulGemRoot/Slot4/BtnSlot", "PnlSoulGem"}, {"BtnTrinket", "PnlTrinketPick"}};
  for (const auto& [button, name] : doors) {
    Press(button);
    UIBase* panel = UIManager::FetchPanel<UIBase>(name);
    ASSERT_TRUE(panel) << name;
    // The name is turned into a std::string because comparing two char pointers would compare
    // addresses. The trinket is taken off while the pick panel covers the character panel, so the
    // label checked at the end shows whether the lower panel refreshes on its return.
    if (name == std::string("PnlTrinketPick")) player.UnequipTrinket("FirstRoundDamage");
    panel->Close();
    game.Run(0.1);
  }
  EXPECT_EQ(game.TextOf("TxtTrinketLabel"), "未装备饰品");
}

TEST_F(RosterJourney, TheGemGuideLeadsThroughTheCharacterPanel) {
  // With this guide undone and no gem owned, the panel has no gem area at all. The first visit
  // checks that before the gem arrives.
  player.completedGuides.Remove("TownSoulGem");
  Press("BtnCharacter");
  EXPECT_FALSE(game.Find("SoulGemRoot"));
  Press("PnlCharacter/BtnClose");

  player.AddSoulGem(SoulGem::Create(3, 1, SoulGemAffixType{}, ElementType::Fire));
  // The town has been entered already, so the event is raised by hand. From here the newcomer does
  // the playing until the guide counts as completed.
  GuideManager::TryTrigger(GuideEventType::EnterScene, "Town");
  Newcomer newcomer(game);
  ASSERT_TRUE(newcomer.PlayUntil([&] { return player.IsGuideCompleted("TownSoulGem"); }));
  EXPECT_TRUE(game.Find("PnlSoulGem"));
}

TEST_F(RosterJourney, EveryCharactersSkillsHaveALine) {
  Press("BtnCharacter");
  // The number of lines is fixed by the panel's layout, so a new character with a longer list of
  // skills fails here instead of losing lines on the screen.
  const size_t lines = game.Find("ImgSkillBg/Rows")->Children().size();
  for (const CharacterConfig* config : ConfigManager::GetAllCharacterConfigs()) {
    const auto servant = Servant::Create(config->characterId, 1);
    const int free = FusionSystem::kNormalSkillPlaces - FusionSystem::CountNormalSkills(servant.get());
    // Monsters can inherit skills into their free normal places. The max keeps a negative number
    // from becoming a huge size_t. A monster with 5 skills, 2 free places and an assist skill
    // would need 5 + 2 + 1 = 8 lines.
    const size_t inheritable = config->race == Race::Monster ? size_t(std::max(0, free)) : 0;
    EXPECT_LE(servant->skillIds.size() + inheritable + !config->AssistSkillId().empty(), lines) << config->characterId;
  }
}

// --- Skins

TEST_F(RosterJourney, ANewSkinIsWornAndItsDotGoes) {
  player.UnlockSkin("InternMage", "InternMage_Skin1");
  Press("BtnCharacter");
  EXPECT_TRUE(HasRedDot("BtnSkin"));
  Press("BtnSkin");
  game.Picture("Skins");
  const Node& list = *game.Find("PnlSkin/ScrollView/Container");
  EXPECT_TRUE(list.Child(1)->Find("ImgRedDot"));
  game.Press(list.Child(0));
  // The toast may be missing altogether, so its presence is tested before its text is read.
  // Pressing the skin already worn must not announce a change.
  EXPECT_FALSE(game.Find("TxtTellMe") && Toast() == "已更换皮肤") << "it is in use already";
  game.Press(list.Child(1));
  EXPECT_EQ(Toast(), "已更换皮肤");
  EXPECT_TRUE(list.Child(1)->Find("InUseRoot")->Active() && !list.Child(0)->Find("InUseRoot")->Active());
  Press("PnlSkin/BtnClose");
  // This skin brings no choice of display mode, unlike Seravine's in the next test.
  EXPECT_FALSE(HasRedDot("BtnSkin") || game.Find("BtnDisplayMode"));
  EXPECT_TRUE(game.SpriteOf("Backdrop/ImgPortrait").ends_with("/InternMage_Skin1.png"));
  const Node& cell = *game.Find("PnlCharacter/Wheel/Content")->Children().back();
  EXPECT_TRUE(
      cell.FindDescendant("ImgHead")->Get<Image>()->GetSprite()->address.ends_with("Head_InternMage_Skin1.png"));
}

TEST_F(RosterJourney, ASkinsVideoTakesTheMusicsPlaceAndSpeedsUpWhileHeld) {
  DataManager::GetExploreData().AssignSlot(0, player.AddServant("Seravine", 70)->uid);
  player.UnlockSkin("Seravine", "Seravine_Skin1");
  const AudioClip* music = AudioManager::GetCurrentMusic();
  Press("BtnCharacter");
  const Placement standing = game.Find("Backdrop/ImgPortrait")->GetPlacement();
  Press("BtnSkin");
  // Puts the skin on, takes it off and puts it on again. The skin's picture is 2800 high and has a
  // placement of its own, and the ordinary look must get the old placement back. The loop ends
  // with the skin worn, which the rest of the test needs.
  for (const int look : {1, 0, 1}) {
    game.Press(game.Find("PnlSkin/ScrollView/Container")->Child(look));
    game.Run(0.5);
    EXPECT_EQ(game.Find("PnlSkin/ImgPortrait")->Size().y == 2800, look == 1);
    EXPECT_EQ(game.Find("Backdrop/ImgPortrait")->GetPlacement() == standing, look == 0);
  }
  game.Picture("SkinsFullScreen");
  Press("PnlSkin/BtnClose");

  EXPECT_EQ(game.TextOf("TxtDisplayMode"), "静态展示");
  game.Press("BtnDisplayMode");
  VideoPlayer* video = Video("PnlCharacter");
  game.Picture("CharacterVideo");
  EXPECT_TRUE(game.Find("LongPressHint") && !game.Find("Backdrop/ImgPortrait") && !AudioManager::GetCurrentMusic());

  // The same long press is tried with the interface showing and with it hidden. Releasing has to
  // restore whichever state there was before, not simply show everything.
  for (const bool hiddenBefore : {false, true}) {
    if (hiddenBefore) Press("BtnHideUi");
    const Vec2 figure = Screen::FromLocal(*game.Find("Backdrop"), {0, 500});
    // Pointer down and up are sent separately because the finger must stay down while time passes.
    // After 0.7 s the press counts as long, and the video runs at double speed.
    PointerSystem::Get().Down(figure);
    game.Run(0.7);
    EXPECT_EQ(video->Speed(), 2);
    EXPECT_FALSE(game.Find("InfoPanel"));
    PointerSystem::Get().Up(figure);
    game.Run(0.1);
    EXPECT_EQ(video->Speed(), 1);
    EXPECT_EQ(!game.Find("InfoPanel"), hiddenBefore);
  }
  Press("BtnHideUi");
  EXPECT_FALSE(game.Find("BtnLeft")) << "what was off before stays off";

  Press("BtnRight");
  EXPECT_EQ(AudioManager::GetCurrentMusic(), music);
  EXPECT_FALSE(game.Find("LongPressHint"));
  game.Press("BtnLeft");
  Video("PnlCharacter");
  // No monster is owned, so this filter empties the wheel. The video loses its character and must
  // hand the music back although the panel remains open.
  Press("BtnFilter");
  Press("BtnRaceMonster");
  EXPECT_EQ(AudioManager::GetCurrentMusic(), music) << "the wheel is empty";
  Press("BtnRaceAll");
  Press("BtnCloseFilter");
  Video("PnlCharacter");
  EXPECT_FALSE(AudioManager::GetCurrentMusic());
  Press("PnlCharacter/BtnClose");
  EXPECT_EQ(AudioManager::GetCurrentMusic(), music);
}

// Under a panel without music of its own, the town's returns.
TEST_F(RosterJourney, ASkinsVideoRestsBehindOtherPanelsAndGivesTheMusicBack) {
  WearMovingSkin("Seravine", "Seravine_Skin1");
  const AudioClip* town = AudioManager::GetCurrentMusic();
  const struct {
    const char *button, *close;
    const AudioClip* music;
  } panels[] = {{"BtnRank", "PnlRank/RegularUi/BtnClose", AudioManager::GetUIBgm("PnlRank")},
                {"BtnCodex", "PnlCodex/Window/BtnClose", town},
                {"BtnSkin", "PnlSkin/BtnClose", town}};
  for (const double openingTime : {0.0, 1.0})
    for (const auto& panel : panels) {
      SCOPED_TRACE(testing::Message() << panel.button << " with a video that takes " << openingTime << " s");
      DelayVideos(openingTime);
      Press("BtnCharacter");
      const VideoPlayer* video = game.Find("PnlCharacter")->GetBelow<VideoPlayer>();
      // Press has let 0.6 s pass. A video that needs 1 s is not ready yet and the town's music
      // still plays, while one that opens at once has already silenced it.
      EXPECT_EQ(AudioManager::GetCurrentMusic(), openingTime > 0 ? town : nullptr);
      game.Press(panel.button);
      // Together with the 0.6 s before, this is longer than the slower video needs. It gets ready
      // behind the other panel and must then wait there without moving or stopping the music.
      game.Run(1);
      const double position = video->Position();
      game.Run(0.5);
      EXPECT_TRUE(video->IsPrepared() && video->Position() == position);
      EXPECT_EQ(AudioManager::GetCurrentMusic(), panel.music);

      Press(panel.close);
      // The slower video gets its opening time once more before its position and the silence are
      // checked.
      game.Run(openingTime);
      game.Picture("CharacterVideoAgain");
      EXPECT_GT(video->Position(), 0);
      EXPECT_FALSE(AudioManager::GetCurrentMusic());
      Press("PnlCharacter/BtnClose");
      EXPECT_EQ(AudioManager::GetCurrentMusic(), town);
    }
}

// The altar takes the character panel's place, and with it the silence.
TEST_F(RosterJourney, AMonstersMovingSkinGivesTheMusicBackThroughTheAltar) {
  // The test needs a monster whose skin has a video, so one is configured from existing pictures
  // and Seravine's video. The override has to be in place before the skin is unlocked and worn.
  const ConfigOverride skins({{"Assets/Configs/SkinConfigs/Test.json", R"([
    {"characterId": "Slime", "skinId": "Moving", "skinName": "Moving",
     "spritePath": "Assets/Sprites/Character/Human_Monster/Skin_Slime_Girl.png",
     "headPath": "Assets/Sprites/Head/Human_Monster/Head_Skin_Slime_Girl.png",
     "videoPath": "Assets/Videos/Character/Skin/Seravine_Skin1.mp4"}])"}});
  WearMovingSkin("Slime", "Moving");
  const AudioClip* town = AudioManager::GetCurrentMusic();
  Press("BtnCharacter");
  Video("PnlCharacter");
  EXPECT_FALSE(AudioManager::GetCurrentMusic());
  // For a monster this button leads to PnlFusion and not to PnlRank. Closing the altar ends in the
  // town, so the town's music has to be back without the character panel reopening.
  Press("BtnRank");
  EXPECT_EQ(AudioManager::GetCurrentMusic(), AudioManager::GetUIBgm("PnlFusion"));
  Press("PnlFusion/BtnClose");
  EXPECT_EQ(AudioManager::GetCurrentMusic(), town);
}

TEST_F(RosterJourney, BackdropsStayStillWhenTheirVideosNeverGetReady) {
  WearMovingSkin("Seravine", "Seravine_Skin1");
  const AudioClip* music = AudioManager::GetCurrentMusic();
  // The panel is opened by a direct call instead of a button with a wait after it, so that the
  // video can be stalled before any game time has passed.
  RosterPanels::Characters();
  StallVideo(*game.Find("RawBgVideo"));
  EXPECT_NEAR(SecondsUntilWarning(game, "角色背景视频准备超时，保持元素背景：Assets/Videos/"), 5, 0.1);
  // The video never began, so the music must not have been interrupted for it.
  EXPECT_EQ(AudioManager::GetCurrentMusic(), music);
  EXPECT_FALSE(game.Find("LongPressHint"));
  Press("PnlCharacter/BtnClose");

  RosterPanels::Rank({});
  StallVideo(*game.Find("RawBgVideo"));
  EXPECT_NEAR(SecondsUntilWarning(game, "进阶背景视频准备超时，保持背景图：Assets/Videos/UI/Bg_Rank.mp4"), 5, 0.1);
  Press("PnlRank/RegularUi/BtnClose");
}

// --- Ranks

TEST_F(RosterJourney, WithOnlyMonstersTheRankPanelIsEmpty) {
  player.AddServant("Slime", 1);
  // The braces make copies of both uids before the loop begins, so the text handed to Release does
  // not depend on the servant that is being released.
  for (const std::string& uid : {mage.uid, guardian.uid}) ASSERT_TRUE(RankSystem::Release(uid, false).Success);
  ASSERT_TRUE(game.Visit("Temple", "OpenRank"));
  Video("PnlRank");
  game.Picture("RankEmpty");
  EXPECT_TRUE(game.Find("RegularUi/TxtEmpty"));
  for (const char* part : {"BtnPortrait", "CrystalRoot", "ShadowRoot", "BtnEssence", "BtnLeft", "BtnRight"})
    EXPECT_FALSE(game.Find(part)) << part;
  const Node& wheel = *game.Find("RegularUi/Wheel");
  // Dragging a wheel without cells must do no harm, so there is nothing to compare afterwards
  // except that the panel still closes.
  game.Drag(Screen::FromLocal(wheel, {300, 0}), Screen::FromLocal(wheel, {-300, 0}));
  game.Run(1);
  Press("PnlRank/RegularUi/BtnClose");
  EXPECT_FALSE(game.Find("PnlRank"));
}

TEST_F(RosterJourney, AHumanIsFilledWithCrystalAndRanksUp) {
  // This is enough for the first rank at 100 and leaves 60, too little for the next at 300. One
  // sum thus covers both the success and the refusal.
  player.crystal = 160;
  ASSERT_TRUE(game.Visit("Temple", "OpenRank"));
  Video("PnlRank");
  game.Press("BtnPortrait");
  EXPECT_EQ(Toast(), "滑动注入水晶，注满后点击立绘进阶");
  game.Run(1.2);
  Slide("CrystalRoot/SliderRow/Slider", 0.5f);
  EXPECT_NEAR(game.Find("PortraitRoot/ImgPortrait")->Get<Image>()->FillAmount(), 0.5, 0.02);
  game.Picture("RankHalf");
  // Dragging slightly past the end makes sure that the full amount is reached. The half-way drag
  // before it could allow a tolerance, but the text here must read 100 exactly.
  Slide("CrystalRoot/SliderRow/Slider", 1.02f);
  EXPECT_EQ(game.TextOf("TxtInvest"), "<color=#FFE564>投入 100 / 100</color>");
  game.Run(0.8);
  game.Picture("RankReady");

  // Throws away what was heard so far, so that the list compared later holds the sounds of this
  // ceremony alone.
  heard.Take();
  game.Press("BtnPortrait");
  // Rank and payment are settled by the press itself, 160 - 100 = 60, and the ceremony just
  // displays them. Leaving it early can therefore lose nothing.
  EXPECT_EQ(std::pair(mage.rank, player.crystal), std::pair(1, 60)) << "before the ceremony";
  int shot = 0;
  // The pauses add up to pictures at 0.7, 1.35, 3.85, 7.75, 8.3 and 8.55 s after the press.
  for (const double seconds : {0.7, 0.65, 2.5, 3.9, 0.55, 0.25}) {
    game.Run(seconds);
    game.Picture(Format("Ceremony{0}", ++shot));
  }
  ASSERT_TRUE(game.WaitFor([&] { return game.Find("TxtCeremonySuccess"); }));
  game.Run(0.5);
  game.Picture("CeremonyDone");
  EXPECT_EQ(game.TextOf("TxtCeremonySuccess"), "进 阶 成 功！");
  EXPECT_EQ(game.TextOf("TxtCeremonyRank"), "+1");
  EXPECT_EQ(game.TextOf("Attributes/TxtIntelligence"),
            Format("智力 <color=#FFE564>{0}</color>", mage.GetEffectiveAptitude(AttributeKey::Intelligence, false)));
  const std::string up = "RankAttributeUp ";
  EXPECT_EQ(heard.Take(), "Click " + up + up + up + up + up + up + "(Charging) LevelUp");

  TapAnywhere();
  game.Run(0.15);
  game.Picture("CeremonyLeaving");
  game.Run(0.4);
  EXPECT_EQ(game.TextOf("SelectionRoot/TxtName"), mage.DisplayName());
  // The slider is pulled to its end, but no more than the 60 crystals in hand go in.
  Slide("CrystalRoot/SliderRow/Slider", 1);
  EXPECT_EQ(game.TextOf("TxtInvest"), "<color=#FFFFFF>投入 60 / 300</color>");
  game.Press("BtnPortrait");
  EXPECT_EQ(Toast(), "水晶不足");
  Press("PnlRank/RegularUi/BtnClose");
  EXPECT_EQ(VenueBackground::HoldCount(), 0);
}

TEST_F(RosterJourney, ATapSkipsTheCountingAtAnyMoment) {
  Servant& angel = *player.AddServant("Seravine", 50);
  guardian.SetRank(6);
  // One shadow pays for one rank. The three last for the three rounds below, and the count then
  // reads 1 needed and 0 owned.
  player.AddChaosShadow("Seravine", 3);
  ASSERT_TRUE(game.Visit("Temple", "OpenRank"));
  game.Run(0.5);
  Press("PnlRank/RegularUi/BtnRight");
  // The guardian is at the highest rank, so the slider must jump back to 0 instead of keeping the
  // drag.
  Slide("CrystalRoot/SliderRow/Slider", 1);
  EXPECT_EQ(Toast(), "已达到最高阶级");
  EXPECT_EQ(game.Find("CrystalRoot/SliderRow/Slider")->Get<Slider>()->Value(), 0);
  game.Picture("RankHighest");
  Press("PnlRank/RegularUi/BtnRight");
  game.Run(0.6);
  game.Picture("RankChaos");

  for (const double moment : {0.5, 1.2, 1.9}) {  // while the portrait moves, the lines appear, the first one counts
    game.Press("BtnShadow");
    game.Run(moment);
    TapAnywhere();
    game.Run(0.6);
    EXPECT_EQ(game.TextOf("Attributes/TxtStrength"),
              Format("力量 <color=#FFE564>{0}</color>", angel.GetEffectiveAptitude(AttributeKey::Strength, false)));
    // A scale of 1 shows that the tap finished the line's entrance as well as the counting.
    EXPECT_EQ(game.Find("Attributes/TxtLuck")->Scale().x, 1);
    EXPECT_EQ(game.TextOf("TxtCeremonyRank"), Format("+{0}", angel.rank - 1));
    game.Run(1.5);
    game.Picture("CeremonyChaos");
    TapAnywhere();
    game.Run(0.5);
  }
  EXPECT_EQ(angel.rank, 3);
  EXPECT_EQ(game.TextOf("TxtShadowCount"), "1/<color=#D94040>0</color>");
  game.Press("BtnPortrait");
  EXPECT_EQ(Toast(), "混沌之影不足");
}

TEST_F(RosterJourney, AtTheHighestRankThePortraitIsFullAndNoCostIsShown) {
  player.AddServant("Seravine", 1);
  for (const auto& servant : player.servants) servant->SetRank(6);
  ASSERT_TRUE(game.Visit("Temple", "OpenRank"));
  game.Run(0.5);
  // The entries stand for the three servants in the order of the wheel: two humans, who pay in
  // crystal, and Seravine, who pays in shadows. The step to the right is left out after the last.
  for (const char* hidden : {"TxtInvest", "TxtInvest", "TxtShadowCount"}) {
    game.Picture(Format("RankHighest{0}", hidden));
    EXPECT_EQ(game.Find("PortraitRoot/ImgPortrait")->Get<Image>()->FillAmount(), 1);
    EXPECT_FALSE(game.Find(hidden) || game.Find("ImgGlow"));
    Press("BtnPortrait");
    EXPECT_EQ(Toast(), "已达到最高阶级");
    if (game.Find("PnlRank/RegularUi/BtnRight")) Press("PnlRank/RegularUi/BtnRight");
  }
}

TEST_F(RosterJourney, EssenceGoesInWithACeremonyAndComesBackWithout) {
  const int initial = FusionSystem::GetAptitudeSum(&mage);
  // One essence and one refund stone are enough for a single round trip. The refund button appears
  // once an essence has gone in.
  player.chaosEssence = player.essenceRefundStone = 1;
  ASSERT_TRUE(game.Visit("Temple", "OpenRank"));
  game.Run(0.5);
  EXPECT_FALSE(game.Find("BtnEssenceRefundRoot"));
  Press("BtnEssence");
  Press("RecCommon/Dialog/BtnYes");
  EXPECT_EQ(FusionSystem::GetAptitudeSum(&mage), initial + 20);
  TapAnywhere();
  game.Run(0.8);
  EXPECT_EQ(game.TextOf("TxtCeremonySuccess"), "混沌本源已注入");
  EXPECT_EQ(game.TextOf("TxtCeremonyRank"), "+0");
  TapAnywhere();
  game.Run(0.5);
  game.Picture("RankRefund");
  // The only essence is spent, so the button now explains where more come from.
  game.Press("BtnEssence");
  EXPECT_EQ(Toast(), "混沌角色招募溢出时转化获得");

  Press("BtnEssenceRefundRoot");
  Press("RecCommon/Dialog/BtnYes");
  EXPECT_TRUE(game.Find("PnlItemGain"));
  // The refund takes back the whole gain of 20 and returns the essence.
  EXPECT_EQ(std::pair(FusionSystem::GetAptitudeSum(&mage), player.chaosEssence), std::pair(initial, 1));
}

TEST_F(RosterJourney, WhoeverRankedUpShowsItInTheCharacterPanel) {
  const auto angel = player.AddServant("Seravine", 1);
  const int strength = angel->GetAptitude(AttributeKey::Strength);
  player.AddChaosShadow("Seravine", 1);
  Press("BtnCharacter");
  Press("BtnRight");
  // The rank panel opens on the character who was selected, here the guardian. Seravine is one
  // step further in both panels.
  Press("BtnRankArrow");
  EXPECT_EQ(game.TextOf("SelectionRoot/TxtName"), guardian.DisplayName());
  Press("PnlRank/RegularUi/BtnRight");
  Press("BtnPortrait");
  TapAnywhere();
  game.Run(0.3);
  heard.Take();
  UIManager::FetchPanel<UIBase>("PnlRank")->Close();  // in the middle of the ceremony
  game.Run(2);

  // The rank was paid for before the panel was closed, so the character panel must show it on the
  // next step even though the ceremony never ended.
  Press("PnlCharacter/BtnRight");
  EXPECT_EQ(Name(), "风翼天使+1");
  EXPECT_GT(angel->GetEffectiveAptitude(AttributeKey::Strength, false), strength);
  EXPECT_EQ(game.TextOf("Rows/TxtStrength"),
            Format("力量 {0}", ExploreData::CreateMemberData(angel->uid, false)->Attributes().Strength()));
  EXPECT_FALSE(HasRedDot("BtnRank"));
}

// --- Batch release and the warehouse

TEST_F(RosterJourney, SpareMonstersAreReleasedInABatch) {
  // The three Slimes are one dead at level 12 and two living at level 3. They share one cell, and
  // RedSlime has the other, which makes two cells for four monsters.
  player.AddServant("Slime", 12)->SetDead(true);
  for (const char* id : {"Slime", "RedSlime", "Slime"}) player.AddServant(id, 3);
  ASSERT_TRUE(game.Visit("Church", "OpenTomb"));
  game.Run(1);
  Press("BtnBatchRelease");
  const auto cells = [&] { return game.Find("GridContainer")->GetAllBelow<CelBatchRelease>(); };
  ASSERT_EQ(cells().size(), 2u);
  EXPECT_FALSE(game.Find("PnlBatchRelease/Window/ActionRoot"));
  game.Picture("ReleaseUnselected");
  game.Press(&cells()[1]->GetNode());
  EXPECT_EQ(game.TextOf("TxtSelectedName"), "史莱姆（可超度 3 只）");
  Slide("ActionRoot/SliderRow/Slider", 0.5f);
  EXPECT_EQ(game.TextOf("SliderRow/TxtCount"), "2 / 3");
  game.Picture("Release");
  Press("ActionRoot/BtnRelease");
  Press("RecCommon/Dialog/BtnNo");
  EXPECT_EQ(player.CountServantsByCharacter("Slime"), 3);

  // The weakest go first. The first question covers the two of level 3 and warns that both are
  // alive. The second covers the one of level 12, which is dead but has gained experience, so its
  // warning differs.
  const std::pair<int, const char*> releases[] = {{2, "确定超度 2 只 史莱姆（最高 Lv.3）吗？\n其中 2 只还活着！\n"},
                                                  {1, "确定超度 1 只 史莱姆（最高 Lv.12）吗？\n其中 1 只历练过！\n"}};
  for (const auto& [count, question] : releases) {
    Press("ActionRoot/BtnRelease");
    EXPECT_EQ(game.TextOf("TxtMessage"), question + std::string("它们将永久消失，无任何返还"));
    game.Picture(Format("ReleaseQuestion{0}", count));
    game.Press("RecCommon/Dialog/BtnYes");
    game.Run(0.1);
    EXPECT_EQ(Toast(), Format("{0} 只 史莱姆 已超度安息", count));
  }
  EXPECT_EQ(cells().size(), 1u);
  EXPECT_FALSE(game.Find("PnlBatchRelease/Window/ActionRoot"));

  game.Press(&cells()[0]->GetNode());
  Press("ActionRoot/BtnRelease");
  // The star is set while the question is open. The release has to check again on the answer and
  // refuse, and the list must drop the monster.
  player.GetServantByCharacter("RedSlime")->SetStarred(true);  // no longer spare when the answer comes
  game.Press("RecCommon/Dialog/BtnYes");
  game.Run(0.1);
  EXPECT_EQ(Toast(), "无效的角色");
  EXPECT_TRUE(game.Find("Well/TxtEmpty"));
  game.Run(1.2);
  game.Picture("ReleaseEmpty");
}

TEST_F(RosterJourney, TheWarehouseDescribesItemsAndPacksTheBackpack) {
  // Presses the first cell that shows the item and returns at once, so the list of cells is not
  // used again after a press that may change it.
  const auto press = [&](const char* container, std::string_view itemId) {
    for (CelItem* cell : game.Find(container)->GetAllBelow<CelItem>())
      if (cell->ItemId() == itemId) return game.Press(&cell->GetNode());
    return false;
  };
  player.AddToWarehouse("Torch", 1);
  player.AddToWarehouse("SpPotion", 500);
  player.AddToWarehouse("Unknown", 1);
  player.backpackCapacity = 2;
  ASSERT_TRUE(game.Visit("Warehouse", "OpenWarehouse"));
  game.Run(0.3);
  EXPECT_FALSE(game.Find("BackpackPanel"));
  // Without the backpack beside it, pressing an item describes it and moves nothing. The same
  // press after BtnTransfer packs the item.
  press("WarehouseContainer", "Torch");
  EXPECT_TRUE(game.Find("TipItem"));
  EXPECT_EQ(player.GetWarehouseCount("Torch"), 1);
  game.Picture("WarehousePreview");

  Press("BtnTransfer");
  EXPECT_EQ(game.TextOf("TxtCapacity"), "1 / 2");
  press("WarehouseContainer", "Torch");
  EXPECT_EQ(game.Find("WarehouseContainer")->ChildCount(), 2);
  EXPECT_EQ(game.TextOf("TxtCapacity"), "2 / 2");
  game.Picture("WarehouseTransfer");
  press("WarehouseContainer", "SpPotion");
  EXPECT_EQ(Toast(), "背包已满");
  EXPECT_LT(Screen::Bounds(*game.Find("Toast")).Top(), Screen::Bounds(*game.Find("BtnTransfer")).y);
  // Taking out the potions and the torch empties both places, so the refusal further down cannot
  // come from a full backpack.
  for (int i = 0; i < 3; ++i) press("BackpackContainer", "HpPotionS");
  press("BackpackContainer", "Torch");
  EXPECT_TRUE(game.Find("TxtBackpackEmpty"));
  // The potions are moved in the data, not by 400 presses. One more is then refused with a message
  // of its own, different from the one for a full backpack.
  player.MoveWarehouseToBackpack("SpPotion", 400);
  press("WarehouseContainer", "SpPotion");
  EXPECT_EQ(Toast(), "不能携带更多了");
  Press("PnlWarehouse/Sheet/BtnClose");
  EXPECT_EQ(VenueBackground::HoldCount(), 0);

  // Reached on the way to an exploration, the warehouse opens with the backpack beside it, without
  // a press on BtnTransfer.
  Press("BtnExplore");
  Press("BtnWarehouse");
  EXPECT_TRUE(game.Find("BackpackPanel"));
}

}  // namespace
}  // namespace sixfold
