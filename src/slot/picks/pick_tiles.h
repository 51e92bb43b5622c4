#pragma once
// Closed tiles, each with something under it, of which the player opens one or several. The server has settled what
// comes up, and in which order, whatever he taps. The screen calls them "Tile0" and so on; each has a "Closed", an
// "Open" and a "Glow", as the layout's part "pick_tile" does.
//
//   class Safes : public PickTiles {
//     void Draw(Node& open, int which) override;          // what came up as the which-th
//     Task<> Opened(Node& tile, int which) override;      // and what it does
//   };
//   co_await safes->Pick(int(prizes.size()), taps);
//   co_await safes->ShowOthers(missed);                   // as the numbers after those that were picked

#include "engine/element.h"
#include "slot/machine/kept_place.h"

class PickTiles : public AbstractMonoController {
 public:
  std::string tapSound;
  float deaf = 0;              // seconds until the first tap counts
  float opens = 0, rests = 0;  // from a tap until the tile's face is seen, and from there until the next tap counts
  float fades = 0;             // the closed face, from then on
  // A tap on another tile while one still opens: nothing, the next one to open, or it opens at once.
  enum class Meanwhile { Nothing, Next, AtOnce } meanwhile = Meanwhile::Nothing;
  float seen = 2;      // how long the others are shown
  float shimmers = 0;  // so often one that is closed catches the eye, while he thinks

  // Until so many are open. `taps` keeps which tiles they were: whoever comes back finds these open, and one that had
  // not done all it does opens by itself.
  Task<> Pick(int count, KeptPlace<std::vector<int>>& taps);
  // Under the tiles that stay closed; fainter, for a while.
  Task<> ShowOthers(int count);
  void Close();  // all of them; Pick does it itself

 protected:
  virtual void Draw(Node& open, int which) = 0;
  virtual Task<> Opened(Node& /*tile*/, int /*which*/) { co_return; }  // after the player has tapped it
  virtual void Seen() {}                                               // one more is open, or those from before
  virtual void Waits(bool /*forTap*/) {}

  std::vector<int> taps;  // the tiles that he has tapped, in that order
  int faces = 0;          // of these, those that are open
  Node& Tile(int tile) const { return *tiles_[std::size_t(tile)]->node; }
  std::vector<int> Closed() const;
  static void Fade(Node& tile);  // it counts no longer
  void FadeClosed() const;

 private:
  void Open(int tile, int which);
  Task<> Turn(int tile, int which);
  void Tap(int tile);
  void Shimmer();
  Task<int> Next();
  bool IsTaken(int tile) const { return std::ranges::count(taps, tile) != 0; }

  std::vector<Ref<Button>> tiles_;
  std::shared_ptr<Promised<int>> next_;  // while he is asked to tap
  std::vector<int> waiting_;             // tapped meanwhile
};
