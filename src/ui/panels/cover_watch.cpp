#include "ui/panels/cover_watch.h"

#include "api/machine_events.h"
#include "api/pop_scene.h"
#include "api/pop_ui.h"
#include "api/scene.h"
#include "ui/panels/open_panels.h"
#include "ui/popup/pop_scene_manager.h"

void CoverWatch::OnLateFrame() {
  const bool isCovered = IsCovered();
  if (std::exchange(wasCovered_, isCovered) == isCovered) return;
  GetArchitecture().SendEvent(SlotPauseEvent{.needPause = isCovered});
  const bool isAmidOthers =
      GetSystem<ISceneSystem>()->IsInGame() && !PopSceneManager::Instance().CheckPopSceneFinish(PopScene::SpinFinish);
  if (!isCovered && !isAmidOthers) GetSystem<IPopUISystem>()->PopSceneUI(PopScene::InLobbyBack);
}
