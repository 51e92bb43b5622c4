#pragma once
// Records what a player sees on a page, to compare it with the same page later.

#include <map>
#include <string>

#include "engine/node.h"

// Text, picture and usability of each element on a page, by its path. Leaves out elements that change by themselves,
// such as clocks.
using Seen = std::map<std::string, std::string>;
Seen Look(const Node& page);
inline constexpr const char* kRestless = "";              // recorded for an element that comes and goes
std::string PlaceOn(const Node& page, const Node& node);  // the node's path on the page
std::string ShownBy(const Node& node);                    // text and picture of the node alone, without its children
bool CanBeSeen(const Node& node);  // false: the node would be hidden even if its parent was visible
bool IsSamePage(const Seen& one, const Seen& other);

// Returns a line for each element that has changed, come or gone. Ignores points that other players have won meanwhile.
std::string Difference(const Seen& before, const Seen& after);
