#pragma once
// Saves when the limited gift was last offered to a player, and decides when it may be offered again.

#include <array>
#include <cstdint>

#include "api/pop_scene.h"
#include "api/remote_config.h"

class LimitGiftTimes {
 public:
  // The data that is saved on the device.
  struct Saved {
    // For each PopScene, the start of the last offer shown, in milliseconds: "0;1798000000000;0". 0: none yet.
    std::string data;
    bool hasZF = false;         // true: the player has bought the latest offer
    std::int64_t time = 0;      // when this data was saved: server time in seconds
    std::int64_t lastTime = 0;  // start of the latest offer, in milliseconds
    template <class T>
    using Members = MemberTable<&T::data, &T::hasZF, &T::time, &T::lastTime>;
  };

  LimitGiftTimes() = default;
  explicit LimitGiftTimes(const Saved& saved);
  Saved ToSave(std::int64_t now) const;

  // All times below are in milliseconds. `began`: the start of an offer; `length`: how long an offer is valid.
  void MarkSeen(PopScene moment, std::int64_t began);
  void MarkBought(std::int64_t began);  // `began`: start of the offer that the player has bought; 0: the latest offer
  bool IsLast(std::int64_t began) const { return began == last_; }
  bool IsRunning(std::int64_t length, std::int64_t now) const { return now < last_ + length; }
  // True if the gift may be shown at this moment. `isOffered`: true if its offer is already running.
  bool MayShow(PopScene moment, const QHModelData::LimitGiftCfg& pauses, std::int64_t length, std::int64_t now,
               bool isOffered) const;

 private:
  std::array<std::int64_t, std::size_t(PopScene::Max)> seen_{};
  bool isBought_ = false;
  std::int64_t last_ = 0;
};
