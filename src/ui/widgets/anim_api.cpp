#include "ui/widgets/anim_api.h"

#include "engine/random.h"
#include "engine/tween.h"
#include "ui/widgets/s_shape_movement.h"

namespace {

// Calls `callback` when a flight ends, even if it ends early.
void CallAtEnd(Tween* flight, AnimAPI::Call callback) {
  if (callback) flight->OnKill(std::move(callback));
}

Vec3 Beside(const AnimAPI::FlyParams& fly, float right, float up) {
  const Vec3 way = fly.end - fly.start;
  return {fly.start.x + right * way.x, fly.start.y + up * way.y, fly.start.z};
}

// Moves a node along one axis. Separate tweens for x and y can have different curves.
template <float Vec3::* kAxis>
Tween* MoveAxis(Node& node, float to, float seconds) {
  const auto set = [&node](float value) {
    Vec3 position = node.Position();
    position.*kAxis = value;
    node.SetPosition(position);
  };
  return TweenTo([&node] { return node.Position().*kAxis; }, set, to, seconds)->SetOwner(node)->SetTarget(node);
}

Tween* ScaleOverMid(Node& node, const AnimAPI::ScaleParams& scale, float seconds, Ease out = Ease::OutQuad,
                    Ease in = Ease::OutQuad) {
  return Sequence(node)
      ->Append(ScaleTo(node, scale.mid, seconds / 2)->SetEase(out))
      ->Append(ScaleTo(node, scale.end, seconds / 2)->SetEase(in));
}

float LastPart(const AnimAPI::ScaleParams& scale) { return scale.time - scale.midTime - scale.midContingTime; }

}  // namespace

