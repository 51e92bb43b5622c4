#include "themes/theme10001/piggy.h"

#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "slot/board/slot_game.h"
#include "slot/config/local_cfg.h"
#include "slot/machine/machine_view.h"
#include "themes/theme10001/board_setups.h"
#include "themes/theme10001/cfg.h"

namespace Theme10001 {

namespace {

Ref<ISlotGameModel> Slot() { return GameApp::Interface().GetModel<ISlotGameModel>(); }

}  // namespace

// --- Configuration ---

void ThemeLocalCfg::Take(const FirstGame& config) {
  AbstractSlotLocalCfg::Take(config);
  for (const MapNodeInfo& node : config.MapNodeInfo)
    if (!NodeAt(node.step)) nodes_.push_back(node);
}

const MapNodeInfo* ThemeLocalCfg::NodeAt(int step) const {
  const auto found = std::ranges::find(nodes_, step, &MapNodeInfo::step);
  return found == nodes_.end() ? nullptr : &*found;
}

// --- Data of the last reply ---

msg::Sub<Slot2::TPiggyMapInfo> Map() { return OwnMessage<Slot2::TPiggyMapInfo>(Slot()->MapInfo); }
msg::Sub<Slot2::TPiggyFreeGame> FreeGame() { return OwnMessage<Slot2::TPiggyFreeGame>(Slot()->FreeGame); }

// After the free games of the last step, the piggy is back at the start, which is step 0.
int Stage() {
  const int stage = Map()->stage;
  return stage != kMapSteps || (Slot()->HasFreeGame && FreeGame()->mapFg) ? stage : 0;
}

std::array<bool, kBoosters> BoostersOf(const Slot2::TPiggyMapInfo& map) {
  return {map.extraSpins > 0, map.piggyWinMulti > 0, map.isOneRow, map.isTwoRow, map.piggyMapBooster > 0};
}

// Returns the board for the free games at this step of the map. A step without free games uses the board of the nearest
// step that has some.
SpinBoardType BoardOfBuilding(int stage, bool isOneRow, bool isTwoRow) {
  using enum SpinBoardType;
  constexpr std::pair<int, SpinBoardType> kClosed[] = {
      {3, FreeSpin_map_35}, {7, FreeSpin_map_45_35}, {12, FreeSpin_map_65_35}, {18, FreeSpin_map_65_35}};
  const auto distance = [stage](const auto& row) { return std::abs(row.first - stage); };
  const SpinBoardType board = std::ranges::min_element(kClosed, {}, distance)->second;
  const int closed = BoardOf(board).closedRows;
  return SpinBoardType(int(board) + (closed > 0 && isOneRow ? 1 : 0) + (closed > 1 && isTwoRow ? 2 : 0));
}

AnticipationPlan MarksOf(const std::vector<std::vector<int>>& reels, float seconds, bool isFree) {
  constexpr std::ptrdiff_t kNeededCoins = 3, kManyCoins = 6;
  const std::vector<int> none(reels.size(), -1);
  AnticipationPlan plan{
      .delay = {}, .light = none, .sound = none, .rules = {{.counts = IsCoin}, {.counts = IsJackpotSymbol}}};
  const auto keys = reels.empty() ? 0 : std::ranges::count(reels.front(), kJackpotKey);
  const bool mayCoinsPromise = !isFree && keys == 0;
  std::ptrdiff_t coins = 0, coinsAndPiggies = 0, waits = 0;
  for (std::size_t i = 0; i < reels.size(); ++i) {
    const auto count = [&reel = reels[i]](auto test) { return std::ranges::count_if(reel, test); };
    const bool isLast = i + 1 == reels.size();
    if (mayCoinsPromise && coins >= kNeededCoins) plan.light[i] = kCoins;
    if (mayCoinsPromise && coinsAndPiggies >= kNeededCoins) ++waits;
    if (isLast && keys > 0) plan.light[i] = kJackpot, waits += keys;
    plan.delay.push_back(seconds * float(waits));

    const auto here = count(IsCoin);
    coinsAndPiggies += here + count(IsPiggy);
    // Counts coins for the landing sounds. After the third coin, a reel with several coins only counts as one.
    if (here > 0) coins = std::max(coins + 1, std::min(coins + here, kNeededCoins));
    if (here > 0 && (i < kNeededCoins || coins >= (isLast ? kManyCoins : kNeededCoins)))
      plan.sound[i] = kCoins;
    else if (isLast && keys > 0 && count(IsJackpotSymbol) > 0)
      plan.sound[i] = kJackpot;
  }
  return plan;
}

}  // namespace Theme10001
