#pragma once
// Records what a player sees on a page, so that it can be compared with what is there later.

#include <map>
#include <string>

#include "engine/node.h"

// What a player sees, by the place of each part: its text, its picture, and whether it can be used. Without parts that
// change by themselves.
using Seen = std::map<std::string, std::string>;
Seen Look(const Node& page);
inline constexpr const char* kRestless = "";              // stands for a part that comes and goes
std::string PlaceOn(const Node& page, const Node& node);  // the node's path on the page
std::string ShownBy(const Node& node);                    // by the node alone, without its children
bool CanBeSeen(const Node& node);                         // provided that its parent can be seen
bool IsSamePage(const Seen& one, const Seen& other);

// Returns a line for each part that has changed, come or gone. Ignores points that other players have won meanwhile.
std::string Difference(const Seen& before, const Seen& after);
