// What a machine's answers tell keeps the rules that its players read. Each one plays some thousand spins by chance,
// and all that tests/themes/theme10000/turns.txt wishes for, and whatever it says is looked at.

#include <gmock/gmock.h>

#include <fstream>

#include "../machines.h"
#include "at_machine.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "told.h"

using namespace Slot2;
using nlohmann::json;

namespace {

// Who goes his own way, and why.
struct Exception {
  std::string_view machine, rule;
};
constexpr Exception kExceptions[] = {
    // More changes on the reels before they pay than wilds that are told by their places.
    {"10011", "lines"},
    {"10011", "lines of free games"},
    {"10018", "lines of free games"},
    {"10025", "lines"},
    {"10028", "lines"},
    {"10028", "lines of free games"},
    {"10051", "lines"},
    {"10051", "lines of free games"},
    {"10053", "lines of free games"},
    {"10056", "lines of free games"},
    {"10058", "lines of free games"},
    {"10062", "lines of free games"},
    {"10021", "lines"},  // the column of a tunnel comes down
    {"10021", "lines of free games"},
    {"10017", "lines"},                          // bars of several kinds pay, too
    {"10010", "free spins"},                     // a jackpot in the last bag ends them
    {"10038", "free spins"},                     // so does the house, or it begins them anew
    {"10059", "free spins"},                     // a golden drum brings all five back
    {"10052", "free spins"},                     // a wish ends them
    {"10004", "bonusExtras lies on the reels"},  // they stay told when the upper rows close again
    {"10023", "wildAddOrder names each once"},   // wilds on wilds multiply
    {"10023", "blueWildAddOrder names each once"},
    {"10029", "posList names each once"},  // a list for each step
};
// Numbers that never change, and what a map's way has brought.
constexpr std::string_view kSettings[] = {"betThreshold",   "clickCoin",       "extraSpins",
                                          "haveWinList",    "houseRewardList", "maxDoorLv",
                                          "mapNeedCredits", "quickHitList",    "resetWildNum"};

struct ToldRules : testing::TestWithParam<std::string> {
  const std::string folder = std::to_string(std::stoi(GetParam()) + 9000);
  AtMachine at{folder};
  const SlotMachine& machine = *at.machine;
  const Teller tell{machine.gameType};
  json before, now;                                        // two answers in a row, by their names
  std::map<std::string, std::string> broken;               // what, and where first
  std::map<std::string, std::pair<json, int>> remembered;  // what meters say, and for how many spins they have

  void Expect(bool isKept, const std::string& rule, const json& found) {
    const auto isIt = [&](const Exception& exception) { return exception.machine == folder && exception.rule == rule; };
    if (!isKept && std::ranges::none_of(kExceptions, isIt)) broken.emplace(rule, found.dump());
  }

  bool IsFree() const { return now["curFeature"] == FEATURE_FREE_GAME; }
  const json& Game() const { return now[IsFree() ? "freeGame" : "themeInfo"]; }
  std::int64_t Bet() const { return IsFree() ? now["freeGame"]["bet"] : now["betCoin"]; }

  void Look(const Rsp_Spin& answer) {
    before = std::exchange(now, tell(answer));
    if (before.is_null()) return;
    PlacesLieOnTheReels();
    LinesPayWhatTheTableSays();
    FreeSpinsAreCounted();
    OtherBetsKeepWhatTheyHave();
  }

  // ---- Places ----

  static std::optional<Cell> CellIn(const json& item) {
    if (!item.is_object()) return {};
    const json& at = item.contains("pos") ? item["pos"] : item;
    if (!at.is_object() || !at.contains("x") || !at.contains("y")) return {};
    return Cell{at["x"], at["y"]};
  }
  // The lists of places that the machine's own message has, by name.
  std::map<std::string, std::vector<Cell>> Places() const {
    std::map<std::string, std::vector<Cell>> places;
    for (const auto& [name, list] : Game()["own"].items())
      for (const json& item : list.is_array() ? list : json::array())
        if (const auto cell = CellIn(item)) places[name].push_back(*cell);
    return places;
  }
  Grid Window() const {
    Grid reels;
    for (const json& reel : Game()["wheel"]["reels"]) reels.push_back(reel["symbols"]);
    return reels;
  }
  static bool Has(const Grid& reels, Cell at) {
    return at.x >= 0 && at.y >= 0 && at.x < int(reels.size()) && at.y < int(reels[std::size_t(at.x)].size());
  }
  void PlacesLieOnTheReels() {
    const Grid reels = Window();
    for (const auto& [name, cells] : Places()) {
      Expect(std::set(cells.begin(), cells.end()).size() == cells.size(), name + " names each once",
             Game()["own"][name]);
      for (const Cell at : cells) Expect(Has(reels, at), name + " lies on the reels", Game()["own"][name]);
    }
  }

  // ---- Lines ----

