#pragma once
// Up to four boards that lions add to a free spin. Each board keeps the lions and spins its other reels.

#include "engine/element.h"
#include "engine/ui.h"
#include "slot/machine/machine_view.h"
#include "themes/theme10035/define.h"

namespace Theme10035 {

// Animates the lions on a reel in front of it, until the next spin. `first`: played once; empty: none. `idle`:
// repeated.
void AnimateLions(SlotGame& board, int reel, const std::string& first, const std::string& idle);

class FurtherBoards : public AbstractMonoController {
 public:
  struct Course {
    Grid staying;  // the lions on all boards at the start
    int lionReels = 0;
    std::vector<Grid> boards;  // final symbols of each board
  };
  Task<> Play(Course course);
  Task<> Leave();

 private:
  Elements<Node> frames{*this, "Frame{}", kMaxBoards};
  // `words`: texts that are hidden while further boards are shown.
  Element<Node> announced{*this, "MoreBoards"}, words{*this, "FreeWords"};
  Element<Text> textBoards{*this, "TextMoreBoards"};

  SlotGame& BoardAt(int number) const;
  void Fill(SlotGame& board, Grid cells) const;
  void Start(SlotGame& board, int lionReels) const;
  void AnimateLanded(SlotGame& board, int reel) const;
  Task<> Land(int number, const Course& course);
  void Light(SlotGame& board, int reel);  // lights this reel for its anticipation; -1: turns the light off

  int shown_ = 0;
  ReelLight* light_ = nullptr;
};

}  // namespace Theme10035
