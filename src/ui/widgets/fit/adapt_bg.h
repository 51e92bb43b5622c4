#pragma once
// Components that fit backgrounds and decorations to screens of any shape.

#include "engine/node.h"

class AdaptFitter : public Component {
 public:
  Ref<Node> bg;

  virtual void InitAdapt() = 0;

  void OnWake() override;
  void CopyFrom(const Component& other) override;

 protected:
  Vec2 _startSize;
  Vec3 _startScale;
};

// Makes the node wider and higher, so that it covers the screen, but never smaller than in its layout.
class AdaptBgComp : public AdaptFitter {
 public:
  bool IsLandScape = true;
  void InitAdapt() override;
  void CopyFrom(const Component& other) override;
};
class AdaptBgCompH : public AdaptFitter {
 public:
  void InitAdapt() override;
};

// Changes the scale of the node, so that its picture keeps its shape.
class AdaptBgCompHNewNew : public AdaptFitter {
 public:
  bool changeX = true, changeY = true;  // which sides of the screen the node must cover: its width, its height, or both
  void InitAdapt() override;
  void CopyFrom(const Component& other) override;
};
class AdaptBgCompHNew : public AdaptBgCompHNewNew {};

// Stretches the node in one direction: that in which the screen is longer than the design.
class AdaptBoneComp : public AdaptFitter {
 public:
  bool IsLandScape = true;
  void InitAdapt() override;
  void CopyFrom(const Component& other) override;
};
class AdaptBoneCompH : public AdaptFitter {
 public:
  void InitAdapt() override;
};

// Makes the node smaller on devices whose screen is wider than the shape of `normalSizeScale`.
class AdaptSizeScaleCompH : public Component {
 public:
  Vec2 normalSizeScale{720, 1560};
  void OnStart() override;
  void CopyFrom(const Component& other) override;
};
