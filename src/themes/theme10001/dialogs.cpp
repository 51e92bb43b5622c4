#include "themes/theme10001/dialogs.h"

#include "protocol/ThemeCommon.msg.h"
#include "slot/commands.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10001/piggy.h"
#include "ui/coins/coins.h"

namespace Theme10001 {

namespace {

void PlaySound(const char* name) { SlotSound::Instance().PlaySound(name); }

IArchitecture& Game() { return GameApp::Interface(); }

// Pauses are named in the configuration: until the machine goes on, and from there until the screen is free.
Transition WaveOfCoins(const char* covers, const char* leaves) {
  const ThemeLocalCfg& times = ThemeLocalCfg::Instance();
  return {
      .effect = "ChangeAnim_10001", .sound = "th10001_transition", .covers = times[covers], .leaves = times[leaves]};
}

std::int64_t WinOfTurn() { return Game().GetModel<ISlotGameModel>()->GetTotalWin(); }

void WritePiggyValue(const Node& dialog) {
  dialog.FindDeep("TextPigWin")->Get<Text>()->SetText(Coins::TransSymbolValue(FreeGame()->perPiggyWin, 3));
}

// The boosters that the player found on his way there make these games better.
void ShowBoosters(const Node& dialog) {
  constexpr int kStages[kBoosters] = {0, 3, 7, 12, 18};
  const int stage = Stage();
  const auto isOn = BoostersOf(*Map());
  for (int i = 0; i < kBoosters; ++i) {
    const std::string number = std::to_string(i);
    dialog.FindDeep("boosterCollect" + number)->SetActive(stage >= kStages[i]);
    dialog.FindDeep("boosterMask" + number)->SetActive(stage >= kStages[i] && !isOn[std::size_t(i)]);
  }
}

struct UIJPDialog_10001Data : UIPanelData {
  msg::Sub<Slot2::TJpWin> won;
};

class UIJPDialog_10001 : public MachineDialog {
  Element<Text> TextTotalWin{*this, "TextTotalWin"};
  Element<Button> ButtonCollect{*this, "ButtonCollect"};
  Elements<Node> jackpots{*this, "Jackpot{}", JP_NUM};  // the signs, of which one is seen
  msg::Sub<Slot2::TJpWin> won_;

  void OnListenButton() override {
    ButtonCollect->Click([this] {
      if (BClosing) return;
      SendCommand<ReSetJpCommand>(won_->jpId);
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

Task<> ShowFreeDialog(FeatureDialog::Kind kind, int spins) {
  constexpr const char* kSounds[] = {"th10001_Free games awarded", "th10001_Extra free game",
                                     "th10001_Congratulations"};
  PlaySound(kSounds[kind - FeatureDialog::Start]);
  FeatureDialog dialog{.panel = "UIFreeDialog_10001",
                       .kind = kind,
                       .spins = spins,
                       .win = WinOfTurn(),
                       .press = "th10001_click_btn",
                       .fill = WritePiggyValue};
  if (kind != FeatureDialog::More) dialog.behind = WaveOfCoins("FG_start_effect", "FG_start_close");
  return ShowDialog(std::move(dialog));
}

Task<> ShowSuperFreeDialog(FeatureDialog::Kind kind, int spins) {
  const bool isStart = kind == FeatureDialog::Start;
  PlaySound(isStart ? "th10001_Free games awarded" : "th10001_Congratulations");
  return ShowDialog({.panel = "UISuperFreeDialog_10001",
                     .kind = kind,
                     .spins = spins,
                     .win = WinOfTurn(),
                     .press = isStart ? "" : "th10001_click_btn",
                     .behind = WaveOfCoins("SFG_start_effect", isStart ? "SFG_start_close" : "SFG_end_close"),
                     .fill = [](const Node& shown) {
                       WritePiggyValue(shown);
                       ShowBoosters(shown);
                     }});
}

Task<> ShowJackpot(msg::Sub<Slot2::TJpWin> won) {
  return Shown<UIJPDialog_10001>(UIJPDialog_10001Data{.won = std::move(won)});
}

}  // namespace Theme10001
