#include "gateway/slot_machine.h"

#include <nlohmann/json.hpp>

#include "engine/folders.h"

using nlohmann::json;

namespace {

json ReadJson(const std::string& file) {
  const auto text = ReadFile(file);
  if (!text) throw std::runtime_error(file + ": cannot be read");
  return json::parse(*text);
}

template <class T>
std::map<std::int32_t, T> ByNumber(const json& object) {
  std::map<std::int32_t, T> map;
  for (const auto& [key, value] : object.items()) map[std::stoi(key)] = value.get<T>();
  return map;
}

}  // namespace

SlotMachine::SlotMachine(const std::string& file) try {
  const json rules = ReadJson(file);
  gameType = rules.at("gameType");
  scene = rules.at("scene");
  bets = rules.at("bets").get<std::vector<std::int64_t>>();
  defaultBet = rules.at("defaultBet");
  rows = rules.at("rows");
  rowsBelow = rules.at("rowsBelow");
  wheel = rules.at("wheel");
  freeWheel = rules.at("freeWheel");
  wild = rules.at("wild");
  scatters = rules.at("scatters").get<std::vector<std::int32_t>>();
  pays = ByNumber<std::vector<std::int32_t>>(rules.at("pays"));
  for (const auto& [scatters, spins] : ByNumber<std::int32_t>(rules.at("freeSpins")))
    freeSpins[std::size_t(scatters)] = spins;

  const json config = ReadJson(Folders::Resources() + "/" + rules.at("config").get<std::string>() + ".json");
  for (const json& reel : config.at("FixReel")) strips[reel.at("wheelID")].push_back(reel.at("symbolList"));
  for (const json& line : config.at("LineWinConfig")) lines[line.at("wheelID")].push_back(line.at("lineInfo"));
  for (const json& jackpot : config.at("JpMultipleConfig")) {
    // The lowest is open to everybody, each next one from the next bet on.
    const std::size_t above = jackpots.size();
    jackpots.push_back({.multiple = jackpot.at("multiple"),
                        .serveId = jackpot.at("serveId"),
                        .unlockBet = above == 0 ? 0 : bets.at(std::min(above, bets.size()) - 1)});
  }
} catch (const std::exception& error) {
  throw std::runtime_error(file + ": " + error.what());
}

SlotMachine::Result SlotMachine::Draw(std::int32_t wheelId, std::int64_t bet, Chance& chance) const {
  Slot2::TWheelInfo window, above, below;
  for (const Strip& strip : strips.at(wheelId)) {
    const std::size_t stop = chance() % strip.size();
    const auto cut = [&](Slot2::TWheelInfo& into, std::size_t from, std::size_t count) {
      Slot2::TReelInfo reel;
      for (std::size_t i = 0; i < count; ++i) reel.symbols.push_back(strip[(stop + from + i) % strip.size()]);
      into.reels.push_back(std::move(reel));
    };
    cut(above, strip.size() - 1, 1);
    cut(window, 0, rows);
    cut(below, rows, rowsBelow);
  }
  Result result{.window = std::move(window), .above = std::move(above), .below = std::move(below)};
  Judge(result, wheelId, bet);
  return result;
}

void SlotMachine::Judge(Result& result, std::int32_t wheelId, std::int64_t bet) const {
  const auto& reels = result.window->reels;
  const auto& table = lines.at(wheelId);
  for (std::size_t line = 0; line < table.size(); ++line) {
    // Wilds stand for the first other symbol.
    std::int32_t symbol = wild;
    std::size_t count = 0;
    for (; count < reels.size(); ++count) {
      const std::int32_t next = reels[count]->symbols[table[line][count]];
      if (symbol == wild) symbol = next;
      if (next != symbol && next != wild) break;
    }
    constexpr std::size_t kFewest = 3;
    const auto pay = pays.find(symbol);
    if (count < kFewest || pay == pays.end()) continue;
    const std::int32_t times = pay->second.at(std::min(count - kFewest, pay->second.size() - 1));
    result.win += bet * times / std::int64_t(table.size());
    result.lines.push_back(
        {.lineId = std::int32_t(line + 1), .symbol = symbol, .count = std::int32_t(count), .mult = times});
  }
  std::size_t shown = 0;
  for (const auto& reel : reels)
    for (const std::int32_t symbol : scatters) shown += std::size_t(std::ranges::count(reel->symbols, symbol));
  const auto spins = freeSpins.upper_bound(shown);
  if (spins != freeSpins.begin()) result.freeSpins = std::prev(spins)->second;
}

std::int64_t SlotMachine::Worth(const Jackpot& jackpot, std::int64_t bet, std::int64_t seconds) {
  constexpr std::int64_t kSecondsPerTimes = 80, kFifth = 5;
  const std::int64_t cycle = jackpot.multiple * kSecondsPerTimes, base = bet * jackpot.multiple;
  return base + base / kFifth * (seconds % cycle) / cycle;
}
