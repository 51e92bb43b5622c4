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

// Enlarges the node until it covers the screen. The node never gets smaller than in its layout.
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

// Covers the screen by changing the node's scale, so that the picture keeps its shape.
class AdaptBgCompHNewNew : public AdaptFitter {
 public:
  bool changeX = true, changeY = true;  // which sides of the screen the node must cover: its width, its height, or both
  void InitAdapt() override;
  void CopyFrom(const Component& other) override;
};
class AdaptBgCompHNew : public AdaptBgCompHNewNew {};

// Stretches the node either in width or in height, depending on the screen's shape.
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
