// Checks that each machine's replies follow the rules that players can read.

#include <gmock/gmock.h>

#include <fstream>

#include "../machines.h"
#include "at_machine.h"
#include "promises.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "rules/lock_link.h"
#include "told.h"

using namespace Slot2;
using nlohmann::json;

namespace {

// For each rule, by its name in `Expect`: the machines that may break it. The comments say why they do.
const std::map<std::string, std::string_view> kExceptions = {
    // In these machines, some symbols change before the paylines pay. The reply has only the old symbols.
    {"lines", "10011 10017 10021 10025 10028 10051"},
    {"lines of free games", "10011 10018 10021 10028 10051 10053 10056 10058 10062"},
    {"ways of free games", "10010 10035"},
    // In these machines, the total win is more than the sum of the paylines, because coins on the reels pay, too.
    {"wins", "10004 10010 10013 10021 10024 10025 10032 10035 10038 10050 10056 10057 10059 10062"},
    {"wins of free games",
     "10001 10004 10010 10013 10019 10020 10021 10024 10025 10029 10035 10038 10052 10056 10057 10059 10062"},
    // These machines may break the rule, because a prize can end the free games early, or start them again.
    {"free spins", "10010 10038 10052 10059"},
    // In these machines, the number of symbols alone isn't enough to start a feature.
    {"8 of 2011 bring something", "10011"},
    {"2 of 2001 bring something", "10023"},
    {"2 of 3000 bring something", "10035"},
    {"6 of 3000 bring something", "10028"},
    // In these machines, three scatters don't always start a feature.
    {"3 of 2001 bring something", "10021 10025 10028 10038"},
    // Three scatters may win more free games than the panel says, because some scatters count as two.
    {"3 of 2001 win free games", "10034"},
    // The win of the bonus is more than the sum of its paylines, because a wheel pays, too.
    {"lines of a bonus", "10011"},
    // Jackpots may pay more than the bonus has shown at its start, because some picks raise them.
    {"jackpots pay what they show", "10056 10059"},
    // `bonusExtras` may list cells that are no longer on the reels, because the upper rows have closed.
    {"bonusExtras lies on the reels", "10004"},
    // A list may name a cell twice if a wild lands on another one (10023), or if a spin has several steps (10029).
    {"wildAddOrder names each once", "10023"},
    {"blueWildAddOrder names each once", "10023"},
    {"posList names each once", "10029"},
};

// How a machine's coins are numbered. With `first` 3000 and `tenths` 1, the coin 3005 is worth 5 tenths of the bet.
struct Coins {
  std::string_view machine;
  int first = 0, tenths = 1;
  int firstJackpot = 0, jackpots = 0;
  bool fullPays = false;  // a full board adds a jackpot
  int worthless = 0;
};
constexpr Coins kCoins[] = {{"10006", 3000},
                            {"10016", 3000, 1, 11, 2, true},
                            {"10017", 2000, 1, 0, 0, true},
                            {"10024", 3000, 1, 21, 5, false, 2001},
                            {"10053", 2000, 1, 3001, 3, true},
                            {"10055", 2000, 1, 5001, 3, true},
                            {"10058", 2000, 10, 3001, 3, true}};

// Fields that may keep their value for a long time. All others must change now and then.
constexpr std::string_view kSettings[] = {"avgBet",     "betThreshold",   "blueWildNum",   "clickCoin",
                                          "extraSpins", "goldWildNum",    "haveWinList",   "houseRewardList",
                                          "maxDoorLv",  "mapNeedCredits", "purpleWildNum", "quickHitList",
                                          "redWildNum", "resetWildNum",   "respinMulti"};

// Fields that may be 0 in all replies, because they are unused or rarely change.
constexpr std::string_view kSilent[] = {
    "avgBet",          "clickFlag",   "collectStatus",     "extraMulti", "extraSpins",
    "extraStickyWild", "fgTimes",     "moreWild",          "replicate",  "ngWheelList",
    "piggyMapBooster", "quickHitWin", "quickHitSymbolWin", "superModel", "superStackSymbol",
    "trSuperStack",    "wager",       "wagerCount"};

struct ToldRules : testing::TestWithParam<std::string> {
  const std::string folder = std::to_string(std::stoi(GetParam()) + 9000);
  AtMachine at{folder};
  const SlotMachine& machine = *at.machine;
  const Teller tell{machine.gameType};
  json before, now;                           // two successive replies
  std::map<std::string, std::string> broken;  // broken rules, with the first case of each
  struct Meter {
    json says;
    int still = 0;  // number of spins without a change
    int rises = 0, falls = 0;
  };
  std::map<std::string, Meter> meters;  // all values that the machine saves from spin to spin
  std::set<std::string> silent, spoken;

