#pragma once
// Handles spins at a machine: takes the stake, sends the result, and pays the win.

#include "gateway/play/machine_session.h"
#include "gateway/play/rng.h"
#include "gateway/players.h"

class Wishes;

namespace Slot2 {
struct Req_CollectCoin;
struct Req_Spin;
struct Rsp_CollectCoin;
struct Rsp_DoPick;
}  // namespace Slot2

// Returns the bets that players of this level can choose, lowest first.
std::vector<std::int64_t> BetsAt(std::int64_t level);
// Returns the bets for members of the lounge, which include some additional ones.
std::vector<std::int64_t> LoungeBets(std::int64_t level);

// Simulated spins before the player's first visit to a machine, so that its meters aren't empty.
struct Others {
  std::vector<std::int64_t> bets;  // bets of the simulated spins; the last one is the player's
  Rng rng;
  int spins = 0;  // number of spins that were simulated so far
  // Number of frames to wait before the first simulated spin. The game shows the loading screen in this time.
  int waits = 2;
};

// A player's state at a machine. It is saved when the player leaves.
struct Seat : MachineSession {
  std::vector<std::int64_t> Bets() const { return isOfLounge ? LoungeBets(level) : BetsAt(level); }
  // Returns the bet that the machine proposes: the bet of an unfinished turn or of a recent spin, else the player's
  // usual bet.
  std::int64_t Proposed(const Player& player) const;

  std::int32_t table = 0;
  // When the player left the machine, in Unix seconds. While the player is at the machine: the time of the last action.
  std::int64_t leftAt = 0;
  // True after a disconnect: the last reply may be lost, and the game may repeat its request after the re-entry.
  bool mayAskAgain = false;
  std::int64_t recentBet = 0;  // bet of a spin in the last minutes, at any machine; 0: none
  bool isOfLounge = false;     // true in the members' lounge, where the machine has additional bets
  std::int64_t level = 0;
  // last replies to requests to collect and to choose; sent again if the game repeats the request
  msg::Sub<Slot2::Rsp_CollectCoin> collected;
  msg::Sub<Slot2::Rsp_DoPick> picked;
  // Simulated spins that fill the machine's meters before the player's first visit. Empty once they are finished.
  std::optional<Others> others;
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
  // Returns the last result for a player who enters the machine again. An unfinished turn continues from this result.
  msg::Sub<Slot2::Rsp_Spin> Unfinished(const Player& player, const Seat& seat) const;

  static void Refuse(GatewayClient& client, std::int32_t command, std::int32_t code);

  // Called with each reply to a spin before it is sent, and may change the reply. `isNew` is false if the last result
  // is sent again at re-entry.
  using Hearer = std::function<void(GatewayClient&, const SlotMachine&, Slot2::Rsp_Spin&, bool isNew)>;
  std::vector<Hearer> hearers;
  void Tell(GatewayClient& client, const SlotMachine& machine, Slot2::Rsp_Spin& answer, bool isNew = true) const {
    for (const Hearer& hearer : hearers) hearer(client, machine, answer, isNew);
  }
  // Called when the player has collected a bonus or chosen a feature. The result contains only this bonus or feature.
  std::vector<std::function<void(GatewayClient&, const SlotMachine&, const Slot2::Rsp_Spin&)>> featureHearers;

  // Lets a feature add to the stake of a spin (`adds`), or act after the stake was paid (`paid`). Either may be empty.
  struct Feature {
    std::function<void(GatewayClient&, const Seat&, std::int64_t bet)> paid;
    std::function<std::int64_t(GatewayClient&, std::int64_t bet)> adds;
  };
  std::vector<Feature> features;

  const std::unique_ptr<Rng> rng;
  // results that a test or developer has wished for; the next spin of any player uses them
  const std::unique_ptr<Wishes> wishes;

 private:
  void AnswerAgain(GatewayClient& client, std::int32_t command, const msg::Message& answer, std::int64_t win);
  void BaseSpin(GatewayClient& client, Seat& seat, std::int64_t bet, std::int64_t stake);
  std::optional<Wish> NextWish(const SlotMachine& machine);

  Gateway& gateway_;
  Players& players_;
};
