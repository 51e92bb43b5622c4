#pragma once

#include "engine/ui/controls.h"

// A progress bar that fills step by step up to a percentage, and calls back when it is full.
class MyProgressBar : public Component {
 public:
  Ref<Slider> slider;
  Ref<Text> lab_progressText;
  float speed = 1;  // percent per frame

  void Init(std::function<void()> _cb, float _speed = 1);  // empties the bar
  void SetProgress(float _v) { allprogress = _v; }         // the percentage up to which the bar fills
  void SetSlider();                                        // shows the current progress

  void OnFrame() override;
  void CopyFrom(const Component& other) override;

 private:
  float allprogress = 0, nowprogress = 0;
  std::function<void()> cb;
};
