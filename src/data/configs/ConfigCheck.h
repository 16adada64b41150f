// Validates all configuration: finds data that loads but can't work in the game. A test runs it on the real data.
#pragma once
#include <functional>
#include <string>
#include <vector>

namespace sixfold {

class ConfigCheck {
 public:
  using Report = std::function<void(std::string_view problem)>;

  // Repeated ids, unknown references, missing assets, unreadable parameters, values out of range.
  // Each finding names file and record: "Assets/Configs/SkillConfigs/Mouse.json: MouseBite: unknown …".
  static std::vector<std::string> Run();

  // A folder with rules of its own for a kind of record adds them where it registers its classes:
  //   ConfigCheck::Rules<SkillConfig>().push_back([](const SkillConfig& skill, const auto& report) { … });
  // For parameter texts see ParamChecks in ParamFormat.h.
  template <class T>
  static std::vector<std::function<void(const T& record, const Report& report)>>& Rules() {
    static auto* rules = new std::vector<std::function<void(const T&, const Report&)>>;
    return *rules;
  }
};

}  // namespace sixfold
