#include "app/scene/scene_system.h"

#include "api/bets.h"
#include "api/constants.h"
#include "api/effect3d.h"
#include "api/free_games.h"
#include "api/game_config.h"
#include "api/goods.h"
#include "api/hunts.h"
#include "api/jackpots.h"
#include "api/lifecycle.h"
#include "api/lobby.h"
#include "api/lobby_areas.h"
#include "api/machine.h"
#include "api/mission.h"
#include "api/panels/game.h"
#include "api/plat_net.h"
#include "api/pop_scene.h"
#include "api/pop_ui.h"
#include "api/profile_model.h"
#include "api/quest.h"
#include "api/scene.h"
#include "api/sdk_system.h"
#include "api/server_clock.h"
#include "api/slot.h"
#include "api/social.h"
#include "api/sound.h"
#include "api/spin_finish.h"
#include "api/storage_keys.h"
#include "api/tables_model.h"
#include "engine/frame.h"
#include "engine/log.h"
#include "engine/time.h"
#include "framework/kit_adapters.h"
#include "framework/res_kit.h"
#include "framework/ui_kit.h"
#include "player/net/enter_table_command.h"
#include "player/net/table_net.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/props.msg.h"
#include "protocol/PlatData/scenes.msg.h"
#include "ui/delay_manager.h"
#include "ui/panels/layer_manager.h"
#include "ui/popup/pop_scene_manager.h"
#include "ui/release_manager.h"

using namespace Define;
namespace LayerID = Define::C_Layer::LayerID;

namespace {

constexpr std::string_view kLogin = "LoginScene", kLobby = "LobbyScene";
// Panels that stay open when the scene changes.
const LayerManager::PanelNames ignoreCloseUI = {"UILoadingTable", "UILogin", "UITestPanel"};

void ClearEffects() {
  for (const UILevel level : {UILevel::EffectUIDown, UILevel::EffectUIUp}) {
    const auto effects = UIKit::Root().GetTransform(level)->Children();
    for (Node* effect : std::vector<Node*>(effects.begin(), effects.end())) effect->Destroy();
  }
}

}  // namespace

bool SceneSystem::IsInGame() const { return !CurSceneName.empty() && CurSceneName != kLogin && CurSceneName != kLobby; }

void SceneSystem::LoadScene(const std::string& assetName) {
  CurSceneName = assetName;
  mResLoader->LoadSceneSync(ResSearchKeys(assetName));
}

void SceneSystem::AddTargetsToExclude(const TweenKey& idOrTarget) {
  if (std::ranges::count(idsOrTargetsToExclude, idOrTarget) == 0) idsOrTargetsToExclude.push_back(idOrTarget);
}

// Closes the loading screen of a machine or the lobby, because the player is logging out.
void SceneSystem::AbandonMachine() {
  LayerManager::HidePanel("UILoadingTable");
  GetSystem<ISoundSystem>()->SetForbidAllSound(false);
}

void SceneSystem::LoadSceneAsync(const std::string& assetName, Loading callLoading, Call callStart, Call callFinish,
                                 float waitStartTime) {
  if (assetName == kLogin) {
    GetModel<IMissionModel>()->Reset();
    AbandonMachine();
  } else if (isLeaving_) {
    return LogInfo(assetName + " is not loaded: the player logs out");
  }
  isLeaving_ = assetName == kLogin;
  CurSceneName = assetName;
  // The scene must change even if one of these steps throws.
  const auto end = [](const Call& step) { Guarded("the end of a scene", step); };
  end([] { DelayManager::CancelWaitAsync(); });
  end([] { PopSceneManager::Instance().ForceExitAllPop(); });
  end([this] { Tweens::KillAll(idsOrTargetsToExclude); });
  const Ref<ISoundSystem> sound = GetSystem<ISoundSystem>();
  sound->StopAllSound();
  sound->StopMusic();
  AudioKitWithResKitInit::UnloadAll();
  if (callStart) end(callStart);
  const auto load = [=, this] {
    Guarded("the player's frame", [this] { CheckHeadFrame(); });
    const auto loaded = [=, this] {
      SceneLoaded(assetName);
      DelayManager::WaitNextFrame([callFinish] {
        ReleaseManager::Instance().LoadPrefab("ChangeGlobalSetting");
        if (callFinish) callFinish();
      });
    };
    mResLoader->LoadSceneAsync(ResSearchKeys(assetName), SceneMode::Single,
                               [=](const std::shared_ptr<SceneLoad>& load) {
                                 if (callLoading) callLoading(load);
                                 load->OnDone(loaded);
                               });
  };
  // Without a delay, loads at once. A timer could be lost, because the end of a machine stops all timers.
  if (waitStartTime > 0)
    DelayManager::WaitTime(waitStartTime, load);
  else
    load();
}

