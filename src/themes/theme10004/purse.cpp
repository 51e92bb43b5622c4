#include "themes/theme10004/purse.h"

#include "protocol/ThemeCommon/main_game.msg.h"
#include "slot/machine/bet_lock.h"
#include "slot/machine/coin_symbols.h"
#include "slot/machine/flights.h"
#include "slot/machine/machine_view.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10004/map.h"
#include "ui/delay_manager.h"
#include "ui/widgets/anim_api.h"

namespace Theme10004 {

static int LevelOf(std::int64_t bet) {
  constexpr int kFrom[] = {1, 2, 4, 6};  // the lowest number of coins for each level
  const auto own = OwnMessage<Slot2::TRirezidoThemeInfo>(GameApp::Interface().GetModel<ISlotGameModel>()->MainGame);
  const auto& purses = own->purseStatus;
  const auto found = std::ranges::find_if(purses, [&](const auto& purse) { return purse->bet == bet; });
  constexpr int kUnknownStatus = 4;  // number of coins to show if the server has sent none for this bet
  const int coins = found == purses.end() ? kUnknownStatus : int(*(*found)->purseStatus);
  return int(std::ranges::count_if(kFrom, [&](int from) { return coins >= from; }));
}

void Purse::OnInit() {
  AbstractMonoController::OnInit();
  coin_ = ResLoader::Allocate(*this)->LoadSync<Template>("PurseCoin_10004");
  FollowBetChanges(*this, [this](std::int64_t bet, bool) { Show(bet); });
}

// Shows how full the purse of this bet is. A lower level isn't shown until Burst has emptied the purse.
void Purse::Show(std::int64_t bet) {
  constexpr float kGrowthPerLevel = 0.07F;
  const int level = LevelOf(bet);
  if (std::exchange(bet_, bet) == bet && level < level_) return;
  level_ = level;
  for (int i = 0; i < kLevels; ++i) lamps[i]->SetActive(i < level);
  body->node->scale = Vec3{1, 1, 1} * (1 + kGrowthPerLevel * float(level));
}

Task<> Purse::Collect(SlotGame& board) {
  std::vector<Vec3> reels;
  const auto& result = board.gameResult.FinalValues;
  for (int x = 0; x < int(result.size()); ++x)
    if (std::ranges::count(result[std::size_t(x)], kWild) == std::ssize(result[std::size_t(x)]))
      reels.push_back(board.GetResultSymbol(x, 1).SymbolPos);
  if (reels.empty()) {
    Show(StateBet());
  } else {
    StartRoutine(Feed(std::move(reels)));
    co_await DelayManager::WaitTimeAsync(kMeterFlightTime);
  }
}
Task<> Purse::Feed(std::vector<Vec3> reels) {
  constexpr float kSecondSoundDelay = 0.6F, kShowDelay = 1.5F;
  SlotSound::Instance().PlaySound("th10004_wild_collection");
  After(*this, kSecondSoundDelay, [] { SlotSound::Instance().PlaySound("th10004_coin_collection"); });
  After(*this, kShowDelay, [this, bet = StateBet()] {
    if (bet == bet_) Show(bet);
  });
  co_await Fly(std::move(reels), {.what = coin_, .layer = node->Parent(), .to = node, .arrived = [this](std::size_t) {
                                    PunchScale(*body->node, {0.3F, 0.3F, 0}, 0.4F, 1);
                                  }});
}

Task<> Purse::Burst() {
  constexpr float kShakeTime = 0.5F;
  for (Element<Node>& lamp : lamps) lamp->SetActive(true);
  ShakePosition(*body->node, kShakeTime, {9, 6, 0});
  PunchScale(*body->node, {0.5F, 0.5F, 0}, kShakeTime, 3);
  co_await DelayManager::WaitTimeAsync(kShakeTime);
  level_ = 0;
  Show(StateBet());
}

}  // namespace Theme10004
