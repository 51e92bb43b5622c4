// The base game and the two free games. In free games, groups of symbols break.

#include "api/free_games.h"
#include "engine/frame.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "rules/theme10029/gems.h"
#include "slot/events/bars.h"
#include "slot/machine/cascade.h"
#include "slot/machine/dialog_sum.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/flights.h"
#include "slot/machine/free_spins.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/turn_total.h"
#include "themes/theme10029/removal.h"
#include "themes/theme10029/ui_theme.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10029 {

namespace {

Vec3 MiddleOn(const SlotGame& board, const std::vector<Cell>& group) {
  const Cell middle = MiddleOf(group);
  const Node* const cell = board.GetCell(middle.x, middle.y);
  return (cell ? cell : board.node)->Position();
}

UITheme_10029& Theme(MachineView& view) { return static_cast<UITheme_10029&>(view); }

class BaseSpins_10029 : public BaseSpins {
 public:
  BaseSpins_10029() { previewDelay = Pause("MG_win_bonus"), stopPlaysOneSound = true; }

 private:
  int landing_ = 0, firstLate_ = 0;

  // Three trees, the scatter symbols, win free games. After two trees, a reel that can have a tree turns longer.
  AnticipationPlan PlanAnticipation(const Grid& reels) override {
    const AnticipationRule rule{.counts = [](int symbol) { return symbol == kScatter; },
                                .from = 2,
                                .to = 2,
                                .reels = 0b10101,
                                .seconds = Pause("MG_ting_scatter"),
                                .animateDelay = 0.6F};
    AnticipationPlan plan = Anticipate(reels, std::span(&rule, 1));
    firstLate_ = int(std::ranges::find(plan.light, 0) - plan.light.begin());
    if (View().Board().GetResultCount(SymbolType::Scatter) <= rule.to)
      // Two scatters or fewer win nothing, so a scatter on the last reel lands silently.
      plan.sound.back() = -1;
    return plan;
  }
  void ReelLands(int reel, bool isQuickStop) override {
    constexpr int kReels = 5;
    landing_ = isQuickStop ? kReels : reel + 1;  // after STOP, all reels land with the last one's sound
    BaseSpins::ReelLands(reel, isQuickStop);
  }
  std::string LandingSound(int) override { return "th10029_scatter" + std::to_string(landing_); }
  std::string AnticipationSound(int) override { return "th10029_speed_up"; }
  bool CanReact(int reel) const override { return reel + 1 < firstLate_; }

  Task<> BeforeWin(StepContext now) override {
    if (now.isReEnter) co_return;
    View().ShowLines();
    std::vector<Vec3> wilds;
    View().Board().IterResultSymbol([&](const ResultSymbol& at, bool) {
      if (at.SymbolId == kWild) wilds.push_back(at.SymbolPos);
    });
    const float busy = Theme(View()).Santa().Collect(std::move(wilds));
    if (SpinWin::Of(FeatureMainGame).HasDisplay() || SlotModel().HasPickGame || SlotModel().HasBonusGame)
      co_await WaitTimeAsync(busy);
  }
  // Skips the paylines if the bonus game follows.
  float PaylineTime(StepContext) const override { return SlotModel().HasBonusGame ? 0 : SecondsOf(lines); }
  Task<> ShowFeature(StepContext now) override {
    constexpr float kRingTime = 1, kCheerTime = 1;
    SlotSound::Instance().StopAllLoopMusic();
    if (now.isReEnter) co_return co_await RingAgain();
    if (SlotModel().HasPickGame && !SlotModel().HasBonusGame)
      co_return co_await ShowTriggerSymbols(View().Board(), {SymbolType::Scatter}, Pause("MG_scatter_enter"));
    SlotSound::Instance().PlayCommonBell();
    co_await WaitTimeAsync(kRingTime);
    Theme(View()).Santa().Cheer();
    co_await WaitTimeAsync(kCheerTime);
  }
  // On re-entry, rings the bell again if the player hasn't chosen the free games yet.
  Task<> RingAgain() {
    if (!SlotModel().HasPickGame) co_return;
    co_await SlotGame::AfterEntryPopUps();  // after re-entry, waits until the loading screen has closed
    SlotSound::Instance().PlayCommonBell();
  }
};

constexpr float kPauseBeforeWins = 0.2F;  // seconds until a board's wins are shown

class FreeSpins_10029 : public FreeSpins {
 public:
  FreeSpins_10029() {
    presentation = {
        .dialog = "UIFreeEndDialog_10029",
        .boardTransition = Transition{.effect = "Transition_10029", .sound = "", .coverTime = 0.5F, .exitTime = 1.5F},
        .end = {"freegame_end"},
        .inputDelay = 3.167F,
        .fill = CountLater,
        .bell = Bell::Never,  // it has rung for the choice of the free games
        .ownReels = true};
  }

 private:
  // Waits for two seconds before the dialog's sum counts up.
  static void CountLater(Node& dialog) {
    constexpr float kCountDelay = 2;
    const std::int64_t won = GameApp::Interface().GetModel<ISlotGameModel>()->GetTotalWin() + TurnTotal::Outstanding();
    CountSum(dialog, won, {.startDelay = kCountDelay});
  }

  msg::Sub<Slot2::TChristmasFreeGame> OwnGame() const {
    return OwnMessage<Slot2::TChristmasFreeGame>(SlotModel().FreeGame);
  }
  bool IsGems() const { return Theme(View()).chosen == GemsGame; }
  int BoardNumber() override { return IsGems() ? GemsBoard : WaysBoard; }

