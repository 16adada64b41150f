/*
 * Builds the prologue's dialogues: a route for each crystal, then the finale and the awakening
 * that both share. Each builder makes its voices and returns a new list, so they can be called in
 * any order and as often as needed. A speaker whom the player is not to recognise yet goes through
 * Unseen.
 */
#include "town/PrologueScript.h"

namespace sixfold {

using namespace script;

namespace {

// A voice with question marks for a name and no head image.
Voice Unseen() { return {"？？？", {}}; }

}  // namespace

Lines PrologueScript::BuildHumanIntro() {
  const Voice dancer = Speaker("FireDancer"), knight = Speaker("HeavyKnight"), warrior = Speaker("FemaleAxeWarrior");
  return {
      Left(dancer, "没完没了呀，队长，想想办法呗"), Right(knight, "根据情报，召唤阵应该就在附近了"),
      Left(dancer, "这句话我在30分钟前就听过了"),   Left(warrior, "来、再来！"),
      Left(warrior, "哪里，魔物，我去，哪里！"),    Right(knight, "继续前进吧，毕竟已经无路可退了"),
  };
}

Lines PrologueScript::BuildHumanBossPre() {
  const Voice mage = Speaker("EvilEyeMage"), knight = Speaker("HeavyKnight");
  return {
      Left(mage, "竟然有人类闯到了这里"),
      Right(knight, "看来我们来对地方了"),
      Left(mage, "你们是在打召唤阵的主意吧"),
      Left(mage, "想法不错，却高估了自己的实力"),
  };
}

Lines PrologueScript::BuildHumanBossEnd() { return {Left(Unseen(), "还不能放弃——")}; }

// The silver dragon speaks with the voice of BossPrologueMonster, as the knight does in
// BuildMonsterBossPost, so she looks the same on both routes. The hidden voice of
// BuildHumanBossEnd also stands on the left.
Lines PrologueScript::BuildSilverDragonLine() { return {Left(Speaker("BossPrologueMonster"), "剩下的就交给我吧")}; }

Lines PrologueScript::BuildMonsterIntro() {
  const Voice demon = Speaker("Demon"), mage = Speaker("EvilEyeMage");
  return {
      Left(demon, "魔眼大人，前方就是人类据点了"),
      Right(mage, "不费吹灰之力就过来了"),
      Right(mage, "人类的弱小可见一斑"),
      Right(mage, "我们走吧"),
  };
}

// Still hidden, but already on the left, where the knight answers in BuildMonsterBossPost.
Lines PrologueScript::BuildMonsterBossPre() { return {Left(Unseen(), "到此为止了！")}; }

Lines PrologueScript::BuildMonsterBossPost() {
  const Voice mage = Speaker("EvilEyeMage"), knight = Speaker("BossPrologueMonster");
  return {
      Right(mage, "原来是你，银龙姬"),   Right(mage, "魔人混血的杂种，可笑的叛徒"),
      Right(mage, "和你的父亲一样愚蠢"), Left(knight, "你要说的就只有这些吗"),
      Left(knight, "那就去死吧"),
  };
}

Lines PrologueScript::BuildFinaleOpening() { return {Right(Unseen(), "银龙姬吗，我听说过你")}; }

Lines PrologueScript::BuildFinaleMao() {
  // He shows his face here but stays unnamed. Taking the name from Unseen keeps it the same as in
  // BuildFinaleOpening, which also speaks from the right.
  const Voice mao{Unseen().name, "Assets/Sprites/Head/Chaos/Head_Mao.png"};
  return {
      Right(mao, "你的父亲，是个可敬的对手"),
      Right(mao, "而你，太弱了"),
  };
}

Lines PrologueScript::BuildAwakeningFairy() {
  const Voice fairy = Speaker("Fairy");
  return {
      Left(fairy, "你醒啦"),
      Left(fairy, "你的预备队员都已经到咯"),
      Left(fairy, "快去和他们见面吧"),
  };
}

// The summoner only gives a line of dots, and the fairy speaks for him from then on. Her lines
// after it make sense only in this order.
Lines PrologueScript::BuildAwakeningTavern() {
  const Voice fairy = Speaker("Fairy"), guardian = Speaker("FemaleGuardian"), mage = Speaker("InternMage");
  return {
      Left(fairy, "在面前的就是你们未来的队长"),
      Left(fairy, "鼎鼎大名的、独一无二的唤魔师大人！"),
      Right(guardian, "唤魔师大人，非常荣幸能在您的麾下效力！"),
      Right(mage, "唤、唤魔师大人，你好"),
      Left(Summoner(), "......"),
      Left(fairy, "咳咳，唤魔师大人不喜欢说话"),
      Left(fairy, "就由我来传达吧"),
      Left(fairy, "唤魔师大人说，称呼他为队长就行了"),
      Left(fairy, "但是，要成为正式的队员"),
      Left(fairy, "还需要通过一场考验"),
      Left(fairy, "事不宜迟，现在就出发吧"),
  };
}

}  // namespace sixfold
