#pragma once
// A game that a whole table plays together, once its players have filled a meter by their spins. The machine that has
// one says what a spin adds and how the game goes; features/tablemates/table_games.cpp does all else, with invented
// neighbours.

#include <vector>

#include "gateway/play/chance.h"
#include "protocol/message.h"

namespace Slot2 {
struct Req_CBPlayerPick;
struct Rsp_CBPlayerPick;
struct Rsp_Spin;
struct TCbResult;
}  // namespace Slot2

class TableGame {
 public:
  // Credits are one number for the table; places show who filled them, and make the games that `socialId` names.
  enum class Meter { Credits, Places };
  struct Added {
    std::int32_t progress = 0;
    std::int64_t credit = 0;  // what it is worth to the player in the game
  };

  const Meter meter;
  const std::int32_t needed;
  const std::int32_t socialId = 0;
  const std::size_t players = 5;  // who play for credits

  TableGame(Meter meter, std::int32_t needed, std::int32_t socialId = 0, std::size_t players = 5)
      : meter(meter), needed(needed), socialId(socialId), players(players) {}
  virtual ~TableGame() = default;

  virtual Added Adds(const Slot2::Rsp_Spin& answer) const = 0;
  virtual std::int64_t CreditFor(std::int64_t bet) const { return bet; }      // a neighbour's, who has played with that
  virtual std::int64_t LeastCredit(std::int64_t /*bet*/) const { return 0; }  // of who has added nothing himself
  // Completes a result that has its `users`: the course in cbPlays, and what each wins, in `usersWin` too.
  virtual void Play(Slot2::TCbResult& result, Chance& chance) const = 0;
  // A player chose something. Told are his answer and those of the neighbours, one after the other.
  virtual std::vector<msg::Sub<Slot2::Rsp_CBPlayerPick>> Picked(Slot2::TCbResult&, const Slot2::Req_CBPlayerPick&,
                                                                std::int64_t /*userID*/, Chance&) const {
    return {};
  }

 protected:
  // A neighbour has gathered about as much as the player, for he has played with bets like his. Beside one who has
  // gathered nothing he has a hundredth of his bet, which is what two or three coins or tickets are worth.
  static std::int64_t CreditBeside(std::int64_t own, std::int64_t neighboursBet, Chance& chance) {
    return own > 0 ? own * std::int64_t(50 + chance() % 100) / 100 : neighboursBet / 100;
  }
};
