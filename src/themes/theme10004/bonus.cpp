// The machine's bonus games: a wheel, and a purse that bursts and pays what is in it.

#include "engine/random.h"
#include "engine/resources.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/saved_progress.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/turn_total.h"
#include "slot/sound/slot_sound.h"
#include "slot/wheels/base_reel.h"
#include "slot/widgets/screen_shaker.h"
#include "themes/theme10004/small_slot.h"
#include "themes/theme10004/ui_theme.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"
#include "ui/widgets/button_feedback.h"

using DelayManager::WaitTimeAsync;

namespace Theme10004 {

namespace {

void PlaySound(const char* name) { SlotSound::Instance().PlaySound(name); }

struct UIWheel_10004Data : UIPanelData {
  int result = 0;
  std::vector<std::int64_t> jackpots;  // amounts of the jackpots MINOR, MAJOR and GRAND
  std::function<void()> landed;
};

// The wheel rolls vertically, like a reel. Each result is written on three of its fields.
class UIWheel_10004 : public MachineDialog {
 public:
  UIWheel_10004() { BShowMask = false; }  // its layout darkens only the reels, and leaves the jackpots bright

 private:
  static constexpr int kFields[] = {Grand, PlainGames, Major, ThePurse,      Minor, PrincessGames,
                                    Major, ThePurse,   Grand, PrincessGames, Grand, PlainGames,
                                    Minor, ThePurse,   Major, PrincessGames, Minor, PlainGames};

  Elements<Node> fields{*this, "field{}", PlainGames + 1};
  Elements<Text> worths{*this, "worth{}", Grand + 1};
  Element<Node> strip{*this, "strip"}, nodeAward{*this, "nodeAward"};
  Element<Button> ButtonSpin{*this, "ButtonSpin"};
  Ref<BaseReel> reel_;

  void OnListenButton() override {
    KeepOwnSound(*ButtonSpin->node);
    ButtonSpin->Click([this] {
      ButtonSpin->node->SetActive(false);
      PlaySound("th10004_wheel_click");
      StartRoutine(Spin());
    });
  }
  void OnOpen() override {
    ButtonSpin->SetInteractable(false);
    StartRoutine(Invite());
    nodeAward->SetActive(false);
    WriteJackpots();
    std::vector<BaseReel::ReelIconCfg> icons;
    for (const int field : kFields) {
      Node* const icon = fields[field]->Copy(strip.Get());
      icon->SetActive(true);
      icons.push_back({.key = std::to_string(icons.size()), .node = icon});
    }
    reel_ = strip->Add<BaseReel>();
    constexpr float kSpeed = 2010;
    BaseReel::ReelCfg motion = BaseReel::BonusWheel(5, fields[0]->Size(), kSpeed);
    motion.key = std::to_string(FieldOf(Data<UIWheel_10004Data>()->result));
    motion.deltaType = 2;
    reel_->Init(std::move(icons), std::move(motion), {});
  }
  // Enables the wheel's button, once the transition has left the screen.
  Task<> Invite() {
    constexpr float kTellTime = 0.2F, kPauseBeforeTurn = 1.5F;
    co_await AfterTransition();
    co_await WaitTimeAsync(kTellTime);
    PlaySound("th10004_wheel_tips");
    co_await WaitTimeAsync(kPauseBeforeTurn);
    ButtonSpin->SetInteractable(true);
  }
  void WriteJackpots() {
    constexpr int kDigits = 3;
    const std::vector<std::int64_t>& jackpots = Data<UIWheel_10004Data>()->jackpots;
    for (int i = 0; i < int(jackpots.size()); ++i)
      worths[i]->SetText(Coins::TransSymbolValue(jackpots[std::size_t(i)], kDigits));
  }
  // Each result is on three fields of the wheel. Returns one of these fields at random; 0 if the result is unknown.
  static int FieldOf(int result) {
    std::vector<int> at;
    for (int i = 0; i < int(std::size(kFields)); ++i)
      if (kFields[i] == result) at.push_back(i);
    return at.empty() ? 0 : at[std::size_t(Random::Int(0, int(at.size())))];
  }

  Task<> Spin() {
    constexpr float kStartDelay = 0.6F, kSettleTime = 0.367F, kShowTime = 2;
    co_await WaitTimeAsync(kStartDelay);
    PlaySound("th10004_wheel_round");
    const auto stopped = std::make_shared<Promised<bool>>(*this);
    reel_->ResetCurData(nullptr, [stopped] { stopped->Set(true); });
    reel_->StartSpin();
    co_await *stopped;
    co_await WaitTimeAsync(kSettleTime);
    SlotSound::Instance().StopSound("th10004_wheel_round");
    PlaySound("th10004_wheel_stop");
    nodeAward->SetActive(true);
    Data<UIWheel_10004Data>()->landed();
    ScreenShaker::On(*root->node, 1).run();
    co_await WaitTimeAsync(kShowTime);
    GoOn();  // the machine goes on, but the wheel stays open behind the prize's dialog
  }
};

class Bonus_10004 : public MachineState {
  static constexpr float kHighlightTime = 2;  // seconds for which a jackpot flashes above the reels

