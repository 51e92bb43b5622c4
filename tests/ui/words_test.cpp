#include "ui/words.h"

#include <gtest/gtest.h>

namespace {

using namespace std::chrono_literals;

TEST(Words, SayHowMuchTimeIsLeft) {
  struct Case {
    std::chrono::seconds left;
    std::string_view after, text;
  };
  for (const Case& want : {Case{0s, " left", "00:00:00"},
                           {23h + 59min + 59s, " left", "23:59:59"},
                           {24h, "", "1 Day"},
                           {47h, " left", "1 Day left"},
                           {53h, " left", "2 Days left"},
                           {2400h, "", "100 Days"}})
    EXPECT_EQ(Words::RemainingTime(want.left, want.after), want.text);
}

TEST(Words, SayHowLongABoostOrACardLasts) {
  struct Case {
    std::chrono::seconds length;
    std::string_view text;
  };
  for (const Case& want : {Case{1min, "1 Min"},
                           {45min, "45 Mins"},
                           {1h, "1 Hr"},
                           {90min, "1.5 Hrs"},
                           {70min, "1.17 Hrs"},
                           {24h, "1 Day"},
                           {36h, "36 Hrs"},
                           {720h, "30 Days"}})
    EXPECT_EQ(Words::DurationText(want.length), want.text);
}

TEST(Words, CountInThePlural) {
  EXPECT_EQ(Words::Count(1, "HOUR"), "1 HOUR");
  EXPECT_EQ(Words::Count(0, "LEVEL"), "0 LEVELS");
  EXPECT_EQ(Words::Count(2, "day"), "2 days");
}

}  // namespace
