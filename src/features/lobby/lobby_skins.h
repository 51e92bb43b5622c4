#pragma once

class Node;

// The lobby's backgrounds have two looks. Members of the lounge see a leather wall, and bars in black and gold.
void AddLobbySkins();                // registers the pictures of both looks, such as "lobby_wall" and "member_wall"
void ChangeWithLounge(Node& place);  // makes the backgrounds below `place` change when the membership begins or ends
