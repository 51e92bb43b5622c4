#pragma once

class Node;

bool IsBanner(int id);  // false for banners of newer versions, which this game doesn't have
// Makes a banner's button open its feature, and adds the feature's current amount, such as a prize, to the banner's
// text.
void BindBanner(Node& banner, int id);
// Makes the buttons of a banner about machines work. Returns false if the banner isn't about machines.
bool BindMachineBanner(Node& banner, int id);
int HotMachine();  // ID of a popular machine; 0: none
