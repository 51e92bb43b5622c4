// The base game and its free games.

#include "base/numbers.h"
#include "protocol/Theme1020.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "slot/machine/boards.h"
#include "slot/machine/coin_payment.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/free_spins.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/lines_time.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/turn_total.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10020/ui_theme.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;
using namespace Candies;
using DelayManager::WaitTimeAsync;

namespace Theme10020 {

namespace {

// ---- The base game ----

class BaseSpins_10020 : public BaseSpins {
  UITheme_10020& Theme() const { return static_cast<UITheme_10020&>(View()); }
  msg::Sub<Slot2::TDarurEduzThemeInfo> Message() const {
    return OwnMessage<Slot2::TDarurEduzThemeInfo>(SlotModel().MainGame);
  }
  bool isPumpkinFuller_ = false;  // true once this spin has raised a pumpkin's level

  Task<> Result(StepContext now) override {
    if (now.isReEnter) co_return co_await BaseSpins::Result(now);
    View().UpdateBottomBar(BettingDisplayStatus::Normal, FeatureMainGame);
    if (View().Shown() != BaseBoard) View().ShowBoard(BaseBoard);
    KeepUnseenWins();
    Land(Covered(SlotModel().MainGame, Message()->superStackPos), now);
  }
  Task<> BeforeWin(StepContext now) override {
    constexpr Reveal kCandies{.sound = "scatter_open", .heard = 0.14F, .bursts = 0.807F};
    isPumpkinFuller_ = false;
    if (now.isReEnter) co_return;
    const auto own = Message();
    const auto candies = co_await OpenStacks(View().Board(), *Theme().flights, SlotModel().MainGame->wheel,
                                             own->superStackPos, own->fgScPos, kCandies);
    if (candies.empty()) co_return;
    isPumpkinFuller_ = Theme().patch->Levels() != PumpkinsAt(*own, SlotModel().LastBet).levels;
    const Pumpkins after = Theme().PumpkinsNow();
    Theme().patch->Collect(candies, after,
                           [pots = Theme().pots, bet = SlotModel().LastBet, after] { pots->Show(bet, after, true); });
  }
  // Leaves enough time to see a pumpkin fill up, even without paylines.
  float PaylineTime(StepContext) const override {
    constexpr float kFillTime = 4.5F, kUsualTime = 2;
    if (SpinWin::Of(FeatureMainGame).HasDisplay()) return SecondsOf(lines);
    return isPumpkinFuller_ ? kFillTime : kUsualTime;
  }
  Task<> ShowFeature(StepContext now) override {
    if (now.isReEnter) co_return;
    SlotSound::Instance().PlayCommonBell();
    co_await Theme().patch->Open(Theme().Played());
  }
};

// ---- Free games ----

class FreeSpins_10020 : public FreeSpins {
 public:
  FreeSpins_10020() {
    presentation = {.dialog = "UIFreeDialog_10020",
                    .boardTransition = Transition{.effect = "Effect_10020_zhuanchuang",
                                                  .sound = "th10020_freegame_transition",
                                                  .coverTime = 1.5F,
                                                  .exitTime = 1.5F},
                    .music = "freegame",
                    .begin = {"freegame_star"},
                    .end = {"freegame_end"},
                    .fill = [this](Node& dialog) { FillDialog(dialog); },
                    .musicDelay = 1,
                    .startDelay = 1,
                    .opensOnce = true};
  }

 private:
  UITheme_10020& Theme() const { return static_cast<UITheme_10020&>(View()); }
  msg::Sub<Slot2::TDarurEduzFreeGame> Message() const {
    return OwnMessage<Slot2::TDarurEduzFreeGame>(SlotModel().FreeGame);
  }