void SceneSystem::SceneLoaded(const std::string& assetName) {
  LogInfo(assetName + " loaded");
  CurSceneName = assetName;
  if (assetName == kLogin) {
    isLeaving_ = false;
    // Closes the loading screen, which may have opened because the player has pressed BACK.
    AbandonMachine();
  }
  LayerManager::CloseAllPanelByIgnore(ignoreCloseUI);
  if (assetName != kLogin) LayerManager::CloseAllPanel({"UILogin"});
  ClearEffects();
  GetSystem<IEffect3DSystem>()->SetVisible(false);
}

void SceneSystem::PreLoadSceneAsync(const std::string& assetName, SceneMode loadSceneMode, Loading call) {
  CurSceneName = assetName;
  mResLoader->LoadSceneAsync(ResSearchKeys(assetName), loadSceneMode,
                             [=, this](const std::shared_ptr<SceneLoad>& load) {
                               load->allowActivation = false;
                               load->OnDone([=, this] {
                                 LogInfo(assetName + " loaded");
                                 CurSceneName = assetName;
                                 LayerManager::CloseAllPanel({"UILoading"});
                                 LayerManager::CloseAllPanel(UILevel::System);
                                 ClearEffects();
                                 LayerManager::HidePanel("UILoading");
                               });
                               if (call) call(load);
                             });
}

void SceneSystem::CheckHeadFrame() {
  constexpr int kFirstTimed = 40001, kForEver = -1;
  const Ref<IProfileModel> profile = GetModel<IProfileModel>();
  const int frame = profile->HeadFrame();
  if (frame < kFirstTimed) return;
  const auto prop = GetModel<IGoodsModel>()->GetExpireProp(frame, 0);
  if (prop && (prop->expireTime == kForEver || *prop->expireTime > GetSystem<IServerClock>()->GetServerTime())) return;
  profile->HeadFrame(C_Common::DftHeadFrameIdx);
  GetNet<IPlatNet>()->ReqChoosePropUses(C_Common::PropUsesType::Frame, std::to_string(C_Common::DftHeadFrameIdx));
}

// --- Machines ---

void SceneSystem::ResetThemeData() {
  GetSystem<IBetSystem>()->Reset();
  GetSystem<IFreeGameSystem>()->Reset();
  GetSystem<IJackPotSystem>()->Reset();
  GetSystem<IMachineSystem>()->Reset();
  GetSystem<ISpinFinishSystem>()->Reset();
  GetModel<IFreeGameModel>()->Reset();
  // Ends unfinished respins, which would otherwise continue in the next machine.
  const Ref<IReSpinGameSystem> respins = GetSystem<IReSpinGameSystem>();
  respins->UpdateFreeTimes(false);
  respins->SetEpicSpin(false);
  GetModel<ISlotGameModel>()->Reset();
  GetModel<ISocialModel>()->Reset();
  Lifecycle::Announce(LifecycleEvent::Machine);
}

Task<> SceneSystem::LoadThemeAB(std::string, Call onDownloadComplete) {
  if (onDownloadComplete) onDownloadComplete();
  LogInfo("LoadThemeAB:555");
  co_await NextFrame();
}