  UITheme_10004& Theme() const { return static_cast<UITheme_10004&>(View()); }

  Task<> Result(StepContext) override { co_return; }
  Task<> Enter(StepContext now) override {
    View().UpdateBottomBar(BettingDisplayStatus::BonusNormal, E_FEATURE_GAME::FeatureBonusGame);
    if (View().Shown() != BaseBoard) View().ShowBoard(BaseBoard);
    const auto own = OwnMessage<Slot2::TRirezidoBonusGame>(SlotModel().BonusGame);
    if (own->bonusType == Wheel) co_await TurnWheel(own->wheelRes);
    if (own->bonusType == FullPurse) co_await Burst();
    if (own->bonusType == SmallSlot) {
      co_await Theme().meter->LeadOn();
      co_await PlaySmallSlot();
      Theme().meter->CloseMap();
    }
    TurnTotal::AddRemaining();
    co_await Collected(E_FEATURE_GAME::FeatureBonusGame);
    GetArchitecture().SendEvent(MapStepEvent{});
    View().ContinueTurn(now.isReEnter);
  }

  static Transition Curtain(const char* covers, const char* leaves) {
    return {.effect = "UIChangeAnim2_10004",
            .sound = "th10004_wheel_transition",
            .coverTime = Pause(covers),
            .exitTime = Pause(leaves)};
  }
  Task<> TurnWheel(int result) {
    SlotSound& sound = SlotSound::Instance();
    sound.StopAllLoopMusic();
    co_await SlotGame::AfterEntryPopUps();  // waits for the machine to load, and for its first pop-ups
    PlaySound("th10004_wheel_star");
    PlaySound("th10004_Rirezido Wheel");
    co_await ShowDialog({.panel = "UIWheelDialog_10004",
                         .hasButton = false,
                         .autoCloseDelay = Pause("wheel_trigger_end"),
                         .exitTime = Pause("wheel_in_closeDialog"),
                         .boardTransition = Curtain("wheel_in_change", "wheel_in_close")});
    Theme().jackpots->FreezeForBonus();
    sound.DealMusic_PlayFreeSpinLoopMusic("th10004_wheelbonus_bgm");
    co_await RunDialog<UIWheel_10004>(UIWheel_10004Data{
        .result = result, .jackpots = Theme().jackpots->InBonus(), .landed = [this] { ShineJackpots(); }});
    if (result == PlainGames || result == PrincessGames) co_return;
    for (const auto& won : NotCollected(SlotModel().BonusGame->jpWin)) co_await TellJackpot(won);
    co_await Cover(Curtain("wheel_out_change", "wheel_out_close"));
    CloseWheel();
    Theme().jackpots->ClimbAgain();
    sound.StopAllLoopMusic();
    if (result == ThePurse) co_await Burst();
  }
  void ShineJackpots() {
    for (const auto& won : NotCollected(SlotModel().BonusGame->jpWin))
      Theme().jackpots->HighlightJackpot(won->jpId, kHighlightTime).Detach();
  }
  Task<> TellJackpot(msg::Sub<Slot2::TJpWin> won) {
    if (won->isLocked) co_await Theme().jackpots->HighlightJackpot(won->jpId, kHighlightTime);
    PlaySound("th10004_freegame_result");
    co_await ShowJackpot(won);
  }

  // The purse bursts. A dialog counts up what was in it, and closes by itself.
  Task<> Burst() {
    constexpr float kCountTime = 2, kShowTime = 4.5F;
    co_await Theme().purse->Burst();
    SlotSound::Instance().StopAllLoopMusic();
    PlaySound("th10004_coin_full");
    PlaySound("th10004_number_add");
    DelayManager::WaitTime(kCountTime, [] {
      PlaySound("th10004_coin_settle");
      PlaySound("th10004_Awesome");
    });
    co_await ShowDialog({.panel = "UIBagDialog_10004",
                         .kind = FeatureDialog::Collect,
                         .win = SlotModel().BonusGame->bonusWin,
                         .hasButton = false,
                         .autoCloseDelay = kShowTime,
                         .fill = [](const Node& dialog) {
                           dialog.FindDeep("CollectTitle")->Get<Text>()->SetText("YOUR PURSE BURSTS!");
                           dialog.FindDeep("Prize")->Get<Image>()->sprite =
                               Resources::Load<Sprite>("theme10004/fills_2");
                         }});
  }
};

}  // namespace

MachineState* AddBonus(Node& on) { return on.Add<Bonus_10004>(); }

void CloseWheel() { UIKit::ClosePanel<UIWheel_10004>(); }

}  // namespace Theme10004
