#pragma once
// The four saucers above the reels, with the number of wilds that each has collected at this bet.

#include "engine/element.h"
#include "slot/board/slot_game.h"
#include "themes/theme10023/define.h"

namespace Theme10023 {

using Counts = std::array<int, Saucers::kColours>;

class Fleet : public AbstractMonoController {
 public:
  void Show(const Counts& counts);
  // The wilds that have landed fly into the saucer of their colour.
  Task<> Collect(SlotGame& board, Counts after);
  static constexpr float kCelebrates = 2.433F;         // seconds
  Task<> Celebrate(Saucers::Colour colour);            // it brings free games
  void Salute();                                       // all of them
  void Await(bool isOn);                               // one after the other lights up, until the last reel has landed
  void Follow(std::optional<Saucers::Colour> colour);  // whose free games are played; none: they are over

  // It leaves its place with that voice, drops a wild on each of these cells and comes back. `dropped` hears of each,
  // `done` only when nobody has called it back.
  Task<> Bring(Saucers::Colour colour, std::vector<Cell> order, SlotGame& board, std::function<void(Cell)> dropped,
               std::function<void()> done, std::string voice);
  void CallBack();
  bool IsAway() const { return isAway_; }
  bool MayBeCalled() const;  // he has seen what happens

 private:
  Elements<Node> saucers{*this, "Saucer{}", Saucers::kColours}, glows{*this, "Glow{}", Saucers::kColours};
  Elements<Skeleton> bodies{*this, "Body{}", Saucers::kColours};
  Elements<Text> counts{*this, "Count{}", Saucers::kColours};
  Element<Node> flyer{*this, "Flyer"}, shade{*this, "Shade"}, trails{*this, "Trails"};
  Counts shown_{};
  int flight_ = 0;  // the number of the last one
  bool isAway_ = false, isAwaiting_ = false;
  double leftAt_ = 0;

  void OnInit() override;
  void Write(int colour, int count);
  Task<> TakeTurns();
  void Shade(SlotGame& board, bool isOn);
};

void Play(const std::string& sound);

}  // namespace Theme10023
