#include "themes/theme10006/ui_theme.h"

#include "engine/tween.h"
#include "protocol/Theme1006.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "slot/events/bars.h"
#include "slot/machine/boards.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/symbol_looks.h"
#include "slot/sound/slot_sound.h"
#include "ui/widgets/post/post_effects.h"

using enum E_FEATURE_GAME;

namespace Theme10006 {

namespace {

constexpr BoardSetup kBoards[] = {{.strips = 1001}, {.strips = 1002}, {.strips = 1020, .isCells = true}};

SymbolType TypeOf(int id) {
  if (id == kScatter) return SymbolType::Scatter;
  if (id == kWild) return SymbolType::Wild;
  return DragonSpins::IsCoin(id) ? SymbolType::Bonus : SymbolType::Normal;
}

}  // namespace

void Play(const char* sound) { SlotSound::Instance().PlaySound(std::string("th10006_") + sound); }

void UITheme_10006::OnInit() {
  award = {.sounds = {"A wind fall of fortune", "pickgame_tips"}, .seconds = 3};
  bigWin = {.sounds = {"big_reward"}, .seconds = 3};
  base = AddBaseSpins(*node);
  match = AddMatch(*node);
  MachineView::OnInit();
  free = AddFreeSpins(*node, BoardAt(FreeBoard));
  respins = AddRespins(*node, BoardAt(RespinBoard));
  jackpots = jpNode->Add<JackpotBar>();
  jackpots->FillFromLayout();
  jackpots->freezes = JackpotBar::ByCall;
  meters = collectNode->Add<Meters>();
  for (Element<Node>& scene : scenes) dragons.emplace_back(scene->FindDeep("Host")->Get<Skeleton>());
}

std::vector<Ref<SlotGame>> UITheme_10006::MakeBoards() {
  std::vector<Symbol> symbols;
  for (const int id : kSymbols) symbols.push_back(SymbolOf("10006", id, TypeOf(id), id));
  auto boards = BoardsOf(kBoards, places, symbols);
  // Coins with different values have different symbol numbers, but the same picture.
  for (const Ref<SlotGame>& board : boards)
    SetSymbolFactory(*board, [](int id) { return SymbolOf("10006", id, TypeOf(id), kCoin); });
  return boards;
}

MachineState* UITheme_10006::StateOf(E_FEATURE_GAME feature) {
  if (feature == FeatureMainGame) return base.Get();
  if (feature == FeatureFreeGame) return free.Get();
  const auto own = OwnMessage<Slot2::TDragonFireBonusGame>(GetModel<ISlotGameModel>()->BonusGame);
  return own->isNormalMerge || own->isSuperMerge ? match.Get() : respins.Get();
}

void UITheme_10006::OnBoardShown(int board) {
  collectNode->SetActive(board != RespinBoard);
  spinButtonMask->SetActive(board == BaseBoard);
}

Task<> UITheme_10006::BigWinEffect() {
  constexpr float kShakeDelay = 0.37F, kWaveDelay = 0.9F;
  After(kShakeDelay, [this] { ShakePosition(*Board().node, 1, {10, 10, 0}); });
  After(kWaveDelay, [] { ShowWaterWave(0, 200); });
  return MachineView::BigWinEffect();
}

void UITheme_10006::MoveBars(bool areHidden) { SendCommand<TopBottomMoveDisappearCommand>(BothBars(areHidden)); }

}  // namespace Theme10006
