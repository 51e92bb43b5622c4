#pragma once
// Three balloons above the base game's reels, and the ferris wheel beside them. Each coin that flies into a balloon may
// let it grow or burst; each wheel symbol lights a lamp.

#include "engine/element.h"
#include "slot/board/slot_game.h"
#include "themes/theme10052/define.h"

namespace Theme10052 {

class Balloons : public AbstractMonoController {
 public:
  // Levels of the balloons, in the order of the reply's list; balloons without an entry don't change.
  using Levels = std::vector<int>;
  Ref<Node> flights;  // layer for flying coins

  void Show(const Levels& levels);
  static constexpr float kArrivalTime = 0.8F;  // seconds until a flying coin has arrived
  // Lets the coins on the reel fly to the balloons. Lets wheel symbols fly to the ferris wheel, where each one lights a
  // lamp. Returns false if the reel has neither. `callsWheel`: the ferris wheel turns after this spin, so all its lamps
  // light up.
  bool Collect(SlotGame& board, int reel, bool callsWheel);
  Task<> Grow(Levels levels, float delay);   // waits for `delay` seconds first, until all coins have arrived
  void LightLamps(bool isLit);               // lights the lamps one after the other, to announce the wheel
  Task<> Burst(BalloonFair::Colors colors);  // ends when the balloons have burst
  Task<> BurstAt(Vec3 place, int color);     // shows a burst in front of everything else
  void Hide(BalloonFair::Colors colors);     // On re-entry, hides the balloons that had burst before it.
  Node* BodyOf(int color) { return balloons[color]->FindDeep("Body"); }

 private:
  Elements<Node> balloons{*this, "Balloon{}", BalloonFair::kColors}, lamps{*this, "Lamp{}", BalloonFair::kRingLamps};
  Element<Node> wheel{*this, "RingWheel"};

  void ResetSize(int color);
  Task<> Burst(int color);
  int LevelOf(int color) const;
  void Read(const Levels& told);
  Levels levels_ = Levels(4);
  bool callsWheel_ = false;
};

}  // namespace Theme10052
