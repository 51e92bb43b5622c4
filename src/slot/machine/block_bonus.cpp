#include "slot/machine/block_bonus.h"

#include "base/numbers.h"
#include "engine/tween.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "slot/bars/bottom_bar.h"
#include "slot/board/sticky_cells.h"
#include "slot/events/bars.h"
#include "slot/machine/board_walk.h"
#include "slot/machine/coin_symbols.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/turn_total.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"
#include "ui/panels/panel_transitions.h"
#include "ui/widgets/anim_api.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

void BlockBonus::Play(const std::string& sound) const { SlotSound::Instance().PlaySound(sounds + sound); }

// ---- The whole bonus ----

Task<> BlockBonus::Enter(StepContext now) {
  constexpr int kFreeBoard = 1;
  course_ = Read();
  const auto isOutside = [rows = cells->Board().cellRows, reels = int(cells->Board().Reels.size())](Cell at) {
    return at.x < 0 || at.y < 0 || at.x >= reels / rows || at.y >= rows;
  };
  course_.places.erase(std::ranges::find_if(course_.places, isOutside), course_.places.end());
  if (!now.isReEnter) co_await Open();
  View().ShowBoard(boardNumber);
  Dress(true);
  const std::int64_t win = SlotModel().FeatureBaseWin(FeatureBonusGame);
  if (course_.boards.empty() || (now.isReEnter && !IsPlayedAgain())) {
    ShowEnd(win);
    co_await SlotGame::AfterEntryPopUps();  // the loading screen mutes all sounds until then
    PlayMusic();
    const auto missed = NotCollected(SlotModel().BonusGame->jpWin);
    for (const auto& jackpot : missed) co_await Jackpot(jackpot);
  } else {
    co_await WalkBoards(now.isReEnter);
  }
  TurnTotal::AddRemaining();
  co_await WaitTimeAsync(1);
  co_await View().BigWinEffect();
  co_await Close(win);
  cells->Release();
  Dress(false);
  const bool isAmidFreeGames = now.from == FeatureFreeGame;
  View().ShowBoard(isAmidFreeGames ? kFreeBoard : 0);
  // The bar shows the bet or the number of free spins again, in place of the bonus's spins.
  if (isAmidFreeGames)
    SendCommand<UpdateBottomFreeGameTimeCommand>();
  else
    View().UpdateBottomBar(BettingDisplayStatus::Normal, FeatureMainGame);
  co_await AfterTransition();
  View().ContinueTurn(now.isReEnter);
}

// After re-entry: shows the final state of the bonus without playing it.
void BlockBonus::ShowEnd(std::int64_t win) {
  ShowTotal(win, false);
  if (course_.boards.empty()) return;
  block_ = Block::Begin(Rows());
  for (const Grid& board : course_.boards) {
    Collect(block_, board, [this](int symbol) { return SymbolOf(symbol); });
    if (std::size_t(block_.gems) < course_.places.size()) block_.at = course_.places[std::size_t(block_.gems)];
  }
  body->SetPosition(MiddleOf(block_.at, block_.size));
  body->SetSize(SizeOf(block_.size));
  shown_ = spins_ = int(course_.boards.size()) - 1;
  ShowGems();
  ShowSpinsLeft();
}

Task<> BlockBonus::WalkBoards(bool isReEnter) {
  constexpr float kPause = 1;  // seconds to look at the landed symbols
  Begin();
  co_await Introduce(isReEnter);
  co_await Appear();
  for (;;) {
    co_await WaitTimeAsync(kPause);
    co_await Perform(course_.boards[std::size_t(shown_)]);
    if (shown_ >= spins_ || std::size_t(shown_ + 1) >= course_.boards.size()) co_return;
    SpinBegins(spins_ - shown_);
    ++shown_;
    ShowSpinsLeft();
    cells->Release();
    co_await cells->Spin(course_.boards[std::size_t(shown_)], pace.spin);
  }
}

// Shows or hides the pictures of the bonus, and dims the reels.
void BlockBonus::Dress(bool isOn) {
  layer->SetActive(isOn);
  ground->SetActive(isOn);
  if (!isOn) return;
  constexpr float kMargin = 46;
  Node& board = *cells->Board().node;
  strip->anchoredPosition.y = layer->FromWorld(board.ToWorld({0, board.LocalRect().Top()})).y + kMargin;
  ground->SetParent(&board, Keep::Local);
  ground->SetSize(board.Size());
  ground->SetAsLastSibling();
  cells->Board().LineAnim()->node->SetAsLastSibling();
  View().UpdateBottomBar(BettingDisplayStatus::BonusNormal, FeatureBonusGame);
  if (const auto bar = UIKit::GetPanel<UIBottomNormalNode>()) bar->ForceShowFreeType();
}

