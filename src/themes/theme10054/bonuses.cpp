// Two bonuses: a stone walks over a board of coins, or the player opens tiles to win a jackpot.

#include "protocol/Theme1054.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "slot/machine/block_bonus.h"
#include "slot/machine/boards.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/turn_total.h"
#include "slot/picks/match_three.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10054/ui_theme.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10054 {

namespace {

Transition TransitionWith(const char* effect) {
  return {.effect = effect, .sound = "th10054_diamond_transition", .coverTime = 1, .exitTime = 2};
}

// Shows the jackpot's dialog while a voice calls the jackpot's name.
Task<> ShowNamedJackpot(msg::Sub<Slot2::TJpWin> win) {
  constexpr const char* kVoices[] = {"18_min", "17_minor", "16_major", "15_mega", "14_grand"};
  const auto tier = std::size_t(*win->jpId);
  Task<> shown = ShowJackpot(std::move(win));
  if (tier < std::size(kVoices)) SlotSound::Instance().PlaySound(std::string("th10054_") + kVoices[tier]);
  co_await shown;
}

class StoneBonus : public BlockBonus {
 public:
  StoneBonus() {
    boardNumber = StoneBoard;
    sounds = "th10054_";
    appears = "9_up";
    pace = {.spin = {.first = 0, .column = 0}, .step = 1.25F};
  }

 private:
  Course Read() override {
    const auto own = OwnMessage<Slot2::TMummyBonusGame>(SlotModel().BonusGame);
    Course course{.boards = GridsOf(own->themeReSpin)};
    for (const auto& place : own->mummyPos) course.places.push_back({place->x, place->y});
    return course;
  }
  BlockSymbol SymbolOf(int symbol) const override { return CashSymbol10054(symbol); }
  Task<> Open() override {
    co_await WaitTimeAsync(kPauseAfterBell);
    Play("8_cash_collect");
    Play("cash_collection_star");
    co_await ShowDialog({.panel = "UICashDialog_10054", .boardTransition = TransitionWith("Effect_10054_ZC1_green")});
  }
  void PlayMusic() const override { SlotSound::Instance().DealMusic_EnterBonusGame("th10054_collectgame_bgm"); }
  Task<> Jackpot(msg::Sub<Slot2::TJpWin> win) override { return ShowNamedJackpot(std::move(win)); }
  Task<> OnFed(Cell, bool isLast) override {
    constexpr float kNextDelay = 0.2F;
    if (isLast) co_return;
    ShowGems();
    co_await WaitTimeAsync(kNextDelay);
  }
  Task<> OnGrown(bool isLast) override {
    constexpr float kPause = 0.5F, kEntryTime = 0.5F;
    if (!isLast) co_return;
    co_await WaitTimeAsync(kPause);
    ShowGems();
    co_await WaitTimeAsync(kEntryTime);
  }
  Task<> Close(std::int64_t win) override {
    SlotSound::Instance().StopAllLoopMusic();
    Play("cash_collection_end");
    return ShowDialog({.panel = "UICashDialog_10054",
                       .kind = FeatureDialog::Collect,
                       .win = win,
                       .pays = [] { return ::Collected(FeatureBonusGame); },
                       .boardTransition = kBackTransition});
  }
};

class JackpotPick : public MachineState {
  static constexpr int kFirstKind = 21;  // the server's number for MINI
  static constexpr float kCheerTime = 2;
  Element<Node> pickGame{*this, "pickGame"};
  SavedProgress<std::vector<int>> taps{"Picks"};

  Task<> Result(StepContext) override { co_return; }
  Task<> Enter(StepContext now) override {
    const auto game = SlotModel().BonusGame;
    std::vector<int> kinds = OwnMessage<Slot2::TMummyBonusGame>(game)->pickList;
    for (int& kind : kinds) kind -= kFirstKind;
    if (!now.isReEnter) {
      co_await WaitTimeAsync(kPauseAfterBell);
      co_await Cover(TransitionWith("Effect_10054_ZC1_blue"));
    }
    auto& theme = static_cast<UITheme_10054&>(View());
    View().UpdateBottomBar(BettingDisplayStatus::BonusNormal, FeatureBonusGame);
    theme.Jackpots().FreezeForBonus();
    pickGame->SetActive(true);
    co_await SlotGame::AfterEntryPopUps();  // after re-entry, loading and pop-ups come first
    SlotSound::Instance().DealMusic_EnterBonusGame("th10054_pickgame_bgm");
    SlotSound::Instance().PlaySound("th10054_7_pick");
    auto* const tiles = pickGame->GetOrAdd<MatchThree>();
    tiles->tapSound = "th10054_pickgame_click";
    tiles->inputDelay = 2, tiles->opens = 0.5F;
    co_await tiles->Play(kinds, taps);
    co_await WaitTimeAsync(kCheerTime);
    SlotSound::Instance().StopAllLoopMusic();
    const auto won = kinds.empty() ? -1 : kinds.back();
    if (won >= 0 && std::size_t(won) < game->jpShow.size() && !IsCollected(game->jpShow[std::size_t(won)]->jpId))
      co_await ShowNamedJackpot(game->jpShow[std::size_t(won)]);
    co_await Collected(FeatureBonusGame);
    TurnTotal::AddRemaining();
    co_await View().BigWinEffect();
    co_await Cover(kBackTransition);
    pickGame->SetActive(false);
    theme.Jackpots().ClimbAgain();
    theme.ThreePots().Show(theme.Levels());
    if (now.from == FeatureFreeGame) theme.ResumeFreeMusic();
    co_await AfterTransition();
    View().ContinueTurn(now.isReEnter);
  }
};

}  // namespace

MachineState* AddStoneBonus(Node& on, SlotGame& board) {
  auto* const stone = on.Add<StoneBonus>();
  stone->cells = board.node->Add<CellBoard>();
  stone->cells->Lay(board, 5, 5, {float(board.SymbolSize), float(board.SymbolSize)});
  stone->cells->later = [](Cell at) {
    constexpr int kRows = 5, kCellsAtOnce = 4;
    constexpr float kStartDelay = 0.1F, kInterval = 0.25F;
    return kStartDelay + kInterval * float((at.x * kRows + at.y) / kCellsAtOnce);
  };
  LoadReels(board, 1010, 1010);
  return stone;
}
MachineState* AddPick(Node& on) { return on.Add<JackpotPick>(); }

}  // namespace Theme10054
