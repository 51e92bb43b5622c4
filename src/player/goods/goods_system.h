#pragma once

#include "api/goods.h"
#include "framework/architecture.h"

class GoodsSystem : public AbstractSystem, public IGoodsSystem {
 public:
  void UpdateAllPropInfo(int type, const std::vector<msg::Sub<PlatEvent::PropInfo>>& prop) override;
  msg::Sub<PlatEvent::PropExpireCfg> PropExpireInfoToPropExpireCfg(const PlatEvent::PropExpireInfo& info) override;
  msg::Sub<PlatEvent::PropExpireInfo> PropExpireCfgToPropExpireInfo(const PlatEvent::PropExpireCfg& cfg) override;
  std::vector<msg::Sub<PlatEvent::ExpireProp>> GetExpirePropList(int propID, bool bCheckTime) override;

  std::shared_ptr<LocalItemsCfg> GetLocalItemsCfg(const PlatEvent::GoodsCfg& data) override;
  void ShowGoodsInfo(const PlatEvent::GoodsCfg& data, const UIGoodsData& uiData,
                     const std::function<void(LocalItemsCfg& row)>& callback) override;
  Node* AddStampStar(Node& parent, int star, int type) override;

 private:
  std::string CountText(const PlatEvent::GoodsCfg& data, const LocalItemsCfg& row, const UIGoodsData& uiData);
  std::pair<std::string, std::string> IconOf(const LocalItemsCfg& row, int coupon);
  void OnInit() override {}
  void ParseInitPropInfo(const std::vector<msg::Sub<PlatEvent::PropInfo>>& prop);
  void ParseChangePropInfo(const std::vector<msg::Sub<PlatEvent::PropInfo>>& prop);
  void UpdateStamp(msg::Sub<PlatEvent::StampProp> stamp);
  void UpdateNormal(msg::Sub<PlatEvent::NormalProp> prop);
  void UpdateExpiring(msg::Sub<PlatEvent::ExpireProp> prop);
  void UpdateIslandStamp(msg::Sub<PlatEvent::IslandStampProp> stamp);
};
