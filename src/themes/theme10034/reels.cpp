// The base game and the free games.

#include "protocol/Theme1034.msg.h"
#include "slot/board/held_cells.h"
#include "slot/machine/boards.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/plain_entry.h"
#include "slot/machine/reel_spins.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10034/ui_theme.h"
#include "ui/delay_manager.h"

using DelayManager::WaitTimeAsync;

namespace Theme10034 {

namespace {

constexpr const char* kDialog = "UICollectDialog_10034";

template <class Spins>
class RamSpins : public Spins {
 protected:
  using Moment = MachineState::Moment;

  // Two scatters make the third and the fourth reel late, five boxes those after them.
  ReelMarks Marks(const Grid& reels) override {
    const float seconds = this->Pause("MG_ting_scatter");
    const Promise promises[] = {{.counts = [](int symbol) { return symbol == kScatter || symbol == kDouble; },
                                 .reels = 0b01100,
                                 .seconds = seconds},
                                {.counts = [](int symbol) { return symbol == kBox; }, .from = 5, .seconds = seconds}};
    return Anticipate(reels, promises);
  }
  std::string LandingSound(int promise) override { return promise == 0 ? "th10034_coin1" : "th10034_scatter1"; }
  std::string LateSound(int) override { return "th10034_round_s"; }

  // A double scatter becomes two when it wins.
  Task<> Divide(Moment now, bool wins) {
    constexpr float kTime = 0.667F;
    SlotGame& board = this->View().Board();
    bool isThere = false;
    if (now.isReEnter || !wins) co_return;
    board.IterResultSymbol([&](const ResultSymbol& at, bool) {
      Node* const cell = at.SymbolId == kDouble ? board.GetCell(at.x, at.y) : nullptr;
      if (!cell) return;
      PunchScale(*cell, {0.4F, 0, 0}, kTime, 3);
      isThere = true;
    });
    if (!isThere) co_return;
    Play("coin_division");
    co_await WaitTimeAsync(kTime);
  }
};

class BaseSpins_10034 : public RamSpins<BaseSpins> {
  Task<> BeforeWin(Moment now) override { return Divide(now, Slot().HasFreeGame); }
  Task<> ShowFeature(Moment now) override {
    if (!now.isReEnter)
      co_await ShowBringers(View().Board(), {Slot().HasFreeGame ? SymbolType::Scatter : SymbolType::Bonus},
                            Pause("FG_start_show"));
  }
};

class FreeSpins_10034 : public RamSpins<FreeSpins> {
  Elements<Node> doors{*this, "Door{}", 4, 1};
  std::optional<HeldCells> wild_;

  std::vector<int> WildReels() const { return Own<Slot2::TVudoRoziFreeGame>(Slot().FreeGame)->wildReelIndex; }

  Task<> Open(Moment) override {
    SlotSound::Instance().StopAllLoopMusic();
    Play("freegame_star");
    co_await ShowDialog({.panel = "UIFreeDialog_10034",
                         .spins = Slot().FreeGame->totalFreeSpins,
                         .behind = Transition{.effect = "UIFgTrans_10034", .sound = "th10034_wood_broken"}});
    ShowReels(View().BoardAt(FreeBoard), Slot().MainGame->wheel);
  }
  Task<> Enter(Moment now) override {
    co_await FreeSpins::Enter(now);
    SlotSound::Instance().DealMusic_PlayFreeSpinLoopMusic("th10034_freegame");
  }
  void SpinStart() override {
    FreeSpins::SpinStart();
    if (wild_) wild_->Set({});
  }
  Task<> Result(Moment now) override;
  void ShowWild();
  Task<> BeforeWin(Moment now) override {
    ShowWild();
    return Divide(now, Slot().FreeGame->triggerFreeSpins > 0);
  }
  Task<> ShowFeature(Moment now) override {
    if (!now.isReEnter) co_await ShowBringers(View().Board(), {SymbolType::Bonus}, Pause("FG_start_show"));
  }
  Task<> More(int spins) override {
    return ShowDialog({.panel = "UIFreeDialog_10034", .kind = FeatureDialog::More, .spins = spins});
  }
  Task<> Close(Moment) override {
    SlotSound::Instance().StopAllLoopMusic();
    return ShowDialog({.panel = kDialog, .kind = FeatureDialog::Collect, .win = Slot().GetTotalWin()});
  }
};

// Doors close before the reels. The ram breaks those of the wild ones, then the others, and all reels stand.
Task<> FreeSpins_10034::Result(Moment now) {
  constexpr float kApart = 0.1F, kStand = 0.6F, kBreaks = 0.5F;
  const std::vector<int> wildReels = WildReels();
  if (now.isReEnter || wildReels.empty()) co_return co_await FreeSpins::Result(now);
  Play("wood_door");
  for (const Element<Node>& door : doors) {
    door->SetActive(true);
    door->scale = {1, 0.05F, 1};
    ScaleTo(*door, 1, 0.25F);
    co_await WaitTimeAsync(kApart);
  }
  co_await WaitTimeAsync(kStand);
  const auto isWild = [&](int door) { return std::ranges::count(wildReels, door + 1) != 0; };
  for (const bool wild : {true, false}) {
    Play("wood_broken");
    for (int i = 0; i < doors.Count(); ++i)
      if (isWild(i) == wild) doors[i]->SetActive(false);
    if (wild) ShowWild();
    co_await WaitTimeAsync(kBreaks);
  }
  co_await FreeSpins::Result(now);
  View().Board().QuickStop();
}

void FreeSpins_10034::ShowWild() {
  if (!wild_) wild_.emplace(View().Board(), UILineAnimType::SymbolAfter3);
  for (const int reel : WildReels())
    if (reel > 0 && reel < 5) wild_->Put({reel, 0}, kWild, {1, kRows});
}

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10034>(); }
MachineState* AddFreeSpins(Node& on) { return on.Add<FreeSpins_10034>(); }

}  // namespace Theme10034
