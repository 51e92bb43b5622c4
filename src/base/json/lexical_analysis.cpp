#include "base/json/lexical_analysis.h"

namespace Tavo::Core {

// clang-format off
constexpr LexicalAnalysis::StateMatrix<5, 4> LexicalAnalysis::CommentsStateMatrix = {{
    // next state after: a slash, a star, another character, a line feed
    {1, 6, 6, 6},
    {4, 2, 6, 6},
    {2, 3, 2, 2},  // inside a block comment
    {5, 2, 2, 2},  // after a star inside a block comment
    {4, 4, 4, 5},  // inside a line comment
}};

constexpr LexicalAnalysis::StateMatrix<2, 2> LexicalAnalysis::SpecialSymbolMatrix = {{
    // next state after: a blank, another character
    {1, 3},
    {1, 2},
}};

constexpr LexicalAnalysis::StateMatrix<4, 2> LexicalAnalysis::StringMatrix = {{
    // next state after: a quote, another character
    {1, 5},
    {3, 2},
    {3, 2},
    {4, 4},  // after the closing quote
}};

constexpr LexicalAnalysis::StateMatrix<2, 4> LexicalAnalysis::IdentiferMatrix = {{
    // next state after: a letter, a digit, an underscore, another character
    {1, 3, 1, 3},
    {1, 1, 1, 2},
}};

constexpr LexicalAnalysis::StateMatrix<9, 7> LexicalAnalysis::DigitMatrix = {{
    // next state after: 0, 1 to 9, e, point, plus, minus, another character
    {2, 1, 10, 4, 10, 3, 10},
    {1, 1, 6, 4, 9, 9, 9},       // digits before the decimal point
    {1, 1, 6, 4, 9, 9, 9},       // after a leading zero
    {2, 1, 10, 4, 10, 10, 10},   // after a leading minus
    {5, 5, 6, 9, 9, 9, 9},       // directly after the decimal point
    {5, 5, 6, 9, 9, 9, 9},       // digits after the decimal point
    {8, 8, 10, 10, 7, 10, 10},   // after the "e" of an exponent, as in 1e+5
    {8, 8, 10, 10, 10, 10, 10},  // after the plus of an exponent, as in 1e+5
    {8, 8, 9, 9, 9, 9, 9},       // digits of an exponent
}};
// clang-format on

int LexicalAnalysis::isCommitInputChar(char input) {
  return input == '/' ? 0 : input == '*' ? 1 : input == '\n' ? 3 : 2;
}

int LexicalAnalysis::isSpecialSymbolInputChar(char input) {
  return std::string_view("\0\b\t\n\f\r ", 7).find(input) == std::string_view::npos ? 1 : 0;
}

int LexicalAnalysis::isStringInputChar(char input) { return input == '"' ? 0 : 1; }

int LexicalAnalysis::isIdentifierInputChar(char input) {
  if ((input >= 'a' && input <= 'z') || (input >= 'A' && input <= 'Z')) return 0;
  return input >= '0' && input <= '9' ? 1 : input == '_' ? 2 : 3;
}

int LexicalAnalysis::isDigitInputChar(char input) {
  if (input >= '1' && input <= '9') return 1;
  switch (input) {
    case '0':
      return 0;
    case 'e':
    case 'E':
      return 2;
    case '.':
      return 3;
    case '+':
      return 4;
    case '-':
      return 5;
    default:
      return 6;
  }
}

std::string_view LexicalAnalysis::isComment(std::string_view originData, std::size_t begin, std::size_t& end) {
  const std::string_view open = checkLexical(originData, &isCommitInputChar, CommentsStateMatrix, 5, 6, begin, end);
  if (open.empty()) return {};
  return originData.substr(begin, ++end - begin);  // includes the slash or line feed that ends the comment
}

std::string_view LexicalAnalysis::isSpecialSymbol(std::string_view originData, std::size_t begin, std::size_t& end) {
  return checkLexical(originData, &isSpecialSymbolInputChar, SpecialSymbolMatrix, 2, 3, begin, end);
}

std::string_view LexicalAnalysis::isString(std::string_view originData, std::size_t begin, std::size_t& end) {
  return checkLexical(originData, &isStringInputChar, StringMatrix, 4, 5, begin, end);
}

std::string_view LexicalAnalysis::isIdentifier(std::string_view originData, std::size_t begin, std::size_t& end) {
  return checkLexical(originData, &isIdentifierInputChar, IdentiferMatrix, 2, 3, begin, end);
}

std::string_view LexicalAnalysis::isKeyword(std::string_view originData, std::size_t begin, std::size_t& end) {
  const std::string_view found = isIdentifier(originData, begin, end);
  return std::ranges::find(Keywords, found) != Keywords.end() ? found : std::string_view();
}

std::string_view LexicalAnalysis::IsNotKeywordIdentifer(std::string_view originData, std::size_t begin,
                                                        std::size_t& end) {
  const std::string_view found = isIdentifier(originData, begin, end);
  return std::ranges::find(Keywords, found) == Keywords.end() ? found : std::string_view();
}

std::string_view LexicalAnalysis::isDigit(std::string_view originData, std::size_t begin, std::size_t& end) {
  return checkLexical(originData, &isDigitInputChar, DigitMatrix, 9, 10, begin, end);
}

}  // namespace Tavo::Core
