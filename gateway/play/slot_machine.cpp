#include "gateway/play/slot_machine.h"

#include <filesystem>
#include <nlohmann/json.hpp>

#include "engine/folders.h"
#include "engine/log.h"
#include "gateway/machines/machines.h"
#include "gateway/play/boards.h"
#include "gateway/play/rng.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"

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
  isPrize = rules.value("isPrize", false);
  bets = rules.at("bets").get<std::vector<std::int64_t>>();
  levels = rules.value("levels", bets);
  defaultBet = rules.at("defaultBet");
  wheel = rules.at("wheel");
  freeWheel = rules.at("freeWheel");
  wilds = rules.at("wilds").get<std::vector<std::int32_t>>();
  scatters = rules.at("scatters").get<std::vector<std::int32_t>>();
  pays = ByNumber<std::vector<std::int32_t>>(rules.at("pays"));
  for (const auto& [count, spins] : ByNumber<std::int32_t>(rules.at("freeSpins")))
    freeSpins[std::size_t(count)] = spins;
  jackpotWheels = rules.value("jackpotWheels", std::vector{wheel});
  jackpotsApart = rules.value("jackpotsApart", false);

  const json config = ReadJson(Folders::Resources() + "/" + rules.at("config").get<std::string>() + ".json");
  ReadReels(rules, config);
  baseBet = rules.at("baseBet");
  ReadJackpots(rules, config);
  ReadOwn(config);
} catch (const std::exception& error) {
  throw std::runtime_error(file + ": " + error.what());
}

void SlotMachine::ReadReels(const json& rules, const json& config) {
  for (const json& reel : config.at("FixReel")) strips[reel.at("wheelID")].push_back(reel.at("symbolList"));
  // Strips for machines on which each cell is a reel of its own. The game's configuration doesn't have these strips.
  for (auto& [id, own] : ByNumber<std::vector<Strip>>(rules.value("strips", json::object()))) strips[id] = own;
  for (const json& row : config.value("LineWinConfig", json::array())) {
    const std::vector<int> cells = row.at("lineInfo"), reels = row.value("linePos", std::vector<int>());
    Line line;
    for (int i = 0; i < int(cells.size()); ++i)
      line.push_back({std::size_t(i) < reels.size() ? reels[std::size_t(i)] : i, cells[std::size_t(i)]});
    lines[row.at("wheelID")].push_back(std::move(line));
  }
  rows = ByNumber<std::vector<std::size_t>>(rules.at("rows"));
}

void SlotMachine::ReadJackpots(const json& rules, const json& config) {
  // the lowest bets that open the jackpots; jackpots without an entry are always open
  const std::vector<std::int64_t> unlockBets = rules.value("jackpotBets", levels);
  const std::vector<std::int32_t> fixed = rules.value("fixedJackpots", std::vector<std::int32_t>());
  for (const json& jackpot : config.value("JpMultipleConfig", json::array())) {
    const std::int32_t id = jackpot.at("serveId");
    jackpots.push_back({.multiple = jackpot.at("multiple"),
                        .serveId = id,
                        .unlockBet = jackpots.size() < unlockBets.size() ? unlockBets[jackpots.size()] : 0,
                        .isFixed = std::ranges::count(fixed, id) != 0});
  }
}

// ---- Results ----

SlotMachine::Result SlotMachine::Draw(const Plan& plan, Rng& rng) const {
  constexpr int kMost = 200'000;
  Result result = Stop(plan, rng);
  for (int i = 0; i < kMost && !Fits(result, plan); ++i) result = Stop(plan, rng);
  if (!Fits(result, plan))
    LogError("gateway: on wheel " + std::to_string(plan.wheel) + " of machine " + std::to_string(gameType) +
             " no result of so many is what was wished for" + (plan.wish ? ": " + plan.wish->what : ""));
  return result;
}

