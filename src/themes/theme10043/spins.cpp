// The base game and the free games.

#include "protocol/Theme1043.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/free_spins.h"
#include "slot/machine/lines_time.h"
#include "slot/machine/spin_steps.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10043/ui_theme.h"
#include "ui/delay_manager.h"

namespace Theme10043 {

namespace {

template <class Spins>
class MineSpins : public Spins {
 protected:
  using StepContext = MachineState::StepContext;
  using Grid = typename Spins::Grid;
  MineSpins() { this->previewDelay = this->Pause("MG_win_bonus"); }

  // Anticipation on the fourth reel, if exactly two special symbols have landed before it.
  AnticipationPlan PlanAnticipation(const Grid& reels) override {
    const AnticipationRule rule{
        .counts = IsSpecial, .from = 2, .to = 2, .reels = 0b01000, .seconds = this->Pause("MG_ting_scatter")};
    return Anticipate(reels, std::span(&rule, 1));
  }
  std::string LandingSound(int) override { return "th10043_scatter"; }
  std::string AnticipationSound(int) override { return "th10043_round_s"; }
};

class BaseSpins_10043 : public MineSpins<BaseSpins> {
  // The wilds are carrots, which fly into a mine cart. A full cart wins a turn of the wheel.
  Task<> BeforeWin(StepContext now) override {
    constexpr float kShowTime = 0.6F;
    std::vector<Vec3> carrots = Cart::CarrotsOn(View().Board());
    if (now.isReEnter || carrots.empty()) co_return;
    if (!View().WasQuickStopped()) co_await DelayManager::WaitTimeAsync(kShowTime);
    const int level = OwnMessage<Slot2::TDezov2ThemeInfo>(SlotModel().MainGame)->wildCollectLv;
    const bool brings = SlotModel().HasBonusGame &&
                        OwnMessage<Slot2::TDezov2BonusGame>(SlotModel().BonusGame)->bgType != int(RespinsOnly);
    Cart& cart = *static_cast<UITheme_10043&>(View()).cart;
    cart.StartRoutine(cart.Collect(std::move(carrots), brings ? Cart::kFullCart : level));
  }
  Task<> ShowFeature(StepContext now) override {
    if (now.isReEnter) co_return;
    const bool isBonus = SlotModel().HasBonusGame;
    const bool isCart =
        isBonus && OwnMessage<Slot2::TDezov2BonusGame>(SlotModel().BonusGame)->bgType != int(RespinsOnly);
    const SymbolType type = isCart ? SymbolType::Wild : isBonus ? SymbolType::Bonus : SymbolType::Scatter;
    co_await ShowTriggerSymbols(View().Board(), {type}, Pause("MG_scatter_enter"));
  }
};

class FreeSpins_10043 : public MineSpins<FreeSpins> {
 public:
  FreeSpins_10043() {
    presentation = {.dialog = "UIFreeDialog_10043",
                    .music = "freegame",
                    .begin = {"freegame_star"},
                    .end = {"freegame_end"},
                    .startDelay = 0.1F,
                    .opensOnce = true,
                    .bell = Bell::Always};
  }

 private:
  Task<> CelebrateBonus() override { co_return; }  // its dialog has shown the win
  Task<> More(int) override { co_return; }         // no dialog: only the bottom bar counts added spins
  Task<> Close(StepContext now) override {
    if (!now.isReEnter && now.from != E_FEATURE_GAME::FeatureBonusGame) co_await RestAfterLastSpin(View().Board());
    co_await FreeSpins::Close(now);
  }
  bool AllowsQuickStop() const override {
    const auto& free = SlotModel().FreeGame;
    return MineSpins::AllowsQuickStop() && !(free && free->totalFreeSpins == free->freeSpins + 1);
  }
};

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10043>(); }
MachineState* AddFreeSpins(Node& on) { return on.Add<FreeSpins_10043>(); }

}  // namespace Theme10043
