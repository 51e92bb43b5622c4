#pragma once

#include "api/remote_config.h"

enum class PopScene;

// Counts how often each gift was offered today, separately for each PopScene, such as a login. Some gifts have a limit
// for this.
class GiftCounts {
 public:
  GiftCounts() = default;
  explicit GiftCounts(const std::vector<QHModelData::SceneGiftData>& gifts);

  bool MayShow(PopScene popScene, int giftId) const;
  void Count(PopScene popScene, int giftId);
  void Reset();

  // "101_0_2_0;102_1_0_0;": for each gift, its ID and how often it was shown at each PopScene
  std::string ToText() const;
  // reads a text that ToText has written; ignores damaged parts and unknown gifts
  void FromText(std::string_view text);

 private:
  using Gift = QHModelData::SceneGiftData;
  const Gift* Find(int giftId) const;
  std::vector<Gift> gifts_;
};
