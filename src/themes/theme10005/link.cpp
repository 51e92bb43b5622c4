// The machine's bonus: a card that the player picks on the map, or respins in which orbs (symbols that pay coins) stay.

#include "engine/frame.h"
#include "engine/time.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "slot/board/sticky_cells.h"
#include "slot/machine/boards.h"
#include "slot/machine/coin_payment.h"
#include "slot/machine/coin_symbols.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/saved_progress.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/turn_total.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10005/books.h"
#include "themes/theme10005/ui_theme.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10005 {

namespace {

void PlaySound(const char* name) { SlotSound::Instance().PlaySound(name); }

class LinkBonus : public MachineState {
 public:
  Ref<CellBoard> cells;

 private:
  static constexpr float kReelsShowTime = 1.5F;  // after re-entry: seconds for which the reels are shown before the map

  UITheme_10005& Theme() const { return static_cast<UITheme_10005&>(View()); }

  Task<> Result(StepContext) override { co_return; }
  Task<> Enter(StepContext now) override {
    const auto own = OwnMessage<Slot2::TWitchBonusGame>(SlotModel().BonusGame);
    std::vector<Grid> boards = GridsOf(own->themeRespin);
    if (!boards.empty() && (boards.front().size() != kReels || boards.front().front().size() != kRows))
      throw std::runtime_error("a board of respins has another size");
    // Without boards, the bonus is a card that the player picks on the map. The card's dialog pays the coins.
    const bool isPaidByDialog = boards.empty() && SlotModel().BonusGame->bonusWin > 0;
    if (boards.empty()) {
      if (View().Shown() != BaseBoard) View().ShowBoard(BaseBoard);
      ShowBet();
      if (now.isReEnter) co_await SlotGame::AfterEntryPopUps(), co_await WaitTimeAsync(kReelsShowTime);
      co_await WalkOn();
      co_await Theme().meter->PickCard(own->wheelRes);
    } else {
      boards_ = std::move(boards);
      co_await Link(now);
      GoBack();
    }
    TurnTotal::AddRemaining();
    if (!isPaidByDialog) co_await Collected(FeatureBonusGame);
    GetArchitecture().SendEvent(MapStepEvent{});
    View().ContinueTurn(now.isReEnter);
  }
  // Shows the bonus's bet, or the number of free spins if free games go on after the bonus.
  void ShowBet() {
    View().UpdateBottomBar(SlotModel().HasFreeGame ? BettingDisplayStatus::FreeSpin : BettingDisplayStatus::BonusNormal,
                           FeatureBonusGame);
  }
  Task<> WalkOn() {
    SlotSound::Instance().DealMusic_EnterBonusGame("th10005_pickbonus_bgm");
    return Theme().meter->Advance();
  }
  bool BeginsWithOrbs() const {
    return !IsStepWon() && std::ranges::any_of(boards_.front(), [](const auto& column) { return OrbsIn(column) > 0; });
  }
  // Shows how the bonus was won: by a step on the map, or by scatters.
  Task<> Open(StepContext now) {
    constexpr float kConjureTime = 2.68F;
    SlotSound& sound = SlotSound::Instance();
    sound.StopAllLoopMusic();
    if (IsStepWon()) {
      co_await WalkOn();
      sound.StopAllLoopMusic();
    } else if (!BeginsWithOrbs()) {
      co_await SlotGame::AfterEntryPopUps();
      if (now.isReEnter) sound.PlayCommonBell();
      co_await ShowBooks(false);
      Theme().HostConjures();
      co_await SkippableWait(kConjureTime);
    }
    co_await Announce();
    hasBegun_.Set(true);
  }
  Task<> Link(StepContext now) {
    SlotSound& sound = SlotSound::Instance();
    if (!now.isReEnter || !(hasBegun_.Get() || BeginsWithOrbs())) co_await Open(now);
    Theme().meter->CloseMap();
    View().ShowBoard(LinkBoard);
    ShowBet();
    PlayMusic();
    shown_ = std::size_t(std::clamp(place_.Get(), 0, int(boards_.size()) - 1));
    cells->onLanded = [this](Cell at, int, Node&) { PlayLandingSound(at.x); };
    cells->onEmpty = [this](Cell at) { PlayLandingSound(at.x); };
    cells->rests = [this](Cell at) { return !ColumnsAt(boards_, shown_)[std::size_t(at.x)].Turns(); };
    cells->Show(boards_[shown_]);
    Theme().ShowColumns(ColumnsAt(boards_, shown_), false);
    LightLast();
    co_await WaitTimeAsync(1.5F);
    for (bool isFirst = true; shown_ + 1 < boards_.size(); isFirst = false) co_await Turn(isFirst);
    Theme().LightLast(*cells, {}, {});
    co_await WaitTimeAsync(1);
    co_await Pay();
    co_await WaitTimeAsync(1);
    sound.StopAllLoopMusic();
    const bool isStep = IsStepWon();
    if (isStep) {
      PlaySound("th10005_pick_result");
      PlaySound("th10005_Congratulations");
      co_await ShowDialog(
          {.panel = "UIMapCollect_10005", .kind = FeatureDialog::Collect, .win = SlotModel().BonusGame->bonusWin});
    }
    co_await Cover({.effect = "Transition_10005",
                    .sound = "th10005_bonusgame_transition",
                    .coverTime = isStep ? 3.3F : 2.5F,
                    .exitTime = isStep ? 0.367F : 0.5F});
  }

