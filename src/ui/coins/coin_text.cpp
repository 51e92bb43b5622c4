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

// A decimal number. For example, 1.25 has the `digits` 125 and 2 `decimals`.
struct Decimal {
  Wide digits = 0;
  int decimals = 0;

  // Rounds to `to` decimals. `how`:
  // - 1: up
  // - -1: down
  // - 0: to the nearest; halves away from zero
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

// Writes a decimal number as a text. If `exact` is true, keeps zeros at the end, as in "1.50".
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

int DigitsWithSeparators(std::int64_t amount) {
  const int digits = DigitsOf(Wide(amount));
  return digits + (digits - 1) / 3;
}

std::string CoinTextInUnits(std::int64_t amount, int indentLevel, const GoldTranCfg& style, int scale) {
  constexpr int kAllDigits = 12, kShortDigits = 3;
  if (indentLevel == 0) return CoinText(std::to_string(amount), style, kAllDigits, scale);
  const int power = indentLevel * 3 > 15 ? 15 : indentLevel * 3;
  const Wide scaled = Wide(amount) * (style.bNotScale ? 1 : scale), value = scaled < 0 ? -scaled : scaled;
  const int shown = DigitsOf(value) - power;
  GoldTranCfg withDecimal = style;
  withDecimal.remainPower = std::max(style.remainPower, 1);
  return CoinText(std::to_string(amount), withDecimal, shown > 0 ? shown : kShortDigits, scale);
}
