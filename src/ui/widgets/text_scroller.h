#pragma once

#include "engine/ui/graphic.h"

// Moves a label that is wider than its parent to the left and back, so that all of its text can be read.
class TextScroller : public Component {
 public:
  float scrollSpeed = 50;  // units per second
  float extraOffset = 0;   // how far the label scrolls beyond the end of the text
  float delayTime = 0;     // seconds before the first movement

  void OnStart() override;
  void OnFrame() override;
  void CopyFrom(const Component& other) override;

 private:
  float _maxWidth = 0, _originalX = 0, _curDt = 0;
  bool _movingRight = false;  // true: the label moves so that the end of its text becomes visible
};
