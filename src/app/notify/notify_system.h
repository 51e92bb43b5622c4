#pragma once

#include "api/notify.h"
#include "framework/architecture.h"

class NotifySystem : public AbstractSystem, public INotifySystem {
 public:
  msg::Sub<PlatEvent::GoodsCfg> TransGoodsInfoToGoodsCfg(const PlatEvent::Pro_GoodsInfo& goodsInfo) override;
  GoodsCfgs TransGoodsInfoToGoodsCfgEx(const PlatEvent::RewardInfo& info) override;
  void MergeSameStampPack(GoodsCfgs& goodsCfgs) override;
  Reward MergeAward(Reward info, const GoodsInfos& goodsInfos) override;
  Reward MergeReward(const Reward& info1, const Reward& info2) override;
  std::vector<UIAwardItemData> GetAwardByRewardData(const Reward& info) override;

  void GetAwardByReward(const Reward& info, Closed callback, bool needSaveStamp) override;
  void ShowNormalAwardGet(std::vector<UIAwardItemData> allAward, Closed callback) override;
  void ShowNormalAwardGet(const GoodsInfos& goodsInfos, Closed callback) override;
  void ShowStampCollectAward(const Reward& info, Closed callback, int sourceType) override;
  void ShowStampCollectAwardEx(const msg::Sub<PlatEvent::StampPackage>& info, Closed callback, int sourceType) override;

  void UpdateUserCache(const Reward& info) override;
  void AddRewardGoodsInfo(const GoodsInfos& rewardGoods) override;

 private:
  void OnInit() override;
  struct StampCount {
    int goodsID, num;
  };
  // Returns the number of stamps of each kind; kinds without stamps are left out.
  std::vector<StampCount> CountStamps(const PlatEvent::StampPackage& package);
  bool StampsAreOpen();
  void AddStampItems(const PlatEvent::RewardInfo& info, std::vector<UIAwardItemData>& items);
  void AddPropItems(const PlatEvent::RewardInfo& info, std::vector<UIAwardItemData>& items);
};
