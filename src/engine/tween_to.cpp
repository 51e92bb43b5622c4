// The functions that make tweens, such as MoveTo and ScaleTo.
#include "engine/course.h"
#include "engine/node.h"

namespace {

template <class T, class Get, class Set>
Tween* OfNode(Node& node, Get get, Set set, T to, float seconds) {
  return StartValue([&node, get] { return get(node); }, [&node, set](T value) { set(node, value); }, to, seconds)
      ->SetOwner(node)
      ->SetTarget(node);
}

// Changes something that isn't a single value: `each` is called with the progress, from 0 to 1.
template <class First, class Each>
struct FreeCourse final : Course {
  FreeCourse(First first, Each each) : first(std::move(first)), each(std::move(each)) {}
  void Begin(bool) override { first(); }
  void Swap(bool) override {}
  void Write(float t) override { each(t); }
  float Distance() const override { return 0; }
  First first;
  Each each;
};

template <class First, class Each>
Tween* Free(Node& node, First first, Each each, float seconds) {
  return Start(std::make_unique<FreeCourse<First, Each>>(std::move(first), std::move(each)), seconds)
      ->SetOwner(node)
      ->SetTarget(node);
}

// A path through points, followed at constant speed.
class Track {
 public:
  Track(std::vector<Vec3> points, Path path, int resolution)
      : points_(std::move(points)), curved_(path == Path::CatmullRom), each_(curved_ ? std::max(resolution, 1) : 1) {
    const auto same = [](Vec3 a, Vec3 b) { return (b - a).Length() < 1e-5f; };
    points_.erase(std::unique(points_.begin(), points_.end(), same), points_.end());
    const int parts = int(points_.size() - 1) * each_;
    float length = 0;
    lengths_.push_back(0);
    for (int i = 1; i <= parts; ++i) {
      length += (Along(float(i) / float(each_)) - Along(float(i - 1) / float(each_))).Length();
      lengths_.push_back(length);
    }
  }

  // The position at `t`, from 0 to 1. Beyond both ends, the path goes on straight.
  Vec3 At(float t) const {
    const float length = lengths_.back(), walked = t * length;
    if (length == 0) return points_.front();
    const float end = float(points_.size() - 1), step = 1 / float(each_);
    if (t < 0) return Beyond(points_.front(), Along(step), -walked);
    if (t > 1) return Beyond(points_.back(), Along(end - step), walked - length);
    const auto next = std::ranges::upper_bound(lengths_, walked);
    if (next == lengths_.end()) return points_.back();
    const float from = next[-1];
    return Along((float(next - lengths_.begin() - 1) + (walked - from) / (*next - from)) * step);
  }

 private:
  static Vec3 Beyond(Vec3 end, Vec3 inside, float by) {
    const Vec3 way = end - inside;
    return end + way * (by / way.Length());
  }
  Vec3 Point(int index) const {
    const int last = int(points_.size()) - 1;
    if (index < 0) return points_[0] * 2 - points_[1];
    if (index > last) return points_[last] * 2 - points_[last - 1];
    return points_[index];
  }
  // Returns a position between two points of the path. `at`: 1.5 is halfway between the second and the third.
  Vec3 Along(float at) const {
    const int first = std::clamp(int(at), 0, int(points_.size()) - 2);
    const float t = at - float(first);
    const Vec3 a = Point(first - 1), b = Point(first), c = Point(first + 1), d = Point(first + 2);
    if (!curved_) return Lerp(b, c, t);
    return (b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - d) * (t * t) + (b * 3 - a - c * 3 + d) * (t * t * t)) * 0.5f;
  }

  std::vector<Vec3> points_;
  bool curved_;
  int each_;
  std::vector<float> lengths_;  // for each part of the path: distance from the start to the part's end
};

// returns a value from -1 to 1 that looks random, but is always the same for the same `number`
float Sign(std::uint32_t number) {
  number = (number ^ 61) * 0x9e3779b9u;
  number = (number ^ (number >> 15)) * 0x85ebca6bu;
  return float(number >> 8) / float(1 << 23) - 1;
}

}  // namespace

template <class T>
Tween* TweenValue(std::function<T()> get, std::function<void(T)> set, T to, float seconds) {
  return StartValue(std::move(get), std::move(set), to, seconds);
}
template Tween* TweenValue(std::function<float()>, std::function<void(float)>, float, float);
template Tween* TweenValue(std::function<double()>, std::function<void(double)>, double, float);
template Tween* TweenValue(std::function<Vec2()>, std::function<void(Vec2)>, Vec2, float);
template Tween* TweenValue(std::function<Vec3()>, std::function<void(Vec3)>, Vec3, float);
template Tween* TweenValue(std::function<Color()>, std::function<void(Color)>, Color, float);

Tween* Delayed(float seconds, Tween::Call call) {
  return Sequence()->AppendInterval(seconds)->OnComplete(std::move(call));
}

