#pragma once
// When the limited gift was last offered: after that it rests for a while. Kept for each player, for one day.

#include <array>
#include <cstdint>

#include "api/pop_scene.h"
#include "api/switches.h"

class LimitGiftTimes {
 public:
  // As the device keeps it.
  struct Saved {
    std::string data;           // when the offer began that was seen at each moment: "0;1700000000000;0;..."
    bool hasZF = false;         // it was bought since
    std::int64_t time = 0;      // of the server, in seconds, when this was written
    std::int64_t lastTime = 0;  // when the latest offer began
    template <class T>
    using Members = MemberTable<&T::data, &T::hasZF, &T::time, &T::lastTime>;
  };

  LimitGiftTimes() = default;
  explicit LimitGiftTimes(const Saved& saved);
  Saved ToSave(std::int64_t now) const;

  // All in milliseconds. An offer runs for `length`.
  void Seen(PopScene moment, std::int64_t began);
  void Bought(std::int64_t began);  // 0: the one that was seen last
  bool IsLast(std::int64_t began) const { return began == last_; }
  bool IsRunning(std::int64_t length, std::int64_t now) const { return now < last_ + length; }
  // `isOffered`: one runs just now, and may be seen again.
  bool MayShow(PopScene moment, const QHModelData::LimitGiftCfg& pauses, std::int64_t length, std::int64_t now,
               bool isOffered) const;

 private:
  std::array<std::int64_t, std::size_t(PopScene::Max)> seen_{};
  bool isBought_ = false;
  std::int64_t last_ = 0;
};
