#pragma once
// Darkens the screen except for a hole around the control that the player should touch. Presses reach only this
// control. Add it to the node of the panel that explains the control.
//
//   node->GetOrAdd<GuideMask>()->CreateCircleMaskoffset(buttonSpin->node, -30);

#include "api/base_classes.h"
#include "engine/input.h"
#include "engine/ui/graphic.h"

// Catches all presses except those on its target.
class EventPenetrate : public Component, public RayFilter {
 public:
  Ref<Node> target;
  void SetTargetImage(Node* node) { target = node; }
  bool Takes(Vec2 screen) const override;
};

class GuideMask : public AbstractMonoController {
 public:
  using Callback = std::function<void()>;
  static inline Ref<GuideMask> Instance;  // the mask that was created last

  // Cuts a hole around a control, larger by `offset`, instead of the last hole. `callback` is called once the hole has
  // its final size. Without a target, round holes do nothing, and a rectangle catches all presses.
  void CreateCircleMaskoffset(Node* target, float offset, Callback callback = {});
  void CreateCircleMaskPos(Node* target, float offset, float x, float y, Callback callback = {},
                           bool BeTransparent = false);
  void CreateEllipseMaskoffset(Node* target, float offset, Callback callback = {});
  void CreateRectangleMask(Node* target, float offset, Callback callback = {});
  // Cut a hole at a given position, relative to the middle of the mask's panel.
  void CreateCircleMask(Vec2 center, float rad, Node* target, bool BeTransparent = false);
  void CreateEllipseMask(Vec2 center, float rad, float rad2, Node* target, bool BeTransparent = false);
  void CreateRectangleMaskRect(Vec2 pos1, Vec2 pos2, Node* target, float offset, bool BeTransparent = false);

  // Covers the screen without a hole, in black or transparent. `Clickcallback` is called for a press anywhere.
  void CreateMaskClick(Callback Clickcallback, Callback callback, bool black);

  void ShowGuideMask(Callback callback, bool BeTransparent = false);
  void SetTargetNil();  // catches all presses from now on
  void CloseGuideMask();

  // Puts an explanation above a control, or below it if there is no room.
  static void PlaceBeside(Node& words, const Node& target);

  void OnFrame() override;

 protected:
  void OnInit() override { Instance = this; }

 private:
  enum class Shape { Circle = 0, Rectangle = 1, Ellipse = 3 };
  void Cut(Shape shape, float blur, Material::Vector origin, Node* target, bool BeTransparent);
  bool MakeLayer(bool BeTransparent);

  Ref<ResLoader> loader_ = ResLoader::Allocate(*this);
  Ref<Graphic> layer_;      // null while the screen isn't dark
  float radius_ = 0;        // final radius of a circle
  bool isOpening_ = false;  // true until the hole has its size
  Callback callback_;
};
