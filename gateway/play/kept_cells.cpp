#include "gateway/play/kept_cells.h"

#include "gateway/play/boards.h"
#include "gateway/play/rng.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"

using namespace Slot2;

Cells CellsOf(const TWheelInfo& wheel, std::int32_t symbol) {
  Cells cells;
  for (int x = 0; x < int(wheel.reels.size()); ++x) {
    const auto& symbols = wheel.reels[std::size_t(x)]->symbols;
    for (int y = 0; y < int(symbols.size()); ++y)
      if (symbols[std::size_t(y)] == symbol) cells.push_back({x, y});
  }
  return cells;
}

Cells CellsIn(const std::vector<msg::Sub<TPosition>>& list) {
  Cells cells;
  for (const auto& at : list) cells.push_back({at->x, at->y});
  return cells;
}

std::vector<msg::Sub<TPosition>> ListOf(const Cells& cells) {
  std::vector<msg::Sub<TPosition>> list;
  for (const Cell at : cells) list.push_back(PositionOf(at));
  return list;
}

void Add(Cells& to, const Cells& more) {
  for (const Cell at : more)
    if (std::ranges::count(to, at) == 0) to.push_back(at);
}

std::int32_t& SymbolAt(TWheelInfo& wheel, Cell at) {
  return wheel.reels[std::size_t(at.x)]->symbols[std::size_t(at.y)];
}

void LandWilds(TWheelInfo& wheel, const Cells& kept, std::size_t count, std::int32_t wild, Rng& rng) {
  Cells places;
  for (int x = 1; x < int(wheel.reels.size()); ++x)
    for (int y = 0; y < int(wheel.reels[std::size_t(x)]->symbols.size()); ++y)
      if (std::ranges::count(kept, Cell{x, y}) == 0) places.push_back({x, y});
  std::ranges::shuffle(places, rng);
  places.resize(std::min(places.size(), count));
  for (const Cell at : places) SymbolAt(wheel, at) = wild;
}
