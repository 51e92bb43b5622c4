#pragma once

#include "api/base_classes.h"
#include "engine/element.h"

// The row of multipliers. A light runs over them and stops at the drawn multiplier.
class MarbleWheel : public AbstractMonoController {
 public:
  static constexpr int kItems = 4, kNone = -1;
  float initialSpeed = 15, duration = 6;

  void StartCarousel(int targetIndex, std::function<void()> finished);  // does nothing if the index is invalid
  void ShowImage(int index);                                            // lights one item, or none if `index` is kNone
  bool IsRunning() const { return isCarouselRunning; }
  AssetRef<Sprite> PictureOf(int index);

  // Returns the index of the item that is lit. The light runs around the wheel, and ends at `target`.
  // - `part`: elapsed part of the animation, from 0 to 1
  // - `steps`: the light's speed, as the number of items that it passes in the whole animation
  static int LightAt(float part, int target, float steps, int items = kItems);

  void OnFrame() override;

 private:
  Elements<Node> select_{*this, "item_{}/select", kItems};
  Elements<Image> pictures_{*this, "item_{}/Picture", kItems};
  int targetIndex = 0, lstShowImgIndex = kNone;
  bool isCarouselRunning = false;
  double carouselStartTime = 0;
  std::function<void()> finished_;
};
