// The base game and the free games.

#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "slot/machine/boards.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/free_spins.h"
#include "slot/machine/spin_steps.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10080/ui_theme.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;

namespace Theme10080 {

namespace {

template <class Spins>
class CargoSpins : public Spins {
 protected:
  using StepContext = MachineState::StepContext;
  CargoSpins() { this->stopPlaysOneSound = true; }

  // Two scatters cause an anticipation, and so do four bonus symbols.
  AnticipationPlan PlanAnticipation(const Grid& reels) override {
    constexpr int kLastReel = 4, kScattersNeeded = 3;
    constexpr float kAnimateDelay = 0.05F;
    const float seconds = this->Pause("MG_ting_scatter");
    const auto isScatter = [](int symbol) { return symbol == kScatter; };
    const auto stirs = std::same_as<Spins, BaseSpins> ? std::optional(kAnimateDelay) : std::nullopt;
    const AnticipationRule rules[] = {
        {.counts = isScatter, .seconds = seconds, .animateDelay = stirs},
        {.counts = [](int symbol) { return IsBonus(symbol); }, .from = 4, .seconds = seconds}};
    AnticipationPlan plan = Anticipate(reels, rules);
    std::ptrdiff_t scatters = 0;
    for (const std::vector<int>& reel : reels) scatters += std::ranges::count_if(reel, isScatter);
    if (scatters < kScattersNeeded && plan.sound.size() > kLastReel && plan.sound[kLastReel] == 0)
      plan.sound[kLastReel] = HasBonus(reels[kLastReel]) ? 1 : -1;
    hasScatter_ = std::ranges::count(plan.sound, 0) > 0;
    hasBonus_ = std::ranges::any_of(reels, HasBonus);
    hasBoth_.clear();
    for (std::size_t reel = 0; reel < plan.sound.size(); ++reel)
      hasBoth_.push_back(plan.sound[reel] == 0 && HasBonus(reels[reel]));
    return plan;
  }
  void ReelLands(int reel, bool isQuickStop) override {
    number_ = std::to_string(isQuickStop ? 1 : reel + 1);
    Spins::ReelLands(reel, isQuickStop);
    // After STOP, the last reel is heard for all reels, also for those that have landed before.
    const bool hasBoth = isQuickStop ? this->IsLast(reel) && hasScatter_ && hasBonus_
                                     : std::size_t(reel) < hasBoth_.size() && hasBoth_[std::size_t(reel)];
    if (hasBoth) Play("land" + number_);
  }
  std::string LandingSound(int rule) override { return (rule == 0 ? "th10080_scatter" : "th10080_land") + number_; }
  std::string AnticipationSound(int) override { return "th10080_round_s"; }

  Task<> ShowTriggers(SymbolType type) {
    return ShowTriggerSymbols(this->View().Board(), {type}, this->Pause("MG_scatter_enter"));
  }

 private:
  static bool HasBonus(const std::vector<int>& reel) { return std::ranges::any_of(reel, &IsBonus); }
  std::string number_;         // number of the landing reel, from 1; a part of the names of landing sounds
  std::vector<bool> hasBoth_;  // for each reel: true if a scatter and a bonus symbol land on it
  bool hasScatter_ = false, hasBonus_ = false;  // true if a scatter or a bonus symbol lands with a sound
};

class BaseSpins_10080 : public CargoSpins<BaseSpins> {
  Task<> Result(StepContext now) override {
    previewDelay = 2.5F;
    return BaseSpins::Result(now);
  }
  Task<> ShowFeature(StepContext now) override {
    static_cast<UITheme_10080&>(View()).lamps->Show();
    if (now.isReEnter) co_return;
    if (SlotModel().HasPickGame || SlotModel().HasFreeGame) co_await ShowTriggers(SymbolType::Scatter);
    if (SlotModel().HasBonusGame) co_await ShowTriggers(SymbolType::Bonus);
  }
};

class FreeSpins_10080 : public CargoSpins<FreeSpins> {
 public:
  FreeSpins_10080() {
    previewDelay = 2.5F;
    presentation = {.dialog = "UIFreeDialog_10080",
                    .moreDialog = "UIFreeAddDialog_10080",
                    .endDialog = "UIFreeEndDialog_10080",
                    .music = "freegame_bgm",
                    .begin = {"freegame_star", "FG"},
                    .more = {"Retrigger"},
                    .end = {"freegame_end", "End"},
                    .moreDialogTime = 5,
                    .opensOnce = true,
                    .bell = Bell::Never,
                    .paysAtPress = true,
                    .ownReels = true};
  }

 private:
  FeatureDialog DialogOf(FeatureDialog::Kind kind) override {
    FeatureDialog dialog = CargoSpins::DialogOf(kind);
    if (kind == FeatureDialog::Start) dialog.inputDelay = 0.667F, dialog.autoCloseDelay = 5;
    return dialog;
  }
  Task<> More(int spins) override {
    constexpr float kPause = 1;
    if (SlotModel().HasBonusGame) co_return;  // the bonus is announced instead of the added spins
    co_await CargoSpins::More(spins);
    co_await DelayManager::WaitTimeAsync(kPause);
  }
  Task<> Close(StepContext now) override {
    // The last free spin may have won a bonus: celebrates the bonus's win.
    if (now.from == FeatureBonusGame) co_await CelebrateBonus();
    co_await CargoSpins::Close(now);
  }
  Task<> Enter(StepContext now) override {
    constexpr int kFreeReels = 1011, kSuperReels = 1012;
    if (now.from != FeatureBonusGame || now.turn == TURN_SPIN_STATUS::Start)
      LoadReels(View().BoardAt(FreeBoard), SlotModel().FreeGame->avgBet ? kSuperReels : kFreeReels, kFreeReels);
    return CargoSpins::Enter(now);
  }
  // Shows a wild directly above and below each reel's visible rows. These wilds are only decoration.
  void LandAll(StepContext now) override {
    if (const auto& game = SlotModel().FreeGame)
      for (const auto& rows : {game->upWheel, game->downWheel})
        for (std::size_t reel = 0; rows && reel < rows->reels.size(); ++reel)
          if (!rows->reels[reel]->symbols.empty()) rows->reels[reel]->symbols.front() = kWild;
    FreeSpins::LandAll(now);
  }
  Task<> ShowFeature(StepContext now) override {
    if (!now.isReEnter) co_await ShowTriggers(SymbolType::Bonus);
  }
};

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10080>(); }
MachineState* AddFreeSpins(Node& on) { return on.Add<FreeSpins_10080>(); }

}  // namespace Theme10080
