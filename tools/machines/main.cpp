// machines FOLDER   writes, below the project's FOLDER, what stands in for the machines' own content:
//
//   content/resources/themes/NAME/FirstGame.json   what the game reads: strips, lines, jackpots, times, sounds
//   gateway/machines/NAME/rules.json               what only the gateway knows: pays, bets, features
//
// Both come from the machine's own file beside this one. The files in the project are its output; change them here.

#include <random>

#include "base/json/json_text.h"
#include "engine/folders.h"
#include "machine.h"

std::vector<Machine> AllMachines();  // made from the folder

// The row in each of five reels with three rows.
const std::vector<std::vector<int>> kThirtyLines = {
    {1, 1, 1, 1, 1}, {0, 0, 0, 0, 0}, {2, 2, 2, 2, 2}, {0, 1, 2, 1, 0}, {2, 1, 0, 1, 2}, {1, 0, 0, 0, 1},
    {1, 2, 2, 2, 1}, {0, 0, 1, 2, 2}, {2, 2, 1, 0, 0}, {1, 2, 1, 0, 1}, {1, 0, 1, 2, 1}, {0, 1, 1, 1, 0},
    {2, 1, 1, 1, 2}, {0, 1, 0, 1, 0}, {2, 1, 2, 1, 2}, {1, 1, 0, 1, 1}, {1, 1, 2, 1, 1}, {0, 0, 2, 0, 0},
    {2, 2, 0, 2, 2}, {0, 2, 2, 2, 0}, {2, 0, 0, 0, 2}, {1, 2, 0, 2, 1}, {1, 0, 2, 0, 1}, {0, 2, 0, 2, 0},
    {2, 0, 2, 0, 2}, {2, 0, 1, 0, 2}, {0, 2, 1, 2, 0}, {0, 0, 1, 0, 0}, {2, 2, 1, 2, 2}, {1, 0, 1, 0, 1}};

namespace {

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
  for (const Machine& machine : AllMachines()) {
    const std::string content = folder + "/content/resources/themes/" + machine.name;
    std::filesystem::create_directories(content);
    const std::string gateway = folder + "/gateway/machines/" + machine.name;
    std::filesystem::create_directories(gateway);
    if (!ReplaceFile(content + "/FirstGame.json", JsonInLines(FirstGame(machine))) ||
        !ReplaceFile(gateway + "/rules.json", JsonInLines(GatewaySide(machine))))
      return 1;
  }
}
