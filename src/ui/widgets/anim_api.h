#pragma once
// Flies a node, such as a coin, a symbol or a prize, to its destination:
//
//   AnimAPI::FlyAnimArc(*coin, {.start = chest, .end = meter, .time = 0.6f}, {.end = {0.5f, 0.5f, 1}, .time = 0.6f},
//                       [coin] { coin->Destroy(); });
//
// The callback is always called once. Positions are in world coordinates, and scales are relative to the parent.

#include <functional>
#include <vector>

#include "engine/node.h"

namespace AnimAPI {

struct FlyParams {
  Vec3 start, end;
  float time = 0;  // length of the flight in seconds
  float rate = 0;
};
struct ScaleParams {
  Vec3 start{1, 1, 1}, mid{1, 1, 1}, end{1, 1, 1};
  float time = 0, midTime = 0;  // seconds until the node has the scale `end`, and until it has the scale `mid`
  float midContingTime = 0;     // seconds for which the node stays at the scale `mid`
};
struct BackParams {
  float time = 0;
  float rate = 0;  // the node first moves backwards, by this fraction of the whole distance
};
using Call = std::function<void()>;

// The node flies in an arc, first up and then across, and swings a little at both ends.
void FlyAnimArc(Node& controlObj, const FlyParams& fly, const ScaleParams& scaleParams, Call callback = {});
// The node flies in an S-curve. At first it moves away from the destination.
void FlyAnimArcSS(Node& controlObj, const FlyParams& fly, Call callback = {});
void FlyAnimArcSS(Node& controlObj, const FlyParams& fly, const ScaleParams& scale, Call callback = {});
void FlyAnimShapeArc(Node& control, Vec3 c1, Vec3 c2, const FlyParams& fly, Call callback = {});

// The node flies in a straight line, from its current position.
void FlyAnimStraight(Node& controlObj, const FlyParams& fly, Call callback = {});
void FlyAnimStraight(Node& controlObj, const FlyParams& fly, const ScaleParams& scale, Call callback = {});
// The node flies in a straight line to a value of its anchoredPosition.
void FlyAnimStraightAnchored(Node& controlObj, const FlyParams& fly, const ScaleParams& scaleParams,
                             Call callback = {});
void FlyAnimStraightObj(Node& controlObj, const FlyParams& fly, const BackParams& back, const ScaleParams& scaleParams,
                        Call callback = {});

// Throws the node up, so that it falls onto its destination.
void FlyAnimDiamondThrow(Node& controlObj, const FlyParams& fly, const ScaleParams& scaleParams, Call callback = {});
void FlyAnimDiamondThrowByPath(Node& controlObj, const FlyParams& fly, const ScaleParams& scaleParams,
                               Call callback = {});

std::vector<Vec2> GenerateCircularRandomPoints(Vec2 center, int numberOfPoints, float minRadius, float maxRadius);
// Turns the direction `dir` by `rotAngle` degrees about `rotAxis`. Returns the point that is `radius` away from `pos`
// in the new direction.
Vec3 GetRotPos(Vec3 dir, Vec3 rotAxis, Vec3 pos, float rotAngle, float radius);

}  // namespace AnimAPI
