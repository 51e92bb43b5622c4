#pragma once
// "Please wait" over all that he sees, from a press until the answer that opens what he has asked for.
//
//   void RazovoSystem::GetRazovoInfo(int index) {
//     wait_.Begin();
//
// It goes when he is refused that, too, or when no answer can come any more.

#include <functional>

#include "engine/frame.h"
#include "framework/ui_panel.h"

class PleaseWait {
 public:
  explicit PleaseWait(Object& owner);

  void Begin();
  void End();

  std::function<void()> lost;  // when it ends without an answer

 private:
  void Lose();

  Object& owner_;
  Ref<UIPanel> sign_;
  TimerId late_;
};
