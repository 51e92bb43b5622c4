#pragma once
// What shows itself can be hurried: a tap beside all buttons lets the game's time run faster until it has gone.

class Haste {
 public:
  Haste() = default;
  Haste(const Haste&) = delete;
  ~Haste() { End(); }
  void Begin(float times);
  void End();
  void FollowTaps();  // each frame

 private:
  float times_ = 1;
};
