#pragma once

class Node;

// Other threads draw the pictures below it, as they are when it stands at its full size, so that they are there when it
// is shown.
void DrawAhead(const Node& root);
