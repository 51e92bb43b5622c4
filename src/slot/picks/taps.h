#pragma once
// Functions for picks: the player taps closed items one after the other, and the server decides what each tap uncovers.

#include <string>
#include <vector>

#include "engine/task.h"
#include "engine/ui.h"

// Waits for a tap on one of the items, and returns its number. `sound`: replaces the common click. `byItself`: seconds
// until the first item counts as tapped; 0: never.
Task<int> AwaitTap(std::vector<Ref<Button>> items, std::string sound = {}, float byItself = 0);

// Returns what the closed items show at the end, in random order. There are `kinds` kinds, from 0 on, each under the
// same number of items.
std::vector<int> Others(const std::vector<int>& opened, int items, int kinds);
