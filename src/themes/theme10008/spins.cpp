// The base game, and free games. In super free games, coins stay until there are enough for respins.

#include "api/sdk_system.h"
#include "engine/frame.h"
#include "protocol/Theme1008.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "slot/machine/boards.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/sticky_coin_spins.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "themes/theme10008/ui_theme.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;

namespace Theme10008 {

namespace {

enum Promises { Scatters, Coins };

std::string SoundOf(int rule, int number) {
  return (rule == Scatters ? "th10008_scatter_" : "th10008_land_") + std::to_string(number);
}

// Plans which reels turn longer before a possible win. For scatters, that is only the last of the five reels.
AnticipationPlan MarksOf(const Grid& reels, int held, float seconds) {
  const AnticipationRule rules[] = {
      {.counts = [](int symbol) { return symbol == kScatter; }, .reels = 0b10000, .seconds = seconds},
      {.counts = HelperRespins::IsBonus, .from = kCoinsForRespins - 2 - held, .seconds = seconds}};
  AnticipationPlan plan = AnticipateOneKind(reels, rules);
  std::array<int, 2> seen{};
  // symbols that can't complete a feature any more have no landing sound
  for (std::size_t reel = 0; reel < reels.size(); ++reel) {
    const auto lands = [&](int rule, std::initializer_list<int> least) {
      const auto here = std::ranges::count_if(reels[reel], rules[rule].counts);
      seen[std::size_t(rule)] += int(here);
      return here > 0 && seen[std::size_t(rule)] >= least.begin()[reel];
    };
    const bool isScatter = lands(Scatters, {1, 1, 1, 1, 3}), isCoin = lands(Coins, {1, 1, 1, 3, kCoinsForRespins});
    plan.sound[reel] = isScatter ? Scatters : isCoin ? Coins : -1;
  }
  return plan;
}

// When the first reel of a spin turns longer, a voice cheers. The board shakes, and the bars leave the screen.
template <class Spins>
class ApeSpins : public Spins {
 protected:
  UITheme_10008& Theme() const { return static_cast<UITheme_10008&>(this->View()); }
  // Plans which reels turn longer. `held`: number of coins that stay on the board.
  AnticipationPlan Marks(const std::vector<std::vector<int>>& reels, int held) {
    AnticipationPlan plan = MarksOf(reels, held, this->Pause("MG_ting_scatter"));
    hasScatterSound_ = std::ranges::count(plan.sound, int(Scatters)) > 0;
    isScatterNext_ = !this->HasPreview() && plan.Lit(kLast) && plan.light[kLast] == Scatters;
    return plan;
  }
  // After STOP, all reels share one sound. The scatters' sound replaces that of the coins.
  std::string LandingSound(int rule) override {
    if (isHurried_ && rule == Coins && hasScatterSound_) return kSilent;
    return SoundOf(rule, ++landed_[std::size_t(rule)]);
  }
  std::string AnticipationSound(int) override {
    if (!std::exchange(hasAnticipated_, true)) Play("Come on");
    Excite();
    return "th10008_speed_up";
  }
  void ReelLands(int reel, bool isQuickStop) override {
    isHurried_ = isHurried_ || isQuickStop;
    Spins::ReelLands(reel, isQuickStop);
    // Before a last reel that may bring free games, the board already shakes when the middle reel has landed.
    if (reel == kLast / 2 && isScatterNext_ && !isQuickStop) Excite();
    if (reel != kLast) return;
    if (std::exchange(isExcited_, false)) Theme().MoveBars(false), Theme().EndShake();
    if (hasAnticipated_ && !this->SlotModel().HasFreeGame && !this->SlotModel().HasBonusGame) Play("Almost get it");
  }
  void SpinStart() override {
    Spins::SpinStart();
    landed_ = {};
    hasAnticipated_ = isHurried_ = false;
  }

  // Lets wilds fly into the chest. The game waits for them, unless STOP was pressed or automatic play is on.
  Task<> CollectWilds() {
    constexpr float kShowTime = 0.633F;
    std::vector<Vec3> wilds;
    this->View().Board().IterResultSymbol([&](const ResultSymbol& at, bool) {
      if (at.SymbolId == kWild) wilds.push_back(at.SymbolPos);
    });
    Theme().TheMeters().Collect(wilds);
    if (!wilds.empty() && !isHurried_ && !this->SlotModel().IsAutoSpin())
      co_await DelayManager::WaitTimeAsync(kShowTime);
  }

 private:
  static constexpr int kLast = 4;
  void Excite() {
    if (!std::exchange(isExcited_, true)) Theme().MoveBars(true), Theme().ShakeWhileReelsTurn();
  }

