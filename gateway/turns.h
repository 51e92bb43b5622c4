#pragma once
// What happens at a table: stakes, results, free games, jackpots, and the coins that all this brings.

#include "gateway/play/chance.h"
#include "gateway/play/round.h"
#include "gateway/players.h"

class Wishes;

namespace Slot2 {
struct Req_CollectCoin;
struct Req_Spin;
struct Rsp_CollectCoin;
struct Rsp_DoPick;
}  // namespace Slot2

// The bets that are open to a player of that level, the lowest first.
std::vector<std::int64_t> BetsAt(std::int64_t level);
std::vector<std::int64_t> LoungeBets(std::int64_t level);  // members may always bet more

// Who has played at a machine before the player came.
struct Others {
  std::vector<std::int64_t> bets;  // the last one is his
  Chance chance;
  int spins = 0;  // that they have had
  int waits = 2;  // frames in which the game has enough to do: it shows that the machine opens
};

// A player at a machine. It stays his for a while after he left.
struct Seat : Round {
  std::vector<std::int64_t> Bets() const { return isOfLounge ? LoungeBets(level) : BetsAt(level); }
  // Who has just played goes on with that bet, others with their usual one: if they can pay it for a while.
  std::int64_t Proposed(const Player& player) const;

  std::int32_t table = 0;
  std::int64_t leftAt = 0;  // Unix seconds; while he is there, when he last did something
  // Since a lost connection: he may not have got the last answer. Then he asks again as soon as he sits here again.
  bool mayAskAgain = false;
  std::int64_t recentBet = 0;                  // that he has just played, here or elsewhere
  bool isOfLounge = false;                     // he sits at the members' table
  std::int64_t level = 0;                      // the player's
  msg::Sub<Slot2::Rsp_CollectCoin> collected;  // since the last spin
  msg::Sub<Slot2::Rsp_DoPick> picked;
  std::optional<Others> others;  // as long as they play
};

class Turns {
 public:
  Turns(Gateway& gateway, Players& players, std::uint64_t seed);
  ~Turns();

  void Spin(GatewayClient& client, Seat& seat, const Slot2::Req_Spin& request);
  void Collect(GatewayClient& client, Seat& seat, const Slot2::Req_CollectCoin& request);
  void Pick(GatewayClient& client, Seat& seat, const Slot2::Req_DoPick& request);
  void Tap(GatewayClient& client, Seat& seat);
  void Help(GatewayClient& client, const Seat& seat);
  // The last result as he finds it when he comes: what he has not finished goes on.
  msg::Sub<Slot2::Rsp_Spin> Unfinished(const Player& player, const Seat& seat) const;

  static void Refuse(GatewayClient& client, std::int32_t command, std::int32_t code);

  // They hear of each answer to a spin before it goes out, and may add to it: a table's common games, whose notices
  // come first. Also of the last one when a player sits down, which is not new.
  using Hearer = std::function<void(GatewayClient&, const SlotMachine&, Slot2::Rsp_Spin&, bool isNew)>;
  std::vector<Hearer> hearers;
  void Tell(GatewayClient& client, const SlotMachine& machine, Slot2::Rsp_Spin& answer, bool isNew = true) const {
    for (const Hearer& hearer : hearers) hearer(client, machine, answer, isNew);
  }
  // He collects a bonus, or has chosen a feature: a result of its own, which tells only that.
  std::vector<std::function<void(GatewayClient&, const SlotMachine&, const Slot2::Rsp_Spin&)>> featureHearers;

  // What a player's features add to the stake of a spin. `paid` hears of each that was paid, before its answer goes
  // out. Either may be missing.
  struct Feature {
    std::function<void(GatewayClient&, const Seat&, std::int64_t bet)> paid;
    std::function<std::int64_t(GatewayClient&, std::int64_t bet)> adds;
  };
  std::vector<Feature> features;

  const std::unique_ptr<Chance> chance;
  const std::unique_ptr<Wishes> wishes;  // for the next spins, whoever makes them

 private:
  void AnswerAgain(GatewayClient& client, std::int32_t command, const msg::Message& answer, std::int64_t win);
  void BaseSpin(GatewayClient& client, Seat& seat, std::int64_t bet, std::int64_t stake);
  std::optional<Wish> NextWish(const SlotMachine& machine);

  Gateway& gateway_;
  Players& players_;
};
