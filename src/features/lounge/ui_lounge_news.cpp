#include "api/lobby.h"
#include "api/lobby_modules.h"
#include "api/panels/features.h"
#include "api/server_clock.h"
#include "base/texts.h"
#include "features/lounge/lounge_system.h"
#include "protocol/PlatData/props.msg.h"
#include "ui/panels/layer_manager.h"
#include "ui/popup/pop_back_view.h"

// Welcomes a new member of the lounge.
class UILoungeFull : public PopBackView {
  Element<Text> lLeftTime{*this, "lLeftTime"};
  Element<Button> BtnGo{*this, "BtnGo"};

 public:
  UILoungeFull() { NeedOpenAnim = BShowMask = BNeedShowSound = true; }

 private:
  bool IsLocked() const { return GetSystem<ILobbySystem>()->GetIsLock(Define::C_UILobby::LobbyBtnIDEnum::Lounge); }

  void OnInit() override {
    using namespace std::chrono;
    if (const auto pass = LoungePass()) {
      const seconds left(pass->expireTime - GetSystem<IServerClock>()->GetServerTime());
      const auto begun = ceil<days>(left).count();
      lLeftTime->SetText(begun >= 2 ? FormatText("{0} Days", begun) : "24:00:00");
    }
    BtnGo->SetCaption(IsLocked() ? "Go" : "I GOT IT");
  }
  void OnListenButton() override {
    BtnGo->Click([this] {
      ConfirmWelcome();
      GetModel<ILoungeModel>()->IsShowLounge(true);
      if (IsLocked()) return CloseSelf();
      NavigateTo([] { LayerManager::OpenPanel(Define::C_Layer::LayerID::UILoungeMain); });
    });
  }
};
template const PanelClass& PanelOf<UILoungeFull>();

class UILoungeExpire : public SystemView {
  Element<Button> BtnGo{*this, "BtnGo"};

 public:
  UILoungeExpire() { NeedOpenAnim = BShowMask = BNeedShowSound = true; }

 private:
  void OnListenButton() override {
    BtnGo->Click([this] {
      // The pass has expired, but the lounge stays open until the player presses this button.
      GetModel<ILoungeModel>()->IsShowLounge(false);
      CloseSelf();
    });
  }
};
template const PanelClass& PanelOf<UILoungeExpire>();
