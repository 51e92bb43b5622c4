#pragma once
// Functions that turn a node into an interface element, such as a text or an image. Set the node's size first.

#include "engine/ui.h"

Text* DressText(Node& node, std::string_view text, int fontSize);
Image* DressImage(Node& node, AssetRef<Sprite> sprite);
Button* MakeButton(Node& node);  // adds only the component, to a node that has a picture already
// without a caption, the button gets a sign or a text that fits the node's name
Button* DressButton(Node& node, std::string_view caption);
Toggle* DressToggle(Node& node, std::string_view caption);
Slider* DressSlider(Node& node);
InputField* DressInputField(Node& node, std::string_view placeholder);
ScrollView* DressScrollView(Node& node);
void AddScrollParts(ScrollView& view);  // adds the view's `viewport` and `content`, if they are missing
