#pragma once

#include "engine/ui/controls.h"

// A progress bar that fills step by step up to a given percentage. Calls a function when the bar is full.
class MyProgressBar : public Component {
 public:
  Ref<Slider> slider;
  Ref<Text> lab_progressText;
  float speed = 1;  // how fast the bar fills, in percent per frame

  void Init(std::function<void()> _cb, float _speed = 1);  // empties the bar; `_cb`: called when the bar is full
  void SetProgress(float _v) { allprogress = _v; }         // sets the percentage up to which the bar fills
  void SetSlider();                                        // draws the bar with its current percentage

  void OnFrame() override;
  void CopyFrom(const Component& other) override;

 private:
  float allprogress = 0, nowprogress = 0;
  std::function<void()> cb;
};