namespace AnimAPI {

void FlyAnimArc(Node& controlObj, const FlyParams& fly, const ScaleParams& scaleParams, Call callback) {
  controlObj.scale = scaleParams.start;
  const std::vector<Vec3> way{fly.start, Beside(fly, 0.1f, 0.6f), Beside(fly, 0.2f, 0.7f), fly.end};
  CallAtEnd(Sequence(controlObj)
                ->Append(PathTo(controlObj, way, fly.time)->SetEase(Ease::InOutBack))
                ->Join(ScaleTo(controlObj, scaleParams.end, scaleParams.time)),
            std::move(callback));
}

void FlyAnimArcSS(Node& controlObj, const FlyParams& fly, Call callback) {
  FlyAnimShapeArc(controlObj, Beside(fly, -1, 0.3f), Beside(fly, -0.3f, 0.6f), fly, std::move(callback));
}

void FlyAnimArcSS(Node& controlObj, const FlyParams& fly, const ScaleParams& scale, Call callback) {
  Sequence(controlObj)
      ->Append(ScaleTo(controlObj, scale.mid, scale.midTime))
      ->AppendInterval(scale.midContingTime)
      ->Append(ScaleTo(controlObj, scale.end, LastPart(scale)));
  FlyAnimArcSS(controlObj, fly, std::move(callback));
}

void FlyAnimShapeArc(Node& control, Vec3 c1, Vec3 c2, const FlyParams& fly, Call callback) {
  control.GetOrAdd<SShapeMovement>()->StartMovementPos({fly.start, c1, c2, fly.end}, fly.time, std::move(callback));
}

void FlyAnimStraight(Node& controlObj, const FlyParams& fly, Call callback) {
  CallAtEnd(MoveTo(controlObj, fly.end, fly.time), std::move(callback));
}

void FlyAnimStraight(Node& controlObj, const FlyParams& fly, const ScaleParams& scale, Call callback) {
  ScaleTo(controlObj, scale.mid, scale.midTime);
  ScaleTo(controlObj, scale.end, LastPart(scale))->SetDelay(scale.midContingTime);
  FlyAnimStraight(controlObj, fly, std::move(callback));
}

void FlyAnimStraightAnchored(Node& controlObj, const FlyParams& fly, const ScaleParams& scaleParams, Call callback) {
  controlObj.scale = scaleParams.start;
  CallAtEnd(Sequence(controlObj)
                ->Append(AnchorMoveTo(controlObj, fly.end, fly.time))
                ->Join(ScaleOverMid(controlObj, scaleParams, scaleParams.time)),
            std::move(callback));
}

void FlyAnimStraightObj(Node& controlObj, const FlyParams& fly, const BackParams& back, const ScaleParams& scaleParams,
                        Call callback) {
  const Vec3 behind = Beside(fly, -back.rate, -back.rate);
  CallAtEnd(Sequence(controlObj)
                ->Append(MoveTo(controlObj, behind, back.time)->SetEase(Ease::Linear))
                ->Append(PathTo(controlObj, {behind, fly.end}, fly.time)->SetEase(Ease::InOutBack))
                ->Join(ScaleTo(controlObj, scaleParams.end, scaleParams.time)),
            std::move(callback));
}

void FlyAnimDiamondThrow(Node& controlObj, const FlyParams& fly, const ScaleParams& scaleParams, Call callback) {
  controlObj.SetPosition(fly.start);
  controlObj.scale = scaleParams.start;
  const float half = fly.time / 2, peak = fly.end.y + std::abs(fly.end.y - fly.start.y) / 2;
  CallAtEnd(Sequence(controlObj)
                ->Join(MoveAxis<&Vec3::x>(controlObj, fly.end.x, fly.time)->SetEase(Ease::Linear))
                ->Join(Sequence(controlObj)
                           ->Append(MoveAxis<&Vec3::y>(controlObj, peak, half)->SetEase(Ease::OutQuad))
                           ->Append(MoveAxis<&Vec3::y>(controlObj, fly.end.y, half)->SetEase(Ease::InQuad)))
                ->Join(ScaleOverMid(controlObj, scaleParams, fly.time, Ease::OutQuad, Ease::InQuad)),
            std::move(callback));
}

void FlyAnimDiamondThrowByPath(Node& controlObj, const FlyParams& fly, const ScaleParams& scaleParams, Call callback) {
  constexpr float kArcHeight = 2;
  controlObj.SetPosition(fly.start);
  controlObj.scale = scaleParams.start;
  const Vec3 middle = Lerp(fly.start, fly.end, 0.5f) + Vec3{0, kArcHeight};
  CallAtEnd(Sequence(controlObj)
                ->Join(PathTo(controlObj, {fly.start, middle, fly.end}, fly.time)->SetEase(Ease::Linear))
                ->Join(ScaleOverMid(controlObj, scaleParams, fly.time)),
            std::move(callback));
}

std::vector<Vec2> GenerateCircularRandomPoints(Vec2 center, int numberOfPoints, float minRadius, float maxRadius) {
  std::vector<Vec2> points;
  for (int i = 0; i < numberOfPoints; ++i) {
    const float radius = Random::Float(minRadius, maxRadius);
    const float angle = Random::Float(0, 2 * std::numbers::pi_v<float>);
    points.push_back(center + Vec2{std::cos(angle), std::sin(angle)} * radius);
  }
  return points;
}

Vec3 GetRotPos(Vec3 dir, Vec3 rotAxis, Vec3 pos, float rotAngle, float radius) {
  const float length = rotAxis.Length();
  if (length == 0) return pos + dir * radius;
  const Vec3 axis = rotAxis * (1 / length);
  const float angle = rotAngle * std::numbers::pi_v<float> / 180, c = std::cos(angle), s = std::sin(angle);
  const float along = axis.x * dir.x + axis.y * dir.y + axis.z * dir.z;
  const Vec3 across{axis.y * dir.z - axis.z * dir.y, axis.z * dir.x - axis.x * dir.z, axis.x * dir.y - axis.y * dir.x};
  return pos + (dir * c + across * s + axis * (along * (1 - c))) * radius;
}

}  // namespace AnimAPI
