// The base game.

#include "protocol/Theme1055.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "slot/machine/reel_spins.h"
#include "slot/machine/spin_steps.h"
#include "themes/theme10055/ui_theme.h"

namespace Theme10055 {

namespace {

class BaseSpins_10055 : public BaseSpins {
 public:
  BaseSpins_10055() { stopPlaysOneSound = true; }

 private:
  UITheme_10055& Theme() const { return static_cast<UITheme_10055&>(View()); }

  Task<> Result(StepContext now) override {
    previewDelay = Pause("MG_win_bonus");
    FillCrackers();
    return BaseSpins::Result(now);
  }

  // Puts a coin into each cracker symbol: the coin that the bonus begins with, or a random one.
  void FillCrackers() {
    const auto& game = SlotModel().MainGame;
    if (!game) return;
    const std::vector<Grid> boards = GridsOf(OwnMessage<Slot2::TBaoZhuBonusGame>(SlotModel().BonusGame)->themeRespin);
    const auto fill = [&](const auto& wheel, const Grid& coins) {
      for (std::size_t x = 0; wheel && x < wheel->reels.size(); ++x)
        for (std::size_t y = 0; y < wheel->reels[x]->symbols.size(); ++y) {
          std::int32_t& symbol = wheel->reels[x]->symbols[y];
          if (symbol < kFirstCracker || symbol >= kFirstCracker + kColours) continue;
          const int coin = x < coins.size() && y < coins[x].size() ? coins[x][y] : 0;
          symbol = coin != 0 ? CrackerWith(symbol - kFirstCracker, coin)
                             : View().BoardAt(BaseBoard).GetReplaceWightSymbolId(symbol, 0);
        }
    };
    fill(game->wheel, boards.empty() ? Grid() : boards.front());
    fill(game->upWheel, {});
    fill(game->downWheel, {});
  }

  AnticipationPlan PlanAnticipation(const Grid& reels) override {
    const AnticipationRule crackers[] = {{.counts = [](int symbol) { return ColourOf(symbol) >= 0; }, .reels = 0}};
    return Anticipate(reels, crackers);
  }
  std::string LandingSound(int) override { return "th10055_scatter_stop"; }

  Task<> BeforeWin(StepContext now) override {
    if (now.isReEnter) co_return;
    Task<> flight = Theme().wheels->Collect(View().Board(), Theme().Levels());
    if (!SlotModel().HasBonusGame) co_return std::move(flight).Detach();
    co_await flight;
  }
  Task<> ShowFeature(StepContext now) override {
    constexpr float kShowTime = 1;
    Theme().lights->Show();
    const bool isFull = OwnMessage<Slot2::TBaoZhuMapInfo>(SlotModel().MapInfo)->mapCredits >= kLights;
    if (!now.isReEnter && !Theme().lights->IsLocked()) {
      Play(isFull ? "meter_10th" : "meter_light");
      if (isFull) Play("collect_full");
    }
    if (!now.isReEnter) co_await ShowTriggerSymbols(View().Board(), {SymbolType::Bonus}, kShowTime);
  }
};

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10055>(); }

}  // namespace Theme10055
