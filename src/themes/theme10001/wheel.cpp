#include "engine/resources.h"
#include "engine/skeleton.h"
#include "slot/sound/slot_sound.h"
#include "slot/wheels/turning.h"
#include "themes/theme10001/dialogs.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"

using DelayManager::WaitTimeAsync;

namespace Theme10001 {

namespace {

void PlaySound(const char* name) { SlotSound::Instance().PlaySound(name); }

// In the box that the piggy has reached: from 1 on; 0 without one.
int BoosterHere() {
  const IArchitecture& game = GameApp::Interface();
  const MapNodeInfo* const box =
      game.GetModel<IThemeModel>()->LocalThemeCfg->NodeAt(game.GetSystem<IThemeSystem>()->Stage());
  return box ? box->Booster() : 0;
}

// --- The wheel: it lands on what the server has drawn ---

struct UIWheel_10001Data : UIPanelData {
  msg::Sub<Slot2::TPiggyBonusGame> game;
};

class UIWheel_10001 : public MachineDialog {
  static constexpr int kMultiples[] = {1, 2, 4, 8}, kOnFace[] = {1, 8, 4, 2};
  static constexpr int kPrizes = int(std::size(kMultiples));

  Elements<Text> coinList{*this, "coin{}", kPrizes};
  Elements<Node> boosterList{*this, "booster{}", kBoosters, 1};
  Element<Node> wheel_bg{*this, "wheel_bg"};
  Element<Skeleton> sp{*this, "sp"};
  Element<Button> ButtonSpin{*this, "ButtonSpin"};
  bool isSpinning_ = false;

  void OnListenButton() override {
    ButtonSpin->Click([this] {
      ButtonSpin->SetInteractable(false);
      PlaySound("th10001_wheel_click_spinbtn");
      if (!std::exchange(isSpinning_, true)) StartRoutine(Spin());
    });
  }
  void OnOpen() override {
    PlaySound("th10001_wheel_in");
    for (int i = 0; i < kPrizes; ++i)
      coinList[i]->SetText(Coins::TransGoldValue(GetModel<IThemeModel>()->MapInfo->avgBet * kMultiples[i], 3));
    for (int i = 0; i < kBoosters; ++i) boosterList[i]->SetActive(BoosterHere() == i + 1);
    sp->node->SetActive(false);
    PlaySound("th10001_Wheel bonus");
  }

  Task<> Spin() {
    constexpr float kCelebration = 2.5F;
    PlaySound("th10001_wheel_spin");
    co_await TurnTo(*wheel_bg, AngleOf(kOnFace, Data<UIWheel_10001Data>()->game->wheelRes));
    SlotSound::Instance().StopSound("th10001_wheel_spin");
    PlaySound("th10001_wheel_end");
    sp->node->SetActive(true);
    sp->Set(0, "play", true);
    PlaySound("th10001_wheel_celebration");
    co_await WaitTimeAsync(kCelebration);
    sp->node->SetActive(false);
    PlaySound("th10001_wheel_out");
    PopOut(0, [this] {
      GoOn();
      CloseSelf();
    });
  }
};

}  // namespace

// --- With the dialogs before and after it ---

Task<> ShowWheel(msg::Sub<Slot2::TPiggyBonusGame> game) {
  co_await ShowDialog({.panel = "UIWheelDialog_10001"});
  co_await Shown<UIWheel_10001>(UIWheel_10001Data{.game = game});
}

Task<> ShowWheelWin(msg::Sub<Slot2::TPiggyBonusGame> game) {
  const Ref<IThemeModel> model = GameApp::Interface().GetModel<IThemeModel>();
  const int times = game->wheelRes, booster = times < 2 ? BoosterHere() : 0;
  co_await ShowDialog({.panel = "UIWheelDialog_10001",
                       .kind = FeatureDialog::Collect,
                       .win = model->MapInfo->avgBet * times,
                       .press = "th10001_click_btn",
                       .fill = [booster](const Node& dialog) {
                         auto* const picture = dialog.FindDeep("ImageBooster")->Get<Image>();
                         picture->node->SetActive(booster > 0);
                         picture->SetSprite(Resources::Load<Sprite>("booster_" + std::to_string(std::max(booster, 1))));
                       }});
  model->CurProcess(0);  // the meter begins anew
}

}  // namespace Theme10001
