#include "protocol/Theme1052.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "slot/machine/kept_place.h"
#include "slot/machine/reel_spins.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/turn_total.h"
#include "slot/machine/untold_jackpots.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10052/ui_theme.h"
#include "ui/delay_manager.h"

using namespace BalloonFair;

namespace Theme10052 {

namespace {

class BaseSpins_10052 : public BaseSpins {
  UITheme_10052& Theme() const { return static_cast<UITheme_10052&>(View()); }
  msg::Sub<Slot2::TFuDaiThemeInfo> Told() const { return Own<Slot2::TFuDaiThemeInfo>(Slot().MainGame); }

  Task<> Result(Moment now) override {
    previewDelay = Pause("MG_win_bonus");
    co_await BaseSpins::Result(now);
    if (Slot().HasFreeGame) UntoldJackpots::SawAll();  // the wheel waits for him, and shows them then
  }
  void ReelLands(int reel, bool isHurried) override {
    BaseSpins::ReelLands(reel, isHurried);
    PlayLanded(View().Board(), reel);
  }
  // Coins fly while the win is counted, unless that would cover them or something follows from them. A wheel may pay,
  // and bring no free games.
  Task<> BeforeWin(Moment now) override {
    if (now.isReEnter) co_return co_await TakeUpWheel();
    const auto told = Told();
    const bool hasWheel = !told->wheelResultList.empty();
    if (!Slot().HasFreeGame && !hasWheel && !SpinWin::Of(E_FEATURE_GAME::FeatureMainGame).HasDisplay()) {
      Theme().balloons->StartRoutine(Collect(Theme().balloons, View().Board(), told->collectLevel));
      co_return;
    }
    co_await Collect(Theme().balloons, View().Board(), told->collectLevel);
    if (!hasWheel) co_return;
    co_await PlayWheel();
    if (!Slot().HasFreeGame) Theme().balloons->Show(told->collectLevel);
  }
  Task<> PlayWheel() {
    co_await Theme().Wheel().PlayBase(Told()->wheelResultList, JackpotWins(Slot().MainGame->jpWin), turned_);
  }
  // He left it, and its free games haven't begun. The total has what it pays already.
  Task<> TakeUpWheel() {
    if (!Slot().HasFreeGame || turned_.Get() >= int(Told()->wheelResultList.size())) co_return;
    if (Slot().FreeGame->freeSpins != Slot().FreeGame->totalFreeSpins) co_return;
    std::int64_t won = 0;
    for (const auto& jackpot : NotCollected(Slot().MainGame->jpWin)) won += jackpot->jpWin;
    TurnTotal::Withhold(won);
    co_await SlotGame::Arrived();  // before that, nothing is heard
    co_await PlayWheel();
  }
  KeptPlace<> turned_{"WheelTurn"};

  static Task<> Collect(Ref<Balloons> balloons, SlotGame& board, Balloons::Levels levels) {
    constexpr float kGrow = 0.6F;
    const bool isAny = co_await balloons->Collect(board);
    balloons->Grow(std::move(levels));
    if (isAny) co_await Pass(kGrow);
  }
  // The wheel has burst its balloons already.
  Task<> ShowFeature(Moment now) override {
    if (now.isReEnter) co_return;
    SlotSound::Instance().PlayCommonBell();
    if (Told()->wheelResultList.empty())
      co_await Theme().balloons->Burst(ColorsOf(Own<Slot2::TFuDaiFreeGame>(Slot().FreeGame)->fgType));
  }
};

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10052>(); }

}  // namespace Theme10052
