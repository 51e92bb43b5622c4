#pragma once
// Steps of a turn that machines share. Each machine decides on their order.

#include "api/slot_kinds.h"
#include "engine/element.h"
#include "slot/board/slot_game.h"

// A win, with its size in relation to the spin's bet.
struct SpinWin {
  std::int64_t coins = 0, bet = 0;
  UIBigWinType size{};
  bool HasDisplay() const { return size >= UIBigWinType::NICE; }
  bool IsBig() const { return size >= UIBigWinType::BIG; }

  static SpinWin Of(std::int64_t coins);
  static SpinWin Of(E_FEATURE_GAME state);  // the win of this state's last spin
  static SpinWin OfTurn();
};

// When a big win is celebrated. With AtTurnsEnd, there is no celebration if another feature follows in this turn.
enum class Display { AtOnce, AtTurnsEnd };
Task<> ShowDisplay(SpinWin win, Display when);

// Collects the win of a feature, and ends when the server has paid it.
Task<> Collected(E_FEATURE_GAME feature);
bool IsServerPaying();  // true while a call of Collected waits for the server
// Sends what the player has chosen, such as one of several free games, and ends when the server has replied.
Task<> SendChoice(E_FEATURE_GAME feature, int choice);

// Shows a turning ring if a reply takes long. Destroy the returned node when the reply has come.
Ref<Node> WaitSign();  // in front of dialogs and transitions
Ref<Node> WaitSign(Node& page);

// Animates some of the landed symbols above the reels, until the next spin.
void ShowMoving(SlotGame& board, const std::function<bool(const ResultSymbol& at)>& which);
enum class BellMusic { Ends, GoesOn };  // what the bell does to the music
// Animates the symbols that have won a feature, with a bell, on a darkened board.
Task<> ShowTriggerSymbols(SlotGame& board, std::set<SymbolType> types, float seconds, BellMusic music = {});
// Like ShowTriggerSymbols, for symbols that are animated already.
Task<> LightTriggerSymbols(SlotGame& board, float seconds, BellMusic music = {});
