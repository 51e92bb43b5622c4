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
      {"1150", Default_2, 3, 1, "1.15K"},  // 1.149999... in binary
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
  EXPECT_EQ(inMillions(250'000), "0.2M");
  EXPECT_EQ(inMillions(2'500), "2.5K");
}

TEST(CoinTexts, TakeTheRoomThatTheyHave) {
  const struct {
    std::vector<std::int64_t> amounts;
    int digits;
    std::vector<std::string> texts;
  } kCases[] = {
      {{1'500'000'000}, 3, {"1.5B"}},
      {{12'349'999}, 3, {"12.3M"}},
      {{187'500'000'000}, 4, {"187.5B"}},
      {{12'000'000}, 3, {"12M"}},
      {{1'500'000}, 7, {"1,500,000"}},
      {{999}, 3, {"999"}},
      {{0}, 3, {"0"}},
      {{-1'500'000}, 3, {"-1.5M"}},
      {{500'000'000, 1'500'000'000, 12'000'000'000}, 3, {"0.5B", "1.5B", "12B"}},
      {{8'000'000, 300'000'000'000}, 3, {"8M", "300,000M"}},
      {{500, 900'000}, 6, {"500", "900,000"}},
      {{1'050'000'000}, 9, {"1.05B"}},
      {{472'904'625'999'000}, 12, {"472.9T"}},
      {{}, 3, {}},
  };
  for (const auto& c : kCases) EXPECT_EQ(FittingTexts(c.amounts, c.digits), c.texts);
  EXPECT_EQ(FittingTexts({9'504'000'000'000'000}, 4, 1000), std::vector<std::string>{"9,504Q"}) << "the largest pack";
  EXPECT_EQ(ClimbingText(9'018'038'000, 3), "9.018B");
  EXPECT_EQ(ClimbingText(900'100'000'000, 3), "900.100B") << "as many decimals as a moment before";
  const std::vector<std::string> stakes{"1.5B", "0.3B", "0.375B", "2.175B"};
  EXPECT_EQ(StakeTexts({1'500'000'000, 300'000'000, 375'000'000, 2'175'000'000}, 9), stakes) << "what he pays";
}

TEST(CoinTexts, KeepTheirUnitWhileTheyCount) {
  constexpr int kDigits = 12, kScale = 1000;
  const GoldTranCfg style = CoinStyle(EGoldShowType::Default);
  for (std::int64_t end = 1'234'567; end < INT64_MAX / 10; end *= 10) {
    const int unit = UnitOf(end, kDigits, kScale);
    const std::string last = CoinTextInUnits(end, unit, style, kScale);
    EXPECT_EQ(last, CoinText(std::to_string(end), style, kDigits, kScale)) << "it ends as it stays";
    if (unit > 0) EXPECT_EQ(CoinTextInUnits(end / 5, unit, style, kScale).back(), last.back());
  }
}
