#pragma once
// One step of a cascade: winning symbols break, and others fall into the gaps.

#include "slot/board/slot_game.h"

class SlotFallGame : public Component {
 public:
  Ref<SlotGame> slotGame;
  float interval = 0.02F;  // seconds until the next cell begins to fall
  float secWaitTime = 0;   // seconds between the fall of the old symbols and that of the new ones
  float acrate = 0.1F;     // acceleration: a higher value makes symbols fall faster
  float waitTime = 0.5F;   // seconds before anything falls, after winning symbols have broken

  struct LocalSymbolResult {
    Cell from, to;
  };
  struct LayerArea {  // cells in this area don't move
    int x = 0, y = 0, width = 0, height = 0;
    bool HasReel(int reel) const { return reel >= x && reel < x + width; }
    bool Has(Cell cell) const { return HasReel(cell.x) && cell.y >= y && cell.y < y + height; }
  };
  struct LandConfig {
    // Called when a symbol has landed: LandCallback1 for an old symbol, LandCallback2 for a new one.
    std::function<void()> LandCallback1, LandCallback2;
  };
  struct Step {
    std::vector<Cell> positions;  // cells whose symbols have won, and now break
    std::function<void(const std::vector<LocalSymbolResult>& newSymbols)> waitBack;  // called when the symbols break
    std::function<void()> replaceResult;  // shows the next result on the board
    std::function<void()> endBack;
    LayerArea ignoreLayer;
    LandConfig landConfig;
    bool isHurried = false;  // twice as fast
  };
  void PushDifferentSlots(Step step) { Run(std::move(step)).Detach(); }

 private:
  struct Moves {
    std::vector<LocalSymbolResult> old, fresh;
  };
  Task<> Run(Step step);
  Moves MovesOf(const Step& step) const;
  void MoveFunc(const Moves& moves, const Step& step);
};
