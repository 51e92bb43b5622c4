#include "ui/words.h"

#include "base/numbers.h"
#include "base/texts.h"

using namespace std::chrono;

std::string Words::RemainingTime(seconds left, std::string_view afterDays) {
  if (left >= days(1)) return Count(floor<days>(left).count(), "Day").append(afterDays);
  const hh_mm_ss clock(left);
  return FormatText("{0:00}:{1:00}:{2:00}", clock.hours().count(), clock.minutes().count(), clock.seconds().count());
}

std::string Words::DurationText(seconds length) {
  if (length >= days(1) && length % days(1) == 0s) return Count(length / days(1), "Day");
  if (length < hours(1)) return Count(floor<minutes>(length).count(), "Min");
  return length == hours(1) ? "1 Hr" : TextOf(RoundEven(double(length.count()) / 3600, 2)) + " Hrs";
}

std::string Words::Level(std::int64_t level) { return "LV." + std::to_string(level); }

std::string Words::Vip(std::int64_t tier) { return "VIP " + std::to_string(tier); }

std::string Words::Count(std::int64_t number, std::string_view thing) {
  const bool isUpper = !thing.empty() && thing.back() >= 'A' && thing.back() <= 'Z';
  return FormatText("{0} {1}{2}", number, thing, number == 1 ? "" : isUpper ? "S" : "s");
}
