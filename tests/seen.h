#pragma once
// Records what a player sees on a page. Tests compare it with the same page later.

#include <map>
#include <string>

#include "engine/node.h"

// What each element on a page shows, by the element's path. Elements that change by themselves, such as clocks, are
// left out.
using Seen = std::map<std::string, std::string>;
Seen Look(const Node& page);
// stands for the content of elements that appear and disappear by themselves
inline constexpr const char* kRestless = "";
std::string PlaceOn(const Node& page, const Node& node);  // returns the node's path, beginning at `page`
std::string ShownBy(const Node& node);                    // text and picture of the node itself, without its children
bool CanBeSeen(const Node& node);  // false if the node is hidden or changes by itself; doesn't check its parents
bool IsSamePage(const Seen& one, const Seen& other);

// Returns a line for each element that has changed, appeared or disappeared. In rankings, small changes don't count,
// because other players go on playing.
std::string Difference(const Seen& before, const Seen& after);
