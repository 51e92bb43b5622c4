#pragma once
// A pick in which the player opens closed tiles. The server has already decided on the prizes and their order.
//
//   class Safes : public PickTiles {
//     void Draw(Node& open, int which) override;          // shows prize number `which`
//     Task<> Opened(Node& tile, int which) override;      // lets the prize act
//   };
//   co_await safes->Pick(int(prizes.size()), taps);
//   co_await safes->RevealRemaining(missed);                   // draws them with the next numbers

#include "engine/element.h"
#include "slot/machine/saved_progress.h"

class PickTiles : public AbstractMonoController {
 public:
  std::string tapSound;
  // Seconds until the first tap counts. `resumeDelay` is for a pick that goes on after re-entry.
  float inputDelay = 0, resumeDelay = 0;
  float opens = 0,
        pauseTime = 0;  // seconds from a tap until the tile is open, and from there until the next tap counts
  float fades = 0;      // seconds in which the closed face disappears
  // What a tap does while another tile opens: nothing, open its tile next, or at once.
  enum class Meanwhile { Nothing, Next, AtOnce } meanwhile = Meanwhile::Nothing;
  float seen = 2;  // seconds for which RevealRemaining shows its tiles
  // Seconds after which a closed tile shimmers, again and again until the player taps; 0: never.
  float shimmers = 0;

  // Lets the player open `count` tiles. `taps` saves the opened tiles for re-entry.
  Task<> Pick(int count, SavedProgress<std::vector<int>>& taps);
  // Shows faintly, for a while, what is under `count` of the closed tiles.
  Task<> RevealRemaining(int count);
  void Close();  // closes all tiles; Pick calls it

 protected:
  virtual void Draw(Node& open, int which) = 0;
  virtual Task<> Opened(Node& /*tile*/, int /*which*/) { co_return; }  // runs after a tapped tile has opened
  // Called for each tap, and when the tile has opened. After re-entry, called once for all earlier tiles.
  virtual void Tapped() {}
  virtual void Seen() {}
  virtual void Waits(bool /*forTap*/) {}

  std::vector<int> taps;  // the tapped tiles, in order; a tile opens a moment after its tap
  int faces = 0;          // number of tapped tiles that already show their face
  Node& Tile(int tile) const { return *tiles_[std::size_t(tile)]->node; }
  std::vector<int> Closed() const;
  static void Fade(Node& tile);  // makes a tile fainter, because it doesn't count any more
  void FadeClosed() const;

 private:
  void Open(int tile, int which);
  Task<> Turn(int tile, int which);
  void Tap(int tile);
  void Shimmer();
  Task<int> Next();
  bool IsTaken(int tile) const { return std::ranges::count(taps, tile) != 0; }

  std::vector<Ref<Button>> tiles_;
  std::shared_ptr<Promised<int>> next_;  // receives the next tap; none while no tap is expected
  std::vector<int> waiting_;             // tiles that were tapped while another one opened
};
