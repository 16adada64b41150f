// What the scripts of the prologue and the stories write their lines with.
//
//   const Voice mage = Speaker("InternMage");
//   return {WithSound(Right(mage, "火球术——"), "FireWall"), Narrate("火焰熄灭了")};
#pragma once
#include <string>
#include <vector>

#include "data/configs/DialogueConfig.h"

namespace sixfold::script {

using Lines = std::vector<DialogueLine>;

struct Voice {
  std::string name;
  SpriteRef head;
};

Voice Speaker(const std::string& characterId);  // an unknown id is its own name, without a head
Voice Summoner();                               // the player

DialogueLine Left(const Voice& speaker, std::string text);
DialogueLine Right(const Voice& speaker, std::string text);
DialogueLine Narrate(std::string text);

// The sound "Slash" is Assets/Audio/Sound/Sound_Slash.ogg. One that fails to load is left out.
DialogueLine WithSound(DialogueLine line, const std::string& sound);
DialogueLine WithShakeAndSound(DialogueLine line, const std::string& sound);
DialogueLine WithFlashAndSound(DialogueLine line, Color color, float seconds, const std::string& sound);

}  // namespace sixfold::script
