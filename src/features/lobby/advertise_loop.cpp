#include "features/lobby/advertise_loop.h"

#include "engine/frame.h"
#include "engine/tween.h"
#include "ui/panels/open_panels.h"

namespace {

constexpr float kTurnTime = 0.3F;
constexpr float kTolerance = 0.01F;  // allowed rounding error of the content's position, in units of the screen

}  // namespace

void BannerLoop::OnWake() {
  scrollRect = node->GetOrAdd<ScrollView>();
  scrollRect->onBeginDrag.Add(*this, [this](const PointerEvent&) {
    isDragging = true;
    if (moving_) moving_->Kill();  // the player drags the row now, so its own movement stops
  });
  scrollRect->onEndDrag.Add(*this, [this](const PointerEvent& event) { EndDrag(event); });
}

void BannerLoop::Begin(float pageSize) {
  scrollRect = node->GetOrAdd<ScrollView>();  // set here, too, because OnWake hasn't run yet if the lobby is hidden
  totalAds = scrollRect->content->ChildCount() - 2;
  pageSize_ = pageSize;
  if (totalAds > 1) JumpToAd(1, false);
}

void BannerLoop::JumpToAd(int index, bool animated) { MoveTo(index, animated ? jumpTime_ : 0); }

void BannerLoop::MoveTo(int page, float seconds) {
  page_ = page;
  Vec2 to;
  to.*axis_ = -float(page) * pageSize_;
  if (moving_) moving_->Kill();
  scrollRect->Stop();
  if (seconds > 0)
    moving_ = AnchorMoveTo(*scrollRect->content, to, seconds)->SetEase(Ease::Linear);
  else
    scrollRect->SetContentPosition(to);
}

// Moves by `step` pages from the content's current position, which isn't always a whole page: a swipe may have moved
// the content.
void BannerLoop::Turn(int step) {
  if (pageSize_ <= 0) return;
  const float at = -(scrollRect->ContentPosition().*axis_) / pageSize_, tolerance = kTolerance / pageSize_;
  const int from = int(step > 0 ? std::floor(at + tolerance) : std::ceil(at - tolerance));
  MoveTo(std::clamp(from + step, 0, totalAds + 1), kTurnTime);
}

void BannerLoop::EndDrag(const PointerEvent& event) {
  isDragging = false;
  timer = 0;
  if (totalAds > 1) Turn(event.pressPosition.*axis_ - event.position.*axis_ > 0 ? 1 : -1);
  if (mCallBack) mCallBack();
}

void BannerLoop::SkipCopies() {
  const float at = scrollRect->ContentPosition().*axis_, end = -pageSize_ * float(totalAds + 1);
  if (at > -kTolerance)
    JumpToAd(totalAds, false);
  else if (at < end + kTolerance)
    JumpToAd(1, false);
}

void BannerLoop::OnFrame() {
  if (totalAds > 1 && !isDragging) SkipCopies();
}

void AdvertiseLoop::OnFrame() {
  if (totalAds < 2) return;
  if (!isDragging) timer += Time::Delta();
  // Waits while a panel covers the lobby, so that the player doesn't miss a banner.
  if (IsCovered()) timer = 0;
  if (timer >= autoChangeTime) {
    ShowNextAd();
    timer = 0;
  }
  BannerLoop::OnFrame();
  if (labelMoveCallback) labelMoveCallback(page_);
}
