#pragma once
// A gateway inside the game. It lives on the main thread and in the game's time, so that no frame runs ahead of an
// answer.

#include "gateway/gateway.h"

class InsideGateway {
 public:
  // From now on the game's link ends here, whatever address it connects to.
  InsideGateway();
  ~InsideGateway();
  Gateway& operator*() { return *gateway_; }
  Gateway* operator->() { return gateway_.get(); }

 private:
  std::shared_ptr<Gateway> gateway_;
};