  void Expect(bool isKept, const std::string& rule, const json& found) {
    if (isKept) return;
    const auto exception = kExceptions.find(rule);
    if (exception == kExceptions.end() || exception->second.find(folder) == std::string_view::npos)
      broken.emplace(rule, found.dump());
  }

  bool IsFree() const { return now["curFeature"] == FEATURE_FREE_GAME; }
  const json& Game() const { return now[IsFree() ? "freeGame" : "themeInfo"]; }
  std::int64_t Bet() const { return IsFree() ? now["freeGame"]["bet"] : now["betCoin"]; }

  std::vector<Promise> promises = PromisesOf(folder);

  void PanelsAreTrue() {
    if (IsFree()) return;
    const Grid reels = Window();
    const json& features = now["featureList"];
    for (Promise& promise : promises) {
      int count = 0;
      for (const std::vector<int>& reel : reels)
        count += int(std::ranges::count_if(reel, [&](int symbol) { return promise.Has(symbol); }));
      const std::string name = std::to_string(promise.count) + " of " + std::to_string(promise.symbol);
      if (count >= promise.count) Expect(features.size() > 1, name + " bring something", reels);
      promise.less += count == promise.count - 1, promise.inVain += count == promise.count - 1 && features.size() == 1;
      if (const auto games = promise.freeGames.find(count); games != promise.freeGames.end() && features.size() > 1)
        Expect(features.back() != FEATURE_FREE_GAME || now["freeGame"]["freeSpins"] == games->second,
               name + " win free games", {count, now["freeGame"]["freeSpins"]});
    }
  }
  void FewerBringLess() {
    for (const Promise& promise : promises)
      Expect(
          promise.less < 10 || promise.inVain > promise.less / 5,
          "one less than " + std::to_string(promise.count) + " of " + std::to_string(promise.symbol) + " bring nothing",
          {promise.less, promise.inVain});
  }

  // Checks that some paylines reach the last reel. With several boards side by side, the last board must pay, too.
  void LinesReachTheLastReel() {
    const int last = int(Window().size()) - 1;
    const auto reaches = [&](const auto& table) {
      return std::ranges::any_of(table.second, [&](const SlotMachine::Line& line) { return line.back().x == last; });
    };
    Expect(machine.lines.empty() || std::ranges::any_of(machine.lines, reaches), "lines reach the last reel", last);
  }

  void Look(const Rsp_Spin& answer) {
    before = std::exchange(now, tell(answer));
    if (before.is_null()) return;
    PlacesLieOnTheReels();
    LinesPayWhatTheTableSays();
    LinesReachTheLastReel();
    FreeSpinsAreCounted();
    OtherBetsKeepWhatTheyHave();
    PanelsAreTrue();
    WinsAreWhatIsTold();
    CoinsPayWhatTheySay();
    LinesOfABonusPay();
    JackpotsPayWhatTheyShow();
    WhatStaysIsKept();
    NumbersSaySomething();
  }

  // ---- Places ----

