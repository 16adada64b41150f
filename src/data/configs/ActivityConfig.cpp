#include "data/configs/ActivityConfig.h"

#include <chrono>

namespace sixfold {

std::optional<int> ActivityConfig::ParseDayStamp(std::string_view dateBeijing) {
  using namespace std::chrono;
  std::string date(Trim(dateBeijing));
  date = Replace(date.substr(0, date.find_first_of(" T")), "/", "-");
  const auto pieces = Split(date, '-');
  if (pieces.size() != 3) return {};
  const auto y = ParseInt(pieces[0]), m = ParseInt(pieces[1]), d = ParseInt(pieces[2]);
  if (!y || !m || !d || *y < 1 || *y > 9999 || *m < 1 || *m > 12 || *d < 1 || *d > 31) return {};
  const year_month_day day{year(*y), month(unsigned(*m)), std::chrono::day(unsigned(*d))};
  if (!day.ok()) return {};
  return int(sys_days(day).time_since_epoch().count());
}

std::string ActivityConfig::DayStampToDateString(int dayStamp) {
  using namespace std::chrono;
  const year_month_day day{sys_days(days(dayStamp))};
  const auto digits = [](int value, size_t count) {
    const std::string text = ToText(value);
    return std::string(count - std::min(count, text.size()), '0') + text;
  };
  return digits(int(day.year()), 4) + "-" + digits(int(unsigned(day.month())), 2) + "-" +
         digits(int(unsigned(day.day())), 2);
}

}  // namespace sixfold
