#include "themes/theme10070/ui_theme.h"

#include "api/hunts.h"
#include "api/plat_net.h"
#include "api/scene.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "rules/theme10070/hunt_games.h"
#include "slot/config/config_rows.h"
#include "slot/machine/boards.h"
#include "slot/machine/reel_spins.h"
#include "slot/machine/symbol_looks.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "ui/panels/panel_transitions.h"

using enum E_FEATURE_GAME;

namespace Theme10070 {

namespace {

// This machine has only free games. This state takes the place of the base game, and wins nothing.
class Arrival : public BaseSpins {
  Task<> Result(StepContext now) override {
    constexpr int kAnySymbol = 1;
    Slot2::TWheelInfo wheel;
    for (int i = 0; i < HuntGames::kReels; ++i)
      wheel.reels.push_back(Slot2::TReelInfo{.symbols = std::vector(std::size_t(View().Board().RowCount), kAnySymbol)});
    if (const auto game = SlotModel().MainGame) game->wheel = std::move(wheel), game->winLines.clear();
    co_await BaseSpins::Result(now);
    View().BoardAt(BaseBoard).ShowAllSymbol(false);  // they lie beneath the map, and would be seen while it fades
  }
};

}  // namespace

void Play(const std::string& sound) { SlotSound::Instance().PlaySound("th10070_" + sound); }

void UITheme_10070::OnInit() {
  isLeftAfterFeature = true;
  base = node->Add<Arrival>();
  MachineView::OnInit();
  free = AddFreeGames(*node);
}

std::vector<Ref<SlotGame>> UITheme_10070::MakeBoards() {
  constexpr int kLowRows = HuntGames::kRows - HuntGames::ClosedRows(0);
  constexpr BoardSetup kBoards[] = {
      {.rows = kLowRows}, {.rows = kLowRows, .strips = 2001}, {.rows = HuntGames::kRows, .strips = 2002}};
  std::vector<Symbol> symbols;
  for (int id = 0; id < kSymbols; ++id) symbols.push_back(SymbolOf(kMachine, id, SymbolType::Normal, id));
  symbols.push_back(SymbolOf(kMachine, kWild, SymbolType::Wild, kWild));
  symbols.push_back(SymbolOf(kMachine, kCoin, SymbolType::Scatter, kCoin));
  auto boards = BoardsOf(kBoards, places, symbols);
  for (const Ref<SlotGame>& board : boards) {
    // Paylines count their rows from the top of the high board. Converts the rows for lower boards.
    std::vector<BaseLineWinConfig> lines = board->GetLineWinConfigs();
    for (BaseLineWinConfig& line : lines)
      for (int& row : line.lineInfo) row -= HuntGames::kRows - board->RowCount;
    board->ApplyWinLine(std::move(lines));
    SetSymbolFactory(*board, [](int id) { return SymbolOf(kMachine, id, SymbolType::Scatter, kCoin); });
  }
  return boards;
}

MachineState* UITheme_10070::StateOf(E_FEATURE_GAME feature) {
  return feature == FeatureMainGame ? base.Get() : feature == FeatureFreeGame ? free.Get() : nullptr;
}

void UITheme_10070::OnBoardShown(int board) {
  constexpr float kFadeTime = 0.4F;  // as long as the board beneath the map
  if (board == BaseBoard)
    cover->SetActive(true);
  else if (cover->ActiveSelf())
    FadeOut(*cover, kFadeTime);
  camp->SetActive(board != BaseBoard);
  hasPlayed_ |= board != BaseBoard;
}

// --- The way back ---

// Free games have already celebrated the whole win, so the turn ends without a celebration.
Task<> UITheme_10070::EndTurn(bool isReEnter) {
  if (!std::exchange(hasPlayed_, false)) co_return co_await MachineView::EndTurn(isReEnter);
  const Ref<ISlotGameSystem> system = GetSystem<ISlotGameSystem>();
  SlotSound::Instance().EndMusic();
  system->HandleUserCoin(true);
  system->HandleClearCoinModel(isReEnter);
  GoBack();
}

void UITheme_10070::GoBack() {
  GetModel<IWorldHuntModel>()->InWorldHunt(false);
  GetNet<IPlatNet>()->ReqGetUserHuntInfo();
  GetSystem<ISceneSystem>()->BackToLastScene();
}

}  // namespace Theme10070
