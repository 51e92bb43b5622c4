#pragma once
// Returns all visible texts in an element and below it, without formatting tags: "DAY 1, 150M, +1".

#include <regex>
#include <sstream>

#include "engine/driver.h"

inline std::string WordsIn(const Driver& game, const std::string& part) {
  static const std::regex kColor("<[^>]*>"), kText("  Text \"(.*)\"");
  std::istringstream tree(std::regex_replace(game.Tree(part), kColor, ""));
  std::string words;
  for (std::string line; std::getline(tree, line);)
    if (std::smatch text; std::regex_search(line, text, kText) && !text[1].str().empty())
      words += (words.empty() ? "" : ", ") + text[1].str();
  return words;
}
