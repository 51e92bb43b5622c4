#pragma once
// Sticky wilds stay in their cells until the feature ends. Another wild in the same cell raises the multiplier.

#include <optional>

#include "slot/board/sticky_cells.h"
#include "slot/machine/free_spins.h"

struct SymbolLook;

SymbolLook StickyWildLook(SymbolLook look);
// Animates a sticky wild in front of the reels.
class StickyWildAnim : public AbstractSlotSymbolAnim {
  void OnClear() override;
};

struct StickyWild {
  int symbol = 0;
  int times = 1;  // multiplier, shown from 2 on
};

class StickyWilds {
 public:
  // `each`: the multiplier of a new wild, and by how much another wild in the same cell raises it.
  explicit StickyWilds(SlotGame& board, int each = 1)
      : each(each), board_(&board), cells_(board, UILineAnimType::SymbolAfter3) {}
  int each;
  bool countsDown = false;  // true: the number on a wild is its remaining spins

  int Land(int reel);  // makes the wilds of a reel sticky, and returns their number
  void Raise(Cell at, int symbol);
  void Set(const std::map<Cell, StickyWild>& all);  // after re-entry: restores these wilds
  void Clear() { cells_.FadeAll(), all_.clear(); }
  void Replay(const std::string& motion);  // plays an animation on all held wilds
  Node* At(Cell at) const { return cells_.At(at); }
  const std::map<Cell, StickyWild>& All() const { return all_; }

 private:
  void Show(Cell at);

  Ref<SlotGame> board_;
  StickyCells cells_;
  std::map<Cell, StickyWild> all_;
};

// Free games with sticky wilds. An override of BeforeWin must call this class's function first.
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
  bool hasReply_ = false;  // true once the server has sent the spin's result
  std::optional<StickyWilds> wilds_;
};
