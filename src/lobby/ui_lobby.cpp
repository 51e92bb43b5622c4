// The lobby: what the player has, and the machines that he can enter.

#include "app/define/panels.h"
#include "app/events/balance.h"
#include "app/events/connection.h"
#include "app/events/lobby.h"
#include "app/interfaces/login.h"
#include "app/interfaces/net_cut.h"
#include "app/interfaces/plat.h"
#include "app/interfaces/sdk_system.h"
#include "app/interfaces/signed.h"
#include "app/interfaces/slot.h"
#include "app/interfaces/sound.h"
#include "app/interfaces/user.h"
#include "app/panels/layer_manager.h"
#include "app/panels/panel_classes.h"
#include "app/panels/system_view.h"
#include "engine/frame.h"
#include "engine/log.h"
#include "framework/ui_kit.h"
#include "lobby/ui_lobby_game_content.h"
#include "protocol/PlatData.msg.h"

namespace {

constexpr std::int64_t kTryFor = 60;  // seconds
constexpr double kAttempt = 4;        // seconds of one login

}  // namespace

class UILobby : public SystemView {
  Element<Node> content{*this, "content"};
  Element<Text> lGold{*this, "top/lGold"}, lLevel{*this, "top/lLevel"}, lName{*this, "top/lName"};
  Element<Button> BtnStore{*this, "top/BtnStore"};

  std::int64_t lostAt_ = 0;  // in seconds; 0: connected
  bool isLogin_ = false, loginSuccess_ = false, platSuccess_ = false;
  TimerId timeOut_;

  void OnInit() override {
    GetSystem<ISoundSystem>()->PlayHallBgMusic(true);
    UIKit::ClosePanel("UILogin");
    GetSystem<ISignedSystem>()->CheckSigned();
    GetSystem<ILoginSystem>()->NetworkRequest();
    GetSystem<ILoginSystem>()->CheckLoginPopFirstPay();
    content->GetOrAdd<UILobbyGameContent>();
    UpdateTop();
  }
  void UpdateTop() {
    constexpr int kDigits = 12;
    lGold->SetText(GetSystem<ISlotGameSystem>()->TransGoldValue(GetModel<IUserModel>()->Gold(), kDigits));
    lLevel->SetText(GetModel<IPlatModel>()->Level_S0());
    lName->SetText(GetModel<IUserModel>()->NickName());
  }
  void OnListenButton() override {
    BtnStore->Click([] { LayerManager::OpenPanel(Define::C_Layer::LayerID::UILobbyShop); });
  }

  void OnListenEvent() override {
    const auto lost = [this] {
      if (!GetSystem<ILoginSystem>()->CheckIsClose()) DoReconnect();
    };
    Listen<NetDisConnectEvent>([lost](const NetDisConnectEvent&) { lost(); });
    Listen<NetDisConnectSelfEvent>([lost](const NetDisConnectSelfEvent&) { lost(); });
    Listen<NetConnectEvent>([this](const NetConnectEvent& event) {
      if (!event.ret) OnReconnectFail();
    });
    Listen<NetConnectSelfEvent>([this](const NetConnectSelfEvent& event) {
      if (!event.ret) OnReconnectFail();
    });
    Listen<LoginResultEvent>([this](const LoginResultEvent& event) {
      if (!event.ret) return OnReconnectFail();
      loginSuccess_ = true;
      ReEnter();
    });
    Listen<RspGetPlatInfoEvent>([this](const RspGetPlatInfoEvent&) {
      if (isLogin_) platSuccess_ = true;
      ReEnter();
    });
    Listen<GoldChangeEvent>([this](const GoldChangeEvent&) { UpdateTop(); });
    Listen<ControlLobbyEvent>([this](const ControlLobbyEvent& event) { content->SetActive(event.isShow); });
  }

  // --- The connection is lost: one login after the other, for a minute ---
  void DoReconnect() {
    if (std::exchange(isLogin_, true)) return;
    platSuccess_ = loginSuccess_ = false;
    if (lostAt_ == 0) lostAt_ = GetSystem<ISDKSystem>()->GetServerTime();
    GetSystem<INetCutSystem>()->ShowLoading();
    GetSystem<ILoginSystem>()->AutoLogin();
    Cancel(timeOut_);
    timeOut_ = ::After(
        *this, kAttempt,
        [this] {
          isLogin_ = false;
          OnReconnectFail();
        },
        Clocked::Real);
  }
  void ReEnter() {
    if (!isLogin_ || !platSuccess_ || !loginSuccess_) return;
    Cancel(timeOut_);
    isLogin_ = false;
    lostAt_ = 0;
    GetSystem<INetCutSystem>()->HideLoading();
  }
  void OnReconnectFail() {
    if (lostAt_ == 0 || GetSystem<ISDKSystem>()->GetServerTime() - lostAt_ < kTryFor) return DoReconnect();
    lostAt_ = 0;
    LogWarning("网络重连失败,正在重连...");
    GetSystem<INetCutSystem>()->HideLoading();
    LayerManager::OpenPanel(Define::C_Layer::LayerID::UINetTip);
  }
};
template const PanelClass& PanelOf<UILobby>();
