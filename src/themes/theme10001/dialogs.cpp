#include "themes/theme10001/dialogs.h"

#include "protocol/ThemeCommon.msg.h"
#include "slot/commands.h"
#include "slot/machine/machine_dialog.h"
#include "slot/sound/slot_sound.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"

namespace Theme10001 {

namespace {

void PlaySound(const char* name) { SlotSound::Instance().PlaySound(name); }

// --- Free games ---

// The machine sets its next board up while coins cover the screen.
class FreeGamesDialog : public MachineDialog {
 protected:
  Element<Node> Start{*this, "Start"}, Collect{*this, "Collect"};  // what is seen of each kind only
  Element<Text> TextFreeTimes{*this, "TextFreeTimes"}, FreeGames{*this, "FreeGames"}, TextPigWin{*this, "TextPigWin"},
      TextTotalWin{*this, "TextTotalWin"};
  Element<Button> ButtonCollect{*this, "ButtonCollect"};

  void ShowKind(DialogType type) {
    root->SetInteger("IntState", int(type));
    Start->SetActive(type == DialogType::START);
    Collect->SetActive(type == DialogType::COLLECT);
    ButtonCollect->SetCaption(type == DialogType::START ? "START" : "COLLECT");
  }
  void ShowFreeGames(int times) {
    TextFreeTimes->SetText(std::to_string(times));
    FreeGames->SetText(times == 1 ? "FREE GAME" : "FREE GAMES");
    TextPigWin->SetText(Coins::TransSymbolValue(GetModel<IThemeModel>()->PiggySymbolCoin(), 3));
  }
  void ShowTotal() {
    PlaySound("th10001_Congratulations");
    CountUp(TextTotalWin, GetModel<ISlotGameModel>()->GetTotalWin());
  }

  // Pauses are named in the configuration: until the machine goes on, and from there until the screen is free.
  void Leave(DialogType type, const char* effect, const char* close, std::function<void()> then = {}) {
    PopOut(int(type), [=, this] { HandOver(effect, close, then).Detach(); });
  }

 private:
  Task<> HandOver(std::string effect, std::string close, std::function<void()> then) {
    const ThemeLocalCfg& times = *GetModel<IThemeModel>()->LocalThemeCfg;
    const float covering = times[effect], leaving = times[close];
    ShowTransition(covering, leaving);
    PlaySound("th10001_transition");
    co_await DelayManager::WaitTimeAsync(covering);
    GoOn();
    co_await DelayManager::WaitTimeAsync(leaving);
    if (then) then();
    if (!Destroyed()) CloseSelf();
  }
  void ShowTransition(float covering, float leaving) {
    constexpr float kWay = 1200;  // from beside the screen to its middle
    const Ref<Node> effect = LoadPrefabSync("ChangeAnim_10001", node);
    Node* const wave = effect ? effect->Find("Wave") : nullptr;
    if (!wave) return;
    wave->anchoredPosition = {-kWay, 0};
    Sequence(*wave)
        ->Append(AnchorMoveTo(*wave, {0, 0}, covering)->SetEase(Ease::OutQuad))
        ->Append(AnchorMoveTo(*wave, {kWay, 0}, leaving)->SetEase(Ease::InQuad));
  }
};

class UIFreeDialog_10001 : public FreeGamesDialog {
  Element<Node> More{*this, "More"}, Awarded{*this, "Awarded"};
  DialogType type_{};

