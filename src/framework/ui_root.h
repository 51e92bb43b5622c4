#pragma once
// The root nodes of the interface. A root has a canvas, a camera that draws it, and a node for each level of panels.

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
  // Parent of panels that have their own canvas; GetTransform also returns it for levels without a node.
  Ref<Node> CanvasPanel;

  ::Camera* Camera() const { return UICamera.Get(); }
  // The camera whose picture is behind the interface; if there is none, the interface's own camera.
  ::Camera* MainCamera() const;
  Vec2 GetResolution() const { return CanvasScaler->Reference(); }
  float GetMatchOrWidthOrHeight() const { return CanvasScaler->Match(); }
  void ScreenSpaceOverlayRenderMode();
  void ScreenSpaceCameraRenderMode();

  // Moves the panel to the node of this level. A panel with its own canvas goes to CanvasPanel instead.
  void SetLevelOfPanel(UILevel level, UIPanel& panel);
  Node* GetTransform(UILevel level) const;

  Rect GetVisibleSize() const;  // area of the screen, in units of the canvas
  // True if the screen is taller, compared to its width, than a design of this size.
  bool IsMoreHeight(Vec2 design) const { return IsMoreHeight(design.x, design.y, false); }
  bool IsMoreHeight(float width, float height, bool fixedWidth) const;
  // Returns by how much the canvas is taller than the design of 720 x 1560, or 0 on wider screens. Calculated only
  // once.
  float GetMoreHeight();

  // Draws the interface over the picture of this camera. If `camera` is null, draws it over a plain background.
  virtual void UpdateMainCamera(::Camera* camera);

  void OnWake() override;  // makes the nodes and components that the root's template lacks

 protected:
  Ref<::Camera> _mainCamera;

 private:
  std::optional<float> _moreHeight;
};

class UIRoot : public UIRootBase {
 public:
  static UIRoot& Instance();  // the only root; made by the first call, and stays when the scene changes
  void SetResolution(int width, int height, float matchWidthOrHeight);
  void AddCamera(::Camera* camera);  // draws this camera's picture over the interface
  void UpdateMainCamera(::Camera* camera) override;
  void OnLateFrame() override;
};

// A second root, whose panels are in front of all panels of UIRoot. Destroyed with its scene.
class UIRootTop : public UIRootBase {
 public:
  static UIRootTop& Instance();
  static void Remove();
};

inline Vec2 ConvertWorldPosToLocalPosInSelf(const Node& rectangle, Vec2 world) { return rectangle.FromWorld(world); }
