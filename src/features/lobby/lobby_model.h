#pragma once

#include "api/config_texts/shop.h"
#include "api/lobby_model.h"
#include "framework/architecture.h"

class LobbyModel : public AbstractModel, public ILobbyModel {
 public:
  const std::map<int, ShopProduct>& GetShopConfig() const override { return shopConfig_; }
  const std::map<int, ShopProduct>& GetISShopConfig() const override { return isShopConfig_; }

  const std::vector<int>& VisibleOnScreenId() const override { return visibleOnScreenId_; }
  void VisibleOnScreenId(std::vector<int> playIDs) override;
  int LastVisibleOnScreenId() const override { return lastVisibleOnScreenId_; }
  void LastVisibleOnScreenId(int index) override;

  bool IsShowGrowthFund() const override { return isShowGrowthFund_; }
  void IsShowGrowthFund(bool show) override;
  bool IsTrigGrowthFund() const override { return isTrigGrowthFund_; }
  void IsTrigGrowthFund(bool isOffered) override { isTrigGrowthFund_ = isOffered; }

 private:
  void OnInit() override;

  std::map<int, ShopProduct> shopConfig_, isShopConfig_;
  std::vector<int> visibleOnScreenId_;
  int lastVisibleOnScreenId_ = 0;
  bool isShowGrowthFund_ = true, isTrigGrowthFund_ = false;
};
