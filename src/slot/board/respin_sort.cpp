#include "slot/board/respin_sort.h"

#include "engine/log.h"
#include "engine/ui.h"

static void Refuse() { LogError("没有清空ReelsParent或SlotGame为空"); }

void RespinSort::SaveData() {
  if (!slotGame || !slotGame->Reels.empty() || rowCount < 1) return Refuse();
  Reels.clear();
  slotGame->SetReelCount(reelCount / rowCount);
  maskSize = slotGame->Reels.front()->CellAt(0)->Size();
  for (const Ref<UISGReel>& column : slotGame->Reels) {
    std::vector<Vec2>& places = Reels.emplace_back();
    for (int row = 0; row < slotGame->RowCount; ++row)
      places.push_back(Vec2(column->RowAt(row)->LocalPosition()) + Vec2(column->node->LocalPosition()));
  }
}

void RespinSort::Generate() {
  if (!slotGame || Reels.empty()) return Refuse();
  slotGame->SetReelCount(reelCount);
  int cell = 0;
  for (const std::vector<Vec2>& column : Reels)
    for (const Vec2 place : column) {
      if (std::size_t(cell) == slotGame->Reels.size()) return;
      UISGReel& reel = *slotGame->Reels[std::size_t(cell)];
      Node* const window = SpawnMask(cell++, place, *reel.node->Parent());
      const float shown = reel.RowAt(setDataIndex)->LocalPosition().y;
      reel.node->SetParent(window, Keep::Local);
      reel.node->SetLocalPosition({0, -shown, 0});
    }
}

Node* RespinSort::SpawnMask(int i, Vec2 place, Node& parent) const {
  Node* const window = Node::Create("mask" + std::to_string(i), &parent);
  window->Place(place, maskSize);
  window->Add<Image>()->rayTarget = false;
  window->Add<Mask>()->showGraphic = false;
  return window;
}
