#pragma once

#include "engine/ui/scroll_view.h"

class Tween;

// On a scroll view: an endless row of banners, one a page. The content holds a copy of the last banner, the banners,
// and a copy of the first one. Whoever comes to rest on a copy is moved to what it shows, which nobody sees.
class BannerLoop : public Component {
 public:
  Ref<ScrollView> scrollRect;
  float autoChangeTime = 10;  // seconds
  bool isDragging = false;
  float timer = 0;  // since the last page came by itself, or by a swipe
  int totalAds = 0;

  void JumpToAd(int index, bool animated);
  void ShowNextAd() { Turn(1); }
  void ShowPreviousAd() { Turn(-1); }
  void RestartAutoChangeTimer() { timer = 0; }
  void SetEndDragCallBack(std::function<void()> call) { mCallBack = std::move(call); }

  void OnWake() override;
  void OnFrame() override;

 protected:
  BannerLoop(float Vec2::* axis, float jumpTime) : axis_(axis), jumpTime_(jumpTime) {}
  void Begin(float pageSize);  // counts the banners and shows the first
  int page_ = 0;               // shown or being moved to

 private:
  std::function<void()> mCallBack;
  float Vec2::* axis_;
  float jumpTime_, pageSize_ = 0;
  Ref<Tween> moving_;

  void Turn(int step);
  void MoveTo(int page, float seconds);
  void EndDrag(const PointerEvent& event);
  void LeaveCopies();
};

// From left to right. Every few seconds the next banner comes by itself.
class AdvertiseLoop : public BannerLoop {
 public:
  AdvertiseLoop() : BannerLoop(&Vec2::x, 0.2F) {}
  void Init() { Begin(node->Size().x); }
  int CurAdIndex() const { return page_; }  // the banners are 1 to `totalAds`
  void SetMoveLabelCallback(std::function<void(int)> call) { labelMoveCallback = std::move(call); }
  void OnFrame() override;

 private:
  std::function<void(int)> labelMoveCallback;
};

// From the bottom up, and only by hand.
class AdvertiseLoopY : public BannerLoop {
 public:
  AdvertiseLoopY() : BannerLoop(&Vec2::y, 0.3F) {}
  void Init(float adHeight = -1) { Begin(adHeight <= -1 ? node->Size().y : adHeight); }
  int GetTargetIndex() const { return page_; }
};
