#pragma once

class Node;

bool IsBanner(int id);  // false for banners of newer versions, which this game doesn't have
// Makes a banner's button open its feature, and writes the amount into its text.
void BindBanner(Node& banner, int id);
bool BindMachineBanner(Node& banner, int id);  // the same for banners about machines; false: it is another banner
int HotMachine();                              // number of a popular machine; 0: none
