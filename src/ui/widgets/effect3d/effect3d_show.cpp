#include "ui/widgets/effect3d/effect3d_show.h"

namespace {

constexpr float kPiecesPerSecond = 11;  // numbers that float upwards per second while the win is counted up

IThreeScoreMove* DisplayOn(const Ref<Node>& node) { return node ? node->Get<IThreeScoreMove>() : nullptr; }

int CountsOf(EnumEffect3DType type, std::span<const int> row) {
  if (type == EnumEffect3DType::JinChan) return 2 * int(std::ranges::count(row, 2));
  return int(std::ranges::count(row, 0));
}

}  // namespace

Effect3DShow::Effect3DShow(Object& owner, Stage stage, EnumEffect3DType type, int bet, std::int64_t totalScore)
    : owner_(owner), stage_(std::move(stage)), main_(Sequence(owner)), left_(totalScore) {
  const std::span<const int> row = Effect3DRow(type, bet);
  bursts_ = std::max(1, CountsOf(type, row));
  burst_ = totalScore / bursts_;
  for (const int index : row) {
    const Effect3DData& entry = Effect3DEntries(type)[std::size_t(index)];
    if (type == EnumEffect3DType::JuBaoPeng) Bowl(entry, index);
    if (type == EnumEffect3DType::JinChan) Toad(entry, index);
    if (type == EnumEffect3DType::JinLong) Dragon(entry, index);
    coinStart_ = entry.coinStartTime;
  }
}

// --- Steps ---

void Effect3DShow::Do(Tween& timeline, Step step) const {
  timeline.AppendCallback([score = stage_.score, step = std::move(step)] {
    if (IThreeScoreMove* const display = DisplayOn(score)) step(*display);
  });
}

// Returns the part of the win that is counted next. The last part also contains the remainder of the division.
std::int64_t Effect3DShow::NextBurst() {
  const std::int64_t amount = --bursts_ > 0 ? burst_ : left_;
  left_ -= amount;
  return amount;
}

void Effect3DShow::Count(Tween& timeline, float seconds) {
  Do(timeline, [amount = NextBurst(), seconds](IThreeScoreMove& score) {
    score.ControlFlyArea(true);
    score.AddScore(amount, 0, int(seconds * kPiecesPerSecond), seconds);
  });
}

void Effect3DShow::CountTimes(Tween& timeline) {
  Do(timeline, [times = ++times_](IThreeScoreMove& score) { score.ControlTimes(true, times); });
}

void Effect3DShow::Coins(Tween& timeline, int which, bool shown) {
  timeline.AppendCallback([spray = stage_.coins[which], shown] {
    if (spray) spray->SetActive(shown);
  });
}

void Effect3DShow::Play(const Effect3DData& entry) {
  if (++played_ == 2)
    main_->AppendCallback([score = stage_.score] {
      if (IThreeScoreMove* const display = DisplayOn(score)) display->ControlDi(true);
      if (score) score->SetActive(true);
    });
  main_->AppendCallback([play = stage_.play, entry] { play(entry); });
}

// --- The three shows. The win is counted during the pause after an effect. ---

void Effect3DShow::Bowl(const Effect3DData& entry, int index) {
  if (index != kScore) {
    main_->AppendCallback([play = stage_.play, entry] { play(entry); });
    main_->AppendInterval(entry.autoCloseTime);
    return;
  }
  Tween* const side = Sequence(owner_);
  side->AppendCallback([score = stage_.score] {
    if (score) score->SetActive(true);
  });
  Count(*side, entry.autoCloseTime);
  side->AppendInterval(entry.autoCloseTime + 1);
  Do(*side, [](IThreeScoreMove& score) { score.ControlFlyArea(false); });
  main_->Join(side);
}

void Effect3DShow::Toad(const Effect3DData& entry, int index) {
  if (index != kScore) {
    Play(entry);
    main_->AppendInterval(entry.autoCloseTime);
    return;
  }
  Tween* const side = Sequence(owner_);
  side->AppendInterval(1);
  CountTimes(*side);
  side->AppendInterval(0.5f);
  Count(*side, 2.2f);
  side->AppendInterval(2.7f);
  Do(*side, [](IThreeScoreMove& score) { score.ControlFlyArea(false); });
  side->AppendInterval(1);
  Count(*side, 2);
  side->AppendInterval(3);
  Do(*side, [](IThreeScoreMove& score) { score.ControlFlyArea(false); });
  main_->Join(side);
}

void Effect3DShow::Dragon(const Effect3DData& entry, int index) {
  constexpr int kMiddle = 0, kEnd = 1, kLastEntry = 5;
  if (index == kScore) {
    Tween* const side = Sequence(owner_);
    side->AppendInterval(coinStart_);
    Count(*side, entry.autoCloseTime);
    side->AppendInterval(entry.autoCloseTime + 1);
    Do(*side, [](IThreeScoreMove& score) { score.ControlFlyArea(false); });
    side->AppendInterval(1);
    Coins(*side, kMiddle, false);
    main_->Join(side);
    return;
  }
  Play(entry);
  if (index == kEntrance) {
    main_->AppendInterval(entry.autoCloseTime);
    return;
  }
  main_->AppendInterval(1);
  CountTimes(*main_);
  if (index == kPlay) {
    main_->AppendInterval(0.3f);
    Coins(*main_, kMiddle, true);
    main_->AppendInterval(1.5f);
    Coins(*main_, kMiddle, false);
    main_->AppendInterval(0.2f);
    Coins(*main_, kMiddle, true);
    main_->AppendInterval(1.5f);
  } else {
    main_->AppendInterval(entry.autoCloseTime - 3);
    Coins(*main_, index == kLastEntry ? kEnd : kMiddle, true);
    main_->AppendInterval(2);
  }
}
