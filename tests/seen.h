#pragma once
// What a player sees of a page, taken down so that it can be compared with what he sees later.

#include <map>
#include <string>

#include "engine/node.h"

// By the place of what shows it: its text, its picture, whether it can be used. What belongs to a moment is left out.
using Seen = std::map<std::string, std::string>;
Seen Look(const Node& page);
inline constexpr const char* kRestless = "";              // in place of what comes and goes
std::string PlaceOn(const Node& page, const Node& node);  // its path there
std::string ShownBy(const Node& node);                    // without what is below it
bool CanBeSeen(const Node& node);                         // if the one above it can
bool IsSamePage(const Seen& one, const Seen& other);

// A line for each that has changed, come or gone. None for what others have won meanwhile.
std::string Difference(const Seen& before, const Seen& after);
