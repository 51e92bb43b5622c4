#pragma once
// Functions for picks: the player taps closed items one after the other, and the server decides what each tap uncovers.

#include <string>
#include <vector>

#include "engine/task.h"
#include "engine/ui.h"

// Waits for a tap on an item, and returns its number. `byItself`: seconds after which item 0 is chosen without a tap;
// 0: never.
Task<int> AwaitTap(std::vector<Ref<Button>> items, std::string sound = {}, float byItself = 0);

// Returns what to reveal under the unopened items, in random order.
//  opened: what the player has found, as numbers from 0 to kinds - 1
//  items: number of all items; each kind is under the same number of items
std::vector<int> Others(const std::vector<int>& opened, int items, int kinds);
