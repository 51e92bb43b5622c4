#pragma once

class Node;

// What a banner's button opens, and the amount that it names.
void BindBanner(Node& banner, int id);
bool BindMachineBanner(Node& banner, int id);  // false: it shows no machine
int HotMachine();                              // one that many play; 0: there is none
