#pragma once
// Covers the screen with "Please wait", from a press until the reply that opens the requested panel.
//
//   void RazovoSystem::GetRazovoInfo(int index) {
//     wait_.Begin();
//
// It also ends when the request is refused, after a reconnect, or after a time-out.

#include <functional>

#include "engine/frame.h"
#include "framework/ui_panel.h"

class BlockingRequest {
 public:
  explicit BlockingRequest(Object& owner);

  void Begin();
  void End();

  std::function<void()> lost;  // called if no reply comes

 private:
  void Lose();

  Object& owner_;
  Ref<UIPanel> sign_;
  TimerId late_;
};
