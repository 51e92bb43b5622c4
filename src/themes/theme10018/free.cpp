// Free games on the higher board. When a sun lands, the best symbols turn wild.

#include "engine/frame.h"
#include "engine/input.h"
#include "engine/time.h"
#include "engine/ui/screen.h"
#include "framework/ui_root.h"
#include "protocol/Theme1018.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "slot/machine/boards.h"
#include "slot/machine/feature_dialog.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10018/scarab_spins.h"
#include "ui/delay_manager.h"
#include "ui/widgets/post/post_effects.h"

using DelayManager::WaitTimeAsync;

namespace Theme10018 {

namespace {

class FreeSpins_10018 : public ScarabGames {
 public:
  FreeSpins_10018() {
    presentation = {.dialog = "UIFreeStartDialog_10018",
                    .endDialog = "UIFreeEndDialog_10018",
                    .music = "respingame",
                    .begin = {"freegame_star"},
                    .end = {"freegame_end"},
                    .startDelay = 1,
                    .reopensOnReturn = false};
  }

 private:
  bool IsSuper() const { return OwnMessage<Slot2::TEgyptFreeGame>(SlotModel().FreeGame)->trSFG; }
  FeatureDialog DialogOf(FeatureDialog::Kind kind) override {
    FeatureDialog dialog = ScarabGames::DialogOf(kind);
    dialog.isSuper = IsSuper();
    return dialog;
  }

  // --- Start of the free games ---

  // Starts or continues the free games. At the start, the music waits until the board has its full height.
  Task<> Enter(StepContext now) override {
    constexpr float kMusicDelay = 2;
    const bool isResumed =
        now.isReEnter && now.from != E_FEATURE_GAME::FeatureBonusGame;  // free games that follow a bonus begin now
    const bool begins = now.turn == TURN_SPIN_STATUS::Start && !isResumed;
    const int strips = IsSuper() ? kSuperStrips : kFreeStrips;
    LoadReels(View().BoardAt(FreeBoard), strips, strips);
    if (begins) Theme().LowerRows();
    presentation.musicDelay = begins ? kMusicDelay : 0;
    co_await FreeSpins::Enter(now);
    co_await Theme().OpenRows(!begins);
  }

  // --- A spin ---

  void SpinStart() override {
    ScarabGames::SpinStart();
    hasReply_ = false;
  }
  void LandAll(StepContext now) override {
    hasReply_ = true;
    ScarabGames::LandAll(now);
  }
  // A sun symbol sends a wave over the screen after it has landed.
  void ReelLands(int reel, bool isQuickStop) override {
    constexpr float kSwellTime = 1.3F;
    ScarabGames::ReelLands(reel, isQuickStop);
    SlotGame& board = View().Board();
    for (int row = 0; hasReply_ && row < kFreeRows; ++row) {
      if (board.gameResult.GetSymbolValue(reel, row) != kSunSymbol) continue;
      sunLandedAt_ = Time::Now();
      Play("bonus_box");
      if (Node* const sun = board.GetCell(reel, row)) PunchScale(*sun, {0.5F, 0.5F, 0}, kSwellTime, 3);
      ::After(*this, kSwellTime, [this] { Wave(); });
    }
  }

  Task<> BeforeWin(StepContext now) override {
    constexpr float kWaveTime = 0.8F, kShowTime = 1, kCallTime = 2.133F, kSunShowTime = 3.667F;
    const std::vector<Cell> called = Called();
    const bool hasSun = Count(kSunSymbol) > 0;
    if (now.isReEnter) {
      if (IsSuper() || hasSun) TurnWild(called, true);
      co_return;
    }
    if (IsSuper() && !called.empty()) {
      Wave();
      co_await WaitTimeAsync(kWaveTime);
      TurnWild(called, false);
      co_await WaitTimeAsync(kShowTime);
    } else if (!IsSuper() && hasSun) {
      const double end = Time::Now() + kSunShowTime;
      co_await WaitTimeAsync(float(sunLandedAt_ + kCallTime - Time::Now()));
      TurnWild(called, false);
      co_await WaitTimeAsync(float(end - Time::Now()));
    }
    co_await TellJackpot();
  }
  std::vector<Cell> Called() const {
    std::vector<Cell> cells;
    for (int x = 0; x < kReels; ++x)
      for (int y = 0; y < kFreeRows; ++y)
        if (View().Board().gameResult.GetSymbolValue(x, y) <= kLastCalledSymbol) cells.push_back({x, y});
    return cells;
  }
  void TurnWild(const std::vector<Cell>& cells, bool isAtOnce) {
    SlotGame& board = View().Board();
    for (const Cell at : cells) {
      board.ReplaceSymbol(at.x, at.y, kWild);
      if (Node* const wild = board.GetCell(at.x, at.y); wild && !isAtOnce) PunchScale(*wild, {0.4F, 0.4F, 0}, 0.4F, 1);
    }
  }
  void Wave() {  // the wave starts at the sun, or in the middle if there is none
    Play("wild_change");
    Vec3 from;
    View().Board().IterResultSymbol([&](const ResultSymbol& at, bool) {
      if (at.SymbolId == kSunSymbol) from = at.SymbolPos;
    });
    const Vec2 start = Input::WorldToScreen({from.x, from.y});
    auto* const wave = UIRoot::Instance().UICamera->node->GetOrAdd<WaterWaveEffect>();
    wave->waveSpeed = 0.35F;
    wave->SetStartPos(start.x, start.y, 0, 0);
  }
  bool hasReply_ = false;   // true once the server has sent this spin's result
  double sunLandedAt_ = 0;  // time at which the last sun landed, in seconds
};

}  // namespace

MachineState* AddFreeSpins(Node& on) { return on.Add<FreeSpins_10018>(); }

}  // namespace Theme10018
