#pragma once
// Splits the names of elements into words.

#include <string>
#include <string_view>
#include <vector>

// "btn_collectAll2" gives "collect", "all", "2". Words for the kind of element, e.g. "btn", are left out.
std::vector<std::string> WordsOf(std::string_view name);

std::string CaptionOf(std::string_view name);  // makes a caption from a name: "btn_collectAll2" gives "Collect all 2"
