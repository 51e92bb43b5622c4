// The lobby's screen: its parts, the requests that it sends when it opens, and how it reconnects.

#include <filesystem>

#include "api/connection.h"
#include "api/level.h"
#include "api/lobby_events.h"
#include "api/login.h"
#include "api/net_cut.h"
#include "api/plat.h"
#include "api/quest.h"
#include "api/remote_config.h"
#include "api/report.h"
#include "api/sdk_system.h"
#include "api/server_clock.h"
#include "api/sign_in.h"
#include "api/sound.h"
#include "api/util.h"
#include "app/login/reconnect_series.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/panel_classes.h"
#include "ui/panels/system_view.h"

#include "api/activities.h"
#include "api/constants.h"
#include "api/lobby_changes.h"
#include "api/panels/game.h"
#include "api/plat_net.h"
#include "api/plat_system.h"
#include "engine/frame.h"
#include "engine/log.h"
#include "engine/preferences.h"
#include "features/lobby/lobby_skins.h"
#include "features/lobby/messages.h"
#include "features/lobby/profile/profile_events.h"
#include "features/lobby/ui_lobby_bottom.h"
#include "features/lobby/ui_lobby_game_content.h"
#include "features/lobby/ui_lobby_top.h"
#include "framework/ui_kit.h"
#include "protocol/PlatData/challenge.msg.h"
#include "protocol/PlatData/players.msg.h"
#include "protocol/PlatData/promotions.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "sdk/modules/gfw_login.h"
#include "sdk/net/net_work.h"
#include "startup/sdk/game_sdk.h"
#include "ui/popup/unseen_rewards.h"

using Define::C_Common::RankType;
namespace LayerID = Define::C_Layer::LayerID;
namespace UserAction = Define::C_Report::UserAction;

namespace {

constexpr std::int64_t kMaxReconnectTime = 60;  // seconds after which a page says that there is no connection

}  // namespace

class UILobby : public SystemView {
  Element<Node> Bg{*this, "Bg"}, content{*this, "content"}, top{*this, "top"}, bottom{*this, "bottom"};

  ReconnectSeries reconnect_;

  void OnInit() override {
    UpdateBg();
    GetSystem<ISoundSystem>()->PlayHallBgMusic(false);
    UIKit::ClosePanel("UILogin");
    CheckFB();
    GetSystem<ISignedSystem>()->CheckSigned();
    GetSystem<ILoginSystem>()->NetworkRequest();
    GetSystem<ILoginSystem>()->CheckLoginPopFirstPay();
  }

  void OnOpen() override {
    StartRoutine(InitUI());
    StartRoutine(MakeSureOfConnection());
    const bool isNew = GetSystem<ISDKSystem>()->IsNewUser();
    GetSystem<IReportSystem>()->ReportUserAction(isNew ? UserAction::BackLobbyScene : UserAction::EnterLobbyScene);
  }

  void OnListenEvent() override {
    Listen<RspGetUserStatsInfoEvent>(
        [this](const RspGetUserStatsInfoEvent&) { GetSystem<ISignedSystem>()->CheckLoginTimeAndRefershData(); });
    Listen<ControlLobbyEvent>([this](const ControlLobbyEvent& event) {
      for (Node* part : {content.Get(), top.Get(), bottom.Get()}) part->SetActive(event.isShow);
    });
    Listen<CLevelActiveEnterRefresh>([this](const CLevelActiveEnterRefresh&) { UpdateBg(); });
    Listen<ChooseThemeRealEvent>([this](const ChooseThemeRealEvent&) { UpdateBg(); });
    Listen<ShowHalloweenChangeEvent>([this](const ShowHalloweenChangeEvent&) { UpdateBg(); });
    Listen<CLevelAward>([this](const CLevelAward& event) { TakeTeamMatch(*event.msg); });
    ListenToConnection();
  }

  // --- Parts of the screen ---
  void UpdateBg() {
    struct Look {
      std::string_view name, bundle;
    };
    const auto look = [this]() -> Look {
      switch (EnumSpecialActive(GetSystem<IPlatSystem>()->GetHallSpecialActive())) {
        case EnumSpecialActive::Chris:
          return {"UIChrisBgEffect", "modules_chris_prefabs"};
        case EnumSpecialActive::ChunJie:
          return {"UIChunJieBgEffect", "modules_chunjie_prefabs"};
        case EnumSpecialActive::Halloween:
          return {"UIHalloweenBgEffect", "modules_halloweenlocal_prefabs"};
        default:
          return {"UILobbyBgEffect", "modules_lobby_prefabs"};
      }
    }();
    GetSystem<ISoundSystem>()->PlayHallBgMusic(true);
    if (const Node* shown = Bg->Child(0); shown && shown->name == look.name) return;
    const std::vector<Node*> old(Bg->Children().begin(), Bg->Children().end());
    for (Node* const child : old) child->Destroy();
    const Ref<Node> made = mResLoader->Instantiate(look.name, Bg.Get(), look.bundle);
    if (!made) return;
    made->name = look.name;
    ChangeWithLounge(*made);
  }

