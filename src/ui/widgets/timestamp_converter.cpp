#include "ui/widgets/timestamp_converter.h"

#include <chrono>

#include "base/texts.h"

std::string TimestampConverter::ConvertTimestamp(std::int64_t timestamp) {
  using namespace std::chrono;
  constexpr std::string_view kMonths[] = {"Jan", "Feb", "Mar", "Apr", "May", "Jun",
                                          "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"};
  const year_month_day date(floor<days>(sys_seconds(seconds(timestamp))));
  const int day = int(unsigned(date.day()));
  return FormatText("{0}.{1:00}{2}, {3}", kMonths[unsigned(date.month()) - 1], day, GetDaySuffix(day),
                    int(date.year()));
}

std::string_view TimestampConverter::GetDaySuffix(int day) {
  if (day >= 11 && day <= 13) return "th";
  switch (day % 10) {
    case 1:
      return "st";
    case 2:
      return "nd";
    case 3:
      return "rd";
    default:
      return "th";
  }
}
