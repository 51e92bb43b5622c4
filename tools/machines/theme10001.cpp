#include "machine.h"

namespace Theme10001 {

namespace {

// The coins on the reels of the base game. The gateway adds coins with higher values.
const std::vector<Extra> kCoins = {{2001, {2, 2, 1, 2, 2}}, {2002, {1, 1, 1, 1, 1}}, {2003, {0, 1, 1, 1, 0}}};

ordered_json MapNodes() {
  // Steps of the map. The numbers are a building's step, and the value of its piggies in bets (`coin`). All steps
  // between buildings have a box with a booster.
  constexpr int kBuildings[][2] = {{3, 1}, {7, 2}, {12, 3}, {18, 4}};
  ordered_json nodes;
  int step = 0;
  for (const auto& [building, coin] : kBuildings) {
    for (int booster = 1; ++step < building; ++booster)
      nodes.push_back({{"superNode", false}, {"coin", 0}, {"extraProps", {booster}}, {"step", step}});
    nodes.push_back({{"superNode", true}, {"coin", coin}, {"extraProps", {0}}, {"step", step}});
  }
  return nodes;
}

}  // namespace

Machine Content() {
  const auto with = [](std::vector<Extra> extras) {
    extras.insert(extras.begin(), {1001, {0, 3, 3, 3, 0}});
    return extras;
  };
  // Symbol 10 is a key on the first reel. It opens the jackpot on the last reel, which is one of the symbols 11 to 14.
  const std::vector<Extra> jackpots = {{10, {1, 0, 0, 0, 0}},
                                       {11, {0, 0, 0, 0, 1}},
                                       {12, {0, 0, 0, 0, 1}},
                                       {13, {0, 0, 0, 0, 1}},
                                       {14, {0, 0, 0, 0, 1}}};
  std::vector<Extra> base = {{2021, {3, 0, 3, 0, 3}}, {2022, {0, 3, 0, 3, 0}}};
  std::vector<Extra> free = {{2021, {3, 2, 3, 2, 3}}, {2022, {0, 1, 0, 1, 0}}};
  base.insert(base.end(), jackpots.begin(), jackpots.end());
  base.insert(base.end(), kCoins.begin(), kCoins.end());
  free.insert(free.end(), jackpots.begin(), jackpots.end());
  const std::vector<Extra> building = {{2021, {1, 1, 1, 1, 1}}};
  return {.name = "theme10001",
          .gameType = 1001,
          .scene = 101,
          .reels = 5,
          .rows = 3,
          .symbols = {{1, 4, {50, 200, 1000}},
                      {2, 6, {40, 140, 500}},
                      {3, 8, {28, 80, 280}},
                      {4, 9, {17, 55, 200}},
                      {5, 10, {12, 38, 120}},
                      {6, 11, {10, 27, 90}},
                      {7, 12, {9, 25, 70}}},
          .wilds = {1001},
          .scatters = {2021, 2022},
          .wheels = {{1001, with(base)},
                     {1011, with(free)},
                     {1002, with(base)},
                     {1021, with(building), {3}},
                     {1022, with(building), {4}},
                     {1023, with(building), {5}},
                     {1024, with(building), {6}}},
          .jackpots = {{0, 10}, {1, 50}, {2, 200}, {4, 1000}},
          .freeSpins = {{3, 6}, {4, 8}, {5, 12}},
          .times = {{"MG_ting_scatter", 1500},     {"FG_pig_text", 500},     {"FG_pig_wait", 800},
                    {"SFG_end_showmap", 500},      {"FG_start_effect", 800}, {"FG_start_close", 800},
                    {"SFG_start_effect", 800},     {"SFG_start_close", 800}, {"SFG_end_close", 800},
                    {"MG_win_linetobigwin", 1000}, {"MG_jp_award", 2000},    {"FG_start_show", 1500},
                    {"FG_start_change", 500},      {"FG_win_lin0", 300},     {"FG_win_lin1", 1500},
                    {"FG_win_lin2", 2500},         {"FG_winbig_show", 300},  {"FG_endlin0_show", 800},
                    {"FG_endlin1_show", 2000},     {"FG_win_endtowin", 500}, {"SBG_start_show", 1000},
                    {"SFG_start_show", 1500},      {"SFG_winbig_show", 300}, {"SFG_endlin0_show", 800},
                    {"SFG_endlin1_show", 2000},    {"SFG_win_endtowin", 500}},
          .sounds = {{600, {"th10001_base_bgm", "th10001_free_bgm", "th10001_map_bgm"}},
                     {700,
                      {"reel_stop",
                       "th10001_coin_fly",
                       "th10001_coin_collect",
                       "th10001_symbol_coin",
                       "th10001_coinsmart_stop",
                       "th10001_piggysmart_stop",
                       "th10001_jpsymbolsmart_stop",
                       "th10001_symbol_jackpot",
                       "th10001_click_btn",
                       "th10001_tip_show",
                       "th10001_tip_out",
                       "th10001_collect_lock",
                       "th10001_collect_unlock",
                       "th10001_jp_lock",
                       "th10001_jp_unlock",
                       "th10001_map_open",
                       "th10001_map_close",
                       "th10001_piggy_move",
                       "th10001_popup_out",
                       "th10001_transition",
                       "th10001_wheel_in",
                       "th10001_wheel_out",
                       "th10001_wheel_click_spinbtn",
                       "th10001_wheel_spin",
                       "th10001_anticipation"}},
                     {1000, {"th10001_win1", "th10001_win1end", "th10001_win2", "th10001_win2end", "th10001_fg_bell"}},
                     {500,
                      {"th10001_free_intro",
                       "th10001_free_piggy_value",
                       "th10001_free_dialog_collect_show",
                       "th10001_building",
                       "th10001_box_open",
                       "th10001_map_start",
                       "th10001_map_collect",
                       "th10001_supergame_unlock",
                       "th10001_jp_dialog",
                       "th10001_wheel_end",
                       "th10001_wheel_celebration",
                       "th10001_wheel_popup_trigger",
                       "th10001_wheel_popup_collect",
                       "th10001_Congratulations",
                       "th10001_Extra free game",
                       "th10001_Free games awarded",
                       "th10001_Grand jackpot",
                       "th10001_Keep going",
                       "th10001_Major jackpot",
                       "th10001_Mini jackpot",
                       "th10001_Minor jackpot",
                       "th10001_Wheel bonus"}}},
          .ownConfig = {{"MapNodeInfo", MapNodes()}},
          // `levels` are the lowest bets that open Mini, Minor, the meter, Major and Grand.
          .ownRules = {{"levels", {10000, 30000, 30000, 150000, 300000}},
                       {"jackpotBets", {10000, 30000, 150000, 300000}},
                       {"jackpotWheels", {1001, 1011}},
                       {"jackpotsApart", true}}};
}

}  // namespace Theme10001
