// What lies in the chest: twelve tiles with jackpots under them. The first that comes up three times is won, and wilds
// count for all.

#include "protocol/Theme1008.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/turn_total.h"
#include "slot/picks/taps.h"
#include "slot/picks/three_alike.h"
#include "slot/sound/slot_sound.h"
#include "slot/widgets/screen_shaker.h"
#include "themes/theme10008/ui_theme.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;

namespace Theme10008 {

namespace {

constexpr int kWildTile = 20, kTiers = 4, kWildFace = 4, kTiles = 12;

class Match : public MachineState {
  Element<Node> board{*this, "MatchGame"}, matchMarks{*this, "MatchMarks"}, jackpots{*this, "JpNode"};
  Elements<Text> textsJp{*this, "textJp{}", kTiers}, amounts{*this, "MatchAmount{}", kTiers};
  Elements<Node> masks{*this, "jpLockMask{}", kTiers}, locks{*this, "MatchLock{}", kTiers};
  KeptPlace<std::vector<int>> taps{"JackpotChoose"};

  Task<> SlideIn() {
    constexpr float kSlides = 3.5F, kShakes = 1;
    board->anchoredPosition = {0, -board->Size().y};
    ScreenShaker::On(*View().Board().node, kShakes).run();
    AnchorMoveTo(*board, {0, 0}, kSlides)->SetEase(Ease::InOutQuad);
    co_await DelayManager::WaitTimeAsync(kSlides);
  }
  // As they stand above the reels, and larger where the top bar has made room.
  void ShowJackpots(bool areLarge) {
    constexpr float kFades = 0.4F;
    for (int i = 0; areLarge && i < kTiers; ++i) {
      amounts[i]->SetText(textsJp[i]->GetText());
      locks[i]->SetActive(masks[i]->ActiveSelf());
    }
    matchMarks->SetActive(areLarge);
    FadeTo(*jackpots, areLarge ? 0 : 1, kFades);
  }
  Task<> Result(Moment) override { co_return; }
  Task<> Enter(Moment now) override {
    const auto game = Slot().BonusGame;
    const auto own = Own<Slot2::TZuduRuzaBonusGame>(game);
    std::vector<int> kinds = own->mergeList;
    for (int& kind : kinds) kind = kind == kWildTile ? kWildFace : std::clamp(kind - kWildTile - 1, 0, kTiers - 1);
    if (!now.isReEnter) {
      co_await static_cast<UITheme_10008&>(View()).TheMeters().Open();
      Play("pickgame_star");
      Play("Gold treasure bonus");
      co_await ShowDialog({.panel = "UIMatchDialog_10008",
                           .game = own->isSJpMerge ? "SUPER MATCH" : "",
                           .deaf = 1.5F,
                           .passes = 5,
                           .behind = Transition{.effect = "Effect_Theme10008_jingang_FreeChange",
                                                .sound = "th10008_pickgame_transition"}});
    }
    View().Announce(BettingDisplayStatus::BonusNormal, FeatureBonusGame);
    if (now.isReEnter) co_await NextFrame();  // the bar has yet to hear which jackpots are his
    SlotSound::Instance().DealMusic_EnterBonusGame("th10008_pickgame_bgm");
    board->SetActive(true);
    static_cast<UITheme_10008&>(View()).MoveBars(true);
    ShowJackpots(true);
    auto* const tiles = board->GetOrAdd<ThreeAlike>();
    tiles->tapSound = "th10008_pickgame_pick";
    tiles->wild = kWildFace;
    tiles->onSeen = [this](const std::vector<int>& seen) { matchMarks->GetOrAdd<MatchMarks>()->Show(seen, kWildFace); };
    tiles->onOver = [] {
      SlotSound::Instance().StopAllLoopMusic();
      Play("pickgame_win");
    };
    tiles->others = Others(kinds, kTiles, kTiers);
    tiles->Close();  // the last match has left them open, and its lamps lit
    tiles->onSeen({});
    if (!now.isReEnter) co_await SlideIn();
    co_await tiles->Play(kinds, taps);
    for (const auto& jackpot : NotCollected(game->jpWin)) co_await TellJackpot(jackpot);
    TurnTotal::JoinRest();
    co_await Cover({.effect = "Effect_Theme10008_jingang_FreeChange", .sound = "th10008_pickgame_transition"});
    co_await Collected(FeatureBonusGame);
    board->SetActive(false);
    static_cast<UITheme_10008&>(View()).MoveBars(false);
    ShowJackpots(false);
    static_cast<UITheme_10008&>(View()).TheMeters().Show();
    View().GoOn(now.isReEnter);
  }
};

}  // namespace

MachineState* AddMatch(Node& on) { return on.Add<Match>(); }

}  // namespace Theme10008
