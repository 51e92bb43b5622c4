#pragma once
// Broadcasts: big wins of other players, shown as a banner.

struct IBroadCastSystem {
  virtual void ReqGetBroadcastList() = 0;  // requests the latest wins in the world hunt, if the hunt is running

 protected:
  ~IBroadCastSystem() = default;
};
