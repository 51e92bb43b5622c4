// Free games on the higher board. When the sun calls them, and in super games always, the highest symbols turn wild.

#include "engine/input.h"
#include "engine/ui/screen.h"
#include "framework/ui_root.h"
#include "protocol/Theme1018.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "slot/machine/boards.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/free_spins.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10018/scarab_spins.h"
#include "ui/widgets/post/post_effects.h"

namespace Theme10018 {

namespace {

class FreeSpins_10018 : public ScarabSpins<FreeSpins> {
 public:
  FreeSpins_10018() {
    usual = {.dialog = "UIFreeStartDialog_10018",
             .endDialog = "UIFreeEndDialog_10018",
             .behind = Transition{.effect = "Effect_Theme10018_Zhuanchang", .sound = "th10018_freegame2_transition"},
             .music = "respingame",
             .begin = {"freegame_star"},
             .end = {"freegame_end"}};
  }

 private:
  bool IsSuper() const { return Own<Slot2::TEgyptFreeGame>(Slot().FreeGame)->trSFG; }
  FeatureDialog DialogOf(FeatureDialog::Kind kind) override {
    FeatureDialog dialog = ScarabSpins::DialogOf(kind);
    dialog.isSuper = IsSuper();
    return dialog;
  }
  const std::vector<msg::Sub<Slot2::TJpWin>>& Jackpots() const override { return Slot().FreeGame->jpWin; }

  // --- Around them ---

  Task<> Enter(Moment now) override {
    const bool begins = now.turn == TURN_SPIN_STATUS::Start;
    const int strips = IsSuper() ? kSuperStrips : kFreeStrips;
    LoadReels(View().BoardAt(FreeBoard), strips, strips);
    if (begins) Theme().LowerRows();
    co_await FreeSpins::Enter(now);
    co_await Theme().OpenRows(!begins);
  }

  // --- A spin ---

  Task<> BeforeWin(Moment now) override {
    if (IsSuper() || Count(kCalls) > 0) co_await Call(now.isReEnter);
    if (!now.isReEnter) co_await TellJackpot();
  }
  Task<> Call(bool isReEnter) {
    constexpr float kSuns = 1.3F, kWaves = 0.8F, kSeen = 1;
    SlotGame& board = View().Board();
    std::vector<Cell> cells;
    for (int x = 0; x < kReels; ++x)
      for (int y = 0; y < kFreeRows; ++y)
        if (board.gameResult.GetSymbolValue(x, y) <= kLastCalled) cells.push_back({x, y});
    if (!isReEnter && Count(kCalls) > 0) {
      Play("bonus_box");
      co_await ShowSuns(kSuns);
    }
    if (cells.empty()) co_return;
    if (!isReEnter) {
      Play("wild_change");
      Wave();
      co_await Pass(kWaves);
    }
    for (const Cell at : cells) {
      board.ReplaceSymbol(at.x, at.y, kWild);
      if (Node* const wild = board.GetCell(at.x, at.y); wild && !isReEnter) PunchScale(*wild, {0.4F, 0.4F, 0}, 0.4F, 1);
    }
    if (!isReEnter) co_await Pass(kSeen);
  }
  Task<> ShowSuns(float seconds) {
    SlotGame& board = View().Board();
    board.IterResultSymbol([&](const ResultSymbol& at, bool) {
      Node* const sun = at.SymbolId == kCalls ? board.GetCell(at.x, at.y) : nullptr;
      if (sun) PunchScale(*sun, {0.5F, 0.5F, 0}, seconds, 3);
    });
    co_await Pass(seconds);
  }
  void Wave() {  // from the sun; without one from the middle
    Vec3 from;
    View().Board().IterResultSymbol([&](const ResultSymbol& at, bool) {
      if (at.SymbolId == kCalls) from = at.SymbolPos;
    });
    const Vec2 start = Input::WorldToScreen({from.x, from.y});
    auto* const wave = UIRoot::Instance().UICamera->node->GetOrAdd<WaterWaveEffect>();
    wave->waveSpeed = 0.35F;
    wave->SetStartPos(start.x, start.y, 0, 0);
  }
};

}  // namespace

MachineState* AddFreeSpins(Node& on) { return on.Add<FreeSpins_10018>(); }

}  // namespace Theme10018
