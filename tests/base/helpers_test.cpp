#include <gtest/gtest.h>

#include "base/numbers.h"
#include "base/secrets.h"
#include "base/slot_map.h"
#include "base/texts.h"
#include "base/utf.h"

namespace {

TEST(Numbers, RoundHalvesToTheEvenNeighbour) {
  const struct {
    double value;
    int decimals;
    double rounded;
  } cases[] = {{0.5, 0, 0},    {1.5, 0, 2},    {2.5, 0, 2},      {-2.5, 0, -2},
               {0.25, 1, 0.2}, {0.35, 1, 0.4}, {1.125, 2, 1.12}, {1e300, 3, 1e300}};
  for (const auto& c : cases) EXPECT_EQ(RoundEven(c.value, c.decimals), c.rounded) << c.value;
}

TEST(Numbers, SumsWrapAround) {
  constexpr auto kMaxInt = std::numeric_limits<std::int32_t>::max();
  EXPECT_EQ(WrapAdd(kMaxInt, 1), std::numeric_limits<std::int32_t>::min());
  EXPECT_EQ(WrapSub(std::numeric_limits<std::int64_t>::min(), std::int64_t(1)),
            std::numeric_limits<std::int64_t>::max());
  EXPECT_EQ(WrapMul(kMaxInt, kMaxInt), 1);
  EXPECT_EQ(WrapMul<std::uint16_t>(65535, 65535), 1);
}

TEST(Numbers, AreReadFromWholeTextsOnly) {
  const struct {
    const char* text;
    std::optional<int> value;
  } cases[] = {{" 42\r\n", 42},   {"+7", 7},   {"-7", -7},  {"007", 7},  {"", {}},    {" ", {}},
               {"12a", {}},       {"1 2", {}}, {"+-1", {}}, {"- 1", {}}, {"1.0", {}}, {"2147483647", 2147483647},
               {"2147483648", {}}};
  for (const auto& c : cases) {
    EXPECT_EQ(ParseNumber<int>(c.text), c.value) << '"' << c.text << '"';
    EXPECT_EQ(NumberOr<int>(c.text), c.value.value_or(0));
  }
  EXPECT_EQ(ParseNumber<double>(" +1.5e2"), 150);
  EXPECT_EQ(ParseNumber<float>("-.5"), -0.5f);
  EXPECT_FALSE(ParseNumber<double>("inf"));
  EXPECT_FALSE(ParseNumber<double>("-nan"));
}

TEST(Texts, WriteValuesTheSameEverywhere) {
  const struct {
    TextValue value;
    const char* text;
  } cases[] = {{true, "True"},
               {false, "False"},
               {nullptr, ""},
               {"a", "a"},
               {-5, "-5"},
               {std::numeric_limits<std::uint64_t>::max(), "18446744073709551615"},
               {1.15f * 100, "115"},
               {0.1f, "0.1"},
               {1234567.0f, "1234567"},
               {12345678.0f, "1.234568E+07"},
               {0.1f + 0.2f, "0.3"},
               {0.1 + 0.2, "0.3"},
               {1.0 / 3, "0.333333333333333"},
               {100.0, "100"},
               {123456789012345.0, "123456789012345"},
               {1e15, "1E+15"},
               {-1.5e-7, "-1.5E-07"},
               {0.0001, "0.0001"},
               {0.00001, "1E-05"},
               {-0.0, "0"},
               {1e300, "1E+300"},
               {std::nan(""), "NaN"},
               {-HUGE_VAL, "-Infinity"}};
  for (const auto& c : cases) EXPECT_EQ(TextOf(c.value), c.text);
}

TEST(Texts, FixTheDecimals) {
  const struct {
    double value;
    int decimals;
    const char* text;
  } cases[] = {{0.125, 2, "0.13"}, {1.005, 2, "1.01"}, {2.5, 0, "3"},          {9.999, 2, "10.00"},
               {0.004, 2, "0.00"}, {0.005, 2, "0.01"}, {0.05, 0, "0"},         {-0.001, 2, "0.00"},
               {-1.25, 1, "-1.3"}, {0, 2, "0.00"},     {1234.5, 2, "1234.50"}, {1e16, 1, "10000000000000000.0"}};
  for (const auto& c : cases) EXPECT_EQ(FixedText(c.value, c.decimals), c.text) << c.value;
  EXPECT_EQ(FixedText(1.005f, 2), "1.01");
}

TEST(Texts, GroupDigits) {
  const struct {
    const char* number;
    const char* text;
  } cases[] = {{"0", "0"},
               {"999", "999"},
               {"-999", "-999"},
               {"1000", "1,000"},
               {"-1234567", "-1,234,567"},
               {"1234.5678", "1,234.5678"}};
  for (const auto& c : cases) EXPECT_EQ(GroupedText(std::string_view(c.number)), c.text);
  EXPECT_EQ(GroupedText(std::numeric_limits<std::int64_t>::min()), "-9,223,372,036,854,775,808");
}

TEST(Texts, FillFormats) {
  EXPECT_EQ(FormatText("{1}-{0}-{1}", "a", true), "True-a-True");
  EXPECT_EQ(FormatText("{0:00}:{1:D2}:{2:00}", 123, 4, -5), "123:04:-05");
  EXPECT_EQ(FormatText("{0:F2}MB {1:N0} {2:f0}%", 0.125, 1234567, 99.5f), "0.13MB 1,234,567 100%");
  EXPECT_EQ(FormatText("{{\"a\":{0}}}", 1), "{\"a\":1}");
  for (const char* broken : {"{1}", "{0", "0}", "{}", "{a}", "{0:Q}", "{0:F1000000000}", "{-1}"})
    EXPECT_THROW(FormatText(broken, 1), BadFormat) << broken;
}

TEST(Texts, SplitAndReplace) {
  EXPECT_EQ(Split("a||b|", '|'), (std::vector<std::string>{"a", "", "b", ""}));
  EXPECT_EQ(Split("", '|'), std::vector<std::string>{""});
  EXPECT_EQ(ReplaceAll("aXbXX", "X", "XY"), "aXYbXYXY");
  EXPECT_EQ(ReplaceAll("a", "", "b"), "a");
}

TEST(Utf, ReplacesInvalidBytes) {
  const struct {
    std::string_view text, clean;
  } cases[] = {{"a恭🎰", "a恭🎰"},
               {{"a\0b", 3}, {"a\0b", 3}},
               {"\xFF", "\uFFFD"},
               {"\x80z", "\uFFFDz"},
               {"\xE6\x81z", "\uFFFDz"},                // incomplete character
               {"\xC0\xAF", "\uFFFD\uFFFD"},            // character that is encoded with more bytes than necessary
               {"\xED\xA0\x80", "\uFFFD\uFFFD\uFFFD"},  // half of a surrogate pair
               {"\xF4\x90\x80\x80", "\uFFFD\uFFFD\uFFFD\uFFFD"},  // number that is too large for a character
               {"\xF0\x9F\x8E", "\uFFFD"}};
  for (const auto& c : cases) EXPECT_EQ(CleanUtf8(c.text), c.clean);
}

TEST(Utf, CountsAndCutsInUnits) {
  EXPECT_EQ(Utf16Length("恭喜获得🎰🎰x"), 9);
  EXPECT_EQ(Utf16Cut("a🎰b", 2), "a");
  EXPECT_EQ(Utf16Cut("a🎰b", 3), "a🎰");
  EXPECT_EQ(Utf16Cut("ab", 9), "ab");
  EXPECT_EQ(FromUtf16(ToUtf16("é恭🎰")), "é恭🎰");
  EXPECT_EQ(FromUtf16(std::u16string{0xD83C, u'a', 0xDFB0}), "\uFFFDa\uFFFD");
}

TEST(SlotMap, FillsTheLastHoleFirst) {
  SlotMap<std::string, int> map{{"a", 1}, {"b", 2}, {"c", 3}};
  const auto order = [&] {
    std::string keys;
    for (const auto& [key, value] : std::as_const(map)) keys += key;
    return keys;
  };
  map.Remove("a");
  map.Remove("c");
  EXPECT_EQ(order(), "b");
  map.Add("x", 4);
  map.Add("y", 5);
  map.Add("z", 6);
  EXPECT_EQ(order(), "ybxz");
  EXPECT_FALSE(map.Add("b", 7));
  map.Set("b", 8);
  EXPECT_EQ(order(), "ybxz");
  EXPECT_EQ(map.Get("b"), 8);

  map.Remove("y");
  SlotMap copy = map;
  copy["n"] = map["m"] = 9;
  EXPECT_EQ(order(), "mbxz");
  map = copy;
  EXPECT_EQ(order(), "bxzn");
}

TEST(SlotMap, GrowsWhileItIsWalked) {
  SlotMap<int, int> map{{0, 0}};
  const int* first = map.Find(0);
  for (auto& [key, value] : map)
    if (key < 1000) map.Add(key + 1, 0);
  EXPECT_EQ(map.Size(), 1001u);
  EXPECT_EQ(map.Find(0), first);
}

TEST(Secrets, AreMaskedAnywhereInAText) {
  const struct {
    const char* text;
    const char* masked;
  } cases[] = {{R"({"userId":"7","appKey" : "a\"b\\","pwd":"x"})", R"({"userId":"7","appKey" : "***","pwd":"***"})"},
               {R"({"data":"{\"token\":\"a\\\"b\",\"icon\":\"6\"}","code":200})",
                R"({"data":"{\"token\":\"***\",\"icon\":\"6\"}","code":200})"},
               {R"({"data":"userId=1&token=abc","key":12,"code":"1234"})",
                R"({"data":"userId=1&token=***","key":***,"code":"***"})"},
               {"?mobile=1&vercode=1234&action=vercode&key=a,b&password=",
                "?mobile=***&vercode=***&action=vercode&key=***&password="},
               {R"({"token":{"Key":"a"},"keys":[1]})", R"({"token":{"Key":"***"},"keys":[1]})"},
               {R"({"token":"cut off)", R"({"token":"***)"},
               {"Authorization: Bearer abc\nsessionId: 12", "Authorization: ***\nsessionId: ***"},
               {R"({"ticket":"a","openId":"b","email":"c@d"})", R"({"ticket":"***","openId":"***","email":"***"})"},
               {"code=1 http://a:80/?x=2", "code=*** http://a:80/?x=2"}};
  for (const auto& c : cases) EXPECT_EQ(MaskSecrets(c.text), c.masked);
}

}  // namespace
