#pragma once
// Broadcasts: other players' big wins in the world hunt, shown as a banner.

struct IBroadCastSystem {
  virtual void ReqGetBroadcastList() = 0;  // requests the latest wins in the world hunt, if the hunt is running

 protected:
  ~IBroadCastSystem() = default;
};
