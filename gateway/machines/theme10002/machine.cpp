#include <nlohmann/json.hpp>

#include "gateway/play/begin_features.h"
#include "gateway/play/boards.h"
#include "gateway/play/kept_cells.h"
#include "gateway/play/mean_bet.h"
#include "gateway/play/player_jackpots.h"
#include "gateway/play/rng.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/Theme1002.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "rules/theme10002/redcap.h"

using namespace Slot2;
using namespace Redcap;

namespace {

constexpr std::size_t kMeterLevel = 2;  // index in `levels` of the lowest bet that fills the map's meter
constexpr std::int32_t kNeededWilds = 90;
constexpr std::int32_t kHouseWheel = 2021;
constexpr std::int32_t kSuperSpins = 5, kRespins = 5;

// Wilds that stay on the board, each with the factor by which it multiplies wins.
using Numbers = std::map<Cell, std::int32_t>;
struct Wilds {
  Numbers landed;                             // wilds that have landed in this spin or earlier, with their factors
  std::vector<std::pair<Cell, Cell>> copies;  // each copy's original cell and its new cell
  Numbers all;                                // landed wilds and their copies
};

Cells PlacesOf(const Numbers& numbers) {
  Cells cells;
  for (const auto& [at, number] : numbers) cells.push_back(at);
  return cells;
}

// Returns a board with each wild's factor in the wild's cell, and 0 elsewhere. `like`: a board of the wanted size.
TSlotsReelInfo BoardOf(const Numbers& numbers, const TWheelInfo& like) {
  TWheelInfo wheel;
  for (const auto& reel : like.reels) {
    TReelInfo column;
    column.symbols.assign(reel->symbols.size(), 0);
    wheel.reels.push_back(std::move(column));
  }
  for (const auto& [at, number] : numbers) SymbolAt(wheel, at) = number;
  return {.wheel = std::move(wheel)};
}

Numbers NumbersIn(const THoodFreeGame& game) {
  Numbers numbers;
  for (const Cell at : CellsIn(game.wildGrid))
    numbers[at] = game.multiWildGrid.empty() ? 1 : SymbolAt(*game.multiWildGrid.front()->wheel, at);
  return numbers;
}

}  // namespace

// Wilds fill a meter. A full meter moves the player one step along a map. In free games, wilds stay and multiply wins.
class RedcapMachine : public SlotMachine {
 public:
  void Begin(Rsp_Spin& first) const override {
    first.mapInfo = TMapInfo{.msgBytes = msg::Serialize(THoodMapInfo{.stage = 0, .mapNeedCredits = kNeededWilds})};
  }
  void BeginWay(Rsp_Spin& last) const override {
    const std::int32_t credits = OwnMessage<THoodMapInfo>(last.mapInfo).mapCredits;
    last.mapInfo = TMapInfo{
        .msgBytes = msg::Serialize(THoodMapInfo{.stage = 0, .mapCredits = credits, .mapNeedCredits = kNeededWilds})};
  }
  void PlanFreeSpin(const Rsp_Spin& last, Plan& plan) const override {
    plan.wheel = OwnMessage<THoodFreeGame>(last.freeGame).mapFg ? kHouseWheel : freeWheel;
  }
  void Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const override;
  // True if the player has won more than coins: a skill, which improves later free games.
  bool BringsMore(const Rsp_Spin& spin) const override {
    return OwnMessage<THoodBonusGame>(spin.bonusGame).pickRes == kSkillWon;
  }
  void Collected(Rsp_Spin& last, std::int32_t feature) const override;

 private:
  // Results that a test can ask for (gateway/README.md says how):
  //   "respin 5 1"  this number of respins, with a wild for this jackpot
  //   "pick 4"      the next step of the map pays this multiple of the bet; 1: it brings a skill for later free games
  //   "stage 7"     moves the player to this step of the map
  //   "wilds 3"     this number of wilds lands in a free spin
  std::vector<std::string> OwnWishes() const override { return {"respin", "pick", "stage", "wilds"}; }
  void ReadOwn(const nlohmann::json& config) override {
    for (const auto& node : config.at("MapNodeInfo")) skills_[node.at("step")] = node.at("tagType");
  }

