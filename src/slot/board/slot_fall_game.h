#pragma once
// One step of a cascade: the symbols of some cells break away, those above fall into the gaps, and new ones fall in
// from above the board. No symbol changes its cell: once the machine has replaced the result, each cell begins where
// its symbol came from and slides home.

#include "slot/board/slot_game.h"

class SlotFallGame : public Component {
 public:
  Ref<SlotGame> slotGame;
  float interval = 0.02F;  // between the starts of two cells
  float secWaitTime = 0;   // before the new symbols
  float acrate = 0.1F;     // how fast they gain speed
  float waitTime = 0.5F;   // between the break and the fall

  struct LocalSymbolResult {
    Cell from, to;
  };
  struct LayerArea {  // its cells stay where they are
    int x = 0, y = 0, width = 0, height = 0;
    bool HasReel(int reel) const { return reel >= x && reel < x + width; }
    bool Has(Cell cell) const { return HasReel(cell.x) && cell.y >= y && cell.y < y + height; }
  };
  struct LandConfig {
    std::function<void()> LandCallback1, LandCallback2;  // an old symbol has landed, a new one has
  };
  struct Step {
    std::vector<Cell> positions;                                                     // that break
    std::function<void(const std::vector<LocalSymbolResult>& newSymbols)> waitBack;  // they break now
    std::function<void()> replaceResult;  // the machine puts the next result on the board
    std::function<void()> endBack;
    LayerArea ignoreLayer;
    LandConfig landConfig;
    bool isHurried = false;  // all is twice as quick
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
