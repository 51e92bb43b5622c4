#include "gateway/slot_machine.h"

#include <filesystem>
#include <nlohmann/json.hpp>

#include "engine/folders.h"
#include "engine/log.h"
#include "gateway/machines/machines.h"

using nlohmann::json;

namespace {

constexpr const char* kWishes[] = {"nothing", "win", "free game", "jackpot"};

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

std::unique_ptr<SlotMachine> SlotMachine::Load(const std::string& file) {
  auto machine = NewMachine(std::filesystem::path(file).parent_path().filename());
  machine->Read(file);
  return machine;
}

std::set<std::string> SlotMachine::FilesIn(const std::string& folder) {
  std::set<std::string> files;
  for (const auto& machine : std::filesystem::directory_iterator(folder))
    if (exists(machine.path() / "rules.json")) files.insert(machine.path() / "rules.json");
  return files;
}

void SlotMachine::Read(const std::string& file) try {
  const json rules = ReadJson(file);
  gameType = rules.at("gameType");
  scene = rules.at("scene");
  bets = rules.at("bets").get<std::vector<std::int64_t>>();
  levels = rules.value("levels", bets);
  defaultBet = rules.at("defaultBet");
  wheel = rules.at("wheel");
  freeWheel = rules.at("freeWheel");
  wild = rules.at("wild");
  scatters = rules.at("scatters").get<std::vector<std::int32_t>>();
  pays = ByNumber<std::vector<std::int32_t>>(rules.at("pays"));
  for (const auto& [count, spins] : ByNumber<std::int32_t>(rules.at("freeSpins")))
    freeSpins[std::size_t(count)] = spins;
  jackpotWheels = rules.value("jackpotWheels", std::vector{wheel});
  jackpotsApart = rules.value("jackpotsApart", false);

  const json config = ReadJson(Folders::Resources() + "/" + rules.at("config").get<std::string>() + ".json");
  for (const json& reel : config.at("FixReel")) strips[reel.at("wheelID")].push_back(reel.at("symbolList"));
  for (const json& line : config.at("LineWinConfig")) lines[line.at("wheelID")].push_back(line.at("lineInfo"));
  // The lowest is open to everybody, each next one from the next bet on.
  std::vector<std::int64_t> unlockBets = {0};
  unlockBets.insert(unlockBets.end(), bets.begin(), bets.end());
  unlockBets = rules.value("jackpotBets", unlockBets);
  for (const json& jackpot : config.at("JpMultipleConfig"))
    jackpots.push_back({.multiple = jackpot.at("multiple"),
                        .serveId = jackpot.at("serveId"),
                        .unlockBet = unlockBets.at(jackpots.size())});
  ReadOwn(config);
} catch (const std::exception& error) {
  throw std::runtime_error(file + ": " + error.what());
}

// ---- Results ----

SlotMachine::Result SlotMachine::Draw(const Plan& plan, Chance& chance) const {
  constexpr int kMost = 200'000;
  Result result = Stop(plan, chance);
  for (int i = 0; i < kMost && !Fits(result, plan); ++i) result = Stop(plan, chance);
  if (!Fits(result, plan)) LogError("gateway: the machine's reels don't bring what was wished for");
  return result;
}

bool SlotMachine::Fits(const Result& result, const Plan& plan) const {
  if (result.scatters < plan.leastScatters) return false;
  if (!plan.wish) return true;
  if (plan.Wishes("free game")) return result.freeSpins > 0;
  if (plan.Wishes("win"))
    return result.win >= std::max<std::int64_t>(plan.wish->Number(), 1) * plan.bet && result.freeSpins == 0;
  return result.win == 0 && result.freeSpins == 0;
}

bool SlotMachine::Knows(const Wish& wish) const {
  return std::ranges::count(kWishes, wish.what) != 0 || std::ranges::count(OwnWishes(), wish.what) != 0;
}

SlotMachine::Result SlotMachine::Stop(const Plan& plan, Chance& chance) const {
  constexpr std::size_t kRowsBelow = 3;  // the game fills up what it needs beyond them
  const auto& rowsOfLines = lines.at(plan.wheel);
  std::size_t rows = 0;
  for (const auto& line : rowsOfLines) rows = std::max(rows, std::ranges::max(line) + 1);
  Slot2::TWheelInfo window, above, below;
  for (const Strip& strip : strips.at(plan.wheel)) {
    const std::size_t stop = chance() % strip.size();
    const auto cut = [&](Slot2::TWheelInfo& into, std::size_t from, std::size_t count) {
      Slot2::TReelInfo reel;
      for (std::size_t i = 0; i < count; ++i) reel.symbols.push_back(strip[(stop + from + i) % strip.size()]);
      into.reels.push_back(std::move(reel));
    };
    cut(window, 0, rows);
    cut(above, strip.size() - 1, 1);
    cut(below, rows, kRowsBelow);
  }
  Result result{.window = std::move(window), .above = std::move(above), .below = std::move(below)};
  Judge(result, plan);
  return result;
}

void SlotMachine::Judge(Result& result, const Plan& plan) const {
  const auto& reels = result.window->reels;
  const auto& table = lines.at(plan.wheel);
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
    result.win += plan.bet * times / std::int64_t(table.size());
    result.lines.push_back(
        {.lineId = std::int32_t(line + 1), .symbol = symbol, .count = std::int32_t(count), .mult = times});
  }
  for (const auto& reel : reels)
    for (const std::int32_t symbol : scatters)
      result.scatters += std::size_t(std::ranges::count(reel->symbols, symbol));
  result.freeSpins = FreeSpins(result, plan.wheel);
}

std::int32_t SlotMachine::FreeSpins(const Result& result, std::int32_t) const {
  const auto spins = freeSpins.upper_bound(result.scatters);
  return spins == freeSpins.begin() ? 0 : std::prev(spins)->second;
}

void SlotMachine::PlanFreeSpin(const Slot2::Rsp_Spin&, Plan& plan) const { plan.wheel = freeWheel; }

std::int64_t SlotMachine::Worth(const Jackpot& jackpot, std::int64_t bet, std::int64_t seconds) {
  constexpr std::int64_t kSecondsPerTimes = 80, kFifth = 5;
  const std::int64_t cycle = jackpot.multiple * kSecondsPerTimes, base = bet * jackpot.multiple;
  return base + base / kFifth * (seconds % cycle) / cycle;
}
