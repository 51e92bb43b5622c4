#pragma once
// What the names of elements tell.

#include <string>
#include <string_view>
#include <vector>

// "btn_collectAll2" -> "collect", "all", "2": without what only tells the kind of element.
std::vector<std::string> WordsOf(std::string_view name);

std::string CaptionOf(std::string_view name);  // "Collect all 2"
