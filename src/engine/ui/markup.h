#pragma once
// Text shows markup only if it was marked with Tagged, so that a player's name can't contain any:
//
//   points->SetText(Tagged("<color=#FFEA00>12</color>/20"));  // also <size=..>, <b> and <i>

#include <string>
#include <string_view>

std::string Tagged(std::string_view text);
std::string AsTyped(std::string_view text);  // for a player's own words within a tagged text
