#include "engine/draw/art.h"
#include "engine/draw/palette.h"
#include "engine/tween.h"
#include "engine/ui/house.h"
#include "exhibits.h"
#include "shelf.h"
#include "ui/widgets/color_control.h"
#include "ui/widgets/extend_image.h"
#include "ui/widgets/label_helper.h"
#include "ui/widgets/text_2d_outline.h"

namespace {

constexpr const char* kTabs[] = {"Members", "Chat", "Gifts"};

// Makes a row of tabs. `distance` is the distance between two tabs, or 0 if all tabs are at the same position.
Node* MakeStrip(Node& stage, float y, float distance) {
  Node* const strip = Node::Create("Strip", &stage);
  strip->SetActive(false);
  strip->anchoredPosition = {0, y};
  Node* const tabs = Node::Create("Static", strip);
  for (int i = 0; i < int(std::size(kTabs)); ++i) {
    Button* const tab = AddButton(tabs, kTabs[i], {200, 80}, kTabs[i]);
    tab->node->anchoredPosition.x = float(i - 1) * distance;
    tab->node->SetActive(distance > 0 || i == 0);
    Image* const mark = AddImage(tab->node, "Active", {160, 8});
    mark->color = {1, 0.85f, 0.3f, 1};
    mark->node->anchoredPosition.y = -46;
    mark->node->SetActive(false);
  }
  return strip;
}

template <class Strip>
void Bring(Node* strip, Text* chosen) {
  auto* const tabs = strip->Add<Strip>();
  strip->SetActive(true);
  LabelObj actions;
  for (const char* name : kTabs) actions.labelClickActions.push_back([chosen, name] { chosen->SetText(name); });
  tabs->InjectData(actions);
  tabs->PickLabel(0);
}

}  // namespace

void ShowStrips(Node& stage) {
  Text* const chosen = AddText(&stage, "Chosen", {400, 60}, "", 40);
  chosen->node->anchoredPosition = {0, 560};
  Bring<LabelHelper>(MakeStrip(stage, 440, 215), chosen);

  Node* const pager = MakeStrip(stage, 240, 0);
  for (const auto& [name, x] : {std::pair("Left", -200.f), std::pair("Right", 200.f)})
    AddButton(pager, name, {90, 80}, x < 0 ? "<" : ">")->node->anchoredPosition.x = x;
  Node* const points = Node::Create("Points", pager);
  points->anchoredPosition.y = -80;
  for (int i = 0; i < int(std::size(kTabs)); ++i) {
    Image* const dot = AddImage(points, "Static" + std::to_string(i + 1), {24, 24}, house::Knob(palette::kPurple));
    dot->node->anchoredPosition.x = float(i - 1) * 44;
    AddImage(dot->node, "Active", {24, 24}, house::Knob(palette::kGold));
  }
  Bring<LabelHelperPoint>(pager, chosen);
}

void ShowOutlines(Node& stage) {
  Text* const label = AddText(&stage, "Win", {640, 160}, "1,250,000", 110);
  label->node->anchoredPosition = {0, 420};
  auto* const outline = label->node->Add<Text2DOutline>();
  outline->OutlineWidth = 4;
  outline->OutlineColor = Color{0.45f, 0.15f, 0.05f, 1};
  outline->TextGradient = ColorGradient::Between({1, 0.95f, 0.4f, 1}, {1, 0.45f, 0.1f, 1});
  outline->BUseTextGradient = true;
  outline->ShadowGradient = ColorGradient::Between({0, 0, 0, 1}, {0, 0, 0, 1});
  outline->ShadowOutlineOffset = Vec2{0, -8};

  auto* const bar = Node::Create("Bar", &stage)->Add<ExtendUI::ExtendImage>();
  bar->node->anchoredPosition = {0, 200};
  bar->node->sizeDelta = {560, 70};
  bar->sprite = house::Bar(palette::kGreen);
  bar->SetFill(0.35f);

  constexpr std::pair<ControlType, Color> kColors[] = {{ControlType::AddColor, {1, 1, 1, 1}},
                                                       {ControlType::MultColor, {1, 0.5f, 0.5f, 1}},
                                                       {ControlType::Gray, {1, 1, 1, 1}}};
  float x = -180;
  for (const auto& [type, color] : kColors) {
    Image* const gem = AddImage(&stage, "Gem", {130, 130}, StandInSprite("diamond"));
    gem->node->anchoredPosition = {x, 50};
    auto* const look = gem->node->Add<UIColorControl>();
    look->AddColor(color), look->ControlType(type);
    x += 180;
  }

  Shelf shelf{stage, -100};
  shelf.Add("Shadow", [outline] { outline->BUseShadow = !outline->BUseShadow; });
  shelf.Add("Fill", [bar] { FillTo(*bar, bar->fillAmount < 1 ? 1 : 0.02f, 0.8f); });
}
