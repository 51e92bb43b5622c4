#include "slot/views/ui_big_win.h"

#include "base/numbers.h"
#include "engine/animator.h"
#include "engine/tween.h"
#include "framework/ui_kit.h"
#include "slot/commands.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "slot/views/pop_motion.h"
#include "ui/coins/coins.h"
#include "ui/panels/abstract_view.h"
#include "ui/panels/ui_mask.h"

namespace {

constexpr int kWhole = 12;          // digits that are written out
constexpr float kLockTime = 1;      // seconds before a tap counts
constexpr float kDucked = 0.3F;     // of the music's volume
constexpr int kClosingStates = 20;  // what the animator's state is raised by

float CountingTime(UIBigWinType type) {
  switch (type) {
    case UIBigWinType::NICE:
      return 5;
    case UIBigWinType::BIG:
      return 8;
    case UIBigWinType::SUPER:
      return 15;
    default:
      return 25;
  }
}

const char* TitleOf(UIBigWinType type) {
  switch (type) {
    case UIBigWinType::NICE:
      return "NICE WIN";
    case UIBigWinType::BIG:
      return "BIG WIN";
    case UIBigWinType::SUPER:
      return "SUPER WIN";
    default:
      return "MEGA WIN";
  }
}

}  // namespace

struct UINiceWin_TextData : UIPanelData {
  std::int64_t coin = 0;
};

// The amount once more, for a moment.
class UINiceWin_Text : public AbstractView {
  Element<Animator> root{*this, "root"};
  Element<Text> TextTotalWin2{*this, "TextTotalWin2"};

  void OnInit() override {
    canvasGroup->alpha = 0;
    StartRoutine(Run());
  }
  Task<> Run() {
    co_await NextFrame();
    canvasGroup->alpha = 1;
    TextTotalWin2->SetText(Coins::TransGoldValue(Data<UINiceWin_TextData>()->coin, kWhole));
    root->SetInteger("IntState", 1);
    co_await RealSeconds(0.8);
    CloseSelf();
  }
};

class UIBigWin : public AbstractView {
  Element<Animator> root{*this, "root"};
  Element<Text> TextTotalWin{*this, "TextTotalWin"}, TextTotalWin2{*this, "TextTotalWin2"},
      TextTotalWin3{*this, "TextTotalWin3"};
  Element<Button> ButtonClose{*this, "ButtonClose"};

  UIBigWinType type_{};
  double shownSince_ = 0;
  bool isFinish_ = false, isLeaving_ = false;
  Ref<Tween> count_;
  RoutineId sequence_;

  void OnListenButton() override {
    ButtonClose->Click([this] { QuickStop(); });
  }
  void OnListenEvent() override {
    Listen<BigWinQuickEvent>([this](const BigWinQuickEvent&) { QuickStop(); });
  }

  void OnInit() override { GivePopMotion(*root, kClosingStates + int(UIBigWinType::NICE)); }
  void OnShow() override {
    const auto data = Data<UIBigWinData>();
    type_ = data->type;
    shownSince_ = Time::RealNow();
    if (type_ == UIBigWinType::NICE && Mask()) Mask()->ControlOpactiy(0);
    SlotSound::Instance().DealMusic_FadeLoopMusic(0.5F, 1, kDucked);
    SendCommand<ShowBigWinCommand>(true);
    root->SetInteger("IntState", int(type_));
    // Art of its own shows by its state how large the win is; without it a title says so.
    if (Node* const title = node->FindDeep("Title")) title->Get<Text>()->SetText(TitleOf(type_));
    if (type_ == UIBigWinType::NICE) SendCommand<NottfiyBottomWinCommond>(false);
    SlotSound::Instance().PlayRollupSound(type_, true, true);
    if (data->extraMsg.totalWin < 1) return Write("0");
    sequence_ = StartRoutine(CountUp(data->extraMsg));
  }

  void Write(const std::string& amount) {
    for (Text* const text : {TextTotalWin.Get(), TextTotalWin2.Get(), TextTotalWin3.Get()}) text->SetText(amount);
  }
  void WriteEnd() {
    Write(Coins::TransGoldValue(Data<UIBigWinData>()->extraMsg.totalWin, kWhole));
    if (!std::exchange(isFinish_, true)) SlotSound::Instance().StopRollupSound(type_, true);
  }

  Task<> CountUp(UIBigWinExtraMsg win) {
    const float seconds = CountingTime(type_);
    const auto step = [this, win](double part) {
      Write(Coins::TransGoldValue(RollingAmount(win.starWin, win.totalWin, part), kWhole));
    };
    count_ = TweenTo([] { return 0.0; }, step, 1, seconds)->SetEase(Ease::Linear)->SetTarget(*this);
    co_await Seconds(seconds);
    WriteEnd();
    if (type_ == UIBigWinType::NICE) {
      UIKit::OpenPanel<UINiceWin_Text>(UILevel::PopUI, UINiceWin_TextData{.coin = win.totalWin});
      Leave();
      co_await Seconds(0.5);
      SendCommand<NottfiyBottomWinCommond>(true);
      HandOver(0);
    } else {
      co_await Seconds(1.2);
      Leave();
      HandOver(0.6F);
    }
  }

  void QuickStop() {
    if (isLeaving_ || Time::RealNow() - shownSince_ < kLockTime) return;
    StopRoutine(sequence_);
    if (count_) count_->Kill();
    WriteEnd();
    Leave();
    StartRoutine(HandOverSoon());
  }
  Task<> HandOverSoon() {
    co_await Seconds(0.1);
    HandOver(type_ == UIBigWinType::NICE ? 0 : 0.6F);
  }

  // Once: a tap can meet the end of the count.
  void HandOver(float rollingTime) {
    if (std::exchange(isHandedOver_, true)) return;
    SendCommand<BottomRollingCommand>(rollingTime);
    GetSystem<ISlotGameSystem>()->HandleUserCoin(Data<UIBigWinData>()->BCheckIsFinish);
  }

  void Leave() {
    if (std::exchange(isLeaving_, true)) return;
    if (type_ != UIBigWinType::NICE) {
      SendCommand<ShowBigWinCommand>(false);
      After(0.5, [this] { TellOpener(); });
    }
    CloseUI(root.Get(), int(type_) + kClosingStates, [this] {
      SlotSound::Instance().DealMusic_FadeLoopMusic(0.5F, kDucked, 1);
      if (type_ == UIBigWinType::NICE) SendCommand<ShowBigWinCommand>(false);
      SendCommand<NottfiyBottomWinCommond>(true);
      CloseSelf();
    });
  }
  void TellOpener() {
    if (const auto call = std::exchange(Data<UIBigWinData>()->closeBack, nullptr)) call();
  }
  // However it ends, the coins are the player's and the machine goes on.
  void OnClose() override {
    HandOver(0);
    TellOpener();
  }

  bool isHandedOver_ = false;
};

void OpenBigWin(UILevel level, UIBigWinData data) {
  UIKit::OpenPanel<UIBigWin>(PanelOpenType::Multiple, level, std::move(data));
}
