#pragma once
// The lobby's timed bonuses: eggs that can be collected again after some hours, and the bonus games that they lead to.

#include "gateway/play/rng.h"
#include "gateway/player_record.h"

namespace PlatEvent {
struct Rsp_ReceiveFixedTimeAward;
struct WinInfo;
}  // namespace PlatEvent

class TimedBonuses : public GatewayPart {
 public:
  TimedBonuses(Gateway& gateway, Players& players, std::uint64_t seed);
  bool Received(GatewayClient& client, const GatewayMessage& message) override {
    return answers_.Received(client, message);
  }

 private:
  // Returns the prize that was drawn for a bonus, but not collected yet.
  PlayerRecord<PlatEvent::Rsp_ReceiveFixedTimeAward> Drawn(int type) {
    return {players_, "bonus " + std::to_string(type)};
  }
  void Award(GatewayClient& client, int type);
  void Collect(GatewayClient& client, int type);
  bool IsDue(const Player& player, int type) const;
  const std::vector<std::int64_t>& TellMiniSlotPrizes(const GatewayClient& client);
  const std::vector<std::int64_t>& MiniSlotPrizes(const GatewayClient& client);
  std::int64_t WorthTo(const GatewayClient& client) const;
  PlatEvent::WinInfo Draw(const GatewayClient& client, int type);
  PlatEvent::WinInfo SpinMiniSlot();
  PlatEvent::WinInfo SpinWheel();
  std::int64_t PrizeOf(const GatewayClient& client, const PlatEvent::WinInfo& win);
  template <class T>
  const T& AnyOf(const std::vector<T>& list) {
    return list[rng_() % list.size()];
  }

  Gateway& gateway_;
  Players& players_;
  Rng rng_;
  MessageTable answers_;
  // the mini slot's prizes as each player sees them; the key is the player's ID
  std::map<std::int64_t, std::vector<std::int64_t>> miniSlotPrizes_;
};
