#pragma once

#include "engine/node.h"

// Moves its node along a curve with two control points. `callback` is always called, even if the movement ends early.
class SShapeMovement : public Component {
 public:
  struct Curve {
    Vec3 startPoint, controlPoint1, controlPoint2, endPoint;
  };
  using Call = std::function<void()>;
  void StartMovement(const Curve& curve, float duration, Call callback = {});     // moves the anchored position
  void StartMovementPos(const Curve& curve, float duration, Call callback = {});  // moves the position in the world
  // moves the anchored position, and turns the node's top in the direction of movement
  void StartMovementRotate(const Curve& curve, float duration, Call callback = {});

  static Vec3 BezierLerp(Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3, float t);

  void OnDisable() override { End(); }

 private:
  enum class Way { Anchored, World, Turning };
  void Begin(Way way, const Curve& curve, float duration, Call callback);
  Task<> Run(Way way, Curve curve, float duration);
  void Put(Way way, Vec3 point);
  void TurnTowards(Vec3 point);
  void End();

  float _elapsedTime = 0;
  Vec2 lastPos;      // the node's last position, from which its direction is calculated
  int moveTime = 0;  // number of steps that the node has moved so far
  Call callback_;
};
