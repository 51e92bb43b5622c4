#include "themes/theme10019/wolf.h"

#include "api/slot.h"
#include "engine/draw/named_pictures.h"
#include "engine/time.h"
#include "engine/tween.h"

namespace Theme10019 {

namespace {

constexpr float kRiseTime = 1.367F, kLookTime = 8.433F, kSinkTime = 1.2F;  // seconds
// The wolf's heights: above the wheels, and hidden behind the reels.
constexpr float kUpHeight = 356, kDownHeight = 10;
// The wolf's heights on the board with six rows: above the jackpots, and hidden behind them.
constexpr float kHighUpHeight = -108, kHighDownHeight = -214;

void DrawTail(Bitmap& into, float) {
  Pen pen(into, {84, 140});
  const Color edge = Rgb(0x2b3440);
  pen.Blob({{34, 138}, {14, 104}, {10, 62}, {30, 22}, {54, 6}, {58, 40}, {70, 76}, {60, 110}, {50, 138}})
      .Body({Rgb(0xc4ccd6), Rgb(0x7c8896)}, edge, 5);
  pen.Blob({{54, 6}, {30, 24}, {24, 44}, {38, 38}, {46, 48}, {57, 36}}).Body({Rgb(0xffffff), Rgb(0xe4e9ee)}, edge, 3);
}
constexpr NamedPicture kPictures[] = {{"wolf_tail", {84, 140}, DrawTail}};

}  // namespace

void AddWolfPictures() { AddPictures(kPictures); }

void Wolf::Idle() {
  if (step_ != Step::Stands && tail->node->ActiveSelf()) return;
  if (step_ == Step::Stands) MoveTo(kDownHeight, kSinkTime);
  tail->node->SetActive(true);
  ShowTail(true);
  step_ = Step::Hidden;
  clock_ = left_ = 0;
  isSecond_ = false;
}

void Wolf::Hide() {
  tail->node->SetActive(false);
  step_ = Step::Hidden;
  MoveTo(kDownHeight, kSinkTime / 3);
}

void Wolf::Stand() {
  tail->node->SetActive(false);
  if (step_ == Step::Stands) return;
  step_ = Step::Stands;
  MoveTo(kUpHeight, kRiseTime);
}

void Wolf::Sink() {
  step_ = Step::Hidden;
  MoveTo(kDownHeight, kSinkTime);
}

void Wolf::MoveTo(float y, float seconds) {
  Tweens::Kill(wolf.Get());
  AnchorMoveTo(*wolf, {wolf->anchoredPosition.x, y}, seconds)->SetTarget(*wolf);
  Tweens::Kill(highWolf.Get());
  AnchorMoveTo(*highWolf, {highWolf->anchoredPosition.x, y == kUpHeight ? kHighUpHeight : kHighDownHeight}, seconds)
      ->SetTarget(*highWolf);
  FadeTo(*highWolf, y == kUpHeight ? 1 : 0, seconds);
}

void Wolf::ShowTail(bool isShown) {
  Tweens::Kill(tail->node);
  tail->node->scale = isShown ? Vec3{1, 1, 1} : Vec3();
}

void Wolf::Rise() {
  ShowTail(false);
  step_ = Step::Rises;
  left_ = kRiseTime;
  MoveTo(kUpHeight, kRiseTime);
}

void Wolf::Await(float seconds) {
  if (step_ == Step::Hidden && tail->node->ActiveSelf()) {
    looks_ = std::max(seconds - kRiseTime, 0.F);
    Rise();
  } else if (step_ == Step::Rises) {
    looks_ = std::max(seconds - kRiseTime, 0.F);
  } else if (step_ == Step::Looks) {
    left_ = seconds;
  }
}

void Wolf::Landed() {
  if (step_ == Step::Rises) looks_ = 0;
  if (step_ == Step::Looks) left_ = 0;
}

// Wags the tail. Every second time, the wolf also looks over the wheels.
void Wolf::OnFrame() {
  constexpr float kWagInterval = 11;
  if (step_ == Step::Stands || !tail->node->ActiveSelf()) return;
  clock_ += float(Time::Delta());
  if (clock_ >= kWagInterval) {
    clock_ = 0;
    isSecond_ = !isSecond_;
    PunchScale(*tail->node, {0.15F, -0.1F, 0}, 1, 4);
    const auto slot = GetModel<ISlotGameModel>();
    if (isSecond_ && step_ == Step::Hidden && !slot->HasBonusGame && !slot->HasFreeGame) {
      looks_ = kLookTime;
      Rise();
    }
  }
  if (step_ != Step::Hidden && (left_ -= float(Time::Delta())) <= 0) Next();
}

void Wolf::Next() {
  if (step_ == Step::Rises) {
    step_ = Step::Looks;
    left_ = looks_;
  } else if (step_ == Step::Looks) {
    step_ = Step::Sinks;
    left_ = kSinkTime;
    MoveTo(kDownHeight, kSinkTime);
  } else {
    step_ = Step::Hidden;
    ShowTail(true);
  }
}

}  // namespace Theme10019
