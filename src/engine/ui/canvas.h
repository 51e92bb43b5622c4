#pragma once
// Canvases, and groups and masks of interface elements.

#include "engine/camera.h"
#include "engine/node.h"

// The root of interface elements. A canvas without another canvas above it always covers the whole screen. The world's
// origin is the middle of the screen.
class Canvas : public Component {
 public:
  enum class Mode { Overlay, Camera, World };  // World: keeps its own position and size
  Mode mode = Mode::Overlay;
  Ref<Camera> camera;  // draws it in Mode::Camera
  int sortingOrder = 0;
  bool ownSorting = false;  // of a canvas below another one: sortingOrder counts, not the place in the tree

  bool IsRoot() const;
  Canvas* Root();
  float ScaleFactor() const;  // screen pixels per unit
  void Fit();                 // follows the screen's size; called in each frame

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

// A canvas with a disabled ray caster takes no presses. A canvas without a ray caster does.
class GraphicRaycaster : public Component {};

class CanvasGroup : public Component {
 public:
  float alpha = 1;           // of all elements below
  bool interactable = true;  // false: controls below it look and act disabled
  bool blocksRays = true;    // false: presses pass through all elements below
  bool listens = true;       // false: controls below it look enabled, but take no presses
  bool ignoreParents = false;

  void SetAlpha(float value) { alpha = value; }
  void Set(bool visible) { alpha = visible ? 1.f : 0.f, interactable = blocksRays = visible; }
  void CopyFrom(const Component& other) override;
};

// The combined state of the groups on a node and above it.
struct GroupState {
  float alpha = 1;
  bool interactable = true, blocksRays = true, listens = true;
};
GroupState GroupsOver(const Node& node);

// Cuts off elements below it that are outside of its rectangle. Mask does the same, and can hide its own image.
class RectMask : public Component {};
class Mask : public Component {
 public:
  bool showGraphic = true;
  void CopyFrom(const Component& other) override { showGraphic = static_cast<const Mask&>(other).showGraphic; }
};
