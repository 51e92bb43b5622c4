#pragma once
// What comes up three times under closed tiles is won; two alike glow already.

#include "slot/picks/pick_tiles.h"

class ThreeAlike : public PickTiles {
 public:
  std::function<int(int kind)> face;                          // which "Face" of an open tile shows it; else its own
  std::function<Task<>(int kind)> onOpened;                   // what it does at once, after the player has tapped it
  std::function<void(const std::vector<int>& kinds)> onSeen;  // all that have come up so far
  std::function<void()> onOver;                               // the last one has come up, and those that win shine
  float glows = 0;                                            // seconds from a face until two alike do
  float shines = 0, ends = 0.5F;  // from the last one until those that win do, and from there on
  int wild = -1;                  // this kind counts for all others
  std::vector<int> others;        // under the tiles that stay closed, in any order: shown at the end

  // Until the last one is open.
  Task<> Play(std::vector<int> kinds, KeptPlace<std::vector<int>>& kept);

 private:
  void Draw(Node& open, int which) override;
  Task<> Opened(Node& tile, int which) override;
  void Seen() override;
  void Mark(std::size_t count, bool isOver);  // the first `count` that have come up

  std::vector<int> kinds_;
};

// Three lamps for each of four jackpots, and a sign when one is missing or all are lit: the layout's part
// "match_marks".
class MatchMarks : public AbstractMonoController {
 public:
  void Show(const std::vector<int>& tiers, int wild = -1);  // from 0 on
  void Hide() { node->SetActive(false); }

 private:
  static constexpr int kTiers = 4, kEach = 3;
  Elements<Node> marks{*this, "Mark{}", kTiers* kEach}, near{*this, "MatchNear{}", kTiers},
      won{*this, "MatchWon{}", kTiers};
};
