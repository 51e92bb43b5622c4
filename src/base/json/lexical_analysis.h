#pragma once
// Recognises single tokens of relaxed JSON. A token is found only if another character follows, which shows where the
// token ends.

#include <array>
#include <cstddef>
#include <string_view>

namespace Tavo::Core {

class LexicalAnalysis {
 public:
  // A table of state changes. Row: the current state. Column: the kind of the next character. Entry: the new state.
  template <std::size_t rows, std::size_t columns>
  using StateMatrix = std::array<std::array<int, columns>, rows>;

  // Return the token at `begin`, or an empty text if there is none. `end` is set to the position after the token, or to
  // the first character that doesn't fit.
  static std::string_view isComment(std::string_view originData, std::size_t begin, std::size_t& end);
  // Returns white space: one or more blanks, tabs or line breaks.
  static std::string_view isSpecialSymbol(std::string_view originData, std::size_t begin, std::size_t& end);
  // Returns a string in quotes, including the quotes.
  static std::string_view isString(std::string_view originData, std::size_t begin, std::size_t& end);
  static std::string_view isIdentifier(std::string_view originData, std::size_t begin, std::size_t& end);
  static std::string_view isKeyword(std::string_view originData, std::size_t begin, std::size_t& end);
  static std::string_view IsNotKeywordIdentifer(std::string_view originData, std::size_t begin, std::size_t& end);
  // Returns a number, which may have a fraction and an exponent.
  static std::string_view isDigit(std::string_view originData, std::size_t begin, std::size_t& end);

  template <std::size_t rows, std::size_t columns>
  static std::string_view checkLexical(std::string_view originData, int (*isInputCharFunc)(char),
                                       const StateMatrix<rows, columns>& stateMatrix, int lastState, int errorState,
                                       std::size_t begin, std::size_t& end) {
    int state = 0;
    for (std::size_t place = begin; place < originData.size(); ++place) {
      state = stateMatrix[state][isInputCharFunc(originData[place])];
      if (state != lastState && state != errorState) continue;
      end = place;
      return state == lastState ? originData.substr(begin, place - begin) : std::string_view();
    }
    return {};
  }

  static int isCommitInputChar(char input);
  static int isSpecialSymbolInputChar(char input);
  static int isStringInputChar(char input);
  static int isIdentifierInputChar(char input);
  static int isDigitInputChar(char input);

  static const StateMatrix<5, 4> CommentsStateMatrix;
  static const StateMatrix<2, 2> SpecialSymbolMatrix;
  static const StateMatrix<4, 2> StringMatrix;
  static const StateMatrix<2, 4> IdentiferMatrix;
  static const StateMatrix<9, 7> DigitMatrix;
  static constexpr std::array<std::string_view, 3> Keywords = {"false", "true", "null"};
};

}  // namespace Tavo::Core
