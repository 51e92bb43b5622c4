#pragma once
// Notices of rewards: what the player gets is shown and noted down.

#include <functional>
#include <vector>

#include "app/panels/shared_panels.h"
#include "protocol/message.h"

struct INotifySystem {
  using Closed = std::function<void()>;  // the player has closed all that was shown, or nothing was to be shown
  using Reward = msg::Sub<PlatEvent::RewardInfo>;
  using GoodsInfos = std::vector<msg::Sub<PlatEvent::Pro_GoodsInfo>>;
  using GoodsCfgs = std::vector<msg::Sub<PlatEvent::GoodsCfg>>;

  // --- Forms of a reward ---
  virtual msg::Sub<PlatEvent::GoodsCfg> TransGoodsInfoToGoodsCfg(const PlatEvent::Pro_GoodsInfo& goodsInfo) = 0;
  virtual GoodsCfgs TransGoodsInfoToGoodsCfgEx(const PlatEvent::RewardInfo& info) = 0;
  virtual void MergeSameStampPack(GoodsCfgs& goodsCfgs) = 0;
  virtual Reward MergeAward(Reward info, const GoodsInfos& goodsInfos) = 0;
  virtual Reward MergeReward(const Reward& info1, const Reward& info2) = 0;  // without stamps
  virtual std::vector<UIAwardItemData> GetAwardByRewardData(const Reward& info) = 0;

  // --- Showing one ---
  virtual void GetAwardByReward(const Reward& info, Closed callback = {}, bool needSaveStamp = true) = 0;
  virtual void ShowNormalAwardGet(std::vector<UIAwardItemData> allAward, Closed callback = {},
                                  bool needSendChange = true) = 0;
  virtual void ShowNormalAwardGet(const GoodsInfos& goodsInfos, Closed callback = {}, bool needSendChange = true) = 0;
  virtual void ShowStampCollectAward(const Reward& info, Closed callback = {}, int sourceType = 5) = 0;
  virtual void ShowStampCollectAwardEx(const msg::Sub<PlatEvent::StampPackage>& info, Closed callback = {},
                                       int sourceType = 5) = 0;

  // --- Noting it down ---
  virtual void UpdateUserCache(const Reward& info) = 0;
  virtual void AddRewardGoodsInfo(const GoodsInfos& rewardGoods) = 0;

 protected:
  ~INotifySystem() = default;
};
