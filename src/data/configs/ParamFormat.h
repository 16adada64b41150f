// What parameter texts in the data look like, for the check over all data. The game parses them where it uses them.
#pragma once
#include <functional>
#include <map>
#include <string>

#include "data/Enums.h"

namespace sixfold {

// A format names the fields in order: "buff,duration,param,text?" takes "Taunt,2". The fields stand apart by "," or ":"
// as in the text itself, "?" marks one that may be blank or left out, "|" another possible format, and an empty format
// takes no text. The kinds of fields are listed in the .cpp file.
std::string_view ParamFormat(SkillActionType type);
std::string_view ParamFormat(AssistEffectType type);
std::string_view ParamFormat(BuffId buff);
std::string_view ParamFormat(TrinketEffectType type);
std::string_view ParamFormat(ItemEffectType type);
std::string CheckFormat(std::string_view format, std::string_view text);  // what is wrong; empty when it fits

// A folder that needs more than a format sets its own check for a kind, which says what is wrong or nothing:
//   ParamChecks<BuffId>()[BuffId::Shatter] = [](std::string_view text) { … };
template <NamedEnum E>
std::map<E, std::function<std::string(std::string_view text)>>& ParamChecks() {
  static auto* checks = new std::map<E, std::function<std::string(std::string_view text)>>;
  return *checks;
}
template <NamedEnum E>
std::string CheckParam(E kind, std::string_view text) {
  const auto own = ParamChecks<E>().find(kind);
  return own == ParamChecks<E>().end() ? CheckFormat(ParamFormat(kind), text) : own->second(text);
}

// Data may name an effect or a sound without folder and extension.
std::string EffectAddress(std::string_view pathOrName);
std::string SoundAddress(std::string_view pathOrName);

}  // namespace sixfold
