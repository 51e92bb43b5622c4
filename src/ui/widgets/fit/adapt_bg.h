#pragma once
// Backgrounds and decorations that cover screens of every shape. Each fits its `bg`, or without one its own element,
// when it is made, and whenever InitAdapt is called: after the picture was changed, for example.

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

// Gets wider and taller, never smaller than it was.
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

// Grows as a whole.
class AdaptBgCompHNewNew : public AdaptFitter {
 public:
  bool changeX = true, changeY = true;  // which sides have to be covered
  void InitAdapt() override;
  void CopyFrom(const Component& other) override;
};
class AdaptBgCompHNew : public AdaptBgCompHNewNew {};

// Is stretched along the side on which the screen is longer than the design.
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

// Shrinks on devices that are wider than the usual ones.
class AdaptSizeScaleCompH : public Component {
 public:
  Vec2 normalSizeScale{720, 1560};
  void OnStart() override;
  void CopyFrom(const Component& other) override;
};
