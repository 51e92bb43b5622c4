#include "themes/theme10000/jackpots.h"

#include "engine/log.h"
#include "framework/ui_kit.h"
#include "protocol/ThemeCommon.msg.h"
#include "slot/bars/button_auto_click.h"
#include "slot/commands.h"
#include "slot/config/local_cfg.h"
#include "slot/machine/machine_dialog.h"
#include "slot/net/slot_game_net.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "ui/coins/coins.h"

namespace Theme10000 {

namespace {

constexpr float kMotion = 0.75F;  // seconds of the dialog's opening, and of its closing

}  // namespace

void UIJPProgress_10000::OnInit() {
  bar_ = node->Add<JackpotBar>();
  std::vector<JackpotBar::Row> rows;
  for (int i = 0; i < JP_NUM; ++i) rows.push_back({.score = textJp[i], .unlock = buttonUnLock[i]});
  bar_->Fill(std::move(rows));
  bar_->onBet = [this](const BetChangeEvent&, JackpotBar::Changes) {
    for (int i = 0; i < JP_NUM; ++i) jpLockMask[i]->SetActive(bar_->Locked()[std::size_t(i)]);
    PlayControlJpAnim(!GetModel<ISlotGameModel>()->HasBonusGame);
  };
  AbstractMonoController::OnInit();
}

void UIJPProgress_10000::PlayControlJpAnim(bool play) {
  const auto bonus = GetModel<ISlotGameModel>()->BonusGame;
  if (play || !bonus) return bar_->Thaw();
  bar_->Freeze(GetSystem<ISlotGameSystem>()->FeatureSlotBetCfg(E_FEATURE_GAME::FeatureBonusGame).bet, bonus->jpShow);
}

// --- A jackpot was won ---

struct UIJpDialog_10000Data : UIPanelData {
  int jpId = 0;
  std::function<void()> closeBack;
  std::int64_t win = 0;
};

class UIJpDialog_10000 : public MachineDialog {
 public:
  UIJpDialog_10000() : MachineDialog(kClosing) {}

 private:
  static constexpr int kClosing = 1;  // the animator's state
  Element<Text> text{*this, "text"};
  Element<Button> buttonCollect{*this, "buttonCollect"};

  void OnInit() override {
    buttonCollect->node->GetOrAdd<ButtonAutoClick>()->needMask = false;
    After(kMotion, [this] { buttonCollect->Click([this] { ClickCloseButton(); }); });
  }
  void OnOpen() override {
    const auto data = Data<UIJpDialog_10000Data>();
    Promise(data->closeBack);
    SlotSound::Instance().DealMusic_MuteLoopMusic();
    CountUp(text, data->win);
  }
  void CloseButton() override {
    FinishCount([this] { Leave(); });
  }
  void Leave() {
    SendCommand<ReSetJpCommand>(Data<UIJpDialog_10000Data>()->jpId);
    root->SetInteger("IntState", kClosing);
    CloseUIMask();
    GoOn();
    After(kMotion, [this] {
      SlotSound::Instance().DealMusic_OutMuteLoopMusic();
      CloseSelf();
    });
  }
};

Task<> ShowJackpot(msg::Sub<Slot2::TJpWin> win) {
  const auto closed = std::make_shared<Promised<bool>>(*SlotGameNet::Instance);
  UIJpDialog_10000Data data;
  data.jpId = win->jpId;
  data.win = win->jpWin;
  data.closeBack = [closed] { closed->Set(true); };
  UIKit::OpenPanel<UIJpDialog_10000>(UILevel::PopUI, std::move(data), {}, "UIJPDialog_10000");
  co_await *closed;
}

}  // namespace Theme10000
