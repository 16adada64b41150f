// What the configuration records share. How to write their files: README.md in this folder.
#pragma once
#include "engine/assets/Assets.h"
#include "engine/core/Record.h"

// Lists a record's members in file order, each with the name of its getter:
//   SIXFOLD_CONFIG((skillId, SkillId), (skillName, Name), (actionCount))
// This generates the reader and writer, as SIXFOLD_RECORD does, and getters such as `config.SkillId()`. A member
// without a second name has a hand-written getter. If the name is also a type, the getter starts with Get:
// `config.GetElement()`.
#define SIXFOLD_CONFIG(...)                         \
  template <class Visit>                            \
  void EachMember(Visit&& visit) {                  \
    SIXFOLD_EACH(SIXFOLD_CONFIG_VISIT, __VA_ARGS__) \
  }                                                 \
  template <class Visit>                            \
  void EachMember(Visit&& visit)                    \
      const {SIXFOLD_EACH(SIXFOLD_CONFIG_VISIT, __VA_ARGS__)} SIXFOLD_EACH(SIXFOLD_CONFIG_READ, __VA_ARGS__)
#define SIXFOLD_CONFIG_VISIT(entry) SIXFOLD_CONFIG_VISIT_MEMBER entry
#define SIXFOLD_CONFIG_VISIT_MEMBER(member, ...) visit(#member, member);
#define SIXFOLD_CONFIG_READ(entry) SIXFOLD_CONFIG_READ_MEMBER entry
#define SIXFOLD_CONFIG_READ_MEMBER(member, ...) \
  __VA_OPT__(sixfold::ReadAccess<decltype(member)> __VA_ARGS__() const { return member; })

namespace sixfold {

template <class T>
using ReadAccess = std::conditional_t<std::is_scalar_v<T>, T, const T&>;

// Base of every record that ConfigManager hands out: read-only once loaded, and there for the whole run.
struct Config : Permanent {
  Config() = default;
  std::string_view file;  // where it was read, for messages
};

// The record with this id, or null. ConfigManager implements it for each kind that other records refer to.
template <class T>
const T* FindConfig(std::string_view id);

// A reference to another record, stored as its id and looked up on use, so that record headers need not include each
// other.
template <class T>
class ConfigRef {
 public:
  ConfigRef() = default;
  ConfigRef(std::string id) : id_(std::move(id)) {}
  ConfigRef(const char* id) : id_(id) {}
  const std::string& Id() const { return id_; }
  const T* Get() const { return id_.empty() ? nullptr : FindConfig<T>(id_); }  // null for an unknown id
  explicit operator bool() const { return Get() != nullptr; }
  bool operator==(const ConfigRef&) const = default;
  void ReadValue(JsonReader& from) { id_ = from.ReadText(); }
  void WriteValue(JsonWriter& to) const { to.Text(id_); }

 private:
  std::string id_;
};

}  // namespace sixfold