  void ModifyReels(Result& result, const Plan& plan, Rng& rng) const override;
  void EvaluateWins(Result& result, const Plan& plan) const override {
    EvaluateAsWild(PlacesOf(std::any_cast<const Wilds&>(result.own).all), result, plan);
  }
  bool Fits(const Result& result, const Plan& plan) const override;
  std::int32_t FreeSpins(const Result& result, const Plan& plan) const override {
    return plan.wheel == wheel ? SlotMachine::FreeSpins(result, plan) : std::int32_t(result.scatters);
  }
  std::int32_t Times(const Result& result, std::span<const Cell> cells) const override;

  bool BringsRespins(const Result& result) const;
  TWheelInfo PlainRows(std::size_t rows, Rng& rng) const;  // returns rows without wilds and scatters
  void Respin(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const;
  void Walk(Rsp_Spin& answer, const Plan& plan, bool mayStep, Rng& rng) const;
  void OpenHouse(Rsp_Spin& answer, const THoodMapInfo& map, Rng& rng) const;
  std::int32_t PickPie(const Plan& plan, Rng& rng) const;

  // by step of the map: the improvement of later free games that the player can win there
  std::map<std::int32_t, std::int32_t> skills_;
};

// ---- The reels ----

void RedcapMachine::ModifyReels(Result& result, const Plan& plan, Rng& rng) const {
  Wilds wildCells;
  if (plan.wheel != wheel) {
    const THoodFreeGame before = OwnMessage<THoodFreeGame>(plan.last->freeGame);
    const bool isHouse = before.mapFg;
    const THoodMapInfo map = isHouse ? OwnMessage<THoodMapInfo>(plan.last->mapInfo) : THoodMapInfo{};
    const std::int32_t each = map.extraMulti > 1 ? 2 : 1;
    wildCells.landed = NumbersIn(before);
    for (const auto& to : before.wildPos) wildCells.landed[{to->x, to->y}] += each;
    if (plan.Wishes("wilds")) LandWilds(*result.window, {}, std::size_t(plan.wish->Number(0, 1)), kWild, rng);
    if (map.moreWild && rng() % 5 == 0) LandWilds(*result.window, {}, 1, kWild, rng);
    for (const Cell at : CellsOf(*result.window, kWild)) wildCells.landed[at] += each;
    wildCells.all = wildCells.landed;
    if (map.replicate && !wildCells.landed.empty() && rng() % 5 == 0) {
      const Cell from = std::next(wildCells.landed.begin(), std::ptrdiff_t(rng() % wildCells.landed.size()))->first;
      const Cell to{int(1 + rng() % 4), int(rng() % 3)};
      if (to != from) wildCells.copies.emplace_back(from, to), wildCells.all[to] += each;
    }
  } else if (constexpr int kOneIn = 25; plan.bet < levels.at(kMeterLevel) && !plan.wish && rng() % kOneIn == 0) {
    LandWilds(*result.window, {}, 1, kWild, rng);  // low bets sometimes get an extra wild
  }
  result.own = std::move(wildCells);
}

// The factors of all wilds in a line are added up.
std::int32_t RedcapMachine::Times(const Result& result, std::span<const Cell> cells) const {
  const Numbers& numbers = std::any_cast<const Wilds&>(result.own).all;
  std::int32_t times = 0;
  for (const Cell at : cells)
    if (const auto wild = numbers.find(at); wild != numbers.end() && wild->second > 1) times += wild->second;
  return std::max(times, 1);
}

// True if there is a wild on each reel except the first.
bool RedcapMachine::BringsRespins(const Result& result) const {
  const auto& reels = result.window->reels;
  return std::all_of(reels.begin() + 1, reels.end(),
                     [](const auto& reel) { return std::ranges::count(reel->symbols, kWild) != 0; });
}

// Refuses results with more than one feature.
bool RedcapMachine::Fits(const Result& result, const Plan& plan) const {
  const bool isOwn = plan.wish && std::ranges::count(OwnWishes(), plan.wish->what) != 0;
  if (plan.wheel != wheel) return isOwn || SlotMachine::Fits(result, plan);
  const bool brings = BringsRespins(result);
  if (plan.Wishes("respin")) return brings && result.freeSpins == 0;
  if (brings && (plan.wish || result.freeSpins > 0)) return false;
  return isOwn ? result.freeSpins == 0 : SlotMachine::Fits(result, plan);
}

// ---- What follows from a spin ----

void RedcapMachine::Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const {
  if (answer.curFeature != FEATURE_FREE_GAME) {
    const bool brings = BringsRespins(result);
    if (brings) Respin(answer, plan, result, rng);
    return Walk(answer, plan, !brings && result.freeSpins == 0, rng);
  }
  const Wilds& wildCells = std::any_cast<const Wilds&>(result.own);
  THoodFreeGame own{.mapFg = OwnMessage<THoodFreeGame>(plan.last->freeGame).mapFg};
  own.wildGrid = ListOf(PlacesOf(wildCells.landed));
  own.curWildGrid = ListOf(CellsOf(*result.window, kWild));
  own.multiWildGrid.push_back(BoardOf(wildCells.landed, *result.window));
  for (const auto& [from, to] : wildCells.copies) {
    own.initWildPos.push_back(PositionOf(from));
    own.wildPos.push_back(PositionOf(to));
  }
  answer.freeGame->msgBytes = msg::Serialize(own);
}

// ---- Respins ----

TWheelInfo RedcapMachine::PlainRows(std::size_t rows, Rng& rng) const {
  TWheelInfo wheel;
  for (const Strip& strip : strips.at(freeWheel)) {
    TReelInfo reel;
    while (reel.symbols.size() < rows)
      if (const std::int32_t symbol = strip[rng() % strip.size()]; pays.contains(symbol))
        reel.symbols.push_back(symbol);
    wheel.reels.push_back(std::move(reel));
  }
  return wheel;
}

// Plays the respins, in which wilds stay. Only the last respin pays.
void RedcapMachine::Respin(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const {
  const std::int32_t steps =
      plan.Wishes("respin") ? std::int32_t(std::clamp<std::int64_t>(plan.wish->Number(0, kRespins), 1, 9)) : kRespins;
  Wilds wildCells;
  Numbers& numbers = wildCells.all;
  Numbers shown;  // what the reels show: each wild's multiplier, or a jackpot
  for (const Cell at : CellsOf(*result.window, kWild)) shown[at] = numbers[at] = 1;
  TBonusGame game = BonusGame(plan);
  THoodBonusGame own{.respinBonus = true};
  Result last;
  for (std::int32_t step = 0; step < steps; ++step) {
    TWheelInfo window = PlainRows(3, rng);
    if (step > 0 && step + 1 < steps) window.reels.front() = own.themeRespin.back()->wheel->reels.front();
    if (rng() % 2 == 0) LandWilds(window, {}, 1, kWild, rng);
    for (const Cell at : CellsOf(window, kWild)) {
      ++numbers[at];
      if (!IsJackpotWild(shown[at])) shown[at] = numbers[at];
    }
    // Some respins bring a wild with a jackpot. Higher jackpots are rarer, and locked ones never come.
    constexpr std::uint64_t kOneIn = 15;
    std::int32_t tier = -1;
    if (plan.Wishes("respin") && plan.wish->numbers.size() > 1) {
      tier = step == steps / 2 ? std::int32_t(std::clamp<std::int64_t>(plan.wish->Number(1), 0, 3)) : -1;
    } else if (rng() % kOneIn == 0) {
      for (tier = 0; std::size_t(tier + 1) < jackpots.size(); ++tier) {
        const Jackpot& next = jackpots[std::size_t(tier + 1)];
        if (plan.bet < next.unlockBet ||
            rng() % std::uint64_t(next.multiple / jackpots[std::size_t(tier)].multiple + 1) != 0)
          break;
      }
    }
    Cells taken = PlacesOf(numbers);
    if (tier >= 0 && taken.size() < 12) {
      LandWilds(window, taken, 1, kFirstJackpotWild + tier, rng);
      const Cell at = CellsOf(window, kFirstJackpotWild + tier).front();
      numbers[at] = 1, shown[at] = kFirstJackpotWild + tier;
      plan.jackpots->WinIn(game, tier, plan.bet);
    }
    own.multiWildGrid.push_back(BoardOf(shown, window));
    last.window = msg::Clone(window);
    own.themeRespin.push_back(
        TSlotsReelInfo{.wheel = std::move(window), .upWheel = PlainRows(1, rng), .downWheel = PlainRows(3, rng)});
  }
  last.own = std::move(wildCells);
  EvaluateWins(last, plan);
  for (const TWinLines& line : last.lines) own.winLines.push_back(msg::Clone(line));
  game.bonusWin = game.bonusWin + last.win;
  BeginBonus(answer, std::move(game), own);
}

// ---- The way through the woods ----

static void AddSkill(THoodMapInfo& map, std::int32_t skill) {
  if (skill == TwoSpins || skill == ThreeSpins) map.extraSpins = skill == TwoSpins ? 2 : 3;
  if (skill == MoreWilds) map.moreWild = true;
  if (skill == TwoWilds || skill == ThreeWilds) map.extraStickyWild = skill == TwoWilds ? 2 : 3;
  if (skill == CopyingWilds) map.replicate = true;
  if (skill == DoubleWilds) map.extraMulti = 2;
}

std::int32_t RedcapMachine::PickPie(const Plan& plan, Rng& rng) const {
  if (plan.Wishes("pick")) return std::int32_t(plan.wish->Number(0, kSkillWon));
  constexpr std::int32_t kPie[] = {kSkillWon, kSkillWon, kSkillWon, 4, 4, 4, 4, 6, 6, 8};
  return kPie[rng() % std::size(kPie)];
}

void RedcapMachine::Walk(Rsp_Spin& answer, const Plan& plan, bool mayStep, Rng& rng) const {
  THoodMapInfo map = OwnMessage<THoodMapInfo>(answer.mapInfo);
  const bool counts = plan.bet >= levels.at(kMeterLevel);
  if (counts) map.mapCredits = map.mapCredits + std::int32_t(CellsOf(*answer.themeInfo->wheel, kWild).size());
  map.avgBet = MeanBet(map.avgBet, map.wagerCount, plan.bet, counts);
  map.wagerCount = map.wagerCount + counts;
  const bool isWished = plan.Wishes("stage") || plan.Wishes("pick");
  const bool isStepDue = mayStep && (isWished || (!plan.wish && map.mapCredits >= map.mapNeedCredits));
  if (isStepDue) {
    map.mapCredits = 0;
    map.stage = map.stage % kSteps + 1;
    if (plan.Wishes("stage")) map.stage = std::int32_t(std::clamp<std::int64_t>(plan.wish->Number(), 1, kSteps));
    if (plan.Wishes("pick") && IsHouse(map.stage)) map.stage = map.stage % kSteps + 1;
  }
  map.mapCredits = std::min(*map.mapCredits, map.mapNeedCredits - 1);
  if (isStepDue && IsHouse(map.stage)) {
    OpenHouse(answer, map, rng);
  } else if (isStepDue) {
    const std::int32_t pie = PickPie(plan, rng);
    if (pie == kSkillWon) AddSkill(map, skills_.at(map.stage));
    BeginBonus(answer, {.bonusWin = pie == kSkillWon ? 0 : map.avgBet * pie, .bet = map.avgBet, .avgBet = true},
               THoodBonusGame{.pickRes = pie, .respinBonus = false});
  }
  answer.mapInfo = TMapInfo{.msgBytes = msg::Serialize(map)};
}

void RedcapMachine::OpenHouse(Rsp_Spin& answer, const THoodMapInfo& map, Rng& rng) const {
  const std::int32_t spins = kSuperSpins + map.extraSpins;
  TWheelInfo board = std::move(*msg::Clone(*answer.themeInfo->wheel));
  for (const Cell at : CellsOf(board, kWild)) SymbolAt(board, at) = 0;
  LandWilds(board, {}, std::size_t(1 + map.extraStickyWild), kWild, rng);
  THoodFreeGame own{.mapFg = true};
  own.wildGrid = ListOf(CellsOf(board, kWild));
  Numbers numbers;
  for (const Cell at : CellsOf(board, kWild)) numbers[at] = std::max(*map.extraMulti, 1);
  own.multiWildGrid.push_back(BoardOf(numbers, board));
  BeginFreeGames(answer, FreeGames(spins, map.avgBet, *answer.themeInfo), own);
  answer.freeGame->avgBet = true;
}

// After free games on the map, saves only the player's position and the meter. All improvements of these free games are
// used up.
void RedcapMachine::Collected(Rsp_Spin& last, std::int32_t feature) const {
  const THoodMapInfo map = OwnMessage<THoodMapInfo>(last.mapInfo);
  if (feature != FEATURE_FREE_GAME || !IsHouse(map.stage)) return;
  const THoodMapInfo next{
      .stage = map.stage % kSteps, .mapCredits = map.mapCredits, .mapNeedCredits = map.mapNeedCredits};
  last.mapInfo = TMapInfo{.msgBytes = msg::Serialize(next)};
}

namespace Theme10002 {
std::unique_ptr<SlotMachine> Rules() { return std::make_unique<RedcapMachine>(); }
}  // namespace Theme10002
