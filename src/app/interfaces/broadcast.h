#pragma once
// Broadcasts.

struct IBroadCastSystem {
 protected:
  ~IBroadCastSystem() = default;
};
