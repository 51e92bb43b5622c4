// The base game, and free games in which coins stay until there are enough for respins.

#include "protocol/Theme1006.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/sticky_coin_spins.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10006/ui_theme.h"

using enum E_FEATURE_GAME;

namespace Theme10006 {

namespace {

enum Promises { Scatters, Coins };

bool IsScatter(int symbol) { return symbol == kScatter; }

AnticipationPlan MarksOf(const Grid& reels, float seconds) {
  const AnticipationRule rules[] = {
      {.counts = IsScatter, .reels = 0b10110, .seconds = seconds},
      {.counts = DragonSpins::IsCoin, .from = kCoinsForRespins - 2, .reels = 0b11110, .seconds = seconds}};
  AnticipationPlan plan = AnticipateOneKind(reels, rules);
  // Symbols that can't complete a feature any more have no landing sound. For each reel, kBefore says how many symbols
  // must have landed on earlier reels:
  //  - first row: scatters
  //  - second row: coins
  constexpr std::ptrdiff_t kBefore[][5] = {{0, 0, 0, 0, 2}, {0, 0, 0, 3, 4}};
  std::ptrdiff_t before[2] = {};
  for (std::size_t reel = 0; reel < reels.size(); ++reel) {
    if (int& sound = plan.sound[reel]; sound >= 0 && before[sound] < kBefore[sound][reel]) sound = -1;
    for (const int rule : {Scatters, Coins}) before[rule] += std::ranges::count_if(reels[reel], rules[rule].counts);
  }
  return plan;
}

std::string SoundOf(int rule, int number) {
  return (rule == Scatters ? "th10006_scatter" : "th10006_land") + std::to_string(number);
}

// Returns the sound of a reel that turns longer. The first such reel of a spin also plays a voice.
std::string LateSoundOf(int rule, bool& hasAnticipated) {
  if (!std::exchange(hasAnticipated, true)) Play("Can you get it");
  return rule == Scatters ? "th10006_scatter_round" : "th10006_land_round";
}

class BaseSpins_10006 : public BaseSpins {
  std::array<int, 2> landed_{};  // number of reels with scatters, and number of reels with coins
  bool hasAnticipated_ = false;  // true once a reel has turned longer in this spin
  bool isSilent_ = false;        // true while a reel lands without a sound

  AnticipationPlan PlanAnticipation(const Grid& reels) override { return MarksOf(reels, Pause("MG_ting_scatter")); }
  std::string LandingSound(int rule) override {
    return isSilent_ ? kSilent : SoundOf(rule, ++landed_[std::size_t(rule)]);
  }
  std::string ReelSound(int) override { return isSilent_ ? kSilent : ""; }
  std::string AnticipationSound(int rule) override { return LateSoundOf(rule, hasAnticipated_); }
  void SpinStart() override {
    BaseSpins::SpinStart();
    landed_ = {};
    hasAnticipated_ = false;
  }
  void ReelLands(int reel, bool isQuickStop) override {
    constexpr int kLast = 4;
    isSilent_ = isQuickStop && reel != kLast;  // after STOP, only the last reel is heard
    BaseSpins::ReelLands(reel, isQuickStop);
    if (reel == kLast && hasAnticipated_ && !SlotModel().HasFreeGame && !SlotModel().HasBonusGame) Play("Keep going");
  }

