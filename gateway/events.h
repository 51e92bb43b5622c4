#pragma once
// Events for the player who is online, as text: "signed 6 4", "midnight 20". gateway/README.md lists them. They are
// read from a file at login and every second after it. A part registers for an event by its name:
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
