#pragma once
// Coins that stay on the board, with frames around the coins.

#include "rules/lock_link.h"
#include "slot/board/sticky_cells.h"
#include "slot/machine/reel_windows.h"

class HeldColumns : public AbstractMonoController {
 public:
  void Init(SlotGame& board, Color bed);  // `bed`: the colour behind the coins, which hides the turning reels

  const Grid& Coins() const { return coins_; }
  void Show(const Grid& board);  // shows all coins without animation: on re-entry, or for another bet
  int Land(int reel);            // keeps the reel's new coins on the board, and returns their number
  bool HasNew() const { return hasNew_; }
  Task<> FrameNewCoins(bool isHurried);
  std::function<void()> onEnclosed;  // called when frames around new coins appear
  void Raise(Cell at, int symbol);   // replaces the coin by a more valuable one, and makes it larger
  void MarkPaid(Cell at);            // darkens the coin
  void MarkPaid(int column);         // darkens all coins of the column
  void Clear(int column);
  // Forgets the coins of a paid column, but leaves them visible until `ClearRetired`.
  void Retire(int column);
  void ClearRetired();
  void Dim(bool isDim);  // darkens the coins while other symbols are highlighted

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
  // Removes frames or shades. `column`: only in this column; -1: in all columns.
  static void Erase(std::vector<Mark>& marks, int column = -1);

  Ref<SlotGame> board_;
  std::optional<StickyCells> held_;
  std::optional<ReelWindows> windows_;
  Ref<Node> layer_, beds_;
  Color bed_;
  std::vector<Mark> frames_, paid_;
  std::set<int> retired_;
  Grid coins_ = Grid(LockLink::kColumns, std::vector<int>(LockLink::kRows));
  bool hasNew_ = false;
};

// Hearts above each column. Each spin costs a heart. Without hearts, the column's coins vanish.
class Hearts : public AbstractMonoController {
 public:
  int Of(int column) const { return shown_[std::size_t(column)]; }
  // `hearts`: the number of hearts that each column has left; 0: hides the column's hearts
  void Show(const std::vector<int>& hearts);
  void Show(int column, int hearts);
  void LoseOneEach();  // each spin costs one heart per column; without hearts, a column loses its coins

 private:
  void Draw(int column, int count);
  Elements<Node> columns{*this, "Hearts{}", LockLink::kColumns};
  std::array<int, LockLink::kColumns> shown_{};
};
