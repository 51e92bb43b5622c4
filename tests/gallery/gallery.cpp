#include "gallery.h"

#include "engine/ui.h"
#include "engine/ui/names.h"
#include "exhibits.h"
#include "framework/ui_kit.h"
#include "looks/pictures.h"

namespace {

constexpr Vec2 kStage{700, 1300};

void ShowList(Node& room);

void Clear(Node& room) {
  UIKit::CloseAllPanel();
  for (Node* child : std::vector(room.Children().begin(), room.Children().end())) child->DestroyLater();
}

void ShowOne(Node& room, const Exhibit& exhibit) {
  Clear(room);
  AddText(&room, "Exhibit", {420, 70}, CaptionOf(exhibit.name), 40)->node->anchoredPosition = {0, 700};
  Button* const back = AddButton(&room, "Back", {76, 76});
  back->node->anchoredPosition = {-300, 700};
  back->Click([&room] { ShowList(room); });
  Node* const stage = Node::Create("Stage", &room);
  stage->sizeDelta = kStage;
  exhibit.show(*stage);
}

void ShowList(Node& room) {
  Clear(room);
  ScrollView* const list = AddScrollView(&room, "List", kStage);
  auto* const grid = list->content->Add<GridLayout>();
  grid->cell = {330, 84};
  grid->spacing = {12, 12};
  grid->margins = {14, 14, 14, 14};
  list->content->Add<ContentFitter>();
  for (const Exhibit& exhibit : Exhibits())
    AddButton(list->content.Get(), std::string(exhibit.name), grid->cell, CaptionOf(exhibit.name))
        ->Click([&room, &exhibit] { ShowOne(room, exhibit); });
  RebuildLayout(*list->node);
}

}  // namespace

void OpenGallery() {
  UseLooks();
  Node* const room = Node::Create("Gallery", UIKit::Root().GetTransform(UILevel::Bg));
  room->Fill();
  room->Add<Image>()->color = {0.1f, 0.06f, 0.2f, 1};
  ShowList(*room);
}
