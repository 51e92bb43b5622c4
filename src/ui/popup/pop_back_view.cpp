#include "ui/popup/pop_back_view.h"

#include "api/answers.h"
#include "api/pop_scene.h"
#include "engine/time.h"
#include "ui/delay_manager.h"
#include "ui/panels/open_panels.h"
#include "ui/popup/pop_scene_manager.h"

void PopBackView::NavigateTo(const std::function<void()>& place, bool isInLobby) {
  SetSeen(false);
  place();
  StartRoutine(CloseOnceHeIsBack(isInLobby));
}

// Hides or shows the pop-up by its opacity, because an inactive pop-up counts as closed.
void PopBackView::SetSeen(bool isSeen) {
  Tweens::Kill(node);  // ends the opening animation
  canvasGroup->Set(isSeen);
  NeedStopSpin = isSeen;
  isAside_ = !isSeen;
}

// Closes the pop-up when the player has returned from the page that the pop-up has opened.
Task<> PopBackView::CloseOnceHeIsBack(bool isInLobby) {
  // The player counts as returned after this number of frames without an open panel.
  constexpr int kUncoveredFrames = 3;
  // In a machine, SPIN is off until this pop-up is closed. So a page that doesn't open may hold it only for seconds.
  constexpr double kTimeoutInMachine = 4;
  const double late = Time::RealNow() + (isInLobby ? kResponseTimeout : kTimeoutInMachine);
  co_await Until([late] { return IsCovered() || Time::RealNow() > late; });
  if (!IsCovered() && isInLobby) co_return SetSeen(true);
  for (int free = 0; free < kUncoveredFrames; co_await NextFrame()) free = IsCovered() ? 0 : free + 1;
  CloseSelf();
}

void PopBackView::BeforeClose() {
  SystemView::BeforeClose();
  const PopScene series = std::exchange(popScene, PopScene::None);
  if (series == PopScene::None) return;
  const auto goOn = [series] {
    PopSceneManager& all = PopSceneManager::Instance();
    if (!all.CheckPopSceneFinish(series)) all.PopSceneUI(series, false);
  };
  if (mIsWaitNextFrame)
    DelayManager::WaitNextFrame(goOn);
  else
    goOn();
}
