#include "ui/coins/coin_text.h"

#include <algorithm>
#include <array>

#include "base/numbers.h"

namespace {

using Wide = __int128;

struct Unit {
  int power;
  char name;
};
constexpr std::array kUnits{Unit{15, 'Q'}, Unit{12, 'T'}, Unit{9, 'B'}, Unit{6, 'M'}, Unit{3, 'K'}};

// A number with so many decimals.
struct Decimal {
  Wide digits = 0;
  int decimals = 0;

  // 1 up, -1 down, 0 to the nearest, halves away from zero.
  void Round(int to, int how) {
    for (bool isRest = false; decimals > to; --decimals) {
      const int last = int(digits % 10);
      digits /= 10;
      isRest |= last != 0;
      if (decimals == to + 1 && ((how == 1 && isRest) || (how == 0 && last >= 5))) ++digits;
    }
  }
  void DropZeros() {
    for (; decimals > 0 && digits % 10 == 0; --decimals) digits /= 10;
  }
};

std::string TextOf(Wide value) {
  std::string text;
  do text.insert(text.begin(), char('0' + int(value % 10)));
  while ((value /= 10) != 0);
  return text;
}

int DigitsOf(Wide amount) {
  int digits = 1;
  while ((amount /= 10) != 0) ++digits;
  return digits;
}

std::string Grouped(std::string digits) {
  for (int at = int(digits.size()) - 3; at > 0; at -= 3) digits.insert(std::size_t(at), ",");
  return digits;
}

// `exact`: all decimals are written, else none that is only a zero at the end.
std::string TextOf(Decimal value, bool exact) {
  std::string text = TextOf(value.digits);
  if (int(text.size()) <= value.decimals) text.insert(0, std::size_t(value.decimals) + 1 - text.size(), '0');
  const std::size_t point = text.size() - std::size_t(value.decimals);
  std::string fraction = text.substr(point);
  while (!exact && !fraction.empty() && fraction.back() == '0') fraction.pop_back();
  return Grouped(text.substr(0, point)) + (fraction.empty() ? "" : '.' + fraction);
}

std::string Shortened(const std::string& digits, const GoldTranCfg& style, int overPower, const Unit& unit) {
  const int whole = std::max(int(digits.size()) - unit.power, 1);
  const int decimals = std::min({style.remainPower + 1, unit.power, int(digits.size()) - whole});
  Decimal value{.decimals = decimals};
  for (int i = 0; i < whole + decimals; ++i) value.digits = value.digits * 10 + (digits[std::size_t(i)] - '0');
  value.Round(style.remainPower, style.floorType);
  value.DropZeros();
  bool exact = false;
  if (overPower >= 3 && int(TextOf(value.digits).size()) > overPower) {
    const int wholeDigits = int(TextOf(value.digits).size()) - value.decimals;
    value.Round(std::max(overPower - wholeDigits, 0), style.floorType);
    exact = true;
  }
  return TextOf(value, exact) + unit.name;
}

std::string TextInUnit(Wide value, int unit, int decimals, bool exact) {
  const auto found = std::ranges::find(kUnits, 3 * unit, &Unit::power);
  Decimal shown{.digits = value < 0 ? -value : value, .decimals = 3 * unit};
  shown.Round(decimals, -1);
  return (value < 0 ? "-" : "") + TextOf(shown, exact) + (found == kUnits.end() ? "" : std::string(1, found->name));
}

}  // namespace

GoldTranCfg CoinStyle(EGoldShowType type) {
  GoldTranCfg style{.remainPower = int(type) % 3};
  switch (int(type) / 3) {
    case 1:
      style.floorType = 0;
      style.bNotScale = true;
      break;
    case 2:
      style.sepType = 0;
      break;
    case 3:
      style.floorType = 1;
      break;
    case 4:
      style.bNotScale = true;
      break;
    default:
      break;
  }
  return style;
}

