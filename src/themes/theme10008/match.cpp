// The jackpot game: twelve tiles with jackpots under them. The first jackpot that comes up three times is won.

#include "protocol/Theme1008.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "slot/events/wins.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/turn_total.h"
#include "slot/picks/match_three.h"
#include "slot/picks/taps.h"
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
  SavedProgress<std::vector<int>> taps{"JackpotChoose"};

  int uncollected_ = 0;  // number of won jackpots that the player hasn't collected yet

  UITheme_10008& Theme() const { return static_cast<UITheme_10008&>(View()); }

  // Slides the tiles in, and the bars above and below the reels out.
  Task<> SlideIn() {
    constexpr float kSlideTime = 3.5F, kShakeTime = 1, kSoundTime = 0.5F, kTopExitTime = 2.5F, kFadeTime = 1;
    board->anchoredPosition = {0, -board->Size().y};
    matchMarks->SetActive(false);  // hidden until the top bar has left the screen
    ScreenShaker::On(*View().Board().node, kShakeTime).run();
    AnchorMoveTo(*board, {0, 0}, kSlideTime)->SetEase(Ease::InOutQuad);
    After(*this, kSoundTime, [] { Play("pickgame_transition"); });
    After(*this, kTopExitTime, [this] {
      Theme().FadeBars(true, kFadeTime, UITheme_10008::Bars::Top);
      ShowJackpots(true);
    });
    co_await DelayManager::WaitTimeAsync(kSlideTime);
    Theme().FadeBars(true, kFadeTime, UITheme_10008::Bars::Bottom);
  }
  // Shows the jackpots large at the top of the screen, or as usual above the reels.
  void ShowJackpots(bool areLarge) {
    constexpr float kFadeTime = 0.4F;
    if (areLarge) Theme().jackpots->FreezeForBonus();
    for (int i = 0; areLarge && i < kTiers; ++i) {
      amounts[i]->SetText(textsJp[i]->GetText());
      locks[i]->SetActive(masks[i]->ActiveSelf());
    }
    matchMarks->SetActive(areLarge);
    FadeTo(*jackpots, areLarge ? 0 : 1, kFadeTime);
  }
  // Closes the tiles when the player has collected the last jackpot.
  void OnListenEvent() override {
    constexpr float kStartDelay = 0.27F;
    Listen<ReSetJpEvent>([this](const ReSetJpEvent&) {
      if (uncollected_ > 0 && --uncollected_ == 0) After(*this, kStartDelay, [this] { Leave(); });
    });
  }
  void Leave() {
    constexpr float kFadeTime = 0.447F;
    Theme().TheMeters().EmptyChest();
    FadeTo(*board, 0, kFadeTime);
    Theme().FadeBars(false, kFadeTime);
    ShowJackpots(false);
  }

  Task<> Result(StepContext) override { co_return; }
  Task<> Enter(StepContext now) override {
    const auto game = SlotModel().BonusGame;
    const auto own = OwnMessage<Slot2::TZuduRuzaBonusGame>(game);
    std::vector<int> kinds = own->mergeList;
    for (int& kind : kinds) kind = kind == kWildTile ? kWildFace : std::clamp(kind - kWildTile - 1, 0, kTiers - 1);
    SlotSound::Instance().StopAllLoopMusic();
    View().UpdateBottomBar(BettingDisplayStatus::BonusNormal, FeatureBonusGame);
    if (now.isReEnter) co_await NextFrame();  // waits until the jackpot bar shows which jackpots the bet opens
    MatchThree& tiles = Tiles(kinds);
    if (now.isReEnter) {
      PlayMusic();
      Theme().FadeBars(true);
      ShowJackpots(true);
    } else {
      co_await SlideIn();
      co_await Introduce(own->isSJpMerge);
    }
    co_await tiles.Play(kinds, taps);
    co_await TellJackpots(NotCollected(game->jpWin));
    TurnTotal::AddRemaining();
    co_await Collected(FeatureBonusGame);
    board->SetActive(false);
    View().ContinueTurn(now.isReEnter);
  }
  static void PlayMusic() { SlotSound::Instance().DealMusic_EnterBonusGame("th10008_pickgame_bgm"); }
  // Announces the game, in a dialog in front of the tiles. The music begins when the dialog closes.
  static Task<> Introduce(bool isSuper) {
    Play("pickgame_star");
    Play("Gold treasure bonus");
    return ShowDialog({.panel = "UIMatchDialog_10008",
                       .game = isSuper ? "SUPER MATCH" : "",
                       .inputDelay = 1.5F,
                       .autoCloseDelay = 5,
                       .continueDelay = 0,
                       .pays = []() -> Task<> {
                         PlayMusic();
                         co_return;
                       }});
  }
  MatchThree& Tiles(const std::vector<int>& kinds) {
    constexpr float kMarkDelay = 0.3F;
    board->SetActive(true);
    board->GetOrAdd<CanvasGroup>()->alpha = 1;
    MatchThree& tiles = *board->GetOrAdd<MatchThree>();
    tiles.tapSound = "th10008_pickgame_pick";
    const bool isPicked = taps.Get().size() >= kinds.size();  // before re-entry
    tiles.glows = 0.733F, tiles.shines = isPicked ? 0 : 1.4F, tiles.seen = 2.7F;
    tiles.wild = kWildFace;
    const auto mark = [this](const std::vector<int>& seen) {
      matchMarks->GetOrAdd<MatchMarks>()->Show(seen, kWildFace);
    };
    tiles.onSeen = [this, mark](const std::vector<int>& seen) {
      After(*this, kMarkDelay, [mark, seen] { mark(seen); });
    };
    tiles.onOver = [] {
      SlotSound::Instance().StopAllLoopMusic();
      Play("pickgame_win");
    };
    tiles.others = Others(kinds, kTiles, kTiers);
    tiles.Close();  // closes the last match's tiles, and switches off its lamps
    mark({});
    return tiles;
  }
  Task<> TellJackpots(std::vector<msg::Sub<Slot2::TJpWin>> jackpots) {
    constexpr float kInterval = 0.5F;
    uncollected_ = int(jackpots.size());
    if (jackpots.empty()) Leave();
    for (const auto& jackpot : jackpots) {
      co_await TellJackpot(jackpot);
      co_await DelayManager::WaitTimeAsync(kInterval);
    }
  }
};

}  // namespace

MachineState* AddMatch(Node& on) { return on.Add<Match>(); }

}  // namespace Theme10008
