// Records: plain structs that list their members once, and get a JSON reader and writer from that list.
//
//   struct LootSave {
//     int Type = 0;
//     std::string Id;
//     SIXFOLD_RECORD(Type, Id)
//   };
//   LootSave loot;
//   ReadJson(text, loot);
//   std::string saved = WriteJson(loot);
//
// When reading, a missing member keeps its default, an unknown one is ignored, and null is read as "". Members are
// written in the listed order.
#pragma once
#include <concepts>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/core/Enum.h"
#include "engine/core/Geometry.h"
#include "engine/core/Json.h"
#include "engine/core/Macros.h"
#include "engine/core/Numbers.h"
#include "engine/core/OrderedMap.h"

// The C++ name is also the name in the text, so renaming a member changes the format, and texts
// written earlier no longer fill it.
#define SIXFOLD_RECORD_MEMBER(member) visit(#member, member);
// Lists the members in file order. A derived record also lists the inherited ones.
#define SIXFOLD_RECORD(...)                          \
  template <class Visit>                             \
  void EachMember(Visit&& visit) {                   \
    SIXFOLD_EACH(SIXFOLD_RECORD_MEMBER, __VA_ARGS__) \
  }                                                  \
  template <class Visit>                             \
  void EachMember(Visit&& visit) const {             \
    SIXFOLD_EACH(SIXFOLD_RECORD_MEMBER, __VA_ARGS__) \
  }

