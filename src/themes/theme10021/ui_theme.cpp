#include "themes/theme10021/ui_theme.h"

#include "api/bets.h"
#include "api/machine_events.h"
#include "protocol/Theme1021.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "rules/theme10021/tunnels.h"
#include "slot/config/local_cfg.h"
#include "slot/events/bars.h"
#include "slot/events/table.h"
#include "slot/events/turn.h"
#include "slot/machine/bet_lock.h"
#include "slot/machine/boards.h"
#include "slot/machine/coin_payment.h"
#include "slot/machine/coin_symbols.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/symbol_looks.h"
#include "slot/machine/turn_total.h"
#include "slot/machine/turning_tips.h"
#include "slot/social/seat_game.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10021 {

void Play(const std::string& sound) { SlotSound::Instance().PlaySound("th10021_" + sound); }

// The game that all players at the machine play together, with this machine's own transitions.
class MineSeats : public SeatGame {
  Element<Node> shaft{*this, "Shaft"};

  // Hides the bars above and below the reels, then moves the machine up out of sight. The mine's shaft follows below
  // it.
  Task<> LeadIn() override {
    constexpr float kBarsDelay = 1.17F, kBarsTime = 3.1F, kSignTime = 2.83F, kWayDownTime = 3.67F, kDistance = 1700,
                    kMineFadeTime = 0.5F;
    Theme10021::Play("social_feature_transition");
    co_await WaitTimeAsync(kBarsDelay);
    SendCommand<TopBottomMoveDisappearCommand>(BothBars(true, kBarsTime));
    co_await WaitTimeAsync(kSignTime);
    const Vec3 place = node->LocalPosition();
    shaft->SetActive(true);
    LocalMoveBy(*node, {0, kDistance, 0}, kWayDownTime)->SetEase(Ease::InQuad);
    co_await WaitTimeAsync(kWayDownTime);
    Tweens::Kill(node);
    const auto putBack = [this, place] {
      shaft->SetActive(false);
      node->SetLocalPosition(place);
    };
    ::After(*this, kMineFadeTime, putBack, Clocked::Real);
  }
  Task<> LeadOut() override { return CountGoldShare(); }
};

void UITheme_10021::OnInit() {
  base = AddBaseSpins(*node);
  free = AddFreeSpins(*node);
  tunnels = node->Add<TunnelsView>();
  wheel = wheelNode->Add<RingWheel>();
  wheel->DrawFaces();
  jackpots_ = jpNode->Add<JackpotBar>();
  jackpots_->FillFromLayout();
  hamster_.emplace(host.Get());
  MachineView::OnInit();
  hostButton->Click([this] { hamster_->Play("play"); });
  CycleTips(*tips);
  node->Add<MineSeats>()->Init({.machine = kMachine,
                                .symbol = kTicket,
                                .fewest = 3,
                                .gather = "th10021_social_feature_spot",
                                .fly = "th10021_social_icon_fly",
                                .hit = "th10021_social_icon_hit",
                                .begins = "th10021_social_minecart_mania",
                                .ends = "th10021_social_minecart_mania",
                                .opens = 4,
                                .displayTime = 8,
                                .tip = 4,
                                .play = ShowLuckGame,
                                .close = CloseLuckGame});
  // Greets the player on every entry, even while a feature is open.
  Listen<HideLoadingTableEvent>([](const HideLoadingTableEvent&) { Play("Welcome"); });
  // Each bet has its own tunnels: cells that swallow coins.
  FollowBetChanges(*tunnels, [this](std::int64_t bet, bool isEntering) {
    if (State() == FeatureFreeGame) return;
    if (!isEntering) LoadReels(BoardAt(BaseBoard), 1001, 1001);
    ShowTunnels(bet);
  });
  Listen<RspNotifyCommonSpinErrorEvent>([this](const RspNotifyCommonSpinErrorEvent&) {
    // The failed spin has already lowered the tunnels' countdown. Shows the last reply's number again.
    if (State() == FeatureNone) ShowTunnels(GetSystem<IBetSystem>()->GetCurBet());
  });
}

std::vector<Ref<SlotGame>> UITheme_10021::MakeBoards() {
  constexpr BoardSetup kBoards[] = {{.rows = 5},
                                    {.rows = 5, .strips = 1011, .lines = 1011},
                                    {.rows = 6, .strips = 1012, .lines = 1012},
                                    {.rows = 8, .strips = 1013, .lines = 1013}};
  std::vector<Symbol> symbols;
  for (const int id : kSymbols) symbols.push_back(SymbolOf(kMachine, id, SymbolType::Normal, id));
  symbols.push_back(SymbolOf(kMachine, kWild, SymbolType::Wild, kWild));
  symbols.push_back(SymbolOf(kMachine, kScatter, SymbolType::Scatter, kScatter));
  symbols.push_back(SymbolOf(kMachine, kTunnel, SymbolType::Bonus, kTunnel));
  symbols.push_back(SymbolOf(kMachine, kTicket, SymbolType::BGScatter, kTicket));
  auto boards = BoardsOf(kBoards, places, symbols);
  for (const Ref<SlotGame>& board : boards) {
    constexpr float kUsualCellSize = 140;
    board->WinShowPeriod = 4;
    const float scale = float(board->SymbolSize) / kUsualCellSize;
    board->SymbolScale = {scale, scale, 1};
    for (const Ref<UISGReel>& reel : board->Reels) reel->SymbolScaleReset();
    SetSymbolFactory(*board, [](int id) {
      const int look = id < kCoin ? id : id < kLargeCoin ? kCoin : kLargeCoin;
      return SymbolOf(kMachine, id, SymbolType::Bonus, look);
    });
  }
  return boards;
}

