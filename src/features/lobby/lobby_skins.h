#pragma once

class Node;

// The lobby's backgrounds have two looks. Members of the lounge see a leather wall, and bars in black and gold.
void AddLobbySkins();                // adds their pictures, "lobby_wall" to "member_low"
void ChangeWithLounge(Node& place);  // lets the backgrounds below `place` change with the membership
