#pragma once
// Turn a node into an interface element: add the component if it is missing, its pictures and the nodes below it. The
// node must have its size.

#include "engine/ui.h"

Text* DressText(Node& node, std::string_view text, int fontSize);
Image* DressImage(Node& node, AssetRef<Sprite> sprite);
Button* MakeButton(Node& node);                             // only the component: the picture is there
Button* DressButton(Node& node, std::string_view caption);  // no caption: a sign or a text, by the node's name
Toggle* DressToggle(Node& node, std::string_view caption);
Slider* DressSlider(Node& node);
InputField* DressInputField(Node& node, std::string_view placeholder);
ScrollView* DressScrollView(Node& node);
void AddScrollParts(ScrollView& view);  // adds viewport and content if missing
