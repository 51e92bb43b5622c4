// The base game.

#include "protocol/Theme1038.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "slot/events/bars.h"
#include "slot/machine/reel_spins.h"
#include "slot/machine/saved_progress.h"
#include "slot/machine/turn_total.h"
#include "slot/net/answer_time.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "themes/theme10038/ui_theme.h"

namespace Theme10038 {

namespace {

class BaseSpins_10038 : public BaseSpins {
 public:
  BaseSpins_10038() {
    lines = {.won = 1, .none = 1};
    alwaysPlaysReelSound = true;
  }

 private:
  // When the beavers above the reels put on hats: while the reels turn, or after the reels have stopped.
  enum Seen { AtOnce = 1, AtTheEnd };

  UITheme_10038& Theme() const { return static_cast<UITheme_10038&>(View()); }
  msg::Sub<Slot2::TMansionThemeInfo> Message() const {
    return OwnMessage<Slot2::TMansionThemeInfo>(SlotModel().MainGame);
  }
  int HatsAbove() const {
    const auto own = Message();
    const auto& hats = own->perReelAppHatNum;
    return own->appHat == 1 && own->appHatType == AtOnce ? std::accumulate(hats.begin(), hats.end(), 0) : 0;
  }

  void SpinStart() override {
    BaseSpins::SpinStart();
    Theme().rooms->Light(true);
    Theme().beavers->TakeOff();
  }
  // Anticipation after four hats or two house symbols. Hats that are shown above the reels count, too.
  AnticipationPlan PlanAnticipation(const Grid& reels) override {
    constexpr int kHats = 4;
    const float seconds = Pause("MG_ting_scatter");
    const AnticipationRule rules[] = {
        {.counts = [](int symbol) { return symbol == Mansion::kHat; },
         .from = std::max(kHats - HatsAbove(), 0),
         .seconds = seconds},
        {.counts = [](int symbol) { return symbol == Mansion::kScatter; }, .seconds = seconds}};
    return Anticipate(reels, rules);
  }
  void ReelLands(int reel, bool isQuickStop) override {
    BaseSpins::ReelLands(reel, isQuickStop);
    Theme().PlayLanding(reel);
  }
  std::string LandingSound(int) override { return kSilent; }  // PlayLanding has these sounds
  std::string AnticipationSound(int) override { return "th10038_round_s"; }
  void OnStopPressed() override { Theme().Stopped(); }

  Task<> Result(StepContext now) override {
    // A room's prize is paid at the end of the turn. If the player leaves before, re-entry continues the turn.
    if (!now.isReEnter && Rooms::Worth() > 0) KeepTurnOpen(true);
    if (!now.isReEnter && HatsAbove() > 0) Theme().beavers->PutOn(Message()->perReelAppHatNum);
    return BaseSpins::Result(now);
  }
  Task<> BeforeWin(StepContext now) override {
    const auto own = Message();
    if (!now.isReEnter && own->appHat == 1 && own->appHatType == AtTheEnd)
      Theme().beavers->PutOn(own->perReelAppHatNum);
    co_return;
  }

  // A room's prize is paid later than the reels' win.
  std::int64_t PaidLater(StepContext) override { return Rooms::Worth(); }
  Task<> SpinEnd(StepContext now) override {
    if (Rooms::IsJackpotTold()) KeepTurnOpen(false);
    if (now.isReEnter ? !IsTurnOpen(LastAnswer()) : !Rooms::IsOpen()) co_return co_await BaseSpins::SpinEnd(now);
    co_await BeforeWin(now);
    if (now.isReEnter) TurnTotal::Withhold(Rooms::Worth());
    View().ShowLines();
    // If no feature follows, the reels' win is celebrated later, together with the room's prize.
    const std::int64_t won = TurnTotal::Outstanding() - Rooms::Worth();
    if (GetSystem<ISlotGameSystem>()->CheckIsSpinFinish() || !SpinWin::Of(won).HasDisplay())
      TurnTotal::AddPart(won);
    else
      co_await ShowWin(now);
    constexpr float kLineTime = 1;
    if (!now.isReEnter && View().Board().GetWinLineCount() > 0) co_await SkippableWait(kLineTime);
    View().Board().HideShowServerLine();
    co_await Theme().rooms->Visit([] { KeepTurnOpen(false); });
    GetArchitecture().SendEvent(
        BottomSpinEndEvent{.State = int(BettingDisplayStatus::Normal), .CanUpdateFreeGameTime = true});
    View().ContinueTurn(now.isReEnter);
  }
  Task<> Lines(StepContext now) override {
    if (!now.isReEnter) SlotSound::Instance().StopAllLoopMusic();
    return BaseSpins::Lines(now);
  }
  Task<> ShowFeature(StepContext now) override {
    constexpr float kCelebrationTime = 2.867F;
    if (now.isReEnter) co_return;
    Theme().beavers->Celebrate();
    co_await ShowTriggerSymbols(View().Board(), {SymbolType::Bonus}, kCelebrationTime);
  }
};

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10038>(); }

}  // namespace Theme10038
