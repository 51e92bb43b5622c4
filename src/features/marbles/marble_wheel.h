#pragma once

#include "api/bases.h"
#include "engine/element.h"

// A light runs over the multipliers and stops at the one that was drawn.
class MarbleWheel : public AbstractMonoController {
 public:
  static constexpr int kItems = 4, kNone = -1;
  float initialSpeed = 15, duration = 6;

  void StartCarousel(int targetIndex, std::function<void()> finished);  // another index does nothing
  void ShowImage(int index);                                            // only that one; kNone: no light
  bool IsRunning() const { return isCarouselRunning; }
  AssetRef<Sprite> PictureOf(int index);

  // Which item is lit when that part of its time, 0 to 1, is over. In the end it glides the short way.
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
