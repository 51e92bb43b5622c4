#pragma once

class Node;

// A still picture of all that is to be seen of it, in its place and right above it. Nothing in it runs, takes a press
// or is found by its name.
Node& LikenessOf(const Node& shown);
bool IsLikeness(const Node& node);
