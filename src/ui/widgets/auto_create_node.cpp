#include "ui/widgets/auto_create_node.h"

#include "base/texts.h"

namespace {

struct Stretch {
  int end;  // index of the first tile after this part of the track
  Vec2 AutoCreateNode::* step;
};
constexpr Stretch kTrack[] = {{5, &AutoCreateNode::offsetL},   {7, &AutoCreateNode::offsetU},
                              {9, &AutoCreateNode::offsetL},   {14, &AutoCreateNode::offsetU},
                              {19, &AutoCreateNode::offsetRR}, {21, &AutoCreateNode::offsetD},
                              {23, &AutoCreateNode::offsetRR}, {28, &AutoCreateNode::offsetD}};
// The first tiles lead upwards on the screen. Each of them is drawn behind the previous tile, which is nearer.
constexpr int kTilesBehindPrevious = 15;

}  // namespace

const Node* AutoCreateNode::TileOf(std::string_view kind) const {
  return (kind == "0" ? normalObj : kind == "11" ? questObj : kind == "21" ? coinObj : rootObj).Get();
}

void AutoCreateNode::SpawnNode() {
  Vec2 at = oriVector;
  int i = 0;
  for (const std::string& kind : Split(configStr, ',')) {
    const auto stretch = std::ranges::find_if(kTrack, [i](const Stretch& part) { return i < part.end; });
    if (stretch == std::end(kTrack)) return;
    if (const Node* const original = TileOf(kind)) {
      Node* const tile = original->Copy(parent.Get());
      tile->name = std::to_string(i);
      tile->scale = {1, 1, 1};
      tile->SetLocalPosition(at);
      tile->SetActive(true);
      if (i < kTilesBehindPrevious) tile->SetAsFirstSibling();
    }
    at += this->*stretch->step;
    ++i;
  }
}