void BlockBonus::Begin() {
  block_ = Block::Begin(Rows());
  shown_ = 0, spins_ = course_.spins;
  wins_ = JackpotWins(SlotModel().BonusGame->jpWin);
  ShowTotal(0, false);
  ShowGems();
  ShowSpinsLeft();
  const Cell corner{0, Rows() - 1};
  body->SetPosition(MiddleOf(corner, {1, 1}));
  body->SetSize(SizeOf({1, 1}));
  cells->onEmpty = [](Cell) { SlotSound::Instance().PlayReelStopWithInterval(""); };
  cells->onLanded = [this](Cell at, int symbol, Node& held) {
    cells->onEmpty(at);
    Landed(at, symbol, held);
  };
  cells->Show(course_.boards.front());
  for (const auto& [at, symbol] : std::map(cells->Held().All())) {
    const Cell on = cells->Board().OnReel(at);
    cells->Board().ReplaceSymbol(on.x, on.y, symbol);
    if (Node* const held = cells->Held().At(at)) Landed(at, symbol, *held);
  }
}

// Shows the bonus's block, which grows from one cell to its first size.
Task<> BlockBonus::Appear() {
  co_await WaitTimeAsync(pace.appears);
  if (!appears.empty()) Play(appears);
  co_await Swell();
}

// Moves and resizes the block to what `block_` says.
Task<> BlockBonus::Swell() {
  constexpr float kSwellTime = 1, kSettleTime = 0.1F;
  Play(grows);
  MoveTo(*body, MiddleOf(block_.at, block_.size), kSwellTime);
  SizeTo(*body, SizeOf(block_.size), kSwellTime);
  co_await WaitTimeAsync(kSwellTime + kSettleTime);
}

// ---- Collecting on a board ----

void BlockBonus::Landed(Cell at, int symbol, Node& held) {
  constexpr float kFadeTime = 0.6F, kSoundInterval = 0.1F;
  const bool isCoin = SymbolOf(symbol).kind == BlockSymbol::Coin;
  SlotSound::Instance().PlaySoundWithInterval(sounds + (isCoin ? "freegame_coin" : gemLands), kSoundInterval);
  auto* const group = held.GetOrAdd<CanvasGroup>();
  group->alpha = 1;
  // A coin outside the block fades, because the block can't collect this coin.
  if (!isCoin || block_.Covers(at)) return;
  FadeTo(*group, 0, kFadeTime);
  cells->ShowBelow(at);
}

Task<> BlockBonus::Perform(const Grid& board) {
  constexpr float kGemPause = 0.5F;  // seconds for each gem that has landed
  const auto read = [this](int symbol) { return SymbolOf(symbol); };
  int gems = 0;
  for (const std::vector<int>& reel : board)
    gems += int(std::ranges::count_if(reel, [&](int symbol) { return read(symbol).kind == BlockSymbol::Gem; }));
  Block after = block_;
  bool hasWalked = false;
  for (const BlockStep& step : Collect(after, board, read)) {
    if (step.what == BlockStep::Walks && std::exchange(hasWalked, true)) --gems, co_await WaitTimeAsync(kGemPause);
    if (step.what == BlockStep::Walks)
      co_await Walk(step.at);
    else if (step.what == BlockStep::Grows)
      co_await Grow(step);
    else
      co_await Take(step);
  }
  co_await WaitTimeAsync(kGemPause * float(gems));
  block_ = after;
  if (std::size_t(after.gems) < course_.places.size()) block_.at = course_.places[std::size_t(after.gems)];
}

std::int64_t BlockBonus::Worth(const BlockPrize& prize, WonJackpot& jackpot) {
  if (prize.jackpot < 0) return StateBet() * prize.tenths / 10;
  jackpot = wins_.Next(prize.jackpot);
  return jackpot ? *jackpot->jpWin : 0;
}

Task<> BlockBonus::Take(BlockStep step) {
  const Ref<Node> held = cells->Held().At(step.at);
  const Ref<Node> part = held ? PartOf(*held, step.part) : nullptr;
  const int symbol = course_.boards[std::size_t(shown_)][std::size_t(step.at.x)][std::size_t(step.at.y)];
  const bool isLast = std::size_t(step.part + 1) == SymbolOf(symbol).prizes.size();  // last prize of this symbol
  if (step.prize.isSpin)
    co_await TakeSpin(part, step.what == BlockStep::TakesGem);
  else
    co_await TakeWorth(step, part);
  if (step.what == BlockStep::TakesGem)
    co_await WaitTimeAsync(pace.gemRests), co_await BringGemHome(part);
  else if (part)
    part->SetActive(false);
  if (!isLast || !held) co_return;
  // The node will be reused for another symbol, which must be visible.
  held->SetActive(true);
  cells->Held().Take(step.at);
  cells->ShowBelow(step.at);
}