  // Lets coins fly into the meter.
  Task<> BeforeWin(StepContext now) override {
    SlotGame& board = View().Board();
    std::vector<Vec3> coins;
    board.IterResultSymbol([&](const ResultSymbol& at, bool) {
      if (DragonSpins::IsCoin(at.SymbolId)) coins.push_back(at.SymbolPos);
    });
    if (!now.isReEnter) static_cast<UITheme_10006&>(View()).TheMeters().Collect(coins);
    co_return;
  }
  bool HasCoins() const { return View().Board().GetResultCount(SymbolType::Bonus) >= kCoinsForRespins; }
  // Shows the paylines before free games and before respins; twice as long if the spin has won both.
  float PaylineTime(StepContext) const override {
    return SecondsOf({.won = 1.5F, .none = 0.5F}) * float(SlotModel().HasFreeGame + HasCoins());
  }
  Task<> ShowFeature(StepContext now) override {
    if (now.isReEnter) co_return;
    SlotSound::Instance().StopAllLoopMusic();
    if (SlotModel().HasFreeGame)
      co_await ShowTriggerSymbols(View().Board(), {SymbolType::Scatter}, Pause("MG_scatter_enter"));
    if (HasCoins()) co_await ShowTriggerSymbols(View().Board(), {SymbolType::Bonus}, Pause("MG_scatter_enter"));
  }
};

class FreeSpins_10006 : public StickyCoinSpins {
 public:
  FreeSpins_10006() {
    presentation = {.dialog = "UIFreeDialog_10006",
                    .boardTransition = Transition{.effect = "UIChangeAnim1_10006", .sound = "", .coverTime = 2.5F},
                    .back = Transition{.effect = "Effect_Theme10006_HandLight_Change",
                                       .sound = "th10006_freegame_light",
                                       .coverTime = 2},
                    .music = "free_bgm",
                    .begin = {"freegame_star", "Free games awarded"},
                    .end = {"freegame_end", "Congratulations"},
                    .musicDelay = 0.1F,
                    .startDelay = 0.5F,
                    .bell = Bell::Always,
                    .ownReels = true};
    lines = {.won = 2, .none = 0.5F, .large = 0.5F};
  }

 private:
  int landed_ = 0;               // number of reels on which coins have landed
  bool hasAnticipated_ = false;  // true once a reel has turned longer in this spin

  KeptCoins Kept() const override {
    const auto own = OwnMessage<Slot2::TDragonFireFreeGame>(SlotModel().FreeGame);
    return {own->bonusGrid, own->curBonusGrid};
  }
  bool Stays(int symbol) const override { return DragonSpins::IsCoin(symbol); }

  AnticipationPlan PlanAnticipation(const Grid& reels) override {
    const AnticipationRule rule{.counts = DragonSpins::IsCoin,
                                .from = kCoinsForRespins - 2 - HeldBefore(),
                                .seconds = Pause("MG_ting_scatter")};
    return Anticipate(reels, std::span(&rule, 1));
  }
  std::string LandingSound(int) override { return SoundOf(Coins, ++landed_); }
  std::string AnticipationSound(int) override { return LateSoundOf(Coins, hasAnticipated_); }
  void SpinStart() override {
    StickyCoinSpins::SpinStart();
    landed_ = 0;
    hasAnticipated_ = false;
  }

  FeatureDialog DialogOf(FeatureDialog::Kind kind) override {
    FeatureDialog dialog = StickyCoinSpins::DialogOf(kind);
    if (kind == FeatureDialog::Start) dialog.buttonSound = "th10006_freegame_transition";
    return dialog;
  }
  Task<> Open(StepContext now) override {
    if (now.from == FeatureBonusGame && !now.isReEnter) co_await CelebrateBonus();
    co_await StickyCoinSpins::Open(now);
  }
  Task<> BeforeWin(StepContext now) override {
    static_cast<UITheme_10006&>(View()).TheMeters().Show();
    return StickyCoinSpins::BeforeWin(now);
  }
  Task<> Close(StepContext now) override {
    if (now.from == FeatureBonusGame) co_await CelebrateBonus();  // a bonus won by the last free spin
    co_await StickyCoinSpins::Close(now);
  }
  Task<> ShowFeature(StepContext now) override {
    if (now.isReEnter) co_return;
    SlotSound::Instance().StopAllLoopMusic();
    co_await ShowKept();
  }
};

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10006>(); }
MachineState* AddFreeSpins(Node& on, SlotGame& board) {
  auto* const free = on.Add<FreeSpins_10006>();
  free->KeepOn(board);
  return free;
}

}  // namespace Theme10006
