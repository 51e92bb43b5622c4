#include "themes/theme10052/wheel.h"

#include "engine/random.h"
#include "protocol/Theme1052.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/turn_total.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10052/ui_theme.h"
#include "ui/delay_manager.h"

using namespace BalloonFair;
using DelayManager::WaitTimeAsync;

namespace Theme10052 {

namespace {

// How far the wheel turns beyond its result before it turns back, in degrees.
constexpr float kMinOvershoot = 11, kMaxOvershoot = 25;
constexpr const char* kTiers[] = {"MINI", "MINOR", "MAJOR", "SUPER", "GRAND", "SUPER GRAND"};
constexpr const char* kJackpotTones[] = {"green", "blue", "purple", "teal", "red", "pink"};
constexpr const char* kBalloons[] = {"theme10052/fills", "theme10052/fills_2", "theme10052/fills_3"};
constexpr const char* kBalloonTitles[] = {"MORE ROWS!", "MORE COINS!", "MORE SPINS!"};

std::string Added(int count, const char* what) { return "+" + std::to_string(count) + what + (count > 1 ? "S" : ""); }

WheelSector JackpotSector(int result, float degrees) {
  const int tier = result - kFirstJackpot;
  return {.degrees = degrees, .tone = kJackpotTones[tier], .figures = {std::string("theme10052/coin_") + kTiers[tier]}};
}

}  // namespace

// --- The base game's wheel ---

// True if the wheel can't win this result again.
bool FairWheel::IsUsedUp(int result) const {
  constexpr int kMaxTimes = 4;
  if (result == kMoreSpins) return moreSpins_ >= kMaxTimes;
  if (result == kMoreCoins) return moreCoins_ >= kMaxTimes;
  return result <= kColors && (burst_ & BitOf(result - 1)) != 0;
}

FairWheel::Sectors FairWheel::BaseSectors() const {
  constexpr float kDegrees = 360.F / float(kWheel.size());
  Sectors all;
  for (const int result : kWheel) {
    if (IsUsedUp(result))
      all.push_back({.degrees = kDegrees, .tone = "white", .words = "START"});
    else if (result <= kColors)
      all.push_back({.degrees = kDegrees, .tone = "sand", .figures = {kBalloons[result - 1]}});
    else if (result == kMoreSpins)
      all.push_back({.degrees = kDegrees, .tone = "orange", .words = Added(moreSpins_ + 1, " SPIN")});
    else if (result == kMoreCoins)
      all.push_back({.degrees = kDegrees, .tone = "gold", .words = Added(moreCoins_ + 1, " COIN")});
    else
      all.push_back(JackpotSector(result, kDegrees));
  }
  return all;
}

AssetRef<Sprite> FairWheel::RestingFace() {
  Sectors all;
  for (int i = 0; i < kRingLamps; ++i)
    all.push_back(
        {.degrees = 360.F / kRingLamps, .tone = i % 2 ? "red" : "white", .figures = {kBalloons[i % kColors]}});
  return WheelFace("fair_wheel", all);
}

// True if the next result is a jackpot that the player has already collected, before a re-entry.
static bool HasCollectedNext(std::span<const int> results, int turn) {
  if (turn >= int(results.size())) return false;
  SeenJackpots told;
  bool isTold = false;
  for (const int result : results.first(std::size_t(turn) + 1))
    isTold = IsJackpot(result) && told.Next(result - kFirstJackpot);
  return isTold;
}

// On re-entry, the wheel continues with the turn that was interrupted.
Task<> FairWheel::PlayBase(std::vector<int> results, JackpotWins jackpots, SavedProgress<>& turned) {
  constexpr float kLightTime = 1, kBurstTime = 0.3F, kPause = 1, kAnnounceTime = 2.5F;
  burst_ = 0, moreSpins_ = moreCoins_ = 0;
  if (HasCollectedNext(results, turned.Get())) turned.Set(turned.Get() + 1);
  const int before = std::min(turned.Get(), int(results.size()));
  for (int turn = 0; turn < before; ++turn) Remember(results[std::size_t(turn)], jackpots);
  SlotSound& sound = SlotSound::Instance();
  sound.StopAllLoopMusic();
  co_await WaitTimeAsync(kLightTime + kBurstTime);
  Play("firecrackers");
  theme_.balloons->LightLamps(false);
  co_await WaitTimeAsync(kPause);
  Play("win_forecast");
  theme_.MakeRoom(true);
  room_.pegs = PegsOf(BaseSectors());
  co_await room_.ComeIn(WheelFace("fair_wheel", BaseSectors()), "SPIN THE WHEEL!");
  co_await WaitTimeAsync(kAnnounceTime - WheelOverlay::kEntryTime);
  sound.DealMusic_EnterBonusGame("th10052_wheel");
  for (int turn = before; turn < int(results.size()); ++turn) {
    const int result = results[std::size_t(turn)];
    if (turn > before) Play("button_open");
    co_await room_.Pressed();
    co_await TurnBase(result);
    co_await Show(result, jackpots);
    turned.Set(turn + 1);
    room_.Put(WheelFace("fair_wheel", BaseSectors()));
    const int added = SumOf(moreSpins_);
    if (result != kStart) room_.Say(added > 0 ? Added(added, " FREE GAME") + " SO FAR" : "SPIN AGAIN!");
  }
  sound.StopAllLoopMusic();
  room_.StartRoutine(room_.Leave());
  theme_.MakeRoom(false);
  theme_.ShowBars(false);
}

// Turns the wheel to a random field with this result. A field that can't win again counts as START.
Task<> FairWheel::TurnBase(int result) {
  std::vector<std::size_t> fits;
  for (std::size_t i = 0; i < kWheel.size(); ++i)
    if (result == kStart ? IsUsedUp(kWheel[i]) : kWheel[i] == result) fits.push_back(i);
  const std::size_t stop = fits.empty() ? 0 : fits[std::size_t(Random::Int(0, int(fits.size())))];
  return room_.SpinWheelTo(360.F * float(stop) / float(kWheel.size()), Random::Float(kMinOvershoot, kMaxOvershoot));
}

// Lets the winning field shine.
Task<> FairWheel::Shine() {
  constexpr float kShineTime = 0.9F;
  Play("turntable_light");
  co_await WaitTimeAsync(kShineTime);
}

Task<> FairWheel::Show(int result, JackpotWins& jackpots) {
  constexpr float kShowTime = 1, kSignEntryTime = 0.5F, kAddTime = 0.375F, kPause = 0.6F;
  if (result == kStart) room_.Say("LET'S START!");
  co_await Shine();
  if (result == kStart) co_return;
  if (result >= 1 && result <= kColors) {
    burst_ |= BitOf(result - 1);
    room_.Say(kBalloonTitles[result - 1]);
    co_await theme_.balloons->BurstAt(room_.node->FindDeep("WheelHub")->Position(), result - 1);
  } else if (result == kMoreSpins) {
    Play("thunder");
    ++moreSpins_;
    room_.Say("+" + std::to_string(moreSpins_) + (moreSpins_ == 1 ? " FREE GAME!" : " FREE GAMES!"));
    co_await WaitTimeAsync((moreSpins_ == 1 ? kSignEntryTime : 0) + kAddTime + kShowTime);
  } else if (result == kMoreCoins) {
    if (moreCoins_++ == 0) theme_.ShowBars(true);
    room_.Say(moreCoins_ == 1 ? "1 COIN FOR THE BARS!" : std::to_string(moreCoins_) + " COINS FOR THE BARS!");
    co_await AddCoins(moreCoins_);
  } else if (IsJackpot(result)) {
    co_await ShowJackpotWin(result, jackpots);
  }
  Play("light");
  co_await WaitTimeAsync(kPause);
}

void FairWheel::Remember(int result, JackpotWins& jackpots) {
  if (result >= 1 && result <= kColors) {
    burst_ |= BitOf(result - 1);
    theme_.balloons->Hide(burst_);
  } else if (result == kMoreSpins) {
    ++moreSpins_;
  } else if (result == kMoreCoins) {
    if (moreCoins_++ == 0) theme_.ShowBars(true);
    for (int i = 0; i < moreCoins_; ++i)
      if (const int column = LackingColumn(); column >= 0) theme_.bars->Add(column, 1, 0);
  } else if (IsJackpot(result)) {
    jackpots.Next(result - kFirstJackpot);
  }
}

// Returns a random column whose bar shows fewer coins than the reply says; -1: none.
int FairWheel::LackingColumn() const {
  const auto own = OwnMessage<Slot2::TFuDaiFreeGame>(theme_.GetModel<ISlotGameModel>()->FreeGame);
  std::vector<int> lacking;
  for (int column = 0; column < std::min(kReels, int(own->reelCollect.size())); ++column)
    if (theme_.bars->All()[std::size_t(column)].coins < own->reelCollect[std::size_t(column)])
      lacking.push_back(column);
  return lacking.empty() ? -1 : lacking[std::size_t(Random::Int(0, int(lacking.size())))];
}
Task<> FairWheel::AddCoins(int count) {
  constexpr float kNextDelay = 1;  // seconds between two throws
  for (int i = 0; i < count; ++i) {
    const int column = LackingColumn();
    if (column < 0) co_return;
    theme_.ThrowCoin(room_.node->FindDeep("WheelHub")->Position(), column, 1, 0);
    co_await WaitTimeAsync(kNextDelay);
  }
}

Task<> FairWheel::ShowJackpotWin(int result, JackpotWins& jackpots) {
  const msg::Sub<Slot2::TJpWin> won = jackpots.Next(result - kFirstJackpot);
  if (!won) co_return;
  room_.Say(std::string(kTiers[result - kFirstJackpot]) + " JACKPOT!");
  theme_.jackpots->HighlightJackpot(won->jpId).Detach();
  co_await ShowJackpot(won);
  TurnTotal::AddPart(won->jpWin);
}

// --- The free games' wheel ---

static std::vector<WheelSector> FreeSectors() {
  constexpr float kDegrees = 360.F / float(kFreeWheel.size());
  std::vector<WheelSector> all;
  for (const int result : kFreeWheel)
    if (result == kBoost)
      all.push_back({.degrees = kDegrees, .tone = "orange", .words = "BOOST"});
    else if (result > kTimes)
      all.push_back({.degrees = kDegrees, .tone = "gold", .words = "X" + std::to_string(result - kTimes)});
    else
      all.push_back(JackpotSector(result, kDegrees));
  return all;
}

AssetRef<Sprite> FairWheel::FreeFace() { return WheelFace("fair_free_wheel", FreeSectors()); }

Task<> FairWheel::PlayFree(int result, JackpotWins jackpots) {
  constexpr float kShowTime = 1, kCollectTime = 0.6F;
  const auto field = std::ranges::find(kFreeWheel, result);
  if (field == kFreeWheel.end()) co_return;
  room_.pegs = PegsOf(FreeSectors());
  room_.StartRoutine(room_.ComeIn(FreeFace(), "GOOD LUCK!"));  // not awaited: the wheel turns while appearing
  std::vector<int> fits;
  for (int i = 0; i < int(kFreeWheel.size()); ++i)
    if (kFreeWheel[std::size_t(i)] == result) fits.push_back(i);
  co_await room_.SpinWheelTo(
      360.F * float(fits[std::size_t(Random::Int(0, int(fits.size())))]) / float(kFreeWheel.size()),
      Random::Float(kMinOvershoot, kMaxOvershoot));
  co_await Shine();
  if (result == kBoost) {
    room_.Say("BOOST: RICHER COINS!");
    theme_.ShowBooster(true);
  } else if (result > kTimes) {
    room_.Say("ALL BARS X" + std::to_string(result - kTimes) + "!");
    theme_.bars->Multiply(result - kTimes);
  } else {
    co_await ShowJackpotWin(result, jackpots);
  }
  co_await WaitTimeAsync(IsJackpot(result) ? kCollectTime : kShowTime);
  co_await room_.Leave();
}

}  // namespace Theme10052
