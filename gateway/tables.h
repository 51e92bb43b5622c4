#pragma once
// Lets players enter and leave machines. A machine's state is saved for each player, who finds it unchanged at the next
// visit.

#include "gateway/turns.h"

class Tables : public GatewayPart {
 public:
  Tables(Gateway& gateway, Players& players, std::uint64_t seed);
  ~Tables() override;

  // Returns the factor for a spin's points in the pyramid event, in tenths: 15 multiplies by 1.5. `place`: index of the
  // bet
  static std::int32_t PyramidTimes(std::int64_t place) { return std::int32_t(10 + 5 * place); }

  void Add(std::unique_ptr<const SlotMachine> machine);
  void AddFolder(const std::string& folder);  // adds a machine for each folder in it

  std::vector<const SlotMachine*> Machines() const;  // the machines that the lobby shows, in the lobby's order
  void OnAnswer(Turns::Hearer hearer) { turns_.hearers.push_back(std::move(hearer)); }
  void OnFeature(std::function<void(GatewayClient&, const SlotMachine&, const Slot2::Rsp_Spin&)> hearer) {
    turns_.featureHearers.push_back(std::move(hearer));
  }
  void OnStake(Turns::Feature feature) { turns_.features.push_back(std::move(feature)); }

  // Some machines aren't in the lobby: their free games are a feature's prize. Returns the player's state at such a
  // machine, or null if `gameType` is no such machine.
  const Seat* Prize(std::int64_t userID, std::int32_t gameType);
  // Gives the player free games at a machine, as a feature's prize.
  void Give(std::int64_t userID, std::int32_t gameType, std::int32_t kind, std::int32_t spins, std::int64_t bet);

  // Sets the results of the next spins, one line for each.
  void Want(const std::string& wishes);
  void WatchWishes(const std::string& file);

  bool Received(GatewayClient& client, const GatewayMessage& message) override;
  void Left(GatewayClient& client) override;
  void Undone() override { sitting_.clear(), comingTo_.clear(), seats_.clear(); }

 private:
  bool Enter(GatewayClient& client, const GatewayMessage& message);
  void Leave(GatewayClient& client);
  Seat* SeatOf(const GatewayClient& client);  // null if the client is at no machine
  const SlotMachine* PrizeOf(std::int32_t gameType) const;
  Seat& SeatAt(std::int64_t userID, const SlotMachine& machine);
  void Keep(std::int64_t userID, const Seat& seat);
  std::int64_t Now() const { return gateway_.nowMillis() / 1000; }

  Gateway& gateway_;
  Players& players_;
  Turns turns_;
  std::vector<std::unique_ptr<const SlotMachine>> machines_;
  // states of machines; the key consists of the player's ID and the machine's number
  std::map<std::pair<std::int64_t, std::int32_t>, Seat> seats_;
  std::map<std::int64_t, Seat*> comingTo_;  // machines that players are about to enter; the key is the player's ID
  std::map<const GatewayClient*, Seat*> sitting_;
};
