#include "themes/theme10004/ui_theme.h"
#include "ui/panels/panel_transitions.h"

#include "protocol/ThemeCommon/free_game.msg.h"
#include "slot/config/local_cfg.h"
#include "slot/machine/boards.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/symbol_looks.h"
#include "slot/sound/slot_sound.h"

using enum E_FEATURE_GAME;

namespace Theme10004 {

constexpr BoardSetup kSetups[kAllBoards] = {{},
                                            {.strips = 1011},
                                            // For the princess's free games: three more rows open when the princess
                                            // lands on the first reel.
                                            {.rows = 6, .closedRows = 3, .strips = 1021},
                                            {.strips = 1011},
                                            {.strips = 1011},
                                            {.strips = 1011}};

void DimmedSymbol::OnShow(int value, SymbolType) {
  constexpr float kDarkBrightness = 0.3F;
  SymbolId = value;
  const float light = areDark ? kDarkBrightness : 1;
  if (Image* const picture = node->GetBelow<Image>(Inactive::Include)) picture->color = {light, light, light, 1};
}

void UITheme_10004::OnInit() {
  DimmedSymbol::areDark = false;
  award = {.sounds = {"A wind fall of fortune"}, .seconds = (*AbstractSlotLocalCfg::instance)["MG_win_bonus"]};
  base_ = AddBaseSpins(*node);
  free_ = AddFreeSpins(*node);
  map_ = AddMapGames(*node);
  bonus_ = AddBonus(*node);
  MachineView::OnInit();
  jackpots = jpNode->Add<JackpotBar>();
  jackpots->FillFromLayout();
  jackpots->freezes = JackpotBar::ByCall;
  SlotGame& free = BoardAt(FreeBoard);
  shade->SetParent(free.node);
  // The shade darkens the reels, but not the animated symbols in front of the reels.
  shade->SetSiblingIndex(free.LineAnim()->node->SiblingIndex());
  purse = bag->Add<Purse>();
  meter = meterNode->Add<TigerMeter>();
  meter->flights = node;
}

std::vector<Ref<SlotGame>> UITheme_10004::MakeBoards() {
  std::vector<Symbol> symbols;
  for (const int id : kSymbols)
    symbols.push_back(SymbolOf("10004", id, id == kScatter ? SymbolType::Scatter : SymbolType::Normal, id));
  for (int id = kWild; id <= kLastWild; ++id) symbols.push_back(SymbolOf("10004", id, SymbolType::Wild, id));
  for (int id = kFirstCoin; id <= kLastCoin; ++id) symbols.push_back(SymbolOf("10004", id, SymbolType::Bonus, id));
  std::vector<Ref<SlotGame>> boards = BoardsOf(kSetups, places, symbols);
  // On these boards, lamps (scatters) look different, because they win free spins instead of the wheel.
  for (const int board : {FreeBoard, PrincessBoard}) {
    Symbol& lamp = *std::ranges::find(boards[std::size_t(board)]->Symbols, kScatter, &Symbol::value);
    const auto loader = lamp.resLoader;
    lamp = SymbolOf("10004", kScatter, SymbolType::Scatter, kFreeLamp);
    lamp.resLoader = loader;
  }
  const int large = MergedSymbol(kPrincess, {1, 3});
  for (const int board : {BaseBoard, PrincessBoard}) {
    boards[std::size_t(board)]->Merged.push_back(SymbolOf("10004", large, SymbolType::Normal, large));
    princess_[board].emplace(*boards[std::size_t(board)], UILineAnimType::SymbolAfter4);
  }
  for (const int upper : {UpperLeft, UpperRight})
    boards[std::size_t(upper)]->onReelStop = [](int) { SlotSound::Instance().PlayReelStopWithInterval(); };
  freeWilds_.emplace(*boards[FreeBoard], UILineAnimType::SymbolAfter3);
  for (int board = 0; board < kBoards; ++board)
    wilds_[board].emplace(*boards[std::size_t(MapBoard + board)], UILineAnimType::SymbolAfter3);
  windows_.emplace(*boards[PrincessBoard]);
  for (int reel = 0; reel < kReels; ++reel) windows_->Open(reel, 3);
  return boards;
}

MachineState* UITheme_10004::StateOf(E_FEATURE_GAME feature) {
  const bool isMap = OwnMessage<Slot2::TRirezidoFreeGame>(GetModel<ISlotGameModel>()->FreeGame)->fgType == OfMap;
  return feature == FeatureMainGame    ? base_.Get()
         : feature == FeatureFreeGame  ? (isMap ? map_ : free_).Get()
         : feature == FeatureBonusGame ? bonus_.Get()
                                       : nullptr;
}

void UITheme_10004::OnBoardShown(int board) {
  if (board < hosts.Count()) host_.emplace(hosts[board]);
  jpNode->SetActive(board == BaseBoard);
  bag->SetActive(board == BaseBoard);
  meterNode->SetActive(board == BaseBoard);
  // A tap on the reels presses SPIN or STOP, but only in the base game.
  spinButtonMask->SetActive(board == BaseBoard);
  for (const int upper : {UpperLeft, UpperRight}) places[upper]->SetActive(board == MapBoard);
  if (board == BaseBoard) GetArchitecture().SendEvent(MapStepEvent{});
}

// The effect that announces a very good result is only shown in the base game.
void UITheme_10004::PreviewEffect() {
  if (State() == FeatureMainGame) MachineView::PreviewEffect();
}

void UITheme_10004::HideHost() {
  if (Shown() == BaseBoard) hosts[BaseBoard]->node->SetActive(false);
}
void UITheme_10004::ReturnHost() {
  constexpr float kReturnTime = 0.85F;
  After(kReturnTime, [this, isBase = Shown() == BaseBoard] {
    if (isBase) hosts[BaseBoard]->node->SetActive(true);
    SlotSound::Instance().PlaySound("th10004_women_appear");
  });
}

// Shows or removes the princess, a tall symbol on the first reel. In some free games, three more rows open with her.
void UITheme_10004::ShowPrincess(bool isThere) {
  constexpr float kOpenTime = 0.6F;
  if (std::exchange(DimmedSymbol::areDark, isThere) && !isThere)
    for (const Ref<UISGReel>& reel : Board().Reels) reel->SymbolColorReset({1, 1, 1, 1});
  auto& cells = princess_[Shown()];
  if (!cells || isThere == !cells->All().empty()) return;
  const SlotGame& board = Board();
  const Cell at{0, board.ClosedRows};
  if (!isThere)
    cells->Take(at);
  else if (Node* const princess = cells->Put(at, kPrincess, {1, 3}))
    princess->scale = Vec3{1, 1, 1} * (float(board.SymbolSize) / float(BoardAt(BaseBoard).SymbolSize));
  isThere ? HideHost() : ReturnHost();
  if (Shown() != PrincessBoard) return;
  if (isThere) SlotSound::Instance().PlaySound("th10004_freegame_tips");
  isThere ? FadeOut(*lid) : void(After(kOpenTime, [this] { FadeIn(*lid); }));
  for (int reel = 1; reel < kReels; ++reel) windows_->Open(reel, isThere ? board.RowCount : 3, kOpenTime);
}

}  // namespace Theme10004