  Task<> InitUI() {
    co_await NextFrame();
    mResLoader->Instantiate<UILobbyGameContent>("UILobbyGameContent", content.Get());
    if (GetModel<IQHModel>()->GetHallButtonModuleCfg().bShowBottom)
      mResLoader->Instantiate<UILobbyBottom>("UILobbyBottom", bottom.Get());
    mResLoader->Instantiate<UILobbyTop>("UILobbyTop", top.Get());
    if (GetModel<IQuestModel>()->OpenGuidedQuest()) GetSystem<IQuestSystem>()->OpenQuestChapter();
    FetchLoginPicture();
    if (GetSystem<ISignedSystem>()->IsFirstLoginToday(false)) Preferences::SetText("ShopNewPlayerTip", "");
    CollectRewards();
  }

  // Downloads a picture for the next login screen. If the server names no picture, the login screen keeps the last one.
  void FetchLoginPicture() {
    constexpr auto kAddress = "LoginExImg", kFile = "LoginExImgLocalPath";
    const std::string url = GetModel<IQHModel>()->GetLoginExImg();
    if (url.empty()) return;
    const std::string file = GetSystem<IUtilSystem>()->GetLocalFilePath(url, true);
    if (url == Preferences::GetText(kAddress) && std::filesystem::exists(file)) return;
    GetSystem<IUtilSystem>()->DownloadAndSaveSpriteAsync(url, file).Detach();
    Preferences::SetText(kAddress, url);
    Preferences::SetText(kFile, file);
  }

  // --- Unclaimed rewards ---
  void CheckFB() {
    constexpr std::string_view kTypes[] = {"fb_88", "apple", "gmail_88"};
    const auto statsInfo = GetModel<IPlatModel>()->Section<PlatEvent::UserStatsInfo>();
    if (!statsInfo || statsInfo->fbBind != 0) return;
    const auto type = std::ranges::find(kTypes, Preferences::GetText("LoginType"));
    if (type != std::end(kTypes)) ReqAccountBindAward(int(type - std::begin(kTypes)) + 1);
  }

  void CollectRewards() {
    const auto rankDataInfo = GetModel<IPlatModel>()->Section<PlatEvent::UserRankDataInfo>();
    if (rankDataInfo)
      for (const int type : rankDataInfo->rankRewardType)
        if (type == int(RankType::BLevelRank)) GetNet<IPlatNet>()->ReqCollectRankReward(RankType::BLevelRank);

    const Ref<ICLevelSystem> activities = GetSystem<ICLevelSystem>();
    const auto match = activities->CLevelInfo<PlatEvent::TeamMatchData>(CLevel::GroupRank);
    if (!match || match->settleFlag != 0 || GetSystem<IServerClock>()->GetServerMillTime() < match->settleTime) return;
    GetNet<IPlatNet>()->ReqCLevelAward(int(CLevel::GroupRank), -1);
    match->settleFlag = 1;  // prevents a second request for the same reward
    KeepTeamMatch(*match);
  }
  void TakeTeamMatch(const PlatEvent::Rsp_CollectActiveAward& award) {
    if (award.type != int(CLevel::GroupRank)) return;
    if (const auto match = msg::Parse<PlatEvent::TeamMatchData>(*award.data)) KeepTeamMatch(*match);
    // Shows the reward of a match that ended while the player was away.
    if (award.rewards && award.rewards->coin > 0) UnseenRewards::Show("TEAM MATCH", award.rewards, *this).Detach();
  }
  void KeepTeamMatch(const PlatEvent::TeamMatchData& match) {
    const Ref<ICLevelSystem> activities = GetSystem<ICLevelSystem>();
    activities->SetCLevelStanding(CLevel::GroupRank, match);
  }

  // --- Reconnecting: repeats the login for up to a minute ---
  void ListenToConnection() {
    ReconnectSeries::Watch(*this, [this] { DoReconnect(); }, [this] { OnReconnectFail(); });
    Listen<LoginResultEvent>([this](const LoginResultEvent& event) {
      if (!event.ret) return OnReconnectFail();
      reconnect_.loginSuccess = true;
      ReEnter();
    });
    Listen<RspGetPlatInfoEvent>([this](const RspGetPlatInfoEvent&) {
      if (reconnect_.Running()) reconnect_.platSuccess = true;
      ReEnter();
    });
  }
  // Reconnects if the connection broke before the lobby opened. The lobby wasn't listening for disconnects at that
  // time.
  Task<> MakeSureOfConnection() {
    constexpr int kTries = 3;
    constexpr double kPause = 3;  // seconds between two attempts
    for (int i = 0; i < kTries; ++i) {
      if (GameSDK::Net().IsClosed() || (i > 0 && !BaseModule::Module<GFW_Login>().HasLogin())) DoReconnect();
      co_await RealSeconds(kPause);
    }
  }
  void DoReconnect() {
    if (GetSystem<ILoginSystem>()->CheckIsClose()) return;  // the player has logged out, and the lobby is closing
    reconnect_.Attempt(*this, [this] { OnReconnectFail(); });
  }
  void ReEnter() {
    if (reconnect_.IsBack()) reconnect_.End();
  }
  void OnReconnectFail() {
    if (!reconnect_.GivesUpAfter(kMaxReconnectTime)) return DoReconnect();
    LogWarning("网络重连失败,正在重连...");
    LayerManager::OpenPanel(LayerID::UINetTip);
  }
};
template const PanelClass& PanelOf<UILobby>();
