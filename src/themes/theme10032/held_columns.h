#pragma once
// What stays on a board of uneven columns: the coins, with a frame around each run of them, and above each column how
// many spins it still has.

#include "rules/lock_link.h"
#include "slot/board/held_cells.h"
#include "slot/machine/reel_windows.h"

class HeldColumns : public AbstractMonoController {
 public:
  void Init(SlotGame& board, Color bed);  // `bed`: behind the reels

  const Grid& Coins() const { return coins_; }
  void Show(const Grid& board);  // at once: after a return, for another bet
  int Land(int reel);            // lifts its new coins; how many
  bool HasNew() const { return hasNew_; }
  Task<> Enclose(bool isHurried);    // the new ones get their frames
  std::function<void()> onEnclosed;  // he sees the frames come
  void Raise(Cell at, int symbol);   // it is worth more now, and larger
  void MarkPaid(Cell at);            // it darkens
  void MarkPaid(int column);         // all that landed there
  void Clear(int column);
  // It is paid, and holds nothing more. What is seen there stays until the reels turn.
  void Retire(int column);
  void ClearRetired();
  void Dim(bool isDim);  // while others alone stand in the light

  Node* At(Cell at) const { return held_->At(at); }
  Vec3 PlaceOf(Cell at) const { return board_->Reels[std::size_t(at.x)]->GetCellPos(at.y); }
  float CellSize() const { return float(board_->SymbolSize); }
  SlotGame& Board() const { return *board_; }

 private:
  struct Mark {
    Cell at;
    Ref<Node> node;
  };
  std::vector<Mark> DrawFrames(bool comeUp);
  static void Erase(std::vector<Mark>& marks, int column = -1);  // -1: of all columns

  Ref<SlotGame> board_;
  std::optional<HeldCells> held_;
  std::optional<ReelWindows> windows_;
  Ref<Node> layer_, beds_;
  Color bed_;
  std::vector<Mark> frames_, paid_;
  std::set<int> retired_;
  Grid coins_ = Grid(LockLink::kColumns, std::vector<int>(LockLink::kRows));
  bool hasNew_ = false;
};

// Three hearts above each column of the base game. Where none is left during a spin, the coins wait for a new one.
class Hearts : public AbstractMonoController {
 public:
  int Of(int column) const { return shown_[std::size_t(column)]; }
  void Show(const std::vector<int>& hearts);  // for each column; without any it is empty
  void Show(int column, int hearts);
  void Lose();  // a spin costs each column one

 private:
  void Draw(int column, int count);
  Elements<Node> columns{*this, "Hearts{}", LockLink::kColumns};
  std::array<int, LockLink::kColumns> shown_{};
};