  static std::optional<Cell> CellIn(const json& item) {
    if (!item.is_object()) return {};
    const json& at = item.contains("pos") ? item["pos"] : item;
    if (!at.is_object() || !at.contains("x") || !at.contains("y")) return {};
    return Cell{at["x"], at["y"]};
  }
  // All lists of cells in the machine's own message, by name.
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
    const bool hasClosedCells = folder == "10032" || folder == "10050";
    for (int x = 0; hasClosedCells && x < LockLink::kColumns; ++x)
      for (int y = 0; y < LockLink::kRows; ++y)
        if (!LockLink::IsOpen({x, y})) reels[std::size_t(x)][std::size_t(y)] = 0;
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
  // Returns the win on this line, or none.
  std::optional<Win> WinOn(const SlotMachine::Line& line, const Grid& reels) const {
    std::optional<int> symbol;
    std::size_t count = 0;
    for (; count < line.size(); ++count) {
      if (!Has(reels, line[count])) return {};
      const int next = reels[std::size_t(line[count].x)][std::size_t(line[count].y)];
      if (machine.IsWild(next)) continue;
      if (next != symbol.value_or(next) || !machine.pays.contains(next)) break;
      symbol = next;
    }
    if (count < 3) return {};
    // A line of wilds alone pays what the table says for wilds, or else for the best symbol.
    auto pays = machine.pays.find(symbol.value_or(machine.wilds.front()));
    if (pays == machine.pays.end())
      pays = std::ranges::max_element(machine.pays, {}, [](const auto& pay) { return pay.second; });
    if (pays->second.empty()) return {};
    const int times = pays->second[std::min(count - 3, pays->second.size() - 1)];
    return times > 0 ? std::optional(Win{pays->first, int(count), times}) : std::nullopt;
  }
  // True if the reply has exactly the lines that win by this table. Wilds may multiply a win.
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

  struct Way {
    int length = 0;
    std::int64_t baseBets = 0;
  };
  std::map<int, Way> WaysOn(const Grid& reels) const {
    std::map<int, Way> found;
    for (const auto& [symbol, pays] : machine.pays) {
      const auto fits = [&](int shown) { return shown == symbol || machine.IsWild(shown); };
      std::int64_t ways = 1;
      std::size_t length = 0;
      bool isThere = false;
      for (; length < reels.size(); ++length) {
        const std::int64_t fitting = std::ranges::count_if(reels[length], fits);
        isThere = isThere || std::ranges::count(reels[length], symbol) > 0;
        if (fitting == 0) break;
        ways *= fitting;
      }
      if (!isThere || length < 3 || pays.empty()) continue;
      const std::int64_t times = pays[std::min(length - 3, pays.size() - 1)];
      if (times > 0) found[symbol] = {.length = int(length), .baseBets = times * ways};
    }
    return found;
  }
  // Checks that the total win is the sum of all single wins and jackpots.
  void WinsAreWhatIsTold() {
    const json& game = Game();
    std::int64_t baseBets = 0, win = 0;
    if (machine.lines.empty()) {
      std::map<int, int> told;
      for (const json& way : game["winWays"]) told[way["symbol"]] = way["lenth"];
      std::map<int, int> found;
      for (const auto& [symbol, way] : WaysOn(Window())) found[symbol] = way.length, baseBets += way.baseBets;
      Expect(told == found, IsFree() ? "ways of free games" : "ways", {game["winWays"], Window()});
      win = machine.Pay(Bet(), baseBets);
    } else {
      for (const json& line : game["winLines"]) win += machine.Pay(Bet(), line["mult"]);
    }
    if (!machine.jackpotsApart)
      for (const json& jackpot : game["jpWin"]) win += std::int64_t(jackpot["jpWin"]);
    const std::int64_t apart = std::int64_t(game["baseWin"]) - win;
    constexpr std::int64_t kRounded = 60;
    Expect(std::abs(apart) < kRounded, IsFree() ? "wins of free games" : "wins", {game["baseWin"], win});
  }

  // Checks that won jackpots pay what the bonus has shown before. If a jackpot is won twice, only its first win is
  // compared.
  void JackpotsPayWhatTheyShow() {
    if (now["featureList"].back() != FEATURE_BONUS_GAME) return;
    std::map<int, std::int64_t> shown;
    for (const json& row : now["bonusGame"]["jpShow"]) shown[row["jpId"]] = row["jpWin"];
    for (const json& won : now["bonusGame"]["jpWin"])
      if (const auto row = shown.extract(int(won["jpId"])))
        Expect(won["jpWin"] == row.mapped() * std::int64_t(won["jpMulti"]), "jackpots pay what they show",
               {now["bonusGame"]["jpShow"], won});
  }

