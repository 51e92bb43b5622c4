#include "themes/theme10017/ui_theme.h"

#include "api/machine_events.h"
#include "slot/config/local_cfg.h"
#include "slot/machine/boards.h"
#include "slot/machine/celebration.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/symbol_looks.h"
#include "slot/machine/turning_tips.h"
#include "slot/social/seat_game.h"
#include "slot/widgets/screen_shaker.h"
#include "themes/theme10017/party.h"
#include "themes/theme10017/persons.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10017 {

void UITheme_10017::OnInit() {
  award = {.sounds = {"Coin is coming", "reward_star"}, .seconds = 2.733F};
  base = AddBaseSpins(*node);
  MachineView::OnInit();
  CycleTips(*tips);
  auto* const jackpots = jpNode->Add<JackpotBar>();
  jackpots->FillFromLayout();
  jackpots->freezes = JackpotBar::WithBoard;
  persons = node->Add<Persons>();
  node->Add<SeatGame>()->Init({.machine = kMachine,
                               .symbol = kParty,
                               .gather = "th10017_land_mix",
                               .fly = "th10017_land_fly",
                               .hit = "th10017_land_hit",
                               .begins = "th10017_respin_transition",
                               .ends = "th10017_scplay_bonusgame_end",
                               .dances = 0,
                               .play = ShowWheel,
                               .close = CloseWheel});
  respin = AddRespin(*node, BoardAt(RespinBoard));
  // Greets the player on every entry, even while a feature is open.
  Listen<HideLoadingTableEvent>([](const HideLoadingTableEvent&) { Play("Welcome to Daruvire vevaz"); });
}

// --- Boards ---

static Symbol SpecialSymbol(int id) {
  // All symbols that are worth coins share a picture.
  if (Stays(id)) return SymbolOf(kMachine, id, SymbolType::Bonus, kCoin);
  return SymbolOf(kMachine, id, SymbolType::Normal, 0);
}

std::vector<Ref<SlotGame>> UITheme_10017::MakeBoards() {
  constexpr BoardSetup kBoards[] = {{.reels = kReels},
                                    {.reels = kReels, .strips = 1002, .lines = 1002},
                                    {.reels = kReels, .strips = 1021, .lines = 1021, .isCells = true}};
  std::vector<Symbol> symbols;
  for (const int id : kPlainSymbols) symbols.push_back(SymbolOf(kMachine, id, SymbolType::Normal, id));
  for (int wild = kWild; wild < kShake + kParts; ++wild)
    symbols.push_back(SymbolOf(kMachine, wild, SymbolType::Wild, wild));
  symbols.push_back(SymbolOf(kMachine, kParty, SymbolType::Scatter, kParty));
  for (const int id : kBonusSymbols) symbols.push_back(SymbolOf(kMachine, id, SymbolType::Bonus, id));
  auto boards = BoardsOf(kBoards, places, symbols);
  for (const Ref<SlotGame>& board : boards) {
    AddTallSymbols(*board, kMachine, kShakeLook, SymbolType::Wild);
    SetSymbolFactory(*board, [](int id) { return SpecialSymbol(id); });
  }
  for (std::size_t i = 0; i < shakes_.size(); ++i) shakes_[i].emplace(*boards[i], UILineAnimType::SymbolBefore);
  return boards;
}

MachineState* UITheme_10017::StateOf(E_FEATURE_GAME feature) {
  return feature == FeatureMainGame ? base.Get() : feature == FeatureBonusGame ? respin.Get() : nullptr;
}

void UITheme_10017::JoinShakes() {
  for (const TallPart& shake : TallPartsOn(Board().gameResult.FinalValues, kShake, kParts))
    if (shake.rows > 1) shakes_.at(std::size_t(Shown()))->Put(shake.at, shake.part, {1, shake.rows});
}
void UITheme_10017::PartShakes() {
  for (auto& shakes : shakes_) shakes->Set({});
}

// --- Around the boards ---

void UITheme_10017::OnBoardShown(int board) {
  seatBoard->SetActive(board == BaseBoard);
  jpNode->SetActive(board != PersonsBoard);
}

void UITheme_10017::PullLever() {
  constexpr float kDownTime = 0.15F, kUpTime = 0.35F, kLeverAngle = -38;
  Tweens::Kill(lever.Get());
  Sequence(*lever)
      ->Append(RotateTo(*lever, {0, 0, kLeverAngle}, kDownTime))
      ->Append(RotateTo(*lever, {}, kUpTime)->SetEase(Ease::OutBack));
}

// Zooms in on `place`, which stays where it is on the screen.
void UITheme_10017::ZoomTo(Vec3 place) {
  constexpr float kZoomScale = 1.4F, kZoomTime = 1;
  if (std::exchange(isZoomed_, true)) return;
  const Vec3 inside = place - node->Position();
  ScaleTo(*node, kZoomScale, kZoomTime);
  LocalMoveTo(*node, node->LocalPosition() + inside * (1 - kZoomScale), kZoomTime);
}
void UITheme_10017::ZoomBack() {
  constexpr float kZoomTime = 1;
  if (!std::exchange(isZoomed_, false)) return;
  Tweens::Kill(node);
  ScaleTo(*node, 1, kZoomTime);
  AnchorMoveTo(*node, {}, kZoomTime);
}

Task<> UITheme_10017::BigWinEffect() {
  constexpr float kShowTime = 2, kPauseAfterRespin = 1;
  if (State() == FeatureNone && IsBonusOver()) co_await WaitTimeAsync(kPauseAfterRespin);
  SlotSound::Instance().DealMusic_MuteLoopMusic();
  Play("Amazing");
  Play("reward_tips");
  ScreenShaker::On(*bigPrize, 1).run();
  ShowEffectFor(*bigPrize, kShowTime).Detach();
  co_await WaitTimeAsync((*AbstractSlotLocalCfg::instance)["MG_win_linetobigwin"]);
}

Task<> UITheme_10017::EndTurn(bool isReEnter) {
  ZoomBack();
  return MachineView::EndTurn(isReEnter);
}

}  // namespace Theme10017
