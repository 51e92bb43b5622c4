#pragma once
// A gateway inside the game. It runs on the main thread and by the game's clock, so that its replies arrive in time
// even if the game runs faster than real time.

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
