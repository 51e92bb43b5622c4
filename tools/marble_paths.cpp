// marble_paths FILE   simulates balls on the marble table. The server decides the result of a ball, and the game then
// replays a path with this result. This program writes some paths for each possible result.
//
// FILE is part of the game's content. After a change of the table, run this program again.

#include <openssl/evp.h>
#include <zlib.h>

#include <nlohmann/json.hpp>

#include "base/json/json_text.h"
#include "engine/folders.h"
#include "features/marbles/marble_table.h"

using enum HalloweenBallEffectType;
using namespace MarbleTable;

namespace {

// --- The path of a ball ---

struct Roll {
  std::vector<HalloweenBallPointInfo> points;
  float force = 0;
  int hole = -1;  // the hole into which the ball falls; -1: the ball took too long, or fell back to the start
  int left = 0, right = 0, hits = 0;
  int AddHole() const { return left / 2 + right / 2; }
};

class Table {
 public:
  Table() {
    for (const auto& some : {Pegs(), Walls(), DoublingPoints()})
      things_.insert(things_.end(), some.begin(), some.end());
    things_.push_back(Flap());
    for (std::size_t i = 0; i < things_.size(); ++i) Enter(i);
  }

  Roll Launch(float force) {
    constexpr int kStepsAFrame = 16, kMaxFrames = 60 * 9;
    constexpr float kStep = 1.F / 60 / kStepsAFrame, kGravity = 1150, kForce = 4, kEnd = 30;
    Roll roll{.force = force};
    at_ = kStart, speed_ = {0, force * kForce}, isOut_ = false;
    lastHit_.assign(things_.size(), -1e9F), lastWall_.clear();
    for (int frame = 0; frame < kMaxFrames; ++frame) {
      Note(roll, None);
      for (int step = 0; step < kStepsAFrame; ++step) {
        speed_.y -= kGravity * kStep;
        at_ += speed_ * kStep;
        now_ = (float(frame) + float(step) / kStepsAFrame) / 60;
        isOut_ = isOut_ || at_.x < kRight - kBall || at_.y > Flap().to.y + 2 * kBall + 6;
        Collide(roll);
        if (at_.x > kRight && at_.y < kStart.y) return roll;
        if (at_.y >= kEnd || at_.x > kRight) continue;
        roll.hole = std::clamp(int((at_.x - kLeft) / kHoleWidth), 0, kHoles - 1);
        Note(roll, HalloweenBallEffectType(int(Bot1) + roll.hole));
        return roll;
      }
    }
    return roll;
  }

 private:
  static constexpr float kCell = 50;
  static constexpr int kColumns = int(kSize.x / kCell) + 1, kRows = int(kSize.y / kCell) + 1;
  static int CellOf(float x, float y) {
    return std::clamp(int(y / kCell), 0, kRows - 1) * kColumns + std::clamp(int(x / kCell), 0, kColumns - 1);
  }
  // Adds an obstacle to all cells of the table in which a ball can touch it.
  void Enter(std::size_t number) {
    const Thing& thing = things_[number];
    for (int row = 0; row < kRows; ++row)
      for (int column = 0; column < kColumns; ++column) {
        const Vec2 middle{(float(column) + 0.5F) * kCell, (float(row) + 0.5F) * kCell};
        if ((Nearest(thing, middle) - middle).Length() < kCell + thing.radius + kBall)
          cells_[std::size_t(CellOf(middle.x, middle.y))].push_back(number);
      }
  }
  static Vec2 Nearest(const Thing& thing, Vec2 to) {
    const Vec2 way = thing.to - thing.from, there = to - thing.from;
    const float length = way.x * way.x + way.y * way.y;
    return length == 0 ? thing.from
                       : thing.from + way * std::clamp((way.x * there.x + way.y * there.y) / length, 0.F, 1.F);
  }

  void Note(Roll& roll, HalloweenBallEffectType type) const {
    const Vec2 place = (at_ - kStart) * 10;
    roll.points.push_back({type, {std::nearbyint(place.x), std::nearbyint(place.y)}});
  }