bool SlotMachine::Fits(const Result& result, const Plan& plan) const {
  if (result.scatters < plan.leastScatters) return false;
  if (!plan.wish) return true;
  if (plan.Wishes("free game")) return result.freeSpins > 0;
  if (plan.Wishes("win")) {
    const std::int64_t least = std::max<std::int64_t>(plan.wish->Number(), 1), most = plan.wish->Number(1);
    return result.win >= least * plan.bet && (most == 0 || result.win <= most * plan.bet) && result.freeSpins == 0;
  }
  // A spin that should win nothing must not nearly win free games either: more than one scatter must be missing.
  const bool raisesHopes = result.scatters > 0 && freeSpins.contains(result.scatters + 1);
  return result.win == 0 && result.freeSpins == 0 && !raisesHopes;
}

bool SlotMachine::Plan::Wishes(const char* what) const { return wish && wish->what == what; }
bool SlotMachine::Knows(const Wish& wish) const {
  return std::ranges::count(kWishes, wish.what) != 0 || std::ranges::count(OwnWishes(), wish.what) != 0;
}

SlotMachine::Result SlotMachine::Stop(const Plan& plan, Rng& rng) const {
  // For each reel, the reply also contains this number of hidden symbols below the visible rows.
  constexpr std::size_t kRowsBelow = 3;
  const std::vector<std::size_t>& shown = rows.at(plan.Lines());
  Slot2::TWheelInfo window, above, below;
  for (const Strip& strip : strips.at(plan.wheel)) {
    const std::size_t stop = rng() % strip.size(), height = shown[std::min(window.reels.size(), shown.size() - 1)];
    const auto cut = [&](Slot2::TWheelInfo& into, std::size_t from, std::size_t count) {
      Slot2::TReelInfo reel;
      for (std::size_t i = 0; i < count; ++i) reel.symbols.push_back(strip[(stop + from + i) % strip.size()]);
      into.reels.push_back(std::move(reel));
    };
    cut(window, 0, height);
    cut(above, strip.size() - 1, 1);
    cut(below, height, kRowsBelow);
  }
  Result result{.window = std::move(window), .above = std::move(above), .below = std::move(below)};
  ModifyReels(result, plan, rng);
  EvaluateWins(result, plan);
  return result;
}

void SlotMachine::EvaluateWins(Result& result, const Plan& plan) const {
  result.lines.clear(), result.ways.clear();
  result.win = 0, result.scatters = 0;
  const auto table = lines.find(plan.Lines());
  if (table != lines.end())
    EvaluateLines(result, plan, table->second);
  else
    EvaluateWays(result, plan);
  for (const auto& reel : result.window->reels)
    for (const std::int32_t symbol : scatters)
      result.scatters += std::size_t(std::ranges::count(reel->symbols, symbol));
  result.freeSpins = FreeSpins(result, plan);
}

void SlotMachine::EvaluateAsWild(std::span<const Cell> wildCells, Result& result, const Plan& plan) const {
  if (wildCells.empty()) return SlotMachine::EvaluateWins(result, plan);
  const msg::Sub<Slot2::TWheelInfo> shown = result.window;
  result.window = msg::Clone(*shown);
  for (const Cell at : wildCells) result.window->reels[std::size_t(at.x)]->symbols[std::size_t(at.y)] = wilds.front();
  SlotMachine::EvaluateWins(result, plan);
  result.window = shown;
}

std::int32_t SlotMachine::PayOf(std::int32_t symbol, std::size_t count) const {
  constexpr std::size_t kFewest = 3;
  const auto pay = pays.find(symbol);
  if (count < kFewest || pay == pays.end() || pay->second.empty()) return 0;
  return pay->second[std::min(count - kFewest, pay->second.size() - 1)];
}