  void LinesOfABonusPay() {
    if (now["featureList"].back() != FEATURE_BONUS_GAME) return;
    const json& game = now["bonusGame"];
    if (!game["own"].is_object() || !game["own"].contains("winLines") || game["own"]["winLines"].empty()) return;
    std::int64_t win = 0;
    for (const json& line : game["own"]["winLines"]) win += machine.Pay(game["bet"], line["mult"]);
    for (const json& jackpot : game["jpWin"]) win += std::int64_t(jackpot["jpWin"]);
    Expect(game["bonusWin"] == win, "lines of a bonus", {game["bonusWin"], win, game["own"]["winLines"]});
  }

  // ---- Hold-and-spin ----

  void CoinsPayWhatTheySay() {
    const auto coins = std::ranges::find(kCoins, std::string_view(folder), &Coins::machine);
    if (coins == std::end(kCoins) || now["featureList"].back() != FEATURE_BONUS_GAME) return;
    const json& game = now["bonusGame"];
    std::int64_t tenths = 0, jackpots = 0, win = game["bonusWin"];
    bool hasBoards = false;
    constexpr int kKind = 1000;  // the symbols of coins are numbers between `first` and `first` + kKind
    for (const json& boards : game["own"]) {
      if (!boards.is_array() || boards.empty() || !boards[0].is_object() || !boards[0].contains("wheel")) continue;
      hasBoards = true;
      bool isFull = true;
      for (const json& reel : boards.back()["wheel"]["reels"])
        for (const int symbol : reel["symbols"]) {
          isFull = isFull && symbol != 0;
          if (symbol == 0 || symbol == coins->worthless) continue;
          const bool isJackpot = symbol >= coins->firstJackpot && symbol < coins->firstJackpot + coins->jackpots;
          if (!isJackpot && (symbol <= coins->first || symbol >= coins->first + kKind)) return;
          isJackpot ? jackpots += 1 : tenths += (symbol - coins->first) * coins->tenths;
        }
      jackpots += isFull && coins->fullPays;
    }
    if (!hasBoards) return;
    for (const json& jackpot : game["jpWin"]) win -= std::int64_t(jackpot["jpWin"]);
    Expect(win == std::int64_t(game["bet"]) * tenths / 10, "coins pay what they say", {win, tenths, game["own"]});
    Expect(std::int64_t(game["jpWin"].size()) == jackpots, "coins win their jackpots", {jackpots, game["jpWin"]});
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

  void WhatStaysIsKept() {
    for (const char* const name : {"wildGrid", "bonusGrid"}) {
      const json &was = before["freeGame"]["own"], &is = now["freeGame"]["own"];
      if (!IsFree() || !was.is_object() || !was.contains(name)) continue;
      for (const json& cell : was[name])
        Expect(std::ranges::count(is[name], cell) == 1, std::string(name) + " keeps what was there",
               {was[name], is[name]});
    }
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
  // Checks that no saved value stays the same for too long, and counts its rises and falls.
  void MetersMove() {
    constexpr int kStill = 900;
    for (const char* const part : {"themeInfo", "mapInfo"})
      for (const auto& [name, value] : now[part]["own"].items()) {
        json mine = value;
        if (IsByBets(value))
          for (const json& row : value)
            if (row["bet"] == now["betCoin"]) mine = row;
        Meter& meter = meters[name];
        meter.still = meter.says == mine && SumOf(mine) > 0 ? meter.still + 1 : 0;
        meter.rises += SumOf(mine) > SumOf(meter.says), meter.falls += SumOf(mine) < SumOf(meter.says);
        meter.says = std::move(mine);
        if (std::ranges::count(kSettings, name) == 0) Expect(meter.still < kStill, name + " changes", meter.says);
      }
  }
  // Returns the sum of all numbers in a value, without the fields "bet".
  static double SumOf(const json& value) {
    double sum = value.is_number() ? value.get<double>() : value == true;
    if (value.is_structured())
      for (const auto& [name, part] : value.items())
        if (name != "bet") sum += SumOf(part);
    return sum;
  }
  void NumbersSaySomething() {
    for (const char* const part : {"themeInfo", "mapInfo"})
      for (const auto& [name, value] : now[part]["own"].items()) (SumOf(value) > 0 ? spoken : silent).insert(name);
  }
  void MetersBeginAnew() {
    constexpr int kOften = 50;
    for (const auto& [name, meter] : meters) {
      Expect(meter.rises < kOften || meter.falls > 0, name + " begins anew", meter.says);
    }
  }
  // Checks the meters after a turn: the map's meter isn't full, and each pot that has just won a feature is empty.
  // `opened`: the numbers of these pots, from 1.
  void NothingWaitsFull(const json& opened) {
    const json& map = now["mapInfo"]["own"];
    if (map.is_object() && map.contains("mapNeedCredits"))
      Expect(map["mapCredits"] < map["mapNeedCredits"], "a full map goes on", map);
    const json& own = now["themeInfo"]["own"];
    if (!own.is_object() || !own.contains("collectStatus")) return;
    json levels = own["collectStatus"];
    if (IsByBets(levels))
      for (const json& row : own["collectStatus"])
        if (row["bet"] == now["betCoin"]) levels = row["status"];
    for (const int pot : opened)
      Expect(levels.at(std::size_t(pot - 1)) == 0, "what has opened is empty", {opened, levels});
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
    const json opened = Opened();
    while (at.session.Pending() != FEATURE_MAIN_GAME)
      if (at.session.HasFreeSpin())
        at.session.FreeSpin(next(), at.kNow, at.rng), Look(*at.session.last);
      else
        at.session.GoOn(at.kNow, at.rng), now = tell(*at.session.last);
    NothingWaitsFull(opened);
  }
  json Opened() const {
    for (const char* const game : {"freeGame", "bonusGame"})
      if (now.contains(game) && now[game]["own"].is_object() && now["featureList"].size() > 1)
        if (const auto type = now[game]["own"].find("type"); type != now[game]["own"].end() && type->is_array())
          return *type;
    return json::array();
  }
};

TEST_P(ToldRules, AreKept) {
  constexpr int kSpins = 1500, kOtherBetOneIn = 10, kTimes = 3;
  for (int spin = 0; spin < kSpins; ++spin) {
    const bool isOther = spin % kOtherBetOneIn == 0;
    Play(isOther ? machine.bets[std::size_t(spin / kOtherBetOneIn) % machine.bets.size()] : machine.bets.back());
    if (!isOther) MetersMove();
  }
  for (int time = 0; time < kTimes; ++time)
    for (const auto& turn : Turns())
      if (turn.empty() || turn.front() != "table game") Play(machine.bets.back(), turn);
  FewerBringLess();
  MetersBeginAnew();
  for (const std::string& name : silent)
    Expect(spoken.contains(name) || std::ranges::count(kSilent, name) > 0, name + " says something", {});
  EXPECT_THAT(broken, testing::IsEmpty());
}

// At a new player's first visit, the machine's meters contain what simulated players have collected. But the map must
// start with the first step.
TEST(Maps, StartWithTheirFirstStepForANewPlayer) {
  constexpr std::string_view kGathered[] = {"mapCredits", "mapNeedCredits", "avgBet"};
  for (const std::string& number : AllMachines()) {
    const std::string folder = std::to_string(std::stoi(number) + 9000);
    AtMachine at(folder);
    const Teller tell(at.machine->gameType);
    const json first = tell(*at.session.last)["mapInfo"]["own"];
    if (!first.is_object() || !first.contains("stage")) continue;
    std::ifstream wishes("tests/themes/theme" + folder + "/turns.txt");
    for (std::string wish; std::getline(wishes, wish);) {
      if (wish.empty() || wish.starts_with("preview")) continue;
      SCOPED_TRACE(folder + " " + wish);
      at.Spin(at.machine->bets.back(), Wish(wish));
      at.EndTurn();
      const auto entered = msg::Clone(*at.session.last);
      at.machine->BeginWay(*entered);
      const json way = tell(*entered)["mapInfo"]["own"];
      for (const auto& [name, value] : way.items())
        if (std::ranges::count(kGathered, name) == 0) EXPECT_EQ(value, first[name]) << name;
    }
  }
}
INSTANTIATE_TEST_SUITE_P(, ToldRules, testing::ValuesIn(AllMachines()),
                         [](const auto& row) { return std::to_string(std::stoi(row.param) + 9000); });

}  // namespace
