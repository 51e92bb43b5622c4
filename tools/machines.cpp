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
};
struct Machine {
  std::string name;
  int gameType, scene;
  std::size_t reels, rows, rowsBelow;
  std::vector<Symbol> symbols;
  int wild, scatter;
  std::vector<Wheel> wheels;  // the first is the base game's, the second the free game's
  std::vector<std::vector<int>> lines;
  std::vector<int> jackpots;  // multiples of the bet, the lowest first
  ordered_json freeSpins;     // by the number of scatters
  std::vector<std::pair<const char*, int>> times;
  std::vector<const char*> sounds;
};

// The row in each of five reels with three rows.
const std::vector<std::vector<int>> kThirtyLines = {
    {1, 1, 1, 1, 1}, {0, 0, 0, 0, 0}, {2, 2, 2, 2, 2}, {0, 1, 2, 1, 0}, {2, 1, 0, 1, 2}, {1, 0, 0, 0, 1},
    {1, 2, 2, 2, 1}, {0, 0, 1, 2, 2}, {2, 2, 1, 0, 0}, {1, 2, 1, 0, 1}, {1, 0, 1, 2, 1}, {0, 1, 1, 1, 0},
    {2, 1, 1, 1, 2}, {0, 1, 0, 1, 0}, {2, 1, 2, 1, 2}, {1, 1, 0, 1, 1}, {1, 1, 2, 1, 1}, {0, 0, 2, 0, 0},
    {2, 2, 0, 2, 2}, {0, 2, 2, 2, 0}, {2, 0, 0, 0, 2}, {1, 2, 0, 2, 1}, {1, 0, 2, 0, 1}, {0, 2, 0, 2, 0},
    {2, 0, 2, 0, 2}, {2, 0, 1, 0, 2}, {0, 2, 1, 2, 0}, {0, 0, 1, 0, 0}, {2, 2, 1, 2, 2}, {1, 0, 1, 0, 1}};

const Machine kMachines[] = {
    {.name = "theme10000",
     .gameType = 1000,
     .scene = 1000,
     .reels = 5,
     .rows = 3,
     .rowsBelow = 3,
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
     .scatter = 20,
     .wheels = {{1001, {{20, {2, 2, 2, 2, 2}}, {1001, {0, 4, 4, 4, 0}}}},
                {1011, {{20, {2, 2, 2, 2, 2}}, {1001, {0, 6, 6, 6, 0}}}},
                {1021, {{1001, {0, 4, 4, 4, 0}}}}},
     .lines = kThirtyLines,
     .jackpots = {10, 20, 50, 100, 1000},
     .freeSpins = {{"3", 8}, {"4", 12}, {"5", 20}},
     .times = {{"MG_ting_scatter", 1500}, {"MG_scatter_enter", 1500}},
     .sounds = {"th10000_basegame", "th10000_win", "th10000_win_end", "th10000_nice_win", "th10000_nice_win_end",
                "reel_stop"}},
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

ordered_json FirstGame(const Machine& machine) {
  ordered_json game;
  for (const auto& [key, wait] : machine.times) game["TimeConfig"].push_back({{"key", key}, {"waitTime", wait}});
  for (const char* key : machine.sounds)
    game["SoundConfig"].push_back({{"key", key}, {"soundRate", 1000}, {"soundType", 0}});
  std::vector<int> fillers;
  for (const Symbol& symbol : machine.symbols) fillers.push_back(symbol.id);
  for (const Wheel& wheel : machine.wheels) {
    for (std::size_t reel = 0; reel < machine.reels; ++reel) {
      ordered_json row = {{"playID", machine.gameType}, {"wheelID", wheel.id}, {"reelID", reel}};
      row["symbolList"] = Strip(machine, wheel, reel);
      game["FixReel"].push_back(row);
      row["symbolList"] = fillers;
      game["RandomReel"].push_back(row);
      game["UpDownConfig"].push_back({{"wheelID", wheel.id},
                                      {"reelId", reel},
                                      {"upAndDownWheel", fillers},
                                      {"weightList", std::vector(fillers.size(), 1)}});
    }
    for (std::size_t line = 0; line < machine.lines.size(); ++line)
      game["LineWinConfig"].push_back({{"playID", machine.gameType},
                                       {"wheelID", wheel.id},
                                       {"lineId", line + 1},
                                       {"lineInfo", machine.lines[line]}});
  }
  for (std::size_t type = 0; type < machine.jackpots.size(); ++type)
    game["JpMultipleConfig"].push_back({{"type", type}, {"multiple", machine.jackpots[type]}, {"serveId", type}});
  game["SymbolReplaceConfig"] = ordered_json::array();
  for (const Symbol& symbol : machine.symbols)
    for (auto pay = symbol.pays.rbegin(); pay != symbol.pays.rend(); ++pay)
      game["PayTableMultiple"].push_back({{"mul", std::to_string(*pay)}});
  return game;
}

ordered_json GatewaySide(const Machine& machine) {
  ordered_json rules = {{"config", "themes/" + machine.name + "/FirstGame"},
                        {"gameType", machine.gameType},
                        {"scene", machine.scene},
                        {"rows", machine.rows},
                        {"rowsBelow", machine.rowsBelow},
                        {"wheel", machine.wheels[0].id},
                        {"freeWheel", machine.wheels[1].id},
                        {"wild", machine.wild},
                        {"scatter", machine.scatter},
                        {"freeSpins", machine.freeSpins},
                        {"bets", {10000, 30000, 60000, 150000, 300000}},
                        {"defaultBet", 30000}};
  for (const Symbol& symbol : machine.symbols) rules["pays"][std::to_string(symbol.id)] = symbol.pays;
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
