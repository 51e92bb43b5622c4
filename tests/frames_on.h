#pragma once
// Some cells of a board have a frame around their symbol. Returns the names of the frames' pictures, by cell.

#include <map>
#include <string>

#include "engine/ui.h"
#include "slot/board/line_anim.h"
#include "slot/board/slot_game.h"

inline std::map<Cell, std::string> FramesOn(SlotGame& board) {
  std::map<Cell, std::string> frames;
  for (const Node* const thing : board.LineAnim()->Layer(UILineAnimType::SymbolAfter4).parent->Children()) {
    const auto* const image = thing->Get<Image>();
    if (!image || !image->sprite || !image->sprite->name.starts_with("frame_")) continue;
    for (int x = 0; x < int(board.Reels.size()); ++x)
      for (int y = 0; y < board.RowCount; ++y)
        if ((thing->Position() - board.Reels[std::size_t(x)]->GetCellPos(y)).Length() < 1)
          frames[{x, y}] = image->sprite->name;
  }
  return frames;
}
