#pragma once

#include "api/base_classes.h"
#include "engine/element.h"

// A light runs over the multipliers and stops at the one that was drawn.
class MarbleWheel : public AbstractMonoController {
 public:
  static constexpr int kItems = 4, kNone = -1;
  float initialSpeed = 15, duration = 6;

  void StartCarousel(int targetIndex, std::function<void()> finished);  // does nothing if there is no such index
  void ShowImage(int index);                                            // lights only this one; kNone: none
  bool IsRunning() const { return isCarouselRunning; }
  AssetRef<Sprite> PictureOf(int index);

  // The item that is lit when `part` of the time is over, from 0 to 1. At the end, the light takes the shorter way to
  // the target.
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
