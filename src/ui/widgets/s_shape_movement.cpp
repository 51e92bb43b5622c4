#include "ui/widgets/s_shape_movement.h"

#include "engine/frame.h"

void SShapeMovement::StartMovement(const Curve& curve, float duration, Call callback) {
  Begin(Way::Anchored, curve, duration, std::move(callback));
}
void SShapeMovement::StartMovementPos(const Curve& curve, float duration, Call callback) {
  Begin(Way::World, curve, duration, std::move(callback));
}
void SShapeMovement::StartMovementRotate(const Curve& curve, float duration, Call callback) {
  Begin(Way::Turning, curve, duration, std::move(callback));
}

void SShapeMovement::Begin(Way way, const Curve& curve, float duration, Call callback) {
  StopAllRoutines();
  End();
  _elapsedTime = 0;
  callback_ = std::move(callback);
  if (Running()) {
    StartRoutine(Run(way, curve, duration));
  } else {
    Put(way, curve.endPoint);
    End();
  }
}

Task<> SShapeMovement::Run(Way way, Curve curve, float duration) {
  while (_elapsedTime < duration) {
    const auto& [start, control1, control2, end] = curve;
    const Vec3 point = BezierLerp(start, control1, control2, end, _elapsedTime / duration);
    Put(way, point);
    if (way == Way::Turning) TurnTowards(point);
    _elapsedTime += node->InRealTime() ? Time::RealDelta() : Time::Delta();
    co_await NextFrame();
  }
  Put(way, curve.endPoint);
  End();
}

void SShapeMovement::Put(Way way, Vec3 point) {
  if (way == Way::World)
    node->SetPosition(point);
  else
    node->anchoredPosition = point;
}

void SShapeMovement::TurnTowards(Vec3 point) {
  constexpr float kStep = 0.001f;  // squared distance, in units; if the node has moved less than this, it isn't turned
  const Vec2 way = Vec2(point) - lastPos;
  if (moveTime > 0 && way.x * way.x + way.y * way.y > kStep)
    node->rotation = {0, 0, std::atan2(way.y, way.x) * 57.29578f - 90};
  lastPos = point;
  ++moveTime;
}

void SShapeMovement::End() {
  if (const Call call = std::exchange(callback_, nullptr)) Guarded("end of a flight", call);
}

Vec3 SShapeMovement::BezierLerp(Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3, float t) {
  const float u = 1 - t;
  return p0 * (u * u * u) + p1 * (3 * u * u * t) + p2 * (3 * u * t * t) + p3 * (t * t * t);
}
