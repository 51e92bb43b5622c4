#pragma once

class Node;

// The lobby's grounds have two looks: a member of the lounge finds leather on the wall, and bars of black and gold.
void AddLobbySkins();                // their pictures, from "lobby_wall" to "member_low"
void ChangeWithLounge(Node& place);  // the grounds in it
