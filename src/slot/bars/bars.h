#pragma once
// The bars above and below every machine.

class Node;

void OpenBottomBar();
void OpenTopBar();

// Adds a panel of tools to the bottom bar, beside the win. Menus that the bar opens cover this panel.
void PutUnderBottomBar(Node& tools);
