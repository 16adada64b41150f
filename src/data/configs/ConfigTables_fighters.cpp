/*
 * Holds the loader's helpers that don't depend on the record type, and instantiates ConfigTable
 * for eight kinds. The helpers tell the two classes of the codex folder apart, keep addresses
 * alive and pass on problems.
 */
#include "data/configs/ConfigTableLoad.h"

#include <set>

#include "engine/core/Log.h"

namespace sixfold {
namespace {

struct ClassName {
  std::string name;
  template <class Visit>
  void EachMember(Visit&& visit) {
    visit("class", name);
  }
};

}  // namespace

// The set is never destroyed and its nodes never move, so the returned view stays valid. A
// repeated address shares one entry.
std::string_view config::KeepAddress(const std::string& address) {
  static auto* kept = new std::set<std::string>;
  return *kept->insert(address).first;
}

bool config::IsOfClass(std::string_view record, std::string_view className, const std::string& address,
                       std::vector<std::string>& problems) {
  ClassName found;
  ReadJson(record, found);
  if (found.name != "CodexConfig" && found.name != "CodexOrderConfig") {
    std::string problem = address + R"(: "class" must be "CodexConfig" or "CodexOrderConfig")";
    if (std::ranges::count(problems, problem) == 0) Report(std::move(problem), problems);  // both tables read the file
  }
  return found.name == className;
}

// Logs before the move, which leaves the text unusable here.
void config::Report(std::string problem, std::vector<std::string>& problems) {
  Log::Error(problem);
  problems.push_back(std::move(problem));
}

template struct ConfigTable<UIConfig>;
template struct ConfigTable<CharacterConfig>;
template struct ConfigTable<SkillConfig>;
template struct ConfigTable<BuffConfig>;
template struct ConfigTable<ItemConfig>;
template struct ConfigTable<TrinketConfig>;
template struct ConfigTable<CharacterSkinConfig>;
template struct ConfigTable<SkinGiftConfig>;

}  // namespace sixfold
