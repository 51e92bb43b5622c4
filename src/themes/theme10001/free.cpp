// Free games, and those of the map's buildings on boards of their own. A pink piggy pays, a golden one also brings
// another spin.

#include "protocol/ThemeCommon.msg.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10001/dialogs.h"
#include "themes/theme10001/piggy.h"
#include "themes/theme10001/symbols.h"
#include "themes/theme10001/ui_theme.h"
#include "ui/delay_manager.h"

using DelayManager::WaitTimeAsync;

namespace Theme10001 {

namespace {

SlotSound& Sound() { return SlotSound::Instance(); }

}  // namespace

class FreeSpins_10001 : public FreeSpins {
 protected:
  UITheme_10001& Theme() { return static_cast<UITheme_10001&>(View()); }

  int BoardNumber() override { return int(SpinBoardType::FreeSpin_normal); }
  ReelMarks Marks(const Grid& reels) override {
    ReelMarks marks = MarksOf(reels, Pause("MG_ting_scatter"), true);
    MarkPiggies(reels, marks);
    return marks;
  }
  static void MarkPiggies(const Grid& reels, ReelMarks& marks) {
    for (std::size_t reel = 0; reel < reels.size(); ++reel)
      if (std::ranges::any_of(reels[reel], IsPiggy)) marks.sound[reel] = kPiggies;
  }
  std::string LandingSound(int promise) override {
    return promise == kPiggies ? "th10001_piggysmart_stop" : "th10001_jpsymbolsmart_stop";
  }
  std::string LateSound(int) override { return "th10001_symbol_jackpot"; }

  Task<> Open(Moment) override {
    ShowScatters(View().Board());
    Sound().PlaySoundNoMusic("th10001_fg_bell");
    co_await WaitTimeAsync(Pause("FG_start_show"));
    Sound().PlaySound("th10001_free_intro");
    co_await ShowFreeDialog(FeatureDialog::Start, Slot().FreeGame->totalFreeSpins);
  }
  Task<> BeforeWin(Moment now) override {
    const auto game = Slot().FreeGame;
    if (!now.isReEnter && game && !game->jpWin.empty()) co_await PayJackpot(View().Board(), game->jpWin.front(), true);
    co_await ShowPiggies(View().Board(), FreeGame()->perPiggyWin, now.isReEnter && !FreeGame()->mapFg);
  }
  Task<> More(int spins) override {
    Sound().PlaySoundNoMusic("th10001_fg_bell");
    co_await ShowFreeDialog(FeatureDialog::More, spins);
    Sound().DealMusic_PlayFreeSpinLoopMusic("th10001_free_bgm");
  }
  Task<> Close(Moment) override {
    Sound().PlaySoundNoMusic("th10001_free_dialog_collect_show");
    return ShowFreeDialog(FeatureDialog::Collect);
  }

 private:
  static constexpr int kPiggies = 2;  // after the promises of the base game
};

// There are no jackpots, and the spins that golden piggies bring are only counted.
class MapSpins_10001 : public FreeSpins_10001 {
  int BoardNumber() override {
    const auto map = Map();
    return int(BoardOfBuilding(Stage(), map->isOneRow, map->isTwoRow));
  }
  ReelMarks Marks(const Grid& reels) override {
    ReelMarks marks = Anticipate(reels, {});
    MarkPiggies(reels, marks);
    return marks;
  }
  Task<> Open(Moment) override {
    co_await Theme().meter->Advance(Pause("SFG_end_showmap"));  // it reaches the building
    Sound().PlaySoundNoMusic("th10001_fg_bell");
    co_await WaitTimeAsync(Pause("SFG_start_show"));
    Sound().PlaySound("th10001_map_start");
    co_await ShowSuperFreeDialog(FeatureDialog::Start, Slot().FreeGame->totalFreeSpins);
    View().ShowBoard(BoardNumber());
    co_await Theme().OpenRows();
  }
  Task<> More(int) override { co_return; }
  Task<> Close(Moment) override {
    Sound().PlaySoundNoMusic("th10001_map_collect");
    return ShowSuperFreeDialog(FeatureDialog::Collect);
  }
};

MachineState* AddFreeSpins(Node& view) { return view.Add<FreeSpins_10001>(); }
MachineState* AddMapSpins(Node& view) { return view.Add<MapSpins_10001>(); }

}  // namespace Theme10001
