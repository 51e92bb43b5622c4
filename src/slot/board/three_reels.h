#pragma once
// A small slot with three reels and one row, for bonuses inside a panel. It belongs to no machine, and sends no
// requests.

#include <array>

#include "slot/board/slot_game.h"

struct ThreeReels {
  // Creates the board. Call this after the panel has opened. `symbol`: first part of the symbols' template names, such
  // as "Symbol_BonusSlot_".
  static Ref<SlotGame> Make(Node& place, const std::string& symbol, int symbols, const Ref<ResLoader>& loader,
                            int lowest = 1);

  std::array<int, 3> items{};    // symbols on which the reels land; 0: random
  int lowest = 1, highest = 1;   // range of the symbols that roll by
  float suspense = 0;            // extra seconds for the last reel
  bool isQuick = false;          // true: each spin is over within 2 seconds, for many spins in a row
  std::array<bool, 3> locked{};  // true: this reel doesn't turn

  static void Show(SlotGame& board, const std::array<int, 3>& items);  // shows symbols without a spin

  // The two steps of `Spin`, for slots that turn until the server's reply.
  static void Start(SlotGame& board, const std::array<bool, 3>& locked = {});
  static void Stop(SlotGame& board, const ThreeReels& spin);

  // Spins the reels, and ends when they begin to stop. The caller has to wait for the last reel: up to 3.3 seconds, and
  // the extra seconds of `suspense`.
  static Task<> Spin(Ref<SlotGame> board, ThreeReels spin);
};
