/*
 * Moves records between JSON and memory through tables of member names, offsets and function
 * pointers, so that one loop serves different record types. When reading, the names in the text
 * choose the members; when writing, the table sets the order. A table fits only the type it was
 * built from. Colours and 2D vectors have functions of their own, which read a short form as well
 * as an object and write the object.
 */
#include "engine/core/Record.h"

namespace sixfold {

void AddMember(MemberReaders& to, MemberReader member) { to.push_back(member); }
void AddMember(MemberWriters& to, MemberWriter member) { to.push_back(member); }

void ReadMembers(JsonReader& from, void* record, const MemberReaders& members) {
  std::string name;
  size_t next = 0;  // written in order, so the next member is usually the one after the last
  for (from.BeginObject(); from.NextMember(name);) {
    // Searches the table as a ring that starts at next, so members in another order are found too:
    // with A, B, C in the table and A, C, B in the text, the last search begins at A again and
    // finds B on the second try. An unknown name takes one full turn and leaves next at the same
    // member. With an empty table the first condition keeps the modulo by zero from being reached.
    size_t tried = 0;
    while (tried < members.size() && name != members[next % members.size()].name) ++next, ++tried;
    if (tried == members.size()) {
      if (from.strict) from.Problem("unknown member");
      from.Skip();
      continue;
    }
    const MemberReader& member = members[next++ % members.size()];
    member.read(from, static_cast<char*>(record) + member.offset);
  }
}

void WriteMembers(JsonWriter& to, const void* record, const MemberWriters& members) {
  to.BeginObject();
  for (const MemberWriter& member : members) {
    to.Member(member.name);
    member.write(to, static_cast<const char*>(record) + member.offset);
  }
  to.EndObject();
}

void ReadColor(JsonReader& from, Color& value) {
  if (from.Peek() == JsonReader::Kind::Text) {
    const std::string text = from.ReadText();
    uint32_t number = 0;
    bool fits = (text.size() == 7 || text.size() == 9) && text[0] == '#';
    for (size_t i = 1; fits && i < text.size(); ++i) {
      const char c = text[i];
      const int digit = c >= '0' && c <= '9'   ? c - '0'
                        : c >= 'a' && c <= 'f' ? c - 'a' + 10
                        : c >= 'A' && c <= 'F' ? c - 'A' + 10
                                               : -1;
      // A bad digit ends the loop, and the number spoilt by its -1 is not used.
      fits = digit >= 0;
      number = number << 4 | uint32_t(digit);
    }
    if (!fits) return from.Problem("\"" + text + "\" is no colour");
    // In the long form the lowest eight bits are the alpha: "#FF000080" gives FF0000 with 128 /
    // 255, about 0.5.
    value = text.size() == 7 ? Color::FromHex(number) : Color::FromHex(number >> 8, float(number & 255) / 255);
    return;
  }
  // Channels that the object does not name keep the value they had.
  std::string name;
  for (from.BeginObject(); from.NextMember(name);) {
    if (name == "r")
      value.r = from.ReadFloat();
    else if (name == "g")
      value.g = from.ReadFloat();
    else if (name == "b")
      value.b = from.ReadFloat();
    else if (name == "a")
      value.a = from.ReadFloat();
    else
      from.Skip();
  }
}

void WriteColor(JsonWriter& to, const Color& value) {
  to.BeginObject();
  to.Name("r"), to.Float(value.r), to.Name("g"), to.Float(value.g), to.Name("b"), to.Float(value.b), to.Name("a"),
      to.Float(value.a);
  to.EndObject();
}

void ReadVec2(JsonReader& from, Vec2& value) {
  if (from.Peek() == JsonReader::Kind::Object) {
    std::string name;
    for (from.BeginObject(); from.NextMember(name);) {
      if (name == "x")
        value.x = from.ReadFloat();
      else if (name == "y")
        value.y = from.ReadFloat();
      else
        from.Skip();
    }
    return;
  }
  // A list with one item leaves y as it was; items after the second are skipped.
  int i = 0;
  for (from.BeginList(); from.NextItem(); ++i) {
    if (i == 0)
      value.x = from.ReadFloat();
    else if (i == 1)
      value.y = from.ReadFloat();
    else
      from.Skip();
  }
}

void WriteVec2(JsonWriter& to, const Vec2& value) {
  to.BeginObject();
  to.Name("x"), to.Float(value.x), to.Name("y"), to.Float(value.y);
  to.EndObject();
}

}  // namespace sixfold
