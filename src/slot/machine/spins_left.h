#pragma once

#include "ui/words.h"

// What a hold-and-spin says of its spins.
inline std::string SpinsLeftWords(int left) { return left == 0 ? "LAST SPIN" : Words::Count(left, "SPIN") + " LEFT"; }