Tween* MoveTo(Node& node, Vec3 world, float seconds) {
  return OfNode(
      node, [](Node& n) { return n.Position(); }, [](Node& n, Vec3 to) { n.SetPosition(to); }, world, seconds);
}
Tween* LocalMoveTo(Node& node, Vec3 local, float seconds) {
  return OfNode(
      node, [](Node& n) { return n.LocalPosition(); }, [](Node& n, Vec3 to) { n.SetLocalPosition(to); }, local,
      seconds);
}
Tween* LocalMoveBy(Node& node, Vec3 way, float seconds) {
  const auto write = [&node, way, done = Vec3()](float t) mutable {
    const Vec3 now = way * t;
    node.SetLocalPosition(node.LocalPosition() + now - done);
    done = now;
  };
  return Free(node, [] {}, write, seconds);
}
Tween* AnchorMoveTo(Node& node, Vec2 anchored, float seconds) {
  return OfNode(
      node, [](Node& n) { return n.anchoredPosition; }, [](Node& n, Vec2 to) { n.anchoredPosition = to; }, anchored,
      seconds);
}
Tween* ScaleTo(Node& node, float scale, float seconds) { return ScaleTo(node, Vec3{scale, scale, scale}, seconds); }
Tween* ScaleTo(Node& node, Vec3 scale, float seconds) {
  return OfNode(node, [](Node& n) { return n.scale; }, [](Node& n, Vec3 to) { n.scale = to; }, scale, seconds);
}
Tween* RotateTo(Node& node, Vec3 degrees, float seconds) {
  return OfNode(node, [](Node& n) { return n.rotation; }, [](Node& n, Vec3 to) { n.rotation = to; }, degrees, seconds);
}
Tween* SizeTo(Node& node, Vec2 sizeDelta, float seconds) {
  return OfNode(
      node, [](Node& n) { return n.sizeDelta; }, [](Node& n, Vec2 to) { n.sizeDelta = to; }, sizeDelta, seconds);
}

Tween* JumpTo(Node& node, Vec3 local, float height, int jumps, float seconds) {
  auto from = std::make_shared<Vec3>();
  const auto write = [&node, from, local, height, jumps](float t) {
    const float hop = t * float(std::max(jumps, 1)), part = hop - std::floor(hop);
    Vec3 at = t == 1 ? local : Lerp(*from, local, t);
    if (t < 1) at.y += 4 * height * part * (1 - part);
    node.SetLocalPosition(at);
  };
  return Free(node, [&node, from] { *from = node.LocalPosition(); }, write, seconds)->SetEase(Ease::Linear);
}

Tween* PathTo(Node& node, std::vector<Vec3> points, float seconds, Path path, Space space, int resolution) {
  auto track = std::make_shared<std::optional<Track>>();
  const auto begin = [&node, track, points = std::move(points), path, space, resolution] {
    std::vector<Vec3> all{space == Space::World ? node.Position() : node.LocalPosition()};
    all.insert(all.end(), points.begin(), points.end());
    track->emplace(std::move(all), path, resolution);
  };
  const auto write = [&node, track, space](float t) {
    if (space == Space::World)
      node.SetPosition((*track)->At(t));
    else
      node.SetLocalPosition((*track)->At(t));
  };
  return Free(node, begin, write, seconds);
}

// Makes the node swing around its normal size. Ends a running swing first, since the new one must start at the normal
// size.
Tween* PunchScale(Node& node, Vec3 by, float seconds, int vibrato, float elasticity) {
  Tweens::Kill(node, "PunchScale", Ending::Complete);
  auto from = std::make_shared<Vec3>();
  const auto write = [&node, from, by, vibrato, elasticity](float t) {
    const float swing = std::sin(t * float(vibrato) * std::numbers::pi_v<float>) * (1 - t);
    node.scale = *from + by * (t == 1 ? 0 : swing < 0 ? swing * elasticity : swing);
  };
  return Free(node, [&node, from] { *from = node.scale; }, write, seconds)->SetId("PunchScale");
}

Tween* ShakePosition(Node& node, float seconds, Vec3 strength, int vibrato) {
  Tweens::Kill(node, "ShakePosition", Ending::Complete);
  auto from = std::make_shared<Vec3>();
  const float swings = std::max(1.f, float(vibrato) * seconds);
  const auto write = [&node, from, strength, swings](float t) {
    const float at = t * swings;
    const auto number = std::uint32_t(at);
    const auto push = [&](std::uint32_t n) {
      return n == 0 ? Vec3{}
                    : Vec3{strength.x * Sign(3 * n), strength.y * Sign(3 * n + 1), strength.z * Sign(3 * n + 2)};
    };
    node.SetLocalPosition(*from + Lerp(push(number), push(number + 1), at - float(number)) * (1 - t));
  };
  return Free(
             node, [&node, from] { *from = node.LocalPosition(); }, write, seconds)
      ->SetEase(Ease::Linear)
      ->SetId("ShakePosition");
}
