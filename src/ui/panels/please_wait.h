#pragma once
// "Please wait" over all that he sees, from a press until the answer that opens what he has asked for.
//
//   void RazovoSystem::GetRazovoInfo(int index) {
//     wait_.Begin();
//
// A lost answer holds nobody for long.

#include <functional>

#include "engine/frame.h"
#include "framework/ui_panel.h"

class PleaseWait {
 public:
  explicit PleaseWait(Object& owner) : owner_(owner) {}

  void Begin();
  void End();

  std::function<void()> lost;  // when it ends without an answer

 private:
  Object& owner_;
  Ref<UIPanel> sign_;
  TimerId late_;
};
