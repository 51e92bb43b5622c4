#include "slot/views/ui_big_win.h"

#include "api/slot.h"
#include "api/sound.h"
#include "base/numbers.h"
#include "engine/animator.h"
#include "engine/tween.h"
#include "framework/ui_kit.h"
#include "slot/board/slot_game.h"
#include "slot/config/big_win_style.h"
#include "slot/events/bars.h"
#include "slot/events/wins.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "slot/views/pop_motion.h"
#include "slot/views/win_sizes.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"
#include "ui/panels/abstract_view.h"
#include "ui/panels/ui_mask.h"

namespace {

constexpr int kDigits = 12;
constexpr float kNiceTime = 5;      // seconds in which a nice win is counted
constexpr int kClosingStates = 20;  // the animator closes the panel when "IntState" is the win's size plus this number

const BigWinStyle kCommonStyle{.until = {9.2F, 16.2F, 26.2F, 26.2F}, .displayTime = 1.2F, .cut = 0, .exitTime = 0};
// win sizes, as they are written in names of sounds
constexpr const char* kNames[] = {"big win", "super win", "mega win", "unlimited win"};
constexpr const char* kCalls[] = {"BIG WIN", "SUPER WIN", "MEGA WIN", "UNLIMITED WIN"};

int Above(UIBigWinType type) { return std::clamp(int(type) - int(UIBigWinType::BIG), 0, 3); }

}  // namespace

struct UINiceWin_TextData : UIPanelData {
  std::int64_t coin = 0;
};

// Moves the display of a nice win up, so that it doesn't cover the paylines.
void StandAboveReels(Node& panel, Node& root) {
  constexpr float kSize = 0.8F, kPlateEnds = -75, kRibbonBegins = 250, kMargin = 6, kTopBar = 100;
  const SlotGame* const board = SlotGame::instance.Get();
  if (!board) return;
  float reels = std::numeric_limits<float>::lowest();
  const int columns = int(board->Reels.size()) / std::max(board->cellRows, 1);
  for (int column = 0; column < columns; ++column)
    reels = std::max(reels, panel.FromWorld(board->node->ToWorld(Vec2{0, board->VisibleArea(column).Top()})).y);
  Node* const place = Node::Create("AboveReels", &panel);
  place->Fill();
  place->SetSiblingIndex(root.SiblingIndex());
  place->scale = {kSize, kSize, 1};
  const float highest = panel.LocalRect().Top() - kTopBar - kRibbonBegins * kSize;
  place->anchoredPosition.y = std::min(reels + kMargin - kPlateEnds * kSize, highest);
  root.SetParent(place, Keep::Local);
}

// Shows the final amount of a nice win for a moment. Nice wins are the smallest wins with a display.
class UINiceWin_Text : public AbstractView {
  Element<Animator> root{*this, "root"};
  Element<Text> TextTotalWin2{*this, "TextTotalWin2"};