  void OnListenButton() override {
    ButtonCollect->Click([this] {
      FinishCount([this] {
        PlaySound("th10001_click_btn");
        Leave(type_, "FG_start_effect", "FG_start_close");
      });
    });
  }
  void OnOpen() override {
    const auto data = Data<UIFreeDialog_10001Data>();
    type_ = data->type;
    Promise(data->closeBack);
    ShowKind(type_);
    More->SetActive(type_ == DialogType::MORE);
    Awarded->SetActive(type_ != DialogType::COLLECT);
    ButtonCollect->Show(type_ != DialogType::MORE);
    if (type_ == DialogType::COLLECT) return ShowTotal();
    const msg::Sub<Slot2::TFreeGame> free = data->extraMsg ? data->extraMsg : Slot2::TFreeGame{};
    ShowFreeGames(type_ == DialogType::MORE ? free->triggerFreeSpins : free->totalFreeSpins);
    PlaySound(type_ == DialogType::MORE ? "th10001_Extra free game" : "th10001_Free games awarded");
    if (type_ == DialogType::MORE) PassByItself();
  }
  void PassByItself() {
    constexpr float kSeen = 3;
    PassBy(kSeen);
    After(kSeen, [this] {
      SendCommand<NotiffyUpdateFreeCommand>();
      SendCommand<UpdateBottomFreeGameTimeCommand>();
      GoOn();
      CloseSelf();
      SlotSound::Instance().DealMusic_PlayFreeSpinLoopMusic("th10001_free_bgm");
    });
  }
};

// The boosters that the player found on his way there make these games better.
class UISuperFreeDialog_10001 : public FreeGamesDialog {
  static constexpr int kStages[kBoosters] = {0, 3, 7, 12, 18};
  Elements<Node> boostertMaskList{*this, "boosterMask{}", kBoosters},
      boostertCollectList{*this, "boosterCollect{}", kBoosters};
  DialogType type_{};

  void OnListenButton() override {
    ButtonCollect->Click([this] {
      if (type_ == DialogType::START) {
        SlotSound::Instance().PlayClick();
        return Leave(type_, "SFG_start_effect", "SFG_start_close");
      }
      PlaySound("th10001_click_btn");
      FinishCount([this] {
        Leave(type_, "SFG_start_effect", "SFG_end_close",
              [model = GetModel<IThemeModel>()] { model->CurProcess(0); });  // the meter begins anew
      });
    });
  }
  void OnOpen() override {
    const auto data = Data<UISuperFreeDialog_10001Data>();
    type_ = data->type;
    Promise(data->closeBack);
    ShowKind(type_);
    ShowBoosters();
    if (type_ == DialogType::COLLECT) return ShowTotal();
    ShowFreeGames(data->extraMsg ? *data->extraMsg->totalFreeSpins : 0);
    PlaySound("th10001_Free games awarded");
  }
  void ShowBoosters() {
    const int stage = GetSystem<IThemeSystem>()->Stage();
    const auto isOn = GetModel<IThemeModel>()->Boosters();
    for (int i = 0; i < kBoosters; ++i) {
      boostertCollectList[i]->SetActive(stage >= kStages[i]);
      boostertMaskList[i]->SetActive(stage >= kStages[i] && !isOn[std::size_t(i)]);
    }
  }
};

// --- A jackpot ---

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
    const auto data = Data<UIJPDialog_10001Data>();
    won_ = data->extraMsg ? data->extraMsg : Slot2::TJpWin{};
    // The win joins the total after the machine's own step.
    Promise([call = data->closeBack, isFree = data->IsFree] {
      if (call) call();
      GameApp::Interface().SendCommand<AddTotalWinCommand>(AddTotalWin{
          .type = isFree ? AddTotalWinType::FREE_JACKPOT_WIN : AddTotalWinType::NORMAL_JACKPOT_WIN, .winType = -1});
    });
    root->SetInteger("IntState", won_->jpId);
    for (int i = 0; i < JP_NUM; ++i) jackpots[i]->SetActive(i == won_->jpId);
    CountUp(TextTotalWin, won_->jpWin);
    if (won_->jpId >= 0 && won_->jpId < JP_NUM) PlaySound(kSounds[won_->jpId]);
  }
};

}  // namespace

void OpenFreeDialog(UIFreeDialog_10001Data data) {
  UIKit::OpenPanel<UIFreeDialog_10001>(UILevel::PopUI, std::move(data));
}
void OpenSuperFreeDialog(UISuperFreeDialog_10001Data data) {
  UIKit::OpenPanel<UISuperFreeDialog_10001>(UILevel::PopUI, std::move(data));
}
void OpenJpDialog(UIJPDialog_10001Data data) { UIKit::OpenPanel<UIJPDialog_10001>(UILevel::PopUI, std::move(data)); }

}  // namespace Theme10001
