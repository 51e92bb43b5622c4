#pragma once

#include "ui/words.h"

// The text for a hold-and-spin's remaining spins: "2 SPINS LEFT", "LAST SPIN".
inline std::string SpinsLeftWords(int left) { return left == 0 ? "LAST SPIN" : Words::Count(left, "SPIN") + " LEFT"; }