  struct Win {
    int symbol = 0, count = 0, times = 0;
  };
  // On its reels, and with the wilds that its own message names.
  std::optional<Win> WinOn(const SlotMachine::Line& line, const Grid& reels) const {
    std::optional<int> symbol;
    std::size_t count = 0;
    for (; count < line.size(); ++count) {
      if (!Has(reels, line[count])) return {};
      const int next = reels[std::size_t(line[count].x)][std::size_t(line[count].y)];
      if (machine.IsWild(next)) continue;
      if (next != symbol.value_or(next)) break;
      symbol = next;
    }
    const auto pays = machine.pays.find(symbol.value_or(machine.wilds.empty() ? 0 : machine.wilds.front()));
    if (pays == machine.pays.end() || pays->second.empty() || count < 3) return {};
    const int times = pays->second[std::min(count - 3, pays->second.size() - 1)];
    return times > 0 ? std::optional(Win{pays->first, int(count), times}) : std::nullopt;
  }
  // Each line that wins is told, and no other. Wilds may multiply it.
  bool Explains(const std::vector<SlotMachine::Line>& table, const Grid& reels) const {
    std::map<int, json> told;
    for (const json& line : Game()["winLines"]) told[line["lineId"]] = line;
    for (std::size_t i = 0; i < table.size(); ++i) {
      const auto win = WinOn(table[i], reels);
      const auto line = told.find(int(i + 1));
      if (win.has_value() != (line != told.end())) return false;
      if (win && (line->second["symbol"] != win->symbol || line->second["count"] != win->count ||
                  int(line->second["mult"]) % win->times != 0))
        return false;
    }
    return true;
  }
  void LinesPayWhatTheTableSays() {
    if (machine.lines.empty()) return;
    Grid reels = Window();
    for (const auto& [name, cells] : Places())
      if (name.find("ild") != name.npos)
        for (const Cell at : cells)
          if (int& symbol = reels.at(std::size_t(at.x)).at(std::size_t(at.y)); !machine.IsWild(symbol))
            symbol = machine.wilds.front();
    Expect(std::ranges::any_of(machine.lines, [&](const auto& table) { return Explains(table.second, reels); }),
           IsFree() ? "lines of free games" : "lines", {Game()["winLines"], reels});
  }

  // ---- Free games ----

  void FreeSpinsAreCounted() {
    if (!IsFree()) return;
    const json &was = before["freeGame"], &is = now["freeGame"];
    const int more = is["triggerFreeSpins"];
    Expect(is["freeSpins"] == int(was["freeSpins"]) - 1 + more, "free spins",
           {was["freeSpins"], is["freeSpins"], more});
    Expect(is["totalFreeSpins"] == int(was["totalFreeSpins"]) + more, "free spins",
           {was["totalFreeSpins"], is["totalFreeSpins"], more});
    Expect(is["fgWin"] >= std::int64_t(was["fgWin"]) + std::int64_t(is["baseWin"]), "the win of free games grows",
           {was["fgWin"], is["fgWin"], is["baseWin"]});
  }

  // ---- Meters ----

  static bool IsByBets(const json& list) {
    return list.is_array() && !list.empty() && list[0].is_object() && list[0].contains("bet");
  }
  void OtherBetsKeepWhatTheyHave() {
    for (const auto& [name, list] : before["themeInfo"]["own"].items())
      if (IsByBets(list))
        for (const json& row : list)
          if (row["bet"] != now["betCoin"])
            Expect(std::ranges::count(now["themeInfo"]["own"][name], row) == 1, name + " of another bet", row);
  }
  static bool SaysSomething(const json& value) { return !value.empty() && value != 0 && value != false; }
  // What has filled up begins anew at some time.
  void MetersMove() {
    constexpr int kStill = 1000;
    for (const char* const part : {"themeInfo", "mapInfo"})
      for (const auto& [name, value] : now[part]["own"].items()) {
        json mine = value;
        if (IsByBets(value))
          for (const json& row : value)
            if (row["bet"] == now["betCoin"]) mine = row;
        auto& [last, spins] = remembered[name];
        spins = last == mine && SaysSomething(mine) ? spins + 1 : 0;
        last = std::move(mine);
        if (std::ranges::count(kSettings, name) == 0) Expect(spins < kStill, name + " changes", last);
      }
  }

  std::vector<std::vector<std::string>> Turns() const {
    std::vector<std::vector<std::string>> turns(1);
    std::ifstream lines("tests/themes/theme" + folder + "/turns.txt");
    for (std::string line; std::getline(lines, line);)
      if (!line.empty())
        turns.back().push_back(line);
      else if (!turns.back().empty())
        turns.emplace_back();
    return turns;
  }
  void Play(std::int64_t bet, std::span<const std::string> wishes = {}) {
    const auto next = [&] {
      std::optional<Wish> wish;
      if (!wishes.empty()) wish.emplace(wishes.front()), wishes = wishes.subspan(1);
      return wish;
    };
    Look(at.Spin(bet, next()));
    while (at.round.Pending() != FEATURE_MAIN_GAME)
      if (at.round.HasFreeSpin())
        at.round.FreeSpin(next(), at.kNow, at.chance), Look(*at.round.last);
      else
        at.round.GoOn(at.kNow, at.chance), now = tell(*at.round.last);
  }
};

TEST_P(ToldRules, AreKept) {
  constexpr int kSpins = 2000, kOtherBetOneIn = 10, kTimes = 3;
  for (int spin = 0; spin < kSpins; ++spin) {
    const bool isOther = spin % kOtherBetOneIn == 0;
    Play(isOther ? machine.bets[std::size_t(spin / kOtherBetOneIn) % machine.bets.size()] : machine.bets.back());
    if (!isOther) MetersMove();
  }
  for (int time = 0; time < kTimes; ++time)
    for (const auto& turn : Turns())
      if (turn.empty() || turn.front() != "table game") Play(machine.bets.back(), turn);
  EXPECT_THAT(broken, testing::IsEmpty());
}
INSTANTIATE_TEST_SUITE_P(, ToldRules, testing::ValuesIn(AllMachines()),
                         [](const auto& row) { return std::to_string(std::stoi(row.param) + 9000); });

}  // namespace
