#pragma once
// The roots of the interface: a canvas with one node for each level of panels, and a camera that draws it.

#include "engine/ui/canvas.h"
#include "framework/ui_level.h"

inline namespace Ostrel {
class UIPanel;
}

class UIRootBase : public Component {
 public:
  Ref<::Camera> UICamera;
  Ref<::Canvas> Canvas;
  Ref<::CanvasScaler> CanvasScaler;
  Ref<::GraphicRaycaster> GraphicRaycaster;
  Ref<Node> Bg, Common, EffectUIDown, PopUI, EffectUIUp, SocialUI, SocialEffectUI, SystemUI, ToastUI;
  Ref<Node> CanvasPanel;  // panels with a canvas of their own, and every level without a node

  ::Camera* Camera() const { return UICamera.Get(); }
  ::Camera* MainCamera() const;  // the camera that draws below the interface; without one, the interface's own
  Vec2 GetResolution() const { return CanvasScaler->Reference(); }
  float GetMatchOrWidthOrHeight() const { return CanvasScaler->Match(); }
  void ScreenSpaceOverlayRenderMode();
  void ScreenSpaceCameraRenderMode();

  // Moves the panel to its level's node, or to CanvasPanel if it has its own canvas. Some levels have no panels: then
  // the panel stays where it is.
  void SetLevelOfPanel(UILevel level, UIPanel& panel);
  Node* GetTransform(UILevel level) const;

  Rect GetVisibleSize() const;  // in the canvas's units
  // True if the screen is relatively taller than a design of this size.
  bool IsMoreHeight(Vec2 design) const { return IsMoreHeight(design.x, design.y, false); }
  bool IsMoreHeight(float width, float height, bool fixedWidth) const;
  float GetMoreHeight();  // extra height compared to 720 x 1560; calculated only once

  // Draws the interface over the picture of this camera; null: over nothing.
  virtual void UpdateMainCamera(::Camera* camera);

  void OnWake() override;  // makes the nodes and components missing in its template

 protected:
  Ref<::Camera> _mainCamera;

 private:
  std::optional<float> _moreHeight;
};

class UIRoot : public UIRootBase {
 public:
  static UIRoot& Instance();  // made at first use; survives scene changes
  void SetResolution(int width, int height, float matchWidthOrHeight);
  void AddCamera(::Camera* camera);  // draws this camera's picture over all others
  void UpdateMainCamera(::Camera* camera) override;
  void OnLateFrame() override;
};

// The root above everything else. Destroyed with its scene.
class UIRootTop : public UIRootBase {
 public:
  static UIRootTop& Instance();
  static void Remove();
};

// Converts a position in the world into one in the rectangle.
inline Vec2 ConvertWorldPosToLocalPosInSelf(const Node& rectangle, Vec2 world) { return rectangle.FromWorld(world); }
