#pragma once
// Steps of a turn that machines have in common. Their order is each machine's own.

#include "api/slot_kinds.h"
#include "engine/element.h"
#include "slot/board/slot_game.h"

// What was won, and how large that is against the spin's bet.
struct SpinWin {
  std::int64_t coins = 0, bet = 0;
  UIBigWinType size{};
  bool HasDisplay() const { return size >= UIBigWinType::NICE; }
  bool IsBig() const { return size >= UIBigWinType::BIG; }

  static SpinWin Of(std::int64_t coins);
  static SpinWin Of(E_FEATURE_GAME state);  // of its last spin
  static SpinWin OfTurn();
};

enum class Display { AtOnce, AtTurnsEnd };  // the latter: only when nothing else follows in the turn
Task<> ShowDisplay(SpinWin win, Display when);

// Ends when the server has paid what the feature won.
Task<> Collected(E_FEATURE_GAME feature);

// The symbols that brought a feature come forward, with a bell.
Task<> ShowBringers(SlotGame& board, std::set<SymbolType> types, float seconds);

// A light round a reel that may complete something, as large as what is seen of it. There is one at a time.
class ReelLight {
 public:
  explicit ReelLight(const Prototype<Node>& look) : look_(look) {}
  void Show(SlotGame& board, int reel);  // of a board of cells a column; one that is there stays where it is
  bool Hide();                           // false when there is none

 private:
  const Prototype<Node>& look_;
  Ref<Node> light_;
};
