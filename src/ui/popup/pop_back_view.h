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

  bool IsAside() const { return isAside_; }  // true: the pop-up is invisible, while the player is where it has led to
  // True while the pop-up is closing or invisible. If this kind of pop-up is opened then, a new one is created.
  bool Leaving() const override { return isAside_ || SystemView::Leaving(); }

 protected:
  // Leads the player to `place`, and makes the pop-up invisible. When no panel covers the game any more, the pop-up
  // closes, and the series continues. If `place` doesn't open, the pop-up appears again, unless `place` is a machine.
  void NavigateTo(const std::function<void()>& place, bool isInLobby = true);
  void BeforeClose() override;

 private:
  void SetSeen(bool isSeen);
  Task<> CloseOnceHeIsBack(bool isInLobby);

  bool isAside_ = false;
};
