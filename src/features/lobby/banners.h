#pragma once

class Node;

bool IsBanner(int id);  // a newer server may name others, which this game doesn't have
// What a banner's button opens, and the amount that it names.
void BindBanner(Node& banner, int id);
bool BindMachineBanner(Node& banner, int id);  // false: it shows no machine
int HotMachine();                              // one that many play; 0: there is none
