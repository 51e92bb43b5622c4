// The base game. A scatter covers another symbol, until the scatter flies to its meter.

#include "protocol/Theme1057.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "slot/machine/spin_steps.h"
#include "slot/sound/slot_sound.h"
#include "slot/widgets/screen_shaker.h"
#include "themes/theme10057/quick_pay.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10057 {

namespace {

class BaseSpins_10057 : public RobotSpins<BaseSpins> {
 public:
  BaseSpins_10057() {
    previewDelay = 2.333F;
    lines = {.won = 0, .none = 0};
    rolls = 0.6F;
  }

 private:
  Element<Node> lamps{*this, "Super"};
  std::vector<msg::Sub<Slot2::TPosValInfo>> scatters_;

  // Quick hits are symbols that pay by how many land. After four of them, all further reels have an anticipation.
  AnticipationPlan PlanAnticipation(const Grid& reels) override {
    const AnticipationRule rules[] = {{.counts = IsQuick,
                                       .from = 4,
                                       .seconds = Pause("MG_ting_scatter"),
                                       .animateDelay = 0.667F,
                                       .animatesEarly = true}};
    AnticipationPlan plan = Anticipate(reels, rules);
    MarkQuickHits(reels, plan);
    return plan;
  }

  Task<> Result(StepContext now) override {
    const auto game = SlotModel().MainGame;
    scatters_.clear();
    if (game && !now.isReEnter) scatters_ = OwnMessage<Slot2::TDider777ThemeInfo>(game)->fgScPos;
    if (!scatters_.empty() && game->wheel) SlotModel().MainGame = WithSymbols(game, scatters_);
    co_await BaseSpins::Result(now);
    SlotModel().MainGame = game;
  }

  void SpinStart() override {
    RobotSpins::SpinStart();
    Theme().meters->ShowAtOnce();
  }

  void ReelLands(int reel, bool isQuickStop) override {
    RobotSpins::ReelLands(reel, isQuickStop);
    // Plays the music again, which an anticipation has muted.
    SlotSound::Instance().DealMusic_OutMuteLoopMusic();
    SlotGame& board = View().Board();
    for (int row = 0; row < board.RowCount; ++row) {
      const int symbol = board.gameResult.GetSymbolValue(reel, row);
      if (!IsScatter(symbol)) continue;
      SlotSound::Instance().PlaySoundWithInterval("th10057_S234_stop", kSoundInterval);
      Theme().meters->Collect(symbol - kFirstScatter, *board.GetCell(reel, row));
    }
  }

  Task<> BeforeWin(StepContext now) override {
    constexpr float kFlightTime = 0.6F;
    const auto game = SlotModel().MainGame;
    if (now.isReEnter || !game) co_return;
    if (!scatters_.empty()) {
      co_await WaitTimeAsync(kFlightTime);
      for (const auto& scatter : scatters_) {
        const Cell at{scatter->pos->x, scatter->pos->y};
        TurnInto(View().Board(), at, game->wheel->reels[std::size_t(at.x)]->symbols[std::size_t(at.y)]);
      }
      Play("S234_move");
    }
    co_await PayQuickHits(Theme(), game->jpWin);
  }

  // `rest`: the part of the win that isn't in the total yet. If this part is large, the whole win is celebrated.
  std::int64_t WinToCelebrate(std::int64_t all, std::int64_t rest) const override {
    return SpinWin::Of(rest).HasDisplay() ? all : rest;
  }

  Task<> ShowFeature(StepContext now) override {
    constexpr float kPause = 1, kLightTime = 0.5F, kSuperTime = 1, kPauseBeforeBell = 2, kShakeTime = 1.5F;
    if (now.isReEnter || !SlotModel().HasFreeGame) co_return;
    const auto own = OwnMessage<Slot2::TDider777FreeGame>(SlotModel().FreeGame);
    SlotSound::Instance().StopAllLoopMusic();
    co_await WaitTimeAsync(kPause);
    co_await Theme().meters->Complete(own->fgType);
    Theme().super->Show();
    if (!Theme().super->IsLocked()) {
      Play("meter_light");
      co_await WaitTimeAsync(kLightTime);
      if (own->isSFG == 1) {
        Play("meter_full");
        PunchScale(*lamps, {0.1F, 0.4F, 0}, kSuperTime, 4);
        co_await WaitTimeAsync(kSuperTime);
      }
    }
    co_await WaitTimeAsync(kPauseBeforeBell);
    SlotSound::Instance().PlayCommonBell();
    Theme().MoveBars(true);
    ScreenShaker::On(*View().node, kShakeTime).run();
    co_await Theme().meters->Empty(own->fgType);
  }
};

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10057>(); }

}  // namespace Theme10057
