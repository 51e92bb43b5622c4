#pragma once
// A pick in which three equal pictures win. Two equal pictures already glow.

#include "slot/picks/pick_tiles.h"

class MatchThree : public PickTiles {
 public:
  std::function<int(int kind)> face;         // number of the "Face" node for a kind; default: the kind itself
  std::function<Task<>(int kind)> onOpened;  // runs after the player has opened a tile
  // Called with all kinds that have come up so far: for each tap, and when the tile has opened.
  std::function<void(const std::vector<int>& kinds)> onTapped, onSeen;
  std::function<void()> onOver;  // called at the end, when the winning tiles shine
  float glows = 0;               // seconds from opening a tile until two equal pictures glow
  // Seconds from the last tile until the winning tiles shine, and from there until the pick ends.
  float shines = 0, ends = 0.5F;
  int wild = -1;            // a kind that counts for all others; -1: none
  std::vector<int> others;  // kinds under the closed tiles, shown at the end in any order

  // Lets the player open tiles until all `kinds` are shown.
  Task<> Play(std::vector<int> kinds, SavedProgress<std::vector<int>>& kept);

 private:
  void Draw(Node& open, int which) override;
  Task<> Opened(Node& tile, int which) override;
  void Tapped() override;
  void Seen() override;
  void Mark(std::size_t count, bool isOver);  // lets equal pictures among the first `count` opened tiles glow

  std::vector<int> kinds_;
};

// Three lamps for each of four jackpots, and a sign when two or all three are lit. The layout's part is "match_marks".
class MatchMarks : public AbstractMonoController {
 public:
  // `tiers`: numbers of the jackpots that have come up. `wild`: a number that counts for every jackpot; -1: none.
  // If `showsWin` is false, three lit lamps have no sign yet.
  void Show(const std::vector<int>& tiers, int wild = -1, bool showsWin = true);
  void Hide() { node->SetActive(false); }

 private:
  static constexpr int kTiers = 4, kMarksPerTier = 3;
  Elements<Node> marks{*this, "Mark{}", kTiers* kMarksPerTier}, near{*this, "MatchNear{}", kTiers},
      won{*this, "MatchWon{}", kTiers};
};
