#pragma once
// A table-wide game: all players at a table play it together, once their spins have filled a meter.

#include <vector>

#include "gateway/play/rng.h"
#include "protocol/message.h"

namespace Slot2 {
struct Req_CBPlayerPick;
struct Rsp_CBPlayerPick;
struct Rsp_Spin;
struct TCbResult;
}  // namespace Slot2

class TableGame {
 public:
  // What fills up before the table-wide game begins:
  //   - Credits: one number, to which all players add
  //   - Places: seats or other places, each filled by one player
  enum class Meter { Credits, Places };
  struct Added {
    std::int32_t progress = 0;
    std::int64_t credit = 0;  // coins that the player has earned with this spin, to be paid by the table-wide game
  };

  const Meter meter;
  const std::int32_t needed;
  const std::int32_t socialId = 0;
  const std::size_t players = 5;  // number of players; not used with Meter::Places, where each place has one player

  TableGame(Meter meter, std::int32_t needed, std::int32_t socialId = 0, std::size_t players = 5)
      : meter(meter), needed(needed), socialId(socialId), players(players) {}
  virtual ~TableGame() = default;

  virtual Added Adds(const Slot2::Rsp_Spin& answer) const = 0;
  // Returns the credit that a simulated player gets for a spin: coins that the table-wide game pays later.
  virtual std::int64_t CreditFor(std::int64_t bet) const { return bet; }
  // Players who have earned less credit enter the table-wide game with this amount.
  virtual std::int64_t LeastCredit(std::int64_t /*bet*/) const { return 0; }
  // Plays the game for the `users` of a result, and writes each player's win into `usersWin`.
  virtual void Play(Slot2::TCbResult& result, Rng& rng) const = 0;
  // Applies the player's choice during the game. Returns a reply for each choice, also for those of simulated players.
  virtual std::vector<msg::Sub<Slot2::Rsp_CBPlayerPick>> Picked(Slot2::TCbResult&, const Slot2::Req_CBPlayerPick&,
                                                                std::int64_t /*userID*/, Rng&) const {
    return {};
  }

 protected:
  // Returns the credit of a simulated player at the table:
  // - if the real player has credit (`own`): 50 to 150 % of it
  // - otherwise: 1 % of `neighboursBet`, the simulated player's bet
  static std::int64_t CreditBeside(std::int64_t own, std::int64_t neighboursBet, Rng& rng) {
    return own > 0 ? own * std::int64_t(50 + rng() % 100) / 100 : neighboursBet / 100;
  }
};
