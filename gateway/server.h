#pragma once
// Runs the gateway on a thread of its own, so that games can connect to it over the network.

#include "gateway/gateway.h"
#include "sdk/net/net_stream.h"

class GatewayServer {
 public:
  GatewayServer() = default;
  ~GatewayServer();

  // Starts to listen, and returns the port. With `port` 0, takes any free one.
  int Listen(Wire wire, int port = 0, const NetListener::Certificate& certificate = {});

  // Runs `call` on the gateway's thread, and waits until it is done.
  void Do(const std::function<void(Gateway&)>& call);

 private:
  Gateway gateway_;
  NetThread thread_;
  std::vector<std::unique_ptr<NetListener>> listeners_;
};