std::string CoinText(std::string gold, const GoldTranCfg& style, int overPower, int scale) {
  if (gold.empty()) return "Invalid Input";
  gold.resize(std::min(gold.size(), gold.find('.')));
  const bool isNegative = !gold.empty() && gold.front() == '-';
  if (isNegative) gold.erase(0, 1);
  if (gold.empty() || !std::ranges::all_of(gold, [](char c) { return c >= '0' && c <= '9'; })) return gold;
  gold.erase(0, std::min(gold.find_first_not_of('0'), gold.size() - 1));
  if (!style.bNotScale && scale != 1 && gold.size() < 28) {
    Wide amount = 0;
    for (const char digit : gold) amount = amount * 10 + (digit - '0');
    gold = TextOf(amount * scale);
  }
  const auto unit = std::ranges::find_if(
      kUnits, [&](const Unit& u) { return int(gold.size()) >= overPower + u.power - 2 && int(gold.size()) > u.power; });
  std::string text = unit == kUnits.end() ? Grouped(gold) : Shortened(gold, style, overPower, *unit);
  if (style.sepType == 0) std::erase(text, ',');
  return (isNegative ? "-" : "") + text;
}

int FittingUnit(const std::vector<std::int64_t>& amounts, int scale) {
  int least = DigitsOf(INT64_MAX), most = 1;
  for (const std::int64_t amount : amounts) {
    const int count = DigitsOf(Wide(amount) * scale);
    most = std::max(most, count);
    if (amount != 0) least = std::min(least, count);
  }
  // A row may be smaller than the unit, "0.5B", but not most of them.
  const int below = amounts.size() > 1 ? 1 : 0;
  const auto isUsual = [&](const Unit& u) {
    const auto reached =
        std::ranges::count_if(amounts, [&](std::int64_t amount) { return DigitsOf(Wide(amount) * scale) > u.power; });
    return 2 * reached >= std::ssize(amounts);
  };
  const auto unit = std::ranges::find_if(
      kUnits, [&](const Unit& u) { return most > u.power && least + below > u.power && isUsual(u); });
  return unit == kUnits.end() ? 0 : unit->power / 3;
}

std::vector<std::string> FittingTexts(const std::vector<std::int64_t>& amounts, int digits, int scale) {
  constexpr int kShortest = 3, kMostDecimals = 2;
  const bool areWhole =
      std::ranges::all_of(amounts, [&](std::int64_t amount) { return DigitsOf(Wide(amount) * scale) <= digits; });
  const int unit = areWhole ? 0 : FittingUnit(amounts, scale);
  std::vector<std::string> texts;
  for (const std::int64_t amount : amounts) {
    const Wide value = Wide(amount) * scale;
    const int whole = std::max(DigitsOf(value) - 3 * unit, 1);
    texts.push_back(TextInUnit(value, value == 0 ? 0 : unit,
                               std::clamp(std::max(digits, kShortest) - whole, 0, kMostDecimals), false));
  }
  return texts;
}

std::vector<std::string> StakeTexts(const std::vector<std::int64_t>& parts, int digits, int scale) {
  constexpr int kDecimals = 3;
  const std::int64_t largest = std::ranges::max(parts);
  const int unit = DigitsOf(Wide(largest) * scale) <= digits ? 0 : FittingUnit({largest}, scale);
  std::vector<std::string> texts;
  for (const std::int64_t part : parts) texts.push_back(TextInUnit(Wide(part) * scale, unit, kDecimals, false));
  return texts;
}

std::string ClimbingText(std::int64_t amount, int unit) {
  constexpr int kDecimals = 3;
  return TextInUnit(amount, unit, kDecimals, true);
}

int UnitOf(std::int64_t amount, int digits, int scale) {
  return std::max(0, (DigitsOf(Wide(amount) * scale) - digits + 2) / 3);
}
int DigitsOf(std::int64_t amount) { return DigitsOf(Wide(amount)); }
int DigitsWithSeparators(std::int64_t amount) {
  const int digits = DigitsOf(amount);
  return digits + (digits - 1) / 3;
}

std::string CoinTextInUnits(std::int64_t amount, int indentLevel, const GoldTranCfg& style, int scale) {
  constexpr int kWhole = 12, kShort = 3;
  if (indentLevel == 0) return CoinText(std::to_string(amount), style, kWhole, scale);
  const int power = indentLevel * 3 > 15 ? 15 : indentLevel * 3;
  const Wide scaled = Wide(amount) * (style.bNotScale ? 1 : scale), value = scaled < 0 ? -scaled : scaled;
  const int shown = DigitsOf(value) - power;
  if (shown > 0) return CoinText(std::to_string(amount), style, shown, scale);
  // Just below the unit one decimal tells enough.
  const auto unit = std::ranges::find(kUnits, power, &Unit::power);
  if (shown == 0 && unit != kUnits.end()) return (amount < 0 ? "-0." : "0.") + TextOf(value).substr(0, 1) + unit->name;
  return CoinText(std::to_string(amount), style, kShort, scale);
}
