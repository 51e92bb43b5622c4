#include "ui/coins/coin_text.h"

#include <gtest/gtest.h>

TEST(CoinTexts, ShortenWithoutLosingACoin) {
  using enum EGoldShowType;
  const struct {
    const char* amount;
    EGoldShowType type;
    int overPower, scale;
    const char* text;
  } kCases[] = {
      {"999", Default, 3, 1, "999"},           {"1234", Default_2, 3, 1, "1.23K"},
      {"1150", Default_2, 3, 1, "1.15K"},  // tests rounding: in the computer's binary numbers, 1.15 is 1.149999...
      {"1234567", Default, 3, 1, "1M"},        {"1234567", Default_1, 3, 1, "1.2M"},
      {"1234567", Default_2, 3, 1, "1.23M"},   {"1239999", Default_2, 3, 1, "1.23M"},
      {"1231000", DefaultUP_2, 3, 1, "1.24M"}, {"15000000000", DefaultUP_2, 3, 1, "15B"},
      {"12345678", Default_2, 3, 1, "12.3M"},  {"123456789", Default_2, 3, 1, "123M"},
      {"1234", NotSep_2, 12, 1, "1234"},       {"1234", Default, 12, 1000, "1,234,000"},
      {"1234", NotScale, 12, 1000, "1,234"},   {"1234.9", Default, 12, 1, "1,234"},
      {"-1234567", Default_1, 3, 1, "-1.2M"},  {"", Default, 3, 1, "Invalid Input"},
  };
  for (const auto& c : kCases)
    EXPECT_EQ(CoinText(c.amount, CoinStyle(c.type), c.overPower, c.scale), c.text) << c.amount;

  constexpr int kMillions = 2;
  const auto inMillions = [](std::int64_t amount) { return CoinTextInUnits(amount, kMillions, CoinStyle(Default_1)); };
  EXPECT_EQ(inMillions(25'000'000), "25M");
  EXPECT_EQ(inMillions(2'500'000), "2.5M");
  EXPECT_EQ(inMillions(250'000), "250K");
  EXPECT_EQ(inMillions(2'500), "2.5K");
  // the smallest and the largest win of a pay table
  EXPECT_EQ(CoinTextInUnits(1'800'000, kMillions, CoinStyle(Default)), "1.8M");
  EXPECT_EQ(CoinTextInUnits(123'900'000, kMillions, CoinStyle(Default)), "123M");
}
