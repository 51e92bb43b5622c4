#pragma once
// Three balloons above the base game's reels, and the ferris wheel beside them. Each coin that flies into a balloon may
// let it grow or burst; each wheel symbol lights a lamp.

#include "engine/element.h"
#include "slot/board/slot_game.h"
#include "themes/theme10052/define.h"

namespace Theme10052 {

class Balloons : public AbstractMonoController {
 public:
  using Levels = std::vector<int>;  // as the server says them; those that it leaves out stay as they are
  Ref<Node> flights;                // above all that the coins fly past

  void Show(const Levels& levels);
  static constexpr float kArrives = 0.8F;    // seconds
  bool Collect(SlotGame& board, int reel);   // what has landed there flies; false: nothing does
  Task<> Grow(Levels levels, float waits);   // once all has arrived
  void LightLamps(bool isLit);               // one after the other: the wheel will turn
  Task<> Burst(BalloonFair::Colors colors);  // until they have
  Task<> BurstAt(Vec3 place, int color);     // before all that covers them
  void Hide(BalloonFair::Colors colors);     // they had burst before
  Node* BodyOf(int color) { return balloons[color]->FindDeep("Body"); }

 private:
  Elements<Node> balloons{*this, "Balloon{}", BalloonFair::kColors}, lamps{*this, "Lamp{}", BalloonFair::kRing};
  Element<Node> wheel{*this, "RingWheel"};

  void Rest(int color);
  Task<> Burst(int color);
  int LevelOf(int color) const;
  void Read(const Levels& told);
  Levels levels_ = Levels(4);
};

}  // namespace Theme10052
