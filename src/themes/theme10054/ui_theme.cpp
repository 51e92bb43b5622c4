#include "themes/theme10054/ui_theme.h"

#include "protocol/Theme1054.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "rules/walking_block.h"
#include "slot/machine/boards.h"
#include "slot/machine/symbol_looks.h"
#include "slot/sound/slot_sound.h"

using enum E_FEATURE_GAME;

namespace Theme10054 {

namespace {

constexpr BoardSetup kBoards[] = {{.strips = 1001}, {.strips = 1002}, {.rows = 5, .strips = 1010, .isCells = true}};

SymbolType TypeOf(int id) {
  if (id == kScatter) return SymbolType::Scatter;
  if (id == kWild) return SymbolType::WildFC;
  return CashSymbol10054(id).kind == BlockSymbol::Gem ? SymbolType::Bonus : SymbolType::Normal;
}

}  // namespace

void UITheme_10054::OnInit() {
  base = AddBaseSpins(*node);
  free = AddFreeSpins(*node);
  pick = AddPick(*node);
  MachineView::OnInit();
  stone = AddStoneBonus(*node, BoardAt(StoneBoard));
  PutPots();
  LetThemAct();
}

std::vector<Ref<SlotGame>> UITheme_10054::MakeBoards() {
  std::vector<Symbol> symbols;
  for (const int id : kSymbols) symbols.push_back(SymbolOf(Number(), id, TypeOf(id), id));
  auto boards = BoardsOf(kBoards, places, symbols);
  // All coins share one picture, and so do all gems.
  for (const Ref<SlotGame>& board : boards)
    SetSymbolFactory(*board, [](int id) {
      const int look = CashSymbol10054(id).kind == BlockSymbol::Gem ? kGem : kCoin;
      return SymbolOf("10054", id, TypeOf(id), look);
    });
  for (const int with : {BaseBoard, FreeBoard})
    boards[std::size_t(with)]->onReelStop = [this, &board = *boards[std::size_t(with)]](int reel) {
      Wake(board, kStone, reel, "loop");
    };
  return boards;
}

MachineState* UITheme_10054::StateOf(E_FEATURE_GAME feature) {
  if (feature == FeatureMainGame) return base.Get();
  if (feature == FeatureFreeGame) return free.Get();
  const auto slot = GetModel<ISlotGameModel>();
  return OwnMessage<Slot2::TMummyBonusGame>(slot->BonusGame)->bgType == Right ? pick.Get() : stone.Get();
}

int UITheme_10054::PotOf(int symbol) const {
  if (symbol == kScatter) return Left;
  if (symbol == kWild) return Right;
  return CashSymbol10054(symbol).kind == BlockSymbol::Gem ? Middle : -1;
}

FeaturePots::Levels UITheme_10054::Levels() const {
  const auto own = OwnMessage<Slot2::TMummyThemeInfo>(GetModel<ISlotGameModel>()->MainGame);
  return {own->leftLv, own->midLv, own->rightLv};
}

std::vector<int> UITheme_10054::Opened() const {
  const auto slot = GetModel<ISlotGameModel>();
  if (slot->HasBonusGame) return {OwnMessage<Slot2::TMummyBonusGame>(slot->BonusGame)->bgType};
  const bool hasSpins =
      State() == FeatureFreeGame ? slot->FreeGame && slot->FreeGame->triggerFreeSpins > 0 : slot->HasFreeGame;
  return hasSpins ? std::vector<int>{Left} : std::vector<int>();
}

void UITheme_10054::OnBoardShown(int board) {
  PotsView::OnBoardShown(board);
  if (board == FreeBoard && State() == FeatureBonusGame) ResumeFreeMusic();
}
void UITheme_10054::ResumeFreeMusic() const {
  SlotSound::Instance().DealMusic_PlayFreeSpinLoopMusic("th10054_freegame_bgm");
}

void UITheme_10054::Welcome() { SlotSound::Instance().PlaySound("th10054_welcom"); }

}  // namespace Theme10054
