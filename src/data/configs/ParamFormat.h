// The formats of parameter texts, for the data check. The game parses the texts where it uses them.
#pragma once
#include <functional>
#include <map>
#include <string>

#include "data/Enums.h"

namespace sixfold {

// A format names the fields in order: "buff,duration,param,text?" accepts "Taunt,2". Fields are separated by "," or
// ":", as in the text itself. "?" marks a field that may be blank or missing, and "|" separates alternative formats. An
// empty format accepts no text. The field types are listed in the .cpp file.
std::string_view ParamFormat(SkillActionType type);
std::string_view ParamFormat(AssistEffectType type);
std::string_view ParamFormat(BuffId buff);
std::string_view ParamFormat(TrinketEffectType type);
std::string_view ParamFormat(ItemEffectType type);
std::string CheckFormat(std::string_view format, std::string_view text);  // the error, or "" if the text fits

// A folder that needs more than a format installs its own check, which returns the error or "":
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
