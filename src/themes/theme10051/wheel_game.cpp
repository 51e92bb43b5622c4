// White's wheel, and that of free games. Coins let it turn once more; all else ends it.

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

using enum E_FEATURE_GAME;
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
  }
  Task<> Result(Moment) override { co_return; }
  Task<> Enter(Moment now) override {
    game_ = Slot().BonusGame;
    own_ = Own<Slot2::TZevezoDavuderBonusGame>(game_);
    const bool isFree = View().Shown() == FreeBoard;
    if (!now.isReEnter) {
      constexpr float kSings = 2.5F;
      SlotSound::Instance().StopAllLoopMusic();
      Play("whitepig_wheel");
      Theme().frogs->Call(White);
      co_await Pass(kSings);
    }
    co_await SlotGame::Arrived();  // before that, he sees and hears nothing
    if (!isFree) View().Announce(BettingDisplayStatus::BonusNormal, FeatureBonusGame);  // else the spins stay in sight
    wheel_ = isFree ? FreeWheel(own_->wheelConfig) : WhitesWheel(own_->wheelConfig, game_->bet);
    co_await ComeIn(isFree);
    co_await (isFree ? TurnFree() : TurnWhites(now));
    SlotSound::Instance().StopAllLoopMusic();
    TurnTotal::JoinRest();
    co_await Leave();
    if (isFree) co_await Join();
    co_await Collected(FeatureBonusGame);
    if (!isFree) Theme().frogs->Show(Fed::Now());
    View().GoOn(now.isReEnter);
  }

  Task<> ComeIn(bool isFree) {
    Play("wheelgame_star");
    SlotSound::Instance().DealMusic_EnterBonusGame("th10051_wheelgame_bgm");
    Theme().smallWheel->Seen(false);
    Theme().jackpots->Explain(false);
    room_->pegs = wheel_.pegs;
    const bool isFrogLeft = Theme().Singers() != BitOf(White) - 1;
    return room_->ComeIn(wheel_.face, !isFree      ? "SPIN THE WHEEL!"
                                      : isFrogLeft ? "A FROG OR MORE SPINS!"
                                                   : "MORE SPINS!");
  }
  Task<> Leave() {
    co_await room_->Leave();
    Theme().smallWheel->Seen(true);
    Theme().jackpots->Explain(true);
  }

  Task<> Turn(int turn) {
    const auto stop = std::size_t(own_->wheelIndexResult[std::size_t(turn)]);
    co_await room_->TurnTo(stop < wheel_.angles.size() ? wheel_.angles[stop] : 0);
    Play("wheel_reward");
  }

  // --- White's ---

  std::int64_t CoinsOf(int turn) const {
    return KindOf(SectorOf(turn)) == Sector::Coins ? SectorOf(turn) * game_->bet : 0;
  }
  Task<> TurnWhites(Moment now) {
    constexpr float kByItself = 5, kSeen = 1;
    const int before = std::min(turned_.Get(), Turns());
    std::int64_t won = 0;
    for (int turn = 0; turn < before; ++turn) won += CoinsOf(turn);
    if (now.isReEnter) TurnTotal::Join(won, true, 0);
    for (int turn = before; turn < Turns(); ++turn) {
      if (turn == before)
        co_await room_->Pressed(kByItself);
      else
        room_->Say("ONE MORE SPIN!");
      co_await Turn(turn);
      turned_.Set(turn + 1);
      const std::int64_t coins = CoinsOf(turn);
      room_->Say(coins > 0                                   ? "YOU WIN " + Coins::TransGoldValue(coins, 12)
                 : KindOf(SectorOf(turn)) == Sector::Jackpot ? "JACKPOT!"
                                                             : "FREE GAMES!");
      TurnTotal::Join(coins);
      co_await Pass(kSeen);
    }
    for (const msg::Sub<Slot2::TJpWin>& jackpot : NotCollected(game_->jpWin)) {
      co_await Theme().jackpots->Announce(jackpot->jpId);
      co_await ShowJackpot(jackpot, "UIJPDialog_10051");
      TurnTotal::Join(jackpot->jpWin);
    }
  }

  // --- That of free games ---

  Task<> TurnFree() {
    constexpr float kSeen = 1;
    for (int turn = 0; turn < Turns(); ++turn) co_await Turn(turn);
    if (!BringsSpins()) co_return;
    const int added = Slot().FreeGame->triggerFreeSpins;
    CountMore();
    room_->Say("+" + std::to_string(added) + (added == 1 ? " FREE GAME!" : " FREE GAMES!"));
    co_await Pass(kSeen);
  }
  // A frog sings with the others from now on.
  Task<> Join() {
    constexpr float kSings = 2;
    if (Turns() == 0 || BringsSpins()) co_return;
    SlotSound::Instance().PlaySoundWithInterval("th10051_wheel_transition", 1);
    Theme().ShowSinging(Theme().AllSingers(), false);
    co_await Pass(kSings);
    Play("freegame_add");
    co_await Theme().ShowSingers(FeatureDialog::More, Slot().FreeGame->triggerFreeSpins);
    CountMore();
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
