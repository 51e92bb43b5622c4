// The wheels that the player turns in the base game and in free games.

#include "api/free_games.h"
#include "protocol/Theme1051.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "slot/events/bars.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/saved_progress.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/turn_total.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "slot/wheels/wheel_overlay.h"
#include "themes/theme10051/jackpots.h"
#include "themes/theme10051/ui_theme.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;
using namespace FrogChoir;

namespace Theme10051 {

namespace {

class WheelGame : public MachineState {
  Element<Node> wheelRoom{*this, "WheelRoom"};
  Ref<WheelOverlay> room_;
  SavedProgress<> turned_{"WheelByTheme"};
  msg::Sub<Slot2::TBonusGame> game_;
  msg::Sub<Slot2::TZevezoDavuderBonusGame> own_;
  Wheel wheel_;
  bool isFree_ = false;

  UITheme_10051& Theme() const { return static_cast<UITheme_10051&>(View()); }
  int TurnCount() const { return int(own_->wheelIndexResult.size()); }
  int SectorOf(int turn) const {
    const auto stop = std::size_t(own_->wheelIndexResult[std::size_t(turn)]);
    return stop < own_->wheelConfig.size() ? own_->wheelConfig[stop] : 0;
  }

  void OnInit() override {
    MachineState::OnInit();
    room_ = wheelRoom->GetOrAdd<WheelOverlay>();
    room_->sounds = "th10051_";
    // In seconds: how long the overlay shows the result, and how long it takes to disappear.
    room_->shines = 0, room_->goes = 0.667F;
  }
  Task<> Result(StepContext) override { co_return; }
  Task<> Enter(StepContext now) override {
    game_ = SlotModel().BonusGame;
    own_ = OwnMessage<Slot2::TZevezoDavuderBonusGame>(game_);
    isFree_ = View().Shown() == FreeBoard;
    // Pays a faulty bonus without jackpots, but doesn't show it. The free games' wheel needs no jackpots.
    if (!isFree_ && game_->jpShow.empty()) {
      co_await Collected(FeatureBonusGame);
      TurnTotal::AddRemaining();
      co_return View().ContinueTurn(now.isReEnter);
    }
    if (!now.isReEnter) {
      constexpr float kSingTime = 3.233F;
      SlotSound::Instance().StopAllLoopMusic();
      Play("whitepig_wheel");
      Theme().frogs->AnnounceFeature(White);
      co_await WaitTimeAsync(kSingTime);
    }
    co_await SlotGame::AfterEntryPopUps();  // after re-entry, loading and pop-ups come first
    co_await (isFree_ ? PlayFree() : PlayWhites(now));
    View().ContinueTurn(now.isReEnter);
  }

  Task<> ComeIn(std::string title) {
    Play("wheelgame_star");
    SlotSound::Instance().DealMusic_EnterBonusGame("th10051_wheelgame_bgm");
    Theme().smallWheel->SetVisible(false);
    Theme().jackpots->Explain(false);
    wheel_ = isFree_ ? FreeWheel(own_->wheelConfig) : WhitesWheel(own_->wheelConfig, game_->bet);
    room_->pegs = wheel_.pegs;
    return room_->ComeIn(wheel_.face, title);
  }
  Task<> Leave() {
    co_await room_->Leave();
    Theme().smallWheel->SetVisible(true);
    Theme().jackpots->Explain(true);
  }

  // Turns the wheel, and shows the result for a while.
  Task<> Turn(int turn) {
    constexpr float kShowTime = 1;
    const auto stop = std::size_t(own_->wheelIndexResult[std::size_t(turn)]);
    co_await room_->SpinWheelTo(stop < wheel_.angles.size() ? wheel_.angles[stop] : 0);
    if (isFree_ && BringsSpins()) CountMore();
    if (const std::string words = WordsOf(turn); !words.empty()) room_->Say(words);
    co_await WaitTimeAsync(kShowTime);
    Play("wheel_reward");
    co_await WaitTimeAsync(kShowTime);
    SlotSound::Instance().StopAllLoopMusic();
  }
  std::string WordsOf(int turn) const {
    if (isFree_) {
      const int added = SlotModel().FreeGame->triggerFreeSpins;
      return BringsSpins() ? "+" + std::to_string(added) + (added == 1 ? " FREE GAME!" : " FREE GAMES!") : "";
    }
    const std::int64_t coins = CoinsOf(turn);
    return coins > 0                                   ? "YOU WIN " + Coins::TransGoldValue(coins, 12)
           : KindOf(SectorOf(turn)) == Sector::Jackpot ? "JACKPOT!"
                                                       : "FREE GAMES!";
  }

