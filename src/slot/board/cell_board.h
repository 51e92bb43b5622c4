#pragma once
// A board for hold-and-spins: each cell is a reel of its own. Landed symbols stay, and the open cells spin again.

#include <functional>
#include <memory>

#include "slot/board/slot_game.h"
#include "slot/board/slot_sort.h"

class StickyCells;
class RollingCopies;

class CellBoard : public AbstractMonoController {
 public:
  CellBoard();
  ~CellBoard() override;
  struct Pace {
    // All values are in seconds.
    //  first: from the start of the spin until the first cell can land
    //  column: added for each column further right
    //  cell: added for each cell, in the order of landing
    //  open: added for each cell that still spins
    float first = 0.6F, column = 0.2F, cell = 0, open = 0;
    float lastCell = 0;  // seconds that are added if only one cell is still open
    // Seconds by which all cells land later, so that other boards land first.
    float late = 0;
  };

  // Lays out the cells. Set the board's symbols, sizes and layers before. `step`: distance from cell to cell.
  void Lay(SlotGame& board, int columns, int rows, Vec2 step);
  void Dim();                   // darkens turning cells, and lets landing symbols flash
  void Show(const Grid& grid);  // shows these symbols, which stay during spins; 0: the cell spins
  void Release();               // lets all cells spin again
  void Release(Cell at);        // lets this cell spin again, with a random symbol until then
  void ShowBelow(Cell at);      // shows the cell's reel, even behind a symbol that stays
  void HideBelow(Cell at) { ShowWindow(at, false); }
  Task<> Spin(Grid next, Pace pace);
  Task<> SpinTo(std::function<Grid()> next, Pace pace);  // `next` returns the result; called when the reels may land
  void StopCells() { board_->QuickStop(); }

  std::function<void(Cell at, int symbol, Node& held)> onLanded;
  std::function<void(Cell at)> onEmpty;  // called when a cell stops without a symbol that stays
  std::function<bool(Cell at)> rests;    // returns true if this open cell doesn't spin
  std::function<float(Cell at)> later;   // extra seconds until this cell stops
  std::function<bool()> mayLand;         // returns false while the cells must keep turning; default: while disconnected

  SlotGame& Board() const { return *board_; }
  StickyCells& Held() { return *held_; }
  int OpenCells() const;
  Vec3 PlaceOf(Cell at) const { return board_->Reels.at(std::size_t(ReelOf(at)))->GetCellPos(0); }

 private:
  int ReelOf(Cell at) const { return board_->OnReel(at).x; }
  Cell CellOf(int reel) const { return {reel / rows_, reel % rows_}; }
  void ShowWindow(Cell at, bool shown) { sort_->reelsParents.at(std::size_t(ReelOf(at)))->SetActive(shown); }
  void OnLateFrame() override;  // runs after the reels have moved
  void Stopped(Cell at);
  std::vector<SlotStopSpinCfg> Stops(Pace pace) const;

  Ref<SlotGame> board_;
  Ref<SlotSort> sort_;
  std::unique_ptr<StickyCells> held_;
  std::unique_ptr<RollingCopies> landing_;  // bright copies of landing symbols, in front of a dimmed board
  int columns_ = 0, rows_ = 0;
  Vec2 step_;
};
