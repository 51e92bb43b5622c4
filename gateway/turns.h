#pragma once
// What happens at a table: stakes, results, free games, jackpots, and the coins that all this brings.

#include "gateway/players.h"
#include "gateway/slot_machine.h"

// A player at a machine. It stays his for a while after he left.
struct Seat {
  const SlotMachine* machine = nullptr;
  std::int32_t table = 0;
  std::int64_t leftAt = 0;  // Unix seconds; while he is there, when he last did something
  msg::Sub<Slot2::Rsp_Spin> last;
  std::vector<std::int64_t> jackpotResets;  // Unix seconds
  // Since a lost connection: he may not have got the last answer. Then he asks again as soon as he sits here again.
  bool mayAskAgain = false;
  msg::Sub<Slot2::Rsp_CollectCoin> collected;  // the last one of this turn
};

class Turns {
 public:
  Turns(Gateway& gateway, Players& players, std::uint64_t seed);

  void Begin(Seat& seat);  // for a player who was never here
  void Spin(GatewayClient& client, Seat& seat, const Slot2::Req_Spin& request);
  void Collect(GatewayClient& client, Seat& seat, const Slot2::Req_CollectCoin& request);
  void Help(GatewayClient& client, const Seat& seat);
  // The last result as he finds it when he comes: what he has not finished goes on.
  msg::Sub<Slot2::Rsp_Spin> Unfinished(const Player& player, const Seat& seat) const;

  static void Refuse(GatewayClient& client, std::int32_t command, std::int32_t code);

  Chance chance;
  Wishes wishes;  // for the next spins, whoever makes them

 private:
  void AnswerAgain(GatewayClient& client, std::int32_t command, const msg::Message& answer, std::int64_t win);
  void BaseSpin(GatewayClient& client, Seat& seat, std::int64_t bet);
  void FreeSpin(Seat& seat);
  std::optional<Wish> NextWish(const SlotMachine& machine);
  void DrawJackpot(SlotMachine::Plan& plan, const SlotMachine& machine);
  std::int64_t Now() const { return gateway_.nowMillis() / 1000; }

  Gateway& gateway_;
  Players& players_;
};
