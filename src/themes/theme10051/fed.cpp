#include "themes/theme10051/fed.h"

#include <numeric>

#include "api/bets.h"
#include "protocol/Theme1051.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "slot/machine/machine_view.h"
#include "slot/systems/turn.h"

using namespace FrogChoir;

namespace Theme10051 {

int Fed::LevelOf(Frog frog) const {
  const int values[] = {spins, std::accumulate(tenths.begin(), tenths.end(), 0), times, better};
  return FrogChoir::LevelOf(frog, values[frog]);
}

int Fed::Raise() const { return (std::ranges::max(tenths) - kFirstTenths) * 100 / kFirstTenths; }

Fed Fed::At(std::int64_t bet) {
  Fed fed{.bet = bet};
  const auto own =
      OwnMessage<Slot2::TZevezoDavuderThemeInfo>(GameApp::Interface().GetModel<ISlotGameModel>()->MainGame);
  for (const auto& record : own->collectInfo) {
    if (record->bet != bet) continue;
    fed.spins = record->spinTimes, fed.times = record->wildMulti, fed.better = record->wheelStatus;
    if (record->jackpotStatus.size() >= kRaisedJackpots)
      fed.tenths.assign(record->jackpotStatus.begin(), record->jackpotStatus.begin() + kRaisedJackpots);
    if (!record->wheelConfig.empty()) fed.wheel = record->wheelConfig;
  }
  return fed;
}
static std::int64_t ShownBet() { return GameApp::Interface().GetSystem<IBetSystem>()->GetCurBet(); }
bool Fed::IsShown() const { return bet == ShownBet(); }
Fed Fed::Now() { return At(ShownBet()); }

}  // namespace Theme10051