  // Shows which pumpkins have won the free games, and which symbols these games leave out.
  void FillDialog(Node& dialog) const {
    constexpr float kFaintAlpha = 0.25F;
    const auto played = Theme().Played();
    for (int i = 0; i < kColours; ++i)
      if (!played[std::size_t(i)])
        dialog.FindDeep("Kind" + std::to_string(i))->GetOrAdd<CanvasGroup>()->SetAlpha(kFaintAlpha);
    const int cuts = Theme().PumpkinsNow().cuts;
    for (int i = 0; i <= kMaxCuts; ++i) dialog.FindDeep("Out" + std::to_string(i))->SetActive(i <= cuts);
    const std::string games = "WON IN " + std::to_string(*SlotModel().FreeGame->totalFreeSpins) + " FREE GAMES";
    dialog.FindDeep("Caption")->Get<Text>()->SetText(games);
    if (played[Blue] && dialog.FindDeep("Collect")->ActiveSelf()) ShowCutsAgain(dialog);
  }
  // In the dialog of the win, shows the removed symbols in the place of the wild.
  static void ShowCutsAgain(Node& dialog) {
    Node& wild = *dialog.FindDeep("Prize");
    Node& cuts = *dialog.FindDeep("Kind" + std::to_string(Blue));
    cuts.SetParent(wild.Parent(), Keep::Local);
    cuts.anchoredPosition = wild.anchoredPosition;
    wild.SetActive(false);
  }
  Task<> Enter(StepContext now) override {
    const int missing = Theme().Played()[Blue] ? CutsAt(Message()->redFGRemoveLv) + 1 : 0;
    constexpr int kStrips = 1011;
    LoadReels(View().BoardAt(FreeBoard), kStrips + missing, kStrips);
    const bool begins = now.turn == TURN_SPIN_STATUS::Start;
    if (begins) Theme().patch->Dim(Theme().Played());
    co_await FreeSpins::Enter(now);
    if (begins && missing > 0) co_await Theme().ShowCuts();
    if (begins || !now.isReEnter) co_return;
    co_await SlotGame::AfterEntryPopUps();
    SlotSound::Instance().PlayCommonBell();
    if (now.turn == TURN_SPIN_STATUS::Do) PlayMusic();
  }
  void LandAll(StepContext now) override {
    Land(now.isReEnter ? SlotModel().FreeGame : Covered(SlotModel().FreeGame, Message()->superStackPos), now);
  }

  // Uncovers the symbols that were hidden while the reels turned.
  Task<> BeforeWin(StepContext now) override {
    constexpr Reveal kSymbols{.sound = "jackpot_land", .heard = 0.8F, .bursts = 0.5F};
    constexpr float kShowTime = 1.233F, kRingTime = 2, kShineTime = 1.333F;
    if (now.isReEnter) co_return Theme().pots->Count(Message()->jpAccNum);
    const auto game = SlotModel().FreeGame;
    const auto own = Message();
    const auto found =
        co_await OpenStacks(View().Board(), *Theme().flights, game->wheel, own->superStackPos, own->jpScPos, kSymbols);
    if (found.empty()) co_return;
    co_await WaitTimeAsync(kShowTime);
    std::vector<int> counts = own->jpAccNum;
    counts.resize(kPots);
    for (const auto& won : game->jpWin)
      if (won->jpId >= 0 && won->jpId < kPots) counts[std::size_t(*won->jpId)] = kFull[std::size_t(*won->jpId)];
    Theme().pots->Collect(found, counts).Detach();
    if (game->jpWin.empty()) co_return;
    RingForJackpot();
    co_await WaitTimeAsync(kShineTime);  // waits until the symbols have filled the jackpot's row
    for (const auto& won : game->jpWin) Theme().bar->HighlightJackpot(won->jpId).Detach();
    co_await WaitTimeAsync(kRingTime - kShineTime);
    for (const auto& won : game->jpWin) co_await ShowPot(won);
  }
  Task<> ShowUnseenJackpot(msg::Sub<Slot2::TJpWin> won) override {
    TurnTotal::Withhold(ExtraOf(won->jpId));
    return ShowPot(std::move(won));
  }
  // Returns what red candies have added to this jackpot.
  std::int64_t ExtraOf(int pot) const {
    const auto extras = Message()->jpExtraWin;
    return pot < int(kFixedPots) && pot < std::ssize(extras) ? extras[std::size_t(pot)] : 0;
  }
  Task<> ShowPot(msg::Sub<Slot2::TJpWin> won) {
    const msg::Sub<Slot2::TJpWin> all = msg::Clone(*won);
    all->jpWin = BoundedAdd(all->jpWin, ExtraOf(won->jpId));
    Theme().pots->Empty(won->jpId);
    co_await ShowJackpot(all);
    // Shows the amount with which the jackpot starts again.
    Theme().pots->Show(SlotModel().FreeGame->bet, Theme().PumpkinsNow(), false);
    TurnTotal::AddPart(all->jpWin);
  }
  Task<> More(int) override { co_return; }  // the bar shows the new spins
  float PaylineTime(StepContext) const override {
    const auto& game = SlotModel().FreeGame;
    if (game->triggerFreeSpins > 0) return 0;
    // A jackpot counts as a celebrated win, whatever the paylines have won.
    const bool hasJackpot = !game->jpWin.empty() && game->freeSpins > 0;
    return hasJackpot ? Pause("FG_winbig_show") : FreeLinesTime(View().Board());
  }
};

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10020>(); }
MachineState* AddFreeSpins(Node& on) { return on.Add<FreeSpins_10020>(); }

}  // namespace Theme10020
