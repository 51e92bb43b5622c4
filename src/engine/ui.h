#pragma once
// Includes all elements of the 2D interface, and declares their tweens.

#include "engine/ui/canvas.h"
#include "engine/ui/controls.h"
#include "engine/ui/graphic.h"
#include "engine/ui/layout.h"
#include "engine/ui/scroll_view.h"

class Tween;

Tween* FadeTo(Graphic& graphic, float alpha, float seconds);
Tween* FadeTo(CanvasGroup& group, float alpha, float seconds);
// changes the opacity of the node's canvas group, which is added if there is none
Tween* FadeTo(Node& node, float alpha, float seconds);
Tween* ColorTo(Graphic& graphic, Color color, float seconds);
Tween* FillTo(Image& image, float amount, float seconds);
Tween* ValueTo(Slider& slider, float value, float seconds);
Tween* ScrollTo(ScrollView& view, Vec2 normalized, float seconds);

// --- Elements made in code ---
// Each new element has the given size, and is in the middle of its parent.
Node* AddCanvas(std::string name, int sortingOrder = 0);  // covers the screen
Image* AddImage(Node* parent, std::string name, Vec2 size, AssetRef<Sprite> sprite = {});
Image* AddPanel(Node* parent, std::string name, Vec2 size);
Text* AddText(Node* parent, std::string name, Vec2 size, std::string_view text, int fontSize = 28);
Button* AddButton(Node* parent, std::string name, Vec2 size, std::string_view caption = {});
Toggle* AddToggle(Node* parent, std::string name, Vec2 size, std::string_view caption = {});
Slider* AddSlider(Node* parent, std::string name, Vec2 size);
InputField* AddInputField(Node* parent, std::string name, Vec2 size, std::string_view placeholder = {});
// scrolls vertically; add its elements to the node `content`
ScrollView* AddScrollView(Node* parent, std::string name, Vec2 size);
