#include "ui/panels/system_ui_listener.h"

#include "api/downloads.h"
#include "api/level.h"
#include "api/machines.h"
#include "api/pop_ui.h"
#include "api/scene.h"
#include "engine/log.h"
#include "framework/ui_root.h"
#include "ui/popup/pop_scene_manager.h"

namespace {
const Node& SystemRoot() { return *UIRoot::Instance().SystemUI; }
}  // namespace

void SystemUIListener::HandleChildNodeAdded() {
  if (const Ref<IXZSystem> downloads = GetSystem<IXZSystem>(); downloads->CanClearRecord()) downloads->ClearRecord();
  _lastCount = SystemRoot().ChildCount();
}

void SystemUIListener::HandleChildNodeRemoved() {
  const int count = SystemRoot().ChildCount(), before = std::exchange(_lastCount, count);
  if (GetSystem<ISceneSystem>()->IsInGame()) return LookInGame(count, before);
  if (count != 1) return;  // the lobby itself
  if (before > 1) GetSystem<IPopUISystem>()->PopSceneUI(PopScene::InLobbyBack);
  GetArchitecture().SendEvent(ChildChangeEvent{.childCount = count});
}

void SystemUIListener::LookInGame(int count, int before) {
  LogInfo("Sy数量" + std::to_string(count));
  if (count > 0) {
    const auto active = std::ranges::count_if(SystemRoot().Children(), &Node::Active);
    LogInfo("Sy第二次判断数量" + std::to_string(active));
    if (active > 0) return;
  } else {
    if (before > 0 && PopSceneManager::Instance().CheckPopSceneFinish(PopScene::SpinFinish))
      GetSystem<IPopUISystem>()->PopSceneUI(PopScene::InLobbyBack);
    GetArchitecture().SendEvent(ChildChangeEvent{.childCount = 0});
  }
  GetArchitecture().SendEvent(SlotPauseEvent{.needPause = false});
  GetArchitecture().SendEvent(SlotCanQuickStopEvent{.canQuickStop = true});
}
