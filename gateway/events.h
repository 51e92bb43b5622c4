#pragma once
// Makes something happen to the player who is online, for tests and developers. Each event is a line of text, such as
// "signed 6 4" or "midnight 20"; gateway/README.md lists them.
//
//   events.On("mail", [this](GatewayClient& client, const Wish& wish) { SendMail(client, wish.Number()); });

#include "gateway/gateway.h"

struct Wish;
class Wishes;

class Events : public GatewayPart {
 public:
  using Call = std::function<void(GatewayClient&, const Wish&)>;

  explicit Events(const std::string& file);
  ~Events() override;
  void On(const std::string& what, Call call) { calls_[what] = std::move(call); }

  void Overheard(GatewayClient& client, const GatewayMessage& message) override;

 private:
  void Watch(GatewayClient& client);
  void Take(GatewayClient& client);

  std::unique_ptr<Wishes> wishes_;
  std::map<std::string, Call> calls_;
};
