#pragma once
// A board whose cells are reels of their own: what lands is lifted above it and stays, and only the others turn. It
// announces no spins: the bars and the counters of spins know nothing of it.

#include <functional>
#include <memory>

#include "slot/board/slot_game.h"
#include "slot/board/slot_sort.h"

class HeldCells;
class RollingCopies;

class CellBoard : public AbstractMonoController {
 public:
  CellBoard();
  ~CellBoard() override;
  struct Pace {
    // Seconds until they are told where to land, and from there from column to column. `cell` and `open` also pass
    // before the first one: from cell to cell, and from one that turns to the next one.
    float first = 0.6F, column = 0.2F, cell = 0, open = 0;
    float lastCell = 0;  // the only one that still turns takes so much longer
    float late = 0;      // other boards land before it; a press of stop ends that, too
  };

  // Before: the board's symbols and sizes, and its layers. `step`: from cell to cell.
  void Lay(SlotGame& board, int columns, int rows, Vec2 step);
  void Dim();                   // what turns is darker than what is held, and what lands strikes the eye
  void Show(const Grid& grid);  // 0: nothing is held there
  void Release();               // nothing is held any more: all cells turn next
  void Release(Cell at);        // the same for one of them
  void ShowBelow(Cell at) { ShowWindow(at, true); }  // its reel, though something is held there, or was
  void HideBelow(Cell at) { ShowWindow(at, false); }
  Task<> Spin(Grid next, Pace pace);
  Task<> SpinTo(std::function<Grid()> next, Pace pace);  // it is asked when they may land
  void Hurry() { board_->QuickStop(); }

  std::function<void(Cell at, int symbol, Node& held)> onLanded;
  std::function<void(Cell at)> onEmpty;  // a cell has stopped on nothing
  std::function<bool(Cell at)> rests;    // it does not turn, though it holds nothing
  std::function<float(Cell at)> later;   // so many seconds beyond its pace it stops
  std::function<bool()> mayLand;         // until then a spin goes on: by default while the connection is lost

  SlotGame& Board() const { return *board_; }
  HeldCells& Held() { return *held_; }
  int OpenCells() const;
  Vec3 PlaceOf(Cell at) const { return board_->Reels.at(std::size_t(ReelOf(at)))->GetCellPos(0); }

 private:
  int ReelOf(Cell at) const { return board_->OnReel(at).x; }
  Cell CellOf(int reel) const { return {reel / rows_, reel % rows_}; }
  void ShowWindow(Cell at, bool shown) { sort_->reelsParents.at(std::size_t(ReelOf(at)))->SetActive(shown); }
  void OnLateFrame() override;  // the reels have moved
  void Stopped(Cell at);
  std::vector<SlotStopSpinCfg> Stops(Pace pace) const;

  Ref<SlotGame> board_;
  Ref<SlotSort> sort_;
  std::unique_ptr<HeldCells> held_;
  std::unique_ptr<RollingCopies> landing_;  // of a board that is dimmed: bright from the first moment on
  int columns_ = 0, rows_ = 0;
  Vec2 step_;
};
