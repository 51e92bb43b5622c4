#include "machine.h"

namespace Theme10004 {

namespace {

// The steps of the map. Buildings have free games with special wilds: 1: at random cells, 3: on the middle reel, where
// they multiply wins, 4: wilds that stay. All other steps have a small slot machine.
ordered_json MapNodes() {
  constexpr int kSteps = 33;
  const std::map<int, int> buildings = {{3, 1}, {7, 4}, {12, 3}, {18, 1}, {25, 4}, {33, 3}};
  ordered_json nodes;
  for (int step = 1; step <= kSteps; ++step) {
    const auto found = buildings.find(step);
    const int type = found == buildings.end() ? 1 : found->second;
    nodes.push_back({{"step", step}, {"type", type}, {"minMult", type == 3 ? 2 : 0}, {"maxMult", type == 3 ? 8 : 0}});
  }
  return nodes;
}

// Returns what the special symbols are worth: for a coin, the number of tenths of the bet that it pays; for a wild on
// the middle reel, the factor by which it multiplies wins.
ordered_json Multiples() {
  ordered_json rows;
  int id = 2000;
  for (const int tenths : {5, 10, 15, 20, 30, 50, 100})
    rows.push_back({{"ID", ++id}, {"multiple", tenths}, {"Name", "coin"}});
  for (int times = 2; times <= 8; ++times)
    rows.push_back({{"ID", 1000 + times}, {"multiple", times}, {"Name", "wild"}});
  return rows;
}

}  // namespace

Machine Content() {
  const std::vector<Extra> coins = {{2001, {0, 2, 2, 2, 2}}, {2002, {0, 2, 1, 2, 1}}, {2003, {0, 1, 1, 1, 1}},
                                    {2004, {0, 1, 1, 0, 1}}, {2005, {0, 0, 1, 1, 0}}, {2006, {0, 0, 0, 1, 0}},
                                    {2007, {0, 0, 0, 0, 1}}};
  const auto with = [&](std::vector<Extra> extras, bool hasCoins) {
    if (hasCoins) extras.insert(extras.end(), coins.begin(), coins.end());
    return extras;
  };
  const Extra princess{12, {1, 0, 0, 0, 0}, 3}, lamps{11, {6, 0, 6, 0, 6}};
  return {
      .name = "theme10004",
      .gameType = 1004,
      .scene = 1004,
      .reels = 5,
      .rows = 3,
      .plainFillers = true,
      .symbols = {{1, 4, {7, 28, 110}},
                  {2, 5, {6, 20, 80}},
                  {3, 6, {4, 14, 54}},
                  {4, 7, {3, 11, 42}},
                  {5, 8, {2, 6, 20}},
                  {6, 8, {1, 5, 17}},
                  {7, 9, {1, 5, 17}},
                  {8, 9, {1, 4, 14}},
                  {9, 10, {1, 4, 12}}},
      .wilds = {1001, 1002, 1003, 1004, 1005, 1006, 1007, 1008},
      .scatters = {11},
      .wheels = {{1001, with({{1001, {0, 1, 1, 1, 1}, 3}, lamps, princess}, true)},
                 {1011, with({{1001, {0, 1, 1, 1, 1}, 3}, lamps}, false)},
                 {1021, with({{1001, {0, 1, 1, 1, 1}, 3}, lamps, {12, {4, 0, 0, 0, 0}, 3}}, true)},
                 {.id = 1031, .reels = 15, .lines = 0},
                 {.id = 1041,
                  .extras = {{21, {1}}, {22, {2}}, {23, {2}}, {24, {3}}, {25, {3}}, {1010, {1}}},
                  .reels = 3,
                  .lines = 1,
                  .hasOnlyExtras = true},
                 {.id = 1051, .extras = with({{7, {3}}, {8, {3}}, {9, {3}}}, true), .lines = 0, .hasOnlyExtras = true}},
      .lines = 25,
      .baseBets = 3,
      .jackpots = {{1, 20}, {2, 100}, {4, 1000}},
      .freeSpins = {{3, 4}},
      .times = {{"MG_ting_scatter", 900},    {"MG_ting_wheel_scatter", 1700},
                {"MG_win_bonus", 3200},      {"MG_win_linetobigwin", 500},
                {"MG_scatter_enter", 2500},  {"MG_respin", 0},
                {"FG_Character_Play", 300},  {"FG_Character_WILD", 700},
                {"FG_Add_WILD", 1000},       {"FG_NO_WILD", 500},
                {"FG_winbig_show", 300},     {"FG_win_lin0", 300},
                {"FG_win_lin1", 1500},       {"FG_endlin0_show", 800},
                {"FG_endlin1_show", 2000},   {"SFG_start_effect", 1000},
                {"SFG_AddWild", 500},        {"SFG_OneWild", 250},
                {"SFG_DelayStop", 300},      {"SFG_PlayFixWild", 400},
                {"SFG_RegularWild", 1200},   {"respin_wait", 500},
                {"wheel_trigger_end", 2500}, {"wheel_in_closeDialog", 350},
                {"wheel_in_change", 1000},   {"wheel_in_close", 800},
                {"wheel_out_change", 1000},  {"wheel_out_close", 800},
                {"Map_Transition", 1000},    {"Map_Slot_SpinStar", 500},
                {"Map_Slot_SpinTime", 1000}, {"Map_Slot_Delay", 1600},
                {"Map_Slot_Win", 1600}},
      .sounds = {{600, {"th10004_base_bgm", "th10004_free_bgm", "th10004_bonusegame_bgm", "th10004_wheelbonus_bgm"}},
                 {1000, {"reel_stop", "th10004_win", "th10004_win_end", "th10004_nice_win"}}},
      .ownConfig = {{"SymbolReplaceConfig", ordered_json::array()},
                    {"MapNodeInfo", MapNodes()},
                    {"SymbolMultipleConfig", Multiples()}},
      // `levels` are the lowest bets that open Minor, Major, the map's meter and Grand.
      .ownRules = {{"levels", {10000, 60000, 30000, 300000}},
                   {"jackpotBets", {10000, 60000, 300000}},
                   {"jackpotWheels", ordered_json::array()}}};
}

}  // namespace Theme10004
