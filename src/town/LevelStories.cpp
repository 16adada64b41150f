/*
 * Builds the talk around the fights of levels 8 and 20 as lists of lines. Each builder first gets
 * its voices, then places their lines left or right, and wraps single lines where a sound, flash
 * or shake belongs. Nothing is kept between calls, so the order within a list is all that a
 * builder decides.
 */
#include "town/LevelStories.h"

namespace sixfold {

using namespace script;

namespace {

constexpr Color kOrangeFlash{1, 0.55f, 0.1f, 1}, kPurpleFlash{0.8f, 0.3f, 0.9f, 1}, kWhiteFlash{1, 1, 1, 1};
constexpr float kDefaultFlash = 0, kLongFlash = 1.2f;  // seconds

}  // namespace

Lines Level8Story::BuildRecap() {
  const Voice guardian = Speaker("FemaleGuardian"), mage = Speaker("InternMage"), fairy = Speaker("Fairy");
  // This voice is put together here from a name and a head image, not looked up by id as the
  // others are. The path is a plain string, so whoever moves the image must change it here too.
  const Voice treant{"远古树人", "Assets/Sprites/Head/Monster/Head_AncientTreant.png"};
  return {
      WithShakeAndSound(Left(guardian, "这坚硬的树皮，用剑根本砍不动"), "Slash"),
      WithFlashAndSound(Right(mage, "火球术——"), kOrangeFlash, kDefaultFlash, "FireWall"),
      Right(mage, "燃烧后马上又再生了"),
      Left(fairy, "连火魔法都无效，队长怎么办？"),
      WithSound(Right(treant, "（低沉吼叫）"), "Giant"),
      Narrate("就在小队众人一筹莫展之时"),
  };
}

Lines Level8Story::BuildPhoenixLines() {
  const Voice phoenix = Speaker("PhoenixWarrior");
  return {
      Left(phoenix, "只要火焰足够炽烈"),
      Left(phoenix, "任何敌人都会被焚烧殆尽"),
  };
}

Lines Level20Story::BuildPreVictory() {
  const Voice guardian = Speaker("FemaleGuardian"), mage = Speaker("InternMage"), fairy = Speaker("Fairy");
  const Voice queen{"赤炼蛇女王", "Assets/Sprites/Head/Monster/Head_RedSnakeQueen.png"};
  return {
      WithSound(Right(queen, "呃啊——"), "FemaleHurt"),
      Left(guardian, "我们终于打败她了"),
      Left(mage, "好累"),
      Left(fairy, "小队再次大获全胜！"),
  };
}

Lines Level20Story::BuildPreConfrontation() {
  const Voice siren = Speaker("SerpentSiren");
  return {
      Right(siren, "听说有人类可以操纵魔物"), Right(siren, "看来就是你了"),
      Right(siren, "告诉我你是怎么做到的"),   Left(Summoner(), "......"),
      Right(siren, "不说吗，那我就动手了"),
  };
}

Lines Level20Story::BuildPostDefeat() {
  const Voice guardian = Speaker("FemaleGuardian"), mage = Speaker("InternMage"), fairy = Speaker("Fairy");
  return {
      Left(mage, "呃、打不过"),
      Left(guardian, "队长，你快跑吧，我能撑住"),
      Left(fairy, "第一次见到这么强的敌人"),
      Left(Summoner(), "......"),
  };
}

// The siren leaves in purple and the knight in white, each with a flash of 1.2 seconds on the
// narrated line that tells of it. Colour and sound therefore have to move with their line.
Lines Level20Story::BuildPostFarewell() {
  const Voice siren = Speaker("SerpentSiren"), knight = Speaker("SilverDragonKnight");
  return {
      Right(siren, "你还真是阴魂不散啊"),
      Left(knight, "我说过的，你逃不掉"),
      Right(siren, "哼，人类就是这么烦"),
      WithFlashAndSound(Narrate("说完，蛇蝎少女淹没在了一阵紫光中"), kPurpleFlash, kLongFlash, "Teleport"),
      WithFlashAndSound(Narrate("而银龙姬向你点了点头，也化作银光飞向了远方"), kWhiteFlash, kLongFlash, "DragonL"),
  };
}

}  // namespace sixfold
