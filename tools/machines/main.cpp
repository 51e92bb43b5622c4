// machines FOLDER   writes the stand-in content of all machines. FOLDER is the project's folder.
//
//   content/resources/themes/NAME/FirstGame.json   for the game: reels, paylines, jackpots, times, sounds
//   gateway/machines/NAME/rules.json               only for the gateway: what symbols pay, bets, features
//
// Each machine's content is made from its file in tools/machines. To change it, change that file and not the output.

#include <random>

#include "base/json/json_text.h"
#include "engine/folders.h"
#include "machine.h"

std::vector<Machine> AllMachines();  // defined in a generated file, from the machines' files in this folder

namespace {

std::size_t ReelsOf(const Machine& machine, const Wheel& wheel) { return wheel.reels ? wheel.reels : machine.reels; }
std::size_t RowsOf(const Machine& machine, const Wheel& wheel, std::size_t reel) {
  return wheel.rows.empty() ? machine.rows : wheel.rows[std::min(reel, wheel.rows.size() - 1)];
}
std::size_t LinesOf(const Machine& machine, const Wheel& wheel) {
  return std::size_t(wheel.lines < 0 ? machine.lines : wheel.lines);
}

// Makes the strip of symbols for a reel, in random order. Extra symbols of one kind are far apart, so that at most one
// of them is visible at a time, or one stack of them.
std::vector<int> Strip(const Machine& machine, const Wheel& wheel, std::size_t reel, int cell = 0) {
  std::mt19937 chance(std::uint32_t(wheel.id * 10 + int(reel) + cell * 100'000));
  std::vector<int> strip;
  if (!wheel.hasOnlyExtras)
    for (const Symbol& symbol : machine.symbols) strip.insert(strip.end(), std::size_t(symbol.count), symbol.id);
  for (std::size_t i = strip.size(); i > 1; --i) std::swap(strip[i - 1], strip[chance() % i]);
  for (const Extra& extra : wheel.extras) {
    const std::size_t column = reel * extra.counts.size() / ReelsOf(machine, wheel);
    const auto count = std::size_t(extra.counts[column]), stack = std::size_t(extra.stack);
    const std::size_t length = strip.size() + count * stack, begin = chance() % length;
    for (std::size_t i = 0; i < count; ++i) {
      std::size_t at = (begin + i * length / count) % (strip.size() + 1);
      while (at > 0 && at < strip.size() && strip[at - 1] == strip[at]) ++at;  // doesn't insert the symbol into a stack
      strip.insert(strip.begin() + std::ptrdiff_t(at), stack, extra.id);
    }
  }
  std::ranges::rotate(strip, strip.begin() + wheel.offset);
  return strip;
}

// Makes the strip of symbols that are only shown while a reel turns. Each reel has its own order, so that reels side by
// side don't look the same.
std::vector<int> Mixed(const std::vector<int>& fillers, const Wheel& wheel, int reel) {
  constexpr int kCopies = 3;
  std::mt19937 chance(std::uint32_t(wheel.id * 100 + reel));
  std::vector<int> strip;
  for (int i = 0; i < kCopies; ++i) strip.insert(strip.end(), fillers.begin(), fillers.end());
  for (std::size_t i = strip.size(); i > 1; --i) std::swap(strip[i - 1], strip[chance() % i]);
  return strip;
}

// Throws if the server could send one of the `standIns`. The game would show another symbol instead.
void CheckStandIns(const Machine& machine, const Wheel& wheel) {
  for (std::size_t reel = 0; reel < ReelsOf(machine, wheel); ++reel)
    for (const int symbol : Strip(machine, wheel, reel))
      if (std::ranges::count(wheel.standIns, symbol) != 0)
        throw std::runtime_error(machine.name + ": the server sends " + std::to_string(symbol) + ", no stand-in");
}

void AddReels(ordered_json& game, const Machine& machine, const Wheel& wheel, const std::vector<int>& fillers) {
  std::vector<int> rolling = fillers;
  rolling.insert(rolling.end(), wheel.standIns.begin(), wheel.standIns.end());
  int number = 0;
  for (std::size_t reel = 0; reel < ReelsOf(machine, wheel); ++reel)
    for (std::size_t cell = 0; cell < (wheel.isCells ? RowsOf(machine, wheel, reel) : 1); ++cell, ++number) {
      ordered_json row = {{"playID", machine.gameType}, {"wheelID", wheel.id}, {"reelID", number}};
      row["symbolList"] = Strip(machine, wheel, reel, int(cell));
      game["FixReel"].push_back(row);
      if (machine.plainFillers) row["symbolList"] = Mixed(rolling, wheel, number);
      game["RandomReel"].push_back(row);
      if (machine.plainFillers)
        game["UpDownConfig"].push_back({{"wheelID", wheel.id},
                                        {"reelId", number},
                                        {"upAndDownWheel", fillers},
                                        {"weightList", std::vector(fillers.size(), 1)}});
    }
  for (const int id : wheel.standIns)
    game["SymbolReplaceConfig"].push_back({{"wheelID", wheel.id},
                                           {"symbolId", id},
                                           {"symbolList", fillers},
                                           {"weightList", std::vector(fillers.size(), 1)}});
}

// Returns how long things take at this machine, in milliseconds. Unless the machine says otherwise, the scatters that
// have won free games are shown for 1.5 seconds.
std::vector<std::pair<const char*, int>> TimesOf(const Machine& machine) {
  constexpr std::string_view kBringers = "MG_scatter_enter";
  constexpr int kShowTime = 1500;
  auto times = machine.times;
  if (std::ranges::none_of(times, [=](const auto& time) { return time.first == kBringers; }))
    times.emplace_back(kBringers.data(), kShowTime);
  return times;
}

void CheckJackpots(const Machine& machine) {
  std::set<int> multiples;
  for (const Jackpot& jackpot : machine.jackpots)
    if (!multiples.insert(jackpot.multiple).second)
      throw std::runtime_error(machine.name + ": two jackpots of " + std::to_string(jackpot.multiple) + " bets");
}

ordered_json FirstGame(const Machine& machine) {
  CheckJackpots(machine);
  ordered_json game;
  for (const auto& [key, wait] : TimesOf(machine)) game["TimeConfig"].push_back({{"key", key}, {"waitTime", wait}});
  for (const auto& [volume, names] : machine.sounds)
    for (const std::string& key : names)
      game["SoundConfig"].push_back({{"key", key}, {"soundRate", volume}, {"soundType", 0}});
  for (const Wheel& wheel : machine.wheels) {
    std::vector<int> fillers;
    if (wheel.hasOnlyExtras)
      for (const Extra& extra : wheel.extras) fillers.push_back(extra.id);
    else
      for (const Symbol& symbol : machine.symbols) fillers.push_back(symbol.id);
    CheckStandIns(machine, wheel);
    AddReels(game, machine, wheel, fillers);
    const std::size_t rows = RowsOf(machine, wheel, 0), open = wheel.openRows ? wheel.openRows : rows;
    auto lines = Lines(ReelsOf(machine, wheel), open, LinesOf(machine, wheel));
    for (std::vector<int>& line : lines)
      for (int& row : line) row += int(rows - open);
    for (std::size_t line = 0; line < lines.size(); ++line)
      game["LineWinConfig"].push_back(
          {{"playID", machine.gameType}, {"wheelID", wheel.id}, {"lineId", line + 1}, {"lineInfo", lines[line]}});
  }
  for (std::size_t id = 0; id < machine.jackpots.size(); ++id)
    game["JpMultipleConfig"].push_back(
        {{"type", machine.jackpots[id].type}, {"multiple", machine.jackpots[id].multiple}, {"serveId", id}});
  for (const Symbol& symbol : machine.symbols)
    for (auto pay = symbol.pays.rbegin(); pay != symbol.pays.rend(); ++pay)
      game["PayTableMultiple"].push_back({{"mul", std::to_string(*pay)}});
  game.update(machine.ownConfig);
  return game;
}

ordered_json GatewaySide(const Machine& machine) {
  constexpr int kDefaultBet = 30000;
  ordered_json rules = {{"config", "themes/" + machine.name + "/FirstGame"},
                        {"gameType", machine.gameType},
                        {"scene", machine.scene},
                        {"wheel", machine.wheels.front().id},
                        {"freeWheel", machine.wheels[std::min<std::size_t>(1, machine.wheels.size() - 1)].id},
                        {"wilds", machine.wilds},
                        {"scatters", machine.scatters},
                        {"freeSpins", ordered_json::object()},
                        {"bets", {10000, kDefaultBet, 60000, 150000, 300000}},
                        {"defaultBet", kDefaultBet},
                        {"baseBet", kDefaultBet / (machine.baseBets ? machine.baseBets : machine.lines)}};
  for (const auto& [scatters, spins] : machine.freeSpins) rules["freeSpins"][std::to_string(scatters)] = spins;
  for (const Symbol& symbol : machine.symbols) rules["pays"][std::to_string(symbol.id)] = symbol.pays;
  for (const Wheel& wheel : machine.wheels) {
    const std::string id = std::to_string(wheel.id);
    rules["rows"][id] = wheel.rows.empty() ? std::vector{machine.rows} : wheel.rows;
    for (std::size_t reel = 0; wheel.isCells && reel < ReelsOf(machine, wheel); ++reel)
      rules["strips"][id].push_back(Strip(machine, wheel, reel));
  }
  for (std::size_t id = 0; id < machine.jackpots.size(); ++id)
    if (machine.jackpots[id].isFixed) rules["fixedJackpots"].push_back(id);
  rules.update(machine.ownRules);
  return rules;
}

void Write(const Machine& machine, const std::string& folder) {
  const std::string content = folder + "/content/resources/themes/" + machine.name;
  std::filesystem::create_directories(content);
  const std::string gateway = folder + "/gateway/machines/" + machine.name;
  std::filesystem::create_directories(gateway);
  if (!ReplaceFile(content + "/FirstGame.json", JsonInLines(FirstGame(machine))) ||
      !ReplaceFile(gateway + "/rules.json", JsonInLines(GatewaySide(machine))))
    throw std::runtime_error(machine.name + ": cannot be written");
}

}  // namespace

// Chooses paylines one by one. Each new line goes through the cells that the lines before it have used least. If
// several lines are equally good, takes the one with the fewest bends.
std::vector<std::vector<int>> Lines(std::size_t reels, std::size_t rows, std::size_t count) {
  std::vector<std::vector<int>> rest = {{}};
  for (std::size_t reel = 0; reel < reels && count > 0; ++reel) {
    std::vector<std::vector<int>> longer;
    for (const std::vector<int>& line : rest)
      for (int row = 0; row < int(rows); ++row)
        if (line.empty() || std::abs(line.back() - row) <= 1) longer.push_back(line), longer.back().push_back(row);
    rest = std::move(longer);
  }
  if (count > rest.size()) throw std::runtime_error("there are only " + std::to_string(rest.size()) + " lines");
  std::vector used(reels, std::vector(rows, 0));
  const auto cost = [&](const std::vector<int>& line) {
    int crowd = 0, bends = 0;
    for (std::size_t reel = 0; reel < line.size(); ++reel) {
      const int others = used[reel][std::size_t(line[reel])];
      crowd += others * others;
      bends += reel > 0 && line[reel] != line[reel - 1];
    }
    return std::pair(crowd, bends);
  };
  std::vector<std::vector<int>> lines;
  while (lines.size() < count) {
    const auto next = std::ranges::min_element(rest, {}, cost);
    for (std::size_t reel = 0; reel < reels; ++reel) ++used[reel][std::size_t((*next)[reel])];
    lines.push_back(*next);
    rest.erase(next);
  }
  return lines;
}

int main(int count, char** arguments) try {
  if (count != 2) {
    std::fputs("machines FOLDER\n", stderr);
    return 2;
  }
  for (const Machine& machine : AllMachines()) Write(machine, arguments[1]);
} catch (const std::exception& error) {
  std::fprintf(stderr, "%s\n", error.what());
  return 1;
}
