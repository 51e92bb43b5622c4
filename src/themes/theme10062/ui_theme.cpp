#include "themes/theme10062/ui_theme.h"

#include "api/bets.h"
#include "protocol/Theme1062.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "slot/machine/bet_lock.h"
#include "slot/machine/boards.h"
#include "slot/machine/flights.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/saved_progress.h"
#include "slot/machine/symbol_looks.h"
#include "slot/machine/turn_total.h"
#include "slot/systems/turn.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"
#include "ui/panels/panel_transitions.h"

using enum E_FEATURE_GAME;
using namespace ZombieLab;
using DelayManager::WaitTimeAsync;

namespace Theme10062 {

void UITheme_10062::OnInit() {
  bigWin = {.sounds = {"win_congrats"}, .seconds = 3, .mutesMusic = true};
  base = AddBaseSpins(*node);
  MachineView::OnInit();
  free = AddFreeSpins(*node, BoardAt(FreeBoard));
  jpNode->Add<JackpotBar>()->FillFromLayout();
  prizes = node->Add<Prizes>();
  meter = node->Add<SuperMeter>(
      kSteps,
      [this] { return int(OwnMessage<Slot2::TRererudEzaveMapInfo>(GetModel<ISlotGameModel>()->MapInfo)->mapCredits); },
      BetLock::Parts{.sounds = {"th10062_", "meter_lock"}, .comes = BetLock::OnPress});
  FollowBetChanges(*prizes, [this](std::int64_t, bool) { ShowPrizes(); });
  bgClickButton->Click([this] {
    constexpr int kSounds = 5;
    Play("background_click " + std::to_string(click_ + 1));
    click_ = (click_ + 1) % kSounds;
  });
}

std::vector<Ref<SlotGame>> UITheme_10062::MakeBoards() {
  constexpr BoardSetup kBoards[] = {{}, {.strips = 1011, .lines = 1011}};
  std::vector<Symbol> symbols;
  for (const int id : kSymbols)
    symbols.push_back(SymbolOf("10062", id,
                               id == kScatter ? SymbolType::Scatter
                               : id == kPower ? SymbolType::Bonus
                               : id >= kWild  ? SymbolType::Wild
                                              : SymbolType::Normal,
                               id));
  symbols.push_back(SymbolOf("10062", kAlive, SymbolType::Bonus, kAlive));
  return BoardsOf(kBoards, places, symbols);
}

MachineState* UITheme_10062::StateOf(E_FEATURE_GAME feature) {
  return feature == FeatureMainGame ? base.Get() : feature == FeatureFreeGame ? free.Get() : nullptr;
}

void UITheme_10062::OnBoardShown(int board) {
  collect->SetActive(board == BaseBoard);
  ClearTaken();
  if (prizes) ShowPrizes();
}

// ---- Prizes ----

void UITheme_10062::ShowPrizes() {
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  if (State() == FeatureFreeGame && slot->FreeGame) {
    words->SetText(slot->FreeGame->avgBet ? "SUPER GAMES" : "FREE GAMES");
    const auto own = OwnMessage<Slot2::TRererudEzaveFreeGame>(slot->FreeGame);
    return prizes->Show(slot->FreeGame->bet, own->fgCurrentMultipliers);
  }
  const std::int64_t bet = GetSystem<IBetSystem>()->GetCurBet();
  const auto own = OwnMessage<Slot2::TRererudEzaveThemeInfo>(slot->MainGame);
  const auto row =
      std::ranges::find_if(own->currentSavedMultipliers, [&](const auto& each) { return each->bet == bet; });
  if (row != own->currentSavedMultipliers.end()) saved_ = (*row)->currentSavedMultipliers;
  prizes->Show(bet, saved_);
}

void UITheme_10062::ClearTaken() {
  for (const Ref<Node>& each : std::exchange(written_, {}))
    if (each) each->DestroyLater();
}

bool UITheme_10062::CanTakePrizes() const {
  const Grid& reels = Board().gameResult.FinalValues;
  return !CellsOf(reels, IsAlive).empty() && !CellsOf(reels, IsFlask).empty();
}

Task<> UITheme_10062::TakePrizes() {
  constexpr float kWakeTime = 1, kInterval = 0.5F;
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  const bool isFree = Shown() == FreeBoard;
  const auto own = OwnMessage<Slot2::TRererudEzaveThemeInfo>(slot->MainGame);
  const std::vector<int> times =
      isFree ? OwnMessage<Slot2::TRererudEzaveFreeGame>(slot->FreeGame)->fgCurrentMultipliers : own->multipliers;
  const std::vector<Cell> living = CellsOf(Board().gameResult.FinalValues, IsAlive),
                          flasks = CellsOf(Board().gameResult.FinalValues, IsFlask);
  if (!CanTakePrizes() || own->aliveRewardBoards.empty()) co_return;
  FadeIn(*boardFlash);
  for (std::size_t i = 0; i < std::min(living.size(), own->aliveRewardBoards.size()); ++i) {
    const std::vector<int>& places = own->aliveRewardBoards[i]->elements;
    Node& zombie = *Board().GetCell(living[i].x, living[i].y);
    ScaleTo(zombie, 1.2F, 0.3F)->SetLoops(-1, Loop::Yoyo);
    if (!isFree) {
      SlotSound::Instance().DealMusic_EnterBonusGame("th10062_w_calculate_bgm");
      co_await WaitTimeAsync(kWakeTime);
    }
    ClearTaken();  // not earlier, so that the last prize can be read
    for (std::size_t j = 0; j < flasks.size() && 3 * j + 2 < places.size(); ++j) {
      const int prize = places[3 * j + 2] - 1;
      if (prize < 0 || std::size_t(prize) >= times.size()) continue;
      co_await TakeOne(flasks[j], prize, times[std::size_t(prize)]);
      if (isFree) co_await WaitTimeAsync(kInterval);
    }
    Tweens::Kill(&zombie);
    zombie.scale = {1, 1, 1};
  }
  FadeOut(*boardFlash);
  if (!isFree) SlotSound::Instance().StopAllLoopMusic();  // the machine's music starts again with the next spin
  ShowPrizes();
}

Task<> UITheme_10062::TakeOne(Cell flask, int prize, int times) {
  constexpr float kCoinsShowTime = 2, kBoilTime = 1.5F, kJackpotShowTime = 1.5F;
  constexpr int kDigits = 3;
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  const bool isFree = Shown() == FreeBoard;
  Node& cell = *Board().GetCell(flask.x, flask.y);
  const int jackpot = prize - kAmounts;
  Play(jackpot < 0 ? "w01_calculate" : "w02_calculate");
  PunchScale(cell, {0.25F, 0.25F, 0}, 0.5F, 2);
  if (jackpot >= 0) co_await WaitTimeAsync(kBoilTime);
  co_await prizes->Take(prize, cell.Position(), jackpot < 0 ? kCoinsShowTime : kJackpotShowTime);

  const auto write = [&](const char* head, std::int64_t coins) {
    Node* const text = taken.Make();
    text->SetPosition(cell.Position());
    text->FindDeep("TakenHead")->Get<Text>()->SetText(head);
    text->FindDeep("TakenCoins")->Get<Text>()->SetText("$" + Coins::TransSymbolValue(coins, kDigits));
    written_.push_back(text);
  };
  if (jackpot < 0) {
    const std::int64_t bet = isFree ? *slot->FreeGame->bet : slot->LastBet;
    write("", AmountOf(prize, bet, times));
    co_return;  // the total counts this prize later, together with the paylines' win
  }
  const auto win = JackpotWins(TakenJackpots()).Next(jackpot);
  if (!win) co_return;
  constexpr const char* kNames[] = {"MINI", "MINOR", "MAJOR", "MAXI", "MEGA", "GRAND"};
  write(kNames[jackpot], win->jpWin);
  co_await ShowJackpot(win);
  TurnTotal::AddPart(win->jpWin);
}

std::vector<msg::Sub<Slot2::TJpWin>> UITheme_10062::TakenJackpots() const {
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  const bool isFree = Shown() == FreeBoard;
  const auto own = OwnMessage<Slot2::TRererudEzaveThemeInfo>(slot->MainGame);
  const std::vector<int> times =
      isFree ? OwnMessage<Slot2::TRererudEzaveFreeGame>(slot->FreeGame)->fgCurrentMultipliers : own->multipliers;
  std::vector<msg::Sub<Slot2::TJpWin>> taken;
  for (const auto& board : own->aliveRewardBoards)
    for (std::size_t i = 2; i < board->elements.size(); i += 3)
      for (const auto& jackpot : isFree ? slot->FreeGame->jpWin : slot->MainGame->jpWin) {
        const int prize = jackpot->jpId + kAmounts;
        if (board->elements[i] != prize + 1 || std::size_t(prize) >= times.size()) continue;
        taken.push_back(msg::Clone(*jackpot));
        taken.back()->jpMulti = 1;  // the next line multiplies `jpWin` instead
        taken.back()->jpWin = jackpot->jpWin * times[std::size_t(prize)];
      }
  return taken;
}

Task<> UITheme_10062::ShowUnseenJackpots() {
  const auto missed = NotCollected(TakenJackpots());
  for (const auto& jackpot : missed) TurnTotal::Withhold(jackpot->jpWin);
  for (const auto& jackpot : missed) {
    co_await ShowJackpot(jackpot);
    TurnTotal::AddPart(jackpot->jpWin);
  }
}

// ---- Effects ----

void UITheme_10062::Welcome() { Play("intro"), Play("opening"); }

void UITheme_10062::PreviewEffect() {
  constexpr float kShowTime = 4;
  Play("win_forecast_sfx");
  StartRoutine(ShowEffectFor(*bigPreview, kShowTime));
}

// Shows a short film before free games: lightning wakes a zombie.
Task<> UITheme_10062::ShowFilm() {
  constexpr int kStrikes = 6;
  constexpr float kInterval = 1, kAliveTime = 1.5F, kExitTime = 1, kStartScale = 0.4F;
  Play("fg_trans");
  fgTrans->alpha = 1;
  fgTrans->node->SetActive(true);
  cry->SetActive(false);
  body->scale = {kStartScale, kStartScale, 1};
  const auto strike = [this] {
    flash->color.a = 1;
    FadeTo(*flash, 0, kInterval * 0.6F);
    ShakePosition(*body, kInterval * 0.4F, {14, 8, 0});
  };
  for (int i = 1; i <= kStrikes; ++i) {
    strike();
    ScaleTo(*body, kStartScale + (1 - kStartScale) * float(i) / kStrikes, kInterval * 0.4F);
    co_await WaitTimeAsync(kInterval);
  }
  strike();
  cry->SetActive(true);
  PunchScale(*cry, {0.3F, 0.3F, 0}, kAliveTime / 2, 2);
  co_await WaitTimeAsync(kAliveTime);
  FadeTo(*fgTrans, 0, kExitTime);
  After(kExitTime, [this] { fgTrans->node->SetActive(false); });
}

}  // namespace Theme10062
