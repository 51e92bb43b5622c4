#pragma once

#include "ui/panels/system_view.h"

enum class PopScene;

// The base class of pop-ups that are shown one after the other, in a series (pop_scene_manager.h). When one closes, the
// next one opens.
class PopBackView : public SystemView {
 public:
  PopScene popScene{};            // the series that has opened this pop-up
  int SceneID = -1;               // the pop-up's number in that series (PopUp::key)
  bool mIsWaitNextFrame = false;  // true: the next pop-up opens one frame after this one has closed

  // true: the pop-up is invisible, because the player is on another page, to which the pop-up has led
  bool IsAside() const { return isAside_; }
  // True while the pop-up is closing or invisible. If this kind of pop-up is opened then, a new one is created.
  bool Leaving() const override { return isAside_ || SystemView::Leaving(); }

 protected:
  // Calls `place`, which leads the player to another page or into a machine, and makes this pop-up invisible. When the
  // player has returned, this pop-up closes, and the next one of its series opens. `isInLobby`: true: `place` opens a
  // page in the lobby. If that page doesn't open, this pop-up appears again.
  void NavigateTo(const std::function<void()>& place, bool isInLobby = true);
  void BeforeClose() override;

 private:
  void SetSeen(bool isSeen);
  Task<> CloseOnceHeIsBack(bool isInLobby);

  bool isAside_ = false;
};
