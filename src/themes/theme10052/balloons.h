#pragma once
// Three balloons, which grow with coins, and a ferris wheel, whose lamps light up for wheel symbols.

#include "engine/element.h"
#include "slot/board/slot_game.h"
#include "themes/theme10052/define.h"

namespace Theme10052 {

class Balloons : public AbstractMonoController {
 public:
  // Levels of the balloons. Balloons without an entry don't change.
  using Levels = std::vector<int>;
  Ref<Node> flights;  // layer for flying coins

  void Show(const Levels& levels);
  static constexpr float kArrivalTime = 0.8F;  // seconds until a flying coin has arrived
  // Lets coins fly to the balloons, and wheel symbols to the ferris wheel. Returns false if the reel has neither.
  // `callsWheel`: true if this spin has won a game on the ferris wheel, whose lamps then light up.
  bool Collect(SlotGame& board, int reel, bool callsWheel);
  Task<> Grow(Levels levels, float delay);   // waits for `delay` seconds first, until all coins have arrived
  void LightLamps(bool isLit);               // lights the lamps one after the other, to announce the wheel
  Task<> Burst(BalloonFair::Colors colors);  // ends when the balloons have burst
  Task<> BurstAt(Vec3 place, int color);     // shows a burst in front of everything else
  void Hide(BalloonFair::Colors colors);     // for re-entry: hides balloons that burst before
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
