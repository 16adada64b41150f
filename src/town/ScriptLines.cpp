/*
 * Builds dialogue lines in code, for scripts that do not read them from the config. Each line
 * starts in Line, which fills in the mode, text, name and head. The With functions take a finished
 * line by value, append their effects and hand it back, so calls can be nested and the effects
 * keep the order in which they were added.
 */
#include "town/ScriptLines.h"

#include "data/ConfigManager.h"
#include "data/configs/CharacterConfig.h"
#include "engine/media/AudioClip.h"

namespace sixfold::script {
namespace {

DialogueLine Line(DialogueMode mode, const Voice& speaker, std::string text) {
  return {.mode = mode, .text = std::move(text), .speakerName = speaker.name, .avatar = speaker.head};
}

}  // namespace

Voice Speaker(const std::string& characterId) {
  const CharacterConfig* config = ConfigManager::FindCharacterConfig(characterId);
  return config ? Voice{config->characterName, config->headPath} : Voice{characterId, {}};
}

Voice Summoner() { return {"唤魔师", "Assets/Sprites/Head/Npc/Head_Altar.png"}; }

DialogueLine Left(const Voice& speaker, std::string text) { return Line(DialogueMode::Left, speaker, std::move(text)); }

DialogueLine Right(const Voice& speaker, std::string text) {
  return Line(DialogueMode::Right, speaker, std::move(text));
}

// The empty Voice leaves the line without a name or a head.
DialogueLine Narrate(std::string text) { return Line(DialogueMode::Center, {}, std::move(text)); }

DialogueLine WithSound(DialogueLine line, const std::string& sound) {
  if (const AudioClipRef clip("Assets/Audio/Sound/Sound_" + sound + ".ogg"); clip)
    line.effects.push_back({.type = DialogueEffectType::Sound, .clip = clip});
  return line;
}

DialogueLine WithShakeAndSound(DialogueLine line, const std::string& sound) {
  line.effects.push_back({.type = DialogueEffectType::Shake});
  return WithSound(std::move(line), sound);
}

// The seconds travel in param, which the effect player reads as the flash's duration.
DialogueLine WithFlashAndSound(DialogueLine line, Color color, float seconds, const std::string& sound) {
  line.effects.push_back({.type = DialogueEffectType::Flash, .param = seconds, .color = color});
  return WithSound(std::move(line), sound);
}

}  // namespace sixfold::script