namespace sixfold {

// Takes a member of any type and does nothing. It lets IsRecord test whether EachMember can be
// called.
struct NoVisit {
  template <class T>
  void operator()(const char*, T&&) {}
};
template <class T>
concept IsRecord = requires(T& record) { record.EachMember(NoVisit{}); };

// Type-erased tables of a record's members. Reading and writing are separate because most records need only one of
// them.
struct MemberReader {
  // The text is not copied, so it must live as long as the table. The literals that SIXFOLD_RECORD
  // makes do.
  const char* name;
  // Bytes from the start of the record to the member, measured on a sample of the record's exact
  // type.
  size_t offset;
  // Casts the pointer back to the member's type, so it belongs to this offset and no other.
  void (*read)(JsonReader& from, void* value);
};
struct MemberWriter {
  const char* name;
  size_t offset;
  void (*write)(JsonWriter& to, const void* value);
};
using MemberReaders = std::vector<MemberReader>;
using MemberWriters = std::vector<MemberWriter>;
void ReadMembers(JsonReader& from, void* record, const MemberReaders& members);
void WriteMembers(JsonWriter& to, const void* record, const MemberWriters& members);
void AddMember(MemberReaders& to, MemberReader member);  // out of line: it is called for every member of every record
void AddMember(MemberWriters& to, MemberWriter member);

// Declared ahead because the tables below take the address of one instance per member type.
template <class T>
void ReadErased(JsonReader& from, void* value);
template <class T>
void WriteErased(JsonWriter& to, const void* value);

// Builds the table on the first call for T and keeps it from then on. It finds the members by
// running EachMember on a sample, so T needs a default constructor. An offset is the distance
// between the member's address and the sample's, which means that the members visited must lie
// inside the record itself.
template <IsRecord T>
const MemberReaders& ReadersOf() {
  static const MemberReaders members = [] {
    MemberReaders table;
    T sample;
    sample.EachMember([&]<class V>(const char* name, V& member) {
      AddMember(table,
                {name, size_t(reinterpret_cast<char*>(&member) - reinterpret_cast<char*>(&sample)), ReadErased<V>});
    });
    return table;
  }();
  return members;
}
// Works like ReadersOf, but a type's table refers to WriteErased, so a type that is only read
// needs no writers for its members.
template <IsRecord T>
const MemberWriters& WritersOf() {
  static const MemberWriters members = [] {
    MemberWriters table;
    T sample;
    sample.EachMember([&]<class V>(const char* name, V& member) {
      AddMember(table,
                {name, size_t(reinterpret_cast<char*>(&member) - reinterpret_cast<char*>(&sample)), WriteErased<V>});
    });
    return table;
  }();
  return members;
}

// --- Reading and writing of single values. Classes may bring their own: void ReadValue(JsonReader&),
// WriteValue(JsonWriter&) const.
template <class T>
concept OwnValue = requires(T& v, const T& c, JsonReader& r, JsonWriter& w) { v.ReadValue(r), c.WriteValue(w); };

template <class T>
void ReadValue(JsonReader& from, T& value);
template <class T>
void WriteValue(JsonWriter& to, const T& value);

// These traits choose the branch in ReadValue and WriteValue. They match the plain forms: a vector
// with its own allocator or a unique_ptr with its own deleter is not recognised.
template <class T>
inline constexpr bool kIsVector = false;
template <class T>
inline constexpr bool kIsVector<std::vector<T>> = true;
template <class T>
inline constexpr bool kIsOptional = false;
template <class T>
inline constexpr bool kIsOptional<std::optional<T>> = true;
template <class T>
inline constexpr bool kIsPointer = false;
template <class T>
inline constexpr bool kIsPointer<std::shared_ptr<T>> = true;
template <class T>
inline constexpr bool kIsPointer<std::unique_ptr<T>> = true;
template <class T>
inline constexpr bool kIsOrderedMap = false;
// Only text keys match, because the names in a JSON object are text.
template <class V>
inline constexpr bool kIsOrderedMap<OrderedMap<std::string, V>> = true;
template <class T>
inline constexpr bool kIsOrderedSet = false;
template <class V>
inline constexpr bool kIsOrderedSet<OrderedSet<V>> = true;

void ReadColor(JsonReader& from, Color& value);  // "#RRGGBB", "#RRGGBBAA" or {"r":1,"g":1,"b":1,"a":1}
void WriteColor(JsonWriter& to, const Color& value);
void ReadVec2(JsonReader& from, Vec2& value);  // [1, 2] or {"x":1,"y":2}
void WriteVec2(JsonWriter& to, const Vec2& value);

// Chooses the branch for T at compile time. The order matters: a class's own ReadValue comes
// before everything else, and a record is what remains at the end. Record members are read in
// place, which is why those missing from the text keep their defaults.
template <class T>
void ReadValue(JsonReader& from, T& value) {
  // bool is integral in C++ but is not a number in JSON, so it is left out here.
  constexpr bool kNumber = (std::integral<T> && !std::same_as<T, bool>) || std::floating_point<T>;
  if constexpr (OwnValue<T>) {
    value.ReadValue(from);
  } else if (kNumber && from.Peek() != JsonReader::Kind::Number) {
    from.ReadInt();  // notes the problem; the default stays
  } else if constexpr (std::same_as<T, bool>) {
    value = from.ReadBool();
  } else if constexpr (std::same_as<T, float>) {
    value = from.ReadFloat();
  } else if constexpr (std::same_as<T, double>) {
    value = from.ReadDouble();
  } else if constexpr (std::same_as<T, uint64_t>) {
    // Kept apart from the other integers, since values from 2^63 up do not fit into the int64_t
    // used below.
    value = from.ReadUnsigned();
  } else if constexpr (std::integral<T>) {
    const int64_t wide = from.ReadInt();
    // A value out of range becomes the nearest limit instead of wrapping around: for uint8_t, 300
    // gives 255 and -5 gives 0.
    value = T(std::clamp<int64_t>(wide, std::numeric_limits<T>::min(), std::numeric_limits<T>::max()));
  } else if constexpr (std::same_as<T, std::string>) {
    value = from.ReadText();
  } else if constexpr (NamedEnum<T>) {  // by name in configuration, by number in saves
    // A name or number that the enum does not have is noted as a problem, and value stays as it
    // was.
    if (from.Peek() == JsonReader::Kind::Text) {
      const std::string name = from.ReadText();
      if (const auto found = ParseEnum<T>(name))
        value = *found;
      else
        from.Problem("unknown name \"" + name + "\"");
    } else {
      const int64_t number = from.ReadInt();
      if (const auto found = EnumFromNumber<T>(number))
        value = *found;
      else
        from.Problem("unknown number " + ToText(number));
    }
  } else if constexpr (std::same_as<T, Color>) {
    ReadColor(from, value);
  } else if constexpr (std::same_as<T, Vec2>) {
    ReadVec2(from, value);
  } else if constexpr (kIsVector<T>) {
    // The list replaces the default contents; it is not appended to them.
    value.clear();
    for (from.BeginList(); from.NextItem();) {
      // Made anew for each item, so that members missing from one item do not show the values of
      // the item before.
      typename T::value_type item{};
      ReadValue(from, item);
      value.push_back(std::move(item));
    }
  } else if constexpr (kIsOrderedSet<T>) {
    value.Clear();
    for (from.BeginList(); from.NextItem();) {
      std::remove_cvref_t<decltype(value.At(0))> item{};
      ReadValue(from, item);
      // A repeated item is dropped, and the first one keeps its place.
      value.Add(item);
    }
  } else if constexpr (kIsOrderedMap<T>) {
    value.Clear();
    std::string name;
    for (from.BeginObject(); from.NextMember(name);) {
      const std::string key = name;
      // A name that occurs twice is read into the same entry, which keeps its first place. The
      // reference holds while the item is read, because that adds nothing to this map.
      ReadValue(from, value[key]);
    }
  } else if constexpr (kIsOptional<T>) {
    // emplace starts from a fresh value, so members missing from the text get their defaults and
    // not what the optional held before.
    if (from.ReadNull())
      value.reset();
    else
      ReadValue(from, value.emplace());
  } else if constexpr (kIsPointer<T>) {
    using Target = typename T::element_type;
    // Reads into a new object, so other owners of an old shared_ptr target do not see the change.
    // The object is exactly a Target, not of a derived type.
    if (from.ReadNull())
      value.reset();
    else
      value = T(new Target()), ReadValue(from, *value);
  } else {
    static_assert(IsRecord<T>, "this type has no reader");
    ReadMembers(from, &value, ReadersOf<T>());
  }
}

template <class T>
void WriteValue(JsonWriter& to, const T& value) {
  if constexpr (OwnValue<T>) {
    value.WriteValue(to);
  } else if constexpr (std::same_as<T, bool>) {
    to.Bool(value);
  } else if constexpr (std::same_as<T, float>) {
    to.Float(value);
  } else if constexpr (std::same_as<T, double>) {
    to.Double(value);
  } else if constexpr (std::same_as<T, uint64_t>) {
    to.Unsigned(value);
  } else if constexpr (std::integral<T> || std::is_enum_v<T>) {
    // Enums are written as numbers, so giving an enumerator another number changes the meaning of
    // texts already saved. An enum that is not a NamedEnum can be written but has no reader.
    to.Int(int64_t(value));
  } else if constexpr (std::same_as<T, std::string>) {
    to.Text(value);
  } else if constexpr (std::same_as<T, Color>) {
    WriteColor(to, value);
  } else if constexpr (std::same_as<T, Vec2>) {
    WriteVec2(to, value);
  } else if constexpr (kIsVector<T> || kIsOrderedSet<T>) {
    to.BeginList();
    for (const auto& item : value) WriteValue<std::remove_cvref_t<decltype(item)>>(to, item);
    to.EndList();
  } else if constexpr (kIsOrderedMap<T>) {
    to.BeginObject();
    // Entries go out in their order of insertion, so reading them back restores that order.
    for (const auto& [key, item] : value) to.Name(key), WriteValue(to, item);
    to.EndObject();
  } else if constexpr (kIsOptional<T> || kIsPointer<T>) {
    // An empty one is written as null, which ReadValue turns back into an empty one.
    if (value)
      WriteValue(to, *value);
    else
      to.Null();
  } else {
    static_assert(IsRecord<T>, "this type has no writer");
    WriteMembers(to, &value, WritersOf<T>());
  }
}

template <class T>
void ReadErased(JsonReader& from, void* value) {
  ReadValue(from, *static_cast<T*>(value));
}
template <class T>
void WriteErased(JsonWriter& to, const void* value) {
  WriteValue(to, *static_cast<const T*>(value));
}

// Reads a whole text. Throws JsonError if it is malformed; values of the wrong type are listed in `problems`.
template <class T>
void ReadJson(std::string_view text, T& value, std::vector<std::string>* problems = nullptr) {
  JsonReader reader(text);
  // Reads straight into value, so if the text proves malformed later on, value may already be
  // partly changed. The problems are handed over only after Finish, so a throw leaves that list as
  // it was.
  ReadValue(reader, value);
  reader.Finish();
  if (problems) problems->insert(problems->end(), reader.Problems().begin(), reader.Problems().end());
}
template <class T>
std::string WriteJson(const T& value, bool pretty = false) {
  std::string out;
  JsonWriter writer(out, pretty);
  WriteValue(writer, value);
  return out;
}

}  // namespace sixfold
