#pragma once

class Node;

// Makes a still picture of `shown`, and places it right above `shown`.
Node& SnapshotOf(const Node& shown);
bool IsSnapshot(const Node& node);
