#pragma once
// The four flying saucers above the reels. Each shows how many wilds have been collected.

#include "engine/element.h"
#include "slot/board/slot_game.h"
#include "themes/theme10023/define.h"

namespace Theme10023 {

using Counts = std::array<int, Saucers::kColours>;

class Fleet : public AbstractMonoController {
 public:
  void Show(const Counts& counts);
  // Lets each landed wild fly into the saucer of the same colour. `after`: the new counts.
  Task<> Collect(SlotGame& board, Counts after);
  static constexpr float kCelebrationTime = 2.433F;  // duration of Celebrate, in seconds
  Task<> Celebrate(Saucers::Colour colour);          // animates the saucer that has won free games
  void Salute();                                     // all saucers play their animation
  void Await(bool isOn);                             // lights up the saucers in turn, while the last reel turns longer
  // Highlights the saucer of the current free games; none: all saucers.
  void Follow(std::optional<Saucers::Colour> colour);

  // Sends a saucer over the reels to drop a wild on each of these cells.
  // - voice: a sound at the start
  // - dropped: called for each wild
  // - done: called at the end, but not if `CallBack` has stopped the flight
  Task<> Bring(Saucers::Colour colour, std::vector<Cell> order, SlotGame& board, std::function<void(Cell)> dropped,
               std::function<void()> done, std::string voice);
  void CallBack();  // stops the flight, and puts the saucers back in their places
  bool IsAway() const { return isAway_; }
  // true if STOP may end the saucer's flight: from one second after the start
  bool MayBeCalled() const;

 private:
  Elements<Node> saucers{*this, "Saucer{}", Saucers::kColours}, glows{*this, "Glow{}", Saucers::kColours};
  Elements<Skeleton> bodies{*this, "Body{}", Saucers::kColours};
  Elements<Text> counts{*this, "Count{}", Saucers::kColours};
  Element<Node> flyer{*this, "Flyer"}, shade{*this, "Shade"}, trails{*this, "Trails"};
  Counts shown_{};
  std::optional<int> followed_;  // the colour of the current free games
  int flight_ = 0;               // number of the latest flight; a new number ends earlier flights
  bool isAway_ = false, isAwaiting_ = false;
  double leftAt_ = 0;

  void OnInit() override;
  void Write(int colour, int count);
  Task<> CycleTips();
  void Shade(SlotGame& board, bool isOn);
};

void Play(const std::string& sound);

}  // namespace Theme10023
