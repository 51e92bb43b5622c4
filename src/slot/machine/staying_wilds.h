#pragma once
// Sticky wilds: they stay in their cells until the feature ends. A wild that lands on another one raises its
// multiplier. They cover their reels on a plate, and are animated when their cells win.
//
//   looks.push_back(StayingWildLook({.symbol = 1001}));

#include <optional>

#include "slot/board/held_cells.h"
#include "slot/machine/free_spins.h"

struct SymbolLook;

SymbolLook StayingWildLook(SymbolLook look);
// Component of the animated wild. A machine can derive from it, and add its own class in `moving` of the look.
class StayingWildAnim : public AbstractSlotSymbolAnim {
  void OnClear() override;
};

struct StayingWild {
  int symbol = 0;
  int times = 1;  // multiplier, shown from 2 on
};

class StayingWilds {
 public:
  // `each`: added to the multiplier when a wild lands.
  explicit StayingWilds(SlotGame& board, int each = 1)
      : each(each), board_(&board), cells_(board, UILineAnimType::SymbolAfter3) {}
  int each;
  bool countsDown = false;  // the number on a wild is the number of spins for which it still stays

  int Land(int reel);  // holds the wilds of a reel, and returns their number
  void Raise(Cell at, int symbol);
  void Set(const std::map<Cell, StayingWild>& all);  // holds exactly these: after re-entry
  void Clear() { Set({}); }
  void Replay(const std::string& motion);  // plays an animation on all of them
  Node* At(Cell at) const { return cells_.At(at); }
  const std::map<Cell, StayingWild>& All() const { return all_; }

 private:
  void Show(Cell at);

  Ref<SlotGame> board_;
  HeldCells cells_;
  std::map<Cell, StayingWild> all_;
};

// Free games with sticky wilds. The wilds of a reel stay from the moment when it lands. The server's list is used only
// when the free games begin, and after re-entry. An override of BeforeWin that moves wilds must call this class first.
class StayingWildSpins : public FreeSpins {
 public:
  void StayOn(SlotGame& board, int each = 1) { wilds_.emplace(board, each); }

  Task<> Enter(Moment now) override;
  void SpinStart() override;
  void ReelLands(int reel, bool isHurried) override;

 protected:
  virtual std::map<Cell, StayingWild> Kept() const = 0;  // from the server's reply
  virtual void Stayed(int /*reel*/) {}                   // new wilds are held on this reel
  StayingWilds& Wilds() { return *wilds_; }
  void LandAll(Moment now) override;
  Task<> BeforeWin(Moment now) override;
  Task<> Close(Moment now) override;

 private:
  bool hasReply_ = false;  // false: a refused spin, which lands on old symbols
  std::optional<StayingWilds> wilds_;
};
