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
  ::Camera* MainCamera() const;  // what the interface is drawn over, or its own camera
  Vec2 GetResolution() const { return CanvasScaler->Reference(); }
  float GetMatchOrWidthOrHeight() const { return CanvasScaler->Match(); }
  void ScreenSpaceOverlayRenderMode();
  void ScreenSpaceCameraRenderMode();

  // A panel with a canvas of its own goes to CanvasPanel. One of a level that takes no panels stays where it is.
  void SetLevelOfPanel(UILevel level, UIPanel& panel);
  Node* GetTransform(UILevel level) const;

  Rect GetVisibleSize() const;  // in the canvas's units
  // Whether the screen is taller than a design of that shape.
  bool IsMoreHeight(Vec2 design) const { return IsMoreHeight(design.x, design.y, false); }
  bool IsMoreHeight(float width, float height, bool fixedWidth) const;
  float GetMoreHeight();  // how much taller than 720 x 1560; worked out once

  // Draws the interface over what that camera shows, or, without one, by itself.
  virtual void UpdateMainCamera(::Camera* camera);

  void OnWake() override;  // makes what its template lacks

 protected:
  Ref<::Camera> _mainCamera;

 private:
  std::optional<float> _moreHeight;
};

class UIRoot : public UIRootBase {
 public:
  static UIRoot& Instance();  // made at first use; survives scene changes
  void SetResolution(int width, int height, float matchWidthOrHeight);
  void AddCamera(::Camera* camera);  // draws it over all that is drawn so far
  void UpdateMainCamera(::Camera* camera) override;
  void OnLateFrame() override;
};

// Above everything else. Ends with its scene.
class UIRootTop : public UIRootBase {
 public:
  static UIRootTop& Instance();
  static void Remove();
};

// Where a point of the world lies within a rectangle.
inline Vec2 ConvertWorldPosToLocalPosInSelf(const Node& rectangle, Vec2 world) { return rectangle.FromWorld(world); }