  // --- The white frog's wheel ---

  std::int64_t CoinsOf(int turn) const {
    return KindOf(SectorOf(turn)) == Sector::Coins ? SectorOf(turn) * game_->bet : 0;
  }
  Task<> PlayWhites(StepContext now) {
    View().UpdateBottomBar(BettingDisplayStatus::BonusNormal, FeatureBonusGame);
    const int seen = std::min(turned_.Get(), TurnCount());  // turns that the player has seen before re-entry
    std::int64_t won = 0;
    for (int turn = 0; turn < seen; ++turn) won += CoinsOf(turn);
    if (won > 0) TurnTotal::AddPart(won, true, 0);
    co_await Theme().frogs->Sink(now.isReEnter);
    if (seen < TurnCount()) {
      co_await ComeIn("SPIN THE WHEEL!");
      co_await TurnWhites(seen);
      co_await Leave();
    }
    co_await TellJackpots();
    TurnTotal::AddRemaining();
    co_await Collected(FeatureBonusGame);
    // Shows the hidden frogs again, unless free games follow.
    if (!SlotModel().HasFreeGame) Theme().frogs->Show(Fed::Now());
  }
  Task<> TurnWhites(int first) {
    constexpr float kButtonEntryTime = 1.083F, kAutoStartTime = 5, kRollTime = 0.6F;
    room_->pauseTime = kButtonEntryTime - WheelOverlay::kEntryTime;
    for (int turn = first; turn < TurnCount(); ++turn) {
      if (turn == first)
        co_await room_->Pressed(kAutoStartTime - kButtonEntryTime);
      else
        room_->Say("ONE MORE SPIN!");
      co_await Turn(turn);
      turned_.Set(turn + 1);
      const std::int64_t coins = CoinsOf(turn);
      if (coins == 0) continue;
      TurnTotal::AddPart(coins, true, kRollTime);
      co_await WaitTimeAsync(kRollTime);
    }
  }
  Task<> TellJackpots() {
    constexpr float kShowTime = 1;
    for (const msg::Sub<Slot2::TJpWin>& jackpot : NotCollected(game_->jpWin)) {
      Theme().frogs->Rise();
      co_await ShowJackpot(jackpot);
      TurnTotal::AddPart(jackpot->jpWin);
      co_await WaitTimeAsync(kShowTime);
    }
  }

  // --- The free games' wheel ---

  Task<> PlayFree() {
    if (turned_.Get() < TurnCount()) co_await TurnFree();  // on re-entry, the player may have seen the turn
    if (TurnCount() > 0 && !BringsSpins()) co_await Join();
    co_await Collected(FeatureBonusGame);
  }
  Task<> TurnFree() {
    constexpr float kTurnTime = 0.1F;  // seconds until the wheel begins to turn
    const bool isFrogLeft = Theme().Singers() != BitOf(White) - 1;
    room_->StartRoutine(ComeIn(isFrogLeft ? "A FROG OR MORE SPINS!" : "MORE SPINS!"));
    co_await WaitTimeAsync(kTurnTime);
    for (int turn = turned_.Get(); turn < TurnCount(); ++turn) {
      co_await Turn(turn);
      turned_.Set(turn + 1);
    }
    co_await Leave();
  }
  // Another frog joins the free games, and a dialog shows the added spins.
  Task<> Join() {
    constexpr float kSingTime = 2, kPause = 1;
    SlotSound::Instance().PlaySoundWithInterval("th10051_wheel_transition", 1);
    Theme().ShowSinging(Theme().AllSingers(), false);
    co_await WaitTimeAsync(kSingTime);
    Play("freegame_add");
    co_await Theme().ShowSingers(FeatureDialog::More, SlotModel().FreeGame->triggerFreeSpins);
    Theme().frogs->Sing(Theme().AllSingers(), true);  // ends the new singer's glow
    CountMore();
    co_await WaitTimeAsync(kPause);
  }
  bool BringsSpins() const { return TurnCount() > 0 && SectorOf(0) > kMoreSpins; }
  void CountMore() {
    const auto& free = SlotModel().FreeGame;
    GetSystem<IFreeGameSystem>()->UpdateFreeTimes(free->freeSpins, free->totalFreeSpins, free->triggerFreeSpins);
    SendCommand<UpdateBottomFreeGameTimeCommand>();
  }
};

}  // namespace

MachineState* AddWheelGame(Node& on) { return on.Add<WheelGame>(); }

}  // namespace Theme10051
