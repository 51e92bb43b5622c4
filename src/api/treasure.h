#pragma once
// The hunt for treasure keys.

#include <functional>

#include "engine/math.h"
#include "protocol/message.h"

namespace PlatEvent {
struct Rsp_GetTreasureUserInfo;
struct Rsp_OpenCorTreasureChest;
struct UserTreasureChestInfo;
}  // namespace PlatEvent

class Node;

// By what the keys of the treasure hunt are won.
enum class EnumTreasureKey { Sign, Mission, Shop };

struct ITreasureSystem {
  // While the hunt runs, the player sees how he gets that key. Then `callback`, in any case.
  virtual void PlayGetKeyAnim(EnumTreasureKey, const std::function<void()>& callback) {
    if (callback) callback();
  }
  // The mark of a key on what brings one; none while there is no hunt.
  virtual Node* CreateTreasureAddEntry(Node&, EnumTreasureKey, Vec3 /*position*/, float /*scale*/) { return nullptr; }

 protected:
  ~ITreasureSystem() = default;
};

struct ITreasureModel {
  virtual msg::Sub<PlatEvent::Rsp_GetTreasureUserInfo>& TreasureInfo() = 0;
  virtual void UpdateTreasureStatus(const msg::Sub<PlatEvent::UserTreasureChestInfo>& status) = 0;
  virtual bool& IsGetTipKey() = 0;   // a key was won and is still to be shown
  virtual bool isoping() const = 0;  // it is the day on which they open the chests
  virtual bool CheckIsExistOpenBox() = 0;

 protected:
  ~ITreasureModel() = default;
};

struct RspGetTreasureUserInfoEvent {};
struct RspOpenCorTreasureChestEvent {
  msg::Sub<PlatEvent::Rsp_OpenCorTreasureChest> msg;
};
struct RspTreasureOutCorKeyEvent {
  int keyType = 0;
};
