#pragma once
// Shows the player's rewards, and adds them to the game's copy of the player's data.

#include <functional>
#include <vector>

#include "framework/ui_panel.h"
#include "protocol/message.h"

namespace PlatEvent {
struct GoodsCfg;
struct Pro_GoodsInfo;
struct RewardInfo;
struct StampPackage;
}  // namespace PlatEvent

// An item in the pop-up that shows a reward.
struct UIAwardItemData {
  int goodsID = 0;
  std::int64_t num = 0;
  int type = 0;  // Define::C_Common::GoodsInfoType
  int subPropID = 0, subType = 0, extInt = 0;
};
struct UIAwardData : UIPanelData {
  std::vector<UIAwardItemData> allAwardMsg;
  std::function<void()> closeBack;
  std::string title;         // empty: the default title
  bool isCollected = false;  // true: the player has pressed COLLECT
};
struct UIStampCollectAwardData : UIPanelData {
  msg::Sub<PlatEvent::StampPackage> stampPackage;
  int stampSource = 0;
  std::function<void()> callback;
};

struct INotifySystem {
  // Called when the player has closed the reward's panels, or at once if there are none.
  using Closed = std::function<void()>;
  using Reward = msg::Sub<PlatEvent::RewardInfo>;
  using GoodsInfos = std::vector<msg::Sub<PlatEvent::Pro_GoodsInfo>>;
  using GoodsCfgs = std::vector<msg::Sub<PlatEvent::GoodsCfg>>;

  // --- Conversions between the messages for a reward ---
  virtual msg::Sub<PlatEvent::GoodsCfg> TransGoodsInfoToGoodsCfg(const PlatEvent::Pro_GoodsInfo& goodsInfo) = 0;
  virtual GoodsCfgs TransGoodsInfoToGoodsCfgEx(const PlatEvent::RewardInfo& info) = 0;
  virtual void MergeSameStampPack(GoodsCfgs& goodsCfgs) = 0;
  virtual Reward MergeAward(Reward info, const GoodsInfos& goodsInfos) = 0;
  virtual Reward MergeReward(const Reward& info1, const Reward& info2) = 0;
  virtual std::vector<UIAwardItemData> GetAwardByRewardData(const Reward& info) = 0;

  // --- Showing a reward ---
  virtual void GetAwardByReward(const Reward& info, Closed callback = {}, bool needSaveStamp = true) = 0;
  virtual void ShowNormalAwardGet(std::vector<UIAwardItemData> allAward, Closed callback = {}) = 0;
  virtual void ShowNormalAwardGet(const GoodsInfos& goodsInfos, Closed callback = {}) = 0;
  virtual void ShowStampCollectAward(const Reward& info, Closed callback = {}, int sourceType = 5) = 0;
  virtual void ShowStampCollectAwardEx(const msg::Sub<PlatEvent::StampPackage>& info, Closed callback = {},
                                       int sourceType = 5) = 0;

  // --- Updating the cached data ---
  virtual void UpdateUserCache(const Reward& info) = 0;
  virtual void AddRewardGoodsInfo(const GoodsInfos& rewardGoods) = 0;

 protected:
  ~INotifySystem() = default;
};
