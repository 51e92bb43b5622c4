#include "themes/theme10051/small_wheel.h"

#include "api/bets.h"
#include "engine/tween.h"
#include "rules/theme10051/frog_choir.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "slot/wheels/wheel_spin.h"
#include "themes/theme10051/ui_theme.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"

using namespace FrogChoir;

namespace Theme10051 {

namespace {

constexpr const char* kFigures[] = {"theme10051/fills", "theme10051/fills_2", "theme10051/fills_3"};

}  // namespace

Wheel WhitesWheel(const std::vector<int>& sectors, std::int64_t bet) {
  std::vector<WheelSector> all;
  bool isOther = false;
  for (const int id : sectors) {
    const Sector kind = KindOf(id);
    const auto degrees = float(DegreesOf(id));
    if (kind == Sector::Coins) {
      all.push_back({.degrees = degrees, .tone = "gold", .words = Coins::TransGoldValue(id * bet, 3)});
    } else if (kind == Sector::Jackpot) {
      const bool isMega = id == kMegaSector;
      all.push_back({.degrees = degrees,
                     .tone = isMega ? "pink" : "red",
                     .figures = {isMega ? "theme10051/coin_MEGA" : "theme10051/coin_GRAND"}});
    } else if (kind == Sector::FreeGame) {
      isOther = !isOther;
      WheelSector sector{.degrees = degrees, .tone = isOther ? "purple" : "green"};
      for (int frog = Blue; frog < White; ++frog)
        if (FrogsOn(id) & BitOf(frog)) sector.figures.push_back(kFigures[frog]);
      all.push_back(std::move(sector));
    } else {
      all.push_back({.degrees = degrees});  // an unknown sector stays empty
    }
  }
  return {WheelFace("frog_wheel", all), AnglesOf(all), PegsOf(all)};
}

Wheel FreeWheel(const std::vector<int>& sectors) {
  std::vector<WheelSector> all;
  for (const int id : sectors) {
    WheelSector sector{.degrees = 360.F / float(sectors.size()), .tone = id < kMoreSpins ? "purple" : "teal"};
    if (id >= 1 && id <= White)
      sector.figures = {kFigures[id - 1]};
    else
      sector.words = "+" + std::to_string(id - kMoreSpins);
    all.push_back(std::move(sector));
  }
  return {WheelFace("frog_free_wheel", all), AnglesOf(all), PegsOf(all)};
}

void SmallWheel::Put(Wheel wheel) {
  face->sprite = std::move(wheel.face);
  SpinWheelSlowly(*face->node);
}

void SmallWheel::Show(const std::vector<int>& sectors) {
  const std::int64_t bet = GetSystem<IBetSystem>()->GetCurBet();
  if (sectors == sectors_ && bet == bet_) return;
  sectors_ = sectors, bet_ = bet;
  Put(WhitesWheel(sectors, bet));
}
void SmallWheel::ShowFree(const std::vector<int>& sectors) {
  sectors_ = sectors, bet_ = 0;
  Put(FreeWheel(sectors));
}

Task<> SmallWheel::Improve(std::vector<int> sectors) {
  constexpr float kGrowTime = 0.4F, kShowTime = 1.7F, kLargeScale = 1.2F;
  const std::int64_t bet = GetSystem<IBetSystem>()->GetCurBet();
  const std::vector<int> before = sectors_;
  const Wheel now = WhitesWheel(sectors, bet);
  sectors_ = sectors, bet_ = bet;
  // Finds the sector that has improved. If several have, only the last one is shown.
  std::size_t better = 0;
  for (std::size_t i = 0; i < std::min(sectors.size(), before.size()); ++i)
    if (sectors[i] > before[i]) better = i;
  const bool isCoins = KindOf(sectors[better]) == Sector::Coins;
  Play(isCoins ? "whitepig_number" : "wheel_add");
  ScaleTo(*node, kLargeScale, kGrowTime);
  co_await SpinWheelTo(*face->node, now.angles[better], {.seconds = kGrowTime, .turns = 0});
  face->sprite = now.face;
  more->SetText(isCoins ? "+" + Coins::TransGoldValue((sectors[better] - before[better]) * bet, 3) : "ONE MORE FROG!");
  more->node->SetActive(true);
  PunchScale(*more->node, {0.4F, 0.4F, 0}, kGrowTime, 1);
  co_await DelayManager::WaitTimeAsync(kShowTime);
  more->node->SetActive(false);
  ScaleTo(*node, 1, kGrowTime);
  SpinWheelSlowly(*face->node);
}

void SmallWheel::SetVisible(bool isSeen) { node->SetActive(isSeen); }

}  // namespace Theme10051
