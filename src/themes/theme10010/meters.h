#pragma once
// The three buckets beside the base game's reels, and the meters of the free games.

#include "api/base_classes.h"
#include "engine/element.h"
#include "rules/theme10010/buckets.h"

namespace Theme10010 {

class BucketRow : public AbstractMonoController {
 public:
  using Progress = std::array<int, Buckets::kColours>;
  void Show(const Progress& progress);
  // updates a bucket into which a coin has fallen
  void Fill(int colour, int progress);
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
  void Open(bool isRed, bool isGreen);
  bool ShowBuffaloes(int count, bool isFirst);  // returns true if the count reaches a new level
  void ShowBags(Buckets::Bags bags, bool hidesZero = false);
  // Shows which symbol turns into buffaloes at a new level.
  Task<> ShowLevels();

 private:
  static constexpr int kLevels = int(std::size(Buckets::kLevels));
  Element<Node> redAdd{*this, "redAdd"}, greenAdd{*this, "greenAdd"}, collectFull{*this, "collectFull"},
      levelUp{*this, "levelUp"};
  Element<Text> collectNum{*this, "collectNum"}, needText{*this, "needText"}, greenBagNum{*this, "greenBagNum"},
      goldBagNum{*this, "goldBagNum"};
  Element<Image> levelSprite{*this, "levelSprite"};
  Elements<Node> levelShow{*this, "levelShow{}", kLevels};

  void ShowLamps(int count);
  int level_ = 0, levelsShown_ = 0;
  Buckets::Bags bags_;
};

}  // namespace Theme10010
