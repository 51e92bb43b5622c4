// A spin of the base game. Its coins fill the meter, and with a key on the first reel the last one wins a jackpot.

#include "protocol/ThemeCommon/main_game.msg.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10001/dialogs.h"
#include "themes/theme10001/piggy.h"
#include "themes/theme10001/symbols.h"
#include "themes/theme10001/ui_theme.h"

namespace Theme10001 {

class BaseSpins_10001 : public BaseSpins {
  bool promisedCoins_ = false;

  ReelMarks Marks(const Grid& reels) override {
    ReelMarks marks = MarksOf(reels, Pause("MG_ting_scatter"));
    promisedCoins_ = std::ranges::count(marks.light, int(kCoins)) > 0;
    return marks;
  }
  std::string LandingSound(int promise) override {
    return promise == kCoins ? "th10001_coinsmart_stop" : "th10001_jpsymbolsmart_stop";
  }
  std::string LateSound(int promise) override {
    return promise == kCoins ? "th10001_anticipation" : "th10001_symbol_jackpot";
  }
  void ReelLands(int reel, bool isHurried) override {
    BaseSpins::ReelLands(reel, isHurried);
    if (reel == SPIN_COL - 1 && !isHurried && promisedCoins_ && !Slot().HasBonusGame && !Slot().HasFreeGame)
      SlotSound::Instance().PlaySound("th10001_Keep going");
  }
  Task<> BeforeWin(Moment now) override {
    if (now.isReEnter) co_return;
    const auto game = Slot().MainGame;
    if (game && !game->jpWin.empty()) co_await PayJackpot(View().Board(), game->jpWin.front());
    co_await static_cast<UITheme_10001&>(View()).meter->Collect();
  }
};

MachineState* AddBaseSpins(Node& view) { return view.Add<BaseSpins_10001>(); }

}  // namespace Theme10001
