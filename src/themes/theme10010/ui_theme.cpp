#include "themes/theme10010/ui_theme.h"

#include "api/bets.h"
#include "engine/resources.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "slot/machine/bet_lock.h"
#include "slot/machine/boards.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/symbol_looks.h"
#include "slot/systems/turn.h"
#include "ui/delay_manager.h"
#include "ui/widgets/anim_api.h"

using enum E_FEATURE_GAME;
using namespace Buckets;
using DelayManager::WaitTimeAsync;

namespace Theme10010 {

void UITheme_10010::OnInit() {
  pauseAfterFreeGames = 1.5F;
  base = AddBaseSpins(*node);
  free = AddFreeSpins(*node);
  bags = AddBags(*node);
  MachineView::OnInit();
  lowWindows_.emplace(BoardAt(FreeBoard));
  highWindows_.emplace(BoardAt(HighBoard));
  for (int reel = 0; reel < kReels; ++reel) lowWindows_->Open(reel, kFewRows);
  jackpots_ = jpNode->Add<JackpotBar>();
  jackpots_->FillFromLayout();
  buckets = bucketRow->Add<BucketRow>();
  meters = node->Add<FreeMeters>();
  FollowBetChanges(*buckets, [this](std::int64_t, bool) {
    // coins that still fly belong to the previous bet's buckets
    for (Node* const coin : flights->Children()) coin->DestroyLater();
    buckets->Show(Progress());
  });
}

std::vector<Ref<SlotGame>> UITheme_10010::MakeBoards() {
  constexpr BoardSetup kBoards[] = {
      {.rows = 4}, {.rows = kRows, .strips = 1011, .lines = 1011}, {.rows = kRows, .strips = 1011, .lines = 1011}};
  const auto typeOf = [](int id) {
    return IsCoin(id)           ? SymbolType::Scatter
           : id == kGoldBuffalo ? SymbolType::Bonus
           : IsBag(id)          ? SymbolType::JPPot
           : id >= kWild        ? SymbolType::Wild
                                : SymbolType::Normal;
  };
  std::vector<Symbol> symbols;
  for (const int id : kSymbols) symbols.push_back(SymbolOf("10010", id, typeOf(id), id));
  auto boards = BoardsOf(kBoards, places, symbols);
  // Landed symbols aren't animated in front of the reels, as some of them are in closed rows.
  for (const int board : {FreeBoard, HighBoard}) boards[std::size_t(board)]->bShowFirstStop = false;
  return boards;
}

MachineState* UITheme_10010::StateOf(E_FEATURE_GAME feature) {
  return feature == FeatureMainGame ? base.Get() : feature == FeatureFreeGame ? free.Get() : bags.Get();
}

void UITheme_10010::OnBoardShown(int board) {
  bucketRow->SetActive(board == BaseBoard);
  spinButtonMask->SetActive(board == BaseBoard);
  freeAdd->SetActive(board != BaseBoard);
  nPrincess->node->SetActive(board == BaseBoard && !isDismissed_);
  if (buckets && board == BaseBoard) buckets->Show(Progress());
}

// ---- Buckets ----

msg::Sub<Slot2::TBuffaloFreeGame> UITheme_10010::Free() const {
  return OwnMessage<Slot2::TBuffaloFreeGame>(GetModel<ISlotGameModel>()->FreeGame);
}

Features FeaturesOf(const Slot2::TBuffaloFreeGame& free) {
  const auto has = [&](Colour colour) { return std::ranges::count(free.type, colour + 1) != 0; };
  return {.red = has(Red), .green = has(Green), .purple = has(Purple)};
}

// Returns how full each bucket is. Full buckets stay full until their free games are over.
BucketRow::Progress UITheme_10010::Progress() const {
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  const std::int64_t bet = GetSystem<IBetSystem>()->GetCurBet();
  BucketRow::Progress progress{};
  const auto own = OwnMessage<Slot2::TBuffaloThemeInfo>(slot->MainGame);
  for (const auto& row : own->collectStatus)
    for (std::size_t i = 0; row->bet == bet && i < std::min(progress.size(), row->status.size()); ++i)
      progress[i] = row->status[i];
  const Features open = FeaturesOf(*Free());
  const bool isOver = slot->HasFreeGameInSpin && !slot->HasFreeGame && bet == slot->LastBet;
  for (int colour = 0; colour < kColours; ++colour)
    if (open.Has(colour) && (slot->HasFreeGame || isOver)) progress[std::size_t(colour)] = isOver ? 0 : kFull;
  return progress;
}

void UITheme_10010::FlyCoins() {
  constexpr float kFlightTime = 0.8F, kSmallScale = 0.45F;
  const auto coins = std::make_shared<int>(0);
  const BucketRow::Progress progress = Progress();
  bool hasCoin = false;
  Board().IterResultSymbol([&](const ResultSymbol& at, bool) {
    const int colour = IsCoin(at.SymbolId) ? ColourOf(at.SymbolId) : -1;
    const Node* const cell = colour < 0 ? nullptr : Board().GetCell(at.x, at.y);
    if (!cell) return;
    Node* const coin = flying[colour]->Copy(flights.Get());
    coin->SetActive(true);
    coin->SetPosition(cell->Position());
    const int target = progress[std::size_t(colour)];
    AnimAPI::FlyAnimArc(*coin, {.start = cell->Position(), .end = buckets->Of(colour).Position(), .time = kFlightTime},
                        {.end = {kSmallScale, kSmallScale, 1}, .time = kFlightTime}, [=, this, coin = Ref(coin)] {
                          if (!coin) return;  // the player has left, or has changed the bet
                          coin->DestroyLater();
                          if ((*coins)++ == 0) Play("coin_collect");
                          buckets->Fill(colour, target);
                        });
    hasCoin = true;
  });
  if (hasCoin) Play("coin_move");
}

// ---- Around the reels ----

void UITheme_10010::RemoveGreeter() {
  constexpr float kExitTime = 0.85F, kDistance = -340;
  if (std::exchange(isDismissed_, true)) return;
  AnchorMoveTo(*nPrincess->node, {nPrincess->node->anchoredPosition.x + kDistance, nPrincess->node->anchoredPosition.y},
               kExitTime)
      ->SetEase(Ease::InQuad);
  After(kExitTime, [this] { nPrincess->node->SetActive(false); });
}

// Shows the free games' background in the colour of the full bucket, and the names of their features. If several
// buckets are full, the colour is yellow.
void UITheme_10010::ShowFreeBackground(const Features& features) {
  constexpr const char* kNames[kColours] = {"GOLD BUFFALOES", "BAGS", "MORE ROWS"};
  std::string names;
  for (int colour = 0; colour < kColours; ++colour)
    if (features.Has(colour)) names += (names.empty() ? "" : "\n+ ") + std::string(kNames[colour]);
  lowWords->SetText(names);
  highWords->SetText(names);
  const std::string colour = features.Count() != 1 ? "yellow"
                             : features.red        ? "red"
                             : features.green      ? "green"
                                                   : "violet";
  lowPlace->SetSprite(Resources::Load<Sprite>("theme10010/stage_" + colour + "_5x4"));
  highPlace->SetSprite(Resources::Load<Sprite>("theme10010/stage_" + colour + "_4+5+6+5+4"));
}

void UITheme_10010::LowerRows() {
  for (int reel = 0; reel < kReels; ++reel) highWindows_->Open(reel, kFewRows);
  frame5->SetActive(false);
  frame6->SetActive(false);
}

// Uncovers the top row of a frame with this number of rows.
void UITheme_10010::GrowFrame(Node& frame, int rows, float seconds) {
  constexpr float kRim = 10;
  const auto cell = float(BoardAt(HighBoard).SymbolSize);
  frame.SetActive(true);
  frame.SetHeight(cell * float(rows - 1) + kRim);
  SizeTo(frame, {frame.Size().x, cell * float(rows) + 2 * kRim}, seconds);
}

// Opens the upper rows of HighBoard, one after the other. `isAtOnce`: without animation.
Task<> UITheme_10010::RaiseRows(bool isAtOnce) {
  constexpr float kStartDelay = 0.533F, kRiseTime = 0.35F, kInterval = 1.05F, kPause = 1.934F;
  if (isAtOnce) {
    for (int reel = 0; reel < kReels; ++reel) highWindows_->Open(reel, kVisibleRows[reel]);
    GrowFrame(*frame5, kFewRows + 1, 0);
    co_return GrowFrame(*frame6, kRows, 0);
  }
  Play("buffalo_add");
  co_await WaitTimeAsync(kStartDelay);
  GrowFrame(*frame5, kFewRows + 1, kRiseTime);
  for (int reel = 1; reel < kReels - 1; ++reel) highWindows_->Open(reel, kFewRows + 1, kRiseTime);
  co_await WaitTimeAsync(kInterval);
  GrowFrame(*frame6, kRows, kRiseTime);
  highWindows_->Open(kReels / 2, kRows, kRiseTime);
  co_await WaitTimeAsync(kPause);
}

}  // namespace Theme10010
