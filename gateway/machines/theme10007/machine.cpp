#include <nlohmann/json.hpp>

#include "gateway/play/begin_features.h"
#include "gateway/play/boards.h"
#include "gateway/play/kept_cells.h"
#include "gateway/play/player_jackpots.h"
#include "gateway/play/rng.h"
#include "gateway/play/table_game.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/Theme1007.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/table_games.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "rules/theme10007/fishing.h"
#include "rules/theme10007/fishing_contest.h"

using namespace Slot2;
using namespace Fishing;
using namespace FishingContest;

namespace {

// ---- The table-wide game ----

class Contest : public TableGame {
 public:
  Contest() : TableGame(Meter::Credits, kNeededCredits) {}
  std::map<std::int32_t, std::int32_t> worth;  // value of each credit symbol; 200 means the whole bet, 100 half of it

  Added Adds(const Slot2::Rsp_Spin& answer) const override;
  std::int64_t LeastCredit(std::int64_t bet) const override { return bet / 100; }
  void Play(Slot2::TCbResult& result, Rng& rng) const override;

 private:
  static constexpr std::int32_t kNeededCredits = 30;
};

TableGame::Added Contest::Adds(const Rsp_Spin& answer) const {
  constexpr std::int64_t kCreditsPerBet = 200;
  Added added;
  if (answer.curFeature == FEATURE_FREE_GAME) return added;
  for (const auto& reel : answer.themeInfo->wheel->reels)
    for (const std::int32_t symbol : reel->symbols)
      if (Fishing::IsCredit(symbol)) {
        ++added.progress;
        added.credit += answer.betCoin * worth.at(symbol) / kCreditsPerBet;
      }
  return added;
}

TableSpin Draw(Rng& rng) {
  constexpr int kSymbols[] = {0, 0, 0, 0, 0, 2023, 2023, 2023, 2024, 2024, 2025, 2026};
  constexpr std::uint64_t kRobsOneIn = 2, kGoldOneIn = 5, kMaxRobbed = 3;
  TableSpin spin{.pool = Grid(kPlayers, std::vector<int>(kPoolRows))};
  std::vector<Cell> fish;
  for (int x = 0; x < kPlayers; ++x) {
    for (int y = 0; y < kPoolRows; ++y) {
      int& cell = spin.pool[std::size_t(x)][std::size_t(y)];
      cell = kSymbols[rng() % std::size(kSymbols)];
      if (cell != 0) fish.push_back({x, y});
    }
    if (rng() % kGoldOneIn == 0) spin.goldHooks.push_back(x);
  }
  if (rng() % kRobsOneIn != 0 || fish.size() < 2) return spin;
  std::ranges::shuffle(fish, rng);
  spin.pool[std::size_t(fish.back().x)][std::size_t(fish.back().y)] = kBox;
  fish.pop_back();
  fish.resize(std::min(fish.size(), std::size_t(1 + rng() % kMaxRobbed)));
  spin.robbed = fish;
  return spin;
}

THookSpin Told(const TableSpin& spin) {
  THookSpin told{.wheel = WheelOf(spin.pool)};
  for (const Cell at : spin.robbed) told.positions.push_back(PositionOf(at));
  told.goldHooks = spin.goldHooks;
  return told;
}

// The other players at the table are simulated. They have about as much credit as the player.
void Contest::Play(TCbResult& result, Rng& rng) const {
  constexpr int kFish[] = {20, 20, 20, 20, 20, 20, 50, 50, 50, 100};
  constexpr std::int64_t kMinPercent = 50, kPercent = 100;
  THookFishCbPlay play;
  std::vector<TableSpin> spins;
  for (int i = 0; i < kSpins; ++i) {
    spins.push_back(Draw(rng));
    play.spinInfo.push_back(Told(spins.back()));
  }
  for (std::size_t i = 0; i < std::size(kTurns); ++i) play.fishMulti.push_back(kFish[rng() % std::size(kFish)]);
  play.personMulti = FinalsOf(TotalsOf(spins), play.fishMulti);
  const std::int64_t own = result.users.front()->credit;
  for (std::size_t i = 0; i < std::min(result.users.size(), play.personMulti.size()); ++i) {
    TCbUser& user = *result.users[i];
    user.credit = i == 0 ? own : own * (kMinPercent + std::int64_t(rng() % kPercent)) / kPercent;
    user.mult = play.personMulti[i];
    user.win = user.credit * play.personMulti[i];
    result.usersWin.push_back(result.users[i]);
  }
  result.cbPlays = msg::Serialize(play);
}

// ---- The machine ----

// A fishing line on the last reel catches all fish. A purse beside the reels pays when the player taps it.
class FishingMachine : public SlotMachine {
 public:
  void Begin(Rsp_Spin& first) const override;
  void BeginWay(Rsp_Spin& last) const override;
  void Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const override;
  std::int64_t Tapped(Rsp_Spin& last) const override;
  const TableGame* CommonGame() const override { return &contest_; }

