#pragma once

#include "engine/ui/controls.h"

// Counts up to a percentage, step by step, and tells when it is full.
class MyProgressBar : public Component {
 public:
  Ref<Slider> slider;
  Ref<Text> lab_progressText;
  float speed = 1;  // percent a frame

  void Init(std::function<void()> _cb, float _speed = 1);  // empties it
  void SetProgress(float _v) { allprogress = _v; }         // where it goes, from 0 to 100
  void SetSlider();                                        // shows where it is

  void OnFrame() override;
  void CopyFrom(const Component& other) override;

 private:
  float allprogress = 0, nowprogress = 0;
  std::function<void()> cb;
};
