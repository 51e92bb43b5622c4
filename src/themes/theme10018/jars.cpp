// The treasure: the player opens one jar, and then sees what was in the others.

#include "protocol/Theme1018.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/turn_total.h"
#include "slot/picks/pick_tiles.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10018/prize.h"
#include "themes/theme10018/ui_theme.h"
#include "ui/delay_manager.h"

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
  KeptPlace<std::vector<int>> taps_{"Jar"};

  Task<> Result(Moment) override { co_return; }
  Task<> Enter(Moment now) override {
    constexpr float kAlone = 0.8F, kBell = 0.5F, kSeen = 0.7F;
    const Transition way{.effect = "Effect_Theme10018_Zhuanchang", .sound = "th10018_pickgame2_transition"};
    auto& theme = static_cast<UITheme_10018&>(View());
    const msg::Sub<Slot2::TBonusGame> game = Slot().BonusGame;
    const auto own = Own<Slot2::TEgyptBonusGame>(game);
    if (!now.isReEnter) {
      co_await theme.ShowTreasure();
      co_await Cover(way);
    }
    View().Announce(BettingDisplayStatus::BonusNormal, FeatureBonusGame);
    SlotSound::Instance().DealMusic_EnterBonusGame("th10018_wheelgame");
    room->SetActive(true);
    Play("pickgame2_star");

    auto* const tiles = room->GetOrAdd<JarTiles>();
    tiles->tapSound = "th10018_pick_select";
    tiles->prizes = {own->tbPickResult};
    tiles->prizes.insert(tiles->prizes.end(), own->tbNoPickList.begin(), own->tbNoPickList.end());
    co_await tiles->Pick(1, taps_);
    co_await WaitTimeAsync(kAlone);
    // Whatever else it brings, a jar is worth some coins.
    const std::int64_t jackpot = game->jpWin.empty() ? 0 : *game->jpWin.front()->jpWin;
    TurnTotal::Join(game->bonusWin - jackpot);
    co_await tiles->ShowOthers(int(own->tbNoPickList.size()));
    if (jackpot > 0 && !IsCollected(game->jpWin.front()->jpId)) {
      co_await theme.jackpots->Announce(game->jpWin.front()->jpId);
      co_await ShowJackpot(game->jpWin.front(), "UIJPDialog_10018");
    }
    TurnTotal::Join(jackpot);
    if (own->tbPickResult == kScatter) {
      SlotSound::Instance().PlayCommonBell();
      co_await WaitTimeAsync(kBell);
    }
    co_await WaitTimeAsync(kSeen);
    co_await Collected(FeatureBonusGame);
    SlotSound::Instance().StopAllLoopMusic();
    co_await Cover(way);
    room->SetActive(false);
    theme.doors->ShowLamps();  // a jar may have brought free games
    View().GoOn(now.isReEnter);
  }
};

}  // namespace

MachineState* AddJars(Node& on) { return on.Add<Jars>(); }

}  // namespace Theme10018