 private:
  // Results that a test can ask for (gateway/README.md says how):
  //   "fish 2003 2015 2010"  these fish are caught, also in a free game
  //   "loose fish 2003"      this fish lands without a fishing line, and isn't caught
  //   "catch 3"              this number of fish is caught
  //   "line 2"               a fishing line lands that covers this number of cells, and there are no fish
  //   "credits 3"            this number of credits lands, for the table-wide game
  std::vector<std::string> OwnWishes() const override { return {"fish", "loose fish", "catch", "line", "credits"}; }
  void ReadOwn(const nlohmann::json& config) override {
    for (const auto& row : config.at("FishMultInfo")) multiples_[row.at("ID")] = row.at("multiple");
    contest_.worth = multiples_;
  }

  void ModifyReels(Result& result, const Plan& plan, Rng& rng) const override;
  std::int32_t FreeSpins(const Result& result, const Plan& plan) const override;
  bool Fits(const Result& result, const Plan& plan) const override;
  int DrawFish(bool isFree, Rng& rng) const;
  static std::vector<Fish> Caught(const Result& result) { return std::any_cast<const std::vector<Fish>&>(result.own); }

  std::map<std::int32_t, std::int32_t> multiples_;
  Contest contest_;
};

// ---- The reels ----

int FishingMachine::DrawFish(bool isFree, Rng& rng) const {
  constexpr std::uint64_t kFreeOneIn = 5, kMoreFreeOneIn = 40;
  constexpr double kWeights[] = {420, 260, 150, 70, 50, 30, 15, 5};
  constexpr std::uint64_t kJackpotOneIn[] = {160, 450, 1200, 30000};
  for (int jackpot = 0; jackpot < kJackpots; ++jackpot)
    if (rng() % kJackpotOneIn[jackpot] == 0) return kFirstJackpot + jackpot;
  if (rng() % (isFree ? kMoreFreeOneIn : kFreeOneIn) == 0) return kFirstFreeFish + int(rng() % 3);
  return kFirstCoinFish + rng.Draw(kWeights);
}

void FishingMachine::ModifyReels(Result& result, const Plan& plan, Rng& rng) const {
  constexpr std::uint64_t kFishOneIn = 26, kFreeFishOneIn = 30, kLineOneIn = 19;
  const bool isFree = plan.wheel == freeWheel;
  TWheelInfo& window = *result.window;
  const bool isWished = plan.Wishes("fish") || plan.Wishes("catch");

  std::vector<std::int32_t>& last = window.reels.at(kLineReel)->symbols;
  std::size_t line = rng() % kLineOneIn == 0 ? 1 + rng() % kRows : 0;
  if (plan.wish) line = isWished ? 2 : 0;
  if (plan.Wishes("line")) line = std::size_t(std::clamp<std::int64_t>(plan.wish->Number(0, 2), 1, kRows));
  if (isFree)
    std::ranges::fill(last, 1);
  else if (rng() % 2 == 0)
    std::fill_n(last.begin(), line, std::int32_t(kLine));
  else
    std::fill_n(last.rbegin(), line, std::int32_t(kLine));

  std::vector<Cell> places;
  for (int x = 0; x < kLineReel; ++x)
    for (int y = 0; y < kRows; ++y) places.push_back({x, y});
  std::ranges::shuffle(places, rng);
  std::vector<int> fish;
  for (std::size_t i = 0; i < places.size(); ++i)
    if (rng() % (isFree ? kFreeFishOneIn : kFishOneIn) == 0) fish.push_back(DrawFish(isFree, rng));
  if (plan.wish) fish.clear();
  if (plan.Wishes("fish") || plan.Wishes("loose fish"))
    for (const std::int64_t symbol : plan.wish->numbers)
      if (IsFish(int(symbol)) && fish.size() < places.size()) fish.push_back(int(symbol));
  if (plan.Wishes("catch"))
    for (std::int64_t i = 0; i < std::min<std::int64_t>(plan.wish->Number(0, 3), 12); ++i)
      fish.push_back(DrawFish(true, rng));
  if (plan.Wishes("free game")) fish = {kFirstFreeFish};
  if (plan.Wishes("free game") && !isFree) last.front() = kLine;
  // Keeps only one fish that wins free games.
  const auto second = std::ranges::find_if(fish, IsFreeFish);
  if (second != fish.end()) fish.erase(std::remove_if(second + 1, fish.end(), IsFreeFish), fish.end());
  for (std::size_t i = 0; i < fish.size(); ++i) SymbolAt(window, places[i]) = fish[i];

  constexpr std::uint64_t kCreditOneIn = 15;
  constexpr double kWeights[] = {76, 15, 5, 3, 1};  // credit symbols with a higher worth are rarer
  std::size_t credits = !isFree && !plan.wish && rng() % kCreditOneIn == 0 ? 1 : 0;
  if (plan.Wishes("credits")) credits = std::size_t(std::clamp<std::int64_t>(plan.wish->Number(0, 2), 0, 8));
  for (std::size_t i = 0; i < credits; ++i)
    SymbolAt(window, places[places.size() - 1 - i]) = kFirstCredit + rng.Draw(kWeights);

  std::vector<std::vector<int>> reels;
  for (const auto& reel : window.reels) reels.emplace_back(reel->symbols);
  const bool isCaught = isFree || std::ranges::any_of(reels.back(), IsLine);
  result.own = isCaught ? FishOn(reels) : std::vector<Fish>();
}

std::int32_t FishingMachine::FreeSpins(const Result& result, const Plan&) const {
  std::int32_t spins = 0;
  for (const Fish& fish : Caught(result)) spins += FreeGamesOf(fish.symbol);
  return spins;
}

bool FishingMachine::Fits(const Result& result, const Plan& plan) const {
  if (!plan.wish || std::ranges::count(OwnWishes(), plan.wish->what) != 0) return true;
  return SlotMachine::Fits(result, plan);
}

// ---- What fish bring ----

void FishingMachine::Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng&) const {
  if (answer.curFeature != FEATURE_FREE_GAME && plan.last)
    // `msgBytes` contains the purse, a prize beside the reels that spins don't change
    answer.themeInfo->msgBytes = *plan.last->themeInfo->msgBytes;
  answer.bonusGame = TBonusGame{};
  const std::vector<Fish> caught = Caught(result);
  if (caught.empty()) return;
  TBonusGame game = BonusGame(plan);
  for (const Fish& fish : caught) {
    if (IsCoinFish(fish.symbol)) game.bonusWin = game.bonusWin + plan.bet * multiples_.at(fish.symbol);
    if (!IsJackpot(fish.symbol)) continue;
    plan.jackpots->WinIn(game, fish.symbol - kFirstJackpot, plan.bet);
  }
  BeginBonus(answer, std::move(game));
}

// ---- The purse ----

static void PutPurse(Rsp_Spin& on, std::int64_t bet) {
  constexpr std::int64_t kBetCount = 5;
  on.themeInfo->msgBytes = msg::Serialize(THookFishThemeInfo{.clickFlag = false, .clickCoin = bet * kBetCount});
}

void FishingMachine::Begin(Rsp_Spin& first) const {
  first.freeGame.ensure(), first.bonusGame.ensure();
  first.themeInfo.ensure();
  PutPurse(first, defaultBet);
}
// Fills the purse, a prize beside the reels, for the player's own bet.
void FishingMachine::BeginWay(Rsp_Spin& last) const { PutPurse(last, last.betCoin); }

std::int64_t FishingMachine::Tapped(Rsp_Spin& last) const {
  const auto purse = OwnMessage<THookFishThemeInfo>(last.themeInfo);
  if (purse.clickFlag) return 0;
  last.themeInfo->msgBytes = msg::Serialize(THookFishThemeInfo{.clickFlag = true});
  return purse.clickCoin;
}

}  // namespace

namespace Theme10007 {
std::unique_ptr<SlotMachine> Rules() { return std::make_unique<FishingMachine>(); }
}  // namespace Theme10007
