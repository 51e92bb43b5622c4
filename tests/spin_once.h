#pragma once

#include "engine/driver.h"
#include "engine/folders.h"
#include "slot/board/slot_game.h"

// Makes sure that the next 50 spins win nothing, at any machine.
inline void ForceLosingSpins() {
  constexpr int kSpins = 50;
  std::string spins;
  for (int i = 0; i < kSpins; ++i) spins += "nothing\n";
  ReplaceFile(Folders::Persistent() + "/next_spins.txt", spins);
}

// Presses SPIN, and waits until `more` seconds after the reels have stopped. The spin wins nothing, unless the test has
// chosen a result.
inline void SpinOnce(Driver& game, double more = 3, TestLine line = TestLine::current()) {
  const CalledFrom caller(line);
  const std::string wishes = Folders::Persistent() + "/next_spins.txt";
  if (!ReadFile(wishes)) ReplaceFile(wishes, "nothing\n");
  game.Tap("ButtonSpin");
  game.Until([] { return SlotGame::instance->InSpin; });
  game.Until([] { return !SlotGame::instance->InSpin; });
  game.Wait(more);
}
