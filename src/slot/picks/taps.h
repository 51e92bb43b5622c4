#pragma once
// Functions for picks: the player taps closed items one after the other, and the server decides what each tap uncovers.

#include <string>
#include <vector>

#include "engine/task.h"
#include "engine/ui.h"

// Waits for a tap on one of the items, and returns its number. `sound`: replaces the common click. `byItself`: seconds
// until the first item counts as tapped; 0: never.
Task<int> AwaitTap(std::vector<Ref<Button>> items, std::string sound = {}, float byItself = 0);

// Returns what to reveal under the items that the player hasn't opened, in random order. An item's content is a number
// from 0 to kinds - 1, and each number is under the same number of items. `opened`: the numbers that the player has
// found.
std::vector<int> Others(const std::vector<int>& opened, int items, int kinds);
