#pragma once

class Node;

// Shows the children of `tips` one after the other.
//  seen: seconds for which each tip is shown
//  fades: seconds in which a tip appears or disappears
void CycleTips(Node& tips, float seen = 5, float fades = 0.3F);
