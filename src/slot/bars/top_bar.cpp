// The player's coins and level above a machine, and the way out of it.

#include "app/events/progress.h"
#include "app/interfaces/plat.h"
#include "app/interfaces/user.h"
#include "app/panels/abstract_view.h"
#include "app/panels/layer_manager.h"
#include "app/relay_commands.h"
#include "framework/ui_kit.h"
#include "protocol/ThemeCommon.msg.h"
#include "slot/bars/bars.h"
#include "slot/commands.h"

class UITop_Normal : public AbstractView {
  Element<Text> GoldValue{*this, "GoldValue"}, Lvl{*this, "Lvl"};
  Element<Image> Process{*this, "Process"};
  Element<Button> btn_gold{*this, "btn_gold"}, BtnMenu{*this, "BtnMenu"};
  Element<Node> PanelMenu{*this, "PanelMenu"};
  Element<Button> btnLobby{*this, "PanelMenu/btnLobby"}, btnRule{*this, "PanelMenu/btnRule"};

  std::int64_t shownGold_ = 0;
  Ref<Tween> rolling_;

  static constexpr int kDigits = 12;

  void OnInit() override {
    PanelMenu->SetActive(false);
    ShowGold(GetModel<IUserModel>()->Gold());
    UpdateExp();
  }
  void OnListenButton() override {
    btn_gold->Click([] { LayerManager::OpenPanel(Define::C_Layer::LayerID::UILobbyShop); });
    BtnMenu->Click([this] { PanelMenu->SetActive(!PanelMenu->ActiveSelf()); });
    btnRule->Click([this] {
      PanelMenu->SetActive(false);
      SendCommand<OpenTableRuleCommand>();
    });
    btnLobby->Click([this] {
      btnLobby->SetInteractable(false);
      GetSystem<ISlotGameSystem>()->ReqLeaveTable(true);
    });
  }
  void OnListenEvent() override {
    Listen<GoldChangeEvent>([this](const GoldChangeEvent& event) {
      constexpr int kLevelUp = 2, kSpinConsume = 1;
      const auto result = GetModel<ISlotGameModel>()->SpinResult;
      // While a feature runs, its coins come at its end.
      if (event.Reason == kLevelUp || (result && result->curFeature != 0)) return;
      RollTo(event.NewGold, event.Reason == kSpinConsume ? 2 : 1);
    });
    Listen<GoldWinEvent>([this](const GoldWinEvent& event) {
      if (event.BCheckIsFinish && event.OldGold < event.NewGold) RollTo(event.NewGold, 2);
    });
    Listen<UpdateExEvent>([this](const UpdateExEvent&) { UpdateExp(); });
    Listen<LvlUpEvent>([this](const LvlUpEvent&) { UpdateExp(); });
    Listen<TopBottomMoveDisappearEvent>([this](const TopBottomMoveDisappearEvent& event) {
      constexpr int kMove = 1, kFade = 2;
      constexpr float kOut = 300;
      if (!event.IsTop) return;
      if (event.Type == kMove) AnchorMoveTo(*node, {0, event.Disappear ? kOut : 0}, event.DisappearTime);
      if (event.Type == kFade) FadeTo(*node, event.Disappear ? 0 : 1, event.DisappearTime);
    });
  }

  // The balance turns red when it is nearly used up.
  void OnFrame() override {
    constexpr Color kEnough{1, 1, 1}, kLow{1, 0.35F, 0.3F};
    GoldValue->color = GetModel<IUserModel>()->Gold() >= 3 * GetSystem<IBetSystem>()->GetCurBet() ? kEnough : kLow;
  }

  void ShowGold(std::int64_t gold) {
    shownGold_ = gold;
    GoldValue->SetText(GetSystem<ISlotGameSystem>()->TransGoldValue(gold, kDigits));
  }
  void RollTo(std::int64_t gold, float time) {
    if (rolling_) rolling_->Kill();
    rolling_ = TweenTo(
        [] { return 0.0; },
        [this, from = shownGold_, gold](double part) { ShowGold(from + std::int64_t(double(gold - from) * part)); }, 1,
        time);
    rolling_->SetTarget(*this)->OnComplete([this, gold] { ShowGold(gold); });
  }

  void UpdateExp() {
    const Ref<IPlatModel> plat = GetModel<IPlatModel>();
    const std::int64_t needed = plat->LastNeedExp();
    Process->fillAmount = needed > 0 ? std::min(1.0F, float(GetModel<IUserModel>()->Exp()) / float(needed)) : 0;
    Lvl->SetText(plat->Level_S0());
  }
};

void OpenTopBar() { UIKit::OpenPanel<UITop_Normal>(UILevel::PopUI); }
