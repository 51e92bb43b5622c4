#include "themes/theme10001/dialogs.h"

#include "protocol/ThemeCommon/jackpots.msg.h"
#include "slot/commands.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/machine_dialog.h"
#include "slot/machine/unseen_jackpots.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10001/cfg.h"
#include "themes/theme10001/piggy.h"
#include "ui/coins/coins.h"
#include "ui/widgets/button_feedback.h"

namespace Theme10001 {

namespace {

void PlaySound(const char* name) { SlotSound::Instance().PlaySound(name); }

struct UIJPDialog_10001Data : UIPanelData {
  msg::Sub<Slot2::TJpWin> won;
};

class UIJPDialog_10001 : public MachineDialog {
  Element<Text> TextTotalWin{*this, "TextTotalWin"};
  Element<Button> ButtonCollect{*this, "ButtonCollect"};
  // one sign for each jackpot; only the sign of the won jackpot is shown
  Elements<Node> jackpots{*this, "Jackpot{}", JP_NUM};
  msg::Sub<Slot2::TJpWin> won_;

  void OnListenButton() override {
    KeepOwnSound(*ButtonCollect->node);
    ButtonCollect->Click([this] {
      if (BClosing) return;
      SendCommand<ReSetJpCommand>(won_->jpId);
      UnseenJackpots::MarkSeen(won_->jpWin);
      FinishCount([this] {
        PlaySound("th10001_click_btn");
        PopOut(won_->jpId, [this] {
          GoOn();
          CloseSelf();
        });
      });
    });
  }
  void OnOpen() override {
    constexpr const char* kSounds[JP_NUM] = {"th10001_Mini jackpot", "th10001_Minor jackpot", "th10001_Major jackpot",
                                             "th10001_Grand jackpot"};
    won_ = Data<UIJPDialog_10001Data>()->won;
    root->SetInteger("IntState", won_->jpId);
    for (int i = 0; i < JP_NUM; ++i) jackpots[i]->SetActive(i == won_->jpId);
    CountUp(TextTotalWin, won_->jpWin);
    if (won_->jpId >= 0 && won_->jpId < JP_NUM) PlaySound(kSounds[won_->jpId]);
  }
};

}  // namespace

Transition WaveOfCoins(const char* covers, const char* leaves) {
  const ThemeLocalCfg& times = ThemeLocalCfg::Instance();
  return {.effect = "ChangeAnim_10001",
          .sound = "th10001_transition",
          .coverTime = times[covers],
          .exitTime = times[leaves]};
}

void WritePiggyValue(const Node& dialog) {
  dialog.FindDeep("TextPigWin")->Get<Text>()->SetText(Coins::TransSymbolValue(FreeGame()->perPiggyWin, 3));
}

// Shows the boosters (extras for these free games). Those that the player hasn't won are masked.
void ShowBoosters(const Node& dialog) {
  WritePiggyValue(dialog);
  constexpr int kStages[kBoosters] = {0, 3, 7, 12, 18};
  const int stage = Stage();
  const auto isOn = BoostersOf(*Map());
  for (int i = 0; i < kBoosters; ++i) {
    const std::string number = std::to_string(i);
    dialog.FindDeep("boosterCollect" + number)->SetActive(stage >= kStages[i]);
    dialog.FindDeep("boosterMask" + number)->SetActive(stage >= kStages[i] && !isOn[std::size_t(i)]);
  }
}

Task<> ShowJackpot(msg::Sub<Slot2::TJpWin> won) {
  return RunDialog<UIJPDialog_10001>(UIJPDialog_10001Data{.won = std::move(won)});
}

}  // namespace Theme10001
