#include "ui/popup/pop_back_view.h"

#include "ui/delay_manager.h"
#include "ui/popup/pop_scene_manager.h"

void PopBackView::LeadTo(const std::function<void()>& place) {
  if (popScene != PopScene::None) PopSceneManager::Instance().ForceExitPop(popScene);
  CloseSelf();
  place();
}

// Switched off it would count as gone.
void PopBackView::StepAside() { node->GetOrAdd<CanvasGroup>()->Set(false); }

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
