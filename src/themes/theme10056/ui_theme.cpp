#include "themes/theme10056/ui_theme.h"

#include "api/machine_events.h"
#include "api/theme_tools.h"
#include "engine/random.h"
#include "engine/resources.h"
#include "protocol/Theme1056.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "slot/config/local_cfg.h"
#include "slot/events/bars.h"
#include "slot/machine/boards.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/symbol_looks.h"
#include "slot/sound/slot_sound.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;

namespace Theme10056 {

void Play(const std::string& sound) { SlotSound::Instance().PlaySound("th10056_" + sound); }

// Returns how full the drum of collected wilds is, from 0 to 4. The drum stays full until its bonus ends.
static int DrumLevel() {
  const Ref<ISlotGameModel> slot = GameApp::Interface().GetModel<ISlotGameModel>();
  constexpr int kFullLevel = 4;
  if (slot->HasBonusGame) return kFullLevel;
  return slot->HasBonusGameInSpin
             ? 0
             : std::clamp<int>(OwnMessage<Slot2::TVeraderOvuzuThemeInfo>(slot->MainGame)->collectStatus, 0, kFullLevel);
}

void UITheme_10056::OnInit() {
  needsBonusJackpots = true;
  base = AddBaseSpins(*node);
  free = AddFreeSpins(*node);
  choice = AddChoice(*node);
  pick = AddPick(*node);
  MachineView::OnInit();
  tall.emplace(BoardAt(FreeBoard), *frame);
  jackpots = jpNode->Add<JackpotBar>();
  jackpots->FillFromLayout({0, 1});
  jackpots->freezes = JackpotBar::ByCall;
  parade = marching->Add<Parade>();
  parade->onFront = [this](Color color) { ColorTo(*superName, color, 2); };
  drum = bigDrum->Add<BigDrum>();
  drum->level = DrumLevel;
  drum->little = littleDrum.Get();
  drum->flights = drumFlights.Get();
  drum->ShowAtOnce();
  Listen<HideLoadingTableEvent>([](const HideLoadingTableEvent&) { Play("Intro"); });
}

std::vector<Ref<SlotGame>> UITheme_10056::MakeBoards() {
  constexpr BoardSetup kBoards[] = {{}, {.rows = kMaxRows, .strips = 1011, .lines = 1011}};
  std::vector<Symbol> symbols;
  for (const int id : kSymbols)
    symbols.push_back(SymbolOf(kMachine, id,
                               IsRosette(id) ? SymbolType::Scatter
                               : IsWild(id)  ? SymbolType::Wild
                                             : SymbolType::Normal,
                               id));
  return BoardsOf(kBoards, places, symbols);
}

MachineState* UITheme_10056::StateOf(E_FEATURE_GAME feature) {
  return feature == FeatureMainGame    ? base.Get()
         : feature == FeatureFreeGame  ? free.Get()
         : feature == FeatureBonusGame ? pick.Get()
                                       : choice.Get();
}

void UITheme_10056::SpinStarts() {
  hasSpoken_ = false;
  drum->SpinStarts();
}

// A voice announces the spin's first anticipation.
void UITheme_10056::LightReel(int reel, int rule, bool isOn) {
  MachineView::LightReel(reel, rule, isOn);
  if (isOn && !std::exchange(hasSpoken_, true)) Play(Random::Int(0, 2) == 1 ? "Expect2" : "Expect1");
}

void UITheme_10056::EndVoice() {
  for (const char* const voice : {"th10056_Expect1", "th10056_Expect2"}) SlotSound::Instance().StopSound(voice);
}

void UITheme_10056::OnBoardShown(int board) {
  marching->SetActive(board == BaseBoard);
  bigDrum->SetParent(drumPlaces[board].Get(), Keep::Local);
  bigDrum->anchoredPosition = {};
  drumLamps->SetActive(board == BaseBoard);  // hidden in free games, which need the space
  if (parade) parade->ShowAll();
  if (drum) drum->ShowAtOnce();
  // Hides the tools and the other players during free games, which need the space.
  const bool isFree = board == FreeBoard;
  if (std::exchange(isFree_, isFree) == isFree) return;
  GetSystem<IThemeToolSystem>()->ShowThemeTool(!isFree);
  SendCommand<UserActiveCommand>(UserActiveEvent{.IsActive = !isFree});
}

// Shows the free games' background. High boards also show a guard and his drum.
void UITheme_10056::ShowPlace(int level, int rows) {
  constexpr int kMinRows = 8;
  level_ = level;
  sideHost->SetActive(rows >= kMinRows);
  sideDrum->node->SetActive(rows >= kMinRows);
  sideDrum->sprite = Resources::Load<Sprite>("theme10056/won_" + std::to_string(level));
  constexpr const char* kPlaces[] = {"free", "gold", "green", "super"};
  place->sprite = Resources::Load<Sprite>(std::string("theme10056/stage_") + kPlaces[level - 1] + "_5x6");
}

// The machine appears as a thin strip that turns, and then opens to its full height.
void UITheme_10056::WhirlIn(float delay) {
  constexpr float kWhirlTime = 1, kUnrollTime = 1.5F, kPause = 0.2F;
  constexpr float kSmallScale = 0.4F, kRolledScale = 0.02F, kTurnAngle = 720;
  node->scale = {};
  Sequence(*node)
      ->AppendInterval(delay)
      ->Append(ScaleTo(*node, {kSmallScale, kRolledScale, 1}, kWhirlTime)->SetEase(Ease::OutSine))
      ->Join(RotateTo(*node, {0, 0, kTurnAngle}, kWhirlTime)->SetEase(Ease::OutSine))
      ->Append(ScaleTo(*node, 1, kUnrollTime)->SetEase(Ease::InSine))
      ->AppendInterval(kPause)
      ->OnKill([this] {
        if (Destroyed()) return;
        node->scale = {1, 1, 1}, node->rotation = {};
        SendCommand<TopBottomMoveDisappearCommand>(BothBars(false));
      });
}

// --- Rosettes ---

void UITheme_10056::TakeRosettes(std::vector<msg::Sub<Slot2::TWinWays>>& ways) {
  rosettes_.clear();
  const auto found = std::ranges::find_if(ways, [](const auto& way) { return way->symbol == kRed; });
  if (found == ways.end()) return;
  for (const auto& at : (*found)->winPos) rosettes_.push_back({at->x, at->y});
  ways.erase(found);
}

Task<> UITheme_10056::ShowRosettes() {
  SlotGame& board = Board();
  // If the reply doesn't list the winning scatters, lights those on the first two reels. Every win needs these reels.
  if (rosettes_.empty())
    for (int x = 0; x < 2; ++x)
      for (int y = board.ClosedRows; y < board.RowCount; ++y)
        if (const int symbol = board.gameResult.GetSymbolValue(x, y); IsRosette(symbol) || IsWild(symbol))
          rosettes_.push_back({x, y - board.ClosedRows});
  for (const Cell at : rosettes_)
    board.LineAnim()->CreateAnim(UILineAnimType::SymbolAfter2, board.GetResultSymbol(at.x, at.y + board.ClosedRows),
                                 true);
  SlotSound::Instance().PlaySoundWithInterval("th10056_reward_luo", 1);
  SlotSound::Instance().DealMusic_MuteLoopMusic();
  co_await LightTriggerSymbols(board, (*AbstractSlotLocalCfg::instance)["MG_scatter_enter"], BellMusic::GoesOn);
}

// --- Effects ---

Task<> UITheme_10056::ShowPreview() {
  constexpr float kShowTime = 2.5F, kSoundTime = 0.5F;
  SlotSound::Instance().DealMusic_MuteLoopMusic();
  After(kSoundTime, [] { Play("reward_tips"); });
  co_await ShowEffectFor(*preview, kShowTime);
  SlotSound::Instance().DealMusic_OutMuteLoopMusic();
}

Task<> UITheme_10056::BigWinEffect() {
  constexpr float kShowTime = 3.133F, kPauseAfterFreeGames = 1;
  const bool wasFree = GetModel<ISlotGameModel>()->HasFreeGameInSpin;
  if (wasFree && State() == FeatureNone) co_await DelayManager::WaitTimeAsync(kPauseAfterFreeGames);
  Play("reward_transition");
  prizeDrum->sprite =
      Resources::Load<Sprite>(wasFree ? "theme10056/won_" + std::to_string(level_) : "theme10056/drum_5");
  SlotSound::Instance().DealMusic_MuteLoopMusic();
  ShakePosition(*node, 1, {10, 10, 0});
  StartRoutine(ShowEffectFor(*bigPrize, kShowTime));
  co_await DelayManager::WaitTimeAsync((*AbstractSlotLocalCfg::instance)["MG_win_linetobigwin"]);
}

}  // namespace Theme10056
