// machines FOLDER   writes, below the project's FOLDER, what stands in for the machines' own content:
//
//   content/resources/themes/NAME/FirstGame.json   what the game reads: strips, lines, jackpots, times, sounds
//   gateway/machines/NAME.json                     what only the gateway knows: pays, bets, features
//
// Both come from one row of the table below. The files in the project are its output; change them here.

#include <nlohmann/json.hpp>
#include <random>

#include "base/json/json_text.h"
#include "engine/folders.h"

using nlohmann::ordered_json;

namespace {

struct Symbol {
  int id;
  int count;              // on each reel
  std::vector<int> pays;  // for 3, 4, 5 ... in a row, in stakes of one line
};
// A symbol that is not on all reels alike.
struct Extra {
  int id;
  std::vector<int> counts;  // on each reel
};
struct Wheel {
  int id;
  std::vector<Extra> extras;
  std::size_t rows = 0;  // 0: as many as the machine
};
struct Jackpot {
  int type;      // its counter in the game
  int multiple;  // of the bet
};
struct Sounds {
  int volume;  // in thousandths
  std::vector<std::string> names;
};
struct Machine {
  std::string name;
  int gameType, scene;
  std::size_t reels, rows;
  bool plainFillers = false;  // while its reels turn, only symbols that pay roll by
  std::vector<Symbol> symbols;
  int wild;
  std::vector<int> scatters;
  std::vector<Wheel> wheels;            // the first is the base game's, the second the free game's
  std::vector<std::vector<int>> lines;  // none: twenty, spread over the rows of each wheel
  std::vector<Jackpot> jackpots;        // the lowest first; the server counts them from 0
  ordered_json freeSpins;               // by the number of scatters
  std::vector<std::pair<const char*, int>> times;
  std::vector<Sounds> sounds;
  // What no other machine has, for the game and for the gateway.
  ordered_json ownConfig = ordered_json::object(), ownRules = ordered_json::object();
};

// The row in each of five reels with three rows.
const std::vector<std::vector<int>> kThirtyLines = {
    {1, 1, 1, 1, 1}, {0, 0, 0, 0, 0}, {2, 2, 2, 2, 2}, {0, 1, 2, 1, 0}, {2, 1, 0, 1, 2}, {1, 0, 0, 0, 1},
    {1, 2, 2, 2, 1}, {0, 0, 1, 2, 2}, {2, 2, 1, 0, 0}, {1, 2, 1, 0, 1}, {1, 0, 1, 2, 1}, {0, 1, 1, 1, 0},
    {2, 1, 1, 1, 2}, {0, 1, 0, 1, 0}, {2, 1, 2, 1, 2}, {1, 1, 0, 1, 1}, {1, 1, 2, 1, 1}, {0, 0, 2, 0, 0},
    {2, 2, 0, 2, 2}, {0, 2, 2, 2, 0}, {2, 0, 0, 0, 2}, {1, 2, 0, 2, 1}, {1, 0, 2, 0, 1}, {0, 2, 0, 2, 0},
    {2, 0, 2, 0, 2}, {2, 0, 1, 0, 2}, {0, 2, 1, 2, 0}, {0, 0, 1, 0, 0}, {2, 2, 1, 2, 2}, {1, 0, 1, 0, 1}};

// The coins on the base game's reels, the dear ones less often.
const std::vector<Extra> kCoins = {{2001, {1, 0, 1, 1, 0}}, {2002, {0, 1, 0, 0, 1}}, {2003, {1, 0, 0, 1, 0}},
                                   {2004, {0, 1, 0, 0, 1}}, {2005, {0, 0, 1, 0, 0}}, {2006, {1, 0, 0, 0, 0}},
                                   {2007, {0, 1, 0, 0, 0}}, {2008, {0, 0, 0, 1, 0}}, {2009, {0, 0, 1, 0, 0}},
                                   {2010, {0, 0, 0, 0, 1}}, {2011, {0, 1, 0, 0, 0}}, {2012, {0, 0, 0, 1, 0}}};

ordered_json MapNodes() {
  // The boxes on the way to a building hold one booster each. A building's piggies are worth so many average bets.
  constexpr int kBuildings[][2] = {{3, 2}, {7, 3}, {12, 4}, {18, 5}};
  ordered_json nodes;
  int step = 0;
  for (const auto& [building, coin] : kBuildings) {
    for (int booster = 1; ++step < building; ++booster)
      nodes.push_back({{"superNode", false}, {"coin", 0}, {"extraProps", {booster}}, {"step", step}});
    nodes.push_back({{"superNode", true}, {"coin", coin}, {"extraProps", {0}}, {"step", step}});
  }
  return nodes;
}

Machine PiggyMachine() {
  const auto with = [](std::vector<Extra> extras) {
    extras.insert(extras.begin(), {1001, {0, 3, 3, 3, 0}});
    return extras;
  };
  // The key on the first reel opens the jackpot on the last.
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
  const std::vector<Extra> building = {{2021, {2, 2, 2, 2, 2}}};
  return {.name = "theme10001",
          .gameType = 1001,
          .scene = 101,
          .reels = 5,
          .rows = 3,
          .symbols = {{1, 4, {50, 200, 1000}},
                      {2, 6, {30, 100, 500}},
                      {3, 8, {20, 60, 250}},
                      {4, 9, {10, 40, 150}},
                      {5, 10, {10, 26, 100}},
                      {6, 11, {6, 20, 80}},
                      {7, 12, {4, 10, 40}}},
          .wild = 1001,
          .scatters = {2021, 2022},
          .wheels = {{1001, with(base)},
                     {1011, with(free)},
                     {1002, with(base)},
                     {1021, with(building), 3},
                     {1022, with(building), 4},
                     {1023, with(building), 5},
                     {1024, with(building), 6}},
          .jackpots = {{0, 10}, {1, 50}, {2, 200}, {4, 1000}},
          .freeSpins = {{"3", 6}, {"4", 8}, {"5", 12}},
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
                       "th10001_jpSymbolSmart_stop",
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
                     {1000,
                      {"th10001_win1",
                       "th10001_win1end",
                       "th10001_win2",
                       "th10001_win2end",
                       "th10001_fg_bell",
                       "th10001_free_intro",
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
          .ownRules = {{"levels", {10000, 30000, 30000, 150000, 300000}},  // Mini, Minor, the meter, Major, Grand
                       {"jackpotBets", {10000, 30000, 150000, 300000}},
                       {"jackpotWheels", {1001, 1011}},
                       {"jackpotsApart", true}}};
}

const Machine kMachines[] = {
    PiggyMachine(),
    {.name = "theme10000",
     .gameType = 1000,
     .scene = 1000,
     .reels = 5,
     .rows = 3,
     .plainFillers = true,
     .symbols = {{1, 2, {50, 200, 1000}},
                 {2, 3, {40, 150, 750}},
                 {3, 3, {30, 100, 500}},
                 {4, 3, {25, 80, 300}},
                 {5, 4, {20, 60, 200}},
                 {6, 4, {15, 40, 150}},
                 {7, 4, {10, 30, 100}},
                 {8, 4, {10, 25, 80}},
                 {9, 4, {5, 20, 60}},
                 {10, 4, {5, 15, 50}},
                 {11, 4, {5, 15, 50}}},
     .wild = 1001,
     .scatters = {20},
     .wheels = {{1001, {{20, {2, 2, 2, 2, 2}}, {1001, {0, 4, 4, 4, 0}}}},
                {1011, {{20, {2, 2, 2, 2, 2}}, {1001, {0, 6, 6, 6, 0}}}},
                {1021, {{1001, {0, 4, 4, 4, 0}}}}},
     .lines = kThirtyLines,
     .jackpots = {{0, 10}, {1, 20}, {2, 50}, {3, 100}, {4, 1000}},
     .freeSpins = {{"3", 8}, {"4", 12}, {"5", 20}},
     .times = {{"MG_ting_scatter", 1500}, {"MG_scatter_enter", 1500}},
     .sounds = {{1000,
                 {"th10000_basegame", "th10000_win", "th10000_win_end", "th10000_nice_win", "th10000_nice_win_end",
                  "reel_stop"}}},
     .ownConfig = {{"SymbolReplaceConfig", ordered_json::array()}}},
};

// Well mixed, and with none of the extra symbols close to its like: a window shows at most one.
std::vector<int> Strip(const Machine& machine, const Wheel& wheel, std::size_t reel) {
  std::mt19937 chance(std::uint32_t(wheel.id * 10 + int(reel)));
  std::vector<int> strip;
  for (const Symbol& symbol : machine.symbols) strip.insert(strip.end(), std::size_t(symbol.count), symbol.id);
  for (std::size_t i = strip.size(); i > 1; --i) std::swap(strip[i - 1], strip[chance() % i]);
  for (const Extra& extra : wheel.extras) {
    const auto count = std::size_t(extra.counts[reel]);
    const std::size_t length = strip.size() + count, begin = chance() % length;
    for (std::size_t i = 0; i < count; ++i)
      strip.insert(strip.begin() + std::ptrdiff_t((begin + i * length / count) % (strip.size() + 1)), extra.id);
  }
  return strip;
}

// As many lines for any number of rows. Each next one takes the cells that those before it use least.
std::vector<std::vector<int>> SpreadLines(int rows) {
  constexpr std::size_t kLines = 20;
  constexpr int kShapes[][5] = {{0, 0, 0, 0, 0}, {0, 1, 2, 1, 0}, {0, 1, 1, 1, 0}, {0, 0, 1, 0, 0},
                                {0, 1, 0, 1, 0}, {0, 0, 1, 2, 2}, {0, 0, 0, 1, 2}, {0, 1, 1, 1, 2}};
  std::vector<std::vector<int>> rest, lines;
  for (const auto& shape : kShapes) {
    const int height = std::ranges::max(shape);
    for (int top = 0; top + height < rows; ++top)
      for (const bool flipped : {false, true}) {
        std::vector<int> line;
        for (const int row : shape) line.push_back(top + (flipped ? height - row : row));
        if (height > 0 || !flipped) rest.push_back(line);
      }
  }
  std::vector used(5, std::vector(std::size_t(rows), 0));
  const auto crowd = [&](const std::vector<int>& line) {
    int sum = 0;
    for (std::size_t reel = 0; reel < line.size(); ++reel) {
      const int others = used[reel][std::size_t(line[reel])];
      sum += others * others;
    }
    return sum;
  };
  while (lines.size() < kLines) {
    const auto next = std::ranges::min_element(rest, {}, crowd);
    for (std::size_t reel = 0; reel < next->size(); ++reel) ++used[reel][std::size_t((*next)[reel])];
    lines.push_back(*next);
    rest.erase(next);
  }
  return lines;
}

ordered_json FirstGame(const Machine& machine) {
  ordered_json game;
  for (const auto& [key, wait] : machine.times) game["TimeConfig"].push_back({{"key", key}, {"waitTime", wait}});
  for (const auto& [volume, names] : machine.sounds)
    for (const std::string& key : names)
      game["SoundConfig"].push_back({{"key", key}, {"soundRate", volume}, {"soundType", 0}});
  std::vector<int> fillers;
  for (const Symbol& symbol : machine.symbols) fillers.push_back(symbol.id);
  for (const Wheel& wheel : machine.wheels) {
    for (std::size_t reel = 0; reel < machine.reels; ++reel) {
      ordered_json row = {{"playID", machine.gameType}, {"wheelID", wheel.id}, {"reelID", reel}};
      row["symbolList"] = Strip(machine, wheel, reel);
      game["FixReel"].push_back(row);
      if (machine.plainFillers) row["symbolList"] = fillers;
      game["RandomReel"].push_back(row);
      if (machine.plainFillers)
        game["UpDownConfig"].push_back({{"wheelID", wheel.id},
                                        {"reelId", reel},
                                        {"upAndDownWheel", fillers},
                                        {"weightList", std::vector(fillers.size(), 1)}});
    }
    const auto lines = machine.lines.empty() ? SpreadLines(int(wheel.rows ? wheel.rows : machine.rows)) : machine.lines;
    for (std::size_t line = 0; line < lines.size(); ++line)
      game["LineWinConfig"].push_back(
          {{"playID", machine.gameType}, {"wheelID", wheel.id}, {"lineId", line + 1}, {"lineInfo", lines[line]}});
  }
  for (std::size_t id = 0; id < machine.jackpots.size(); ++id) {
    const auto& [type, multiple] = machine.jackpots[id];
    game["JpMultipleConfig"].push_back({{"type", type}, {"multiple", multiple}, {"serveId", id}});
  }
  for (const Symbol& symbol : machine.symbols)
    for (auto pay = symbol.pays.rbegin(); pay != symbol.pays.rend(); ++pay)
      game["PayTableMultiple"].push_back({{"mul", std::to_string(*pay)}});
  game.update(machine.ownConfig);
  return game;
}

ordered_json GatewaySide(const Machine& machine) {
  ordered_json rules = {{"config", "themes/" + machine.name + "/FirstGame"},
                        {"gameType", machine.gameType},
                        {"scene", machine.scene},
                        {"wheel", machine.wheels[0].id},
                        {"freeWheel", machine.wheels[1].id},
                        {"wild", machine.wild},
                        {"scatters", machine.scatters},
                        {"freeSpins", machine.freeSpins},
                        {"bets", {10000, 30000, 60000, 150000, 300000}},
                        {"defaultBet", 30000}};
  for (const Symbol& symbol : machine.symbols) rules["pays"][std::to_string(symbol.id)] = symbol.pays;
  rules.update(machine.ownRules);
  return rules;
}

}  // namespace

int main(int count, char** arguments) {
  if (count != 2) {
    std::fputs("machines FOLDER\n", stderr);
    return 2;
  }
  const std::string folder = arguments[1];
  for (const Machine& machine : kMachines) {
    const std::string content = folder + "/content/resources/themes/" + machine.name;
    std::filesystem::create_directories(content);
    std::filesystem::create_directories(folder + "/gateway/machines");
    if (!ReplaceFile(content + "/FirstGame.json", JsonInLines(FirstGame(machine))) ||
        !ReplaceFile(folder + "/gateway/machines/" + machine.name + ".json", JsonInLines(GatewaySide(machine))))
      return 1;
  }
}
