#pragma once
// What holds interface elements together.

#include "engine/camera.h"
#include "engine/node.h"

// The root of interface elements. One without a canvas above it covers the whole screen: its size follows the screen,
// and so do the anchors below it. The world's origin is the middle of the screen.
class Canvas : public Component {
 public:
  enum class Mode { Overlay, Camera, World };  // a canvas in the world keeps its own place and size
  Mode mode = Mode::Overlay;
  Ref<Camera> camera;  // draws it, when the mode says so
  int sortingOrder = 0;
  bool ownSorting = false;  // of a canvas below another: its order counts, not its place in the tree

  bool IsRoot() const;
  Canvas* Root();
  float ScaleFactor() const;  // screen pixels in one unit
  void Fit();                 // follows the screen; runs by itself in each frame

  void CopyFrom(const Component& other) override;
  void OnWake() override { Fit(); }
  void OnLateFrame() override { Fit(); }
};

// How many units the screen shows: match 0 keeps the reference's width, 1 its height.
class CanvasScaler : public Component {
 public:
  void SetReference(Vec2 size, float match);
  Vec2 Reference() const { return reference_; }
  float Match() const { return match_; }
  void CopyFrom(const Component& other) override;
  void OnEnable() override;

 private:
  Vec2 reference_{720, 1560};
  float match_ = 0;
};

// A canvas whose ray caster is disabled takes no presses. One without hears them.
class GraphicRaycaster : public Component {};

class CanvasGroup : public Component {
 public:
  float alpha = 1;           // of all below it
  bool interactable = true;  // false: buttons and the like below it look and act disabled
  bool blocksRays = true;    // false: presses go through all below it
  bool listens = true;       // false: buttons and the like below it look as before, and hear no press
  bool ignoreParents = false;

  void SetAlpha(float value) { alpha = value; }
  void Set(bool visible) { alpha = visible ? 1.f : 0.f, interactable = blocksRays = visible; }
  void CopyFrom(const Component& other) override;
};

// The groups above a node taken together.
struct GroupState {
  float alpha = 1;
  bool interactable = true, blocksRays = true, listens = true;
};
GroupState GroupsOver(const Node& node);

// Cuts off what is below it and beyond its rectangle. `Mask` takes the shape of its own image, and may hide that.
class RectMask : public Component {};
class Mask : public Component {
 public:
  bool showGraphic = true;
  void CopyFrom(const Component& other) override { showGraphic = static_cast<const Mask&>(other).showGraphic; }
};
