#pragma once
// The treasure hunt: players collect keys, with which they later open chests.

#include <functional>

#include "engine/math.h"
#include "protocol/message.h"

namespace PlatEvent {
struct Rsp_GetTreasureUserInfo;
struct UserTreasureChestInfo;
}  // namespace PlatEvent

class Node;

// Where the player has got a key: by the daily sign-in, by a mission, or by a purchase in the shop.
enum class EnumTreasureKey { Sign, Mission, Shop };

struct ITreasureSystem {
  // Shows how the player gets a key, if the treasure hunt runs. Calls `callback` afterwards in any case.
  virtual void PlayGetKeyAnim(EnumTreasureKey, const std::function<void()>& callback) {
    if (callback) callback();
  }
  // Adds a picture of a key to a button where the player can get a key. Returns the picture's node, or null if no such
  // key can be won now.
  virtual Node* CreateTreasureAddEntry(Node&, EnumTreasureKey, Vec3 /*position*/, float /*scale*/) { return nullptr; }

 protected:
  ~ITreasureSystem() = default;
};

struct ITreasureModel {
  virtual msg::Sub<const PlatEvent::Rsp_GetTreasureUserInfo> TreasureInfo() const = 0;
  virtual void UpdateTreasureStatus(const msg::Sub<PlatEvent::UserTreasureChestInfo>& status) = 0;
  virtual bool IsGetTipKey() const = 0;  // true: the player has won a key that hasn't been shown yet
  virtual void MarkTipKeySeen() = 0;
  virtual bool isoping() const = 0;  // true: the player can open chests today
  virtual bool CheckIsExistOpenBox() = 0;

 protected:
  ~ITreasureModel() = default;
};

struct RspGetTreasureUserInfoEvent {};
struct RspTreasureOutCorKeyEvent {
  int keyType = 0;
};
