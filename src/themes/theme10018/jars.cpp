// The treasure: the player opens one jar, and then sees what was in the others.

#include "protocol/Theme1018.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/turn_total.h"
#include "slot/picks/pick_tiles.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "themes/theme10018/prize.h"
#include "themes/theme10018/ui_theme.h"
#include "ui/delay_manager.h"
#include "ui/panels/panel_transitions.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10018 {

namespace {

class JarTiles : public PickTiles {
 public:
  std::vector<int> prizes;

 private:
  void Draw(Node& open, int which) override { DrawPrize(open, prizes.at(std::size_t(which))); }
  void Seen() override {
    if (!taps.empty()) Tile(taps.front()).FindDeep("Glow")->SetActive(true);
  }
};

class Jars : public MachineState {
  Element<Node> room{*this, "Jars"};
  SavedProgress<std::vector<int>> taps_{"Jar"};

  static constexpr float kSlideTime = 0.4F, kDistance = 800;

  // Announces the treasure, and slides the reels away.
  Task<> Announce() {
    constexpr float kShowTime = 3.5F;
    auto& theme = static_cast<UITheme_10018&>(View());
    co_await theme.ShowTreasure(kSlideTime + kShowTime);
    Play("pickgame2_transition");
    Play("freegame2_transition");
    theme.Slide(kDistance, 0, kSlideTime);
    co_await WaitTimeAsync(kSlideTime + kShowTime);
  }
  Task<> SlideBack() {
    constexpr float kFadeTime = 0.3F;
    FadeOut(*room, kFadeTime);
    co_await WaitTimeAsync(kFadeTime);
    Play("freegame2_transition");
    static_cast<UITheme_10018&>(View()).Slide(0, 0, kSlideTime);
    co_await WaitTimeAsync(kSlideTime);
  }

  Task<> Result(StepContext) override { co_return; }
  Task<> Enter(StepContext now) override {
    constexpr float kShowTime = 0.8F, kOthersShowTime = 0.7F, kBellTime = 0.5F;
    auto& theme = static_cast<UITheme_10018&>(View());
    const msg::Sub<Slot2::TBonusGame> game = SlotModel().BonusGame;
    const auto own = OwnMessage<Slot2::TEgyptBonusGame>(game);
    if (now.isReEnter)
      theme.Slide(kDistance, 0, 0);
    else
      co_await Announce();
    theme.jackpots->FreezeForBonus();
    View().UpdateBottomBar(BettingDisplayStatus::BonusNormal, FeatureBonusGame);
    GetSystem<ISlotGameSystem>()->SetCanFastStop(false);
    SlotSound::Instance().DealMusic_EnterBonusGame("th10018_wheelgame");
    FadeIn(*room);
    if (!now.isReEnter) Play("pickgame2_star");

    auto* const tiles = room->GetOrAdd<JarTiles>();
    tiles->tapSound = "th10018_pick_select";
    tiles->inputDelay = 2;
    tiles->seen = kOthersShowTime;
    tiles->prizes = {own->tbPickResult};
    tiles->prizes.insert(tiles->prizes.end(), own->tbNoPickList.begin(), own->tbNoPickList.end());
    co_await tiles->Pick(1, taps_);
    co_await WaitTimeAsync(kShowTime);
    // Every jar pays some coins, even if it also contains a jackpot. The coins are counted first.
    const std::int64_t jackpot = game->jpWin.empty() ? 0 : *game->jpWin.front()->jpWin;
    TurnTotal::AddPart(game->bonusWin - jackpot);
    co_await tiles->RevealRemaining(int(own->tbNoPickList.size()));
    if (jackpot > 0 && !IsCollected(game->jpWin.front()->jpId)) co_await ShowJackpot(game->jpWin.front());
    TurnTotal::AddPart(jackpot);
    if (own->tbPickResult == kScatter) {
      SlotSound::Instance().PlayCommonBell();
      co_await WaitTimeAsync(kBellTime);
    }
    co_await Collected(FeatureBonusGame);
    theme.jackpots->ClimbAgain();
    GetSystem<ISlotGameSystem>()->SetCanFastStop(true);
    SlotSound::Instance().StopAllLoopMusic();
    co_await SlideBack();
    theme.doors->ShowLamps();  // lights a new lamp if the player has found free games in the jar
    View().ContinueTurn(now.isReEnter);
  }
};

}  // namespace

MachineState* AddJars(Node& on) { return on.Add<Jars>(); }

}  // namespace Theme10018
