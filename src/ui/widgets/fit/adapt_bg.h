#pragma once
// Components that fit backgrounds and decorations to screens of every shape. Each fits the node `bg`, or its own node
// if `bg` is null: at the start, and whenever InitAdapt is called, for example after the picture has changed.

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

// Makes the node wider and taller, but never smaller than at first.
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

// Scales the node as a whole.
class AdaptBgCompHNewNew : public AdaptFitter {
 public:
  bool changeX = true, changeY = true;  // the sides of the screen that must be covered
  void InitAdapt() override;
  void CopyFrom(const Component& other) override;
};
class AdaptBgCompHNew : public AdaptBgCompHNewNew {};

// Stretches the node along the side on which the screen is longer than the design.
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

// Shrinks the node on devices that are wider than `normalSizeScale`.
class AdaptSizeScaleCompH : public Component {
 public:
  Vec2 normalSizeScale{720, 1560};
  void OnStart() override;
  void CopyFrom(const Component& other) override;
};