  static void PlayMusic() { SlotSound::Instance().DealMusic_PlayFreeSpinLoopMusic("th10005_bonusgame_bgm"); }

  // Announces the bonus. If it was won on the map, the dialog also shows what each coin symbol pays.
  Task<> Announce() {
    constexpr float kShowTime = 2, kExitTime = 1.16F;
    const bool isSuper = IsStepWon();
    // The names of these two sounds are swapped: "EPIC LINK" belongs to the dialog SUPER EPIC LINK.
    PlaySound(isSuper ? "th10005_EPIC LINK" : "th10005_SUPER EPIC LINK");
    PlaySound("th10005_epiclink_star");
    return ShowDialog({.panel = "UIEpiclinkDialog_10005",
                       .hasButton = false,
                       .autoCloseDelay = kShowTime,
                       .exitTime = kExitTime,
                       .boardTransition = Transition{.effect = "Transition_10005",
                                                     .sound = "th10005_bonusgame_transition",
                                                     .coverTime = isSuper ? 2.667F : 2.25F,
                                                     .exitTime = isSuper ? 1 : 0.75F},
                       .fill = [isSuper](const Node& dialog) {
                         if (!isSuper) return;
                         constexpr int kOrb = 2004;
                         dialog.FindDeep("StartTitle")->Get<Text>()->SetText("SUPER EPIC LINK");
                         dialog.FindDeep("Game")->Get<Text>()->SetText(
                             Coins::TransSymbolValue(GoldOf(kOrb, StateBet()), 3) + " EACH");
                       }});
  }

  // Shows the next spin. After re-entry, a spin that hadn't landed yet is shown again.
  Task<> Turn(bool isFirst) {
    constexpr float kShowTime = 2.2F, kFirstCountDelay = 0.5F;
    const auto next = shown_ + 1;
    const auto count = [this, columns = ColumnsAt(boards_, shown_)] { Theme().BeginSpin(columns); };
    isFirst ? void(::After(*this, kFirstCountDelay, count)) : count();
    lastHeardColumn_ = -1, pitch_ = 0;
    if (LightLast()) PlaySound("th10005_bonus_speedup");
    co_await cells->Spin(boards_[next], {.first = 0.7F});
    SlotSound::Instance().StopSound("th10005_bonus_speedup");
    shown_ = next;
    place_.Set(int(next));
    LightLast();
    const std::vector<int> full = Theme().ShowColumns(ColumnsAt(boards_, shown_), true);
    if (!full.empty()) PlaySound("th10005_jackpot_win1"), Theme().HostConjures();
    for (const int column : full) StartRoutine(Celebrate(column));
    co_await SkippableWait(kShowTime);
  }
  // Animates the orbs of a full column, and its jackpot above the reels.
  Task<> Celebrate(int column) {
    const auto dance = [&](bool on) {
      for (int y = 0; y < kRows; ++y)
        if (Node* const held = cells->Held().At({column, y})) {
          auto* const orb = held->Get<AbstractSlotSymbolAnim>();
          on ? orb->OnShowWin() : orb->OnHideWin();
        }
    };
    constexpr float kShowTime = 2.4F;
    dance(true);
    co_await Theme().jackpots->HighlightJackpot(column, kShowTime);
    dance(false);
  }
  bool LightLast() { return Theme().LightLast(*cells, boards_.at(shown_), ColumnsAt(boards_, shown_)); }
  // Plays a column's landing sound. Its pitch rises with each column that has a new orb.
  void PlayLandingSound(int column) {
    constexpr int kMaxPitch = 5;
    // In seconds. Columns that land within this time have the same pitch.
    constexpr double kMinInterval = 0.05;
    if (std::exchange(lastHeardColumn_, column) == column) return;
    const auto x = std::size_t(column);
    if (OrbsIn(boards_.at(shown_ + 1)[x]) == OrbsIn(boards_.at(shown_)[x]))
      return SlotSound::Instance().PlayReelStopWithInterval();
    const double before = std::exchange(heardAt_, Time::Now());
    if (pitch_ == 0 || heardAt_ > before + kMinInterval) pitch_ = std::min(pitch_ + 1, kMaxPitch);
    SlotSound::Instance().PlaySoundWithInterval("th10005_land" + std::to_string(pitch_), 0.1F);
  }