void SlotMachine::EvaluateLines(Result& result, const Plan& plan, std::span<const Line> table) const {
  const auto& reels = result.window->reels;
  const std::int32_t best = std::ranges::max_element(pays, {}, [](const auto& pay) { return pay.second; })->first;
  for (std::size_t line = 0; line < table.size(); ++line) {
    // Wilds count as the first other symbol on the payline.
    std::optional<std::int32_t> symbol;
    std::size_t count = 0;
    for (; count < table[line].size(); ++count) {
      const Cell at = table[line][count];
      const std::int32_t next = reels[std::size_t(at.x)]->symbols[std::size_t(at.y)];
      if (IsWild(next)) continue;
      if (!symbol && pays.contains(next)) symbol = next;
      if (next != symbol) break;
    }
    // A payline of wilds alone pays like the best symbol, unless wilds have their own prizes.
    if (!symbol && count > 0) symbol = pays.contains(wilds.front()) ? wilds.front() : best;
    std::int32_t times = symbol ? PayOf(*symbol, count) : 0;
    if (times == 0) continue;
    times *= Times(result, std::span(table[line]).first(count));
    result.win += Pay(plan.bet, times);
    result.lines.push_back(
        {.lineId = std::int32_t(line + 1), .symbol = *symbol, .count = std::int32_t(count), .mult = times});
  }
}

void SlotMachine::EvaluateWays(Result& result, const Plan& plan) const {
  const auto& reels = result.window->reels;
  for (const auto& [symbol, pay] : pays) {
    std::vector<Cell> cells;
    std::int64_t ways = 1;
    int length = 0;
    bool isThere = false;  // true once the symbol itself was found; wilds alone aren't enough
    for (; length < int(reels.size()); ++length) {
      const std::size_t before = cells.size();
      const auto& symbols = reels[std::size_t(length)]->symbols;
      for (int row = 0; row < int(symbols.size()); ++row) {
        const std::int32_t next = symbols[std::size_t(row)];
        isThere = isThere || next == symbol;
        if (next == symbol || IsWild(next)) cells.push_back({length, row});
      }
      if (cells.size() == before) break;
      ways *= std::int64_t(cells.size() - before);
    }
    const std::int32_t times = PayOf(symbol, std::size_t(length));
    if (!isThere || times == 0) continue;
    result.win += Pay(plan.bet, times * ways * Times(result, cells));
    Slot2::TWinWays way{.symbol = symbol, .lenth = length};
    for (const Cell at : cells) way.winPos.push_back(PositionOf(at));
    result.ways.push_back(std::move(way));
  }
}

std::int32_t SlotMachine::FreeSpins(const Result& result, const Plan&) const {
  const auto spins = freeSpins.upper_bound(result.scatters);
  return spins == freeSpins.begin() ? 0 : std::prev(spins)->second;
}

// ---- What machines may override ----

void SlotMachine::PlanFreeSpin(const Slot2::Rsp_Spin&, Plan& plan) const { plan.wheel = freeWheel; }

std::int64_t SlotMachine::Won(const Slot2::Rsp_Spin& answer) const {
  const auto sum = [&](const auto& game) {
    std::int64_t won = game.baseWin;
    if (jackpotsApart)
      for (const auto& jackpot : game.jpWin) won += jackpot->jpWin;
    return won;
  };
  return answer.curFeature == Slot2::FEATURE_FREE_GAME ? sum(*answer.freeGame) : sum(*answer.themeInfo);
}

std::int64_t SlotMachine::WinOf(const Slot2::Rsp_Spin& last, std::int32_t feature) const {
  return feature == Slot2::FEATURE_FREE_GAME ? *last.freeGame->fgWin : *last.bonusGame->bonusWin;
}

std::int64_t SlotMachine::Worth(const Jackpot& jackpot, std::int64_t bet, std::int64_t seconds) {
  if (jackpot.isFixed) return bet * jackpot.multiple;
  constexpr std::int64_t kSecondsPerTimes = 80, kFifth = 5;
  const std::int64_t cycle = jackpot.multiple * kSecondsPerTimes, base = bet * jackpot.multiple;
  return base + base / kFifth * (std::max<std::int64_t>(seconds, 0) % cycle) / cycle;
}
