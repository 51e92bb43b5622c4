#include "machine.h"

namespace Theme10010 {

Machine Content() {
  const std::vector<Extra> wilds = {{1001, {0, 2, 2, 2, 1}}, {1002, {0, 1, 1, 1, 0}}, {1003, {0, 0, 1, 1, 0}}};
  std::vector<Extra> base = wilds, free = wilds;
  for (const int coin : {2001, 2002, 2003}) base.push_back({coin, {1, 1, 1, 1, 1}});
  free.push_back({2000, {3, 3, 3, 3, 3}});
  const Extra buffaloes{2010, {3, 3, 3, 3, 3}}, bags{2011, {1, 1, 1, 1, 1}}, goldBags{2012, {0, 1, 0, 1, 0}};
  const auto with = [&](std::vector<Extra> more) {
    more.insert(more.begin(), free.begin(), free.end());
    return more;
  };
  return {
      .name = "theme10010",
      .gameType = 1010,
      .scene = 1010,
      .reels = 5,
      .rows = 4,
      .plainFillers = true,
      .symbols = {{1, 5, {10, 40, 100}},
                  {2, 5, {6, 20, 60}},
                  {3, 5, {6, 20, 60}},
                  {4, 6, {5, 15, 40}},
                  {5, 6, {5, 15, 40}},
                  {6, 7, {3, 8, 20}},
                  {7, 7, {3, 8, 20}},
                  {8, 8, {2, 6, 15}},
                  {9, 8, {2, 6, 15}},
                  {10, 8, {2, 5, 12}},
                  {11, 8, {2, 5, 12}}},
      .wilds = {1001, 1002, 1003},
      .wheels = {{1001, base},
                 {1011, with({buffaloes, bags, goldBags}), {6}},
                 {1012, with({bags, goldBags}), {6}},
                 {1013, with({buffaloes}), {6}},
                 {1014, free, {6}}},
      .lines = 0,
      .baseBets = 30,
      .jackpots = {{1, 50}, {2, 200}, {4, 1000}},
      .times = {{"MG_ting_scatter", 1000}},
      .sounds = {{600, {"th10010_base_bgm", "th10010_free_bgm"}},
                 {1000, {"reel_stop", "th10010_win", "th10010_win_end", "th10010_nice_win", "th10010_nicewin_end"}}},
      .ownConfig = {{"SymbolReplaceConfig", ordered_json::array()}, {"LineWinConfig", ordered_json::array()}},
      // `jackpotWheels` is empty, because jackpots are won from bags, not on the reels.
      .ownRules = {{"jackpotWheels", ordered_json::array()},
                   {"levels", {0, 30000, 150000}},
                   {"jackpotBets", {0, 30000, 150000}}}};
}

}  // namespace Theme10010
