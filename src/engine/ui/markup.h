#pragma once
// Texts show tags as they are, so that a player's name can't change how it looks. Only texts that were passed to Tagged
// apply their tags:
//
//   points->SetText(Tagged("<color=#FFEA00>12</color>/20"));  // also <size=..>, <b> and <i>

#include <string>
#include <string_view>

std::string Tagged(std::string_view text);
// for a player's text inside a tagged one: "<b>" is shown as typed, and doesn't make the text bold
std::string AsTyped(std::string_view text);
