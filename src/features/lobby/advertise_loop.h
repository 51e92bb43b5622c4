#pragma once

#include "engine/ui/scroll_view.h"

class Tween;

// An endless row of banners. It begins with a copy of the last banner, and ends with a copy of the first. When the row
// stops at a copy, it jumps to the real banner.
class BannerLoop : public Component {
 public:
  Ref<ScrollView> scrollRect;
  float autoChangeTime = 10;  // seconds until the next banner is shown
  bool isDragging = false;
  float timer = 0;  // seconds since the row last moved to another banner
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
  void Begin(float pageSize);  // counts the banners, and shows the first one
  int page_ = 0;               // the current page, or the page to which the row is moving

 private:
  std::function<void()> mCallBack;
  float Vec2::* axis_;
  float jumpTime_, pageSize_ = 0;
  Ref<Tween> moving_;

  void Turn(int step);
  void MoveTo(int page, float seconds);
  void EndDrag(const PointerEvent& event);
  void SkipCopies();
};

// A horizontal row, which moves to the next banner every few seconds.
class AdvertiseLoop : public BannerLoop {
 public:
  AdvertiseLoop() : BannerLoop(&Vec2::x, 0.2F) {}
  void Init() { Begin(node->Size().x); }
  int CurAdIndex() const { return page_; }  // number of the current banner, from 1 to `totalAds`
  void SetMoveLabelCallback(std::function<void(int)> call) { labelMoveCallback = std::move(call); }
  void OnFrame() override;

 private:
  std::function<void(int)> labelMoveCallback;
};

// A vertical row, which only moves when dragged.
class AdvertiseLoopY : public BannerLoop {
 public:
  AdvertiseLoopY() : BannerLoop(&Vec2::y, 0.3F) {}
  void Init(float adHeight = -1) { Begin(adHeight <= -1 ? node->Size().y : adHeight); }
  int GetTargetIndex() const { return page_; }
};
