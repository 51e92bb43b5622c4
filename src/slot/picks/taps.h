#pragma once
// A pick is a loop over taps; what each uncovers is the server's.

#include <string>
#include <vector>

#include "engine/task.h"
#include "engine/ui.h"

// Which one the player taps; when he doesn't for so many seconds, the first. `sound` is heard in place of the common
// click.
Task<int> Tapped(std::vector<Ref<Button>> items, std::string sound = {}, float byItself = 0);

// What the items that stayed closed show at the end, in any order. Each kind, from 0 on, lies below equally many.
std::vector<int> Others(const std::vector<int>& opened, int items, int kinds);
