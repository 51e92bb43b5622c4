#pragma once
// Small things that screens and effects carry along.

#include "engine/ui.h"

// Frames a second, and milliseconds a frame.
class FrameShow : public Component {
 public:
  Ref<Text> frameText;
  float deltaTime = 0;  // smoothed
  void CopyFrom(const Component& other) override;
  void OnFrame() override;
};

// Drives the material of a mask whose picture turns.
class ChangedRotatedMaskMat : public Component {
 public:
  Ref<Image> m_TargetUI;
  Color _EdgeColor{1, 1, 1, 1};
  Vec2 _MaskTiliing{1, 1}, _MaskOffset;
  float _MaskRotateSpeed = 0;
  void CopyFrom(const Component& other) override;
  void OnEnable() override { m_TargetUI = node->Get<Image>(); }
  void OnFrame() override;
};

class RotateCharacter : public Component {
 public:
  Vec3 Rotation{0, 1, 0};  // degrees a second
  void CopyFrom(const Component& other) override { Rotation = static_cast<const RotateCharacter&>(other).Rotation; }
  void OnFrame() override;
};

// Keeps a trail as wide as its node is scaled.
class TrailRendererScaleEditor : public Component {
 public:
  float trailWidthFixedMul = 1;
  Ref<TrailRenderer> trr;
  void CopyFrom(const Component& other) override {
    trailWidthFixedMul = static_cast<const TrailRendererScaleEditor&>(other).trailWidthFixedMul;
  }
  void OnStart() override { trr = node->Get<TrailRenderer>(); }
  void OnBeforeDraw() override {
    if (trr) trr->widthMultiplier = node->WorldScale().x / trailWidthFixedMul;
  }
};
