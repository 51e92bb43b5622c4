#pragma once

#include "ui/words.h"

// `left`: number of spins after the current one. 2 gives "2 SPINS LEFT", and 0 gives "LAST SPIN".
inline std::string SpinsLeftWords(int left) { return left == 0 ? "LAST SPIN" : Words::Count(left, "SPIN") + " LEFT"; }
