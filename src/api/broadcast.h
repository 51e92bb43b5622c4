#pragma once
// Broadcasts: big wins of other players, shown as a banner.

struct IBroadCastSystem {
  virtual void ReqGetBroadcastList() = 0;  // requests the latest ones, while the world hunt is on

 protected:
  ~IBroadCastSystem() = default;
};
