#pragma once
// A stake and all that follows from it, by a machine's rules alone: a player's balance is a matter of turns.h.

#include <cstdint>
#include <functional>
#include <optional>
#include <vector>

#include "gateway/play/luck.h"
#include "protocol/message.h"

class Pots;
struct Chance;
class SlotMachine;
struct Wish;

namespace Slot2 {
struct Req_DoPick;
struct Rsp_Spin;
}  // namespace Slot2

struct Round {
  const SlotMachine* machine = nullptr;
  msg::Sub<Slot2::Rsp_Spin> last;           // the answer, as it goes on
  std::vector<std::int64_t> jackpotResets;  // Unix seconds
  std::vector<std::int64_t> jackpotsWon;    // coins of each that the last step brought
  Lucks lucks;                              // of the player who sits here
  bool isByChance = true;                   // the turn that goes on; no other counts for his luck

  void Begin(Chance& chance);  // for a player who was never here
  // Others have played here before him, with each of these bets, last with his. A good part of what many machines pay
  // back comes from what was gathered there, and who never stays for long would get little of it.
  void Warm(const std::vector<std::int64_t>& bets, std::int64_t nowMillis, Chance& chance);
  // The same in steps. `done` counts the spins, from 0 on; false: there are more to come.
  bool WarmOn(int& done, int atOnce, const std::vector<std::int64_t>& bets, std::int64_t nowMillis, Chance& chance);
  // Free games at a machine that is a prize. `kind`: which of its own.
  void Give(std::int32_t kind, std::int32_t spins, std::int64_t bet, std::int64_t nowMillis, Chance& chance);
  // What it wins is in ngWin, that of a free spin in fgWin.
  void Spin(std::int64_t bet, const std::optional<Wish>& wish, std::int64_t nowMillis, Chance& chance);
  void FreeSpin(const std::optional<Wish>& wish, std::int64_t nowMillis, Chance& chance);
  bool Pick(const Slot2::Req_DoPick& pick, std::int64_t nowMillis, Chance& chance);  // false: he can't
  // A spin and all that follows from it, with any of what he is offered. `seen` is called after each spin and choice.
  void PlayTurn(std::int64_t bet, const std::optional<Wish>& wish, std::int64_t nowMillis, Chance& chance,
                const std::function<void()>& seen);
  bool GoOn(std::int64_t nowMillis, Chance& chance);  // a step of that; false: it was neither a spin nor a choice

  // Which feature is played or collected next; none: the base game.
  std::int32_t Pending() const;
  bool HasFreeSpin() const;  // and it comes now
  std::int64_t Collect();    // what the pending feature pays; it is over
  bool IsAmidFreeGame() const;

 private:
  struct Outcome;
  void Follow(const Luck& luck, Outcome& outcome, const std::function<Outcome()>& draw, Chance& chance);
  bool FallsShort(const Slot2::Rsp_Spin& spin) const;  // its bonus brings next to nothing
};
