#pragma once
// Broadcasts: big wins of other players, shown as a banner.

struct IBroadCastSystem {
  virtual void ReqGetBroadcastList() = 0;  // requests the latest broadcasts, but only while the world hunt runs

 protected:
  ~IBroadCastSystem() = default;
};
