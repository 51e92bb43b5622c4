#pragma once
// Three pots above the reels. What lands there flies into them, and now and then one of them rises. The server says how
// far; the fuller a pot is, the sooner its feature comes.

#include "engine/element.h"
#include "slot/board/slot_game.h"

class FeaturePots : public AbstractMonoController {
 public:
  static constexpr int kPots = 3, kFull = 2;
  using Levels = std::array<int, kPots>;

  std::function<int(int symbol)> potOf;  // into which one it flies; -1: none
  int full = kFull;                      // so many lamps has each
  float flight = 0.8F;                   // seconds
  std::string sounds;                    // begins their names
  std::string rises;                     // is heard when one does, if it has a name
  std::string flies = "coin_fly", arrives = "coin_collection";

  void Show(Levels levels);
  const Levels& Shown() const { return levels_; }
  Task<> Collect(SlotGame& board, int ofReel = -1);  // until all have arrived; -1: of all reels
  Task<> Rise(Levels levels);
  // Their features were won. They stay as they are until those are over.
  void Open(const std::vector<int>& pots);
  void Wake(const std::vector<int>& pots);      // the same without a bell
  void Break(int pot, AssetRef<Sprite> guest);  // he stands there until all of them are shown anew
  void Gather(const std::vector<int>& pots);    // only these are there, side by side; none: all in their places
  void Act(int pot);                            // it does something, and goes on as it was
  Node& At(int pot) { return *pots[pot]; }

 private:
  Elements<Node> pots{*this, "Pot{}", kPots};
  Element<Node> flights{*this, "Flights"};

  Skeleton& BodyOf(int pot);
  void Take(int pot);
  void Rest(int pot);  // as its level is

  Levels levels_{};
  std::vector<Vec2> places_;
  std::array<AssetRef<Sprite>, kPots> whole_;  // of those that have broken
};
