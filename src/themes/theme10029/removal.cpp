#include "themes/theme10029/removal.h"

#include "engine/resources.h"
#include "engine/tween.h"
#include "engine/ui.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "rules/theme10029/gems.h"
#include "slot/machine/cascade.h"
#include "ui/panels/panel_transitions.h"

namespace Theme10029 {

std::set<Cell> Removal::All() const {
  std::set<Cell> all;
  for (const std::vector<Cell>& group : groups) all.insert(group.begin(), group.end());
  return all;
}

// Returns the groups of symbols that vanish in this step.
Removal RemovalIn(const Slot2::TChristmasFreeGame& game, int step) {
  Removal removal;
  std::size_t at = 0;
  for (int i = 0; i <= step && std::size_t(i) < game.posNumList.size(); ++i) {
    const Slot2::TChNumList& list = *game.posNumList[std::size_t(i)];
    for (std::size_t group = 0; group < list.posNum.size(); ++group) {
      std::vector<Cell> cells;
      for (int left = list.posNum[group]; left > 0 && at < game.posList.size(); --left, ++at)
        cells.push_back({game.posList[at]->x, game.posList[at]->y});
      if (i < step || cells.empty() || group >= list.symbolID.size()) continue;
      removal.groups.push_back(std::move(cells));
      removal.symbols.push_back(list.symbolID[group]);
    }
  }
  return removal;
}

Vec2 RemovalShow::At(Cell half) const {
  return {cell_ / 2 * float(half.x - board_.x), cell_ / 2 * float(board_.y - half.y)};
}

Node& RemovalShow::Mark(std::size_t group, const char* sprite, Vec2 place, Vec2 size) {
  marks_.resize(std::max(marks_.size(), group + 1));
  Image* const image = AddImage(layer_.Get(), "Mark", size, Resources::Load<Sprite>(sprite));
  image->rayTarget = image->keepAspect = false;
  image->node->anchoredPosition = place;
  marks_[group].push_back(image->node);
  return *image->node;
}

void RemovalShow::Dim(const Removal& removal) {
  const std::set<Cell> all = removal.All();
  for (int x = 0; x < board_.x; ++x)
    for (int y = 0; y < board_.y; ++y) {
      if (all.contains({x, y})) continue;
      Image* const shade = AddImage(layer_.Get(), "Shade", {cell_, cell_});
      shade->rayTarget = false;
      shade->color = {0.04F, 0.01F, 0.1F, 0.6F};
      shade->node->anchoredPosition = PlaceOf({x, y});
      FadeIn(*shade->node);
      shades_.push_back(shade->node);
    }
}

void RemovalShow::Outline(const Removal& removal) {
  constexpr float kOuterWidth = 8, kInnerWidth = 3;
  for (std::size_t group = 0; group < removal.groups.size(); ++group)
    for (const Side side : SidesOf(removal.groups[group])) {
      const float width = side.isInner ? kInnerWidth : kOuterWidth, length = cell_ + (side.isInner ? 0 : width);
      Mark(group, "meter_gold", At(side.at), side.IsUpright() ? Vec2{width, length} : Vec2{length, width});
    }
}

void RemovalShow::Light(const Removal& removal) {
  for (std::size_t group = 0; group < removal.groups.size(); ++group)
    for (const Cell at : removal.groups[group]) {
      Node& light = Mark(group, "glow", PlaceOf(at), {cell_ * 1.3F, cell_ * 1.3F});
      light.Get<Image>()->color = {1, 1, 1, 0.4F};
      light.scale = {0.6F, 0.6F, 1};
      ScaleTo(light, 1, 0.35F)->SetLoops(-1, Loop::Yoyo);
    }
}

void RemovalShow::Burst(const Removal& removal, std::size_t group) {
  if (group < marks_.size())
    for (const Ref<Node>& mark : std::exchange(marks_[group], {}))
      if (mark) mark->DestroyLater();
  const std::string sprite = "theme10029/symbol_" + std::to_string(removal.symbols[group]);
  for (const Cell at : removal.groups[group]) {
    const Vec2 place = layer_->ToWorld(PlaceOf(at));
    Shatter(*layer_, {place.x, place.y, 0}, sprite);
  }
}

void RemovalShow::Clear() {
  marks_.push_back(std::exchange(shades_, {}));
  for (const std::vector<Ref<Node>>& group : std::exchange(marks_, {}))
    for (const Ref<Node>& mark : group) {
      if (!mark) continue;
      FadeOut(*mark);
      mark->DestroyLater();
    }
}

}  // namespace Theme10029
