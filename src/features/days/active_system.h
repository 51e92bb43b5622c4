#pragma once

#include "api/active.h"

namespace PlatEvent {
struct TodayAdvertisement;
}

namespace QHModelData {
struct HallButtonModuleCfg;
}

// The banners of today's activities. Also detects when a new day begins.
class ActiveSystem : public AbstractSystem, public IActiveSystem {
 public:
  static ActiveSystem& Instance();
  void TakeToday(const std::vector<msg::Sub<PlatEvent::TodayAdvertisement>>& activities) { data_ = activities; }
  void UpdateActive(QHModelData::HallButtonModuleCfg& cfg, bool reset) override;
  void CheckRefreshActive() override;
  void RefreshActive() override;

 private:
  void OnInit() override;

  using Strip = std::multimap<int, int>;  // maps places in the strip to the IDs of banners
  Strip News();
  Strip Offers();
  int RegularGiftBanner();
  bool IsShown(int id);
  bool IsHidden(int id);

  std::vector<msg::Sub<PlatEvent::TodayAdvertisement>> data_;
  std::int64_t lastServerTime_ = 0;  // time of the last check for a new day, in seconds; 0: none yet
};
