#include "slot/systems/machine_system.h"

#include "api/constants.h"
#include "api/effect3d.h"
#include "api/game_config.h"
#include "api/hunts.h"
#include "api/lobby_model.h"
#include "api/panels/game.h"
#include "api/pop_scene.h"
#include "api/pop_ui.h"
#include "api/quest.h"
#include "api/scene.h"
#include "api/sdk_system.h"
#include "api/slot.h"
#include "api/social.h"
#include "api/table.h"
#include "player/net/table_net.h"
#include "slot/systems/turn.h"
#include "ui/delay_manager.h"
#include "ui/panels/layer_manager.h"

void MachineSystem::Reset() { GetSystem<ISlotGameSystem>()->Reset(); }
E_FEATURE_GAME MachineSystem::LocalCurStatus() const { return GetSystem<ISlotGameSystem>()->LocalCurStatus(); }

int MachineSystem::GetCurLocalThemeId() const {
  const auto table = GetModel<ITableModel>()->GetTableInfo();
  return table ? IGameModel::TransLocalThemeId(table->gameType) : -1;
}

void MachineSystem::ReqLeaveTable(bool bForce) {
  if (bForce) GetModel<ITableModel>()->IsInTable(false);
  // Otherwise an automatic spin could begin while the player leaves the machine.
  GetModel<ISlotGameModel>()->IsAutoSpin(false);
  TableNet::Instance().ReqLeaveTable(true);
  GetSystem<ISDKSystem>()->ReqQHKey();
  GetSystem<IEffect3DSystem>()->UnLoadEffect();
  BackToLobby(false, {});
}

void MachineSystem::BackToLobby(bool openFeatureTheme, std::function<void()> callback) {
  // Ends a table-wide game first. Such a game stops game time, but loading needs game time.
  if (Define::C_Common::IsEnterSocial) GetSystem<ISocialSystem>()->ExitSocial();
  if (!openFeatureTheme) GetModel<IWorldHuntModel>()->CurBet = 0;
  const bool isInQuest = GetModel<IQuestModel>()->IsInQuest();
  ++GetModel<ILobbyModel>()->BackToLobbyTimes;
  UILoadingTableData loading{.sceneName = "LobbyScene", .type = LoadingType::TransToLobby};
  if (openFeatureTheme) {
    loading.type = LoadingType::HideAnim;
    loading.LoadFinishBack = std::move(callback);
  } else if (isInQuest) {
    loading.type = LoadingType::TransToLobbyDiy;
    loading.WaitStartTime = 1;
    loading.LoadStartBack = [this] { GetSystem<IQuestSystem>()->LeaveMachine(); };
    loading.LoadFinishBack = [this] { GetSystem<IQuestSystem>()->ArriveFromMachine(); };
  } else {
    loading.LoadFinishBack = [this] {
      DelayManager::WaitTime(1, [this] { GetSystem<IPopUISystem>()->PopSceneUI(PopScene::BackToLobby); });
    };
  }
  LayerManager::OpenPanel(Define::C_Layer::LayerID::UILoadingTable, std::move(loading));
}
