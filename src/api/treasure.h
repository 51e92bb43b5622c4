#pragma once
// The hunt for keys to treasure chests.

#include <functional>

#include "engine/math.h"
#include "protocol/message.h"

namespace PlatEvent {
struct Rsp_GetTreasureUserInfo;
struct Rsp_OpenCorTreasureChest;
struct UserTreasureChestInfo;
}  // namespace PlatEvent

class Node;

// What brings a key.
enum class EnumTreasureKey { Sign, Mission, Shop };

struct ITreasureSystem {
  // Shows how the player gets the key, if the hunt is running. Calls `callback` in any case.
  virtual void PlayGetKeyAnim(EnumTreasureKey, const std::function<void()>& callback) {
    if (callback) callback();
  }
  // Marks an element whose feature brings a key. None if there is no hunt.
  virtual Node* CreateTreasureAddEntry(Node&, EnumTreasureKey, Vec3 /*position*/, float /*scale*/) { return nullptr; }

 protected:
  ~ITreasureSystem() = default;
};

struct ITreasureModel {
  virtual msg::Sub<PlatEvent::Rsp_GetTreasureUserInfo>& TreasureInfo() = 0;
  virtual void UpdateTreasureStatus(const msg::Sub<PlatEvent::UserTreasureChestInfo>& status) = 0;
  virtual bool& IsGetTipKey() = 0;   // a key was won, and hasn't been shown yet
  virtual bool isoping() const = 0;  // this is the day on which keys open the chests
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
