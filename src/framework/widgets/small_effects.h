#pragma once

#include "engine/ui.h"

// Shows the frames per second and the milliseconds per frame.
class FrameShow : public Component {
 public:
  Ref<Text> frameText;
  float deltaTime = 0;  // average duration of the last frames, in seconds
  void CopyFrom(const Component& other) override;
  void OnFrame() override;
};

// Updates the material of a masked image whose mask rotates.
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
  Vec3 Rotation{0, 1, 0};  // rotation speed in degrees per second
  void CopyFrom(const Component& other) override { Rotation = static_cast<const RotateCharacter&>(other).Rotation; }
  void OnFrame() override;
};

// Scales a trail's width together with its node.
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