Task<> BlockBonus::TakeWorth(BlockStep step, Ref<Node> part) {
  const bool isGem = step.what == BlockStep::TakesGem;
  WonJackpot jackpot;
  const std::int64_t coins = Worth(step.prize, jackpot);
  Play(throws);
  Play("13_collect");
  co_await WaitTimeAsync(pace.takes);
  ThrowIntoTotal(part, coins);
  if (part && !isGem) part->SetActive(false);
  co_await WaitTimeAsync(isGem ? pace.gem : pace.coin);
  if (!jackpot || jackpot.isTold) co_return;
  co_await WaitTimeAsync(isGem ? pace.gemsJackpot : pace.coinsJackpot);
  co_await Jackpot(jackpot);
}

// Collects an extra spin, which flies to the spin counter of the bottom bar.
Task<> BlockBonus::TakeSpin(Ref<Node> part, bool isGem) {
  constexpr float kStartDelay = 0.3F, kFlightTime = 0.8F, kGemPause = 0.2F, kEndScale = 0.3F;
  co_await WaitTimeAsync(kStartDelay);
  ++spins_;
  const auto bar = UIKit::GetPanel<UIBottomNormalNode>();
  Node* const counter = bar ? bar->node->FindDeep("TextFreeGame") : nullptr;
  if (part && counter) {
    Node* const flying = part->Copy(counter);
    const float size = part->WorldScale().x / counter->WorldScale().x;
    AnimAPI::FlyAnimDiamondThrowByPath(
        *flying, {.start = part->Position(), .end = counter->Position(), .time = kFlightTime},
        {.start = {size, size, 1}, .mid = {size, size, 1}, .end = {kEndScale, kEndScale, 1}, .time = kFlightTime},
        [flying = Ref(flying)] {
          if (flying) flying->DestroyLater();
        });
    if (!isGem) part->SetActive(false);
  }
  co_await WaitTimeAsync(kFlightTime);
  Play("diamon_hit");
  ShowSpinsLeft();
  co_await WaitTimeAsync(kGemPause);
}

void BlockBonus::ThrowIntoTotal(Ref<Node> what, std::int64_t coins) {
  constexpr float kFlightTime = 0.5F, kEndScale = 0.3F;
  if (!what) return ShowTotal(total_ + coins, true);
  Node* const flying = what->Copy(flights.Get());
  flying->SetPosition(what->Position());
  const float size = what->WorldScale().x / flights->WorldScale().x;
  // In an arc, the coins would leave the screen.
  AnimAPI::FlyAnimStraight(
      *flying, {.start = what->Position(), .end = textCollected->node->Position(), .time = kFlightTime},
      {.start = {size, size, 1}, .mid = {size, size, 1}, .end = {kEndScale, kEndScale, 1}, .time = kFlightTime},
      [self = Ref(this), coins, flying = Ref(flying)] {
        if (flying) flying->DestroyLater();
        if (!self) return;
        self->Play("collection_hit");
        self->ShowTotal(self->total_ + coins, true);
      });
}

// Lets a collected gem fly to the meter. When the meter is full, the block that collects the prizes grows.
Task<> BlockBonus::BringGemHome(Ref<Node> gem) {
  constexpr float kFlightTime = 0.8F;
  const GemMeter meter = GemsOf(block_.gems++, Rows());
  if (meter.needs == 0 || !gem) co_return;
  const Ref<Node> home = gems[meter.has];
  const Ref<Node> flying = gem->Copy(flights.Get());
  flying->SetPosition(gem->Position());
  if (Node* const amount = flying->FindDeep("Amount")) amount->SetActive(false);
  gem->SetActive(false);
  GemFliesHome(spins_ - shown_);
  const float size = gem->WorldScale().x / flights->WorldScale().x, small = home->Size().x / gem->Size().x;
  AnimAPI::FlyAnimStraight(
      *flying, {.start = gem->Position(), .end = home->Position(), .time = kFlightTime},
      {.start = {size, size, 1}, .mid = {size, size, 1}, .end = {small, small, 1}, .time = kFlightTime},
      [self = Ref(this), home, flying] {
        if (flying) flying->DestroyLater();
        if (!self || !home) return;
        self->Play("diamon_hit");
        home->FindDeep("Lit")->SetActive(true);
      });
  co_await WaitTimeAsync(kFlightTime);
  if (flying) Tweens::Kill(flying.Get(), Ending::Complete);
}

