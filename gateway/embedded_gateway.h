#pragma once
// A gateway inside the game. It uses the game's clock, which may run faster than real time.

#include "gateway/gateway.h"

class EmbeddedGateway {
 public:
  // Connects the game to this gateway from now on, whatever address the game asks for.
  EmbeddedGateway();
  ~EmbeddedGateway();
  Gateway& operator*() { return *gateway_; }
  Gateway* operator->() { return gateway_.get(); }

 private:
  std::shared_ptr<Gateway> gateway_;
};
