// The stone's walk, and the pick of a jackpot.

#include "protocol/Theme1054.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "slot/machine/block_bonus.h"
#include "slot/machine/boards.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/turn_total.h"
#include "slot/picks/three_alike.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10054/ui_theme.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10054 {

namespace {

const Transition kWayBack = {.effect = "Effect_10054_ZC2", .sound = "th10054_full_transition"};

// Its row catches the eye; then its fanfare, and a voice that names the tier.
Task<> ShowTier(const MachineView& machine, msg::Sub<Slot2::TJpWin> win) {
  constexpr const char* kVoices[] = {"18_min", "17_minor", "16_major", "15_mega", "14_grand"};
  const auto tier = std::size_t(*win->jpId);
  co_await static_cast<const UITheme_10054&>(machine).Jackpots().Announce(int(tier));
  Task<> shown = ShowJackpot(std::move(win), "UIJPDialog_10054");
  if (tier < std::size(kVoices)) SlotSound::Instance().PlaySound(std::string("th10054_") + kVoices[tier]);
  co_await shown;
}

class StoneBonus : public BlockBonus {
 public:
  StoneBonus() {
    boardNumber = StoneBoard;
    sounds = "th10054_";
    pace = {.spin = {.first = 0.6F, .column = 0.18F, .cell = 0.02F}, .step = 1.25F, .coin = 1.3F, .gem = 0.6F};
  }

 private:
  Course Read() override {
    const auto own = Own<Slot2::TMummyBonusGame>(Slot().BonusGame);
    Course course;
    for (const auto& board : own->themeReSpin) {
      Grid& grid = course.boards.emplace_back();
      for (const auto& reel : board->wheel->reels) grid.push_back(reel->symbols);
    }
    for (const auto& place : own->mummyPos) course.places.push_back({place->x, place->y});
    return course;
  }
  BlockSymbol SymbolOf(int symbol) const override { return CashSymbol10054(symbol); }
  Task<> Open() override {
    SlotSound::Instance().PlaySound("th10054_8_cash_collect");
    SlotSound::Instance().PlaySound("th10054_cash_collection_star");
    co_await ShowDialog(
        {.panel = "UICashDialog_10054",
         .behind = Transition{.effect = "Effect_10054_ZC1_green", .sound = "th10054_diamond_transition"}});
  }
  void PlayMusic() const override { SlotSound::Instance().DealMusic_PlayFreeSpinLoopMusic("th10054_collectgame_bgm"); }
  Task<> Jackpot(msg::Sub<Slot2::TJpWin> win) override { return ShowTier(View(), win); }
  Task<> Close(std::int64_t win) override {
    SlotSound::Instance().StopAllLoopMusic();
    SlotSound::Instance().PlaySound("th10054_cash_collection_end");
    return ShowDialog({.panel = "UICashDialog_10054", .kind = FeatureDialog::Collect, .win = win, .behind = kWayBack});
  }
};

class JackpotPick : public MachineState {
  static constexpr int kFirst = 21;  // of the server's numbers for what lies under a tile
  Element<Node> pickGame{*this, "pickGame"};
  KeptPlace<std::vector<int>> taps{"Picks"};

  Task<> Result(Moment) override { co_return; }
  Task<> Enter(Moment now) override {
    const auto game = Slot().BonusGame;
    std::vector<int> kinds = Own<Slot2::TMummyBonusGame>(game)->pickList;
    for (int& kind : kinds) kind -= kFirst;
    if (!now.isReEnter) co_await Cover({.effect = "Effect_10054_ZC1_blue", .sound = "th10054_diamond_transition"});
    View().Announce(BettingDisplayStatus::BonusNormal, FeatureBonusGame);
    pickGame->SetActive(true);
    co_await SlotGame::Arrived();  // before that, nothing is heard
    SlotSound::Instance().DealMusic_PlayFreeSpinLoopMusic("th10054_pickgame_bgm");
    SlotSound::Instance().PlaySound("th10054_7_pick");
    auto* const tiles = pickGame->GetOrAdd<ThreeAlike>();
    tiles->tapSound = "th10054_pickgame_click";
    co_await tiles->Play(kinds, taps);
    SlotSound::Instance().StopAllLoopMusic();
    const auto won = kinds.empty() ? -1 : kinds.back();
    if (won >= 0 && std::size_t(won) < game->jpShow.size() && !IsCollected(game->jpShow[std::size_t(won)]->jpId))
      co_await ShowTier(View(), game->jpShow[std::size_t(won)]);
    TurnTotal::JoinRest();
    co_await View().BigWinEffect();
    co_await Cover(kWayBack);
    co_await Collected(FeatureBonusGame);
    pickGame->SetActive(false);
    auto& theme = static_cast<UITheme_10054&>(View());
    theme.ThreePots().Show(theme.Levels());
    View().GoOn(now.isReEnter);
  }
};

}  // namespace

MachineState* AddStoneBonus(Node& on, SlotGame& board) {
  auto* const stone = on.Add<StoneBonus>();
  stone->cells = board.node->Add<CellBoard>();
  stone->cells->Lay(board, 5, 5, {float(board.SymbolSize), float(board.SymbolSize)});
  LoadReels(board, 1010, 1010);
  return stone;
}
MachineState* AddPick(Node& on) { return on.Add<JackpotPick>(); }

}  // namespace Theme10054
