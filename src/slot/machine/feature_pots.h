#pragma once
// Three pots above the reels, into which certain symbols fly. The fuller a pot is, the more likely is its feature.

#include "engine/element.h"
#include "slot/board/slot_game.h"

class FeaturePots : public AbstractMonoController {
 public:
  static constexpr int kPots = 3, kFull = 2;
  using Levels = std::array<int, kPots>;

  std::function<int(int symbol)> potOf;  // the pot for a symbol; -1: none
  int full = kFull;                      // number of lamps on each pot, which show how full the pot is
  float flight = 0.8F;                   // seconds of a symbol's flight
  bool isThrown = true;                  // symbols fall into the pots from above; false: they come from below
  std::string sounds;                    // prefix of the sounds
  std::string rises;                     // sound when a pot becomes fuller; empty: silent
  // empty flightSound: silent
  std::string flightSound = "coin_fly", arrivalSound = "coin_collection";

  void Show(Levels levels);
  const Levels& Shown() const { return levels_; }
  Task<> Collect(SlotGame& board, int ofReel = -1);  // collects from the reel `ofReel`; -1: from all reels
  Task<> Rise(Levels levels);
  // Animates pots whose features were won.
  void Open(const std::vector<int>& pots);
  void Wake(const std::vector<int>& pots);      // like Open, but without the sound of the bell
  void Break(int pot, AssetRef<Sprite> guest);  // shows `guest` in place of the broken pot, until the next Show
  // shows only these pots, side by side; empty: all pots
  void Gather(const std::vector<int>& pots);
  void Act(int pot);  // plays the pot's animation once
  Node& At(int pot) { return *pots[pot]; }

 private:
  Elements<Node> pots{*this, "Pot{}", kPots};
  Element<Node> flights{*this, "Flights"};

  Skeleton& BodyOf(int pot);
  void Take(int pot);
  void Rest(int pot);  // shows how full a pot is

  Levels levels_{};
  std::vector<Vec2> places_;
  std::array<AssetRef<Sprite>, kPots> whole_;  // the pots' own pictures, while Break shows others
};
