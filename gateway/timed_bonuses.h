#pragma once
// The lobby's bonuses, which fall due again and again.

#include "gateway/players.h"

class TimedBonuses : public GatewayPart {
 public:
  TimedBonuses(Gateway& gateway, Players& players, std::uint64_t seed);
  bool Received(GatewayClient& client, const GatewayMessage& message) override {
    return answers_.Received(client, message);
  }

 private:
  void Award(GatewayClient& client, int type);
  void Collect(GatewayClient& client, int type);

  Gateway& gateway_;
  Players& players_;
  std::mt19937_64 chance_;
  MessageTable answers_;
};
