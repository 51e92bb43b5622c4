#pragma once

#include "api/switches.h"

enum class PopScene;

// How often each gift was shown today at each moment, and how often it may be.
class GiftCounts {
 public:
  GiftCounts() = default;
  explicit GiftCounts(const std::vector<QHModelData::SceneGiftData>& gifts);

  bool MayShow(PopScene popScene, int giftId) const;
  void Count(PopScene popScene, int giftId);
  void Reset();

  std::string ToText() const;            // "101_0_2_0;102_1_0_0;": each gift with its numbers
  void FromText(std::string_view text);  // what is damaged or of unknown gifts is passed over

 private:
  using Gift = QHModelData::SceneGiftData;
  const Gift* Find(int giftId) const;
  std::vector<Gift> gifts_;
};
