// The base game, and free games in which wilds stay for several spins.

#include "api/free_games.h"
#include "engine/frame.h"
#include "protocol/Theme1009.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "slot/events/bars.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/flights.h"
#include "slot/machine/previewed_spins.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/sticky_wilds.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10009/ui_theme.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10009 {

namespace {

enum Promises { Scatters, Coins };
// The number of the coins' landing sound. Numbers from 1 are the sounds of scatters, one for each reel.
constexpr int kCoinLands = 0;

// Plans the landing sounds, and which reels turn longer by `seconds`. In free games (`seconds` is none), no reel turns
// longer, and coins sound on every reel.
AnticipationPlan MarksOf(const Grid& reels, std::optional<float> seconds) {
  const AnticipationRule rules[] = {{.counts = [](int symbol) { return symbol == kScatter; },
                                     .reels = seconds ? ~0U : 0,
                                     .seconds = seconds.value_or(0),
                                     .animateDelay = 0.88F,
                                     .animatesEarly = true},
                                    {.counts = [](int symbol) { return Dolls::IsCoin(symbol); }, .reels = 0}};
  AnticipationPlan plan = Anticipate(reels, rules);
  // Symbols that can't win a feature any more are silent.
  for (int rule = Scatters; rule <= (seconds ? Coins : Scatters); ++rule) {
    int count = 0;
    for (int reel = 0; reel < int(reels.size()); ++reel) {
      count += int(std::ranges::count_if(reels[std::size_t(reel)], rules[rule].counts));
      int& sound = plan.sound[std::size_t(reel)];
      if (sound == rule && count + int(reels.size()) - 1 - reel < kSymbolsForFeature) sound = -1;
    }
  }
  for (int reel = 0; reel < int(reels.size()); ++reel)
    if (int& sound = plan.sound[std::size_t(reel)]; sound >= 0) sound = sound == Scatters ? reel + 1 : kCoinLands;
  return plan;
}

std::string SoundOf(int landed) {
  return landed == kCoinLands ? "th10009_land1" : "th10009_scatter" + std::to_string(landed);
}

// Animates the symbols that have won a feature.
Task<> ShowWhatBegins(SlotGame& board, bool isRespin) {
  constexpr float kLandTime = 0.8F, kPause = 0.15F, kScattersShowTime = 3, kCoinsShowTime = 2.5F;
  const Grid& reels = board.gameResult.FinalValues;
  const bool lands = !reels.empty() && std::ranges::count(reels.back(), kScatter) > 0;
  co_await WaitTimeAsync(lands ? kLandTime : isRespin ? 0 : kPause);
  co_await ShowTriggerSymbols(board, {isRespin ? SymbolType::Bonus : SymbolType::Scatter},
                              isRespin ? kCoinsShowTime : kScattersShowTime);
}

class BaseSpins_10009 : public PreviewedSpins {
 public:
  BaseSpins_10009() {
    previewDelay = 3.5F;
    alwaysPlaysReelSound = true;
    lines = {.won = 1.5F, .none = 0, .large = 0};
  }

 private:
  bool hasAnticipated_ = false;  // true once a reel has turned longer in this spin

