#pragma once

class Node;

// Makes a still picture of `shown` with all its parts, and places it right above `shown`. Nothing in the picture moves,
// takes presses or is found by its name.
Node& SnapshotOf(const Node& shown);
bool IsSnapshot(const Node& node);