  // On re-entry, the server says which free game was chosen.
  Task<> Enter(StepContext now) override {
    if (now.isReEnter) Theme(View()).chosen = OwnGame()->fgType;
    return FreeSpins::Enter(now);
  }
  void SpinStart() override {
    FreeSpins::SpinStart();
    Theme(View()).Lights().Begin(IsGems());
  }
  void LandAll(StepContext now) override {
    if (!now.isReEnter) return FreeSpins::LandAll(now);
    Land(EndOf(SlotModel().FreeGame, *OwnGame()), now);
  }
  std::string Music() const override { return IsGems() ? "bonusgame_bgm" : "freegame_bgm"; }

  Task<> BeforeWin(StepContext now) override {
    constexpr float kLineTime = 3;
    const bool isGems = IsGems();
    if (now.isReEnter) co_return;
    CountAsPlayed();
    const auto own = OwnGame();
    std::vector<CascadeBoard> boards;
    if (isGems)  // gems pay later, when they break
      for (const auto& wheel : own->reelInfoList) boards.push_back({wheel});
    else
      boards = CascadeIn(*own);
    if (!isGems) co_await WaitTimeAsync(kPauseBeforeWins);
    View().ShowLines();
    co_await PlayCascade(
        View().Board(), std::move(boards),
        {.next = [this](int step) { return BreakAndFall(step); }, .lines = kLineTime, .hasSilentLargeWins = true});
    co_await Theme(View()).Lights().Counted();
  }

  Task<> BreakAndFall(int step) {
    const auto own = OwnGame();
    const bool isGems = IsGems();
    const Ref<SlotGame> board = &View().Board();
    const Removal removal = RemovalIn(*own, step);
    board->HideShowServerLine();
    RemovalShow show(*board->LineAnim()->Layer(UILineAnimType::SymbolAfter2).parent,
                     {int(board->Reels.size()), board->RowCount}, float(board->SymbolSize));
    co_await LightUp(show, removal, isGems);
    if (isGems) co_await PayGems(*board, removal);
    for (std::size_t group = 0; group < removal.groups.size(); ++group) co_await Burst(show, *board, removal, group);
    show.Clear();
    co_await DropSymbols(*board, removal.All(), own->reelInfoList[std::size_t(step) + 1], HeardAs(isGems));
    if (!isGems) co_await WaitTimeAsync(kPauseBeforeWins);
  }
  static Task<> LightUp(RemovalShow& show, const Removal& removal, bool isGems) {
    constexpr float kOutlineTime = 0.2F, kLightTime = 0.8F, kGemsLightTime = 1.5F;
    if (!isGems) {
      show.Outline(removal);
      show.Dim(removal);
      co_await WaitTimeAsync(kOutlineTime);
    }
    show.Light(removal);
    Play("icon_win");
    co_await WaitTimeAsync(isGems ? kGemsLightTime : kLightTime);
  }
  Task<> PayGems(SlotGame& board, const Removal& removal) {
    constexpr float kInterval = 0.8F, kFlightTime = 0.4F;
    const Ref<SlotGame> played = &board;
    const std::int64_t bet = SlotModel().FreeGame->bet;
    for (std::size_t group = 0; group < removal.groups.size(); ++group) {
      Play("icon_fly");
      const std::int64_t coins = GemPay(bet, removal.symbols[group], removal.groups[group].size());
      Theme(View()).PayFrom(MiddleOn(*played, removal.groups[group]), coins, "bonus_coin", kFlightTime);
      co_await WaitTimeAsync(kInterval);
    }
  }
  Task<> Burst(RemovalShow& show, SlotGame& board, const Removal& removal, std::size_t group) {
    constexpr float kInterval = 1.2F, kGemsInterval = 0.8F;
    const bool isGems = IsGems();
    show.Burst(removal, group);
    for (const Cell at : removal.groups[group]) board.ContorlStaticSymbolDisplay(at.x, at.y, false);
    Play("icon_fly");
    if (isGems) Play("candy_break");
    Theme(View()).Lights().Collect(MiddleOn(board, removal.groups[group]), removal.symbols[group]);
    co_await WaitTimeAsync(isGems ? kGemsInterval : kInterval);
  }
  static Drop HeardAs(bool isGems) {
    if (!isGems) return {.starts = [](int) { Play("icon_dorp"); }, .lands = {}};
    return {.starts = [](int) { Play("candy_drop"); }, .lands = [](int) { Play("candy_hit"); }};
  }

  // Shows the remaining free spins, without newly won ones. The lamps add the new spins later.
  void CountAsPlayed() {
    const auto& free = SlotModel().FreeGame;
    const int added = free->triggerFreeSpins;
    GetSystem<IFreeGameSystem>()->UpdateFreeTimes(free->freeSpins - added, free->totalFreeSpins - added, 0);
    GetArchitecture().SendEvent(
        BottomSpinEndEvent{.State = int(BettingDisplayStatus::FreeSpin), .CanUpdateFreeGameTime = true});
  }

  float PaylineTime(StepContext) const override {
    return SlotModel().FreeGame->triggerFreeSpins > 0 ? 0 : SecondsOf(lines);
  }
  // No dialogs: the player has just chosen the free games, and lamps show the added spins.
  Task<> Open(StepContext) override { co_return; }
  Task<> More(int) override { co_return; }
};

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10029>(); }
MachineState* AddFreeSpins(Node& on) { return on.Add<FreeSpins_10029>(); }

}  // namespace Theme10029
