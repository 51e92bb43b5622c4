#include "themes/theme10052/bars.h"

#include "engine/tween.h"
#include "themes/theme10052/ui_theme.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"

namespace Theme10052 {

void Bars::Write(int column, bool hasZero) {
  constexpr int kDigits = 3;  // digits of an amount, as in "1.23K"
  const BalloonFair::Column& shown = columns_[std::size_t(column)];
  const Node& bar = *bars[column];
  const auto part = [&](const char* name, int number) { return bar.FindDeep(name + std::to_string(number)); };
  for (int level = 0; level < kLevels; ++level) part("Level", level)->SetActive(level == shown.Level());
  for (int pip = 0; pip < kLevels - 1; ++pip) part("Pip", pip)->SetActive(pip < shown.Pips());
  bar.FindDeep("Pips")->SetActive(shown.Level() < kLevels - 1);
  const std::int64_t coins = CoinsOf(column);
  bar.FindDeep("Amount")->Get<Text>()->SetText(
      coins > 0 || hasZero ? Coins::TransGoldByType(std::to_string(coins), EGoldShowType::Default_2, kDigits) : "");
}

void Bars::Show(Columns columns, std::int64_t bet) {
  columns_ = std::move(columns);
  columns_.resize(kReels);
  bet_ = bet;
  for (int column = 0; column < kReels; ++column) Write(column);
}

void Bars::Add(int column, int coins, int tenths) {
  BalloonFair::Column& bar = columns_[std::size_t(column)];
  const int before = bar.Level();
  bar.Add(coins, tenths);
  Write(column);
  const float size = bar.Level() > before ? 0.3F : 0.12F;
  PunchScale(*bars[column], {size, size, 0}, 0.4F, 2);
}

void Bars::Multiply(int times) {
  for (int column = 0; column < kReels; ++column) {
    columns_[std::size_t(column)].tenths *= times;
    Write(column, true);
    if (CoinsOf(column) > 0) PunchScale(*bars[column], {0.25F, 0.25F, 0}, 0.5F, 2);
  }
}

void Bars::Empty(int column) {
  columns_[std::size_t(column)] = {};
  Write(column);
}

}  // namespace Theme10052
