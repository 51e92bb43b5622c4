#include "turn_checks.h"

#include <gtest/gtest.h>

#include "api/auto_spin.h"
#include "api/balance.h"
#include "api/free_games.h"
#include "api/game_app.h"
#include "api/machine.h"
#include "api/slot.h"
#include "api/slot_kinds.h"
#include "engine/ui.h"
#include "framework/ui_kit.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "sdk/net/net_work.h"
#include "slot/bars/bottom_bar.h"
#include "slot/board/slot_game.h"
#include "slot/systems/turn.h"
#include "startup/sdk/game_sdk.h"
#include "ui/coins/coins.h"

static ISlotGameModel& Slot() { return *GameApp::Interface().GetModel<ISlotGameModel>(); }
static std::string TextOf(const Node& bar, std::string_view name) {
  const Node* const node = bar.FindDeep(name);
  return node && node->Active() ? node->Get<Text>()->GetText() : "";
}

// Checks that a spin costs as much as the bet in the bottom bar.
void TurnChecks::WatchStake(bool asks) {
  const Ref<IFreeGameSystem> free = GameApp::Interface().GetSystem<IFreeGameSystem>();
  const std::string shown = TextOf(*bar_, "TextTotalBet");
  if (asks && !wasAsking_) stake_ = free->InFreeSpin() || free->InReSpin() || free->InRollSpin() ? "" : shown;
  // Doesn't check a spin during which the connection broke: the gateway may then tell the balance again.
  if (!GameSDK::Net().GetCurConnectStatue()) stake_.clear();
  if (!asks && wasAsking_ && !stake_.empty() && paid_ > 0) {
    const std::string told = Coins::TransGoldValue(paid_, 9);
    // If the player has switched an extra bet while the spin was sent, the bar shows the new price by now.
    if (told != shown_ && told != shown) EXPECT_EQ(stake_, told) << "is the bet that was shown";
  }
  if (!asks) paid_ = 0, shown_ = shown;
}

// Notes what the gateway takes for a spin. The balance alone doesn't tell it, as a reward may come at the same time.
void TurnChecks::HearStakes() {
  constexpr int kSpin = 1;
  GameApp::Interface().RegisterEvent<CheckGoldSyncEvent>(*bar_, [this](const CheckGoldSyncEvent& change) {
    if (change.reason == kSpin && change.addGold < 0) paid_ = -change.addGold;
  });
}

constexpr int kNoSymbol = -1;

// Returns the symbol in each row of a reel. Symbols further than `near` from the middle of a row don't count.
static std::vector<int> RowsOf(const SlotGame& board, std::size_t reel, float near) {
  std::vector<int> rows(std::size_t(board.RowCount), kNoSymbol);
  for (int i = 0; i < board.Reels[reel]->CellCount(); ++i) {
    const Node* const cell = board.Reels[reel]->CellAt(i);
    const float row =
        float(board.RowCount - 1) / 2 - (cell ? cell->LocalPosition().y : 10000) / float(board.SymbolSize);
    const int place = int(std::lround(row));
    if (place >= 0 && place < board.RowCount && std::abs(row - float(place)) * float(board.SymbolSize) < near)
      rows[std::size_t(place)] = board.Reels[reel]->ValueAt(i);
  }
  return rows;
}
static bool HasPicture(const Node& symbol) { return symbol.GetBelow<Graphic>(Inactive::Include); }
static void WatchRest(const SlotGame& board) {
  for (std::size_t reel = 0; reel < board.Reels.size(); ++reel)
    for (int row = 0; row < board.RowCount; ++row)
      if (const Node* const symbol = board.Reels[reel]->RowAt(row); symbol && !HasPicture(*symbol))
        ADD_FAILURE() << symbol->name << " has no picture";
  for (auto layer = UILineAnimType::SymbolBefore; board.LineAnim() && layer < UILineAnimType::Kuang;
       layer = UILineAnimType(int(layer) + 1))
    for (const auto& [at, symbol] : board.LineAnim()->Layer(layer).allSymbol)
      if (symbol && !HasPicture(*symbol)) ADD_FAILURE() << symbol->name << " has no picture";
  for (std::size_t reel = 0; reel < board.Reels.size(); ++reel)
    EXPECT_EQ(std::ranges::count(RowsOf(board, reel, 1), kNoSymbol), 0)
        << "symbols of reel " << reel << " rest between rows";
}

// Checks that each reel stops at the symbols that the gateway has sent, and that no symbol stops between two rows.
void TurnChecks::WatchReels(const SlotGame& board) {
  if (std::exchange(turned_, board.InSpin) && !board.InSpin) WatchRest(board);
  std::vector<std::size_t> down;
  reels_.resize(board.Reels.size());
  for (std::size_t x = 0; x < reels_.size(); ++x) {
    constexpr int kIsDown = int(ReelStatus::downbounce);
    const int now = int(board.Reels[x]->Status());
    if (std::exchange(reels_[x], now) != now && now == kIsDown) down.push_back(x);
  }
  if (down.empty() || !Slot().SpinResult) return;
  // At these machines, the reels stop at other symbols, which then change into those that the gateway has sent.
  constexpr int kMachinesThatChangeSymbols[] = {10004, 10019, 10020, 10057};
  const Ref<IMachineSystem> machine = GameApp::Interface().GetSystem<IMachineSystem>();
  const E_FEATURE_GAME state = machine->LocalCurStatus();
  msg::Sub<Slot2::TWheelInfo> told;
  if (state == E_FEATURE_GAME::FeatureMainGame && Slot().MainGame) told = Slot().MainGame->wheel;
  if (state == E_FEATURE_GAME::FeatureFreeGame && Slot().FreeGame) {
    told = Slot().FreeGame->wheel;
    WatchFreeSpins();
  }
  const bool isByCell = !told || told->reels.size() != reels_.size();
  if (isByCell || std::ranges::count(kMachinesThatChangeSymbols, machine->GetCurLocalThemeId()) > 0) return;
  for (const std::size_t x : down) {
    const std::vector<int> seen = RowsOf(board, x, float(board.SymbolSize) / 2);
    EXPECT_EQ(std::vector(seen.begin() + board.ClosedRows, seen.end()), told->reels[x]->symbols) << "of reel " << x;
  }
}

