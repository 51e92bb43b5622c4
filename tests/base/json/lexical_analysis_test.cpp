#include "base/json/lexical_analysis.h"

#include <gtest/gtest.h>

namespace {

using Tavo::Core::LexicalAnalysis;

TEST(LexicalAnalysis, RecognisesOneTokenWhereItStarts) {
  constexpr std::size_t kNotWritten = 99;
  using Recogniser = std::string_view (*)(std::string_view, std::size_t, std::size_t&);
  const struct {
    Recogniser recogniser;
    const char *text, *token;
    std::size_t end;
  } cases[] = {
      {LexicalAnalysis::isSpecialSymbol, " a", " ", 1},
      {LexicalAnalysis::isSpecialSymbol, "  ", "", kNotWritten},
      {LexicalAnalysis::isString, "\"ab\",", "\"ab\"", 4},
      {LexicalAnalysis::isString, "\"ab\"", "", kNotWritten},
      {LexicalAnalysis::isString, "\"a\\\"b\",", "\"a\\\"", 4},
      {LexicalAnalysis::isString, "\"\",", "\"\"", 2},
      {LexicalAnalysis::isDigit, "007,", "007", 3},
      {LexicalAnalysis::isDigit, "-0.5,", "-0.5", 4},
      {LexicalAnalysis::isDigit, ".5,", ".5", 2},
      {LexicalAnalysis::isDigit, "1.,", "1.", 2},
      {LexicalAnalysis::isDigit, "1e+5,", "1e+5", 4},
      {LexicalAnalysis::isDigit, "+1,", "", 0},
      {LexicalAnalysis::isDigit, "1e-5,", "", 2},
      {LexicalAnalysis::isIdentifier, "9a,", "", 0},
      {LexicalAnalysis::isIdentifier, "_a9,", "_a9", 3},
      {LexicalAnalysis::isKeyword, "nullx,", "", 5},
      {LexicalAnalysis::isKeyword, "null,", "null", 4},
      {LexicalAnalysis::IsNotKeywordIdentifer, "nullx,", "nullx", 5},
      {LexicalAnalysis::IsNotKeywordIdentifer, "null,", "", 4},
      {LexicalAnalysis::isComment, "// a\nb", "// a\n", 5},
      {LexicalAnalysis::isComment, "/*a**b*/c", "/*a**b*/", 8},
      // Unlike in C++, "**/" doesn't end a comment. Only the next "*/" does.
      {LexicalAnalysis::isComment, "/*a**/ */c", "/*a**/ */", 9},
      {LexicalAnalysis::isComment, "/a", "", 1},
  };
  for (const auto& c : cases) {
    std::size_t end = kNotWritten;
    EXPECT_EQ(c.recogniser(c.text, 0, end), c.token) << c.text;
    EXPECT_EQ(end, c.end) << c.text;
  }
}

}  // namespace