  AnticipationPlan PlanAnticipation(const Grid& reels) override { return MarksOf(reels, Pause("MG_ting_scatter")); }
  std::string LandingSound(int landed) override { return SoundOf(landed); }
  std::string AnticipationSound(int) override {
    if (!std::exchange(hasAnticipated_, true)) Play("Comeon");
    return "th10009_speed_up";
  }
  void ReelLands(int reel, bool isQuickStop) override {
    constexpr float kHopeTime = 1;
    BaseSpins::ReelLands(reel, isQuickStop);
    const bool isLastLit = hasAnticipated_ && !isQuickStop && reel + 2 == int(View().Board().Reels.size());
    if (isLastLit) ::After(*this, kHopeTime, [this] { EncourageForLast(); });
  }
  // Plays a voice if the last reel won't complete a feature. The result is known before the reel stops.
  void EncourageForLast() {
    if (View().Board().InSpin) SlotSound::Instance().DealMusic_OutMuteLoopMusic();
    if (!SlotModel().HasFreeGame && !SlotModel().HasBonusGame) Play("Almostgetit");
  }
  void SpinStart() override {
    BaseSpins::SpinStart();
    hasAnticipated_ = false;
    static_cast<UITheme_10009&>(View()).HideGreeting();
  }
  float NiceWinDelay() const override { return 0; }
  Task<> ShowFeature(StepContext now) override {
    if (!now.isReEnter) co_await ShowWhatBegins(View().Board(), SlotModel().HasBonusGame);
  }
};

class FreeSpins_10009 : public FreeSpins {
 public:
  FreeSpins_10009() {
    alwaysPlaysReelSound = true;
    lines = {.won = 1.5F, .none = 0.5F};
    presentation = {.dialog = "UIFreeDialog_10009",
                    .boardTransition = Transition{.effect = "UIChangeFree_10009",
                                                  .sound = "th10009_freegame_transition",
                                                  .coverTime = 1.8F,
                                                  .exitTime = 0.7F,
                                                  .fill = [](Node&) { Play("facai"); }},
                    .music = "freegame_bg",
                    .begin = {"freegame_star", "Freegamesawarded"},
                    .more = {"freegame_star", "Extrafreegame"},
                    .end = {"freegame_star", "Congratulations"},
                    .startDelay = 1,
                    .bell = Bell::Never,  // the scatters ring by themselves
                    .paysAtPress = true,
                    .ownReels = true};
  }
  void StayOn(SlotGame& board) {
    wilds_.emplace(board);
    wilds_->countsDown = true;
  }

 private:
  using Wilds = std::map<Cell, StickyWild>;
  Element<Node> bowl{*this, "Bowl"}, thrown{*this, "ThrownWild"};
  std::optional<StickyWilds> wilds_;
  Wilds beforeSpin_;
  // true once the server has sent this spin's result
  bool hasReply_ = false;

  msg::Sub<Slot2::TDeVuFreeGame> OwnGame() const { return OwnMessage<Slot2::TDeVuFreeGame>(SlotModel().FreeGame); }
  using Values = std::map<Cell, int>;
  static Values ValuesIn(const std::vector<msg::Sub<Slot2::TPosValInfo>>& list) {
    Values values;
    for (const auto& one : list)
      if (one->pos) values[{one->pos->x, one->pos->y}] = one->value;
    return values;
  }
  // Returns the wild in a cell. `spins` says for how many spins a wild stays. Without an entry, the wild stays for one
  // spin.
  static StickyWild WildAt(Cell at, const Values& spins) {
    const auto told = spins.find(at);
    return {kWild, told == spins.end() ? 1 : std::max(told->second, 1)};
  }
  // Returns the wilds in the server's reply, for re-entry.
  Wilds Kept() const {
    const auto own = OwnGame();
    Wilds wilds;
    for (const auto& [at, look] : ValuesIn(own->curWildGrid)) wilds[at] = WildAt(at, ValuesIn(own->curWildNumGrid));
    return wilds;
  }

