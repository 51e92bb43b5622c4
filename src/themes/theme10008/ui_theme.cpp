#include "themes/theme10008/ui_theme.h"

#include "protocol/Theme1008.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "slot/events/bars.h"
#include "slot/machine/boards.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/symbol_looks.h"
#include "slot/sound/slot_sound.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;

namespace Theme10008 {

namespace {

constexpr BoardSetup kBoards[] = {
    {.rows = 4, .strips = 1001}, {.rows = 4, .strips = 1011}, {.rows = 4, .strips = 1021, .isCells = true}};

SymbolType TypeOf(int id) {
  if (id == kScatter) return SymbolType::Scatter;
  if (id == kWild) return SymbolType::Wild;
  return HelperRespins::IsBonus(id) ? SymbolType::Bonus : SymbolType::Normal;
}

}  // namespace

void Play(const char* sound) { SlotSound::Instance().PlaySound(std::string("th10008_") + sound); }

void UITheme_10008::OnInit() {
  award = {.sounds = {"Get ready for the wins"}, .seconds = 2.767F};
  bigWin = {.sounds = {"Fantastic"}, .seconds = 2.9F};
  base = AddBaseSpins(*node);
  match = AddMatch(*node);
  MachineView::OnInit();
  free = AddFreeSpins(*node, BoardAt(FreeBoard));
  respins = AddRespins(*node, BoardAt(RespinBoard));
  jackpots = jpNode->Add<JackpotBar>();
  jackpots->FillFromLayout();
  jackpots->freezes = JackpotBar::ByCall;
  meters = collectNode->Add<Meters>();
  for (Element<Node>& scene : hosts) apes.emplace_back(scene->FindDeep("Host")->Get<Skeleton>());
}

std::vector<Ref<SlotGame>> UITheme_10008::MakeBoards() {
  std::vector<Symbol> symbols;
  for (const int id : kSymbols) symbols.push_back(SymbolOf("10008", id, TypeOf(id), id));
  auto boards = BoardsOf(kBoards, places, symbols);
  // Coins with different values have different symbol numbers, but the same picture.
  for (const Ref<SlotGame>& board : boards)
    SetSymbolFactory(*board, [](int id) { return SymbolOf("10008", id, TypeOf(id), kCoin); });
  return boards;
}

MachineState* UITheme_10008::StateOf(E_FEATURE_GAME feature) {
  if (feature == FeatureMainGame) return base.Get();
  if (feature == FeatureFreeGame) return free.Get();
  const auto own = OwnMessage<Slot2::TZuduRuzaBonusGame>(GetModel<ISlotGameModel>()->BonusGame);
  return own->isJpMerge || own->isSJpMerge ? match.Get() : respins.Get();
}

void UITheme_10008::OnBoardShown(int board) {
  collectNode->SetActive(board != RespinBoard);
  spinButtonMask->SetActive(board != FreeBoard);
  if (!meters) return;
  meters->ShowRow(board == BaseBoard);
  if (board == BaseBoard) meters->Show();
}

// ---- Effects ----

// Plays the ape's voice after `after` seconds, when the ape has begun to move.
void UITheme_10008::PlayVoice(const char* sound, float after) {
  After(after, [sound] { Play(sound); });
}

void UITheme_10008::PreviewEffect() {
  constexpr int kShakes = 3;
  constexpr float kInterval = 0.9F, kShakeTime = 0.4F;
  for (int i = 0; i < kShakes; ++i)
    After(kInterval * float(i), [this] { ScreenShaker::On(*Board().node, kShakeTime).run(); });
  MachineView::PreviewEffect();
  PlayVoice("orangutan_shout", 0.5F);
}

Task<> UITheme_10008::BigWinEffect() {
  constexpr float kShakeTime = 1;
  ScreenShaker::On(*Board().node, kShakeTime).run();
  PlayVoice("freegame_orangutan", 0.3F);
  return MachineView::BigWinEffect();
}

void UITheme_10008::ShakeWhileReelsTurn() {
  constexpr float kMaxTime = 30, kAmplitude = 4;
  shaker_ = &ScreenShaker::On(*Board().node, kMaxTime).setMaxAmplitude(kAmplitude);
  shaker_->run();
}
void UITheme_10008::EndShake() {
  if (const auto shaker = std::exchange(shaker_, nullptr)) shaker->Stop();
}

void UITheme_10008::Dance() {
  PlayVoice("result_transition", 0.3F);
  for (Character& ape : apes) ape.Play("play2");
}

void UITheme_10008::MoveBars(bool areHidden) { SendCommand<TopBottomMoveDisappearCommand>(BothBars(areHidden)); }
void UITheme_10008::FadeBars(bool areHidden, float seconds, Bars which) {
  SendCommand<TopBottomMoveDisappearCommand>(TopBottomMoveDisappearEvent{.Disappear = areHidden,
                                                                         .DisappearTime = seconds,
                                                                         .Type = 2,
                                                                         .IsBottom = which != Bars::Top,
                                                                         .IsTop = which != Bars::Bottom});
}

Task<> UITheme_10008::EndTurn(bool isReEnter) {
  constexpr float kPauseAfterFreeGames = 0.5F, kPauseAfterRespins = 1;
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  const auto bonus = OwnMessage<Slot2::TZuduRuzaBonusGame>(slot->BonusGame);
  if (!isReEnter && slot->HasFreeGameInSpin)
    co_await DelayManager::WaitTimeAsync(kPauseAfterFreeGames);
  else if (!isReEnter && slot->HasBonusGameInSpin && (bonus->isReSpin || bonus->isSReSpin))
    co_await DelayManager::WaitTimeAsync(kPauseAfterRespins);
  co_await MachineView::EndTurn(isReEnter);
}

Task<> TellJackpot(msg::Sub<Slot2::TJpWin> won) { return ShowJackpot(std::move(won)); }

}  // namespace Theme10008
