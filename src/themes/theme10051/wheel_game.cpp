// The white frog's wheel, and that of the free games. After coins, the wheel turns again; anything else ends it.

#include "api/free_games.h"
#include "protocol/Theme1051.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "slot/events/bars.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/kept_place.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/turn_total.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "slot/wheels/wheel_room.h"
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
  Ref<WheelRoom> room_;
  KeptPlace<> turned_{"WheelByTheme"};
  msg::Sub<Slot2::TBonusGame> game_;
  msg::Sub<Slot2::TZevezoDavuderBonusGame> own_;
  Wheel wheel_;
  bool isFree_ = false;

  UITheme_10051& Theme() const { return static_cast<UITheme_10051&>(View()); }
  int Turns() const { return int(own_->wheelIndexResult.size()); }
  int SectorOf(int turn) const {
    const auto stop = std::size_t(own_->wheelIndexResult[std::size_t(turn)]);
    return stop < own_->wheelConfig.size() ? own_->wheelConfig[stop] : 0;
  }

  void OnInit() override {
    MachineState::OnInit();
    room_ = wheelRoom->GetOrAdd<WheelRoom>();
    room_->sounds = "th10051_";
    room_->shines = 0, room_->goes = 0.667F;  // shines for longer: see `Turn`
  }
  Task<> Result(Moment) override { co_return; }
  Task<> Enter(Moment now) override {
    game_ = Slot().BonusGame;
    own_ = Own<Slot2::TZevezoDavuderBonusGame>(game_);
    isFree_ = View().Shown() == FreeBoard;
    if (!now.isReEnter) {
      constexpr float kSings = 3.233F;
      SlotSound::Instance().StopAllLoopMusic();
      Play("whitepig_wheel");
      Theme().frogs->Call(White);
      co_await WaitTimeAsync(kSings);
    }
    co_await SlotGame::Arrived();  // until then, the loading screen covers the machine
    co_await (isFree_ ? PlayFree() : PlayWhites(now));
    View().GoOn(now.isReEnter);
  }

  Task<> ComeIn(std::string title) {
    Play("wheelgame_star");
    SlotSound::Instance().DealMusic_EnterBonusGame("th10051_wheelgame_bgm");
    Theme().smallWheel->Seen(false);
    Theme().jackpots->Explain(false);
    wheel_ = isFree_ ? FreeWheel(own_->wheelConfig) : WhitesWheel(own_->wheelConfig, game_->bet);
    room_->pegs = wheel_.pegs;
    return room_->ComeIn(wheel_.face, title);
  }
  Task<> Leave() {
    co_await room_->Leave();
    Theme().smallWheel->Seen(true);
    Theme().jackpots->Explain(true);
  }

  // Turns the wheel, and shows the result for a while.
  Task<> Turn(int turn) {
    constexpr float kSeen = 1;
    const auto stop = std::size_t(own_->wheelIndexResult[std::size_t(turn)]);
    co_await room_->TurnTo(stop < wheel_.angles.size() ? wheel_.angles[stop] : 0);
    if (isFree_ && BringsSpins()) CountMore();
    if (const std::string words = WordsOf(turn); !words.empty()) room_->Say(words);
    co_await WaitTimeAsync(kSeen);
    Play("wheel_reward");
    co_await WaitTimeAsync(kSeen);
    SlotSound::Instance().StopAllLoopMusic();
  }
  std::string WordsOf(int turn) const {
    if (isFree_) {
      const int added = Slot().FreeGame->triggerFreeSpins;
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
  Task<> PlayWhites(Moment now) {
    View().Announce(BettingDisplayStatus::BonusNormal, FeatureBonusGame);
    co_await Theme().frogs->Sink(now.isReEnter);
    co_await ComeIn("SPIN THE WHEEL!");
    co_await TurnWhites(now);
    co_await Leave();
    co_await TellJackpots();
    TurnTotal::JoinRest();
    co_await Collected(FeatureBonusGame);
    if (!Slot().HasFreeGame) Theme().frogs->Show(Fed::Now());  // else only the singers come up again
  }
  Task<> TurnWhites(Moment now) {
    constexpr float kButtonComes = 1.083F, kByItself = 5, kRolls = 0.6F;  // both from the wheel's first appearance
    room_->spinsFor = 6.2F;
    room_->rests = kButtonComes - WheelRoom::kComes;
    const int before = std::min(turned_.Get(), Turns());
    std::int64_t won = 0;
    for (int turn = 0; turn < before; ++turn) won += CoinsOf(turn);
    if (now.isReEnter) TurnTotal::Join(won, true, 0);
    for (int turn = before; turn < Turns(); ++turn) {
      if (turn == before)
        co_await room_->Pressed(kByItself - kButtonComes);
      else
        room_->Say("ONE MORE SPIN!");
      co_await Turn(turn);
      turned_.Set(turn + 1);
      const std::int64_t coins = CoinsOf(turn);
      if (coins == 0) continue;
      TurnTotal::Join(coins, true, kRolls);
      co_await WaitTimeAsync(kRolls);
    }
  }
  Task<> TellJackpots() {
    constexpr float kSeen = 1;
    for (const msg::Sub<Slot2::TJpWin>& jackpot : NotCollected(game_->jpWin)) {
      Theme().frogs->Rise();
      co_await ShowJackpot(jackpot);
      TurnTotal::Join(jackpot->jpWin);
      co_await WaitTimeAsync(kSeen);
    }
  }

  // --- The free games' wheel ---

  Task<> PlayFree() {
    constexpr float kTurns = 0.1F;  // while the wheel is still appearing
    const bool isFrogLeft = Theme().Singers() != BitOf(White) - 1;
    room_->StartRoutine(ComeIn(isFrogLeft ? "A FROG OR MORE SPINS!" : "MORE SPINS!"));
    co_await WaitTimeAsync(kTurns);
    for (int turn = 0; turn < Turns(); ++turn) co_await Turn(turn);
    co_await Leave();
    if (Turns() > 0 && !BringsSpins()) co_await Join();
    co_await Collected(FeatureBonusGame);
  }
  // The frog that the wheel has brought joins the singers.
  Task<> Join() {
    constexpr float kSings = 2, kRests = 1;
    SlotSound::Instance().PlaySoundWithInterval("th10051_wheel_transition", 1);
    Theme().ShowSinging(Theme().AllSingers(), false);
    co_await WaitTimeAsync(kSings);
    Play("freegame_add");
    co_await Theme().ShowSingers(FeatureDialog::More, Slot().FreeGame->triggerFreeSpins);
    CountMore();
    co_await WaitTimeAsync(kRests);
  }
  bool BringsSpins() const { return Turns() > 0 && SectorOf(0) > kMoreSpins; }
  void CountMore() {
    const auto& free = Slot().FreeGame;
    GetSystem<IFreeGameSystem>()->UpdateFreeTimes(free->freeSpins, free->totalFreeSpins, free->triggerFreeSpins);
    SendCommand<UpdateBottomFreeGameTimeCommand>();
  }
};

}  // namespace

MachineState* AddWheelGame(Node& on) { return on.Add<WheelGame>(); }

}  // namespace Theme10051
