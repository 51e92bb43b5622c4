#pragma once
// Used by guides: darkens the screen, except for a hole around the control that the player should touch.
//
//   node->GetOrAdd<GuideMask>()->CreateCircleMaskoffset(buttonSpin->node, -30);

#include "api/base_classes.h"
#include "engine/input.h"
#include "engine/ui/graphic.h"

// Takes all presses, except for those on `target`, which pass through.
class EventPenetrate : public Component, public RayFilter {
 public:
  Ref<Node> target;
  void SetTargetImage(Node* node) { target = node; }
  bool Takes(Vec2 screen) const override;
};

class GuideMask : public AbstractMonoController {
 public:
  using Callback = std::function<void()>;
  static inline Ref<GuideMask> Instance;  // the GuideMask that was created last

  // Make a hole around a control. `offset`: how much larger the hole is. `callback`: called when the hole is open.
  void CreateCircleMaskoffset(Node* target, float offset, Callback callback = {});
  void CreateCircleMaskPos(Node* target, float offset, float x, float y, Callback callback = {},
                           bool BeTransparent = false);
  void CreateEllipseMaskoffset(Node* target, float offset, Callback callback = {});
  void CreateRectangleMask(Node* target, float offset, Callback callback = {});
  // Make a hole at a position, which is relative to the middle of the mask's panel.
  void CreateCircleMask(Vec2 center, float rad, Node* target, bool BeTransparent = false);
  void CreateEllipseMask(Vec2 center, float rad, float rad2, Node* target, bool BeTransparent = false);
  void CreateRectangleMaskRect(Vec2 pos1, Vec2 pos2, Node* target, float offset, bool BeTransparent = false);

  // Covers the whole screen, without a hole. `callback`: called at once. `Clickcallback`: called when the player
  // presses anywhere.
  void CreateMaskClick(Callback Clickcallback, Callback callback, bool black);

  void ShowGuideMask(Callback callback, bool BeTransparent = false);
  void SetTargetNil();  // from now on, no control takes presses
  void CloseGuideMask();

  // Places an explanation above a control, or below it if there is no space above.
  static void PlaceBeside(Node& words, const Node& target);

  void OnFrame() override;

 protected:
  void OnInit() override { Instance = this; }

 private:
  enum class Shape { Circle = 0, Rectangle = 1, Ellipse = 3 };
  void Cut(Shape shape, float blur, Material::Vector origin, Node* target, bool BeTransparent);
  bool MakeLayer(bool BeTransparent);

  Ref<ResLoader> loader_ = ResLoader::Allocate(*this);
  Ref<Graphic> layer_;      // the dark layer; null while there is none
  float radius_ = 0;        // radius of a round hole at its final size
  bool isOpening_ = false;  // true until the hole has its final size
  Callback callback_;
};
