#pragma once

class Node;

// Shows the children of `tips` one after the other: a machine's name above its reels, and tips for the player. The
// layout may use the part "turning_tips".
// `seen`: seconds for which each tip is shown. `fades`: seconds in which it appears or disappears.
void CycleTips(Node& tips, float seen = 5, float fades = 0.3F);
