#pragma once

class Node;

// Makes a still picture of `shown`, which is drawn directly over `shown`.
Node& SnapshotOf(const Node& shown);
bool IsSnapshot(const Node& node);
