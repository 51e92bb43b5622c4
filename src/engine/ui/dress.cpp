#include "engine/ui/dress.h"

#include "engine/ui/house.h"
#include "engine/ui/names.h"

namespace {

Node* Part(Node& parent, const char* name, Vec2 size) {
  Node* node = Node::Create(name, &parent);
  node->sizeDelta = size;
  return node;
}

// Makes a node that is `less` units narrower than its parent.
Node* Across(Node& parent, const char* name, float less, float height) {
  Node* node = Part(parent, name, {-less, height});
  node->anchorMin = {0, 0.5f}, node->anchorMax = {1, 0.5f};
  return node;
}

std::string CaptionFor(const Node& node, std::string_view given) {
  return given.empty() ? CaptionOf(node.name) : std::string(given);
}

}  // namespace

Text* DressText(Node& node, std::string_view text, int fontSize) {
  auto* label = node.GetOrAdd<Text>();
  label->SetText(text);
  label->rayTarget = false;
  label->style.size = label->maxSize = fontSize;
  label->minSize = std::min(12, fontSize);
  label->bestFit = true;
  return label;
}

Image* DressImage(Node& node, AssetRef<Sprite> sprite) {
  auto* image = node.GetOrAdd<Image>();
  image->sprite = std::move(sprite);
  return image;
}

// Makes a button that gets darker when it is disabled, but not transparent.
Button* MakeButton(Node& node) {
  auto* button = node.GetOrAdd<Button>();
  button->disabled = {0.62f, 0.6f, 0.66f, 1};
  return button;
}

Button* DressButton(Node& node, std::string_view caption) {
  const AssetRef<Sprite> sign = caption.empty() ? house::IconButton(node.name) : nullptr;
  Image* face = DressImage(node, sign ? sign : house::Button(house::ToneFor(node.name)));
  Button* const button = MakeButton(node);
  if (sign) {
    face->keepAspect = true;
    return button;
  }
  const Vec2 size = node.Size();
  Node* place = Part(node, "Text", {});
  place->Fill();
  place->sizeDelta = {-size.y * 0.36f, -size.y * 0.2f};
  place->anchoredPosition = {0, size.y * 0.035f};  // slightly above the middle, since the button has a thick lower edge
  Text* text = DressText(*place, CaptionFor(node, caption), std::clamp(int(size.y * 0.42f), 14, 40));
  // Gold buttons have dark letters, since white ones can't be read on gold.
  if (&house::ToneFor(node.name) == &palette::kGold) {
    text->color = palette::kInk;
    return button;
  }
  text->outline = palette::kInk.WithAlpha(0.55f);
  text->outlineWidth = 1.5f;
  return button;
}

Toggle* DressToggle(Node& node, std::string_view caption) {
  auto* toggle = node.GetOrAdd<Toggle>();
  const Vec2 size = node.Size();
  const float side = std::min({size.y, size.x, 64.f});
  Image* box = DressImage(*Part(node, "Box", {side, side}), house::Well());
  Image* mark = DressImage(*Part(*box->node, "Mark", {side * 0.8f, side * 0.8f}), house::Check());
  toggle->target = box, toggle->mark = mark;
  mark->SetEnabled(toggle->IsOn());
  if (size.x < side * 2) return toggle;
  box->node->anchorMin = box->node->anchorMax = {0, 0.5f};
  box->node->anchoredPosition = {side / 2, 0};
  Node* beside = Across(node, "Text", side + 12, size.y);
  beside->anchoredPosition = {(side + 12) / 2, 0};
  Text* text = DressText(*beside, CaptionFor(node, caption), std::clamp(int(size.y * 0.5f), 14, 28));
  text->style.anchor = TextAnchor::MiddleLeft;
  text->rayTarget = true;
  return toggle;
}

Slider* DressSlider(Node& node) {
  auto* slider = node.GetOrAdd<Slider>();
  const float side = std::min(node.Size().y, 52.f), thick = side * 0.55f;
  DressImage(*Across(node, "Track", 0, thick), house::Well());
  // The handle moves within this node, which is shorter than the track, so that the handle never leaves the track.
  Node* room = Across(node, "Room", side, thick);
  Node* fill = Part(*room, "Fill", {side * 0.6f, 0});
  fill->anchorMin = {0, 0}, fill->anchorMax = {0, 1};
  DressImage(*fill, house::Bar(palette::kGreen));
  Node* handle = Part(*room, "Handle", {side, side - thick});
  handle->anchorMin = {0, 0}, handle->anchorMax = {0, 1};
  slider->target = DressImage(*handle, house::Knob(palette::kGold));
  slider->fill = fill, slider->handle = handle;
  slider->SetRange(slider->Least(), slider->Most());
  return slider;
}

InputField* DressInputField(Node& node, std::string_view placeholder) {
  DressImage(node, house::Well());
  auto* field = node.GetOrAdd<InputField>();
  const float height = node.Size().y;
  const auto line = [&](const char* name, std::string_view shown) {
    Text* text = DressText(*Across(node, name, 32, height), shown, std::clamp(int(height * 0.42f), 14, 32));
    text->style.anchor = TextAnchor::MiddleLeft;
    return text;
  };
  field->placeholder = line("Placeholder", CaptionFor(node, placeholder));
  field->placeholder->color = palette::kSoftText.WithAlpha(0.55f);
  field->text = line("Text", "");
  return field;
}

void AddScrollParts(ScrollView& view) {
  if (!view.viewport) {
    view.viewport = Part(*view.node, "Viewport", {});
    view.viewport->Fill();
    view.viewport->Add<RectMask>();
  }
  if (view.content) return;
  Node* content = Part(*view.viewport, "Content", {});
  content->anchorMin = {0, 1}, content->anchorMax = {1, 1}, content->pivot = {0.5f, 1};
  view.content = content;
  view.horizontal = false;
}

ScrollView* DressScrollView(Node& node) {
  DressImage(node, house::Plate());
  auto* view = node.GetOrAdd<ScrollView>();
  AddScrollParts(*view);
  view->content->SetHeight(node.Size().y);
  return view;
}
