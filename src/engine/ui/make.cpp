#include "engine/ui/dress.h"
#include "engine/ui/house.h"

namespace {

Node& Make(Node* parent, std::string name, Vec2 size) {
  Node* node = Node::Create(std::move(name), parent);
  node->sizeDelta = size;
  return *node;
}

}  // namespace

Node* AddCanvas(std::string name, int sortingOrder) {
  Node* node = Node::Create(std::move(name));
  node->Add<Canvas>()->sortingOrder = sortingOrder;
  node->Add<GraphicRaycaster>();
  return node;
}

Image* AddImage(Node* parent, std::string name, Vec2 size, AssetRef<Sprite> sprite) {
  return DressImage(Make(parent, std::move(name), size), std::move(sprite));
}
Image* AddPanel(Node* parent, std::string name, Vec2 size) {
  return DressImage(Make(parent, std::move(name), size), house::Panel());
}
Text* AddText(Node* parent, std::string name, Vec2 size, std::string_view text, int fontSize) {
  return DressText(Make(parent, std::move(name), size), text, fontSize);
}
Button* AddButton(Node* parent, std::string name, Vec2 size, std::string_view caption) {
  return DressButton(Make(parent, std::move(name), size), caption);
}
Toggle* AddToggle(Node* parent, std::string name, Vec2 size, std::string_view caption) {
  return DressToggle(Make(parent, std::move(name), size), caption);
}
Slider* AddSlider(Node* parent, std::string name, Vec2 size) {
  return DressSlider(Make(parent, std::move(name), size));
}
InputField* AddInputField(Node* parent, std::string name, Vec2 size, std::string_view placeholder) {
  return DressInputField(Make(parent, std::move(name), size), placeholder);
}
ScrollView* AddScrollView(Node* parent, std::string name, Vec2 size) {
  return DressScrollView(Make(parent, std::move(name), size));
}