MachineState* UITheme_10021::StateOf(E_FEATURE_GAME feature) {
  return feature == FeatureMainGame ? base.Get() : feature == FeatureFreeGame ? free.Get() : nullptr;
}

void UITheme_10021::OnBoardShown(int board) {
  host->node->SetActive(board == BaseBoard || board == FiveRows);  // boards with more rows leave no room for the host
  seatBoard->SetActive(board == BaseBoard);
  jpNode->SetActive(board != EightRows);
  ShowTimes(left_);
}

// --- Tunnels ---

void UITheme_10021::ShowTunnels(std::int64_t bet) {
  std::vector<Cell> cells;
  int left = -1;
  const auto own = OwnMessage<Slot2::TMineCarThemeInfo>(GetModel<ISlotGameModel>()->MainGame);
  for (const auto& row : own->effDial) {
    if (row->bet != bet || !row->corEffDial) continue;
    left = row->remainTime;
    for (int x = 0; x < int(row->corEffDial->reels.size()); ++x) {
      const auto& marks = row->corEffDial->reels[std::size_t(x)]->symbols;
      for (int y = 0; y < int(marks.size()); ++y)
        if (marks[std::size_t(y)] == 1) cells.push_back({x, y});
    }
  }
  tunnels->Show(BoardAt(BaseBoard), cells);
  ShowTimes(cells.empty() ? -1 : left);
}

void UITheme_10021::OpenLandedTunnels(int reel) {
  constexpr int kTunnelSpins = 3;
  const std::vector<int>& symbols = Board().gameResult.FinalValues.at(std::size_t(reel));
  for (int row = 0; row < std::ssize(symbols); ++row) {
    if (symbols[std::size_t(row)] != kTunnel) continue;
    tunnels->Open(Board(), {reel, row});
    ShowTimes(kTunnelSpins);
  }
}

void UITheme_10021::CountTunnelsDown() {
  if (left_ < 0) return;
  if (left_ == 0) tunnels->Show(BoardAt(BaseBoard), {});
  ShowTimes(left_ - 1);
}

void UITheme_10021::ShowTimes(int left) {
  left_ = left;
  const bool isBase = Shown() == BaseBoard;
  tunnelTimes->SetActive(isBase && left >= 0);
  tips->SetActive(isBase && left < 0);
  textTunnels->SetText(left == 0   ? "TUNNELS CLOSE NOW"
                       : left == 1 ? "TUNNELS: 1 MORE SPIN"
                                   : "TUNNELS: " + std::to_string(left) + " MORE SPINS");
}

Task<> UITheme_10021::SwallowCoins(msg::Sub<Slot2::TWheelInfo> above, std::vector<msg::Sub<Slot2::TJpWin>> jackpots) {
  jackpotsWon_ = JackpotWins(std::move(jackpots));
  return tunnels->SwallowCoins(Board(), std::move(above),
                               [this](Ref<Node> coin, int symbol) { return Take(std::move(coin), symbol); });
}

Task<> UITheme_10021::Take(Ref<Node> coin, int symbol) {
  constexpr float kFlightTime = 0.3F, kInterval = 0.2F, kPauseBeforeJackpot = 0.6F;
  const MineCoin worth = MineCoinOf(symbol);
  const auto jackpot = worth.jackpot < 0 ? msg::Sub<Slot2::TJpWin>() : jackpotsWon_.Next(worth.jackpot);
  Play("coin_down");
  if (const Node* const total = TotalOfBar())
    FlyCopy(*coin, coin->Position(), *total, [] { Play("coin_result"); }, kFlightTime);
  coin->SetActive(false);
  co_await WaitTimeAsync(kInterval);
  if (!jackpot) co_return TurnTotal::AddPart(StateBet() * worth.tenths / 10);
  co_await WaitTimeAsync(kPauseBeforeJackpot);
  co_await PayJackpot(jackpot);
}

Task<> UITheme_10021::PayJackpot(msg::Sub<Slot2::TJpWin> won) {
  constexpr int kMini = 0;
  DialogPace pace = AbstractSlotLocalCfg::instance->dialogTimes.jackpot;
  if (won->jpId == kMini) pace.pauseTime = 0;
  co_await ShowJackpot(won, {.pace = pace});
  TurnTotal::AddPart(won->jpWin);
}

// --- Shows ---

void UITheme_10021::PreviewEffect() {
  constexpr float kShowTime = 3.5F, kSecondSound = 0.5F;
  if (State() != FeatureMainGame) return;
  Play("WeGoldOres");
  After(kSecondSound, [] { Play("reward_tips"); });
  hamster_->Play("play2");
  StartRoutine(ShowEffectFor(*preview, kShowTime));
}

Task<> UITheme_10021::BigWinEffect() {
  constexpr float kShowTime = 3.5F, kShakeTime = 1, kPauseAfterFreeGames = 2.5F, kFreeGamesDelay = 1.5F;
  SlotSound::Instance().DealMusic_MuteLoopMusic();  // mutes the music until the big-win celebration is over
  if (State() == FeatureNone && GetModel<ISlotGameModel>()->HasFreeGameInSpin)
    co_await WaitTimeAsync(kPauseAfterFreeGames);
  Play("reward_transition");
  ShakePosition(*node, kShakeTime, {8, 8, 0});
  ShowEffectFor(*bigPrize, kShowTime).Detach();
  const bool isFree = State() == FeatureFreeGame;
  co_await WaitTimeAsync(isFree ? kFreeGamesDelay : (*AbstractSlotLocalCfg::instance)["MG_win_linetobigwin"]);
}

}  // namespace Theme10021