// True if a machine's loading screen is open, because the player has already pressed a machine.
static bool IsOnTheWayToMachine() {
  if (!LayerManager::IsShown("UILoadingTable")) return false;
  const auto data = LayerManager::FindPanel("UILoadingTable")->Info()->UIData.As<UILoadingTableData>();
  return data && (data->type == LoadingType::TransToMachine || data->type == LoadingType::TransToFeatureMachine);
}

bool SceneSystem::LoadTheme(const TableInfo& tableInfo, int minPosBet, C_UILobby::LobbyEntryAreaEnum area) {
  constexpr int kFromLobby = -1;
  if (isLeaving_ || IsOnTheWayToMachine()) return false;
  const int theme = IGameModel::TransLocalThemeId(tableInfo.gameType);
  const std::string scene = "Theme" + std::to_string(theme);
  const AssetData* const asset = AssetBundleSettings::GetAssetData(ResSearchKeys(scene));
  if (!asset || asset->mAssetType != ResLoadType::ABScene) {
    LogError("The server offers a machine that is not there: " + scene);
    GetSystem<ISDKSystem>()->ShowToast("Coming soon");
    return false;
  }
  ResetThemeData();
  if (minPosBet == kFromLobby) minPosBet = GetSystem<ILobbySystem>()->GetMinPosBet(tableInfo.gameType);
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  slot->MinPosBet = minPosBet;
  slot->ThemeArea = area;
  GetSystem<IScreenSystem>()->SetScreenOrientation(true);
  LogInfo("Scene " + scene + " is loaded start");
  GetSystem<ISoundSystem>()->StopMusic();
  PopSceneManager::Instance().ForceExitAllPop();
  InFeatureTheme = std::ranges::count(C_Common::FeatureThemeLst, theme) > 0;
  LayerManager::OpenPanel(
      LayerID::UILoadingTable,
      UILoadingTableData{.sceneName = scene,
                         .sceneID = theme,
                         .type = InFeatureTheme ? LoadingType::TransToFeatureMachine : LoadingType::TransToMachine});
  return true;
}

void SceneSystem::EnterFeature(int playID) {
  GetModel<IWorldHuntModel>()->InWorldHunt(true);
  const bool fromLobby = openState <= OpenFeatureSate::Lobby;
  using enum C_UILobby::LobbyEntryAreaEnum;
  GetArchitecture().SendCommand<EnterTableCommand>(EnterTable{.playID = playID,
                                                              .minPosBet = 1,
                                                              .area = fromLobby ? High_New : Normal,
                                                              .lounge = GetModel<ISlotGameModel>()->Lounge});
}

void SceneSystem::OpenFeatureTheme(int themeId) {
  if (!IsInGame()) {
    openState = CurSceneName == kLobby ? OpenFeatureSate::Lobby : OpenFeatureSate::Login;
    return EnterFeature(C_Common::FeaturePlayIDLst[0]);
  }
  openState = GetModel<IQuestModel>()->IsInQuest() ? OpenFeatureSate::Journey : OpenFeatureSate::Theme;
  TableNet::Instance().ReqLeaveTable(true);
  GetSystem<IMachineSystem>()->BackToLobby(true, [this, themeId] {
    const auto play = GetModel<ITablesModel>()->GetPlayCfg(themeId);
    if (!play || play->sceneInfo.empty())
      return LogError("OpenFeatureTheme: no machine is configured for " + std::to_string(themeId));
    EnterFeature(play->sceneInfo.front()->sceneID);
  });
}

void SceneSystem::BackToLastScene() {
  TableNet::Instance().ReqLeaveTable(true);
  GetSystem<IMachineSystem>()->BackToLobby(true, [this] {
    // The player came from the login, so the lobby hasn't shown its first pop-ups yet.
    if (openState == OpenFeatureSate::Login)
      DelayManager::WaitTime(1, [this] { GetSystem<IPopUISystem>()->PopSceneUI(PopScene::Login); });
    if (openState <= OpenFeatureSate::Lobby) return;
    const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
    // Returns to the machine in which the player was before entering a feature's own machine.
    GetArchitecture().SendCommand<EnterTableCommand>(
        EnterTable{.playID = slot->SceneID, .area = slot->Area, .lounge = slot->Lounge});
  });
}
