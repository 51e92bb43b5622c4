#pragma once
// Sticky wilds: they stay in their cells until the feature ends. A wild that lands on another one raises its
// multiplier. Behind each sticky wild is a plate, which hides the turning reel. Sticky wilds are animated when their
// cells win.

#include <optional>

#include "slot/board/sticky_cells.h"
#include "slot/machine/free_spins.h"

struct SymbolLook;

SymbolLook StickyWildLook(SymbolLook look);
// Animates a sticky wild above the reels. A machine can add a class derived from it instead, by SymbolLook::moving.
class StickyWildAnim : public AbstractSlotSymbolAnim {
  void OnClear() override;
};

struct StickyWild {
  int symbol = 0;
  int times = 1;  // multiplier, shown from 2 on
};

class StickyWilds {
 public:
  // `each`: the multiplier of a new wild, and what is added to it when another wild lands on the same cell.
  explicit StickyWilds(SlotGame& board, int each = 1)
      : each(each), board_(&board), cells_(board, UILineAnimType::SymbolAfter3) {}
  int each;
  bool countsDown = false;  // the number on a wild is the number of spins for which it still stays

  int Land(int reel);  // holds the wilds of a reel, and returns their number
  void Raise(Cell at, int symbol);
  void Set(const std::map<Cell, StickyWild>& all);  // holds exactly these wilds, for re-entry
  void Clear() { Set({}); }
  void Replay(const std::string& motion);  // plays an animation on all held wilds
  Node* At(Cell at) const { return cells_.At(at); }
  const std::map<Cell, StickyWild>& All() const { return all_; }

 private:
  void Show(Cell at);

  Ref<SlotGame> board_;
  StickyCells cells_;
  std::map<Cell, StickyWild> all_;
};

// Free games with sticky wilds. Each wild stays from the moment when its reel lands. The server's list of wilds (Kept)
// is only used at the start of the free games, and after re-entry. After re-entry, BeforeWin puts these wilds on the
// board, so an override must call it first.
class StickyWildSpins : public FreeSpins {
 public:
  void StayOn(SlotGame& board, int each = 1) { wilds_.emplace(board, each); }

  Task<> Enter(StepContext now) override;
  void SpinStart() override;
  void ReelLands(int reel, bool isQuickStop) override;

 protected:
  virtual std::map<Cell, StickyWild> Kept() const = 0;  // returns the wilds in the server's reply
  virtual void Stayed(int /*reel*/) {}                  // called when new wilds are held on this reel
  StickyWilds& Wilds() { return *wilds_; }
  void LandAll(StepContext now) override;
  Task<> BeforeWin(StepContext now) override;
  Task<> Close(StepContext now) override;

 private:
  bool hasReply_ = false;  // false: the spin was refused, so the reels land on old symbols
  std::optional<StickyWilds> wilds_;
};
