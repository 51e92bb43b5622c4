#pragma once
// When the limited gift was last offered, and may be offered again. Saved for each player, for one day.

#include <array>
#include <cstdint>

#include "api/pop_scene.h"
#include "api/remote_config.h"

class LimitGiftTimes {
 public:
  // The data that is saved on the device.
  struct Saved {
    // Start of the offer that was seen last at each moment: "0;1700000000000;0;...".
    std::string data;
    bool hasZF = false;         // that offer was bought
    std::int64_t time = 0;      // server time at saving, in seconds
    std::int64_t lastTime = 0;  // start of the latest offer
    template <class T>
    using Members = MemberTable<&T::data, &T::hasZF, &T::time, &T::lastTime>;
  };

  LimitGiftTimes() = default;
  explicit LimitGiftTimes(const Saved& saved);
  Saved ToSave(std::int64_t now) const;

  // All times are in milliseconds. `length`: how long an offer is valid.
  void MarkSeen(PopScene moment, std::int64_t began);
  void MarkBought(std::int64_t began);  // 0: the offer that was seen last
  bool IsLast(std::int64_t began) const { return began == last_; }
  bool IsRunning(std::int64_t length, std::int64_t now) const { return now < last_ + length; }
  // True if the gift may be shown now. `isOffered`: an offer is running, which may be shown again.
  bool MayShow(PopScene moment, const QHModelData::LimitGiftCfg& pauses, std::int64_t length, std::int64_t now,
               bool isOffered) const;

 private:
  std::array<std::int64_t, std::size_t(PopScene::Max)> seen_{};
  bool isBought_ = false;
  std::int64_t last_ = 0;
};
