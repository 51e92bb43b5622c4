#pragma once
// The look of each win size: a name, a sign, rays, and more coins than the size before.

#include "api/slot_kinds.h"
#include "engine/node.h"

// Returns the smallest win of this size, as a multiple of the bet. `size` must be NICE or larger.
int FewestBets(UIBigWinType size);
const char* NameOf(UIBigWinType size);

// Shows the title and the effects of this win size, and removes those of the previous size.
void ShowWinSize(Node& screen, UIBigWinType size);
void DrawWinSizeAhead(Node& screen, UIBigWinType size);  // draws the pictures of this size in advance
void ShowJackpotSize(Node& screen, double bets);  // shows a flash and falling coins; a larger jackpot has more coins
void Swell(Node& sum);                            // enlarges a sum for a moment
void MarkSum(Node& screen);                       // shows a flash, and enlarges the final sum for a moment
void FadeWinSize(Node& screen);                   // fades everything but the last coins, which fall to the ground
