#pragma once
// Broadcasts: big wins of other players, shown as a banner.

struct IBroadCastSystem {
  virtual void ReqGetBroadcastList() = 0;  // asks the server for the latest, while the world hunt is on

 protected:
  ~IBroadCastSystem() = default;
};
