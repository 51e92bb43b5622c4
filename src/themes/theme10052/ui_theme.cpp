#include "themes/theme10052/ui_theme.h"

#include <numbers>

#include "api/bets.h"
#include "protocol/Theme1052.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "slot/config/local_cfg.h"
#include "slot/events/bars.h"
#include "slot/machine/bet_lock.h"
#include "slot/machine/boards.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/symbol_looks.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "ui/delay_manager.h"
#include "ui/widgets/anim_api.h"

using enum E_FEATURE_GAME;
using namespace BalloonFair;

namespace Theme10052 {

// Symbols that land at the same time play a sound only once.
void Play(const std::string& sound) {
  constexpr float kInterval = 0.1F;
  SlotSound::Instance().PlaySoundWithInterval("th10052_" + sound, kInterval);
}

void PlayLanded(const SlotGame& board, int reel) {
  // Sounds of coins without a colour, by value. The colours in the file names have no meaning.
  constexpr const char* kCoinSounds[] = {"green_stop", "red_stop", "purple_stop"};
  const auto& landed = board.gameResult.FinalValues;
  if (std::size_t(reel) >= landed.size()) return;
  for (const int symbol : landed[std::size_t(reel)]) {
    const bool isWheel = symbol == kWheelSymbol, isValue = IsValue(symbol);
    if (!isWheel && !isValue && ColorOf(symbol) < 0) continue;
    Play(isWheel ? "colored_stop" : kCoinSounds[isValue ? (symbol - kFirstValue) / 1000 : 0]);
  }
}

void UITheme_10052::OnInit() {
  award = {.sounds = {"win_forecast2", "BigReward"}, .seconds = 4};
  bigWin = {.sounds = {"Congratulations", "gold"}, .seconds = 3, .shakeTime = 3, .mutesMusic = true};
  base = AddBaseSpins(*node);
  free = AddFreeSpins(*node);
  MachineView::OnInit();
  jackpots = jpNode->Add<JackpotBar>();
  jackpots->FillFromLayout({0, 1});
  balloons = balloonsNode->Add<Balloons>();
  balloons->flights = balloonFlights.Get();
  ringFace->sprite = FairWheel::RestingFace();
  freeFace->sprite = FairWheel::FreeFace();
  SpinWheelSlowly(*freeFace->node);
  bars = barsNode->Add<Bars>();
  auto* const room = wheelNode->Add<WheelOverlay>();
  room->sounds = "th10052_", room->spins = "turntable_start", room->stops = "turntable_end";
  room->shines = 0, room->goes = 0.3F;
  fairWheel_.emplace(*this, *room);
  windows_.emplace(BoardAt(FreeBoard));
  balloonsNode->Add<BetLock>()->Init(
      {.lock = superLock, .tip = superTip, .button = superButton.Get()}, [this] { return SuperFrom(); }, [](bool) {});
}

std::vector<Ref<SlotGame>> UITheme_10052::MakeBoards() {
  constexpr BoardSetup kBoards[] = {{}, {.rows = kRows, .strips = kStrips + 1, .lines = kLines + kFirstRows}};
  constexpr int kMargin = 58;
  constexpr float kUsualSymbol = 118;
  std::vector<Symbol> symbols;
  for (const int id : kSymbols)
    symbols.push_back(SymbolOf(kMachine, id,
                               id == kWild          ? SymbolType::Wild
                               : id == kWheelSymbol ? SymbolType::Scatter
                                                    : SymbolType::Normal,
                               id));
  for (const int id : kCoins) symbols.push_back(SymbolOf(kMachine, id, SymbolType::Bonus, id));
  auto boards = BoardsOf(kBoards, places, symbols);
  for (const Ref<SlotGame>& board : boards)
    SetSymbolFactory(*board, [](int id) { return SymbolOf(kMachine, id, SymbolType::Bonus, id / 1000 * 1000); });
  SlotGame& high = *boards[FreeBoard];
  high.MarginSize = kMargin;
  high.SetReelCount(kReels);
  const float scale = float(high.SymbolSize) / kUsualSymbol;
  high.SymbolScale = {scale, scale, 1};
  for (const Ref<UISGReel>& reel : high.Reels) reel->SymbolScaleReset();
  LoadReels(high, kStrips + 1, kLines + kFirstRows);
  return boards;
}

MachineState* UITheme_10052::StateOf(E_FEATURE_GAME feature) {
  return feature == FeatureMainGame ? base.Get() : feature == FeatureFreeGame ? free.Get() : nullptr;
}

// --- From the last reply ---

Balloons::Levels UITheme_10052::Levels() const {
  return OwnMessage<Slot2::TFuDaiThemeInfo>(GetModel<ISlotGameModel>()->MainGame)->collectLevel;
}

std::int64_t UITheme_10052::SuperFrom() const {
  const std::vector<std::int64_t>& bets = GetModel<ISlotGameModel>()->BetList();
  const auto place =
      std::size_t(OwnMessage<Slot2::TFuDaiThemeInfo>(GetModel<ISlotGameModel>()->MainGame)->betThreshold);
  return bets.empty() ? 0 : place < bets.size() ? bets[place] : bets.back();
}
bool UITheme_10052::IsSuper() const { return GetSystem<IBetSystem>()->GetCurBet() >= SuperFrom(); }

// --- Boards ---

// Free games that add rows need more space. They hide the top bar, and the jackpots move up.
void UITheme_10052::OnBoardShown(int board) {
  constexpr float kMoveTime = 0.3F, kBelowBarY = -122, kTopY = -10;
  if (!balloons) return;
  const auto own = OwnMessage<Slot2::TFuDaiFreeGame>(GetModel<ISlotGameModel>()->FreeGame);
  const bool isHigh = board == FreeBoard && (ColorsOf(own->fgType) & BitOf(Green));
  balloonsNode->SetActive(board == BaseBoard);
  barsNode->SetActive(board == FreeBoard);
  AnchorMoveTo(*jpNode, {0, isHigh ? kTopY : kBelowBarY}, kMoveTime);
  SendCommand<TopBottomMoveDisappearCommand>(
      TopBottomMoveDisappearEvent{.Disappear = isHigh, .DisappearTime = kMoveTime, .Type = 1, .IsTop = true});
  if (board == BaseBoard) balloons->Show(Levels());
}

void UITheme_10052::MakeRoom(bool hasRoom) {
  constexpr float kMoveTime = 0.3F, kDistance = 220;
  SendCommand<TopBottomMoveDisappearCommand>(
      TopBottomMoveDisappearEvent{.Disappear = hasRoom, .DisappearTime = kMoveTime, .Type = 1, .IsBottom = true});
  for (Node* const part : {wheelNode->Find("WheelRoot"), wheelNode->Find("WheelRibbon"), barsNode.Get()})
    LocalMoveBy(*part, {0, hasRoom ? -kDistance : kDistance, 0}, kMoveTime);
}

Task<> UITheme_10052::OpenRows(int rows, bool isAtOnce) {
  constexpr float kOpenTime = 0.8F, kFrameWidth = 12;
  openRows_ = std::clamp(rows, kFirstRows, kRows);
  const float seconds = isAtOnce ? 0 : kOpenTime;
  for (int reel = 0; reel < kReels; ++reel) windows_->Open(reel, openRows_, seconds);
  const float high = float(openRows_ * BoardAt(FreeBoard).SymbolSize) + 2 * kFrameWidth;
  if (isAtOnce) co_return frame->SetHeight(high);
  Play("collapse");
  const Ref<Node> grows = frame.Get();
  TweenTo([grows] { return grows->Size().y; }, [grows](float now) { grows->SetHeight(now); }, high, seconds)
      ->SetTarget(*grows);
  co_await DelayManager::WaitTimeAsync(seconds);
}

void UITheme_10052::ShowBooster(bool isNew) {
  const auto own = OwnMessage<Slot2::TFuDaiFreeGame>(GetModel<ISlotGameModel>()->FreeGame);
  const auto inBets = [](int tenths) {
    return std::to_string(tenths / 10) + (tenths % 10 ? "." + std::to_string(tenths % 10) : "");
  };
  for (int i = 0; i < boosterTxts.Count(); ++i) {
    const auto place = std::size_t(2 * i);
    const bool isThere = place + 1 < own->coinScope.size();
    const int least = isThere ? NumberOf(own->coinScope[place]) : 0;
    const int most = isThere ? NumberOf(own->coinScope[place + 1]) : 0;
    boosterTxts[i]->SetText(inBets(least) + "X - " + inBets(most) + "X");
  }
  if (!isNew) return;
  Play("light2");
  PunchScale(*booster, {0.15F, 0.15F, 0}, 0.6F, 2);
}

// --- Bars ---

void UITheme_10052::ShowBars(bool isSeen) {
  bars->Show({}, GetSystem<IBetSystem>()->GetCurBet());
  barsNode->SetActive(isSeen);
}

static Node* CoinAt(Node& layer, Vec3 place) {
  constexpr float kSize = 64;
  Image* const coin = AddImage(&layer, "Coin", {kSize, kSize}, Resources::Load<Sprite>("coin"));
  coin->rayTarget = false;
  coin->node->SetPosition(place);
  return coin->node;
}

void UITheme_10052::ThrowCoin(Vec3 from, int column, int coins, int tenths) {
  Play("collect_reward");
  const Ref<Node> coin = CoinAt(*barsNode, from);
  AnimAPI::FlyAnimStraight(
      *coin, {.start = coin->Position(), .end = bars->PlaceOf(column)->Position(), .time = kCoinFlightTime},
      [bars = bars, coin, column, coins, tenths] {
        if (coin) coin->DestroyLater();
        if (bars) bars->Add(column, coins, tenths);
      });
}

void UITheme_10052::ShowParts(Vec3 of, int count, const std::string& worth, float seconds) {
  constexpr float kDistance = 58, kBurstTime = 0.25F;
  constexpr int kFont = 24;
  for (int i = 0; i < count; ++i) {
    const Ref<Node> part = CoinAt(*barsNode, of);
    AddSymbolText(*part, "Worth", 0, kFont)->SetText(worth);
    const float angle = 2 * std::numbers::pi_v<float> * float(i) / float(count);
    const Vec2 away{kDistance * std::sin(angle), kDistance * std::cos(angle)};
    AnchorMoveTo(*part, part->anchoredPosition + away, kBurstTime)->SetEase(Ease::OutBack);
    DelayManager::WaitTime(seconds, [part] {
      if (part) part->DestroyLater();
    });
  }
}

// --- Effects ---

Task<> UITheme_10052::BigWinEffect() {
  co_await MachineView::BigWinEffect();
  SlotSound::Instance().StopSound("th10052_gold");
  SlotSound::Instance().DealMusic_OutMuteLoopMusic();
}

void UITheme_10052::Welcome() {
  Play("Open");
  Play("intro");
  StartRoutine(ShowDialog({.panel = "UIEnterDialog_10052", .exitTime = 1.033F}));
}

}  // namespace Theme10052
