#pragma once
// Wilds that stay where they land while a feature lasts. One that lands on another raises the number on it, which the
// server multiplies wins with. They lie on a plate over whatever their reels bring, and play when their cells win.
//
//   looks.push_back(StayingWildLook({.symbol = 1001}));

#include <optional>

#include "slot/board/held_cells.h"
#include "slot/machine/free_spins.h"

struct SymbolLook;

SymbolLook StayingWildLook(SymbolLook look);
// The moving one. A machine in which wilds do more derives from it, and adds its own in the look's `moving`.
class StayingWildAnim : public AbstractSlotSymbolAnim {
  void OnClear() override;
};

struct StayingWild {
  int symbol = 0;
  int times = 1;  // seen from 2 on
};

class StayingWilds {
 public:
  // `each`: what a landing raises the number by.
  explicit StayingWilds(SlotGame& board, int each = 1)
      : each(each), board_(&board), cells_(board, UILineAnimType::SymbolAfter3) {}
  int each;
  bool countsDown = false;  // the number says for how many more spins a wild stays

  int Land(int reel);  // the reel's wilds stay from now on; how many there are
  void Raise(Cell at, int symbol);
  void Set(const std::map<Cell, StayingWild>& all);  // these and no others: after a return
  void Clear() { Set({}); }
  void Replay(const std::string& motion);  // all of them
  Node* At(Cell at) const { return cells_.At(at); }
  const std::map<Cell, StayingWild>& All() const { return all_; }

 private:
  void Show(Cell at);

  Ref<SlotGame> board_;
  HeldCells cells_;
  std::map<Cell, StayingWild> all_;
};

// Free games with them. In each spin a reel's wilds come to stay as it lands. What the server has kept is only asked
// for when the games begin and after a return; whoever moves them in BeforeWin does so behind this one.
class StayingWildSpins : public FreeSpins {
 public:
  void StayOn(SlotGame& board, int each = 1) { wilds_.emplace(board, each); }

  Task<> Enter(Moment now) override;
  void SpinStart() override;
  void ReelLands(int reel, bool isHurried) override;

 protected:
  virtual std::map<Cell, StayingWild> Kept() const = 0;  // as the server says
  virtual void Stayed(int /*reel*/) {}                   // some of its wilds have come to stay
  StayingWilds& Wilds() { return *wilds_; }
  void LandAll(Moment now) override;
  Task<> BeforeWin(Moment now) override;
  Task<> Close(Moment now) override;

 private:
  bool isAnswered_ = false;  // a refused spin lands on what was there
  std::optional<StayingWilds> wilds_;
};
