#include "protocol/Theme1052.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "slot/events/board.h"
#include "slot/machine/reel_spins.h"
#include "slot/machine/saved_progress.h"
#include "slot/machine/turn_total.h"
#include "slot/machine/unseen_jackpots.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10052/ui_theme.h"
#include "ui/delay_manager.h"

using namespace BalloonFair;
using DelayManager::WaitTimeAsync;

namespace Theme10052 {

namespace {

class BaseSpins_10052 : public BaseSpins {
 public:
  BaseSpins_10052() { lines = {.won = 0, .none = 0}, rolls = 0.6F; }

 private:
  UITheme_10052& Theme() const { return static_cast<UITheme_10052&>(View()); }
  msg::Sub<Slot2::TFuDaiThemeInfo> Message() const { return OwnMessage<Slot2::TFuDaiThemeInfo>(SlotModel().MainGame); }

  Task<> Result(StepContext now) override {
    previewDelay = Pause("MG_win_bonus");
    isReEntry_ = now.isReEnter, isFlying_ = false;
    co_await BaseSpins::Result(now);
    // The ferris wheel shows its jackpots itself, so no other dialog may show them again.
    if (SlotModel().HasFreeGame) UnseenJackpots::SawAll();
  }
  void ReelLands(int reel, bool isQuickStop) override {
    BaseSpins::ReelLands(reel, isQuickStop);
    PlayLanded(View().Board(), reel);
  }
  void OnListenEvent() override {
    BaseSpins::OnListenEvent();
    Listen<ReelStopEvent>([this](const ReelStopEvent& event) {
      if (event.Slot != &View().Board() || View().State() != E_FEATURE_GAME::FeatureMainGame || isReEntry_) return;
      const bool callsWheel = !Message()->wheelResultList.empty();
      if (Theme().balloons->Collect(View().Board(), event.ActiveReel, callsWheel)) isFlying_ = true;
    });
  }
  // Shows how the balloons grow after coins have flown into them. Then plays the ferris wheel if it was won.
  Task<> BeforeWin(StepContext now) override {
    if (now.isReEnter) co_return co_await ContinueWheel();
    const auto told = Message();
    const float delay = isFlying_ ? Balloons::kArrivalTime : 0;
    if (isFlying_) Theme().balloons->StartRoutine(Theme().balloons->Grow(told->collectLevel, delay));
    if (told->wheelResultList.empty()) co_return;
    co_await WaitTimeAsync(delay);
    co_await PlayWheel();
    if (!SlotModel().HasFreeGame) Theme().balloons->Show(told->collectLevel);
  }
  Task<> PlayWheel() {
    co_await Theme().Wheel().PlayBase(Message()->wheelResultList, JackpotWins(SlotModel().MainGame->jpWin), turned_);
  }
  // After re-entry, continues an interrupted wheel, which adds its jackpots to the displayed total.
  Task<> ContinueWheel() {
    if (!SlotModel().HasFreeGame || turned_.Get() >= int(Message()->wheelResultList.size())) co_return;
    if (SlotModel().FreeGame->freeSpins != SlotModel().FreeGame->totalFreeSpins) co_return;
    std::int64_t won = 0;
    for (const auto& jackpot : NotCollected(SlotModel().MainGame->jpWin)) won += jackpot->jpWin;
    TurnTotal::Withhold(won);
    co_await SlotGame::AfterEntryPopUps();  // after re-entry, loading and pop-ups come first
    Play("light");
    Theme().balloons->LightLamps(true);
    co_await PlayWheel();
  }
  SavedProgress<> turned_{"WheelTurn"};
  bool isReEntry_ = false, isFlying_ = false;

  // Balloons burst before free games begin, unless the ferris wheel has already burst them.
  Task<> ShowFeature(StepContext now) override {
    constexpr float kRingTime = 1.5F;
    if (now.isReEnter) co_return;
    SlotSound::Instance().PlayCommonBell();
    if (!Message()->wheelResultList.empty()) co_return;
    co_await WaitTimeAsync(kRingTime);
    co_await Theme().balloons->Burst(ColorsOf(OwnMessage<Slot2::TFuDaiFreeGame>(SlotModel().FreeGame)->fgType));
  }
};

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10052>(); }

}  // namespace Theme10052
