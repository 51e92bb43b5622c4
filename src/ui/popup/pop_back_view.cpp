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

// Hides the pop-up without switching it off, since an inactive pop-up counts as closed.
void PopBackView::SetSeen(bool isSeen) {
  Tweens::Kill(node);  // the button may be pressed while the pop-up is still opening
  canvasGroup->Set(isSeen);
  NeedStopSpin = isSeen;
  isAside_ = !isSeen;
}

// Waits until the player is back from the place that the pop-up led to. That place may first request data, and may lead
// to further panels.
Task<> PopBackView::CloseOnceHeIsBack(bool isInLobby) {
  constexpr int kUncoveredFrames = 3;  // frames without a covering panel, after which the player is back
  const double late = Time::RealNow() + kResponseTimeout;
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