  std::array<int, 2> landed_{};   // number of reels with scatters, and number of reels with coins
  bool hasAnticipated_ = false;   // true once a reel has turned longer in this spin
  bool isScatterNext_ = false;    // true: the last reel turns longer, because it may bring free games
  bool isExcited_ = false;        // true while the bars are away and the board shakes
  bool isHurried_ = false;        // true once STOP was pressed in this spin
  bool hasScatterSound_ = false;  // true: scatters land in this spin, and are heard
};

class BaseSpins_10008 : public ApeSpins<BaseSpins> {
  AnticipationPlan PlanAnticipation(const Grid& reels) override { return Marks(reels, 0); }
  bool HasCoins() const { return View().Board().GetResultCount(SymbolType::Bonus) >= kCoinsForRespins; }
  // Shows the paylines before free games and before respins; twice as long if the spin has won both.
  float PaylineTime(StepContext) const override {
    return SecondsOf({.won = 3.4F, .none = 0.5F}) * float(SlotModel().HasFreeGame + HasCoins());
  }
  Task<> BeforeWin(StepContext now) override {
    if (!now.isReEnter) co_await CollectWilds();
  }
  Task<> ShowFeature(StepContext now) override {
    if (now.isReEnter) co_return;
    SlotSound::Instance().StopAllLoopMusic();
    if (SlotModel().HasFreeGame)
      co_await ShowTriggerSymbols(View().Board(), {SymbolType::Scatter}, Pause("MG_scatter_enter"));
    if (HasCoins()) co_await ShowTriggerSymbols(View().Board(), {SymbolType::Bonus}, Pause("MG_scatter_enter"));
  }
};

// Lets the phone vibrate during the transition.
void ShakePhone(Node& curtain) {
  // start and length, in seconds
  constexpr std::pair<float, float> kShakes[] = {{0.733F, 0.1F}, {1.267F, 0.1F}, {2.067F, 0.3F}};
  for (const auto [at, seconds] : kShakes)
    After(curtain, at, [seconds] { GameApp::Interface().GetSystem<ISDKSystem>()->Shock(seconds); });
}

class FreeSpins_10008 : public ApeSpins<StickyCoinSpins> {
 public:
  FreeSpins_10008() {
    presentation = {.dialog = "UIFreeDialog_10008",
                    .moreDialog = "UIFreeAddDialog_10008",
                    .boardTransition = Transition{.effect = "Effect_Theme10008_jingang_FreeChange",
                                                  .sound = "th10008_freegame_transition",
                                                  .coverTime = 2.18F,
                                                  .heard = 0.5F,
                                                  .fill = ShakePhone},
                    .music = "free_bgm",
                    .begin = {"freegame_star", "Free games awarded"},
                    .more = {"freegame_star"},
                    .end = {"freegame_end", "Congratulations"},
                    .moreDialogTime = 5,
                    .musicDelay = 0.1F,
                    .startDelay = 0.5F,
                    .bell = Bell::Always};
    lines = {.won = 2, .none = 0.5F, .large = 0.5F};
    beforeBonus.none = 0.5F;
  }

 private:
  Element<Text> title{*this, "GamesTitle"};
  Element<Node> coinsStay{*this, "CoinsStay"};

  Task<> Enter(StepContext now) override {
    const bool isSuper = OwnGame()->isSFG;
    title->SetText(isSuper ? "SUPER FREE GAMES" : "FREE GAMES");
    coinsStay->SetActive(isSuper);
    return StickyCoinSpins::Enter(now);
  }
  Task<> Open(StepContext now) override {
    // After respins that the same spin has won, the free games' board is already shown behind their start dialog.
    if (now.from == FeatureBonusGame && !now.isReEnter) {
      View().ShowBoard(FreeBoard);
      ShowReels(View().Board(), FirstReels());
      co_await CelebrateBonus();
    }
    co_await StickyCoinSpins::Open(now);
  }
  Task<> Close(StepContext now) override {
    if (now.from == FeatureBonusGame) co_await CelebrateBonus();  // a bonus won by the last free spin
    co_await StickyCoinSpins::Close(now);
  }
  float PaylineTime(StepContext now) const override {
    const bool hasBringers =
        *SlotModel().FreeGame->triggerFreeSpins > 0 || (SlotModel().HasBonusGame && !OwnGame()->isSFG);
    return hasBringers ? SecondsOf({.won = 3.4F}) : StickyCoinSpins::PaylineTime(now);
  }
  Task<> BeforeWin(StepContext now) override {
    co_await StickyCoinSpins::BeforeWin(now);
    if (!now.isReEnter) co_await CollectWilds();
  }

  msg::Sub<Slot2::TZuduRuzaFreeGame> OwnGame() const {
    return OwnMessage<Slot2::TZuduRuzaFreeGame>(SlotModel().FreeGame);
  }
  KeptCoins Kept() const override {
    const auto own = OwnGame();
    return {own->bonusGrid, own->curBonusGrid};
  }
  bool Stays(int symbol) const override { return OwnGame()->isSFG && HelperRespins::IsBonus(symbol); }

  AnticipationPlan PlanAnticipation(const Grid& reels) override { return Marks(reels, HeldBefore()); }

  FeatureDialog DialogOf(FeatureDialog::Kind kind) override {
    constexpr float kMoreEndTime = 1.667F;  // seconds from the press in the dialog until the free games go on
    FeatureDialog dialog = StickyCoinSpins::DialogOf(kind);
    dialog.isSuper = OwnGame()->isSFG;
    if (kind == FeatureDialog::More) dialog.continueDelay = kMoreEndTime;
    return dialog;
  }
  Task<> ShowFeature(StepContext now) override {
    if (now.isReEnter) co_return;
    SlotSound::Instance().StopAllLoopMusic();
    if (OwnGame()->isSFG) co_return co_await ShowKept();
    co_await ShowTriggerSymbols(View().Board(), {SymbolType::Bonus}, Pause("MG_scatter_enter"));
  }
};

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10008>(); }
MachineState* AddFreeSpins(Node& on, SlotGame& board) {
  auto* const free = on.Add<FreeSpins_10008>();
  free->KeepOn(board);
  return free;
}

}  // namespace Theme10008