// Checks that the bottom bar shows the right win after the turn.
void TurnChecks::WatchWin(bool asks) {
  constexpr int kFramesBetweenLooks = 30, kEqualLooks = 8, kDigits = 12;
  if (++frames_ % kFramesBetweenLooks != 0) return;
  const std::string won = TextOf(*bar_->FindDeep("InfoTotalWin"), "TextTotalWin");
  wonStands_ = won == won_ && !asks ? wonStands_ + 1 : 0;
  won_ = won;
  const bool isOver =
      GameApp::Interface().GetSystem<ISlotGameSystem>()->BettingDisplayStatus == BettingDisplayStatus::Empty;
  if (wonStands_ != kEqualLooks || won.empty() || !isOver || Slot().GetTotalWin() == 0) return;
  EXPECT_EQ(won, Coins::TransGoldValue(Slot().GetTotalWin(), kDigits)) << "is the win that the bar shows";
}

// Checks that the button shows how many automatic spins are left.
void TurnChecks::WatchSpinsLeft(bool asks) {
  if (!asks || wasAsking_ || stake_.empty()) return;
  const std::string left = TextOf(*bar_->FindDeep("ButtonStop"), "Text");
  const Ref<IAutoSpinSystem> automatic = GameApp::Interface().GetSystem<IAutoSpinSystem>();
  if (!left.empty())
    EXPECT_EQ(left, std::to_string(automatic->AutoSpinTotalTimes() - automatic->AutoSpinTimes())) << "automatic spins";
  for (const char* const bet : {"ButtonAddBet", "ButtonReduceBet", "ButtonMaxBet"})
    EXPECT_FALSE(bar_->FindDeep(bet)->Get<Button>()->Interactable()) << bet << " can be pressed amid a spin";
}

// Checks that the bottom bar shows the right number for the current free spin.
void TurnChecks::WatchFreeSpins() {
  const auto& free = Slot().FreeGame;
  const std::string said = TextOf(*bar_, "TextFreeGame");
  if (!free || said.empty() || *free->freeSpins == *free->totalFreeSpins) return;  // no free spin has begun
  // Doesn't check the last free spin: a test can end free games early, and the number may then be wrong.
  if (*free->freeSpins == 0) return;
  EXPECT_EQ(std::atoll(said.c_str()), *free->totalFreeSpins - *free->freeSpins) << said << " free spins";
}

// Checks that the marks of a win (lights, shades and frames) have disappeared from the reels when the next turn begins.
void TurnChecks::WatchLeftOvers(const SlotGame& board) {
  // Elements that may stay on the reels between turns. Some machines mark cells or have moving symbols.
  constexpr std::string_view kKeptElements[] = {"Beds", "Frames", "Holes", "Rings", "UILineAnim"};
  std::vector<std::string> names;
  for (const Node* const on : {board.node, board.LineAnim() ? board.LineAnim()->node : nullptr})
    for (const Node* const child : on ? on->Children() : std::span<Node* const>())
      if (child->Active() && child->GetBelow<Graphic>() && !child->name.starts_with("Symbol") &&
          std::ranges::count(kKeptElements, child->name) == 0)
        names.push_back(child->name);
  std::ranges::sort(names);
  std::string there;
  for (const std::string& name : names) there += name + ' ';
  Usual& usual = usual_[board.node];
  if (!usual.board) usual = {board.node, there};
  EXPECT_EQ(there, usual.parts) << "is left on the reels";
  if (board.LineAnim())
    for (const auto& [at, frame] : board.LineAnim()->Layer(UILineAnimType::Kuang).allSymbol)
      if (frame && frame->Active()) ADD_FAILURE() << "a frame is left at " << at.x << " " << at.y;
}

void TurnChecks::Watch() {
  if (!SlotGame::instance) return;
  const auto bar = UIKit::GetPanel<UIBottomNormalNode>();
  if (!bar) return;
  if (bar_ != bar->node) {
    bar_ = bar->node;
    HearStakes();
  }
  const bool asks = Slot().ReqSpining.Value();
  WatchStake(asks);
  WatchReels(*SlotGame::instance);
  WatchWin(asks);
  WatchSpinsLeft(asks);
  constexpr int kRestFrames = 60;
  if (asks && !wasAsking_ && !stake_.empty() && rests_ > kRestFrames) WatchLeftOvers(*SlotGame::instance);
  rests_ = SlotGame::instance->InSpin ? 0 : rests_ + 1;
  wasAsking_ = asks;
}
