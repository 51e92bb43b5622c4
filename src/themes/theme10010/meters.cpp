#include "themes/theme10010/meters.h"

#include "engine/frame.h"
#include "engine/resources.h"
#include "engine/tween.h"
#include "ui/delay_manager.h"

using namespace Buckets;

namespace Theme10010 {

namespace {

void Pop(Node& node) { PunchScale(node, {0.2F, 0.2F, 0}, 0.4F, 2); }

// Returns the number of a bucket's picture: 0 for an empty bucket, 3 for a full one.
int LookOf(int progress) {
  constexpr int kHalf = 4;
  return progress >= kFull ? 3 : progress >= kHalf ? 2 : progress > 0 ? 1 : 0;
}

}  // namespace

// ---- Buckets ----

void BucketRow::ShowLook(int colour, int progress) {
  constexpr int kLookCount = 3;
  for (int look = 1; look <= kLookCount; ++look)
    buckets[colour]->FindDeep("Fill" + std::to_string(look))->SetActive(look <= LookOf(progress));
}

void BucketRow::ShowOne(int colour, int progress) {
  shown_[std::size_t(colour)] = progress;
  ShowLook(colour, progress);
  ready[colour]->SetActive(progress >= kFull);
}

void BucketRow::Show(const Progress& progress) {
  for (int colour = 0; colour < kColours; ++colour) ShowOne(colour, progress[std::size_t(colour)]);
}

void BucketRow::Fill(int colour, int progress) {
  constexpr float kFillTime = 0.3F, kReadyDelay = 1.5F;
  if (std::exchange(shown_[std::size_t(colour)], progress) == progress) return;
  Pop(*buckets[colour]);
  // Runs `show` after some seconds, unless the bucket has changed by then.
  const auto later = [=, this](float seconds, std::function<void()> show) {
    After(*this, seconds, [=, this] {
      if (shown_[std::size_t(colour)] == progress) show();
    });
  };
  later(kFillTime, [=, this] { ShowLook(colour, progress); });
  if (progress >= kFull) later(kFillTime + kReadyDelay, [=, this] { ready[colour]->SetActive(true); });
}

void BucketRow::Burst(int colour) {
  constexpr float kShakeTime = 2.4F;
  ShowOne(colour, kFull);
  ShakePosition(*buckets[colour], kShakeTime, {9, 6, 0});
  PunchScale(*buckets[colour], {0.3F, 0.3F, 0}, kShakeTime, 4);
}

// ---- In free games ----

void FreeMeters::Open(bool isRed, bool isGreen) {
  redAdd->SetActive(isRed);
  greenAdd->SetActive(isGreen);
  levelUp->SetActive(false);
}

// Shows the number of collected gold buffaloes. Returns true if they reach a new level.
bool FreeMeters::ShowBuffaloes(int count, bool isFirst) {
  constexpr float kLampsDelay = 2.533F;
  const int level = LevelOf(count), before = std::exchange(level_, level);
  if (isFirst) levelsShown_ = level;
  if (!isFirst) Pop(*collectNum->node);
  collectNum->SetText(std::to_string(count));
  const bool isNew = !isFirst && level > before;
  if (isNew)
    After(*this, kLampsDelay, [this, count] { ShowLamps(count); });
  else
    ShowLamps(count);
  return isNew;
}

void FreeMeters::ShowLamps(int count) {
  const int level = LevelOf(count);
  for (int i = 0; i < kLevels; ++i) levelShow[i]->SetActive(i < level);
  collectFull->SetActive(level == kLevels);
  needText->node->SetActive(level < kLevels);
  if (level < kLevels) needText->SetText(std::to_string(Buckets::kLevels[level] - count) + " MORE");
}

void FreeMeters::ShowBags(Bags bags, bool hidesZero) {
  if (bags.green != bags_.green) Pop(*greenBagNum->node);
  if (bags.gold != bags_.gold) Pop(*goldBagNum->node);
  bags_ = bags;
  greenBagNum->SetText(std::to_string(bags.green));
  goldBagNum->SetText(std::to_string(bags.gold));
  greenBagNum->node->SetActive(!hidesZero || bags.green > 0);
  goldBagNum->node->SetActive(!hidesZero || bags.gold > 0);
}

Task<> FreeMeters::ShowLevels() {
  constexpr float kTotalTime = 2.933F;
  const float seen = kTotalTime / float(std::max(level_ - levelsShown_, 1));
  levelUp->SetActive(true);
  while (levelsShown_ < level_) {
    levelSprite->SetSprite(Resources::Load<Sprite>("theme10010/symbol_" + std::to_string(kBuffalo + ++levelsShown_)));
    Pop(*levelUp);
    co_await DelayManager::WaitTimeAsync(seen);
  }
  levelUp->SetActive(false);
}

}  // namespace Theme10010
