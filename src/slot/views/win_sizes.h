#pragma once
// What a big win's size looks like: a name, a sign, rays, and more coins than the size before.

#include "api/slot_kinds.h"
#include "engine/node.h"

int FewestBets(UIBigWinType size);  // that such a win is worth, from NICE on
const char* NameOf(UIBigWinType size);

// From now on. Of "Title", "Sign", "Rays", "RaysBehind", "Rain" and "Flash" the screen may lack any.
void ShowWinSize(Node& screen, UIBigWinType size);
void DrawWinSizeAhead(Node& screen, UIBigWinType size);  // it will be shown soon
void ShowJackpotSize(Node& screen, double bets);         // a flash, and the more coins the more it is worth
void Swell(Node& sum);                                   // that has been counted
void MarkSum(Node& screen);                              // it is the final one
void FadeWinSize(Node& screen);                          // but for the last coins, which fall to the ground
