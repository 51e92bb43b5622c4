#pragma once
// Canvases, which are the roots of interface elements, and groups and masks within them.

#include "engine/camera.h"
#include "engine/node.h"

// The root of interface elements. A canvas that isn't below another canvas always covers the whole screen.
class Canvas : public Component {
 public:
  enum class Mode { Overlay, Camera, World };  // World: the canvas keeps its own position and size
  Mode mode = Mode::Overlay;
  Ref<Camera> camera;  // the camera that draws this canvas in Mode::Camera
  int sortingOrder = 0;
  // If true, a canvas inside another one is drawn in the order of `sortingOrder`, not of the tree.
  bool ownSorting = false;

  bool IsRoot() const;
  Canvas* Root();
  float ScaleFactor() const;  // screen pixels per unit
  void Fit();                 // adapts the canvas to the screen's size; called in each frame

  void CopyFrom(const Component& other) override;
  void OnWake() override { Fit(); }
  void OnLateFrame() override { Fit(); }
};

// Determines how many units of the interface fit on the screen:
// - `match` 0: the whole width of the reference size
// - `match` 1: its whole height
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

// While this component is disabled, its canvas takes no presses.
class GraphicRaycaster : public Component {};

class CanvasGroup : public Component {
 public:
  float alpha = 1;           // opacity of all elements in the group
  bool interactable = true;  // false: controls in the group look and act disabled
  bool blocksRays = true;    // false: presses pass through all elements in the group
  bool listens = true;       // false: controls in the group look enabled, but take no presses
  bool ignoreParents = false;

  void SetAlpha(float value) { alpha = value; }
  void Set(bool visible) { alpha = visible ? 1.f : 0.f, interactable = blocksRays = visible; }
  void CopyFrom(const Component& other) override;
};

// The settings of all groups on a node and on its parents, combined.
struct GroupState {
  float alpha = 1;
  bool interactable = true, blocksRays = true, listens = true;
};
GroupState GroupsOver(const Node& node);

// Both masks show child elements only inside their own node's rectangle. Mask can also hide its own image.
class RectMask : public Component {};
class Mask : public Component {
 public:
  bool showGraphic = true;
  void CopyFrom(const Component& other) override { showGraphic = static_cast<const Mask&>(other).showGraphic; }
};
