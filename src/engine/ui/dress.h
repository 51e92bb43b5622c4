#pragma once
// Gives a node of some size all that an element of its kind consists of: the component, unless it has one already, the
// picture, the parts below it.

#include "engine/ui.h"

Text* DressText(Node& node, std::string_view text, int fontSize);
Image* DressImage(Node& node, AssetRef<Sprite> sprite);
Button* MakeButton(Node& node);                             // what it looks like is given
Button* DressButton(Node& node, std::string_view caption);  // without a caption: its name tells a sign or a text
Toggle* DressToggle(Node& node, std::string_view caption);
Slider* DressSlider(Node& node);
InputField* DressInputField(Node& node, std::string_view placeholder);
ScrollView* DressScrollView(Node& node);
void AddScrollParts(ScrollView& view);  // what it lacks of viewport and content
