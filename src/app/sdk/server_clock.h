#pragma once

#include "api/server_clock.h"
#include "framework/architecture.h"

class ServerClock : public AbstractSystem, public IServerClock {
 public:
  std::int64_t GetServerTime() const override;

 private:
  void OnInit() override {}
};
