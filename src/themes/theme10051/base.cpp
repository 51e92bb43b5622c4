#include "protocol/Theme1051.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "slot/machine/spin_steps.h"
#include "themes/theme10051/bubble_spins.h"

namespace Theme10051 {

namespace {

class BaseSpins_10051 : public BubbleSpins<BaseSpins> {
  Task<> Result(Moment now) override {
    previewDelay = Pause("MG_win_bonus");
    return BaseSpins::Result(now);
  }
  Bubbles Told() const override {
    const auto own = Own<Slot2::TZevezoDavuderThemeInfo>(Slot().MainGame);
    return {own->specialSymbol, own->scatterItemList};
  }
  // The game goes on meanwhile, unless the wheel gets better, a large win would cover the frogs or something follows.
  Task<> Feed() override {
    constexpr float kSeen = 1.5F;
    const Fed fed = Fed::At(Slot().LastBet);
    if (fed.wheel != Theme().smallWheel->Sectors() || SpinWin::Of(E_FEATURE_GAME::FeatureMainGame).HasDisplay())
      co_return co_await Theme().Feed(fed);
    Theme().frogs->StartRoutine(Theme().Feed(fed));
    if (Slot().HasFreeGame || Slot().HasBonusGame) co_await Pass(kSeen);
  }
};

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10051>(); }

}  // namespace Theme10051