  void Collide(Roll& roll) {
    constexpr float kBounce = 0.55F, kFriction = 0.06F, kKick = 520;
    for (const std::size_t number : cells_[std::size_t(CellOf(at_.x, at_.y))]) {
      const Thing& thing = things_[number];
      if (thing.type == EndRightplat && !isOut_) continue;
      const Vec2 off = at_ - Nearest(thing, at_);
      const float distance = off.Length(), reach = thing.radius + kBall;
      if (distance >= reach || distance == 0) continue;
      const Vec2 normal = off / distance, along{-normal.y, normal.x};
      at_ += normal * (reach - distance);
      const float into = -(speed_.x * normal.x + speed_.y * normal.y);
      if (into <= 0) continue;
      const bool isDoubling = thing.type == LeftDouble || thing.type == RightDouble;
      const float away = isDoubling ? std::max(into * kBounce, kKick) : into * kBounce;
      const float sliding = speed_.x * along.x + speed_.y * along.y;
      const float held = std::min(std::abs(sliding), kFriction * (into + away));
      speed_ += normal * (into + away);
      speed_ += along * (sliding > 0 ? -held : held);
      Hit(roll, number, into);
    }
  }
  // Records that the ball has hit an obstacle. Rolling along a wall counts as one hit.
  void Hit(Roll& roll, std::size_t number, float speed) {
    constexpr float kPauseBetweenHits = 0.12F, kMinSpeed = 40;
    const HalloweenBallEffectType type = things_[number].type;
    const float last = std::exchange(lastHit_[number], now_);
    const bool isWall = type >= EndLeft;
    if (isWall && lastWall_.contains(type) && lastWall_[type] > now_ - kPauseBetweenHits)
      return void(lastWall_[type] = now_);
    if (isWall) lastWall_[type] = now_;
    if (now_ - last < kPauseBetweenHits || speed < kMinSpeed) return;
    ++roll.hits;
    roll.left += type == LeftDouble, roll.right += type == RightDouble;
    Note(roll, type);
  }

  std::vector<Thing> things_;
  std::array<std::vector<std::size_t>, std::size_t(kColumns* kRows)> cells_;
  Vec2 at_, speed_;
  bool isOut_ = false;  // true when the ball has left the lane in which the spring pushes it
  float now_ = 0;
  std::vector<float> lastHit_;
  std::map<HalloweenBallEffectType, float> lastWall_;
};

// Chooses some of the shorter paths. None takes less than three seconds, because players couldn't follow the ball.
std::vector<const Roll*> Choose(const std::vector<Roll>& all, std::size_t count) {
  constexpr std::size_t kShort = 3 * 60;
  std::vector<const Roll*> fit;
  for (const Roll& roll : all)
    if (roll.points.size() >= kShort) fit.push_back(&roll);
  std::ranges::sort(fit, {}, [](const Roll* roll) { return std::pair(roll->points.size(), roll->force); });
  fit.resize(std::min(fit.size(), std::max(count, fit.size() / 2)));
  std::vector<const Roll*> chosen;
  for (std::size_t i = 0; i < std::min(count, fit.size()); ++i) chosen.push_back(fit[i * fit.size() / count]);
  return chosen;
}

std::string PointsOf(const Roll& roll) {
  std::vector<std::array<int, 3>> points;
  for (const auto& point : roll.points) points.push_back({int(point.t), int(point.p.x), int(point.p.y)});
  return nlohmann::json(points).dump();
}

// Returns the text, compressed with gzip and encoded in base64.
std::string Packed(std::string text) {
  constexpr int kGzip = 16, kMemory = 9;
  z_stream stream{};
  if (deflateInit2(&stream, Z_BEST_COMPRESSION, Z_DEFLATED, kGzip + MAX_WBITS, kMemory, Z_DEFAULT_STRATEGY) != Z_OK)
    throw std::runtime_error("no room to pack them");
  std::string zipped(deflateBound(&stream, text.size()), '\0');
  stream.next_in = reinterpret_cast<Bytef*>(text.data()), stream.avail_in = uInt(text.size());
  stream.next_out = reinterpret_cast<Bytef*>(zipped.data()), stream.avail_out = uInt(zipped.size());
  deflate(&stream, Z_FINISH);
  zipped.resize(stream.total_out);
  deflateEnd(&stream);
  std::string written(4 * ((zipped.size() + 2) / 3) + 1, '\0');
  written.resize(
      std::size_t(EVP_EncodeBlock(reinterpret_cast<unsigned char*>(written.data()),
                                  reinterpret_cast<const unsigned char*>(zipped.data()), int(zipped.size()))));
  return written;
}

}  // namespace

int main(int count, char** arguments) {
  if (count != 2) {
    std::fputs("marble_paths FILE\n", stderr);
    return 1;
  }
  constexpr float kMinForce = 320, kMaxForce = 480, kForceStep = 0.01F;
  // Number of wanted paths for each hole: five that open no other hole, three that open one, and three that open two.
  constexpr std::size_t kWantedPaths[] = {5, 3, 3};
  std::map<std::pair<int, int>, std::vector<Roll>> rolls;
  Table table;
  for (float force = kMinForce; force < kMaxForce; force += kForceStep)
    if (Roll roll = table.Launch(force); roll.hole >= 0) rolls[{roll.hole, roll.AddHole()}].push_back(std::move(roll));

  HalloweenBallGame game;
  for (int hole = 0; hole < kHoles; ++hole)
    for (int added = 0; added < int(std::size(kWantedPaths)); ++added) {
      const auto chosen = Choose(rolls[{hole, added}], kWantedPaths[added]);
      if (chosen.empty()) {
        std::fprintf(stderr, "no ball came to hole %d and added %d\n", hole, added);
        return 1;
      }
      for (const Roll* roll : chosen)
        game.paths.push_back(
            {.springForce = roll->force, .bottomIndex = hole, .addHole = added, .pointsArr = PointsOf(*roll)});
    }
  ReplaceFile(arguments[1], Packed(ToJson(game)));
}