  // Pays column by column, each from the top. A full column's jackpot comes before its orbs.
  Task<> Pay() {
    JackpotWins wins(SlotModel().BonusGame->jpWin);
    std::vector<Prize> prizes;
    for (int x = 0; x < kReels; ++x) {
      while (const WonJackpot won = wins.Next(x)) prizes.push_back({.at = {x, 0}, .jackpot = won});
      for (int y = 0; y < kRows; ++y)
        if (const int orb = boards_.back()[std::size_t(x)][std::size_t(y)]; IsOrb(orb))
          prizes.push_back({.at = {x, y}, .coins = GoldOf(orb, StateBet())});
    }
    co_await PayPrizes(std::move(prizes), paid_,
                       {.show = [this](Prize prize) { return prize.jackpot ? PayJackpot(prize) : PayOrb(prize); },
                        .pay = [](std::int64_t coins) { TurnTotal::AddPart(coins, true, 1); },
                        .passed =
                            [this](const Prize& prize) {
                              if (!prize.jackpot) FadeCoin(cells->Held().At(prize.at));
                            }});
    co_await Arrives();
  }
  // Waits until the coins of the last paid orb have flown to the total.
  Task<> Arrives() { co_await WaitTimeAsync(std::exchange(secondsToArrival_, 0.F)); }
  CoinPayment PaymentOf(float joins) const {
    return {.machine = "10005",
            .to = TotalOfBar(),
            .flyInterval = joins,
            .flightTime = 0.833F,
            .rings = 0,
            .coin = [this](Cell at) { return cells->Held().At(at); },
            .flightSound = "bonus_collection_fly",
            .arrivalSound = "bonus_collection_result"};
  }
  Task<> PayOrb(Prize orb) {
    co_await Arrives();
    CoinPayment payment = PaymentOf(0.5F);
    payment.fadesWhenPaid = true;
    co_await ShowPrize(std::move(payment), std::move(orb));
    secondsToArrival_ = 0.35F;
  }
  Task<> PayJackpot(Prize won) {
    co_await Arrives();
    SlotSound::Instance().StopAllLoopMusic();
    PlaySound("th10005_jackpot_win2"), Theme().HostConjures();
    co_await Celebrate(won.at.x);
    co_await ShowPrize(PaymentOf(0), std::move(won));
    secondsToArrival_ = 0.9F;
    ::After(*this, secondsToArrival_, PlayMusic);
  }
  void GoBack() {
    cells->Release();
    View().ShowBoard(SlotModel().HasFreeGame ? FreeBoard : BaseBoard);
  }

  std::vector<Grid> boards_;
  std::size_t shown_ = 0;
  int lastHeardColumn_ = -1, pitch_ = 0;
  double heardAt_ = 0;
  float secondsToArrival_ = 0;  // seconds until the orb that was paid last reaches the total
  SavedProgress<> place_{"ReSpinCount"}, paid_{"ReSpinPaid"};
  SavedProgress<bool> hasBegun_{"ReSpinBegun"};
};

}  // namespace

MachineState* AddBonus(Node& on, SlotGame& board) {
  auto* const bonus = on.Add<LinkBonus>();
  bonus->cells = &AddCellBoard(board, kReels, kRows, 1041);
  return bonus;
}

}  // namespace Theme10005
