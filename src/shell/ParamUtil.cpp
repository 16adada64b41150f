/*
 * Writes values as a count, then a tag and a text for each, parted by one control character, and
 * reads them back as typed values. Packing 5 and true gives the pieces "2", "i", "5", "b", "True".
 */
#include "shell/ParamUtil.h"

namespace sixfold {
namespace {
constexpr char kSeparator = '\x1F';
constexpr const char* kNone = "null";

template <class T>
std::any OrText(const std::optional<T>& parsed, const std::string& text) {
  // A text that doesn't parse as its tag's type is kept as text, not dropped.
  return parsed ? std::any(*parsed) : std::any(text);
}
std::optional<bool> ParseBool(const std::string& text) {
  if (EqualsIgnoreCase(text, "true")) return true;
  if (EqualsIgnoreCase(text, "false")) return false;
  return {};
}
}  // namespace

void ParamUtil::AddField(std::string& out, char tag, const std::string& text) {
  out += kSeparator, out += tag, out += kSeparator, out += text;
}
// A missing value fills two pieces as well, so that value i keeps its tag at piece 2i+1.
void ParamUtil::Add(std::string& out, std::nullptr_t) {
  for (int i = 0; i < 2; ++i) out += kSeparator, out += kNone;
}

std::vector<std::any> ParamUtil::Unpack(const std::string& packedParams) {
  const std::vector<std::string> pieces = Split(packedParams, kSeparator);
  const int count = ParseInt(pieces[0]).value_or(0);
  if (count <= 0) return {};
  // The count is read from the text, so it is capped at 1000 before it sizes the list. Values
  // whose pieces are absent stay empty.
  std::vector<std::any> values(std::min<size_t>(size_t(count), 1000));
  for (size_t i = 0; i < values.size() && 2 * i + 2 < pieces.size(); ++i) {
    const std::string &tag = pieces[2 * i + 1], &text = pieces[2 * i + 2];
    if (tag == kNone) continue;
    if (tag == "i")
      values[i] = OrText(ParseInt(text), text);
    else if (tag == "f")
      values[i] = OrText(ParseFloat(text), text);
    else if (tag == "d")
      values[i] = OrText(ParseDouble(text), text);
    else if (tag == "b")
      values[i] = OrText(ParseBool(text), text);
    else if (tag != "s" || text != kNone)
      values[i] = text;
  }
  return values;
}

}  // namespace sixfold
