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

// Lies over the machine when the server takes its time. Whoever has put it there destroys it with the answer.
Ref<Node> WaitSign();

// Symbols come forward and move until the next spin.
void ShowMoving(SlotGame& board, const std::function<bool(const ResultSymbol& at)>& which);
// Those that brought a feature do so with a bell.
Task<> ShowBringers(SlotGame& board, std::set<SymbolType> types, float seconds);
Task<> LightBringers(SlotGame& board, float seconds);  // the same for those that have come forward already
