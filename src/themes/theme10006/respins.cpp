// Respins: coins stay, and the other cells spin. A dragon that lands merges all coins into one.

#include "engine/frame.h"
#include "engine/random.h"
#include "protocol/Theme1006.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "slot/board/cell_board.h"
#include "slot/board/sticky_cells.h"
#include "slot/machine/boards.h"
#include "slot/machine/coin_payment.h"
#include "slot/machine/coin_symbols.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/saved_progress.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/spins_left.h"
#include "slot/machine/symbol_looks.h"
#include "slot/machine/turn_total.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10006/ui_theme.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"
#include "ui/panels/panel_transitions.h"
#include "ui/widgets/post/post_effects.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;
using DragonSpins::State;

namespace Theme10006 {

namespace {

// Sends a wave over the screen one second later. `y`: its start, in pixels above the screen's centre.
void SendWave(Object& owner, float y, float speed) {
  constexpr float kDelay = 1;
  After(owner, kDelay, [y, speed] { ShowWaterWave(0, y, speed); });
}

class Respins : public MachineState {
 public:
  Ref<CellBoard> cells;
  Ref<PrizeFrame> frame;

  void DressCoins(SlotGame& board);
  Task<> Result(StepContext) override { co_return; }
  Task<> Enter(StepContext now) override;

 private:
  static constexpr int kLevels = DragonSpins::kLastLevel + 1;
  // in seconds
  static constexpr float kFadeTime = 0.4F, kStartDelay = 2;
  Element<Node> spinsRemaining{*this, "spinsRemaining"}, sum{*this, "MergedSum"};
  Element<Text> times{*this, "times"}, textSum{*this, "TextMergedSum"};
  Element<Image> night{*this, "Night"};
  Elements<Node> dragons{*this, "LevelDragon{}", kLevels};

  State Now() const { return DragonSpins::StateAt(boards_, place_.Get(), isSuper_); }
  const Grid& Shown() const { return boards_.at(std::size_t(place_.Get())); }
  UITheme_10006& Theme() const { return static_cast<UITheme_10006&>(View()); }
  Task<> Introduce();
  void Begin(bool isNew);
  Task<> Walk();
  float PauseAfterStep(bool isMerged) const;
  Task<> Spin(const State& before);
  void DragonComes();
  Task<> Merge();
  Task<> Pay();
  Task<> Leave();
  void ShowState(const State& state, int left);
  std::vector<std::pair<Cell, std::int64_t>> Worths() const;  // coins on the board, row by row

