#pragma once
// A text shows what it gets as it stands, so that nobody's name is read as markup. What has some says so:
//
//   points->SetText(Tagged("<color=#FFEA00>12</color>/20"));  // also <size=..>, <b> and <i>

#include <string>
#include <string_view>

std::string Tagged(std::string_view text);
std::string AsTyped(std::string_view text);  // for what a player has written, within it
