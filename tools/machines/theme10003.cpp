#include "machine.h"

namespace Theme10003 {

Machine Content() {
  const Extra police{2001, {2, 2, 2, 2, 2}}, safes{2011, {0, 4, 4, 4, 0}};
  const std::vector<Extra> base = {police, safes, {1001, {0, 2, 2, 2, 2}}};
  return {.name = "theme10003",
          .gameType = 1003,
          .scene = 1003,
          .reels = 5,
          .rows = 3,
          .plainFillers = true,
          .symbols = {{1, 4, {60, 250, 1200}},
                      {2, 5, {50, 200, 800}},
                      {3, 5, {40, 150, 600}},
                      {4, 6, {30, 100, 400}},
                      {5, 6, {18, 70, 240}},
                      {6, 7, {18, 66, 220}},
                      {7, 7, {18, 54, 200}},
                      {8, 8, {14, 42, 150}},
                      {9, 8, {12, 36, 130}}},
          .wilds = {1001},
          .scatters = {2001},
          // The base game has four sets of reels, of which it uses one. So the machine looks different at each visit.
          .wheels = {{1001, base}, {1011, {police, {1001, {0, 1, 2, 1, 1}}}}, {1002, base}, {1003, base}, {1004, base}},
          .lines = 20,
          .jackpots = {{0, 10}, {1, 25}, {2, 100}, {4, 1000}},
          .freeSpins = {{3, 9}, {4, 11}, {5, 15}},
          .times = {{"MG_ting_scatter", 1500},
                    {"MG_scatter_enter", 2000},
                    {"MG_bonus_enter", 2000},
                    {"MG_win_bonus", 3000},
                    {"MG_win_linetobigwin", 500},
                    {"BG_beiguang", 2500},
                    {"FG_start_show", 300},
                    {"FG_more_show", 3000},
                    {"PG_start_show", 300}},
          .sounds = {{600, {"th10003_base_bgm", "th10003_free_bgm", "th10003_pick_bgm"}},
                     {1000, {"reel_stop", "th10003_win1", "th10003_win1end", "th10003_win2", "th10003_win2end"}}},
          .ownConfig = {{"SymbolReplaceConfig", ordered_json::array()}},
          // `levels` are the lowest bets that open Mini, Minor, a meter, Major and Grand. This machine has no meter,
          // but the game expects a value for it.
          .ownRules = {{"levels", {10000, 30000, 30000, 60000, 150000}},
                       {"jackpotBets", {10000, 30000, 60000, 150000}},
                       {"jackpotWheels", ordered_json::array()}}};
}

}  // namespace Theme10003
