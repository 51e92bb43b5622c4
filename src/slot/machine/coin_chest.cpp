#include "slot/machine/coin_chest.h"

#include "engine/resources.h"
#include "engine/templates.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "slot/board/object_pool.h"
#include "slot/board/sticky_cells.h"
#include "slot/commands.h"
#include "slot/events/bars.h"
#include "slot/machine/coin_payment.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/saved_progress.h"
#include "slot/machine/turn_total.h"
#include "slot/sound/slot_sound.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"
#include "ui/panels/panel_transitions.h"

using DelayManager::WaitTimeAsync;

constexpr int kDigits = 12;

static void Play(const std::string& sound) { SlotSound::Instance().PlaySound(sound); }

void CoinChest::Init(CellBoard& cells, Look look) {
  Init([held = Ref(&cells)](Cell at) { return held->Held().At(at); }, std::move(look));
}
void CoinChest::Init(CoinAt coinAt, Look look) {
  coinAt_ = std::move(coinAt);
  look_ = std::move(look);
  coin_ = MakeTemplate("ChestCoin", [](Node& root) {
    root.SetSize({90, 90});
    root.Add<Image>()->sprite = Resources::Load<Sprite>("coin");
  });
  BEObjectPool::CreatePool(coin_, 2);
}

void CoinChest::Hide() { FadeOut(*box); }

Task<> CoinChest::Fill(std::vector<Prize> prizes, SavedProgress<>& paid) {
  inside_ = 0;
  std::int64_t before = 0;  // coins that were shown before re-entry
  for (const Prize& prize : prizes | std::views::take(paid.Get())) before += prize.Worth();
  textBox->SetText(before == 0 && look_.startsEmpty ? "" : Coins::TransGoldValue(before, kDigits));
  FadeIn(*box);
  if (look_.pulses)
    for (const Prize& prize : prizes | std::views::drop(paid.Get()))
      if (Node* const coin = coinAt_(prize.at)) Pulse(*coin);
  co_await WaitTimeAsync(look_.opens);
  canSkip_ = true;
  co_await PayPrizes(std::move(prizes), paid,
                     {.show = [this](Prize prize) { return Show(std::move(prize)); },
                      .pay = [](std::int64_t) {},  // does nothing: Show has already counted the coin
                      .passed =
                          [this](const Prize& prize) {
                            if (look_.fadesWhenPaid) FadeCoin(coinAt_(prize.at));
                            Take(prize.Worth());
                          }});
  canSkip_ = false;
  co_await WaitTimeAsync(look_.pauseTime);
}

void CoinChest::Pulse(Node& coin) {
  constexpr float kScale = 1.12F, kTime = 0.35F;
  coin.scale = {1, 1, 1};
  ScaleTo(coin, kScale, kTime)->SetEase(Ease::InOutQuad)->SetLoops(-1, Loop::Yoyo);
}

Task<> CoinChest::Show(Prize prize) {
  // Seconds of pause if no coin flies: the jackpot for a full board has no coin.
  constexpr float kBoardPause = 0.5F;
  const bool isJackpot = bool(prize.jackpot);
  if (isJackpot && look_.skipsJackpots && MachineState::IsStepSkipped()) {
    SendCommand<ReSetJpCommand>(prize.jackpot->jpId);
  } else if (isJackpot) {
    if (look_.announcesJackpots) Play(look_.fly);
    if (look_.announce) co_await look_.announce(prize.jackpot->jpId);
    const bool isQuickStop = MachineState::IsStepSkipped();
    co_await ShowJackpot(prize.jackpot, {.singleTime = look_.singleTime});
    // If the player has pressed STOP before the dialog, the flights after the dialog are skipped, too.
    if (isQuickStop) MachineState::SkipStep();
    if (look_.seen > 0) co_await WaitTimeAsync(look_.seen);
  }
  Node* const coin = coinAt_(prize.at);
  if (coin && look_.pulses) {
    Tweens::Kill(coin);
    coin->scale = {1, 1, 1};
  }
  if (coin) co_await Bring(*coin, isJackpot);
  if (look_.fadesWhenPaid) FadeCoin(coinAt_(prize.at));
  Take(prize.Worth());
  co_await MachineState::SkippableWait(coin ? look_.flyInterval : kBoardPause);
}

// Lets a coin fly into the chest, unless the player has pressed STOP.
Task<> CoinChest::Bring(Node& coin, bool isJackpot) {
  constexpr float kSwellTime = 0.3F, kBeatTime = 0.15F;
  if (look_.flightTime == 0) {
    ScaleTo(*box, 1.15F, kBeatTime);
    co_await WaitTimeAsync(kBeatTime);
  } else {
    if (MachineState::IsStepSkipped()) co_return;
    if (!isJackpot || !look_.announcesJackpots) Play(look_.fly);
    coin.scale = {1.2F, 1.2F, 1};
    ScaleTo(coin, 1, kSwellTime);
    co_await Fly({coin.Position()},
                 {.what = coin_, .layer = flights.Get(), .to = box.Get(), .rest = 0, .flightTime = look_.flightTime});
  }
  const std::string& hit = isJackpot && !look_.jackpotHit.empty() ? look_.jackpotHit : look_.hit;
  if (!hit.empty()) Play(hit);
}

void CoinChest::Take(std::int64_t coins) {
  inside_ += coins;
  textBox->SetText(Coins::TransGoldValue(inside_, kDigits));
  box->scale = {1.1F, 1.1F, 1};
  ScaleTo(*box, 1, 0.2F);
}

Task<> CoinChest::Total(std::int64_t win) {
  MachineState::ResetSkip();
  textBox->SetText(Coins::TransGoldValue(win, kDigits));
  TurnTotal::AddRemaining(true, look_.rolls);
  if (!look_.roll.empty()) Play(look_.roll);
  canSkip_ = true;
  co_await MachineState::SkippableWait(look_.rolls);
  canSkip_ = false;
  SendCommand<BottomRollingCommand>(0.0F);
  if (!look_.roll.empty()) SlotSound::Instance().StopSound(look_.roll);
}
