#pragma once

class Node;

// Draws a still copy of `shown` and all its parts, right above it. Nothing in the copy runs, takes presses or is found
// by name.
Node& SnapshotOf(const Node& shown);
bool IsSnapshot(const Node& node);
