#pragma once

#include "api/remote_config.h"

enum class PopScene;

// Counts how often each gift was offered today. Each PopScene, such as a login, has its own count.
class GiftCounts {
 public:
  GiftCounts() = default;
  explicit GiftCounts(const std::vector<QHModelData::SceneGiftData>& gifts);

  bool MayShow(PopScene popScene, int giftId) const;
  void Count(PopScene popScene, int giftId);
  void Reset();

  // Returns a text such as "101_0_2_0;102_1_0_0;": each gift's ID, then the gift's count for each PopScene.
  std::string ToText() const;
  // reads a text from ToText; ignores damaged parts
  void FromText(std::string_view text);

 private:
  using Gift = QHModelData::SceneGiftData;
  const Gift* Find(int giftId) const;
  std::vector<Gift> gifts_;
};
