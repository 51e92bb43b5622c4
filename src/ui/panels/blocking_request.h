#pragma once
// Covers the screen with "Please wait", from the player's press until the reply arrives that opens the requested panel.
//
//   void RazovoSystem::GetRazovoInfo(int index) {
//     wait_.Begin();
//
// The cover also disappears when the request is refused, after a reconnect, and after a time-out.

#include <functional>

#include "engine/frame.h"
#include "framework/ui_panel.h"

class BlockingRequest {
 public:
  explicit BlockingRequest(Object& owner);

  void Begin();
  void End();

  std::function<void()> lost;  // called if the reply doesn't come

 private:
  void Lose();

  Object& owner_;
  Ref<UIPanel> sign_;
  TimerId late_;
};
