// ball_ways FOLDER   simulates balls that fall through the pins of rules/theme10024/ball_drop.h, until it has enough
// paths with each prize. The game replays these paths. SocialPath_0_compress.json has those that begin at the first
// starting point, and so on.

#include <nlohmann/json.hpp>

#include "base/json/json_text.h"
#include "engine/folders.h"
#include "rules/theme10024/ball_drop.h"
#include "slot/config/config_rows.h"

using namespace BallDrop;

namespace {

constexpr int kStarts = kBallsPerRound, kMaxFactor = 4;
// How many paths are wanted for each prize. The index is the factor by which the prize multiplies: three paths for
// factor 1, two for factor 2, one for factor 4.
constexpr int kWantedPaths[] = {0, 3, 2, 0, 1};

struct Way {
  // For each frame: what the ball touches, and its position as x * 10 and y * 10.
  std::vector<std::array<int, 3>> points;
  int slot = -1;
  int Hits(int mirror) const {
    return int(std::ranges::count(points, mirror, [](const auto& point) { return point[0]; }));
  }
};

class Ball {
 public:
  Ball(float x, std::mt19937_64& chance) : x_(x), rng_(chance) {}

  // Lets the ball fall, and returns its path. None if the ball takes too long.
  std::optional<Way> Fall() {
    constexpr int kMaxFrames = 60 * 6, kStepsPerFrame = 8;
    for (int frame = 0; frame < kMaxFrames; ++frame) {
      touched_ = Nothing;
      for (int step = 0; step < kStepsPerFrame && way_.slot < 0; ++step) Step(1 / 60.0F / kStepsPerFrame);
      way_.points.push_back({touched_, int(std::nearbyint(x_ * 10)), int(std::nearbyint(y_ * 10))});
      if (way_.slot >= 0) return std::move(way_);
    }
    return {};
  }

 private:
  void Step(float seconds) {
    constexpr float kGravity = 1100, kWall = 312;
    vy_ -= kGravity * seconds;
    x_ += vx_ * seconds, y_ += vy_ * seconds;
    if (std::abs(x_) > kWall) x_ = std::copysign(kWall, x_), vx_ *= -0.6F;
    static const std::vector<Round> pins = Pins();
    for (const Round& pin : pins)
      if (Bounces(pin, 0.55F, 0)) Touch(Pin);
    constexpr float kMirrorSpeed = 420;  // speed after hitting a mirror, which throws the ball back strongly
    for (int side = 0; side < 2; ++side)
      if (Bounces(kMirrors[side], 0.9F, kMirrorSpeed)) Touch(LeftMirror + side);
    if (y_ > kSlotY) return;
    way_.slot = std::clamp(int(std::floor(x_ / kSlotDistance + float(kSlots.size()) / 2)), 0, int(kSlots.size()) - 1);
    touched_ = FirstSlot + way_.slot;
  }
  // Records what the ball touches in this frame. If it touches several things, a mirror or a slot is more important
  // than a pin.
  void Touch(int what) {
    if (touched_ == Nothing || touched_ == Pin) touched_ = what;
  }
  bool Bounces(const Round& on, float back, float least) {
    const float dx = x_ - on.x, dy = y_ - on.y, apart = std::hypot(dx, dy), room = on.radius + kBallRadius;
    if (apart >= room || apart == 0) return false;
    const float nx = dx / apart, ny = dy / apart, into = -(vx_ * nx + vy_ * ny);
    x_ = on.x + nx * room, y_ = on.y + ny * room;
    if (into <= 0) return false;
    const float speed = into + std::max(into * back, least);
    constexpr float kJitter = 25;  // a small random speed, so that no ball comes to rest on top of a pin
    vx_ += nx * speed + kJitter * (float(rng_() % 2001) / 1000 - 1), vy_ += ny * speed;
    return into > 40;
  }

  float x_, y_ = kStartY, vx_ = 0, vy_ = 0;
  std::mt19937_64& rng_;
  int touched_ = Nothing;
  Way way_;
};

struct Ways {
  std::vector<ThemeSocialCfg> ThemeSocialCfg;
  template <class T>
  using Members = MemberTable<&T::ThemeSocialCfg>;
};

bool Write(const std::string& folder, int start, std::mt19937_64& chance) {
  constexpr int kMaxTries = 3'000'000;
  std::map<std::pair<int, int>, int> left;
  for (const int prize : kSlots)
    for (int times = 1; times <= kMaxFactor; times *= 2) left[{prize, times}] = kWantedPaths[times];
  Ways ways;
  for (int tries = 0; !left.empty() && tries < kMaxTries; ++tries) {
    const float aside = float(chance() % 2001) / 100 - 10;
    const auto way = Ball(float(start - kStarts / 2) * kStartDistance + aside, chance).Fall();
    if (!way) continue;
    const int prize = kSlots[std::size_t(way->slot)], times = TimesOf(way->Hits(LeftMirror), way->Hits(RightMirror));
    const auto wanted = left.find({prize, times});
    if (wanted == left.end()) continue;
    if (--wanted->second == 0) left.erase(wanted);
    ways.ThemeSocialCfg.push_back({.pointID = int(ways.ThemeSocialCfg.size()) + 1,
                                   .multID = times,
                                   .botMult = prize,
                                   .pointsArr = nlohmann::json(way->points).dump()});
  }
  for (const auto& [missing, count] : left)
    std::fprintf(stderr, "start %d: %d ways are missing for %d, %d times\n", start, count, missing.first,
                 missing.second);
  const std::string name = "/SocialPath_" + std::to_string(start) + "_compress.json";
  return left.empty() && ReplaceFile(folder + name, JsonInLines(WriteJsonTree(TypeOf<Ways>(), &ways)));
}

}  // namespace

int main(int count, char** arguments) {
  if (count != 2) {
    std::fputs("ball_ways FOLDER\n", stderr);
    return 2;
  }
  std::mt19937_64 chance(1);
  for (int start = 0; start < kStarts; ++start)
    if (!Write(arguments[1], start, chance)) return 1;
}