  void OnInit() override {
    canvasGroup->alpha = 0;
    StandAboveReels(*node, *root->node);
    StartRoutine(Run());
  }
  Task<> Run() {
    co_await NextFrame();
    canvasGroup->alpha = 1;
    TextTotalWin2->SetText(Coins::TransGoldValue(Data<UINiceWin_TextData>()->coin, kDigits));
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

  static constexpr float kRollTime = 0.6F;  // seconds in which the bars count up the win

  UIBigWinType type_{};
  BigWinStyle style_;
  double shownSince_ = 0;  // real time at which the display has opened
  bool isFinish_ = false, isCut_ = false, isLeaving_ = false, isHandedOver_ = false, isSilent_ = false;
  Ref<Tween> count_;
  RoutineId sequence_, sizes_;

  // A moment at which a voice calls the next win size, such as "MEGA WIN".
  struct Step {
    double at;  // seconds from the start of the display
    std::int64_t amount;
  };
  std::vector<Step> steps_;

  void OnListenButton() override {
    ButtonClose->Click([this] { QuickStop(); });
  }
  void OnListenEvent() override {
    Listen<BigWinQuickEvent>([this](const BigWinQuickEvent&) { QuickStop(); });
  }

  void OnInit() override {
    for (int size = int(UIBigWinType::NICE); size <= int(Data<UIBigWinData>()->type); ++size)
      DrawWinSizeAhead(*node, UIBigWinType(size));
    GivePopMotion(*root, kClosingStates + int(UIBigWinType::NICE));
    if (Data<UIBigWinData>()->type != UIBigWinType::NICE) return;
    StandAboveReels(*node, *root->node);
    if (Node* const shade = node->FindDeep("Shade")) shade->SetActive(false);
  }
  void OnShow() override {
    const auto data = Data<UIBigWinData>();
    type_ = data->type;
    style_ = data->style.value_or(kCommonStyle);
    shownSince_ = Time::RealNow();
    if (IsNice() && Mask()) Mask()->ControlOpactiy(0);
    ShadeUpperEdge();
    SlotSound::Instance().LowerForBigWin(true);
    SendCommand<ShowBigWinCommand>(true);
    root->SetInteger("IntState", int(type_));
    const UIBigWinExtraMsg& win = data->extraMsg;
    // The display of a nice win counts up the turn's total. So the bottom bar hides its own total.
    if (IsNice()) SendCommand<NottfiyBottomWinCommond>(false);
    PlanSteps(win);
    sizes_ = StartRoutine(Rise());
    if (win.totalWin < 1) return Write("0");
    sequence_ = StartRoutine(CountUp(win));
  }

  // If the machine has hidden the top bar, extends the shade to the upper edge of the screen.
  void ShadeUpperEdge() {
    const Node* const bar = UIKit::Root().node->FindDeep("UITop_Normal");
    Node* const shade = node->FindDeep("Shade");
    if (!bar || !shade || bar->anchoredPosition.y <= 0) return;
    const float free = std::max(-shade->anchoredPosition.y - shade->sizeDelta.y / 2, 0.F);
    shade->sizeDelta.y += free;
    shade->anchoredPosition.y += free / 2;
  }

  bool IsNice() const { return type_ == UIBigWinType::NICE; }

  // --- Sizes ---

  // Returns false if the title shows the win's size from the start, and the amount grows evenly.
  bool HasSteps() const { return HasSounds() || style_.stages.front().bets > 0; }
  Task<> Rise() {
    const int first = HasSteps() ? int(UIBigWinType::BIG) : int(type_);
    double now = 0;
    for (int size = first; size <= int(type_); ++size) {
      if (size > first) {
        const double at = steps_[std::size_t(size - first - 1)].at;
        co_await DelayManager::WaitTimeAsync(float(at - std::exchange(now, at)));
      }
      ShowWinSize(*node, UIBigWinType(size));
      if (size == first && HasSounds())
        // Not played by SlotSound, which would use the machine's volume instead of the common one.
        GetSystem<ISoundSystem>()->PlaySound(Music(), false, !EndSound().empty());
      if (size == first && style_.callsAfter > 0)
        co_await DelayManager::WaitTimeAsync(style_.callsAfter), now = style_.callsAfter;
      Call(UIBigWinType(size), size == first);
    }
  }

  // True if the machine has its own sounds for large wins.
  bool HasSounds() const { return !style_.sounds.empty() || !style_.calls.front().empty(); }
  std::string Music() const {
    const std::string& own = style_.music[std::size_t(Above(type_))];
    if (!own.empty()) return own;
    return style_.sounds.empty() ? "common_winbgm" : style_.sounds + kNames[Above(type_)] + "_bgm";
  }
  std::string CallOf(UIBigWinType size) const {
    const std::string& own = style_.calls[std::size_t(Above(size))];
    return own.empty() ? style_.sounds + kCalls[Above(size)] : own;
  }
  void Call(UIBigWinType size, bool isFirst) {
    if (!HasSounds()) return SlotSound::Instance().PlayRollupSound(size, isFirst, true);
    if (!isFirst) SlotSound::Instance().StopSound(CallOf(UIBigWinType(int(size) - 1)));
    SlotSound::Instance().PlaySound(CallOf(size));
  }
  // Returns the sound that replaces the music when the display closes; empty: none.
  std::string EndSound() const {
    return style_.end.empty() && !style_.sounds.empty() ? style_.sounds + "big_win_end" : style_.end;
  }
  // Ends the celebration's music, and plays the end sound if there is one.
  void EndOwnSounds() {
    if (!HasSounds() || std::exchange(isSilent_, true)) return;
    const std::string end = EndSound();
    if (isCut_ || !end.empty()) SlotSound::Instance().StopSound(Music());
    if (!end.empty()) GetSystem<ISoundSystem>()->PlaySound(end);
  }

  // --- The amount ---

  float Own(const BySize& times) const { return times.seconds[std::size_t(Above(type_))]; }
  float Counts() const { return IsNice() ? kNiceTime : Own(style_.until) - Own(style_.displayTime); }

  // Plans when a voice calls each size, such as "MEGA WIN".
  void PlanSteps(const UIBigWinExtraMsg& win) {
    const int sizes = Above(type_) + 1;
    double staged = 0;
    for (int i = 1; i < sizes && HasSteps(); ++i) {
      const BigWinStyle::Stage& stage = style_.stages[std::size_t(i - 1)];
      staged += stage.seconds;
      const double at = stage.bets > 0 ? staged : Own(style_.until) / float(sizes) * float(i);
      steps_.push_back({at, stage.bets > 0 ? std::min(BoundedMul(win.baseBet, stage.bets), win.totalWin)
                                           : RollingAmount(win.starWin, win.totalWin, at / Counts())});
    }
  }
  std::int64_t AmountAfter(double seconds, const UIBigWinExtraMsg& win) const {
    Step from{0, win.starWin};
    for (const Step& to : steps_) {
      if (seconds < to.at) return RollingAmount(from.amount, to.amount, (seconds - from.at) / (to.at - from.at));
      from = to;
    }
    return RollingAmount(from.amount, win.totalWin, (seconds - from.at) / (Counts() - from.at));
  }

  void Write(const std::string& amount) {
    for (Text* const text : {TextTotalWin.Get(), TextTotalWin2.Get(), TextTotalWin3.Get()}) text->SetText(amount);
  }
  void WriteEnd() {
    Write(Coins::TransGoldValue(Data<UIBigWinData>()->extraMsg.totalWin, kDigits));
    if (std::exchange(isFinish_, true)) return;
    if (!HasSounds()) SlotSound::Instance().StopRollupSound(type_, true);
    MarkSum(*node);
  }

  Task<> CountUp(UIBigWinExtraMsg win) {
    const float seconds = Counts();
    const auto step = [this, win, seconds](double part) {
      Write(Coins::TransGoldValue(AmountAfter(part * seconds, win), kDigits));
    };
    count_ = TweenTo([] { return 0.0; }, step, 1, seconds)->SetEase(Ease::Linear)->SetTarget(*this);
    co_await DelayManager::WaitTimeAsync(seconds);
    WriteEnd();
    if (IsNice()) {
      UIKit::OpenPanel<UINiceWin_Text>(UILevel::PopUI, UINiceWin_TextData{.coin = win.totalWin});
      Leave();
      co_await DelayManager::WaitTimeAsync(0.5);
      SendCommand<NottfiyBottomWinCommond>(true);
      HandOver(0);
    } else {
      co_await DelayManager::WaitTimeAsync(Own(style_.displayTime));
      if (style_.paysFirst) HandOver(kRollTime);
      co_await DelayManager::WaitTimeAsync(Own(style_.exitTime));
      EndOwnSounds();
      Leave();
      HandOver(kRollTime);
    }
  }

  // --- Its end ---

  // Called on a tap. Shows the whole sum at once, and then closes the display. Ignores taps in the first moments.
  void QuickStop() {
    const double seen = Time::RealNow() - shownSince_;
    const bool isDeaf =
        seen < style_.inputDelay || (style_.inputEndsBefore > 0 && seen > Own(style_.until) - style_.inputEndsBefore);
    if (isLeaving_ || isDeaf || std::exchange(isCut_, true)) return;
    StopRoutine(sequence_);
    StopRoutine(sizes_);
    if (count_) count_->Kill();
    if (!isFinish_) ShowWinSize(*node, type_);
    WriteEnd();
    if (EndSound().empty()) EndOwnSounds();  // without an end sound, a tap ends the music at once
    if (IsNice()) root->speed = 2.5F;
    StartRoutine(LeaveSoon());
  }
  Task<> LeaveSoon() {
    constexpr float kPayDelay = 0.1F;
    float left = style_.cut - kPopOutTime;
    if (style_.paysFirst) {
      co_await DelayManager::WaitTimeAsync(kPayDelay);
      HandOver(kRollTime);
      left -= kPayDelay;
    }
    if (left > 0) co_await DelayManager::WaitTimeAsync(left);
    Leave();
    co_await DelayManager::WaitTimeAsync(kPayDelay);
    HandOver(IsNice() ? 0 : kRollTime);
  }

  // Adds the win to the amounts in the bars. Only the first call has an effect.
  void HandOver(float rollingTime) {
    if (std::exchange(isHandedOver_, true)) return;
    SendCommand<BottomRollingCommand>(rollingTime);
    GetSystem<ISlotGameSystem>()->HandleUserCoin(Data<UIBigWinData>()->BCheckIsFinish);
  }

  void Leave() {
    if (std::exchange(isLeaving_, true)) return;
    FadeWinSize(*node);
    if (!IsNice()) SendCommand<ShowBigWinCommand>(false);
    if (!IsNice() && !Data<UIBigWinData>()->style) After(0.5, [this] { TellOpener(); });
    CloseUI(root.Get(), int(type_) + kClosingStates, [this] {
      EndOwnSounds();
      SlotSound::Instance().LowerForBigWin(false);
      if (IsNice()) SendCommand<ShowBigWinCommand>(false);
      SendCommand<NottfiyBottomWinCommond>(true);
      CloseSelf();
    });
  }
  void TellOpener() {
    if (const auto call = std::exchange(Data<UIBigWinData>()->closeBack, nullptr)) call();
  }
  // However the display ends, the player gets the coins and the machine goes on.
  void OnClose() override {
    HandOver(0);
    if (style_.pauseTime > 0)
      DelayManager::WaitTime(style_.pauseTime, std::exchange(Data<UIBigWinData>()->closeBack, nullptr));
    else
      TellOpener();
  }
};

void OpenBigWin(UILevel level, UIBigWinData data) {
  const std::string panel = data.style ? data.style->panel : "";
  UIKit::OpenPanel<UIBigWin>(PanelOpenType::Multiple, level, std::move(data), {}, panel);
}
