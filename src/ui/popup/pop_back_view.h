#pragma once

#include "ui/panels/system_view.h"

enum class PopScene;

// The base of pop-ups that take part in a series: when one closes, the next follows.
class PopBackView : public SystemView {
 public:
  PopScene popScene{};            // the series in which it was shown
  int SceneID = -1;               // the pop-up's key in that series
  bool mIsWaitNextFrame = false;  // true: the next pop-up follows a frame later

  bool IsAside() const { return isAside_; }  // true: hidden, while the player is at the place that the pop-up led to
  // so that opening this kind of pop-up creates a new one
  bool Leaving() const override { return isAside_ || SystemView::Leaving(); }

 protected:
  // Leads the player to `place`, and hides the pop-up. It closes when nothing covers the game any more; then the next
  // pop-up of the series follows. If the place doesn't open, the pop-up appears again, unless `place` is a machine.
  void NavigateTo(const std::function<void()>& place, bool isInLobby = true);
  void BeforeClose() override;

 private:
  void SetSeen(bool isSeen);
  Task<> CloseOnceHeIsBack(bool isInLobby);

  bool isAside_ = false;
};
