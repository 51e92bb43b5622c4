#include "themes/theme10059/ui_theme.h"

#include "protocol/Theme1059.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "rules/theme10059/drum_bonus.h"
#include "slot/machine/boards.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/symbol_looks.h"
#include "slot/sound/slot_sound.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;

namespace Theme10059 {

namespace {

constexpr BoardSetup kBoards[] = {{.strips = 1001}, {.strips = 1011}};

SymbolType TypeOf(int id) {
  if (id == kWild) return SymbolType::Wild;
  const bool isSpecial = id > kCoin || id == kGoldDrum || std::ranges::count(kDrumSymbols, id) != 0;
  return isSpecial ? SymbolType::Bonus : SymbolType::Normal;
}

}  // namespace

void UITheme_10059::OnInit() {
  bigWin = {.sounds = {"reward_transition"}, .seconds = 3, .shakeTime = 3, .mutesMusic = true};
  base = AddBaseSpins(*node);
  free = AddFreeSpins(*node);
  bonus = AddDrumBonus(*node);
  pick = AddPick(*node);
  MachineView::OnInit();
  jackpots = jpNode->Add<JackpotBar>();
  jackpots->FillFromLayout();
  jackpots->freezes = JackpotBar::WithBoard;
  drums = mResLoader->Instantiate<Drums>("UICollect_10059", collectNode.Get());
  drums->Rest();
}

std::vector<Ref<SlotGame>> UITheme_10059::MakeBoards() {
  std::vector<Symbol> symbols;
  for (const int id : kSymbols) symbols.push_back(SymbolOf("10059", id, TypeOf(id), id));
  symbols.push_back(SymbolOf("10059", kGoldDrum, TypeOf(kGoldDrum), kGoldDrum));
  auto boards = BoardsOf(kBoards, places, symbols);
  // All coins share one picture.
  for (const Ref<SlotGame>& board : boards)
    SetSymbolFactory(*board, [](int id) { return SymbolOf("10059", id, TypeOf(id), kCoin); });
  return boards;
}

MachineState* UITheme_10059::StateOf(E_FEATURE_GAME feature) {
  if (feature == FeatureMainGame) return base.Get();
  if (feature == FeatureFreeGame) return free.Get();
  const auto own = OwnMessage<Slot2::TVuduvidAzuduBonusGame>(GetModel<ISlotGameModel>()->BonusGame);
  return DrumBonusOf(own->type).jackpots ? pick.Get() : bonus.Get();
}

void UITheme_10059::OnBoardShown(int board) {
  if (!drums) return;
  collectNode->SetActive(board == BaseBoard);
  drums->Rest();
}

Task<> UITheme_10059::KeepBaseMusic(E_FEATURE_GAME from) {
  co_await SlotGame::AfterEntryPopUps();  // after re-entry, loading and pop-ups come first
  if (from == FeatureMainGame) SlotSound::Instance().DealMusic_PlayBaseGameLoopMusic("th10059_basegame");
}

std::int64_t GoldDrumPrize() {
  const auto& slot = GameApp::Interface().GetModel<ISlotGameModel>();
  return OwnMessage<Slot2::TVuduvidAzuduFreeGame>(slot->FreeGame)->goldDrumPrize;
}

Task<> UITheme_10059::SwellDrums() {
  const DrumBonus won =
      DrumBonusOf(OwnMessage<Slot2::TVuduvidAzuduBonusGame>(GetModel<ISlotGameModel>()->BonusGame)->type);
  std::vector<int> swelling;
  if (won.blue) swelling.push_back(Blue);
  if (won.green) swelling.push_back(Green);
  if (won.jackpots) swelling.push_back(Red);
  co_await drums->Swell(swelling);
}

// ---- Wilds ----

Task<> UITheme_10059::GrowWilds(std::vector<msg::Sub<Slot2::TPosition>> winning, bool isReEnter) {
  SlotGame& board = Board();
  for (const auto& place : winning) {
    const Cell at{place->x, place->y};
    const std::vector<int>& symbols = board.gameResult.FinalValues.at(std::size_t(at.x));
    if (symbols.at(std::size_t(at.y)) != kWild || std::ranges::count(symbols, kWild) == std::ptrdiff_t(symbols.size()))
      continue;
    if (!isReEnter) co_await SlideWilds(at);
    for (int row = 0; row < board.RowCount; ++row) board.ReplaceSymbol(at.x, row, kWild);
  }
}

// A wild in the top row grows downwards, any other one upwards.
Task<> UITheme_10059::SlideWilds(Cell at) {
  constexpr float kSlideTime = 1;
  const SlotGame& board = Board();
  const int middle = board.RowCount / 2, away = at.y == 0 ? board.RowCount - 1 : -at.y;
  Node* const window = wildStrip->Copy(wildStrip->Parent());
  window->SetActive(true);
  window->SetPosition(board.GetCell(at.x, middle)->Position());
  Node* const strip = window->Child(0);
  strip->anchoredPosition = {0, float(away * board.SymbolSize)};
  SlotSound::Instance().PlaySoundWithInterval("th10059_wild_grow", 0.1F);
  AnchorMoveTo(*strip, {0, 0}, kSlideTime);
  co_await DelayManager::WaitTimeAsync(kSlideTime);
  window->DestroyLater();
}

// ---- Effects ----

void UITheme_10059::Shake() {
  constexpr float kShakeTime = 0.35F;
  ShakePosition(*node, kShakeTime, {7, 7, 0});
}

void UITheme_10059::Strike(Vec3 place) {
  constexpr float kShowTime = 0.35F;
  Shake();
  Node* const bolt = lightning->Copy(flights.Get());
  bolt->SetActive(true);
  bolt->SetPosition(place);
  DelayManager::WaitTime(kShowTime, [bolt = Ref(bolt)] {
    if (bolt) bolt->DestroyLater();
  });
}

Task<> UITheme_10059::BigWinEffect() {
  co_await MachineView::BigWinEffect();
  SlotSound::Instance().DealMusic_OutMuteLoopMusic();
}

}  // namespace Theme10059
