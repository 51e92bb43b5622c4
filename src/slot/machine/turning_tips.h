#pragma once

class Node;

// A machine's name above its reels, and what a player should know: the children of `tips` are seen by turns. Its layout
// may have the part "turning_tips".
void TakeTurns(Node& tips, float seen = 5, float fades = 0.3F);  // seconds