  Task<> Enter(StepContext now) override {
    const bool isBack = now.from == FeatureBonusGame && now.turn != TURN_SPIN_STATUS::Start;
    if (isBack) {
      View().ShowBoard(FreeBoard);
      wilds_->Set(now.isReEnter ? Kept() : Wilds(wilds_->All()));
      View().UpdateBottomBar(BettingDisplayStatus::FreeSpin, FeatureFreeGame);
      co_await ShowDisplay(SpinWin::Of(FeatureBonusGame), Display::AtOnce);
    } else {
      wilds_->Clear();
    }
    co_await FreeSpins::Enter(now);
  }
  // Does nothing, because Enter has already celebrated the respins' win.
  Task<> CelebrateBonus() override { co_return; }
  // Counts down the spins for which each wild stays. A wild without spins left disappears.
  void SpinStart() override {
    FreeSpins::SpinStart();
    hasReply_ = false;
    beforeSpin_ = wilds_->All();
    Wilds standing;
    for (const auto& [at, wild] : beforeSpin_)
      if (wild.times > 1) standing[at] = {wild.symbol, wild.times - 1};
    wilds_->Set(standing);
  }
  void LandAll(StepContext now) override {
    hasReply_ = true;
    if (now.isReEnter) wilds_->Set(Kept());
    FreeSpins::LandAll(now);
  }
  void ReelLands(int reel, bool isQuickStop) override {
    FreeSpins::ReelLands(reel, isQuickStop);
    if (!hasReply_) return wilds_->Set(beforeSpin_);
    const Values spins = ValuesIn(OwnGame()->thisWildNumGrid);
    const std::vector<int> symbols = View().Board().gameResult.FinalValues.at(std::size_t(reel));
    for (int row = 0; row < int(symbols.size()); ++row)
      if (symbols[std::size_t(row)] == kWild) Stand({reel, row}, WildAt({reel, row}, spins));
  }
  void Stand(Cell at, StickyWild wild) {
    Wilds all = wilds_->All();
    all[at] = wild;
    wilds_->Set(all);
    if (Node* const held = wilds_->At(at)) PunchScale(*held, {0.25F, 0.25F, 0}, 0.4F, 1);
  }

  AnticipationPlan PlanAnticipation(const Grid& reels) override { return MarksOf(reels, {}); }
  std::string LandingSound(int landed) override { return SoundOf(landed); }

  Task<> BeforeWin(StepContext now) override {
    const auto own = OwnGame();
    if (now.isReEnter)
      wilds_->Set(Kept());
    else if (own->appBowl)
      co_await Throw(ValuesIn(own->coinGroupWildGrid));
  }
  Task<> Throw(Values wilds) {
    constexpr float kShakeTime = 0.8F, kBurstTime = 0.7F, kInterval = 0.5F, kPause = 0.5F;
    PunchScale(*bowl, {0.3F, 0.3F, 0}, kShakeTime, 2);
    for (const auto& [at, look] : wilds) {
      Play("freegame_light");
      SlotGame& board = View().Board();
      const Cell on = board.OnReel(at);
      thrown->SetPosition(board.Reels.at(std::size_t(on.x))->GetCellPos(on.y));
      FlyCopy(*thrown, bowl->Position(), *thrown);
      co_await WaitTimeAsync(kBurstTime);
      Play("freegame_wild");
      Stand(at, {kWild, 1});
      co_await WaitTimeAsync(kInterval);
    }
    co_await WaitTimeAsync(kPause);
  }

  // ---- Start, more spins and features ----

  Task<> Open(StepContext now) override {
    // ShowFeature has not shown the scatters if the spin has also won respins, which are over now.
    if (now.from == FeatureBonusGame || now.isReEnter) {
      View().Board().HideShowServerLine();
      co_await ShowWhatBegins(View().Board(), false);
    }
    co_await FreeSpins::Open(now);
  }
  // The bottom bar counts up the new spins while the dialog is open.
  Task<> More(int spins) override {
    constexpr float kCountTime = 1.5F;
    co_await ShowWhatBegins(View().Board(), false);
    const auto free = SlotModel().FreeGame;
    GetSystem<IFreeGameSystem>()->UpdateFreeTimes(free->freeSpins - spins, free->totalFreeSpins - spins, 0);
    TimerId counts = ::After(*this, kCountTime, [this] {
      ShowSpinsLeft();
      SendCommand<UpdateBottomFreeGameTimeCommand>();
    });
    co_await ShowMoreSpins(spins);
    Cancel(counts);  // stops counting, because the player may have closed the dialog early
    ShowSpinsLeft();
  }
  // Respins begin without a pause for the paylines.
  float PaylineTime(StepContext now) const override {
    return SlotModel().HasBonusGame ? 0 : FreeSpins::PaylineTime(now);
  }
  Task<> ShowFeature(StepContext now) override {
    if (!now.isReEnter) co_await ShowWhatBegins(View().Board(), true);
  }
};

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10009>(); }
MachineState* AddFreeSpins(Node& on, SlotGame& board) {
  auto* const free = on.Add<FreeSpins_10009>();
  free->StayOn(board);
  return free;
}

}  // namespace Theme10009
