#pragma once

#include "ui/panels/system_view.h"

enum class PopScene;

// The base of pop-ups that take part in a series: when one closes, the next follows.
class PopBackView : public SystemView {
 public:
  PopScene popScene{};            // the series in which it was shown
  int SceneID = -1;               // its key in that series
  bool mIsWaitNextFrame = false;  // true: the next pop-up follows a frame later

  bool IsAside() const { return isAside_; }  // unseen, while the player is at the place it led to
  bool Leaving() const override { return isAside_ || SystemView::Leaving(); }  // whoever opens its kind gets a new one

 protected:
  // The player goes where he is invited to, and this is unseen. It closes once nothing covers the game any more, and
  // the next one follows. When that place doesn't open, this is seen again, unless it is a machine.
  void NavigateTo(const std::function<void()>& place, bool isInLobby = true);
  void BeforeClose() override;

 private:
  void SetSeen(bool isSeen);
  Task<> CloseOnceHeIsBack(bool isInLobby);

  bool isAside_ = false;
};
