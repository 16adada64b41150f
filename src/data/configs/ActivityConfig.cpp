/*
 * Converts between date text and day numbers counted from 1970-01-01, returning nothing for text
 * that isn't a real date.
 */
#include "data/configs/ActivityConfig.h"

#include <chrono>

namespace sixfold {

std::optional<int> ActivityConfig::ParseDayStamp(std::string_view dateBeijing) {
  using namespace std::chrono;
  // No allocation here: the slime hub asks for the phase in every frame.
  std::string_view date = Trim(dateBeijing);
  date = date.substr(0, date.find_first_of(" T"));
  const size_t first = date.find_first_of("-/"), last = date.find_last_of("-/");
  // Equal positions mean one separator or none at all, so there are no three parts to read.
  if (first == last) return {};
  const auto y = ParseInt(date.substr(0, first)), m = ParseInt(date.substr(first + 1, last - first - 1)),
             d = ParseInt(date.substr(last + 1));
  if (!y || !m || !d || *y < 1 || *y > 9999 || *m < 1 || *m > 12 || *d < 1 || *d > 31) return {};
  const year_month_day day{year(*y), month(unsigned(*m)), std::chrono::day(unsigned(*d))};
  // Catches days the month doesn't have, such as 2026-02-30, which pass the range checks above.
  if (!day.ok()) return {};
  return int(sys_days(day).time_since_epoch().count());
}

std::string ActivityConfig::DayStampToDateString(int dayStamp) {
  using namespace std::chrono;
  const year_month_day day{sys_days(days(dayStamp))};
  const auto digits = [](int value, size_t count) {
    const std::string text = ToText(value);
    // Pads with zeros on the left, so month 6 becomes "06"; longer text is kept whole.
    return std::string(count - std::min(count, text.size()), '0') + text;
  };
  return digits(int(day.year()), 4) + "-" + digits(int(unsigned(day.month())), 2) + "-" +
         digits(int(unsigned(day.day())), 2);
}

}  // namespace sixfold
