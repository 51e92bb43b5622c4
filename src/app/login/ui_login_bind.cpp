#include "api/client_state.h"
#include "api/connection.h"
#include "api/login.h"
#include "api/plat.h"
#include "api/plat_config.h"
#include "api/sdk_system.h"
#include "protocol/PlatData/invites.msg.h"
#include "protocol/PlatData/players.msg.h"
#include "ui/coins/coins.h"
#include "ui/panels/system_view.h"

// Offers guests a reward for connecting their account with another one, for example from Google.
class UILoginBind : public SystemView {
  Element<Button> BtnClose{*this, "BtnClose"}, BtnFaceLogin{*this, "BtnFaceLogin"},
      BtnAppleLogin{*this, "BtnAppleLogin"}, BtnGoogleLogin{*this, "BtnGoogleLogin"};
  Element<Text> lFor{*this, "lFor"}, lAward{*this, "lAward"};

  struct Kind {
    UILoginBindType type;
    Element<Button>& button;
    int platType;  // the server's number for this kind of account
    void (ISDKSystem::*bind)();
  };
  Kind kinds_[3] = {{UILoginBindType::FaceLogin, BtnFaceLogin, 1, &ISDKSystem::BindFaceBook},
                    {UILoginBindType::AppleLogin, BtnAppleLogin, 2, &ISDKSystem::BindIos},
                    {UILoginBindType::GoogleLogin, BtnGoogleLogin, 3, &ISDKSystem::BindGoogle}};

  void OnInit() override {
    for (const Kind& kind : kinds_) kind.button->node->SetActive(kind.type == Data<UILoginBindData>()->type);
    const auto cfg = GetModel<IPlatConfig>()->StatsCfg();
    const std::int64_t coins = cfg ? std::int64_t(*cfg->fbCoin) : 0;
    lAward->SetText(Coins::TransGoldValue(coins, 9));
    const auto stats = GetModel<IPlatModel>()->Section<PlatEvent::UserStatsInfo>();
    const bool isFirst = !stats || stats->fbBind == 0;  // the player gets a reward only for the first connected account
    lFor->Show(isFirst);
    lAward->Show(isFirst);
  }

  void OnListenButton() override {
    BtnClose->Click([this] { ClickCloseButton(); });
    for (const Kind& kind : kinds_)
      kind.button->Click([this, &kind] {
        GetModel<IClientState>()->BindPlatType(kind.platType);
        (*GetSystem<ISDKSystem>().*kind.bind)();
      });
  }
  void CloseButton() override { CloseSelf(); }

  void OnListenEvent() override {
    Listen<BindResultEvent>([this](const BindResultEvent&) { CloseSelf(); });
  }
};
template const PanelClass& PanelOf<UILoginBind>();
