#pragma once
// Plays a spin and the features that follow from it, by a machine's rules. The coins are paid by turns.cpp.

#include <cstdint>
#include <functional>
#include <optional>
#include <vector>

#include "gateway/play/luck.h"
#include "protocol/message.h"

class PlayerJackpots;
struct Rng;
class SlotMachine;
struct Wish;

namespace Slot2 {
struct Req_DoPick;
struct Rsp_Spin;
}  // namespace Slot2

struct MachineSession {
  const SlotMachine* machine = nullptr;
  msg::Sub<Slot2::Rsp_Spin> last;           // the last reply; each step of a turn updates it
  std::vector<std::int64_t> jackpotResets;  // when each jackpot was won last, in Unix seconds
  std::vector<std::int64_t> jackpotsWon;    // coins of each jackpot that the last step has won
  Lucks lucks;                              // how lucky the player has been so far, for each bet
  // What was drawn for the current round of free games: one game raises the total to at least `least` coins, and
  // `gamesAfterGoodOne` games follow it.
  struct FreeRound {
    std::int64_t least = 0;
    std::int32_t gamesAfterGoodOne = 0;
  };
  std::optional<FreeRound> round;
  bool isByChance = true;  // false if the result was wished for; the turn then doesn't count for the player's luck

  void Begin(Rng& rng);  // sets the reels and the bet that a player sees at the first visit
  // Plays spins before the player's first visit, so that the machine's meters are already partly filled. `bets`: bets
  // of these spins; the last one is the player's.
  void Warm(const std::vector<std::int64_t>& bets, std::int64_t nowMillis, Rng& rng);
  // Like Warm, but plays only the next `atOnce` spins. `done`: number of spins so far. Returns true after the last
  // spin.
  bool WarmOn(int& done, int atOnce, const std::vector<std::int64_t>& bets, std::int64_t nowMillis, Rng& rng);
  // Begins free games that the player has won outside of the machine. `kind`: one of the machine's kinds of free games.
  void Give(std::int32_t kind, std::int32_t spins, std::int64_t bet, std::int64_t nowMillis, Rng& rng);
  // Plays a spin or a free spin. Afterwards, `last` contains the win: in `ngWin`, or in `fgWin` for free spins.
  void Spin(std::int64_t bet, const std::optional<Wish>& wish, std::int64_t nowMillis, Rng& rng);
  void FreeSpin(const std::optional<Wish>& wish, std::int64_t nowMillis, Rng& rng);
  bool Pick(const Slot2::Req_DoPick& pick, std::int64_t nowMillis, Rng& rng);  // returns false if this can't be chosen
  // Plays a spin and all that follows, with random choices. `seen` is called after each spin and choice.
  void PlayTurn(std::int64_t bet, const std::optional<Wish>& wish, std::int64_t nowMillis, Rng& rng,
                const std::function<void()>& seen);
  bool GoOn(std::int64_t nowMillis, Rng& rng);  // plays one step of a turn; returns true if this was a spin or a choice

  // Returns the feature that is played or collected next, or FEATURE_MAIN_GAME if there is none.
  std::int32_t Pending() const;
  bool HasFreeSpin() const;  // true if a free spin comes next
  std::int64_t Collect();    // ends the pending feature, and returns its win
  bool IsAmidFreeGame() const;

 private:
  struct Outcome;
  void Follow(const Luck& luck, Outcome& outcome, const std::function<Outcome()>& draw, Rng& rng);
  std::int64_t DueInFreeSpin(Rng& rng);  // returns the least total of the free games after the next one, in coins
  // Returns true if the spin begins a bonus that pays less than kLeastOfBonus.
  bool FallsShort(const Slot2::Rsp_Spin& spin) const;
};
