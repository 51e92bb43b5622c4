#pragma once

#include "api/active.h"

namespace QHModelData {
struct HallButtonModuleCfg;
}

// Today's activities, and the turn of the day.
class ActiveSystem : public AbstractSystem, public IActiveSystem {
 public:
  std::vector<msg::Sub<PlatEvent::TodayAdvertisement>>& Data() override { return data_; }
  void UpdateActive(QHModelData::HallButtonModuleCfg& cfg, bool reset) override;
  void CheckRefreshActive() override;
  void RefreshActive() override;

 private:
  void OnInit() override;

  using Strip = std::multimap<int, int>;  // banners by their order
  Strip News();
  Strip Offers();
  int RegularGift();
  bool IsShown(int id);
  bool IsHeldBack(int id);

  std::vector<msg::Sub<PlatEvent::TodayAdvertisement>> data_;
  std::int64_t lastServerTime_ = 0;  // of the last day that was seen, in seconds
};
