#include "api/machine.h"
#include "api/slot.h"
#include "engine/resources.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "slot/commands.h"
#include "slot/config/config_rows.h"
#include "slot/config/local_cfg.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/machine_dialog.h"
#include "slot/machine/reel_spins.h"
#include "slot/machine/unseen_jackpots.h"
#include "slot/sound/slot_sound.h"
#include "slot/views/win_sizes.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"
#include "ui/widgets/button_feedback.h"

struct UIJackpotDialogData : UIPanelData {
  msg::Sub<Slot2::TJpWin> won;
  std::string machine;  // number of the machine, such as "10058"
  JackpotLook look;
};

class UIJackpotDialog : public MachineDialog {
  static constexpr float kGrowTime = 0.6F;
  DialogPace pace_ = AbstractSlotLocalCfg::instance->dialogTimes.jackpot;
  const DialogMusic music_ = AbstractSlotLocalCfg::instance->dialogTimes.jackpotMusic;
  Element<Text> Title{*this, "Title"}, Reward{*this, "Reward"};
  Element<Image> Coin{*this, "Coin"};
  Element<Button> ButtonCollect{*this, "ButtonCollect"};

  void OnListenButton() override {
    ButtonCollect->Click([this] { ClickCloseButton(); });
  }
  void OnOpen() override {
    const auto data = Data<UIJackpotDialogData>();
    if (data->look.pace) pace_ = *data->look.pace;
    if (!data->look.buttonSound.empty()) KeepOwnSound(*ButtonCollect->node);
    if (data->look.autoCloseDelay > 0) After(data->look.autoCloseDelay, [this] { ClickCloseButton(); });
    SlotSound& sound = SlotSound::Instance();
    if (music_ == DialogMusic::Fades) sound.PlayFadeToMinVlomeMusic();
    if (music_ == DialogMusic::Mutes) sound.DealMusic_MuteLoopMusic();
    const std::string name = NameOf(data->won->jpId);
    Title->SetText(name.empty() ? "JACKPOT" : name + " JACKPOT");
    if (!name.empty()) Coin->sprite = Resources::Load<Sprite>("theme" + data->machine + "/coin_" + name);
    const std::string music = sound.Own("jackpot"), voice = sound.Own("jackpot" + std::to_string(data->won->jpId));
    if (data->look.sound.empty())
      sounds_ = {music.empty() && voice.empty() ? "common_winbgm" : music, voice};
    else if (data->look.sound != kSilent)
      sounds_ = {"th" + data->machine + "_" + data->look.sound};
    for (const std::string& played : sounds_) sound.PlaySound(played);
    const std::int64_t times = std::max<std::int64_t>(data->won->jpMulti, 1);
    isWhole_ = times == 1 || data->look.countsWhole;
    const std::int64_t first = isWhole_ ? *data->won->jpWin : data->won->jpWin / times;
    if (!isWhole_ && data->look.singleTime > 0)
      Reward->SetText(Coins::TransGoldValue(first, 12));
    else
      CountUp(Reward, first, data->look.countTime);
    if (times > 1) Multiply(times);
    ShowJackpotSize(*node, double(data->won->jpWin) / double(std::max<std::int64_t>(Bet(), 1)));
    ButtonCollect->Show(pace_.inputDelay <= 0);
    if (pace_.inputDelay > 0) After(pace_.inputDelay, [this] { ButtonCollect->Show(true); });
  }
  std::int64_t Bet() const {
    const auto& spin = GetModel<ISlotGameModel>()->SpinResult;
    return spin ? *spin->betCoin : 0;
  }
  // Shows a single win, then the number of wins, and then the sum.
  void Multiply(std::int64_t times) {
    constexpr float kTimesAt = 1.833F, kWholeAt = 2.417F;
    if (Node* const text = node->FindDeep("TimesText")) text->Get<Text>()->SetText("X" + std::to_string(times));
    if (isWhole_) return ShowTimes();
    if (const float single = Data<UIJackpotDialogData>()->look.singleTime; single > 0) {
      pace_.inputDelay = std::max(pace_.inputDelay, single);
      ShowTimes();
      After(single, [this] { CountSum(); });
      return;
    }
    After(kTimesAt, [this] { ShowTimes(); });
    After(kWholeAt, [this] { ShowWhole(); });
  }
  void CountSum() {
    const auto data = Data<UIJackpotDialogData>();
    isWhole_ = true;
    CountUp(Reward, data->won->jpWin, data->look.countTime);
  }
  void ShowTimes() {
    Node* const badge = node->FindDeep("Times");
    if (!badge || badge->ActiveSelf()) return;
    badge->SetActive(true);
    PunchScale(*badge, {0.5F, 0.5F, 0}, kGrowTime, 1);
  }
  void ShowWhole() {
    if (std::exchange(isWhole_, true)) return;
    ShowTimes();
    const std::int64_t whole = Data<UIJackpotDialogData>()->won->jpWin;
    Reward->SetText(Coins::TransGoldValue(whole, 12));
    PunchScale(*Reward->node, {0.2F, 0.2F, 0}, kGrowTime, 1);
  }
  // Returns the jackpot's name, such as "GRAND".
  std::string NameOf(int serveId) const {
    if (const Node* const tiers = node->FindDeep("Tiers")) {
      std::istringstream names(tiers->Get<Text>()->GetText());
      std::string name;
      for (int i = 0; i <= serveId && names; ++i) names >> name;
      std::ranges::replace(name, '_', ' ');
      return name;
    }
    const auto& rows = GetModel<ISlotGameModel>()->JpMultiple;
    const auto place = std::ranges::find(rows, serveId, &BaseJpMultipleConfig::serveId) - rows.begin();
    const Node* const tier = UIKit::Root().node->FindDeep("Tier" + std::to_string(place));
    return tier ? tier->Get<Text>()->GetText() : std::string();
  }
  // If the dialog still shows only one of several wins, shows the sum for a moment before it closes.
  void CloseButton() override {
    constexpr float kShowTime = 0.5F;
    if (const std::string& own = Data<UIJackpotDialogData>()->look.buttonSound; !own.empty())
      SlotSound::Instance().PlaySound(own);
    FinishCount([this] {
      if (isWhole_) return Collect();
      ShowWhole();
      After(kShowTime, [this] { Collect(); });
    });
  }
  void Collect() {
    const auto won = Data<UIJackpotDialogData>()->won;
    SendCommand<ReSetJpCommand>(won->jpId);
    UnseenJackpots::MarkSeen(won->jpWin);
    for (const std::string& played : sounds_) SlotSound::Instance().StopSound(played);
    FadeWinSize(*node);
    const float gone = pace_.pauseTime + pace_.exitTime;
    if (pace_.continueDelay.value_or(gone) < gone) {
      DelayManager::WaitTime(gone, [music = music_] { BringMusicBack(music); });
      return Leave(pace_);
    }
    // Restores the music first, because the next step may lower it again.
    Leave(pace_, 0, [music = music_]() -> Task<> {
      BringMusicBack(music);
      co_return;
    });
  }
  static void BringMusicBack(DialogMusic music) {
    SlotSound& sound = SlotSound::Instance();
    if (music == DialogMusic::Fades) sound.PlayFadeToMaxVlomeMusic();
    if (music == DialogMusic::Mutes) sound.DealMusic_OutMuteLoopMusic();
  }
  bool isWhole_ = false;             // true once the dialog shows the sum of all wins
  std::vector<std::string> sounds_;  // stopped when the dialog closes
};

Task<> ShowJackpot(msg::Sub<Slot2::TJpWin> win, JackpotLook look) {
  const int machine = GameApp::Interface().GetSystem<IMachineSystem>()->GetCurLocalThemeId();
  std::string panel = look.panel;
  if (panel.empty()) {
    const std::vector<std::string>& own = AbstractSlotLocalCfg::instance->jackpotDialogs;
    panel = own.empty() ? "UIJPDialog_" + std::to_string(machine)
                        : own[std::size_t(std::clamp(*win->jpId, 0, int(own.size()) - 1))];
  }
  UIJackpotDialogData data{.won = std::move(win), .machine = std::to_string(machine), .look = std::move(look)};
  co_await RunDialog<UIJackpotDialog>(std::move(data), std::move(panel));
}