  std::vector<Grid> boards_;
  bool isSuper_ = false;
  SavedProgress<> place_{"ReSpin"};
};

// Coins have the colour of the current level's dragon.
void Respins::DressCoins(SlotGame& board) {
  board._symbolNotFindBack = [this, made = std::map<std::pair<int, int>, Symbol>()](int id) mutable {
    const int level = boards_.empty() ? 0 : Now().level;
    const auto [found, isNew] = made.try_emplace({id, level});
    if (isNew)
      found->second =
          SymbolOf("10006", id, DragonSpins::IsCoin(id) ? SymbolType::Bonus : SymbolType::Normal, CoinAt(level));
    return &found->second;
  };
}

Task<> Respins::Enter(StepContext now) {
  const auto own = OwnMessage<Slot2::TDragonFireBonusGame>(SlotModel().BonusGame);
  boards_ = GridsOf(own->themeRespin);
  isSuper_ = own->isSRespin;
  if (!boards_.empty()) {
    const bool isNew = place_.Get() == 0;
    Theme().MoveBars(true);
    if (isNew) {
      co_await SlotGame::AfterEntryPopUps();
      if (now.isReEnter) SlotSound::Instance().PlayCommonBell();
      co_await Introduce();
    }
    Begin(isNew);
    if (now.isReEnter && !isNew) {
      co_await SlotGame::AfterEntryPopUps();  // the loading screen mutes all sounds until then
      SlotSound::Instance().PlayCommonBell(false);
    }
    co_await Walk();
    co_await Pay();
    co_await Leave();
  } else {
    TurnTotal::AddRemaining();
    co_await Collected(FeatureBonusGame);
  }
  cells->Release();
  Theme().TheMeters().Show();
  View().ContinueTurn(now.isReEnter);
  FadeTo(*night, 0, kFadeTime)->OnComplete([this] { night->node->SetActive(false); });
}

Task<> Respins::Introduce() {
  SlotSound::Instance().StopAllLoopMusic();
  Play("respin_star");
  Play(isSuper_ ? "SUPER RESPIN" : "Dragon Respin");
  co_await ShowDialog({.panel = isSuper_ ? "UISuperReSpinDialog_10006" : "UIReSpinDialog_10006",
                       .inputDelay = 0.25F,
                       .continueDelay = 0,
                       .boardTransition = Transition{.effect = "UIChangeAnim1_10006",
                                                     .sound = "th10006_respin_transition",
                                                     .coverTime = 1,
                                                     .fill = [](Node& dragon) { SendWave(dragon, -200, 0.35F); }}});
}

// Shows the board. After re-entry, an interrupted dragon animation is skipped.
void Respins::Begin(bool isNew) {
  // Not std::clamp, as another reply may have removed all boards.
  place_.Set(std::max(std::min(place_.Get(), int(boards_.size()) - 1), 0));
  for (State state = Now(); place_.Get() > 0 && place_.Get() + 1 < int(boards_.size()); state = Now()) {
    if (state.next != State::Merges && state.next != State::GetsDragon) break;
    place_.Set(place_.Get() + 1);
  }
  View().ShowBoard(RespinBoard);
  View().UpdateBottomBar(BettingDisplayStatus::BonusNormal, FeatureBonusGame);
  const auto play = [] { SlotSound::Instance().DealMusic_EnterBonusGame("th10006_respin_bgm"); };
  isNew ? void(After(*this, kStartDelay, play)) : play();
  cells->onLanded = [this](Cell, int symbol, Node&) {
    if (symbol == kDragon)
      DragonComes();
    else
      SlotSound::Instance().PlaySoundWithInterval("th10006_respin_land", 0.1F);
  };
  // The reels are heard only if nothing new has landed.
  cells->onEmpty = [this](Cell) {
    if (Shown() == boards_.at(std::size_t(place_.Get()) - 1)) SlotSound::Instance().PlayReelStopWithInterval();
  };
  cells->Show(Shown());
  frame->Close();
  sum->SetActive(false);
  ShowState(Now(), Now().left);
}

void Respins::ShowState(const State& state, int left) {
  for (int i = 0; i < kLevels; ++i) ShowSoftly(*dragons[i], i == state.level);
  spinsRemaining->SetActive(true);
  times->SetText(SpinsLeftWords(left));
}

// ---- From board to board ----

// Returns the pause after a step, in seconds. `isMerged`: a dragon has merged the coins in this step.
float Respins::PauseAfterStep(bool isMerged) const {
  constexpr float kDragonTime = 4.133F, kMergeTime = 1.3F, kShowTime = 1.6F;
  switch (Now().next) {
    case State::Merges:
      return kDragonTime;
    case State::GetsDragon:
      return 0;
    default:
      return isMerged ? kMergeTime : kShowTime;
  }
}

Task<> Respins::Walk() {
  if (place_.Get() + 1 < int(boards_.size())) co_await WaitTimeAsync(kStartDelay);
  while (place_.Get() + 1 < int(boards_.size())) {
    const State before = Now();
    place_.Set(place_.Get() + 1);
    if (before.next == State::Merges)
      co_await Merge();
    else
      co_await Spin(before);
    ShowState(Now(), Now().left);
    co_await WaitTimeAsync(PauseAfterStep(before.next == State::Merges));
  }
}

void Respins::DragonComes() {
  constexpr float kRoarTime = 1.133F;
  Play("respin_symbol");
  Delayed(kRoarTime, [] { Play("respin_end"); })->SetTarget(*this);
}

// Shows the next board, usually with a spin. An additional dragon appears without a spin.
Task<> Respins::Spin(const State& before) {
  constexpr float kShakeTime = 1;
  if (before.next == State::GetsDragon) {
    DragonComes();
    PunchScale(*cells->node, {0.04F, 0.04F, 0}, kShakeTime, 6);
    cells->Show(Shown());
    if (const auto at = DragonSpins::DragonOn(Shown()))
      if (Node* const dragon = cells->Held().At(*at)) PunchScale(*dragon, {0.5F, 0.5F, 0}, kShakeTime, 2);
    co_return;
  }
  ShowState(before, before.left - 1);
  CellBoard::Pace pace{.first = 0.2F, .column = 0};
  // In half of the cases, chosen by chance, announces a dragon that lands in this spin, or appears after it.
  const bool isDragonNext = DragonSpins::DragonOn(Shown()) || Now().next == State::GetsDragon;
  if (isDragonNext && Random::Int(0, 2) == 0) {
    constexpr float kExtraDelay = 3.5F, kMoveTime = 3;
    Play("symbol_transition");
    PunchScale(*dragons[before.level], {0.3F, 0.3F, 0}, kMoveTime, 6);
    pace.first += kExtraDelay;
  }
  co_await cells->Spin(Shown(), pace);
}

std::vector<std::pair<Cell, std::int64_t>> Respins::Worths() const {
  std::vector<std::pair<Cell, std::int64_t>> coins;
  for (int y = 0; y < 3; ++y)
    for (int x = 0; x < 5; ++x) {
      const auto held = cells->Held().All().find({x, y});
      if (held != cells->Held().All().end() && DragonSpins::IsCoin(held->second))
        coins.emplace_back(Cell{x, y}, StateBet() * (held->second - DragonSpins::kNothing) / 10);
    }
  return coins;
}

Task<> Respins::Merge() {
  constexpr float kStartDelay = 1.5F, kFlightTime = 0.4F, kPause = 0.3F, kEndPause = 0.7F, kRiseTime = 1;
  constexpr int kDigits = 3;
  const auto at = DragonSpins::DragonOn(boards_.at(std::size_t(place_.Get()) - 1));
  const Ref<Node> dragon = at ? cells->Held().At(*at) : nullptr;
  if (!dragon) co_return cells->Show(Shown());
  Play("symbol_change");
  ScaleTo(*dragon, 1.25F, kStartDelay);
  sum->SetPosition(dragon->Position());
  textSum->SetText("");
  sum->SetActive(true);
  co_await WaitTimeAsync(kStartDelay);
  std::int64_t gathered = 0;
  for (const auto& [cell, worth] : Worths()) {
    if (const Node* const coin = cells->Held().At(cell)) FlyCopy(*coin, coin->Position(), *dragon, {}, kFlightTime);
    cells->Release(cell);
    co_await WaitTimeAsync(kFlightTime);
    gathered += worth;
    SlotSound::Instance().PlaySoundWithInterval("th10006_symbol_collection", 0.1F);
    textSum->SetText(Coins::TransSymbolValue(gathered, kDigits));
    PunchScale(*sum, {0.2F, 0.2F, 0}, kPause, 1);
    co_await WaitTimeAsync(kPause);
  }
  Play("symbol_up");
  co_await WaitTimeAsync(kEndPause);
  sum->SetActive(false);
  cells->Show(Shown());
  if (Node* const coin = cells->Held().At(*at)) PunchScale(*coin, {0.5F, 0.5F, 0}, kRiseTime, 2);
  PunchScale(*dragons[Now().level], {0.3F, 0.3F, 0}, kRiseTime, 2);
}

// ---- The prize ----

Task<> Respins::Pay() {
  constexpr float kOpenTime = 3, kStartDelay = 0.5F, kPause = 1, kPaidAlpha = 0.4F;
  SlotSound::Instance().StopAllLoopMusic();
  Play("respin_end");
  SendWave(*this, -200, 0.35F);
  spinsRemaining->SetActive(false);
  co_await WaitTimeAsync(kOpenTime);
  frame->Open();
  PunchScale(frame->Place(), {0.2F, 0.2F, 0}, 0.4F, 1);
  co_await WaitTimeAsync(kStartDelay);
  for (const auto& [cell, worth] : Worths()) {
    co_await ShowPrize({.machine = "10006",
                        .to = &frame->Place(),
                        .coin = [this](Cell at) { return cells->Held().At(at); },
                        .flightSound = "respin_fly",
                        .arrivalSound = "respin_collection"},
                       {.at = cell, .coins = worth});
    frame->Add(worth);
    if (Node* const coin = cells->Held().At(cell)) FadeTo(*coin, kPaidAlpha, kFadeTime);
  }
  co_await WaitTimeAsync(kPause);
}

// Adds the prize to the turn's win. Once the server has paid, the screen turns dark for a moment, and the dragon
// disappears.
Task<> Respins::Leave() {
  constexpr float kRiseTime = 0.6F, kGrowTime = 0.4F, kLargeScale = 1.1F, kFlightTime = 0.3F, kTurnTime = 2.6F;
  Theme().MoveBars(false);
  co_await WaitTimeAsync(kRiseTime);
  ScaleTo(frame->Place(), kLargeScale, kGrowTime);
  co_await WaitTimeAsync(kGrowTime);
  Play("respin_end");
  SendWave(*this, 200, 0.4F);
  if (const Node* const total = TotalOfBar())
    FlyCopy(frame->Place(), frame->Place().Position(), *total, {}, kFlightTime);
  frame->Close();
  frame->Place().scale = {1, 1, 1};
  co_await WaitTimeAsync(kFlightTime);
  TurnTotal::AddRemaining();
  co_await WaitTimeAsync(kTurnTime - kFlightTime);
  co_await Collected(FeatureBonusGame);
  night->node->SetActive(true);
  night->color.a = 0;
  FadeTo(*night, 1, kFadeTime);
  co_await WaitTimeAsync(kFadeTime);
  for (const auto& [at, symbol] : cells->Held().All())
    // Coins are reused, so they become opaque again.
    if (Node* const coin = cells->Held().At(at)) coin->GetOrAdd<CanvasGroup>()->alpha = 1;
}

}  // namespace

MachineState* AddRespins(Node& on, SlotGame& board) {
  auto* const respins = on.Add<Respins>();
  respins->DressCoins(board);
  respins->cells = &AddCellBoard(board, 5, 3, 1020);
  respins->frame = on.Add<PrizeFrame>();
  return respins;
}

}  // namespace Theme10006
