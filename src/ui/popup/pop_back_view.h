#pragma once

#include "ui/panels/system_view.h"

enum class PopScene;

// The base class of pop-ups that open one after the other (pop_scene_manager.h).
class PopBackView : public SystemView {
 public:
  PopScene popScene{};            // the series that has opened this pop-up
  int SceneID = -1;               // the pop-up's number in that series (PopUp::key)
  bool mIsWaitNextFrame = false;  // true: the next pop-up opens one frame later

  // True if this pop-up is hidden because the player is on a page that it has opened.
  bool IsAside() const { return isAside_; }
  // True while the pop-up is closing or invisible.
  bool Leaving() const override { return isAside_ || SystemView::Leaving(); }

 protected:
  // Calls `place`, which opens another page or a machine. Closes this pop-up when the player has returned.
  // - isInLobby: whether `place` opens a page in the lobby
  void NavigateTo(const std::function<void()>& place, bool isInLobby = true);
  void BeforeClose() override;

 private:
  void SetSeen(bool isSeen);
  Task<> CloseOnceHeIsBack(bool isInLobby);

  bool isAside_ = false;
};