Task<> BlockBonus::Walk(Cell to) {
  Play("icon_move");
  for (const Cell stop : {Cell{block_.at.x, to.y}, to}) {
    const int cellsAway = std::abs(stop.x - block_.at.x) + std::abs(stop.y - block_.at.y);
    if (cellsAway == 0) continue;
    const float seconds = float(cellsAway) * pace.step;
    MoveTo(*body, MiddleOf(stop, block_.size), seconds)->SetEase(Ease::Linear);
    co_await WaitTimeAsync(seconds);
    Tweens::Kill(body.Get(), Ending::Complete);
    block_.at = stop;
  }
  SlotSound::Instance().StopSound(sounds + "icon_move");
}

Task<> BlockBonus::Grow(BlockStep step) {
  const bool isLast = step.size.y == Rows();
  co_await FeedGems();
  co_await OnFed(step.size, isLast);
  block_.at = step.at, block_.size = step.size;
  Play("9_up");
  co_await Swell();
  co_await OnGrown(isLast);
  if (step.spins > 0) co_await AddSpins(step.spins);
}

// Lets the gems of the full meter fly into the block.
Task<> BlockBonus::FeedGems() {
  constexpr float kInterval = 0.1F, kFlightTime = 0.5F, kEndScale = 0.3F;
  const Vec3 end = fed ? fed->Position() : body->Position();
  for (const Element<Node>& place : gems) {
    Node* const lit = place->FindDeep("Lit");
    if (!place->ActiveSelf() || !lit->ActiveSelf()) continue;
    Node* const flying = lit->Copy(flights.Get());
    flying->SetPosition(lit->Position());
    flying->SetSize(lit->Size());  // the copy has another parent, which would stretch the copy
    lit->SetActive(false);
    AnimAPI::FlyAnimStraight(*flying, {.start = lit->Position(), .end = end, .time = kFlightTime},
                             {.end = {kEndScale, kEndScale, 1}, .time = kFlightTime},
                             [self = Ref(this), flying = Ref(flying)] {
                               if (flying) flying->DestroyLater();
                               if (self && !self->eats.empty()) self->Play(self->eats);
                             });
    co_await WaitTimeAsync(kInterval);
  }
  co_await WaitTimeAsync(kFlightTime);
}

// ---- Displays around the board ----

Task<> BlockBonus::AddSpins(int spins) {
  // Seconds until the bar counts the added spins, until the text fades out, and until the bonus goes on.
  constexpr float kReadTime = 0.5F, kShowTime = 0.5F, kPause = 0.5F;
  spins_ += spins;
  if (!added.empty()) Play(added);
  Play(spins == 1 ? "12_up1" : spins == 2 ? "11_up2" : "10_up3");
  textAdded->SetText("+" + std::to_string(spins) + (spins == 1 ? " SPIN" : " SPINS"));
  FadeIn(*addedSpins);
  co_await WaitTimeAsync(kReadTime);
  ShowSpinsLeft();
  co_await WaitTimeAsync(kShowTime);
  FadeOut(*addedSpins);
  co_await WaitTimeAsync(kPause);
}

void BlockBonus::ShowSpinsLeft() {
  GetArchitecture().SendEvent(PreUpDateFreeEvent{.remain = std::max(shown_, 1), .total = spins_});
}

void BlockBonus::ShowGems() {
  const GemMeter meter = GemsOf(block_.gems, Rows());
  for (int i = 0; i < kGemPlaces; ++i) {
    gems[i]->SetActive(i < meter.needs);
    gems[i]->FindDeep("Lit")->SetActive(i < meter.has);
  }
  allPays->SetActive(meter.needs == 0);
}

void BlockBonus::ShowTotal(std::int64_t total, bool rolls) {
  constexpr int kDigits = 12;
  constexpr float kCountTime = 0.5F;
  const auto write = [this, total, before = std::exchange(total_, total)](double part) {
    textCollected->SetText(Coins::TransGoldValue(RollingAmount(before, total, part), kDigits));
  };
  if (rolling_) rolling_->Kill();
  Collected(total);
  if (!rolls) return write(1);
  rolling_ = TweenTo([] { return 0.0; }, write, 1, kCountTime)->SetEase(Ease::Linear)->SetTarget(*this);
  PunchScale(*textCollected->node, {0.15F, 0.15F, 0}, 0.3F, 2);
}

Vec3 BlockBonus::MiddleOf(Cell at, Cell size) const {
  return (cells->PlaceOf(at) + cells->PlaceOf({at.x + size.x - 1, at.y + size.y - 1})) * 0.5F;
}
Vec2 BlockBonus::SizeOf(Cell size) const {
  const float cell = float(cells->Board().SymbolSize);
  return {cell * float(size.x), cell * float(size.y)};
}
