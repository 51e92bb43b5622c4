#pragma once
// The three buckets beside the base game's reels, and what has been collected in free games.

#include "api/bases.h"
#include "engine/element.h"
#include "rules/theme10010/buckets.h"

namespace Theme10010 {

class BucketRow : public AbstractMonoController {
 public:
  using Progress = std::array<int, Buckets::kColours>;
  void Show(const Progress& progress);
  void Fill(int colour, int progress);  // a coin has fallen into it, and it soon looks so
  void Burst(int colour);
  Node& Of(int colour) { return *buckets[colour]; }

 private:
  Elements<Node> buckets{*this, "Bucket{}", Buckets::kColours}, ready{*this, "Ready{}", Buckets::kColours};
  Progress shown_{};

  void ShowOne(int colour, int progress);
  void ShowLook(int colour, int progress);
};

class FreeMeters : public AbstractMonoController {
 public:
  void Open(bool red, bool green);
  bool ShowBuffaloes(int count, bool isFirst);  // whether they have reached a new level
  void ShowBags(Buckets::Bags bags);
  Task<> ShowLevels();  // which symbols are buffaloes from now on; two may be reached at once

 private:
  static constexpr int kLevels = int(std::size(Buckets::kLevels));
  Element<Node> redAdd{*this, "redAdd"}, greenAdd{*this, "greenAdd"}, collectFull{*this, "collectFull"},
      levelUp{*this, "levelUp"};
  Element<Text> collectNum{*this, "collectNum"}, needText{*this, "needText"}, greenBagNum{*this, "greenBagNum"},
      goldBagNum{*this, "goldBagNum"};
  Element<Image> levelSprite{*this, "levelSprite"};
  Elements<Node> levelShow{*this, "levelShow{}", kLevels};

  void ShowLamps(int count);
  int level_ = 0, told_ = 0;
  Buckets::Bags bags_;
};

}  // namespace Theme10010
