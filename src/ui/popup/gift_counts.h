#pragma once

#include "api/remote_config.h"

enum class PopScene;

// How often each gift was shown today, and how often it may be, for each moment.
class GiftCounts {
 public:
  GiftCounts() = default;
  explicit GiftCounts(const std::vector<QHModelData::SceneGiftData>& gifts);

  bool MayShow(PopScene popScene, int giftId) const;
  void Count(PopScene popScene, int giftId);
  void Reset();

  std::string ToText() const;            // "101_0_2_0;102_1_0_0;": each gift's ID with its numbers
  void FromText(std::string_view text);  // ignores damaged parts and unknown gifts

 private:
  using Gift = QHModelData::SceneGiftData;
  const Gift* Find(int giftId) const;
  std::vector<Gift> gifts_;
};
